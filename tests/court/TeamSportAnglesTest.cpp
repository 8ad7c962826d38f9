/*
 * Checks what the cameras of a team sport do with tracked players, the ball and the state of a
 * match. The first fixture builds a football pitch and a players controller, both named "Stadium",
 * and feeds it tracking frames; the attack value and the camera angles find their data through
 * that name. The second fixture leaves tracking out: it puts one virtual camera before a main
 * camera with a CameraBrain, adds a rig or confiner to the virtual one and reads where the main
 * camera ends up. Time passes only through Frame and Advance, so tests must keep sending frames
 * for as long as players should stay on the pitch.
 */
#include <string>

#include "court/BallIsOnAttack.h"
#include "court/PitchController.h"
#include "court/angles/BroadcastCameraAngle.h"
#include "court/angles/InteractibleOrbitCamera.h"
#include "court/angles/PlayerCameraRigs.h"
#include "court/offered/CameraConfiners.h"
#include "engine/cameras/CameraBrain.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Screen.h"
#include "engine/scene/Layers.h"
#include "foundation/touch/TouchInputManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "support/PlainPlayers.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

// A pitch that knows its goals, which SetUp places at the two ends, 50 units from the middle.
struct Field final : PitchData {
  std::pair<Ref<SceneObject>, Ref<SceneObject>> GetGoalTransforms() const override { return {left, right}; }
  Ref<SceneObject> left, right;
};

/// A pitch of 100 by 60 with two teams on it.
class TeamSportAnglesTest : public TestWorld {
 public:
  void SetUp() override {
    Screen::Current().SetSize(1000, 500);
    TouchInputManager::WithAllGestures().Make();
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    const auto courts = std::make_shared<PitchTemplatesAsset>();
    const Template<PitchData> court("Pitch", [](SceneObject& p_root) -> PitchData& {
      auto& data = p_root.AddComponent<Field>();
      data.PitchRoot = data.TrackingRoot = data.StylesRoot = p_root;
      data.Styles = {{Style::Default, SceneObject::Create("Plain", &p_root), {}}};
      data.fieldSize = {100, 60};
      data.left = SceneObject::Create("Left", &p_root);
      data.right = SceneObject::Create("Right", &p_root);
      data.left->SetLocalPosition({-50, 0, 0});
      data.right->SetLocalPosition({50, 0, 0});
      return data;
    });
    courts->Templates = {{Sport::Football, PitchType::Home, court}};
    const auto pitch = std::make_shared<PitchOptions>();
    pitch->Sport = Sport::Football;
    pitch->PitchSize = {100, 60};
    pitch->Templates = courts;
    Builder<IPitchController>::Build<PitchController>("Stadium", pitch)->SetActive(true);

    // Made after the pitch and under the same name, so that shares can be turned into places on
    // it.
    const auto options = PlainPlayers("Stadium", SceneObject::Create("Root"));
    players = Builder<TrackingPlayersController>::Build("Stadium", options);
  }

  /// Everybody on the pitch, in one frame: the ball at a share of its half length, players beside the middle.
  void Send(float p_ball, int p_players = 16) {
    const auto frame = std::make_shared<TrackingFrame>();
    const auto add = [&](std::string p_id, EntityType p_type, float p_x, float p_z) {
      TrackingPacket packet;
      packet.id = std::move(p_id);
      packet.type = static_cast<int>(p_type);
      packet.position = {p_x, 0, p_z};
      frame->items.push_back(std::move(packet));
    };
    // Positions are shares of the whole length, counted from the middle, so a half length has to
    // be halved: 1 becomes 0.5, which is x = 50 on this pitch.
    add("ball", EntityType::Ball, p_ball / 2, 0);
    add("referee", EntityType::Referee, 0, 0.2f);
    // Player 0 stands at the middle line and player 15 at 15 / 40 = 0.375 of the length, which is
    // x = 37.5.
    for (int i = 0; i < p_players; ++i) add(std::to_string(i), EntityType::Player, static_cast<float>(i) / 40, 0.1f);
    players->OnPacketReceived(frame);
  }
  void Play(double p_seconds, float p_ball, int p_players = 16) {
    // Sends anew every tenth of a second, because players disappear when no frames come. The small
    // margin absorbs rounding: ten times 0.1 adds up to just under 1, which would otherwise give
    // an eleventh step.
    for (double time = 0; time < p_seconds - 1e-6; time += 0.1) Send(p_ball, p_players), Advance(0.1);
  }
  template <class T>
  static T& MakeAngle() {
    SceneObject& object = SceneObject::Create("Angle");
    auto& angle = object.AddComponent<T>();
    SceneObject& camera = SceneObject::Create("Camera", &object);
    // The angle works on this camera, so it has to be set before Init or Show is called.
    angle.VirtualCameraBase = camera.AddComponent<VirtualCamera>();
    return angle;
  }

