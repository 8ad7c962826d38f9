/*
 * Builds the button that hides the tips, on a screen above the panels; the root stays active and
 * just the button is off, so the controller can switch it on.
 */
#include "screens/sports/Tips.h"

#include "ui_kit/kit/Kit.h"

namespace orlax {

const Template<TipsController> TipsTemplate("Tips", [](SceneObject& p_root, TipsController& p_view) {
  using namespace Kit;
  constexpr int overPanels = 40;
  SceneObject& screen = ScreenOn(SceneObject::Create("Screen", &p_root), overPanels);
  auto& button = TextButton(screen, Press::Main, "Tips_Hide_Btn");
  Arrange(button, [&button](bool p_isUpright) {
    PlaceAt(button, Spot::LowerCentre, {0, p_isUpright ? 64.0f : 12});  // above or between other buttons
  });
  button.Object().SetActive(false);
  p_view._HideTipsButton = button;
});

}  // namespace orlax
