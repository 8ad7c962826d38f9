/*
 * Tries the court's cameras with simulated fingers, mouse and screen sizes: choosing angles and
 * blending between them, leaving them by a gesture, and moving the free camera within its limits.
 * The fixture builds camera, court, interface and angles before the handler that turns touches
 * into movement. Input is set first and takes effect with the next Step, which also notes the
 * camera's speed. Many expectations are distances in metres or degrees after the camera has come
 * to rest, so the helpers wait before anything is measured.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "court/CameraController.h"
#include "court/KrondoCameraInteractionHandler.h"
#include "court/TennisPitch.h"
#include "court/angles/AngleViews.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/cameras/CameraBrain.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "screens/CourtCameras.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"
#include "tennis_experience/UIManager.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/ResolutionChecker.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {
namespace {

/// A person with fingers and a mouse before a court, on a telephone.
class CourtCamerasTest : public TestWorld {
 public:
  static constexpr float Width = 812, Height = 375;

  CourtCamerasTest() {
    Screen::Current().SetSize(static_cast<int>(Width), static_cast<int>(Height));
    Input::Current();
    const auto cameras = std::make_shared<CameraTypeOptions>();
    cameras->CameraTemplates = CourtCameraTemplates();
    const auto service = Builder<CameraController>::Build("3D", cameras);
    service->ActivateCamera();
    eye = service->GetCamera()->Object();

    const auto court = std::make_shared<PitchOptions>();
    court->PitchSize = {23.77f, 10.97f};
    court->Templates = TennisPitchTemplates();
    Builder<IPitchController>::Build<TennisPitchController>("3D", court);

    screen = SceneObject::Create("Screen").AddComponent<UIManager>();
    screen->Screen = SceneObject::Create("Panels");
    angles = MakeCourtCameras();
    CameraInteractionHandler::Instance()->Build("3D", service->GetCamera(), CameraInteractionHandler::CameraMode::V1);
    CameraInteractionHandler::EnableTouches();
    angles->Initialize(MainViewOptions("3D"));
    angles->ShowNextCameraAngle();
    Frame();
  }

  /// Leaves the angle, and puts the free camera somewhere.
  void StandAt(Vector3 p_position, Vector3 p_look = {}) {
    // The finger goes down and is seen for a frame before it moves 40 pixels, so that this is a
    // drag, which leaves the angle.
    input.Touch(0, {400, 100});
    Step();
    input.Touch(0, {400, 140});
    for (int i = 0; i < 3; ++i) Step();
    input.Lift(0);
    // Whatever is left of the drag's movement has to die down first, or it would carry the camera
    // away from the place it is given next.
    for (int i = 0; i < 60; ++i) Step();
    eye->SetPositionAndRotation(p_position, Quaternion::LookRotation(p_look - p_position));
    Step();
  }
  void Step() {
    const Vector3 before = eye->Position();
    Frame(1 / rate);
    // The longest way of a frame, as a speed: half a metre at 60 frames a second is 30 m/s. Tests
    // set it to 0 before the part they care about.
    fastest = std::max(fastest, Distance(before, eye->Position()) * static_cast<float>(rate));
  }
  /// Moves fingers evenly.
  void Glide(const std::map<int, std::pair<Vector2, Vector2>>& p_ways, double p_seconds) {
    // 0.8 s at 60 frames a second are 48 frames and, with both ends, 49 places of the finger. The
    // time has to come to at least one frame, since the share is divided by their number.
    const int frames = static_cast<int>(std::lround(p_seconds * rate));
    for (int i = 0; i <= frames; ++i) {
      const float share = static_cast<float>(i) / static_cast<float>(frames);
      for (const auto& [finger, way] : p_ways) input.Touch(finger, Lerp(way.first, way.second, share));
      Step();
    }
  }
  void HoldAndLift() {
    // A quarter of a second at rest lets the picture catch up with the fingers, so that lifting
    // them adds no glide to what is measured.
    for (int i = 0; i < rate / 4; ++i) Step();
    LiftAll();
  }
  void LiftAll() {
    // Lifts every finger that the tests use, down or not, and then waits a second.
    for (int finger = 0; finger < 3; ++finger) input.Lift(finger);
    for (int i = 0; i < rate; ++i) Step();
  }
  // Counted from 0 to either side, so that 350 degrees are -10.
  float Heading() const { return DeltaAngle(0, eye->EulerAngles().y); }
  float Tilt() const { return DeltaAngle(0, eye->EulerAngles().x); }
  /// Whether some part of the field is in the picture.
  static bool SeesCourt() {
    // Tries points a metre apart, 24 along and 11 across, and is content with the first one in the
    // picture.
    for (float x = -11.5f; x < 12; ++x) {
      for (float z = -5; z < 6; ++z) {
        const Vector3 point = Camera::Main()->WorldToScreen({x, 0, z});
        // Points behind the camera could land inside the picture too; the depth rules them out.
        if (point.z > 0 && Rect(0, 0, Width, Height).Contains({point.x, point.y})) return true;
      }
    }
    return false;
  }

  double rate = 60;   // frames a second
  float fastest = 0;  // metres a second
  WindowInput input;
  Ref<SceneObject> eye;
  Ref<UIManager> screen;
  Ref<MultiAnglesController> angles;
};

TEST_F(CourtCamerasTest, GesturesGoAsFarAtAnyFrameRate) {
  for (const double frames : {30, 60, 120}) {
    rate = frames;
    SCOPED_TRACE(frames);
    StandAt({0, 18.5f, -21.5f});
    const float heading = Heading();
    // 0.4 of the width is 325 pixels. The way and the time stay the same for each rate, and only
    // the number of steps changes: 24, 48 or 96.
    Glide({{0, {{200, 150}, {200 + 0.4f * Width, 150}}}}, 0.8);
    HoldAndLift();
    EXPECT_NEAR(std::abs(DeltaAngle(heading, Heading())), 21, 0.3);

    StandAt({0, 18.5f, -21.5f});
    for (int i = 0; i < 4; ++i) {
      // The fingers go from 200 to 310 pixels apart around a fixed middle, four times over. The
      // camera starts 28.4 m from the centre of the court and has to end at 16.5 m.
      Glide({{0, {{306, 187}, {251, 187}}}, {1, {{506, 187}, {561, 187}}}}, 0.8);
      HoldAndLift();
    }
    EXPECT_NEAR(eye->Position().Length(), 16.5, 0.3);

    StandAt({0, 18.5f, -21.5f});
    // The fingers stay 50 pixels apart, so there is nothing to zoom, and the camera moves
    // sideways.
    Glide({{0, {{300, 187}, {300 + 0.2f * Width, 187}}}, {1, {{350, 187}, {350 + 0.2f * Width, 187}}}}, 0.8);
    HoldAndLift();
    EXPECT_NEAR(std::abs(eye->Position().x), 4.7, 0.3);
  }
}

TEST_F(CourtCamerasTest, ADragGoesAroundWhatLiesAsDeepInThePictureAsTheCourt) {
  const Vector3 place = eye->Position(), forward = eye->Forward();
  // The point on the line of sight that is as deep as the centre of the court. A camera that looks
  // straight at the centre has its pivot there; otherwise it lies beside it.
  const Vector3 pivot = place + forward * Dot(-place, forward);  // television looks at the near half
  Glide({{0, {{50, 187}, {750, 187}}}}, 0.8);
  HoldAndLift();
  // Makes sure that the drag did something, as a camera that stood still would keep its distance
  // as well.
  EXPECT_GT(Distance(eye->Position(), place), 10);
  EXPECT_NEAR(Distance(eye->Position(), pivot), Distance(place, pivot), 0.1f);
}

TEST_F(CourtCamerasTest, ThePictureFollowsWithinTheFrameAndGlidesToRest) {
  StandAt({0, 18.5f, -21.5f});
  input.Touch(0, {200, 150});
  Step();
  // These first 20 pixels get the drag going, so that the jump below is measured within one that
  // is already running.
  input.Touch(0, {220, 150});
  Step();
  const float start = Heading();
  input.Touch(0, {420, 150});  // a jump of 13.3 degrees
  // Each frame covers 30 percent of what is left: 0.3 after the first, and 1 - 0.7 * 0.7 = 0.51
  // after the second.
  for (const float share : {0.3f, 0.51f}) {
    Step();
    EXPECT_NEAR(DeltaAngle(start, Heading()) / (200 * 4 / 60.0f), share, 0.02);
  }
  // Seven frames in all leave 0.7 to the power of 7, about 0.08, so more than 0.9 is done.
  for (int i = 0; i < 5; ++i) Step();
  EXPECT_GT(DeltaAngle(start, Heading()) / (200 * 4 / 60.0f), 0.9);

  input.Lift(0);
  LiftAll();
  Glide({{0, {{200, 150}, {500, 150}}}}, 0.4);
  input.Lift(0);
  std::vector<float> speeds;
  float before = Heading();
  for (int i = 0; i < 30; ++i) {
    Step();
    // Gives the last heading and keeps the present one. The camera does not move between the two
    // calls, so the order in which the arguments are worked out does not matter.
    speeds.push_back(DeltaAngle(std::exchange(before, Heading()), Heading()));
  }
  // 300 pixels in 24 frames are 12.5 a frame; at 15 pixels to a degree that makes 0.83 degrees.
  const float top = 300 / 24.0f * 4 / 60;  // degrees a frame, while the finger moved
  // The picture must not stop dead as the finger leaves, nor jerk from one frame to the next, and
  // has to rest within half a second.
  EXPECT_GT(speeds[0], 0.5f * top);
  for (std::size_t i = 1; i < speeds.size(); ++i) EXPECT_LT(std::abs(speeds[i] - speeds[i - 1]), 0.4f * top);
  EXPECT_LT(speeds.back(), 0.01f);
}

TEST_F(CourtCamerasTest, AnglesBlendAroundTheCourt) {
  const Camera& camera = *Camera::Main();
  const std::string names[] = {"POV1", "POV2", "POV3", "POV4"};
  for (const std::string& from : names) {
    for (const std::string& to : names) {
      SCOPED_TRACE(from + " to " + to);
      angles->ShowSpecificCameraAngle(from);
      // The blend to the first angle has to be over, or the next one would start from somewhere on
      // the way.
      Advance(1);
      angles->ShowSpecificCameraAngle(to);
      for (int i = 0; i < 60; ++i) {
        Step();
        // The centre of the court has to stay in view in every frame of the blend, not at its ends
        // alone.
        const Vector3 court = camera.WorldToScreen({});
        EXPECT_TRUE(court.z > 0 && Rect(0, 0, Width, Height).Contains({court.x, court.y}));
        EXPECT_GT(eye->Position().y, 5);
      }
      // One frame more than the second that is watched, after which the blend has to be over.
      Step();
      EXPECT_FALSE(eye->GetComponent<CameraBrain>()->IsBlending());
      EXPECT_EQ(MultiAnglesController::CurrentAngleName(), to);
    }
  }
}

TEST_F(CourtCamerasTest, ButtonsChooseAmongTheAnglesThatCanBeUsed) {
  std::string notes;
  // Writes what happens as one string: the last figure of an angle's name, "(" on leaving the
  // angles and ")" on coming back.
  MultiAnglesController::CameraAngleChangedEvent().Add(
      *angles, [&](const AngleVirtualCamera& p_angle) { notes += p_angle.Name.back(); });
  MultiAnglesController::IsInNoAngleChanged().Add(*angles, [&](bool p_isFree) { notes += p_isFree ? '(' : ')'; });
  const auto& buttons = angles->View.As<MultipleButtonsMultiAngleView>()->_Angles;
  const auto tap = [&](int p_button) {
    const SceneObject& button = buttons[static_cast<std::size_t>(p_button)].AngleButton->Object();
    const Vector3 place = button.ToWorld({});
    input.Touch(0, {place.x, place.y});
    Advance(0.05);
    input.Lift(0);
    // Leaves time for the tap to take effect and for the camera to arrive.
    Advance(0.6);
  };
  const auto marked = [&] {
    return std::ranges::count_if(buttons, [](const auto& p_angle) { return p_angle.AngleButton->IsSelected(); });
  };
  tap(2);
  EXPECT_TRUE(buttons[2].AngleButton->IsSelected());
  EXPECT_EQ(marked(), 1);
  // With POV4 out of use its button does nothing, and the next angle after POV3 is POV1.
  angles->SetAngleUsable("POV4", false);
  tap(3);
  angles->ShowNextCameraAngle();
  Glide({{0, {{300, 200}, {400, 200}}}}, 0.2);
  LiftAll();
  EXPECT_TRUE(buttons[0].AngleButton->IsSelected()) << "it leads back there";
  tap(0);
  EXPECT_EQ(marked(), 1);
  angles->ShowSpecificCameraAngle("POV9");
  EXPECT_EQ(CountLog("No camera found with id : POV9"), 1);
  // 3 from the third button, 1 from the next angle past POV4, "(" from the drag, then ")" and 1
  // from the first button. The dead button and the unknown name leave no trace.
  EXPECT_EQ(notes, "31()1");
}

TEST_F(CourtCamerasTest, TurningTheScreenLeadsBackToTheAngle) {
  angles->ShowSpecificCameraAngle("POV3");
  StandAt({0, 4, -20}, {9, 0, 0});
  ASSERT_TRUE(MultiAnglesController::IsInNoAngleMode());
  // The screen is 772 by 375 now and still wide, so the free camera has to stay where it was put.
  Screen::Current().SetSize(static_cast<int>(Width) - 40, static_cast<int>(Height));  // a bar comes up
  Advance(1);
  EXPECT_TRUE(MultiAnglesController::IsInNoAngleMode());
  // Width and height change places. This ends the free view and returns to POV3, the angle that
  // was left.
  Screen::Current().SetSize(static_cast<int>(Height), static_cast<int>(Width));
  Advance(1);
  EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "POV3");
  // The corners of the court, a little outside its lines, have to fit into the upright picture as
  // well.
  for (const Vector3 corner : {Vector3{11.9f, 0, 5.5f}, {11.9f, 0, -5.5f}, {-11.9f, 0, 5.5f}, {-11.9f, 0, -5.5f}}) {
    const Vector3 seen = Camera::Main()->WorldToScreen(corner);
    EXPECT_TRUE(Rect(0, 0, Height, Width).Contains({seen.x, seen.y}));
  }
}

TEST_F(CourtCamerasTest, TheStatisticsAreSeenFromBesideTheNet) {
  const Vector3 television = eye->Position();
  screen->UIModeChangedEvent.Raise(UIMode::ThreeDStats);
  Advance(0.2);
  // Still to the side after 0.2 s: the camera travels there and does not jump.
  EXPECT_LT(eye->Position().x, -1);  // on the way there
  Advance(0.8);
  EXPECT_NEAR(eye->Position().x, 0, 0.01f);
  EXPECT_LT(eye->Position().z, -20);
  screen->UIModeChangedEvent.Raise(UIMode::Main);
  Advance(1);
  // Coming back from the statistics restores the earlier view, not just some angle.
  EXPECT_LT(Distance(eye->Position(), television), 0.01f);
}

TEST_F(CourtCamerasTest, OnEveryScreenTheCourtIsLargeAndShowsBothPlayers) {
  SceneObject::Create("Services").AddComponent<ResolutionChecker>().CheckResolution();
  Screen::Current().SetDensity(160);
  // Three wide screens and three upright ones, from small telephones to a large display.
  const std::pair<int, int> screens[] = {{844, 390}, {1920, 1080}, {1024, 768}, {390, 844}, {320, 568}, {768, 1024}};
  for (const auto& [width, height] : screens) {
    Screen::Current().SetSize(width, height);
    for (const std::string angle : {"POV1", "POV2", "POV3", "POV4"}) {
      SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height) + ", " + angle);
      angles->ShowSpecificCameraAngle(angle);
      Advance(1);
      const Rect picture(0, 0, static_cast<float>(width), static_cast<float>(height));
      const auto seen = [&](Vector3 p_point) { return Camera::Main()->WorldToScreen(p_point); };
      for (const float end : {-1.0f, 1.0f}) {
        // For a player behind each baseline: the ground 13.5 m from the net, and a point 2 m up at
        // 13 m, about as high as a head. Both have to be in the picture.
        for (const Vector3 part : {seen({end * 13.5f, 0, 0}), seen({end * 13, 2, 0})}) {
          EXPECT_TRUE(picture.Contains({part.x, part.y}));
        }
      }
      constexpr float belowScore = 0.83f;  // of the height
      // Heights count from the lower edge, so the far player's head has to stay under the upper 17
      // percent: below 324 of 390 pixels.
      if (angle == "POV1" && width > height) {
        EXPECT_LT(seen({13, 2, 0}).y, belowScore * picture.height);
      }
      // The box around the four projected corners, begun with one of them so that no other point
      // widens it. Only its width and height in pixels are used.
      Bounds court{seen({-11.885f, 0, -5.485f}), {}};
      for (const Vector3 corner : {Vector3{-11.885f, 0, 5.485f}, {11.885f, 0, -5.485f}, {11.885f, 0, 5.485f}}) {
        court.Include(seen(corner));
      }
      // On 844 by 390 the box has to cover more than about 46000 pixels.
      EXPECT_GT(court.Size().x * court.Size().y, 0.14f * picture.width * picture.height);
    }
  }
}

TEST_F(CourtCamerasTest, ATouchTakesThePictureOverWhereItIs) {
  angles->ShowSpecificCameraAngle("POV2");
  // The blend to POV2 is under way when the finger comes down.
  Advance(0.2);
  fastest = 0;
  Glide({{0, {{200, 150}, {260, 150}}}}, 0.2);
  EXPECT_TRUE(MultiAnglesController::IsInNoAngleMode());
  EXPECT_LT(fastest, 400);  // the blend itself is nearly that fast
  LiftAll();
  fastest = 0;
  // An angle is chosen while a finger rests on the court.
  Glide({{0, {{200, 150}, {260, 150}}}}, 0.2);
  // The finger from before is still down. Its further way must not take the camera out of the
  // angle chosen since, neither while it moves nor as it is lifted.
  angles->ShowSpecificCameraAngle("POV4");
  Advance(1);
  Glide({{0, {{260, 150}, {400, 150}}}}, 0.2);
  EXPECT_LT(Distance(eye->Position(), {-24, 6.5f, 0}), 0.01f);
  LiftAll();
  EXPECT_LT(Distance(eye->Position(), {-24, 6.5f, 0}), 0.01f);
}

TEST_F(CourtCamerasTest, TheWheelAndBothButtonsDoWhatFingersDo) {
  const float distance = eye->Position().Length();
  input.MoveMouse({400, 180});
  // The step belongs to the loop as well, so the five notches come in five frames.
  for (int i = 0; i < 5; ++i) input.Wheel(1), Step();
  Advance(1);
  EXPECT_TRUE(MultiAnglesController::IsInNoAngleMode());
  EXPECT_LT(eye->Position().Length(), 0.9f * distance);

  input.Wheel(1);  // still zooming as the drag begins
  const float heading = Heading();
  input.Press();
  Step();
  // The mouse goes 190 pixels, which has to turn the camera by more than 8 degrees although the
  // zoom is not at rest yet.
  for (int i = 0; i < 20; ++i) input.MoveMouse({400 + 10.0f * static_cast<float>(i), 180}), Step();
  input.Release();
  Advance(1);
  EXPECT_GT(std::abs(DeltaAngle(heading, Heading())), 8);

  const Vector3 place = eye->Position();
  const float turned = Heading();
  // With both buttons held, the camera shifts as with two fingers: its place changes and its
  // heading does not.
  input.Press(0);
  input.Press(1);
  for (int i = 0; i < 20; ++i) input.MoveMouse({600 - 10.0f * static_cast<float>(i), 180}), Step();
  input.Release(0);
  input.Release(1);
  Advance(1);
  EXPECT_GT(Distance(place, eye->Position()), 1);
  EXPECT_NEAR(Heading(), turned, 0.01f);
}

TEST_F(CourtCamerasTest, ATouchOnTheInterfaceLeavesTheAngleAlone) {
  auto& button = CreateElement<Picture>("Button", &SceneObject::Create("Canvas").AddComponent<Canvas>().Object());
  button.SetTouchTarget(true);
  button.GetRectangle().SetSize({100, 100});
  Frame();
  const Vector3 place = eye->Position();
  // The drag begins on the button in the middle of the screen and ends over the court. Where it
  // began decides, so the camera must not move; the wheel over the button is treated likewise.
  Glide({{0, {{406, 187}, {700, 187}}}}, 0.3);
  LiftAll();
  input.MoveMouse({406, 187});
  input.Wheel(1);
  Advance(0.5);
  EXPECT_FALSE(MultiAnglesController::IsInNoAngleMode());
  EXPECT_EQ(eye->Position(), place);
  // From the court over the button, the finger keeps the camera.
  Glide({{0, {{700, 187}, {406, 187}}}}, 0.3);
  EXPECT_TRUE(MultiAnglesController::IsInNoAngleMode());
  EXPECT_GT(Distance(eye->Position(), place), 3);
}

TEST_F(CourtCamerasTest, AtTheLimitsEverythingElseGoesOn) {
  struct Case {
    const char* what;
    Vector3 from, look;
    Vector2 way;
    // 0 means that nothing is asked of that direction, as it may be the one at its limit.
    float turn, tilt;  // what is expected at least, in degrees
  };
  // The places lie near or beyond the limits: 3.2 m above the floor, looking down by 82 degrees,
  // and 62.8 m from the centre. Each drag has a part that still has to work there.
  const Case cases[] = {
      {"near the floor, slightly rising", {-14, 3.2f, 0}, {}, {250, 20}, 14, 0},
      {"too steep, slowly back", {0, 30, -4}, {}, {0, 100}, 0, 5},
      {"too far away, back", {0, 27.5f, -56.5f}, {}, {200, 0}, 10, 0},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.what);
    StandAt(row.from, row.look);
    // Taken after StandAt, so that only the drag below counts.
    const float heading = Heading(), tilt = Tilt();
    Glide({{0, {{300, 100}, Vector2(300, 100) + row.way}}}, 0.8);
    LiftAll();
    EXPECT_GE(std::abs(DeltaAngle(heading, Heading())), row.turn);
    EXPECT_GE(std::abs(tilt - Tilt()), row.tilt);
  }
}

TEST_F(CourtCamerasTest, NoMinuteOfPlayLosesTheCourt) {
  // Each run has its own fixed seed, which is shown with a failure, so that the same gestures can
  // be played again.
  for (unsigned seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    const auto any = [&](float p_to) { return std::uniform_real_distribution<float>(0, p_to)(random); };
    const auto place = [&] { return Vector2(any(Width), any(Height)); };
    // Seed 1 plays at 60 frames a second, 2 at 120 and 3 at 30, and so on, four seeds for each
    // rate.
    rate = seed % 3 == 0 ? 30 : seed % 3 == 1 ? 60 : 120;
    for (double time = 0; time < 60;) {
      const double seconds = 0.1 + any(0.6f);
      switch (static_cast<int>(any(6))) {
        case 0:
          Glide({{0, {place(), place()}}}, seconds);
          break;
        case 1:
        // Two fingers that go the same way come twice as often as the other gestures.
        case 2: {
          const Vector2 first = place(), second = place(), way = place() - place();
          Glide({{0, {first, first + way}}, {1, {second, second + way}}}, seconds);
          break;
        }
        case 3:
          Glide({{0, {place(), place()}}, {1, {place(), place()}}}, seconds);
          break;
        case 4:
          input.MoveMouse(place());
          for (int i = 0; i < 10; ++i) input.Wheel(any(2) - 1), Step();
          break;
        case 5:
          if (any(1) < 0.3f) angles->ShowNextCameraAngle();
          break;
      }
      // In about three of ten rounds the fingers stay down, so the next gesture begins with a jump
      // or mixes with the one before.
      if (any(1) < 0.7f) input.Lift(0), input.Lift(1);
      for (int i = 0; i < 10; ++i) Step();
      time += seconds + 0.2;
      // The limits have to hold after every gesture: above 2.9 m, within 48.1 m of the centre, and
      // some of the court in view. The first breach ends the test.
      ASSERT_GT(eye->Position().y, 2.9f);
      ASSERT_LT(eye->Position().Length(), 48.1f);
      ASSERT_TRUE(SeesCourt());
    }
    LiftAll();
  }
}

}  // namespace
}  // namespace orlax