  Ref<TrackingPlayersController> players;
};

TEST_F(TeamSportAnglesTest, TellsHowDeepTheBallIsInAttack) {
  const auto attack = Builder<BallIsOnAttack>::Build("Stadium", std::make_shared<BallIsOnAttackOptions>("Stadium"));
  int resets = 0;
  attack->BallIsOnAttackResetEvent.Add(*attack, [&] { ++resets; });
  Play(0.2, 0);
  EXPECT_NEAR(attack->BallIsOnAttackCurrentValue(), 0, 1e-4);
  // Before this no team has the ball and the value rests at 0. For the home team it is (ball + 1)
  // / 2, so -0.4 aims at 0.3, and half of the four seconds gives 0.15.
  BallTeamPossessionController::TeamPossessionChangedEvent().Raise(TeamPossession::Home);
  Play(2, -0.4f);  // 0.3, to which it goes in four seconds
  EXPECT_NEAR(attack->BallIsOnAttackCurrentValue(), 0.15, 0.01);
  Play(2.1, -0.4f);
  EXPECT_NEAR(attack->BallIsOnAttackCurrentValue(), 0.3, 1e-3);
  // Once the change of possession is over, the value follows the ball without delay: 0, 0.5 and 1.
  for (const float ball : {-1.0f, 0.0f, 1.0f}) {
    Play(0.2, ball);
    EXPECT_NEAR(attack->BallIsOnAttackCurrentValue(), (ball + 1) / 2, 1e-3);
  }
  // The away team attacks the other way, so a ball at 1 now means 0. The jump in tracking skips
  // the slow change, or the value would still be near 1 after 0.2 seconds.
  BallTeamPossessionController::TeamPossessionChangedEvent().Raise(TeamPossession::Away);
  players->TrackingJumpedEvent.Raise();
  Play(0.2, 1);
  EXPECT_NEAR(attack->BallIsOnAttackCurrentValue(), 0, 1e-3);
  // No frames are sent any more, so the players go, and the reset must be raised once, not again
  // in the later second.
  Advance(2);  // nobody is left
  Advance(1);
  EXPECT_EQ(resets, 1);
  EXPECT_FALSE(attack->HasPlayers());
}

TEST_F(TeamSportAnglesTest, BroadcastFramesTheGameAndTheScorer) {
  auto& angle = MakeAngle<BroadcastCameraAngle>();
  auto& framing = angle.VirtualCameraBase->Object().AddComponent<GroupFraming>();
  auto& group = SceneObject::Create("Group").AddComponent<TargetGroup>();
  angle._TargetGroup = group;
  // Falls from 1 to 0 over two half lengths. With the ball at x = 50, player 0 is one half length
  // away and weighs 0.5; player 15 is 12.5 units away, a quarter, and weighs 0.875.
  angle._XDistInfluenceOnPlayerWeight = Curve::Line({0, 1}, {2, 0});
  angle._XDistInfluenceOnGoals = Curve::Line({0, 1}, {1, 0});
  angle._BallZInfluenceOnGroupFrame = Curve::Line({0, 1}, {1, 1});
  Send(1);
  angle.Init("Stadium", {});
  angle.Show();
  Play(0.2, 1);
  const auto weight = [&](const SceneObject& p_object) {
    for (const auto& member : group.members) {
      if (member.target.Get() == &p_object) return member.weight;
    }
    // Tells somebody who is not in the group from a member whose weight has faded to 0.
    return -1.0f;
  };
  const SceneObject& first = players->TryGetPlayer("0")->Object();
  const SceneObject& near = players->TryGetPlayer("15")->Object();
  EXPECT_EQ(weight(players->TryGetPlayer("referee")->Object()), -1);
  EXPECT_EQ(weight(players->TryGetCurrentBall()->Object()), 2);
  EXPECT_NEAR(weight(first), 0.5, 0.01);
  EXPECT_GT(weight(near), 0.8f);
  EXPECT_EQ(group.members.size(), 16u + 1 + 6);
  EXPECT_NEAR(framing.framingSize, 0.38f + 0.22f, 1e-4);

  // The others fade out within two seconds: player 15 goes from 0.875 to about 0.44 after one and
  // to 0 after both, while the scorer rises to 1. Passing null brings the old weights back at the
  // same pace.
  angle.OnCurrentScorerChanged(players->TryGetPlayer("0"));
  Play(1, 1);
  EXPECT_NEAR(weight(near), 0.44, 0.06);
  Play(1.1, 1);
  EXPECT_EQ(weight(near), 0);
  EXPECT_EQ(weight(first), 1);
  angle.OnCurrentScorerChanged(nullptr);
  Play(2.2, 1);
  EXPECT_GT(weight(near), 0.8f);
}

