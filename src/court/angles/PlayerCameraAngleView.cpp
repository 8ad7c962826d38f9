/*
 * Builds and runs a side panel that lists the players of one team at a time and reports which one
 * was clicked. Init fills the rows from the tracking controller and subscribes to its changes;
 * rows are kept in _players by statistics id, and ShowTeam alone decides which of them are
 * visible. A click only raises an event. The check mark moves when OnPlayerSelected is called from
 * outside, so the list shows the selection and does not make it.
 */
#include "court/angles/PlayerCameraAngleView.h"

#include <algorithm>

#include "app_shell/host/ExitAppButton.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/controls/ScrollViewHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_slide = 0.5f;
constexpr float s_check = 0.3f;

/// Empty for a referee, who must take no player's id.
std::string StatId(const Ref<TrackingPlayer>& p_player) {
  if (p_player->GetEntityType() != EntityType::Player) return {};
  // A player without a known statistics id gets the same empty result as a referee.
  return PlayerIdsManager::TryGetStatId(p_player->PlayerId()).value_or("");
}

}  // namespace

/// One player of the list.
class PlayerAngleItem final : public Component {
 public:
  Ref<Label> _PlayerNumber, _PlayerName;
  Ref<orlax::CanvasGroup> _CheckMarkCanvasGroup;
  Ref<CustomHoverButton> _PlayerItemButton;
  bool isHome = false;
  bool isOnPitch = true;
  int number = 0;

  // Runs again on an existing row when lineups are corrected, so it rewrites number, side and
  // texts but leaves the check mark and isOnPitch as they are.
  void Init(const match::TwoTeamsLineup& p_lineup) {
    number = p_lineup.shirtNumber;
    isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_lineup.teamId);
    Write(*_PlayerNumber, p_lineup.SignedShirtNumber());
    Write(*_PlayerName, p_lineup.ShortName());
  }
  // Changes this row only; OnPlayerSelected takes the mark off the former one.
  void SetSelected(bool p_selected) {
    Tween::To(*_CheckMarkCanvasGroup, Animated::Alpha, p_selected ? 1.0f : 0.0f, s_check);
  }
};

namespace {

const Template<PlayerAngleItem> s_item("Player", [](SceneObject& p_row, PlayerAngleItem& p_view) {
  RowOn(p_row, {.ground = Ground::Row, .pad = {12, 0}, .gap = 8, .height = 40});
  p_view._PlayerNumber = Text(p_row, Type::Strong, Paint::Soft);
  p_view._PlayerName = Text(p_row, Type::Strong);
  Shrink(*p_view._PlayerName, 11);
  Space(p_row);
  p_view._CheckMarkCanvasGroup = Icon(p_row, Icons::Check, 18, Paint::Accent).Object().AddComponent<CanvasGroup>();
  // A new row starts without its mark, which SetSelected fades in.
  p_view._CheckMarkCanvasGroup->SetAlpha(0);
  p_view._PlayerItemButton = ButtonOn(p_row);
});

}  // namespace

