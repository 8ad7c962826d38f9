/*
 * Renders a placeholder athlete as a referee against two given team colours and judges his shirt
 * by one pixel of the captured picture. The test sets up screen, camera and drawing once, and the
 * helper then draws one referee per pair of colours.
 */
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/host/TeamSkeletonRenderer.h"
#include "support/TestWorld.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"

namespace orlax {
namespace {

class OfficialsTest : public TestWorld {
 public:
  /// Of the shirt, at his chest.
  Color ShirtBeside(unsigned p_home, unsigned p_away) {
    auto& teams = TwoTeamsStaticMatchInfosController::Current();
    teams.Home.first = Color::Hex(p_home);
    teams.Away.first = Color::Hex(p_away);
    TeamSkeletonRenderer renderer;
    SkeletonRendererInitInfos infos;
    infos.EntityType = EntityType::Referee;
    renderer.Init(infos);
    const Ref<SceneObject> avatar = AthleteTemplate({.outfit = AthleteOutfit::Football}).Make().Object();
    renderer.SetModel(avatar, ModelType::Placeholder);
    // The frame has to be drawn before the capture. The avatar is destroyed afterwards, so that
    // the next call doesn't photograph two figures in one place.
    Frame();
    const Image picture = Drawing::Current().Capture();
    avatar->Destroy();
    return picture.ColorAt(picture.width / 2, picture.height / 2);
  }
};

}  // namespace

TEST_F(OfficialsTest, WearBlackOrYellowWhereNoTeamDoes) {
  Screen::Current().SetSize(100, 100);
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  const auto& figure = athlete::Figure::Of({});
  // One unit in front of his upper spine and turned round to face him; the narrow view keeps the
  // middle pixel on his shirt.
  camera.Object().SetPositionAndRotation(figure.upperSpine - figure.hips + Vector3{0, 0, 1},
                                         Quaternion::Euler({0, 180, 0}));
  camera.fieldOfView = 5;
  Drawing::Current().Start();
  const Color besideRedAndWhite = ShirtBeside(0xb3202a, 0xffffff);
  EXPECT_LT(besideRedAndWhite.r + besideRedAndWhite.g + besideRedAndWhite.b, 0.6f) << "black";
  const Color besideRedAndNavy = ShirtBeside(0xb3202a, 0x0b3c6f);
  // Much green with little blue tells yellow from black, white and grey, whose channels are equal.
  EXPECT_GT(besideRedAndNavy.g, 2 * besideRedAndNavy.b)
      << "yellow; pink looks odd where goalkeepers don't need the rest";
}

}  // namespace orlax