TEST_F(TeamSportAnglesTest, HandsOverWhenTooFewArePlaying) {
  auto& angle = MakeAngle<BaseCameraAngle>();
  angle.UseOffTimeCameraOverBaseConfig = true;
  angle.OffTimeCameraBase = SceneObject::Create("Off time").AddComponent<VirtualCamera>();
  std::string notes;
  Send(0);
  angle.Init("Stadium", [&](bool p_isOffTime) { notes += p_isOffTime ? "off " : "on "; });
  angle.Hide();
  angle.Show();
  EXPECT_EQ(notes, "on ");
  Play(2.5, 0, 14);  // two leave, and come back in time; the referee counts too
  Play(2, 0, 16);
  EXPECT_EQ(notes.find("off"), std::string::npos);
  // Now the shortage lasts long enough. With the referee, 14 players make 15 people, one too few.
  Play(5, 0, 14);
  EXPECT_TRUE(notes.ends_with("off "));
  EXPECT_TRUE(angle.OffTimeCameraBase->Object().IsActive());
  EXPECT_FALSE(angle.VirtualCameraBase->Object().IsActive());
}

TEST_F(TeamSportAnglesTest, HandsOverWhileAMatchIsInterrupted) {
  auto& match = TwoTeamsMatchInfosController::Current();
  match.PeriodId.SetValue(2);
  auto& angle = MakeAngle<BaseCameraAngle>();
  angle.UseOffTimeCameraOverBaseConfig = angle.GoToOffTimeInPausePeriod = true;
  angle.OffTimeCameraBase = SceneObject::Create("Off time").AddComponent<VirtualCamera>();
  Send(0);
  angle.Init("Stadium", {});
  angle.Hide();
  angle.Show();
  const auto isOffTime = [&] { return angle.OffTimeCameraBase->Object().IsActive(); };
  EXPECT_FALSE(isOffTime());
  // A change in the match's status or period switches the camera at once, with no time to pass,
  // unlike a shortage of players.
  match.ExceptionalStatus.SetValue("SUSPENDED");
  EXPECT_TRUE(isOffTime());
  match.ExceptionalStatus.SetValue("");
  EXPECT_FALSE(isOffTime());
  match.PeriodId.SetValue(10);
  EXPECT_TRUE(isOffTime());

  match.PeriodId.SetValue(2);
  // Sixteen people with the referee, just enough to stay; the 14 players below make 15.
  Play(5, 0, 15);  // and a referee
  EXPECT_FALSE(isOffTime());
  Play(5, 0, 14);
  EXPECT_TRUE(isOffTime());
}

TEST_F(TeamSportAnglesTest, WithoutAnOffTimeCameraAnAngleGoesToItsBase) {
  // Opens a protected method of the base class to the test.
  struct Leaving final : BaseCameraAngle {
    void Leave() { MoveToBaseOrOfftimeCamera(); }
  };
  auto& angle = MakeAngle<Leaving>();
  angle.CameraConfig.BaseCameraFOV = 30;
  angle.Show();
  angle.Leave();
  const SceneObject& camera = angle.VirtualCameraBase->Object();
  // No off-time camera is set, so the angle's own camera moves to the base place. It is about
  // halfway after 0.2 seconds and exactly there by 0.5.
  Advance(0.2);
  EXPECT_NEAR(camera.Position().y, 27.5f / 2, 2);
  Advance(0.3);
  EXPECT_EQ(camera.Position(), Vector3(0, 27.5f, -56.5f));
  EXPECT_NEAR(camera.EulerAngles().x, 35, 0.01);
  EXPECT_EQ(angle.VirtualCameraBase->fieldOfView, 30);
}

/// One virtual camera before a main camera, with what corrects it.
class CameraRigsTest : public TestWorld {
 public:
  // The brain on the main camera carries the virtual camera's place over to it, so the tests move
  // view and, after a frame, read eye.
  CameraRigsTest() {
    Screen::Current().SetSize(1000, 500);
    TouchInputManager::WithAllGestures().Make();
    SceneObject& main = SceneObject::Create("Main camera");
    Camera::SetMain(main.AddComponent<Camera>());
    main.AddComponent<CameraBrain>();
    eye = main;
    view = SceneObject::Create("View").AddComponent<VirtualCamera>();
  }
  void Drag(Vector2 p_to) {
    input.Touch(0, {500, 250});
    Frame();
    // One frame for each of ten steps, so that the finger is seen to move and not to jump. It
    // stays down at the end; lifting it is up to the caller.
    for (int i = 1; i <= 10; ++i) input.Touch(0, Lerp({500, 250}, p_to, static_cast<float>(i) / 10)), Frame();
    Frame();
  }

