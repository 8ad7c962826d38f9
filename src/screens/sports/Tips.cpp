#include "screens/sports/Tips.h"

#include "ui_kit/kit/Kit.h"

namespace orlax {

const Template<TipsController> TipsTemplate("Tips", [](SceneObject& p_root, TipsController& p_view) {
  using namespace Kit;
  constexpr int overPanels = 40;
  SceneObject& screen = ScreenOn(SceneObject::Create("Screen", &p_root), overPanels);
  auto& button = TextButton(screen, Press::Main, "Tips_Hide_Btn");
  PlaceAt(button, Spot::LowerCentre, {0, 12});
  button.Object().SetActive(false);
  p_view._HideTipsButton = button;
});

}  // namespace orlax
