/*
 * Builds the button for the 3D statistics and hands its parts to a MainScreenController, which
 * drives them through its fields. The template is made and used within the one call, so the
 * controller is complete when AddMainButtons returns.
 */
#include "screens/MainButtons.h"

#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/MainScreenController.h"
#include "ui_kit/controls/AdaptiveSize.h"
#include "ui_kit/kit/AttentionRing.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr IconShape s_cube{"M12 2L21 7L21 17L12 22L3 17L3 7ZM3 7L12 12L21 7M12 12L12 22"};

}  // namespace

MainScreenController& AddMainButtons(SceneObject& p_screen, int p_order) {
  const Template<MainScreenController> main("Main", [&](SceneObject& p_root, MainScreenController& p_main) {
    p_main._MainViewCanvasGroup = p_root.AddComponent<CanvasGroup>();
    SceneObject& buttons = SceneObject::Create("Buttons", &p_root);
    p_main._MainButtonsCanvasGroup = buttons.AddComponent<CanvasGroup>();

    SceneObject& room = ScreenOn(SceneObject::Create("Statistics button", &buttons), p_order);
    SceneObject& place = Row(room, {.height = 44});
    place.AddComponent<AdaptiveButtonSize>().ResizeInHeightOnly = true;  // in line with the timeline's button
    Arrange(place, [&place](bool p_isUpright) {
      if (p_isUpright) {
        // The row's own height of 44 and 8 more as a gap.
        PlaceAt(place, Spot::LowerCentre, {0, 52});  // over the timeline's button
      } else {
        PlaceAt(place, Spot::LowerRight);
      }
    });
    // A group for this button alone, within the one for all buttons, so it can fade while the
    // others stay.
    p_main._Show3DStatsBtnCanvasGroup = place.AddComponent<CanvasGroup>();
    CustomHoverButton& statistics = TextButton(place, Press::Quiet, "MainView_3DStats_Button", s_cube);
    p_main._Show3DStatsBtn = statistics;
    // Beside the buttons of a replay, a narrow screen has room for the icon only.
    Arrange(statistics, [&text = statistics.Object().GetComponentInTree<Label>(true)->Object()](bool p_isUpright) {
      // An upright screen shows the text at any width, a wide one only with more than 600 of room.
      text.SetActive(p_isUpright || ScreenFrame::Room().x > 600);
    });
    // A child of the button that covers it, so the ring follows its size and place.
    Rectangle& ring = CreateRectangle("Attention", &statistics.Object());
    Cover(ring);
    p_main._3DStatsBtnAnimator = ring.Object().AddComponent<AttentionRing>();
  });
  return main(p_screen);
}

}  // namespace orlax
