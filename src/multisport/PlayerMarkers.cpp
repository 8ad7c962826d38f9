/*
 * Gives players markers from a pool and takes them back when nothing more is to be said of them. A
 * `MarkedPlayer` stands for one state of one player: it asks the pool for his view, puts its state
 * on it and releases that state again. Several of them may share a view, which goes back to the
 * free ones only after its last state. `Init` has to come before a view can be shown, and
 * `InitPool` before the pool's late steps. In the late step the views move to their players, and
 * the pool tells the labels which heads to keep free.
 */
#include "multisport/PlayerMarkers.h"

#include <algorithm>
#include <utility>

#include "engine/animation/Ease.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TipsController.h"
#include "stats3d/CourtLabels.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

// --- A marker

void PlayerPersistentView::AddViewState(const Ref<TrackingPlayer>& p_player, PlayerViewState p_state,
                                        MarkerInfosPtr p_infos) {
  if (!p_player) return Log::Error("PlayerPersistentView : UpdatePlayerViewUI > Player is null");
  if (_player && _player != p_player) {
    return Log::Error("PlayerPersistentView : UpdatePlayerViewUI > Incoming Player " + p_player->PlayerId() +
                      " is different from current player " + _player->PlayerId());
  }
  if (Has(p_state)) return Log::Error("PlayerPersistentView : UpdatePlayerViewUI > State already set");
  // A view that is fading out is still in `_used` and can be handed out again. Without this the
  // waiting `TakeBackLater` would clear it although it has a state once more.
  _leaving.Cancel();
  SetInfos(p_player, p_state, std::move(p_infos));
  OnStateCame(p_state);
}

// The state is gone before `OnStateWent` runs, so `Has` says no there. The player stays, so that
// the marker still follows him while it fades out.
void PlayerPersistentView::RemoveViewState(PlayerViewState p_state) {
  if (_states.erase(p_state) == 0) {
    return Log::Error("PlayerPersistentView : RemoveViewState > State not found " + std::string(NameOf(p_state)));
  }
  OnStateWent(p_state);
  UpdatePlayerViewUI();
}

void PlayerPersistentView::SetInfos(const Ref<TrackingPlayer>& p_player, PlayerViewState p_state,
                                    MarkerInfosPtr p_infos) {
  _states.insert_or_assign(p_state, std::move(p_infos));
  const Ref<TrackingPlayer> before = std::exchange(_player, p_player);
  if (before != p_player) {
    // The glide starts where the marker was last placed, so a second handover in the middle of a
    // glide causes no jump. A view that had no player gets -1 and is at its place at once.
    _glideStart = _place;
    _glideSince = before ? Time::Now() : -1;
    Place();
    OnPlayerChanged();
  }
  UpdatePlayerViewUI();
}

void PlayerPersistentView::Place() {
  if (!_player) return;
  _place = _player->Object().Position();
  const auto sinceGlide = static_cast<float>(Time::Now() - _glideSince);
  // The goal is where the player is now, so the glide ends on him even when he runs. With 0.5
  // seconds to glide and 0.1 gone, the share is 0.2, which OutCubic turns into about 0.49 of the
  // way. With 0 seconds the comparison fails, and nothing is divided by zero.
  if (_glideSince >= 0 && sinceGlide < SecondsToGlide()) {
    _place = Lerp(_glideStart, _place, Eased(Ease::OutCubic, sinceGlide / SecondsToGlide()));
  }
  const Vector3 onGround = Object().ToLocal(_place);
  // Without z it lies flat in the view's own plane, however high the player's position is.
  _targetTransform->SetLocalPosition({onGround.x, onGround.y, 0});
  if (!_label) return;
  _labels->Move(*_label, _targetTransform->Position() + Vector3{0, _labelHeight, 0});
}

void PlayerPersistentView::Clear() {
  // With no player left, the next `SetInfos` starts no glide from the place of the last one.
  _player = {};
  ClearPlayerViewUI();
}

void PlayerPersistentView::OnEnable() {
  // The label hangs on the shared canvas and not below the view, so it has to be switched along
  // with it.
  if (_label) _label->SetActive(true);
}
void PlayerPersistentView::OnDisable() {
  if (_label) _label->SetActive(false);
}
void PlayerPersistentView::OnLateStep() {
  Place();
}

// --- All of them

void PlayerPersistentViewPoolController::InitPool(const Ref<TrackingPlayersController>& p_players) {
  constexpr int atOnce = 4;
  _players = p_players;
  while (_free.size() < atOnce) _free.emplace_back(Create());
  using Pool = PlayerPersistentViewPoolController;
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &Pool::OnCorrected);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &Pool::OnCorrected);
}

void PlayerPersistentViewPoolController::OnCorrected() {
  for (const auto& view : _used) {
    // Views without a state are only fading out and need no new text.
    if (!view || !view->IsViewUsed()) continue;
    view->OnPlayerChanged();
    view->UpdatePlayerViewUI();
  }
}