  WindowInput input;
  Ref<SceneObject> eye;
  Ref<VirtualCamera> view;
};

TEST_F(CameraRigsTest, HoldTheCameraWhereItBelongs) {
  view->Object().AddComponent<CameraYConfiner>().maxYPosition = 4;
  auto& rotations = view->Object().AddComponent<CameraDisableRotations>();
  // The angle is clamped as the number it is: 358 lies above 0 + 5 and becomes 5. Without a
  // margin, as for Y, the value itself is taken.
  rotations.X = {.disableRotation = true, .value = 0, .margin = 5};
  rotations.Y = {.disableRotation = true, .value = 90};
  view->Object().SetPosition({1, 20, 3});
  view->Object().SetEulerAngles({358, 10, 0});
  Frame();
  EXPECT_EQ(eye->Position(), Vector3(1, 4, 3));
  EXPECT_NEAR(eye->EulerAngles().x, 5, 0.01);
  EXPECT_NEAR(eye->EulerAngles().y, 90, 0.01);
}

TEST_F(CameraRigsTest, GoesBesideWhatItLooksAt) {
  view->Object().AddComponent<TravellingCameraRig>();
  view->Object().SetPosition({0, 6, -20});
  SceneObject& ball = SceneObject::Create("Ball");
  // Only the ball's x is followed. Height and distance stay the view's own, and it goes on looking
  // straight ahead.
  ball.SetPosition({7, 1, 3});
  view->lookAt = ball;
  Frame();
  EXPECT_EQ(eye->Position(), Vector3(7, 6, -20));
  EXPECT_EQ(eye->Forward(), Vector3::Forward());
}

TEST_F(CameraRigsTest, ADragPullsTheViewAsideLikeARubberBand) {
  view->Object().AddComponent<TacticalCameraRig>();
  Frame();
  EXPECT_NEAR(eye->EulerAngles().x, 50, 0.01);
  Drag({990, 250});
  const float pulled = eye->EulerAngles().y;
  EXPECT_GT(pulled, 5);
  EXPECT_LT(pulled, 30);
  input.Lift(0);
  Advance(1.5);
  // Measured as a difference of angles, since a yaw just left of 0 may read as almost 360.
  EXPECT_NEAR(DeltaAngle(0, eye->EulerAngles().y), 0, 0.05);

  // Not one that came down on the interface, be it on what lets other touches through.
  auto& sign = CreateElement<Picture>("Sign", &SceneObject::Create("Canvas").AddComponent<Canvas>().Object());
  // The drag starts in the middle of the screen, on this sign, and must therefore leave the view
  // alone even though the sign's layer ignores raycasts.
  sign.SetTouchTarget(true);
  sign.Object().SetLayer(Layers::IgnoreRaycast);
  Frame();
  Drag({990, 250});
  EXPECT_NEAR(DeltaAngle(0, eye->EulerAngles().y), 0, 0.05);
}

TEST_F(CameraRigsTest, GoesAroundThePitchOnAnEllipse) {
  auto& orbit = view->Object().AddComponent<InteractibleOrbitCamera>();
  orbit._SensitivityRot = 180;
  view->fieldOfView = 40;
  Frame();
  EXPECT_LT(Distance(eye->Position(), {0, 56, -56.5f}), 0.01f);
  // Half the screen's width at a sensitivity of 180 is a quarter turn, from behind the pitch to
  // its side. The ellipse is wider there: about 76.5 from the middle instead of 56.5.
  Drag({0, 250});
  EXPECT_LT(Distance(eye->Position(), {76.5f, 50, 0}), 10);
  input.Lift(0);
  Advance(1.2);
  input.MoveMouse({500, 250});
  for (int i = 0; i < 40; ++i) input.Wheel(1), Frame();
  EXPECT_NEAR(Camera::Main()->fieldOfView, 10, 0.01);  // the narrowest
  Advance(0.5);
  // Takes back both the turn and the zoom, so the camera is where it was in the first frame.
  orbit.ResetCamera();
  Frame();
  EXPECT_LT(Distance(eye->Position(), {0, 56, -56.5f}), 0.01f);
}

}  // namespace
}  // namespace orlax