const Template<PlayerCameraAngleView> PlayerCameraAngleTemplate("Players", [](SceneObject& p_root,
                                                                              PlayerCameraAngleView& p_view) {
  Cover(p_root);
  Rectangle& outside = CreateRectangle("Outside", &p_root);  // behind the panel, which takes the touches on itself
  Cover(outside);
  // Only raises the event, as the close button does; the owner has to call Hide.
  OnTap(outside, p_view, [&p_view] { p_view.CloseClickedEvent.Raise(); });
  SceneObject& panel = Column(p_root, {.ground = Ground::Night, .pad = 12, .gap = 8, .width = 240});
  PlaceAt(panel, Edge::Right);
  panel.GetComponent<Picture>()->SetTouchTarget(true);
  p_view._RootBackground = panel.GetComponent<Rectangle>();
  SceneObject& head = Row(panel, {.align = Spot::MiddleLeft});
  Text(head, Type::Title, "Player_Camera_Angle_Title");
  Space(head);
  OnTap(IconButton(head, Press::Bare, Icons::Close, "Close_Btn"), p_view,
        [&p_view] { p_view.CloseClickedEvent.Raise(); });
  SceneObject& teams = Row(panel, {.gap = 4});
  // Takes the view's Refs by reference, so that one recipe fills the members of either tab.
  const auto addTeam = [&](Ref<CustomHoverButton>& p_button, Ref<Label>& p_name, bool p_isHome) {
    SceneObject& tab = Row(teams, {.ground = Ground::Raised, .pad = {6, 0}, .height = 36, .align = Spot::MiddleCentre});
    Share(tab);
    tab.GetComponent<LayoutElement>()->SetPreferredWidth(0);  // both are as wide, whatever the names
    p_name = Text(tab, Type::Strong);
    Shrink(*p_name);
    p_name->SetWrap(true);
    p_name->SetAlignment(TextAlignment::Centre());
    p_button = OnTap(tab, p_view, &PlayerCameraAngleView::ChangeTeamSelected, p_isHome);
    ChoiceOn(tab, *p_name);
  };
  addTeam(p_view._HomeTeamButton, p_view._HomeTeamText, true);
  addTeam(p_view._AwayTeamButton, p_view._AwayTeamText, false);
  p_view._Placeholder = Text(panel, Type::Body, "3DStats_Placeholder", Paint::Soft);
  SceneObject& list = List(panel, {.gap = 4});
  p_view._PlayerListRoot = list;
  p_view._ScrollViewHelper = list.Parent()->AddComponent<ScrollViewHelper>();
});

void PlayerCameraAngleView::Init(const Ref<TrackingPlayersController>& p_players) {
  auto& teams = TwoTeamsStaticMatchInfosController::Current();
  // The event keeps this lambda after Init has returned. That works because teams is itself a
  // reference, so the capture refers to the object from Current() and not to a local.
  const auto writeTeams = [this, &teams] {
    Write(*_HomeTeamText, teams.HomeTeamCode());
    Write(*_AwayTeamText, teams.AwayTeamCode());
  };
  writeTeams();
  teams.TeamsChanged.Add(*this, writeTeams);
  // Set before addAll runs, which reads the member; the parameter would be gone by the time an
  // event calls it again.
  _trackingPlayersController = p_players;
  const auto addAll = [this] {
    for (const auto& player : _trackingPlayersController->PlayersOnPitch) OnPlayerAdded(player);
  };
  addAll();
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, addAll);  // lineups may come after the players, and be corrected
  p_players->PlayersOnPitch.ItemAdded.Add(*this, &PlayerCameraAngleView::OnPlayerAdded);
  p_players->PlayersOnPitch.ItemRemoved.Add(*this, &PlayerCameraAngleView::OnPlayerRemoved);
  // Also needed when no row was added, to set the placeholder and the tabs for the first time.
  ShowTeam();
  // Pivot x 0 is the parked position: Show slides it to 1 and Hide back to 0. The height's pivot
  // is left alone.
  _RootBackground->SetPivot({0, _RootBackground->Pivot().y});
  Object().SetActive(false);
}

PlayerAngleItem* PlayerCameraAngleView::Find(const std::string& p_id) const {
  const auto found = _players.find(p_id);
  return found == _players.end() ? nullptr : found->second.Get();
}

// May run many times for one player: from Init, when he enters the pitch and whenever ids are
// updated. An existing row is reused, so he gets neither a second row nor a second click handler.
void PlayerCameraAngleView::OnPlayerAdded(const Ref<TrackingPlayer>& p_player) {
  const std::string id = StatId(p_player);
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(id);
  // Someone who is not in the lineup gets no row for now; the next update of the ids tries him
  // again.
  if (!player) return;
  PlayerAngleItem* item = Find(id);
  if (!item) {
    item = &s_item.Make(_PlayerListRoot.Get());
    // Captures the id by value, as the local one ends with this call.
    item->_PlayerItemButton->Clicked.Add(*this, [this, id] { OnItemClicked(id); });
    _players[id] = *item;
  }
  item->Init(*player);
  // The place is the count of lower shirt numbers, over both teams and hidden rows too. With 1, 7
  // and 10 in the list, number 9 counts two and lands at index 2, before the 10. The row does not
  // count itself, and it needs its number from Init first.
  item->Object().SetSiblingIndex(static_cast<int>(
      std::ranges::count_if(_players, [&](const auto& p_other) { return p_other.second->number < item->number; })));
  // He may be coming back, with a row that OnPlayerRemoved has marked as off the pitch.
  item->isOnPitch = true;
  ShowTeam();
}