void PlayerPersistentViewPoolController::DestroyPool() {
  using Pool = PlayerPersistentViewPoolController;
  PlayerIdsManager::PlayerIdsUpdated().Remove(*this, &Pool::OnCorrected);
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Remove(*this, &Pool::OnCorrected);
  for (auto* views : {&_free, &_used}) {
    for (const auto& view : std::exchange(*views, {})) {
      if (!view) continue;
      // Destroying the view alone would leave its label on the shared canvas.
      if (view->_label) view->_label->Destroy();
      view->Object().Destroy();
    }
  }
}

PlayerPersistentView& PlayerPersistentViewPoolController::Create() {
  PlayerPersistentView& view = _PlayerPersistentTemplate(*_PlayerPersistentViewRoot);
  view.Object().SetActive(false);
  if (view._label) {
    view._labels = _Labels;
    view._label->SetParent(&_Labels->Object());
    view._label->SetActive(false);
    _Labels->Add(*view._label, {}, {.isName = true});
  }
  return view;
}

Ref<PlayerPersistentView> PlayerPersistentViewPoolController::TryGetUsedViewForPlayer(
    const Ref<TrackingPlayer>& p_player) const {
  // This also finds a view that is fading out, because it stays in `_used` until `TakeBack`.
  const auto found = std::ranges::find(_used, p_player, [](const auto& p_view) { return p_view->CurrentPlayer(); });
  return found == _used.end() ? nullptr : *found;
}

Ref<PlayerPersistentView> PlayerPersistentViewPoolController::GetViewForPlayer(const Ref<TrackingPlayer>& p_player) {
  if (const auto view = TryGetUsedViewForPlayer(p_player)) return view;
  if (_free.empty()) _free.emplace_back(Create());
  // The view has no player until `AddViewState`. Until then a second call for the same player
  // wouldn't find it and would take another one.
  const auto view = _used.emplace_back(_free.back());
  _free.pop_back();
  view->ClearPlayerViewUI();
  view->Object().SetActive(true);
  return view;
}

void PlayerPersistentViewPoolController::ReleaseViewState(PlayerViewState p_state,
                                                          const Ref<PlayerPersistentView>& p_view) {
  p_view->RemoveViewState(p_state);
  // Somebody else still needs it: if a selected player loses the ball, his view stays for
  // `Selected`.
  if (p_view->IsViewUsed()) return;
  if (p_view->SecondsToLeave() > 0) {
    // The view keeps the task itself, so that `AddViewState` can cancel it.
    p_view->_leaving = TakeBackLater(p_view);
  } else {
    TakeBack(*p_view);
  }
}

Task<> PlayerPersistentViewPoolController::TakeBackLater(Ref<PlayerPersistentView> p_view) {
  co_await Seconds(p_view->SecondsToLeave());
  if (p_view) TakeBack(*p_view);
}

void PlayerPersistentViewPoolController::TakeBack(PlayerPersistentView& p_view) {
  // `Clear` doesn't touch the states. The view must have none by now, or the next player would
  // inherit them.
  p_view.Clear();
  p_view.Object().SetActive(false);
  std::erase(_used, Ref(p_view));
  _free.emplace_back(p_view);
}

/// Around a scorer they stand close together. In the game itself labels would only jump from one head to the next.
void PlayerPersistentViewPoolController::OnLateStep() {
  if (!_Labels) return;
  std::vector<Vector3> feet;
  if (std::ranges::any_of(_used, [](const auto& p_view) { return p_view->Has(PlayerViewState::Scorer); })) {
    const float ground = _PlayerPersistentViewRoot->Position().y;
    for (const auto& player : _players->PlayersOnPitch) {
      const Vector3 place = player->Object().Position();  // of his hips
      feet.emplace_back(place.x, ground, place.z);
    }
  }
  // Without a scorer the list is empty, so heads are named only while a view has that state.
  _Labels->KeepHeadsFree(std::move(feet));
}

// --- A player with a state

void MarkedPlayer::Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool) {
  _players = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  _pool = p_pool;
}

void MarkedPlayer::Mark(const Ref<TrackingPlayer>& p_player, MarkerInfosPtr p_infos) {
  _infos = std::move(p_infos);
  if (!p_player) {
    Hide();
    _player = {};
    // An empty id makes `Update` leave at once, so nobody is looked up or shown again.
    _playerId.clear();
    return;
  }
  const bool isAnother = _player != p_player;
  _player = p_player;
  _playerId = p_player->PlayerId();
  // The view goes over to the new player only if this state is its only one and he has none yet.
  // If A has the ball and is selected, his view stays with him for `Selected`, and B gets another
  // for the ball. If B has a view already, the state joins it, so that he never has two.
  if (_view && isAnother && !(_view->HasViewOneState() && !_pool->HasPlayerAView(p_player))) Hide();
  Show();
}

