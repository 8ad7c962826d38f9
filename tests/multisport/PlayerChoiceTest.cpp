#include <algorithm>

#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/angles/MultiAnglesController.h"
#include "court/angles/PersonCameraAngles.h"
#include "engine/interface/Hand.h"
#include "multisport/TeamMatchWorld.h"
#include "scenes/CourtCameras.h"
#include "scenes/sports/PlayerChoice.h"
#include "scenes/sports/SportCameras.h"

namespace orlax {
namespace {

class PlayerChoiceTest : public TeamMatchWorld<match::FootballLineup> {
 public:
  PlayerChoiceTest() : TeamMatchWorld(Sport::Football) {
    teams->model.home.code = "HOM";
    teams->model.away.code = "AWY";
    const auto options = std::make_shared<CameraTypeOptions>();
    options->CameraTemplates = CourtCameraTemplates();
    Builder<CameraController>::Build("3D", options)->ActivateCamera();
    auto& live = SceneObject::Create("Live").AddComponent<CanvasGroup>();
    cameras = MakeSportCameras(Sport::Football, &live.Object());
    Play(0.1);
    cameras->Initialize(MainViewOptions("3D"));
    AddPlayerChoice(*cameras, live);
    cameras->ShowSpecificCameraAngle(0);
    Play(0.1);
  }

  void Tap(const std::string& p_name) {
    Hand::Tap(p_name);
    Play(1);
  }
  static bool CanTap(const std::string& p_text) {
    return std::ranges::any_of(Hand::Targets(), [&](const Hand::Target& p_target) {
      return std::ranges::count(p_target.texts, p_text) > 0 || p_target.object->Name() == p_text;
    });
  }

  Ref<MultiAnglesController> cameras;
};

TEST_F(PlayerChoiceTest, ThePlayersEyesBecomeThoseOfWhoIsChosen) {
  EXPECT_FALSE(CanTap("Follow somebody"));  // as on television
  Tap("3rd Person");
  Tap("Follow somebody");
  EXPECT_TRUE(CanTap("NameH3"));
  EXPECT_FALSE(CanTap("NameA3"));
  Tap("AWY");
  EXPECT_TRUE(CanTap("NameA3"));
  EXPECT_FALSE(CanTap("NameH3"));
  Tap("NameA3");
  EXPECT_FALSE(CanTap("NameA3"));  // the list has gone
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("A3"));
  const auto angle = cameras->GetAngle("3rd Person")->VirtualCamera;
  EXPECT_EQ(angle->VirtualCameraBase->follow, Ref<SceneObject>(Tracked("A3")->Object()));

  places.erase("A3");  // substituted
  Play(1);
  Tap("Follow somebody");
  EXPECT_TRUE(CanTap("NameA2"));
  EXPECT_FALSE(CanTap("NameA3"));
}

}  // namespace
}  // namespace orlax
