/*
 * Steps a small world frame by frame and checks what the main camera shows while a CameraBrain
 * chooses among virtual cameras. The tests make cameras with MakeCamera(), change them or their
 * targets, call Frame() or Advance(), and then read the position of the main object and the field
 * of view of its Camera. A change shows only once a frame has run, so the order of these steps
 * matters. The fixture's blend is linear and takes 0.4 seconds, and many expected values are
 * points on its way.
 */
#include <cmath>
#include <tuple>

#include "engine/cameras/CameraBrain.h"
#include "engine/cameras/GroupFraming.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class VirtualCameraTest : public TestWorld {
 public:
  VirtualCameraTest()
      : object(SceneObject::Create("Main camera")),
        camera(object.AddComponent<Camera>()),
        brain(object.AddComponent<CameraBrain>()) {
    brain.defaultBlend = {0.4f, Ease::Linear};
  }
  // Each camera gets an object of its own, so a test can move, switch off or destroy one without
  // touching the others. At equal priority the camera made last is the one chosen.
  static VirtualCamera& MakeCamera(Vector3 p_position, float p_fieldOfView) {
    SceneObject& place = SceneObject::Create("Point of view");
    place.SetPosition(p_position);
    auto& made = place.AddComponent<VirtualCamera>();
    made.fieldOfView = p_fieldOfView;
    return made;
  }
  float X() const { return object.Position().x; }

  // Stays above camera and brain: members are initialised in the order of their declaration, and
  // both are components added to this object.
  SceneObject& object;
  Camera& camera;
  CameraBrain& brain;
};

TEST_F(VirtualCameraTest, TakesTheFirstAtOnceAndBlendsToTheNext) {
  VirtualCamera& first = MakeCamera({10, 0, 0}, 50);
  // There is no picture to blend from yet, so the first camera is shown in full after one frame.
  Frame();
  EXPECT_EQ(X(), 10.0f);
  EXPECT_EQ(camera.fieldOfView, 50.0f);
  EXPECT_FALSE(brain.IsBlending());

  VirtualCamera& second = MakeCamera({20, 0, 0}, 30);
  Frame();
  // The frame that notices the new camera only starts the blend and still shows its beginning.
  EXPECT_EQ(X(), 10.0f);
  Advance(0.2);
  // 0.2 of 0.4 seconds is half the way: (10 + 20) / 2 = 15, and (50 + 30) / 2 = 40 for the field
  // of view.
  EXPECT_NEAR(X(), 15.0f, 1e-3f);
  EXPECT_NEAR(camera.fieldOfView, 40.0f, 1e-3f);
  EXPECT_TRUE(first.IsLive() && second.IsLive());
  // 0.45 seconds in all are more than the blend takes, so the values are exactly those of the
  // second camera.
  Advance(0.25);
  EXPECT_EQ(X(), 20.0f);
  EXPECT_FALSE(first.IsLive());
}

TEST_F(VirtualCameraTest, AnotherChoiceOnTheWayTurnsThePictureWithoutAJerk) {
  MakeCamera({0, 0, 0}, 50);
  Frame();
  VirtualCamera& second = MakeCamera({20, 0, 0}, 50);
  Frame();
  Advance(0.2);
  int arrivals = 0;
  // Added after the first blend has begun, so the one arrival counted below is the return to the
  // first camera.
  brain.Arrived.Add([&](const Ref<VirtualCamera>&) { ++arrivals; });
  brain.defaultBlend.ease = Ease::InOutSine;
  // The choice falls back to the first camera at X = 10, while the picture still moves away from
  // it at 20 / 0.4 / 60 = 0.83 metres a frame.
  second.Object().SetActive(false);
  float before = X(), speed = 20 / 0.4f / 60;  // metres a frame
  // 26 frames are 0.43 seconds, a little more than the blend back needs.
  for (int i = 0; i < 26; ++i) {
    Frame();
    const float now = X() - std::exchange(before, X());
    // Compares the step of this frame with the one before. A blend back that began at rest would
    // lose about 0.83 at once and break the limit of 0.6.
    EXPECT_LT(std::abs(now - std::exchange(speed, now)), 0.6f);
  }
  EXPECT_EQ(X(), 0.0f);
  EXPECT_EQ(arrivals, 1);
  EXPECT_FALSE(second.IsLive());
}

