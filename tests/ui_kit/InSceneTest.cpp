/*
 * Tests components that turn, place, scale and sort things by the main camera, that keep signs
 * clear of panels, and that draw lines. The fixture provides a main camera ten units in front of
 * an empty sign. A test adds the component, moves the camera or the object that is followed, and
 * runs a frame before it looks, because most of these components do their work in the frame.
 * SignRoom is called directly instead: Begin opens a pass with the camera, then Place turns a
 * wished rectangle into the one to use.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Template.h"
#include "support/TestWorld.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"
#include "ui_kit/in_scene/SignRoom.h"
#include "ui_kit/offered/AdaptContentSizeToCamera.h"
#include "ui_kit/offered/ConstantPhysicalSize.h"
#include "ui_kit/offered/CurvedLineRenderer.h"
#include "ui_kit/offered/LookAt.h"
#include "ui_kit/offered/PlaceFromCamera.h"
#include "ui_kit/offered/RenderHelper.h"

namespace orlax {
namespace {

class InSceneTest : public TestWorld {
 public:
  InSceneTest() : camera(SceneObject::Create("Camera")), sign(SceneObject::Create("Sign")) {
    Camera::SetMain(camera.AddComponent<Camera>());
    camera.SetPosition({0, 2, -10});
  }

  SceneObject& camera;
  SceneObject& sign;
};

TEST_F(InSceneTest, SignsTurnToWhoReadsThem) {
  auto& look = sign.AddComponent<LookatY>();
  sign.SetPosition({0, 5, 0});
  Frame();
  // The camera is three units lower than the sign, but only the yaw follows it, so forward stays
  // level.
  EXPECT_EQ(sign.Forward(), Vector3::Forward()) << "away from the camera, and upright";
  camera.SetPosition({10, 2, 0});
  Frame();
  EXPECT_EQ(sign.Forward(), -Vector3::Right());
  camera.SetPosition({0, 50, 0});
  Frame();
  // Seen from straight above, no horizontal direction is left to turn to, so the sign keeps its
  // last one.
  EXPECT_EQ(sign.Forward(), -Vector3::Right()) << "from straight above there is no better way";

  camera.SetPosition({0, 2, -10});
  look._AddedOffset = 90;
  look._Lerp = true;
  Advance(10);
  // The camera is back where yaw 0 faces away from it, and the offset adds 90. With _Lerp the sign
  // gets there gradually, hence the long wait and the tolerance.
  EXPECT_NEAR(sign.EulerAngles().y, 90, 0.5f);
}

TEST_F(InSceneTest, SignsAreReadFromAboveOrFromSomebodyElse) {
  camera.SetPosition({0, 10, 0});
  sign.AddComponent<Lookat>();
  Advance(0.1);
  EXPECT_EQ(sign.Forward(), -Vector3::Up()) << "with all axes";

  SceneObject& player = SceneObject::Create("Player");
  player.SetPosition({5, 1, 0});
  SceneObject& name = SceneObject::Create("Name");
  name.AddComponent<LookAtSceneObject>()._Transform = player;
  SceneObject& turned = SceneObject::Create("Turned");
  turned.SetEulerAngles({0, 90, 0});
  SceneObject& label = SceneObject::Create("Label", &turned);
  label.AddComponent<LookatLocalY>();
  camera.SetPosition({0, 2, -10});
  Advance(0.1);
  // Away from the player at x = 5, and level although the player stands one unit higher.
  EXPECT_EQ(name.Forward(), -Vector3::Right());
  // The yaw away from the camera is 0, but it is set relative to the parent, whose 90 degrees turn
  // it to the right.
  EXPECT_EQ(label.Forward(), Vector3::Right()) << "turns along with its parent";
}

TEST_F(InSceneTest, NeighboursStayParallelAcrossNorth) {
  auto& other = SceneObject::Create("Other");
  sign.SetPosition({-3, 0, 0});
  other.SetPosition({3, 0, 0});
  auto& group = SceneObject::Create("Group").AddComponent<GroupedLookAtYController>();
  group.AddLookAt(sign);
  group.AddLookAt(other);
  Frame();
  // From the camera the signs lie at -3 and 3 across and 10 ahead, which is about 17 degrees to
  // either side. A plain mean of 343 and 17 would be 180 and turn both round; DeltaAngle also
  // accepts a result just below 360.
  EXPECT_NEAR(DeltaAngle(0, sign.EulerAngles().y), 0, 0.01f) << "the mean of 343 and 17 degrees";
  EXPECT_NEAR(DeltaAngle(0, other.EulerAngles().y), 0, 0.01f);
}

TEST_F(InSceneTest, FollowsTheCameraGently) {
  auto& place = sign.AddComponent<PlaceFromCamera>();
  place._distance = 4;
  place._positionSmoothTime = place._rotationSmoothTime = 0.2f;
  Frame();
  // Four units ahead of the camera at z = -10. The first frame goes there at once; smoothing
  // begins with later moves.
  EXPECT_EQ(sign.Position(), Vector3(0, 2, -6));
  camera.SetPosition({5, 2, -10});
  Frame();
  EXPECT_LT(sign.Position().x, 1);
  Advance(3);
  EXPECT_NEAR(sign.Position().x, 5, 0.01f);
}

TEST_F(InSceneTest, KeepsItsSizeOnTheScreen) {
  auto& adapt = sign.AddComponent<AdaptContentSizeToCamera>();
  // Height in pixels of one unit of the sign's own space. The frame comes first, so that the scale
  // already suits the camera's new place.
  const auto height = [&] {
    Frame();
    const Camera& eye = *Camera::Main();
    return eye.WorldToScreen(sign.ToWorld({0, 0.5f, 0})).y - eye.WorldToScreen(sign.ToWorld({0, -0.5f, 0})).y;
  };
  camera.SetPosition({0, 0, -10});
  const float near = height();
  // The size is 24 parts of a picture 1080 high, whatever its real height; 720 pixels would give
  // 16.
  EXPECT_NEAR(near, 24.0f / 1080 * static_cast<float>(Camera::Main()->PixelHeight()), 0.1f);
  camera.SetPosition({0, 0, -40});
  EXPECT_NEAR(height(), near, 0.1f);
  adapt.SetScaleFactor(2, false);
  EXPECT_NEAR(height(), 2 * near, 0.1f);
}

TEST_F(InSceneTest, KeepsItsHeightWithinBounds) {
  Camera& eye = *Camera::Main();
  eye.orthographicSize = 5;
  camera.SetPosition({0, 0, -10});
  CreateRectangle("Element", &sign).SetSize({1, 1});
  SceneObject& element = sign.Child(0);
  auto& size = element.AddComponent<ConstantPhysicalSize>();
  // The element is one unit high and stands at the origin, so half its scale above and below the
  // origin are its two ends.
  const auto share = [&] {  // of the picture's height
    Frame();
    const float scale = element.LocalScale().y / 2;
    const float pixels = eye.WorldToScreen({0, scale, 0}).y - eye.WorldToScreen({0, -scale, 0}).y;
    return pixels / static_cast<float>(eye.PixelHeight());
  };
  // An orthographicSize of 5 means a picture 10 units high, of which one unit is 0.1. That share
  // has to hold at any distance until the scale is clamped.
  EXPECT_NEAR(share(), 0.1f, 1e-3f);
  camera.SetPosition({0, 0, -30});
  EXPECT_NEAR(share(), 0.1f, 1e-3f);
  size._ClampScale = true;
  camera.SetPosition({0, 0, -300});
  // At 300 units the scale stops at its bound of 2, so the element does get smaller on the screen.
  EXPECT_LT(share(), 0.05f);
  EXPECT_EQ(element.LocalScale().y, 2);
}

TEST_F(InSceneTest, NearLabelsComeAfterFarOnes) {
  // Each label is named after its distance from the camera at z = -10. They are created in an
  // order that fits neither of the expected results.
  for (const float distance : {3.0f, 9.0f, 6.0f}) {
    SceneObject::Create(std::to_string(static_cast<int>(distance)), &sign).SetPosition({0, 2, distance - 10});
  }
  auto& order = sign.AddComponent<RenderHelper>();
  const auto names = [&] { return sign.Child(0).Name() + sign.Child(1).Name() + sign.Child(2).Name(); };
  Frame();
  EXPECT_EQ(names(), "963");
  // Seen from z = 10 the order turns round: label 3 at z = -7 is now 17 away, label 6 is 14 and
  // label 9 is 11.
  camera.SetPosition({0, 2, 10});
  order.SortChildren();
  EXPECT_EQ(names(), "369");
}

TEST_F(InSceneTest, SignsMakeRoomOnMirroredScreensToo) {
  Screen::Current().SetSize(800, 400);
  auto& panel = CreateElement<Picture>("Panel", &SceneObject::Create("Screen").AddComponent<Canvas>().Object());
  panel.GetRectangle().SetSize({200, 100});  // in the middle
  auto& canvas = SceneObject::Create("Signs").AddComponent<Canvas>();
  // Place carries the wished position and Holder sits inside it with no size, so the sign can be
  // shifted without losing where it wants to be.
  Rectangle& holder = CreateRectangle("Holder", &CreateRectangle("Place", &canvas.Object()).Object());
  holder.SetSize({0, 0});
  holder.Object().Parent()->FindComponent<Rectangle>()->SetAnchoredPosition({90, 0});
  Rectangle& shape = CreateElement<Picture>("Sign", &holder.Object()).GetRectangle();
  shape.SetSize({60, 20});
  holder.Object().AddComponent<KeepsClear>(shape);
  for (const bool isMirrored : {false, true}) {
    canvas.SetMirrored(isMirrored);
    Advance(2);
    const float middle = (shape.WorldCorners()[0].x + shape.WorldCorners()[2].x) / 2;
    // The panel covers 300 to 500 and the sign wishes to be at 490. Beside the panel its middle is
    // at 500 + 5 + 30 = 535, which is a small gap and half its width of 60; mirrored, it is 300 -
    // 5 - 30 = 265.
    EXPECT_NEAR(middle, isMirrored ? 265 : 535, 8) << "beside the panel, where it is nearest";
  }
}

TEST_F(InSceneTest, SignsMakeRoomForPanelsForEachOtherAndForTheEdge) {
  Screen::Current().SetSize(800, 400);
  auto& panel = CreateElement<Picture>("Panel", &SceneObject::Create("Screen").AddComponent<Canvas>().Object());
  panel.GetRectangle().SetSize({200, 100});                                         // in the middle
  panel.Object().AddComponent<KeepsClear>(panel.GetRectangle()).SetEnabled(false);  // it stands still at present
  Frame();
  auto& owner = sign.AddComponent<LookatY>();
  SignRoom names(owner, 1), shots(owner);
  // A fresh Way for every call means that the sign has no earlier place, so the result is its goal
  // and not a step towards it.
  const auto place = [&](SignRoom& p_room, Rect p_wished) {
    SignRoom::Way way;
    p_room.Begin(*Camera::Main());
    return p_room.Place(p_wished, way);
  };
  const Rect name = place(names, {380, 260, 80, 20});
  // The panel ends at y = 250, so this wish is free and is granted unchanged. The name then stands
  // in the way of the shots below.
  EXPECT_EQ(name, Rect(380, 260, 80, 20));
  // Rectangles that only touch count as apart.
  const auto isApart = [](const Rect& p_a, const Rect& p_b) {
    return p_a.x >= p_b.Max().x || p_b.x >= p_a.Max().x || p_a.y >= p_b.Max().y || p_b.y >= p_a.Max().y;
  };
  const Rect picture(0, 0, 800, 400);
  // In turn: on the name, on the panel's corner, deep inside the panel, and over the right and
  // left edges of the screen. From inside the panel the way up is blocked by the name, and going
  // down moves the centre from 200 to 140, which is within the 75 allowed.
  for (const Rect wished : {Rect(390, 255, 80, 20), Rect(310, 240, 80, 20), Rect(380, 190, 40, 20),
                            Rect(780, 390, 30, 16), Rect(-10, 100, 80, 20)}) {
    const Rect shot = place(shots, wished);
    EXPECT_TRUE(isApart(shot, name) && isApart(shot, {300, 150, 200, 100}));
    EXPECT_TRUE(picture.Contains(shot.Min()) && picture.Contains(shot.Max()));
    EXPECT_LT(Distance(shot.Centre(), wished.Centre()), 75);
  }
  EXPECT_EQ(place(shots, {-200, 100, 80, 20}).x, -200) << "it belongs to something that can't be seen";

  panel.GetRectangle().SetSize({400, 300});  // like the timeline: from 200 to 600, and from 50 to 350
  Frame();
  // A sign that overlaps the edge of so large a panel is moved wholly onto it, not out of it.
  EXPECT_GT(place(shots, {190, 100, 80, 20}).x, 200) << "no half of a sign sticks out";
  EXPECT_LT(place(shots, {400, 335, 80, 20}).Max().y, 350);
  panel.GetRectangle().SetSize({200, 100});
  Frame();

  // Margins are shares of the screen: 0.05 of 800 and 0.1 of 400 put the lower left corner of the
  // safe area at 40, 40, and the wish at 10, 5 lies outside it.
  Screen::Current().SetSafeMargins(0.05f, 0.1f, 0.05f, 0);
  const Rect besideNotch = place(shots, {10, 5, 80, 20});
  EXPECT_TRUE(Screen::Current().SafeArea().Contains(besideNotch.Min())) << "a notch covers what stands there";
  Screen::Current().SetSafeMargins(0, 0, 0, 0);

  SignRoom::Way way;
  shots.Begin(*Camera::Main());
  shots.Place({10, 10, 20, 20}, way);
  shots.Begin(*Camera::Main());
  // Both passes share one Way, which remembers where the sign was. It is still on its way, and so
  // not yet above the panel's edge at 250.
  const Rect gliding = shots.Place({380, 240, 40, 20}, way);
  EXPECT_LT(gliding.y, 250) << "who is seen already doesn't jump";
}

TEST_F(InSceneTest, ATrailFollowsWithinItsLimits) {
  auto& ball = SceneObject::Create("Ball");
  auto& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
  const Template<LocalSpaceTrail> recipe("Trail", [&](SceneObject& p_root, LocalSpaceTrail& p_trail) {
    static_cast<void>(p_root);
    p_trail._MyLine = line;
  });
  LocalSpaceTrail& trail = recipe.Make();
  trail.SetObjToFollow(ball, 0.05f);
  trail.ReverseYZ = true;
  trail.Show();
  const auto move = [&](int p_frames) {
    for (int i = 0; i < p_frames; ++i) {
      ball.SetPosition(ball.Position() + Vector3{0.1f, 0.2f, 0.3f});
      Frame(0.1);
    }
  };
  move(2);
  // After two moves the ball is at 0.2, 0.4, 0.6. ReverseYZ puts its z second, and the third value
  // is fixed at minus the 0.05 given to SetObjToFollow.
  EXPECT_EQ(line.Points(), (std::vector<Vector3>{{0.2f, 0.6f, -0.05f}})) << "its first frame isn't counted";
  trail._trailLimitType = LocalSpaceTrail::TrailLimitType::Length;
  trail._MaxPositions = 5;
  move(10);
  EXPECT_EQ(line.PointCount(), 5);
  // Twelve moves of 0.1 have been made, so the newest point is the last in the list and the oldest
  // ones were dropped.
  EXPECT_NEAR(line.Points().back().x, 1.2f, 1e-4f);

  trail._trailLimitType = LocalSpaceTrail::TrailLimitType::Time;
  trail._TrailLastingTime = 0.75f;
  move(20);
  // With a frame every 0.1 seconds, the ages 0 to 0.7 are within 0.75, which makes eight points.
  EXPECT_EQ(line.PointCount(), 8);
  trail.StopTrail();
  move(10);
  EXPECT_EQ(line.PointCount(), 0) << "it fades after it was stopped";

  trail.Show();
  move(3);
  // A jump this long has to start the trail anew, otherwise a line would run from the old place to
  // the new one.
  ball.SetPosition({50, 0, 20});
  move(3);
  for (const Vector3& point : line.Points()) EXPECT_GT(point.x, 49) << "a streak from where a seek has taken it";
  ball.SetActive(false);
  Frame();
  EXPECT_EQ(line.PointCount(), 0);
}

TEST_F(InSceneTest, ACurvedLineRunsThroughItsPoints) {
  sign.AddComponent<CurvedLineRenderer>();
  auto& line = sign.AddComponent<LineRenderer>();
  for (const Vector3 place : {Vector3{0, 0, 0}, Vector3{1, 1, 0}, Vector3{2, 0, 0}}) {
    auto& point = SceneObject::Create("Point", &sign);
    point.AddComponent<CurvedLinePoint>();
    point.SetPosition(place);
  }
  Frame();
  // Two stretches of three steps each and the end point make seven, so index 3 is the middle point
  // itself.
  ASSERT_EQ(line.PointCount(), 7);
  EXPECT_EQ(line.Points()[3], Vector3(1, 1, 0));
  // A straight line would be at y = 2/3 after two of three steps.
  EXPECT_GT(line.Points()[2].y, 2.0f / 3) << "rounder than straight lines";
}

}  // namespace
}  // namespace orlax
