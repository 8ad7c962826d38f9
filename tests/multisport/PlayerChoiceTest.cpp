/*
 * Tests the list from which a viewer chooses whom the camera follows, and the reports the host
 * gets when the pitch is moved by hand. The fixture builds the court camera, then the sport's
 * camera angles, and adds the player list to those; the tests tap their way through angles and
 * list by visible text or object name.
 */
#include <algorithm>

#include "app_shell/analytics/KrondoAnalyticsHandler.h"
#include "app_shell/host/HostApplication.h"
#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/angles/MultiAnglesController.h"
#include "court/angles/PersonCameraAngles.h"
#include "engine/interface/Hand.h"
#include "multisport/TeamMatchWorld.h"
#include "screens/CourtCameras.h"
#include "screens/sports/PlayerChoice.h"
#include "screens/sports/SportCameras.h"

namespace orlax {
namespace {

class PlayerChoiceTest : public TeamMatchWorld<match::FootballLineup> {
 public:
  // The codes name the two teams in the list, where "AWY" is tapped later. Players are put on the
  // pitch by Play before the angles are initialized, and the tests start at angle 0.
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

  // A second of play after the tap lets the list or angle finish changing before anything is
  // checked.
  void Tap(const std::string& p_name) {
    Hand::Tap(p_name);
    Play(1);
  }
  // Either one of the target's texts or its object's name must match in full, so buttons without a
  // label can be found too.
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
  // The list opens with the home team and shows one team at a time.
  EXPECT_TRUE(CanTap("NameH3"));
  EXPECT_FALSE(CanTap("NameA3"));
  Tap("AWY");
  EXPECT_TRUE(CanTap("NameA3"));
  EXPECT_FALSE(CanTap("NameH3"));
  Tap("NameA3");
  EXPECT_FALSE(CanTap("NameA3"));  // the list has gone
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("A3"));
  // Being selected isn't enough: the virtual camera of this angle must follow the very object of
  // A3.
  const auto angle = cameras->GetAngle("3rd Person")->VirtualCamera;
  EXPECT_EQ(angle->VirtualCameraBase->follow, Ref<SceneObject>(Tracked("A3")->Object()));

  places.erase("A3");  // substituted
  Play(1);
  // No tap on "AWY" is needed this time, as the list opens with the away team. A3 is missing
  // because he is no longer tracked.
  Tap("Follow somebody");
  EXPECT_TRUE(CanTap("NameA2"));
  EXPECT_FALSE(CanTap("NameA3"));
}

TEST_F(PlayerChoiceTest, TheHostHearsFromWhereThePitchWasMoved) {
  const auto gestures = CameraInteractionHandler::Instance();
  gestures->Build("3D", Builder<CameraController>::GetInstance("3D")->GetCamera(),
                  CameraInteractionHandler::CameraMode::V1);
  // Without this the drags below would not reach the camera's gestures.
  gestures->RegisterTouchInputs();
  Analytics::Init({AnalyticsMode::HostApp, {}, {}}, std::make_unique<BaseAnalyticsHandler>());
  std::vector<std::string> reports;
  HostApplication::Current().Called.Add([&](const std::string&, const std::vector<std::string>& p_arguments) {
    // Name and first parameter are joined without a separator, which is why the expected text runs
    // straight from Interact_Pitch_Service into its JSON.
    reports.push_back(p_arguments[0] + p_arguments[1]);
  });
  const auto drag = [&] {
    Hand::Drag({0.4f, 0.5f}, {0.6f, 0.5f});
    Play(0.6);
  };
  reports.clear();
  drag();  // the broadcast's own camera takes these
  EXPECT_TRUE(reports.empty());
  Tap("Tactical");
  // Drops whatever the change of angle itself reported, so that the two counted below belong to
  // the drag.
  reports.clear();
  drag();
  ASSERT_EQ(reports.size(), 2u);  // at its start, and when the finger lifts
  EXPECT_TRUE(reports[0].starts_with(R"(Interact_Pitch_Service{"Action":"Turn","Angle":"Tactical")")) << reports[0];
}

}  // namespace
}  // namespace orlax