TEST_F(VirtualCameraTest, HalfATurnGoesAroundWhatIsSeen) {
  const auto look = [](Vector3 p_from) {
    VirtualCamera& view = MakeCamera(p_from, 34);
    view.Object().LookAt({});
    // A Ref is kept because the objects are destroyed at the end of each round.
    return Ref<VirtualCamera>(view);
  };
  for (const float side : {-1.0f, 1.0f}) {
    const auto first = look({side * 20, 10, 0});
    Advance(0.5);
    const auto second = look({side * -20, 10, 0});
    Frame();
    Advance(0.2);
    // A straight blend would pass through (0, 10, 0), right above the point looked at. The
    // expected place keeps the height of 10 and the distance of 20, and is on the same side for
    // both directions.
    EXPECT_LT(Distance(object.Position(), {0, 10, -20}), 0.1f);
    EXPECT_LT(Angle(object.Forward(), -object.Position()), 0.1f);
    first->Object().DestroyNow();
    second->Object().DestroyNow();
  }
}

TEST_F(VirtualCameraTest, ANarrowPictureKeepsItsWidth) {
  brain.leastAspect = 16.0f / 9;
  MakeCamera({}, 34);
  // The first tuple is written out to give the list its type. At 1200 by 900 the picture is
  // narrower than 16:9, so the view grows: 2 * atan(tan(17°) * (16/9) / (4/3)) is about 44.4
  // degrees. The wider picture keeps its 34.
  for (const auto& [width, height, expected] : {std::tuple(1600, 900, 34.0f), {2000, 900, 34.0f}, {1200, 900, 44.4f}}) {
    Screen::Current().SetSize(width, height);
    Frame();
    EXPECT_NEAR(camera.fieldOfView, expected, 0.1f);
  }
}

TEST_F(VirtualCameraTest, TheFreeCameraLeavesItsObjectToOthers) {
  VirtualCamera& fixed = MakeCamera({10, 0, 0}, 50);
  Frame();
  // This virtual camera sits on the brain's own object. While it is the choice, the brain blends
  // the field of view but doesn't write the position.
  auto& free = object.AddComponent<VirtualCamera>();
  free.fieldOfView = 70;
  fixed.Object().SetActive(false);
  Frame();
  object.SetPosition({12, 0, 0});  // a finger moves it
  Frame();
  EXPECT_EQ(X(), 12.0f);
  Advance(0.5);
  EXPECT_EQ(X(), 12.0f);
  EXPECT_EQ(camera.fieldOfView, 70.0f);
  free.SetEnabled(false);
  fixed.Object().SetActive(true);
  Frame();
  // The way back starts where the object was left, at 12 and not at an older place, so half of it
  // is (12 + 10) / 2 = 11.
  EXPECT_EQ(X(), 12.0f);
  Advance(0.2);
  EXPECT_NEAR(X(), 11.0f, 1e-3f);
}

TEST_F(VirtualCameraTest, TheHighestPriorityIsShown) {
  MakeCamera({1, 0, 0}, 50).priority = 20;
  // Newer than the other camera, but a priority of 20 outweighs that until this one gets 21.
  VirtualCamera& pin = MakeCamera({2, 0, 0}, 50);
  Frame();
  EXPECT_EQ(X(), 1.0f);
  pin.priority = 21;
  Advance(0.5);
  EXPECT_EQ(X(), 2.0f);
}

TEST_F(VirtualCameraTest, ExtensionsHaveTheirSayAfterEachStage) {
  struct Confiner : CameraExtension {
    void AfterStage(CameraStage p_stage, CameraState& p_state, float) override {
      // The aim is computed after this change. From the height of 50 the camera would look down at
      // the ball, from 3 it looks straight ahead.
      if (p_stage == CameraStage::Body) p_state.position.y = 3;
      if (p_stage == CameraStage::Finalize) p_state.fieldOfView += 1;
    }
  };
  VirtualCamera& view = MakeCamera({0, 50, 0}, 40);
  view.Object().AddComponent<Confiner>();
  SceneObject& ball = SceneObject::Create("Ball");
  ball.SetPosition({0, 3, 10});
  view.lookAt = ball;
  Frame();
  EXPECT_EQ(object.Position(), Vector3(0, 3, 0));
  EXPECT_EQ(object.Forward(), Vector3(0, 0, 1));  // aimed from the changed place
  EXPECT_EQ(camera.fieldOfView, 41.0f);
}

