#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"

namespace orlax {
namespace {

/// An athlete in pink clothes, who looks down at himself.
class OwnViewTest : public TestWorld, public testing::WithParamInterface<AthleteOutfit> {
 public:
  void SetUp() override {
    const Color pink{1, 0, 1, 1};
    AthleteLook look{.outfit = GetParam(), .headwear = AthleteHeadwear::None, .held = AthleteHeld::Nothing};
    look.skin = look.shoes = Color{0, 1, 0, 1};
    look.shirt = look.shorts = look.trim = pink;
    SkeletonPlayerController& avatar = AthleteTemplate(look).Make();
    renderer.Init({});
    renderer.SetModel(avatar.Object(), ModelType::Placeholder);

    Screen::Current().SetSize(400, 400);
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.Object().SetPosition(athlete::Figure::Of(look.build).head);
    camera.Object().SetEulerAngles({80, 0, 0});
    camera.fieldOfView = 110;
    camera.background = Camera::Background::Color;
    camera.backgroundColor = Color::Black();
    Drawing::Current().Start();
  }

  struct Seen {
    int clothes = 0, anything = 0;  // pixels
  };
  Seen Look() {
    Frame();
    const Image picture = Drawing::Current().Capture();
    Seen seen;
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        const Color color = picture.ColorAt(x, y);
        const float most = std::max(color.r, color.b);
        if (std::max(most, color.g) > 0.06f) ++seen.anything;
        if (most > 0.06f && most > 2 * color.g) ++seen.clothes;
      }
    }
    return seen;
  }

  DefaultSkeletonRenderer renderer;
};

}  // namespace

TEST_P(OwnViewTest, WhoLooksDownAtHimselfSeesNoHollowClothes) {
  EXPECT_GT(Look().clothes, 200);
  renderer.SetActiveHeadAndBody(false);
  const Seen own = Look();
  EXPECT_EQ(own.clothes, 0);
  EXPECT_GT(own.anything, 100) << "his hands";
  renderer.SetActiveHeadAndBody(true);
  EXPECT_GT(Look().clothes, 200);
}

INSTANTIATE_TEST_SUITE_P(Sports, OwnViewTest,
                         testing::Values(AthleteOutfit::Tennis, AthleteOutfit::Football, AthleteOutfit::Basketball,
                                         AthleteOutfit::IceHockey, AthleteOutfit::AmericanFootball),
                         [](const auto& p_info) { return std::string(NameOf(p_info.param)); });

}  // namespace orlax
