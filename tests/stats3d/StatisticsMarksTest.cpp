/*
 * Captures a ground mark from above and compares its brightness, to show that it fades in once and
 * doesn't start again when the marks are renewed with one more ball.
 */
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Image.h"
#include "engine/render/Screen.h"
#include "stats3d/StatisticsMarks.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using StatisticsMarksTest = TestWorld;

TEST_F(StatisticsMarksTest, TheGroundStaysWhileBallsJoin) {
  Screen::Current().SetSize(100, 100);
  SceneObject& eye = SceneObject::Create("Camera");
  eye.SetPosition({0, 10, 0});
  eye.SetEulerAngles({90, 0, 0});
  auto& camera = eye.AddComponent<Camera>();
  camera.backgroundColor = Color::Black();
  Drawing::Current().patience = Drawing::Endless;
  Drawing::Current().Start();
  auto& marks = SceneObject::Create("Marks").AddComponent<StatisticsMarks>();
  const auto show = [&](int p_balls) {
    marks.AddGround({}, {4, 4}, Color::White());
    // The balls lie 3 to the side, away from the middle of the picture where the brightness is
    // read.
    for (int i = 0; i < p_balls; ++i) marks.AddBall({3, 0, static_cast<float>(i)}, Color::White());
    marks.Come();
    Frame();
  };
  const auto brightness = [] { return Drawing::Current().Capture().ColorAt(50, 50).g; };
  show(1);
  const float first = brightness();
  Advance(1);
  const float before = brightness();
  EXPECT_LT(first, before) << "it fades in";
  // The ground that follows equals the last one, so it must keep its full brightness in the very
  // first frame.
  marks.Renew();
  show(2);
  EXPECT_FLOAT_EQ(brightness(), before);
}

}  // namespace
}  // namespace orlax
