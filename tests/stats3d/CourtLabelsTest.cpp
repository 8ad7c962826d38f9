#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "stats3d/CourtLabels.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using CourtLabelsTest = TestWorld;

TEST_F(CourtLabelsTest, TheEdgeOfThePictureCutsNone) {
  Screen::Current().SetSize(800, 400);
  SceneObject& camera = SceneObject::Create("Camera");
  Camera::SetMain(camera.AddComponent<Camera>());
  camera.SetPosition({0, 2, -10});
  SceneObject& screen = SceneObject::Create("Screen");
  screen.AddComponent<Canvas>();
  auto& labels = screen.AddComponent<CourtLabels>();
  auto& label = CreateElement<Picture>("Label", &screen);
  label.GetRectangle().SetSize({120, 30});
  labels.Add(label.Object(), {});
  int shown = 0, steps = 0;
  for (float x = -20; x < 20; x += 0.5f, ++steps) {
    labels.Move(label.Object(), {x, 2, 0});
    Advance(0.5);  // it glides
    const float left = label.Object().Position().x - 60, right = left + 120;
    if (right <= 0 || left >= 800) continue;  // nothing of it is seen
    ++shown;
    EXPECT_GE(left, 0) << "at " << x;
    EXPECT_LE(right, 800) << "at " << x;
  }
  EXPECT_GT(shown, steps / 4);
  EXPECT_LT(shown, steps);
}

}  // namespace
}  // namespace orlax