void MarkedPlayer::SetInfos(MarkerInfosPtr p_infos) {
  _infos = std::move(p_infos);
  // While hidden, the infos just wait for the next `Show`.
  if (_view) _view->SetInfos(_player, _state, _infos);
}

void MarkedPlayer::Update(bool p_isShown) {
  if (_playerId.empty()) return;
  // Another representation of the players brings him as another entity.
  const auto player = _players ? _players->TryGetPlayer(_playerId) : nullptr;
  if (player && player != _player) Mark(player, _infos);
  if (p_isShown && _player && _player->IsActiveAndEnabled()) {
    if (!_view) Show();
  } else {
    Hide();
  }
}

void MarkedPlayer::Show() {
  // Before `Init` the player is only remembered; a later `Update` shows him.
  if (!_pool) return;
  if (_view) return _view->SetInfos(_player, _state, _infos);
  _view = _pool->GetViewForPlayer(_player);
  _view->AddViewState(_player, _state, _infos);
}

void MarkedPlayer::Hide() {
  // `_view` is emptied first, so a second call does nothing. Without a view the pool isn't
  // touched, which may still be missing then.
  if (const auto view = std::exchange(_view, {})) _pool->ReleaseViewState(_state, view);
}

void MarkedPlayers::Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool) {
  _instanceId = p_instanceId;
  _pool = p_pool;
}

void MarkedPlayers::Mark(const std::vector<Ref<TrackingPlayer>>& p_players) {
  std::erase_if(_marked, [&](MarkedPlayer& p_marked) {
    const bool isOver = std::ranges::find(p_players, p_marked.Player()) == p_players.end();
    // Erasing the entry alone would leave the state on the view, as `MarkedPlayer` has no
    // destructor that gives it back. With A and B marked, a call with B and C releases A, leaves B
    // as he is and adds C.
    if (isOver) p_marked.Mark({});
    return isOver;
  });
  for (const auto& player : p_players) {
    // This also skips a player who is named twice in the list.
    if (std::ranges::find(_marked, player, &MarkedPlayer::Player) != _marked.end()) continue;
    MarkedPlayer& marked = _marked.emplace_back(_state);
    marked.Init(_instanceId, _pool);
    marked.Mark(player);
  }
}

void MarkedPlayers::Update(bool p_isShown) {
  for (MarkedPlayer& marked : _marked) marked.Update(p_isShown);
}

// --- Those of every sport

void PlayerPersistent::Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool) {
  for (MarkedPlayer* marked : {&_selected, &_holder, &_tipped}) marked->Init(p_instanceId, p_pool);
}

void PlayerPersistent::UpdatePlayersPersitentUI(PersistentStatusType p_status) {
  // The selected player stays marked during a goal too. The other two are only hidden then, not
  // forgotten, and come back with `Classic`.
  _selected.Update();
  _holder.Update(p_status == PersistentStatusType::Classic);
  _tipped.Update(p_status == PersistentStatusType::Classic);
}

void PlayerPersistent::OnStart() {
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &PlayerPersistent::OnPlayerSelected});
  PlayerSelection::RegisterToObjectUnSelectedEvent({*this, &PlayerPersistent::OnPlayerUnselected});
}

/// Somebody else may have been selected meanwhile.
void PlayerPersistent::OnEnable() {
  if (const auto selected = PlayerSelection::SelectedObject()) {
    ChangePlayerSelected(selected);
  } else {
    NoPlayerSelected();
  }
}

void PlayerPersistent::OnDestroy() {
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &PlayerPersistent::OnPlayerSelected});
  PlayerSelection::UnregisterToObjectUnSelectedEvent({*this, &PlayerPersistent::OnPlayerUnselected});
}

void PlayerPersistent::OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo&) {
  // What is missed while disabled is made up for by `OnEnable`, which asks for the current
  // selection.
  if (IsActiveAndEnabled()) ChangePlayerSelected(p_player);
}
void PlayerPersistent::OnPlayerUnselected(const Ref<TrackingPlayer>&, const UnselectionInfo&) {
  if (IsActiveAndEnabled()) NoPlayerSelected();
}

void PlayerPersistent::FollowTips(bool p_follows) {
  auto& tipped = TipsController::PlayerSelectedTipEvent();
  auto& gone = TipsController::HidePlayerBubbleEvent();
  // Removed first in either case, so that following twice doesn't subscribe twice.
  tipped.Remove(*this, &PlayerPersistent::OnPlayerTipped);
  gone.Remove(*this, &PlayerPersistent::OnTipGone);
  _tipped.Mark({});
  if (!p_follows) return;
  tipped.Add(*this, &PlayerPersistent::OnPlayerTipped);
  gone.Add(*this, &PlayerPersistent::OnTipGone);
}

}  // namespace orlax