TEST_F(VirtualCameraTest, FramesAGroup) {
  VirtualCamera& view = MakeCamera({0, 0, -30}, 40);
  auto& framing = view.Object().AddComponent<GroupFraming>();
  framing.framingSize = 0.5f;
  // Without a soft zone the aim arrives within a single frame, which the checks below rely on.
  framing.softZone = {};
  auto& group = SceneObject::Create("Group").AddComponent<TargetGroup>();
  view.lookAt = group.Object();
  SceneObject& left = SceneObject::Create("Left");
  SceneObject& right = SceneObject::Create("Right");
  left.SetPosition({-4, 0, 0});
  right.SetPosition({8, 0, 0});
  group.Add(left, 1, 0);
  group.Add(right, 1, 0);
  Frame();
  EXPECT_NEAR(Angle(object.Forward(), Vector3(2, 0, 30)), 0.0f, 0.1f);
  const float half = Angle(object.Forward(), left.Position() - object.Position());
  // The middle of -4 and 8 is 2, so the group covers twice the angle from there to its edge. A
  // framing size of 0.5 lets it fill half the picture, which makes four times that angle, about
  // 45.6 degrees.
  EXPECT_NEAR(camera.fieldOfView, 4 * half, 0.1f);
  group.Remove(right);
  framing.narrowestView = 7;
  // A single target with a radius of 0 has no extent, so only narrowestView keeps the view from
  // closing.
  Frame();
  EXPECT_EQ(camera.fieldOfView, 7) << "one alone is as large as can be";
  EXPECT_NEAR(Angle(object.Forward(), Vector3(-4, 0, 30)), 0.0f, 0.1f);
}

TEST_F(VirtualCameraTest, ZoomsGentlyToThoseWhoComeToAnEmptyGroup) {
  VirtualCamera& view = MakeCamera({0, 0, -30}, 40);
  auto& framing = view.Object().AddComponent<GroupFraming>();
  framing.framingSize = 0.5f;
  framing.zoomHalfTime = 0.5f;
  auto& group = SceneObject::Create("Group").AddComponent<TargetGroup>();
  view.lookAt = group.Object();
  Advance(1);
  // An empty group gives nothing to frame, and the camera keeps its own field of view.
  EXPECT_EQ(camera.fieldOfView, 40);
  group.Add(SceneObject::Create("Player"), 1, 2);
  // A radius of 2 seen from 30 metres is 3.8 degrees to each side, so at half the picture the view
  // has to be about 15.3 degrees.
  const float wanted = 4 * std::atan2(2.0f, 30.0f) * RadiansToDegrees;
  Advance(0.5);
  EXPECT_NEAR(camera.fieldOfView, (40 + wanted) / 2, 0.5f);
  Advance(5);
  // After eleven half times in all, about 0.01 degrees of the 24.7 are left.
  EXPECT_NEAR(camera.fieldOfView, wanted, 0.1f);
}

TEST_F(VirtualCameraTest, FollowsAGroupWithoutJumps) {
  VirtualCamera& view = MakeCamera({0, 0, -50}, 14);
  view.Object().AddComponent<GroupFraming>().narrowestView = 14;
  auto& group = SceneObject::Create("Group").AddComponent<TargetGroup>();
  view.lookAt = group.Object();
  SceneObject& ball = SceneObject::Create("Ball");
  group.Add(ball, 2, 0);
  Frame();
  ball.SetPosition({5, 0, 0});  // it was out of sight, and comes back elsewhere
  const Vector3 way{5, 0, 50};
  const float all = Angle(object.Forward(), way);
  for (float left = all; left > 0.05f;) {
    Frame();
    const float now = Angle(object.Forward(), way);
    // This has to be an assertion that ends the test: if the angle stopped shrinking above 0.05
    // degrees, the loop would never end.
    ASSERT_LT(now, left) << "it stands still before it is there";
    EXPECT_LT(left - now, all / 4) << "in one picture";
    EXPECT_LT(left - now, std::max(left / 3, 0.02f)) << "its end isn't a jump, either";
    left = now;
  }
}

}  // namespace
}  // namespace orlax
