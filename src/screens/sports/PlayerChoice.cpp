/*
 * Adds a button and a list of tracked players to a match, and selects whoever is tapped in the
 * list. The button raises an event on the cameras' view, and the list opens on
 * PlayerAngleViewClicked. A tap on a player goes through Follow to PlayerSelection, whose events
 * come back to the list, so it also learns of choices made elsewhere.
 */
#include "screens/sports/PlayerChoice.h"

#include "court/angles/MultiAnglesController.h"
#include "court/angles/PlayerCameraAngle.h"
#include "court/angles/PlayerCameraAngleView.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Layout.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

// AddPlayerChoice finds the objects of the last match by these names, so creation and search must
// share them.
constexpr const char* s_button = "Follow somebody";
constexpr const char* s_list = "Players to follow";

SceneObject& AddButton(MultiAnglesController& p_cameras) {
  CustomHoverButton& button =
      TextButton(p_cameras.CanvasGroup, Press::Quiet, "Player_Camera_Angle_Title", Icons::Users);
  button.Object().SetName(s_button);
  button.Object().SetSiblingIndex(1);  // between the angles and the name of the one that was chosen
  button.Object().GetOrAddComponent<LayoutElement>().SetMinWidth(112);  // the angle's name gives way
  button.Object().SetActive(false);
  button.Clicked.Add(p_cameras,
                     [view = p_cameras.View.As<MultiAngleView>()] { view->OnPlayerAngleButtonClicked.Raise(); });
  return button.Object();
}

// If the id has no tracking id, or no such player is tracked, the present selection stays. The
// list hides in either case.
void Follow(const std::string& p_player) {
  const auto id = PlayerIdsManager::TryGetTrackingId(p_player);
  const auto player =
      id ? Builder<TrackingPlayersController>::GetInstance(Instances::Match)->TryGetPlayer(*id) : nullptr;
  if (player) PlayerSelection::SelectObject(player, PlayerSelectionInfo(SelectionMethod::PlayerPov));
}

PlayerCameraAngleView& AddList(CanvasGroup& p_live) {
  constexpr int order = 30;
  SceneObject& screen = SceneObject::Create(s_list, &p_live.Object());
  auto& list = PlayerCameraAngleTemplate(ScreenOn(screen, order));
  list.Init(Builder<TrackingPlayersController>::GetInstance(Instances::Match));
  list.CloseClickedEvent.Add(list, [&list] { list.Hide(); });
  list.OnPlayerClickedEvent.Add(list, [&list](const std::string& p_player) {
    Follow(p_player);
    list.Hide();
  });
  PlayerSelection::RegisterToObjectSelectedEvent({list, &PlayerCameraAngleView::OnPlayerSelected});
  PlayerSelection::RegisterToObjectUnSelectedEvent(
      {list,
       [&list](const Ref<TrackingPlayer>& p_player, const UnselectionInfo&) { list.OnPlayerUnselected(p_player); }});
  return list;
}

}  // namespace

void AddPlayerChoice(MultiAnglesController& p_cameras, CanvasGroup& p_live) {
  // Those of the match before
  if (SceneObject* button = p_cameras.CanvasGroup->Object().FindChild(s_button)) button->DestroyNow();
  // Destroyed at once, before the new ones are made under the same names.
  if (SceneObject* list = p_live.Object().FindChild(s_list)) list->DestroyNow();

  SceneObject& button = AddButton(p_cameras);
  auto& list = AddList(p_live);
  const auto follow = [&button](const AngleVirtualCamera& p_angle) {
    // The cast is null for angles that follow no player, which hides the button. Until the first
    // change of angle it stays hidden, as AddButton left it.
    button.SetActive(p_angle.VirtualCamera.As<PlayerCameraAngle>() != nullptr);
  };
  MultiAnglesController::CameraAngleChangedEvent().Add(*button.GetComponent<Rectangle>(), follow);
  MultiAnglesController::PlayerAngleViewClicked().Add(list, [&list] { list.Show(); });
}

}  // namespace orlax
