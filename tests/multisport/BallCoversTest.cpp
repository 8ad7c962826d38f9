/*
 * Renders a football from above at two distances and measures how much of it is dark. `DarkShare`
 * moves the camera, captures a frame and compares the ball's pixels with the brightest of them.
 */
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "screens/BallCovers.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class BallCoversTest : public TestWorld {
 public:
  /// Share of a ball's pixels that are far darker than its brightest one.
  float DarkShare(Camera& p_camera, float p_distance) {
    // The ball is at the origin and the camera looks down, so height is distance. A frame must
    // pass before the capture shows the new place.
    p_camera.Object().SetPosition({0, p_distance, 0});
    Frame();
    const Image picture = Drawing::Current().Capture();
    std::vector<float> seen;
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        const Color color = picture.ColorAt(x, y);
        // Pure blue fails, as 0 is not above 0.7. White (1 > 0.7) and black (0 > -0.3) both pass,
        // so the dark panels are counted as part of the ball.
        if (color.r > color.b - 0.3f) seen.push_back(color.g);  // not the blue behind it
      }
    }
    // No share can be negative, so a ball that isn't in the picture fails the expectations from
    // near and from afar.
    if (seen.empty()) return -1;
    const float brightest = std::ranges::max(seen);
    // Measured against the ball's own brightest pixel, so the result doesn't hang on the strength
    // of the light: with a brightest value of 0.8, dark is below 0.36.
    const auto dark = std::ranges::count_if(seen, [&](float p_value) { return p_value < 0.45f * brightest; });
    return static_cast<float>(dark) / static_cast<float>(seen.size());
  }
};

}  // namespace

TEST_F(BallCoversTest, AFootballHasBlackPanelsFromNearAndIsWhiteFromAfar) {
  ShowBall(SceneObject::Create("Ball").AddComponent<MeshRenderer>(), BallCover::Football, 0.165f);
  Screen::Current().SetSize(400, 400);
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Object().SetEulerAngles({90, 0, 0});
  camera.background = Camera::Background::Color;
  camera.backgroundColor = Color{0, 0, 1, 1};
  Drawing::Current().Start();
  const float near = DarkShare(camera, 1);
  EXPECT_GT(near, 0.1f);
  EXPECT_LT(near, 0.5f);
  EXPECT_EQ(DarkShare(camera, 12), 0) << "which is easier to follow";
}

}  // namespace orlax
