/*
 * Runs one showing of the tips, from `Init` through `ShowTips` to `HideTips`, after which
 * `_wereTipsShown` bars another. Two routines run meanwhile: one waits for the time to be over,
 * the other looks for a player to carry a tip and starts again when he goes off. `LetPlayerGo` is
 * the common way out of a choice, whether pending or made.
 */
#include "multisport/TipsController.h"

#include <algorithm>
#include <random>

#include "app_shell/views/ViewController.h"
#include "engine/loop/Waits.h"
#include "multisport/TeamPlayers.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {

namespace {

using PlayerEvent = Event<const Ref<TrackingPlayer>&>;
ProcessWide<PlayerEvent> s_playerSelectedTip, s_hidePlayerBubble;

}  // namespace

PlayerEvent& TipsController::PlayerSelectedTipEvent() {
  return *s_playerSelectedTip;
}
PlayerEvent& TipsController::HidePlayerBubbleEvent() {
  return *s_hidePlayerBubble;
}

void TipsController::OnDestroy() {
  QuillmarSingleton::OnDestroy();
  // The event is process-wide and outlives this object; a surplus singleton mustn't drop listeners
  // that the one in use still needs.
  if (!IsSurplus()) PlayerSelectedTipEvent().Clear();
}

void TipsController::Init(const std::string& p_defaultInstanceId, const std::vector<Ref<ViewController>>& p_views,
                          int p_tipsSeconds) {
  _tipsSeconds = p_tipsSeconds;
  for (const auto& view : p_views) {
    const auto tipsable = view.As<ITipsable>();
    if (!tipsable) continue;
    RegisterTipsable(tipsable);
    tipsable->HideTip(0);
  }
  _HideTipsButton->Clicked.Add(*this, &TipsController::HideTips);
  _players = Builder<TrackingPlayersController>::GetInstance(p_defaultInstanceId);
}

void TipsController::RegisterTipsable(const Ref<ITipsable>& p_tipsable) {
  if (std::ranges::find(_tipsableObjects, p_tipsable) == _tipsableObjects.end()) _tipsableObjects.push_back(p_tipsable);
}

void TipsController::ShowTips() {
  if (_wereTipsShown) return;
  _HideTipsButton->Object().SetActive(true);
  // Goes over a copy, so a view may register or unregister itself while it is called.
  for (const auto& tipsable : std::vector(_tipsableObjects)) {
    if (tipsable) tipsable->ShowTip(ANIMATION_DURATION);
  }
  // A second call before the tips are gone starts afresh, with another choice of player and the
  // full time again.
  LetPlayerGo();
  _choosePlayerRoutine = ChooseRandomPlayer();
  _hideTipsRoutine.Cancel();
  _hideTipsRoutine = HideTipsLater();
}

Task<> TipsController::HideTipsLater() {
  co_await Seconds(_tipsSeconds);
  HideTips();
}

void TipsController::HideTips() {
  if (_wereTipsShown) return;
  _wereTipsShown = true;
  LetPlayerGo();
  for (const auto& tipsable : std::vector(_tipsableObjects)) {
    if (tipsable) tipsable->HideTip(ANIMATION_DURATION);
  }
  _HideTipsButton->Object().SetActive(false);
  // When the time has run out, this is called from within that very routine, so the cancel comes
  // after all other work.
  _hideTipsRoutine.Cancel();
}

// --- The player who carries a tip

Task<> TipsController::ChooseRandomPlayer() {
  std::vector<Ref<TrackingPlayer>> players;
  while (players.empty()) {
    co_await NextFrame();  // who is leaving has left by then
    // Without players, or with none that fits, it looks again in the next frame, for as long as it
    // takes.
    if (!_players) continue;
    for (const auto& player : _players->PlayersOnPitch) {
      if (player->IsWithinLines() && TeamPlayers::TryGetLineup(*player)) players.push_back(player);
    }
  }
  std::minstd_rand random{std::random_device()()};
  _chosenPlayer = players[random() % players.size()];
  _chosenPlayer->PlayerOutOfPitchEvent.Add(*this, &TipsController::HidePlayerTip);
  // Listeners get a reference; with the field itself, a `LetPlayerGo` during the call would empty
  // what they are reading.
  const auto chosen = _chosenPlayer;
  PlayerSelectedTipEvent().Raise(chosen);
}

void TipsController::HidePlayerTip(TrackingPlayer& p_player, bool) {
  HidePlayerBubbleEvent().Raise(p_player);
  LetPlayerGo();
  _choosePlayerRoutine = ChooseRandomPlayer();
}

// Tells no listener; `HidePlayerTip` raises the event itself before it comes here.
void TipsController::LetPlayerGo() {
  _choosePlayerRoutine.Cancel();
  if (_chosenPlayer) _chosenPlayer->PlayerOutOfPitchEvent.Remove(*this, &TipsController::HidePlayerTip);
  _chosenPlayer = {};
}

}  // namespace orlax