// Keeps the row with its handler and only hides it, ready for his return.
void PlayerCameraAngleView::OnPlayerRemoved(const Ref<TrackingPlayer>& p_player) {
  PlayerAngleItem* item = Find(StatId(p_player));
  if (!item) return;
  item->isOnPitch = false;
  ShowTeam();
}

void PlayerCameraAngleView::OnItemClicked(const std::string& p_id) {
  // The selected player raises nothing when clicked again.
  if (p_id != _currentSelectedPlayerStatId) OnPlayerClickedEvent.Raise(p_id);
}

void PlayerCameraAngleView::ChangeTeamSelected(bool p_isHomeTeam) {
  // std::exchange stores the new side and returns the old one, so the rows are gone through only
  // on a real change.
  if (std::exchange(_isHomeTeamSelected, p_isHomeTeam) != p_isHomeTeam) ShowTeam();
}

void PlayerCameraAngleView::ShowTeam() {
  bool isEmpty = true;
  for (const auto& [id, item] : _players) {
    // A row needs both: its player on the pitch and its team chosen. One such row is enough to
    // hide the placeholder.
    const bool isShown = item->isOnPitch && item->isHome == _isHomeTeamSelected;
    item->Object().SetActive(isShown);
    isEmpty = isEmpty && !isShown;
  }
  _Placeholder->Object().SetActive(isEmpty);
  _HomeTeamButton->SetSelectedManually(_isHomeTeamSelected);
  _AwayTeamButton->SetSelectedManually(!_isHomeTeamSelected);
}

void PlayerCameraAngleView::Show(Callback<> p_callbackDone) {
  if (const auto exit = ExitAppButton::Instance()) exit->Show(false);  // the list's own button stands there
  Object().SetActive(true);
  // A Hide still sliding would switch the object off at its end.
  _slide.Kill();
  _slide = Tween::To(*_RootBackground, Animated::Pivot, {1, _RootBackground->Pivot().y}, s_slide)
               .With(Ease::OutQuart)
               .OnDone(*this, [this, done = std::move(p_callbackDone)] {
                 // Centres only once the panel stands still, and before the caller is told.
                 CenterOnSelected();
                 done();
               });
}

void PlayerCameraAngleView::Hide(Callback<> p_callbackDone) {
  if (const auto exit = ExitAppButton::Instance()) exit->Show(true);
  _slide.Kill();
  _slide = Tween::To(*_RootBackground, Animated::Pivot, {0, _RootBackground->Pivot().y}, s_slide)
               .With(Ease::InQuart)
               .OnDone(*this, [this, done = std::move(p_callbackDone)] {
                 // Not before the end of the slide, or it could not be seen. The caller's callback
                 // runs after this.
                 Object().SetActive(false);
                 done();
               });
}

void PlayerCameraAngleView::CenterOnSelected() {
  const PlayerAngleItem* item = Find(_currentSelectedPlayerStatId);
  if (!item) return;
  // The team comes first: rows of the other team are inactive, and there would be nothing to
  // scroll to.
  ChangeTeamSelected(item->isHome);
  _ScrollViewHelper->CenterScrollViewAnimation(*item->GetComponent<Rectangle>());
}

void PlayerCameraAngleView::OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo&) {
  const std::string id = StatId(p_player);
  // A referee, or a player without an id, leaves the former selection marked.
  if (id.empty()) return;
  // Must run before the new id is stored, which is the only record of the row that carries the
  // mark.
  if (PlayerAngleItem* before = Find(_currentSelectedPlayerStatId)) before->SetSelected(false);
  if (PlayerAngleItem* now = Find(id)) now->SetSelected(true);
  _currentSelectedPlayerStatId = id;
  CenterOnSelected();
}

void PlayerCameraAngleView::OnPlayerUnselected(const Ref<TrackingPlayer>& p_player) {
  const std::string id = StatId(p_player);
  if (id.empty()) return;
  if (PlayerAngleItem* item = Find(id)) item->SetSelected(false);
  // With no id stored, OnItemClicked lets a click on the same player through again.
  _currentSelectedPlayerStatId.clear();
}

}  // namespace orlax
