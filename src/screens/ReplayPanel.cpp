/*
 * Builds the controls that lie over a replayed point and connects them to their controller. One
 * static template makes the whole panel; its helpers add the buttons for the neighbouring points
 * and the box that leads on to the next one, and AddReplayPanel adds the overlay last. Places that
 * depend on the screen's shape are set in callbacks given to Arrange.
 */
#include "screens/ReplayPanel.h"

#include "engine/interface/CanvasGroup.h"
#include "screens/Overlay.h"
#include "tennis_experience/ReplayPointController.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

using namespace Kit;

namespace {

// Two half circles of radius 5, from (7, 12) to (17, 12) and back, make a disc around (12, 12).
constexpr IconShape s_dot{"M7 12a5 5 0 1 0 10 0a5 5 0 1 0 -10 0Z", true};

/// To either side of the timeline's button, however long its text is.
void AddNeighbours(SceneObject& p_root, ReplayPointController& p_panel) {
  // As on any player: back is on the left in all languages.
  SceneObject& row = Row(p_root, {.gap = 8, .align = Spot::MiddleCentre, .keepsSides = true});
  PlaceAt(row, Spot::LowerCentre);
  p_panel.PreviousButton = IconButton(row, Press::Quiet, Icons::Previous, "Replay_Previous_Point");
  p_panel.PreviousButton->Object().SetName("Previous point");
  // An invisible twin of the timeline's button keeps the middle free. It has to use the same text
  // and icon as the real one, or its width differs and the neighbours overlap that button or stand
  // off from it.
  CustomHoverButton& place = TextButton(row, Press::Main, "MainView_Timeline_Button", Icons::List);
  place.Object().AddComponent<CanvasGroup>().SetAlpha(0);
  p_panel.NextButton = IconButton(row, Press::Quiet, Icons::Next, "Replay_Next_Point");
  p_panel.NextButton->Object().SetName("Next point");
}

void AddWatchNext(SceneObject& p_root, ReplayPointController& p_panel) {
  SceneObject& box = Row(p_root, {.ground = Ground::Night, .pad = {20, 0, 4, 0}, .gap = 6, .height = 52});
  Arrange(box, [&box](bool p_isUpright) { PlaceAt(box, Spot::LowerRight, {0, p_isUpright ? 106.0f : 54}); });
  box.GetComponent<Picture>()->SetCornerRadius(26);
  p_panel.WatchNextRoot = box.AddComponent<CanvasGroup>();
  // Made before the text and the buttons, so that it is drawn beneath them.
  Picture& fill = GroundOn(CreateRectangle("Fill", &box), Ground::KeyPoint);
  Cover(fill);
  fill.SetCornerRadius(26);
  p_panel.WatchNextFilledBackground = fill;
  Label& text = Text(box, Type::Strong, "Replay_Next_Point");
  Shrink(text);
  Share(text);
  p_panel.WatchNextStopButton = IconButton(box, Press::Quiet, Icons::Stop, "Replay_Stop");
  p_panel.WatchNextStopButton->Object().SetName("Stop");
  p_panel.WatchNextContinueButton = IconButton(box, Press::Main, Icons::Play, "Replay_Next_Point");
  p_panel.WatchNextContinueButton->Object().SetName("Watch next");
}

const Template<ReplayPointController> s_panel("Replay", [](SceneObject& p_root, ReplayPointController& p_panel) {
  Cover(p_root);
  p_panel.RootCanvasGroup = p_root.AddComponent<CanvasGroup>();
  AddNeighbours(p_root, p_panel);
  AddWatchNext(p_root, p_panel);
  p_panel.BackLiveButton = TextButton(p_root, Press::Quiet, "Replay_Back_Live", s_dot);
  p_panel.BackLiveButton->entries[1].normalColor = Paint::Live;
  // The callback holds the button itself and not the panel's field, as it can run again after this
  // function has returned.
  Arrange(p_panel.BackLiveButton, [&button = *p_panel.BackLiveButton](bool p_isUpright) {
    const bool isBesideExit = p_isUpright || ScreenFrame::Room().x > 600;  // else the score needs the room
    // Beside the exit the button moves 48 inwards, otherwise 48 down. A room 700 wide has it
    // beside, a lying one of 580 below, and an upright one of 390 beside again.
    PlaceAt(button, Spot::UpperRight, isBesideExit ? Vector2{48, 0} : Vector2{0, 48});
  });
});

}  // namespace

ReplayPointController& AddReplayPanel(SceneObject& p_room) {
  ReplayPointController& panel = s_panel(p_room);
  constexpr float atTop = 0;  // there hang the signs of the far player's shots
  // The overlay goes into the room and not into the panel, so the panel's canvas group doesn't
  // fade it.
  panel.RootOverlay = AddOverlay("Replay overlay", p_room, atTop);
  return panel;
}

}  // namespace orlax
