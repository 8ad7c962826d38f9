/*
 * Draws an athlete in each outfit and counts pixels to check what a viewer sees from the athlete's
 * own eyes. The renderer can hide head and trunk while the legs stay visible. Each count places
 * the camera, draws one frame and compares the picture with a plain green background. The views
 * from outside are there to show that the parts are really drawn before and after they are hidden.
 */
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"

namespace orlax {
namespace {

class OwnViewTest : public TestWorld, public testing::WithParamInterface<AthleteOutfit> {
 public:
  void SetUp() override {
    AthleteLook look{.outfit = GetParam(), .held = AthleteHeld::Nothing};
    // White stands out from the green background by its red, whichever part of the body is in the
    // picture.
    look.skin = look.shoes = look.shirt = look.shorts = look.hair = Color::White();
    SkeletonPlayerController& avatar = AthleteTemplate(look).Make();
    renderer.Init({});
    renderer.SetModel(avatar.Object(), ModelType::Placeholder);
    const auto& figure = athlete::Figure::Of(look.build);
    // Turns the place of the head into one relative to the hips, so the cameras can be placed from
    // it directly.
    head = figure.head - figure.hips;  // which the avatar hangs from

    Screen::Current().SetSize(400, 400);
    camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera->background = Camera::Background::Color;
    camera->backgroundColor = Color{0, 1, 0, 1};
    Drawing::Current().Start();
  }

  // Takes the lens and the angles in degrees. The picture has 400 by 400 pixels, so the result is
  // at most 160000.
  int PixelsSeen(Vector3 p_from, Vector3 p_angles, float p_lens) {
    camera->Object().SetPosition(p_from);
    camera->Object().SetEulerAngles(p_angles);
    camera->fieldOfView = p_lens;
    Frame();
    const Image picture = Drawing::Current().Capture();
    int seen = 0;
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        const Color color = picture.ColorAt(x, y);
        if (color.r > 0.1f || color.g < 0.8f) ++seen;  // neither is the green behind him
      }
    }
    return seen;
  }
  // Looks back at him from 1 m in front. With 8 degrees the picture is about 14 cm wide at that
  // distance, so the face fills much of it.
  int PixelsOfFace() { return PixelsSeen(head + Vector3{0, 0.05f, 1}, {0, 180, 0}, 8); }
  int PixelsOfChest() { return PixelsSeen(head + Vector3{0, -0.35f, 1}, {0, 180, 0}, 8); }
  // The eyes are 17 cm in front of the head joint. With 60 degrees, a view 10 degrees down reaches
  // from 20 above the horizon to 40 below it.
  int PixelsBeforeEyes(float p_down) { return PixelsSeen(head + Vector3{0, 0, 0.17f}, {p_down, 0, 0}, 60); }

  DefaultSkeletonRenderer renderer;
  Ref<Camera> camera;
  Vector3 head;
};

}  // namespace

TEST_P(OwnViewTest, WhoSeesWithHisEyesSeesNeitherHisHeadNorHisTrunk) {
  // Without this count, the zeros below could also come from a camera that misses him.
  EXPECT_GT(PixelsOfFace(), 50000);
  renderer.SetActiveHeadAndBody(false);
  EXPECT_EQ(PixelsOfFace(), 0);
  EXPECT_EQ(PixelsBeforeEyes(10), 0);
  EXPECT_EQ(PixelsOfChest(), 0);
  // Nearly straight down: hiding must not take the legs away as well.
  EXPECT_GT(PixelsBeforeEyes(85), 1000) << "legs and feet";
  renderer.SetActiveHeadAndBody(true);
  EXPECT_GT(PixelsOfFace(), 50000);
  EXPECT_GT(PixelsOfChest(), 50000);
}

// The last argument names each test after its outfit; GoogleTest needs these names to be unique
// and made of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Sports, OwnViewTest,
                         testing::Values(AthleteOutfit::Tennis, AthleteOutfit::Football, AthleteOutfit::Basketball,
                                         AthleteOutfit::IceHockey, AthleteOutfit::AmericanFootball),
                         [](const auto& p_info) { return std::string(NameOf(p_info.param)); });

}  // namespace orlax
