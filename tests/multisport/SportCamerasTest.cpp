/*
 * Plays a match of nine against nine frame by frame and checks where the cameras look and what the
 * viewer can touch, read or choose. The fixture builds the "3D" camera, puts the angles and the
 * list of players over it and opens angle 0. The cases then change inherited state, such as
 * places, ball, isBallSeen and metadata, which reaches the cameras only when Play sends it as
 * tracking frames. Results are read from the camera, the texts and targets on the screen,
 * PlayerSelection or the calls to the host. The waits between steps matter, since views and panels
 * take time to settle.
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
#include "support/Eye.h"
#include "support/WindowInput.h"
#include "tracked_players/TrackingPlayerSkeleton.h"

namespace orlax {
namespace {

class SportCamerasTest : public TeamMatchWorld<match::FootballLineup> {
 public:
  /// Nobody comes onto the pitch in the order of the numbers: 7, 4, 1, 8, 5, 2, 9, 6, 3.
  explicit SportCamerasTest(Sport p_sport = Sport::Football)
      : TeamMatchWorld(p_sport, 9,
                       [](match::FootballLineup& p_player) { p_player.shirtNumber = p_player.shirtNumber * 7 % 10; }) {
    TwoTeamsMatchInfosController::Current().PeriodId.SetValue(match::MatchInfosModel::PERIOD_ID_SECOND_PERIOD);
    teams->model.home.code = "HOM";
    teams->model.away.code = "AWY";
    // The controller under the key "3D" comes first, because Initialize is given the same key and
    // the cases look their camera up by it.
    const auto options = std::make_shared<CameraTypeOptions>();
    options->CameraTemplates = CourtCameraTemplates();
    Builder<CameraController>::Build("3D", options)->ActivateCamera();
    auto& live = SceneObject::Create("Live").AddComponent<CanvasGroup>();
    screen = live.Object();
    cameras = MakeSportCameras(p_sport, &live.Object());
    Play(0.1);
    cameras->Initialize(MainViewOptions("3D"));
    AddPlayerChoice(*cameras, live);
    // Angle 0 is the one called Broadcast: the case about the host chooses no angle before its
    // first drag, and the report names that one.
    cameras->ShowSpecificCameraAngle(0);
    Play(0.1);
  }

  // Plays a second after the touch, so that panels have opened or closed and the camera has moved
  // on before the next check.
  void Tap(const std::string& p_name) {
    Hand::Tap(p_name);
    Play(1);
  }
  static bool CanTap(const std::string& p_text) {
    return std::ranges::any_of(Hand::Targets(), [&](const Hand::Target& p_target) {
      return std::ranges::count(p_target.texts, p_text) > 0 || p_target.object->Name() == p_text;
    });
  }

  Ref<SceneObject> screen;
  Ref<MultiAnglesController> cameras;
};

struct AmericanFootballCamerasTest : SportCamerasTest {
  AmericanFootballCamerasTest() : SportCamerasTest(Sport::USFootball) {}
};

TEST_F(AmericanFootballCamerasTest, AKickOffStaysInThePictureOfAPhoneOnItsSide) {
  const Camera& camera = *Builder<CameraController>::GetInstance("3D")->GetCamera()->Object().GetComponent<Camera>();
  Screen::Current().SetSize(844, 390);
  const auto isSeen = [&](float p_height) {
    const Vector3 seen = camera.WorldToScreen({ball.x, p_height, ball.y});
    return seen.x > 0 && seen.y > 0 && seen.x < 844 && seen.y < 390;
  };
  // The ball covers 62 m in 4 s, from x = -32 to x = 30. Its height, 4.9 * t * (4 - t), is a free
  // flight in metres: 0 at both ends and 19.6 at t = 2.
  constexpr float from = -32, way = 62, seconds = 4, picture = 1.0f / 60;
  ball = {from, 0};
  Play(3);
  float secondsWithGround = 0;
  for (float time = 0; time < seconds; time += picture) {
    ball = {from + way * time / seconds, 0};
    ballHeight = 4.9f * time * (seconds - time);
    for (auto& [id, place] : places) place.x = id[0] == 'H' ? from + 7 * time : from + way;  // one team runs there
    const Vector3 before = camera.Object().Forward();
    const float lens = camera.fieldOfView;
    Play(picture);
    ASSERT_TRUE(isSeen(ballHeight)) << "after " << time;
    if (isSeen(0)) secondsWithGround += picture;
    // Only one picture has passed since `before`, so this limits the turn of a single frame: with
    // a lens of 50 degrees it must stay below 2. Dividing the lens makes the limit a share of the
    // picture at whatever zoom.
    EXPECT_LT(Angle(before, camera.Object().Forward()), lens / 25) << "it leaps after " << time;
    EXPECT_NEAR(camera.fieldOfView, lens, lens / 25) << "likewise";
  }
  // That is 2.8 of the 4 seconds. The ground may leave the picture for a while, but the ball may
  // not, as the ASSERT checks in each frame.
  EXPECT_GT(secondsWithGround, 0.7f * seconds) << "below it they run";
}

TEST_F(AmericanFootballCamerasTest, WhileTheTeamsLeaveTheWholeFieldIsShown) {
  const Camera& camera = *Builder<CameraController>::GetInstance("3D")->GetCamera()->Object().GetComponent<Camera>();
  for (const auto& [width, height] : {std::pair(844, 390), {390, 844}}) {
    Screen::Current().SetSize(width, height);
    const auto teams = places;
    Play(4);
    places.clear();
    isBallSeen = false;
    Play(2.5);  // the stadium comes later
    for (const float x : {-20.0f, 25.0f}) {
      const Vector3 seen = camera.WorldToScreen({x, 0, 0});
      EXPECT_TRUE(seen.x > 0 && seen.x < static_cast<float>(width) && seen.y > 0 && seen.y < static_cast<float>(height))
          << x << ", " << width << " wide";
    }
    places = teams;
    isBallSeen = true;
  }
}

TEST_F(SportCamerasTest, ThePlayersEyesBecomeThoseOfWhoIsChosen) {
  EXPECT_FALSE(CanTap("Follow somebody"));  // as on television
  Tap("3rd Person");
  Tap("Follow somebody");
  EXPECT_TRUE(CanTap("NameH3"));
  EXPECT_FALSE(CanTap("NameA3"));
  // Rows of players begin with '#', which keeps headings and teams out of the count. Sorting them
  // as text equals sorting by number only because shirt numbers have one digit here; "#10" would
  // come before "#2".
  std::vector<std::string> players;
  for (const Eye::Text& line : Eye::Lines(*screen->FindChild("Players to follow"))) {
    if (line.text.starts_with('#')) players.push_back(line.text);
  }
  EXPECT_EQ(players.size(), 9u);
  // H3 wears number 1, since 3 * 7 % 10 = 1, so a list in the order of the ids would begin with
  // somebody else.
  EXPECT_EQ(players.front(), "#1 NameH3") << "by their numbers";
  EXPECT_TRUE(std::ranges::is_sorted(players));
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
  // The list opens at the away team again, where it was left, and without A3, whom the frames no
  // longer carry.
  Tap("Follow somebody");
  EXPECT_TRUE(CanTap("NameA2"));
  EXPECT_FALSE(CanTap("NameA3"));
  EXPECT_FALSE(Eye::IsSeen("3DStats_Placeholder"));
  places.clear();
  Play(1);
  EXPECT_TRUE(Eye::IsSeen("3DStats_Placeholder")) << "an empty list says why";
}

TEST_F(SportCamerasTest, TheListOfPlayersClosesByATouchBesideIt) {
  Tap("3rd Person");
  Tap("Follow somebody");
  // Takes pixels counted from the bottom, while Hand::Tap wants fractions with y counted from the
  // top. On the 812 by 375 screen {200, 200} becomes about (0.25, 0.47). The result tells whether
  // the list is still open.
  const auto touch = [&](Vector2 p_place) {
    Hand::Tap(Vector2(p_place.x / Screen::Current().Width(), 1 - p_place.y / Screen::Current().Height()));
    Play(1);
    return CanTap("NameH3");
  };
  // Only the heading and the row of teams are touched. A touch on a player's row would choose him
  // and so close the list.
  for (const Eye::Text& line : Eye::Lines(*screen->FindChild("Players to follow"))) {
    const bool isHeading = line.text.starts_with("Player_Camera_Angle_Title"), areTeams = line.text.starts_with("HOM");
    const float below = areTeams ? 1.4f * line.height : 0;  // still on the panel
    if (!isHeading && !areTeams) continue;
    EXPECT_TRUE(touch(line.place - Vector2{0, below})) << line.text;
  }
  EXPECT_FALSE(touch({200, 200}));
}

TEST_F(SportCamerasTest, WhoFollowsAPlayerGoesBackToHimWhenHeIsBack) {
  // One round: follow H3, take him off the pitch for 5 s, which must bring the view to Broadcast,
  // do something meanwhile, and put him back where he stood. The angle returned tells whether the
  // camera has gone back to him.
  const auto leaveAndComeBack = [&](const std::function<void()>& p_meanwhile) {
    const Vector2 place = places["H3"];
    cameras->ShowSpecificCameraAngle("3rd Person");
    Select("H3");
    Play(1);
    places.erase("H3");
    Play(5);
    EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "Broadcast");
    p_meanwhile();
    places["H3"] = place;
    Play(1);
    return MultiAnglesController::CurrentAngleName();
  };
  EXPECT_EQ(leaveAndComeBack([] {}), "3rd Person");
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("H3"));
  // What is chosen meanwhile cancels the way back: here Tactical stays, and in the next round H4
  // stays selected under Broadcast.
  EXPECT_EQ(leaveAndComeBack([&] { cameras->ShowSpecificCameraAngle("Tactical"); }), "Tactical");
  EXPECT_EQ(leaveAndComeBack([&] { Select("H4"); }), "Broadcast");
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("H4"));

  // A goal's replay selects a player too, but this only postpones the way back. Broadcast stays
  // while the replay holds the selection, and H3 is selected again once it lets go.
  const PlayerSelectionInfo goal(SelectionMethod::GoalReplay);
  EXPECT_EQ(leaveAndComeBack([&] { PlayerSelection::SelectObject(Tracked("A4"), goal); }), "Broadcast");
  PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::Tracking));
  Play(1);
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("H3")) << "whose penalty has ended with the goal";
}

TEST_F(SportCamerasTest, WhoFollowsAPlayerGoesBackToHimAfterStatisticsAndBreaks) {
  using Period = match::MatchInfosModel;
  auto& period = TwoTeamsMatchInfosController::Current().PeriodId;
  cameras->ShowSpecificCameraAngle("3rd Person");
  Select("A1");  // who is the first to come back
  Play(1);
  tracked->Enable(false, false);  // as statistics do
  Play(5);
  tracked->Enable(true, false);
  Play(1);
  EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "3rd Person");
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("A1"));

  const auto everybody = std::exchange(places, {});
  period.SetValue(Period::PERIOD_ID_HALF_TIME);
  Play(5);
  places = everybody;  // they line up before the clock runs
  Play(2);
  // Being on the pitch isn't enough: as long as the period is half time the view stays on
  // Broadcast, and it returns to A1 only after the period changes.
  EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "Broadcast");
  period.SetValue(Period::PERIOD_ID_SECOND_PERIOD);
  Play(1);
  EXPECT_EQ(MultiAnglesController::CurrentAngleName(), "3rd Person");
  EXPECT_EQ(PlayerSelection::SelectedObject(), Tracked("A1"));
}

TEST_F(SportCamerasTest, WhoChoosesNobodyIsWithTheGameAgainAfterABreak) {
  using Period = match::MatchInfosModel;
  auto& period = TwoTeamsMatchInfosController::Current().PeriodId;
  // Nobody is selected in this case, so the angle follows whoever is at the ball. That is H5 at
  // {-10, 5}, who has to be found again after the break.
  ball = places["H5"];
  cameras->ShowSpecificCameraAngle("3rd Person");
  Play(1);
  period.SetValue(Period::PERIOD_ID_HALF_TIME);
  const auto everybody = std::exchange(places, {});
  Play(5);
  // H1 is alone on the pitch for a second, so a camera that held on to the first one back would
  // still follow him at the end.
  places["H1"] = everybody.at("H1");  // goalkeepers are often the first
  Play(1);
  places = everybody;
  Play(1);
  period.SetValue(Period::PERIOD_ID_SECOND_PERIOD);
  Play(1);
  const auto angle = cameras->GetAngle("3rd Person")->VirtualCamera;
  EXPECT_EQ(angle->VirtualCameraBase->follow, Ref<SceneObject>(Tracked("H5")->Object()));
}

/// Far from the ball, whom cameras see as a whole, while signs stand for the others.
TEST_F(SportCamerasTest, AsLongAsSomebodyHasEyesOneCanSeeWithThem) {
  Play(1);
  EXPECT_FALSE(CanTap("1st Person"));
  auto& body = SceneObject::Create("Body").AddComponent<TrackingPlayerSkeleton>();
  body.Object().SetPosition({40, 0, 20});
  tracked->PlayersOnPitch.Add(body);
  Play(1);
  EXPECT_TRUE(CanTap("1st Person"));
  const auto angle = cameras->GetAngle("3rd Person")->VirtualCamera;
  // Checked first, because a camera that follows nobody would also differ from the body and pass
  // the next line.
  ASSERT_TRUE(angle->VirtualCameraBase->follow);
  EXPECT_NE(angle->VirtualCameraBase->follow, Ref<SceneObject>(body.Object())) << "who is far from the game";
}

TEST_F(SportCamerasTest, PlayersAnglesStayAboveTheGroundWhileNobodyPlays) {
  const auto camera = Builder<CameraController>::GetInstance("3D")->GetCamera();
  places.clear();
  Play(5);
  for (const char* angle : {"1st Person", "3rd Person"}) {
    cameras->ShowSpecificCameraAngle(angle);
    Play(3);
    EXPECT_GT(camera->Object().Position().y, 1.5f) << angle;
  }
}

TEST_F(SportCamerasTest, TheHostHearsFromWhereThePitchWasMoved) {
  const auto gestures = CameraInteractionHandler::Instance();
  gestures->Build("3D", Builder<CameraController>::GetInstance("3D")->GetCamera(),
                  CameraInteractionHandler::CameraMode::V1);
  gestures->RegisterTouchInputs();
  Analytics::Init({AnalyticsMode::HostApp, {}, {}}, std::make_unique<BaseAnalyticsHandler>());
  std::vector<std::string> reports;
  // Keeps the first two arguments of each call joined together, so an entry reads as the event's
  // name followed at once by its JSON.
  HostApplication::Current().Called.Add([&](const std::string&, const std::vector<std::string>& p_arguments) {
    reports.push_back(p_arguments[0] + p_arguments[1]);
  });
  const auto drag = [&] {
    Hand::Drag({0.4f, 0.5f}, {0.6f, 0.5f});
    Play(0.6);
  };
  reports.clear();
  drag();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].starts_with(R"(Interact_Pitch_Service{"Action":"Turn","Angle":"Broadcast")")) << reports[0];
  reports.clear();
  WindowInput input;
  input.MoveMouse({406, 187});
  input.Wheel(1);
  Play(0.6);
  EXPECT_EQ(reports.size(), 1u);
  Tap("Tactical");
  reports.clear();
  drag();
  ASSERT_EQ(reports.size(), 2u);  // at its start, and when the finger lifts
  EXPECT_TRUE(reports[0].starts_with(R"(Interact_Pitch_Service{"Action":"Turn","Angle":"Tactical")")) << reports[0];
}

TEST_F(SportCamerasTest, TheTelevisionCameraCanBeMovedAndPutBack) {
  const Camera& camera = *Builder<CameraController>::GetInstance("3D")->GetCamera()->Object().GetComponent<Camera>();
  Play(4);
  const Vector3 place = camera.Object().Position();
  const float lens = camera.fieldOfView;
  Hand::Drag({0.4f, 0.5f}, {0.7f, 0.5f});
  Play(2);
  EXPECT_GT(Distance(camera.Object().Position(), place), 10);
  WindowInput input;
  input.MoveMouse({406, 187});
  for (int notch = 0; notch < 10; ++notch) {
    input.Wheel(-1);
    Play(0.05);
  }
  Play(1);
  EXPECT_GT(camera.fieldOfView, 1.5f * lens);
  // Broadcast is the current angle already, so choosing it again is what undoes the drag and the
  // zoom.
  Tap("Broadcast");
  Play(4);
  EXPECT_LT(Distance(camera.Object().Position(), place), 1);
  EXPECT_NEAR(camera.fieldOfView, lens, 1);
}

TEST_F(SportCamerasTest, ATipSaysWhatTheAnglesAreFor) {
  EXPECT_FALSE(Eye::IsSeen("MS_MultiAngles_Tip"));
  cameras->ShowTip(0);
  Play(0.1);
  EXPECT_TRUE(Eye::IsSeen("MS_MultiAngles_Tip"));
}

TEST_F(SportCamerasTest, TelevisionKeepsTheGameInThePicture) {
  const Camera& camera = *Builder<CameraController>::GetInstance("3D")->GetCamera()->Object().GetComponent<Camera>();
  for (const auto& [width, height] : {std::pair(844, 390), {390, 844}, {1024, 768}}) {
    Screen::Current().SetSize(width, height);
    for (const Vector2 place : {Vector2{0, 0}, {48, 30}, {48, -30}, {-48, 30}, {-48, -30}}) {
      // With the ball at {48, 30} the others stand at {43.2, -15}, 45 m across the pitch, so a
      // camera that aimed at the crowd would lose the ball. H1 is moved to the ball after this
      // loop, which would otherwise overwrite his place.
      for (auto& [id, other] : places) other = {0.9f * place.x, -0.5f * place.y};  // most wait across the pitch
      ball = places["H1"] = place;
      Play(4);
      const Vector3 foot = camera.WorldToScreen({place.x, 0, place.y});
      const Vector3 head = camera.WorldToScreen({place.x, 1.8f, place.y});
      const std::string where = std::to_string(width) + " by " + std::to_string(height) + ", ball at " +
                                std::to_string(place.x) + ", " + std::to_string(place.y);
      EXPECT_NEAR(foot.x / static_cast<float>(width), 0.5f, 0.4f) << where;
      EXPECT_NEAR(foot.y / static_cast<float>(height), 0.5f, 0.35f) << where;
      EXPECT_GT(head.y - foot.y, 20) << where << ": who can see him?";
      if (width > height || place.x >= 0) continue;
      for (const float z : {-34, 0, 34}) {
        const Vector3 stand = camera.WorldToScreen({-61, 0, z});
        // A point behind the camera can still get coordinates within the screen, so its depth z
        // has to be positive as well.
        const bool isSeen = stand.z > 0 && stand.y > 0 && stand.x > 0 && stand.x < static_cast<float>(width);
        EXPECT_FALSE(isSeen) << where << ": behind the boards it is dark";
      }
    }
  }
}

/// Cameras lose it in hands, and see those on the benches all the time.
TEST_F(SportCamerasTest, TelevisionStaysWithABallThatNobodySees) {
  const Camera& camera = *Builder<CameraController>::GetInstance("3D")->GetCamera()->Object().GetComponent<Camera>();
  for (const auto& [width, height] : {std::pair(844, 390), {390, 844}}) {
    Screen::Current().SetSize(width, height);
    const auto expectInPicture = [&](Vector2 p_place, const char* p_what) {
      const Vector3 seen = camera.WorldToScreen({p_place.x, 1, p_place.y});
      EXPECT_NEAR(seen.x / static_cast<float>(width), 0.5f, 0.4f) << p_what << ", " << width << " wide";
      EXPECT_NEAR(seen.y / static_cast<float>(height), 0.5f, 0.4f) << p_what << ", " << width << " wide";
    };
    for (auto& [id, place] : places) {
      // Numbers 6 to 9 go to the benches, H6 to {12, 38} and A6 to {12, -38}. Numbers 1 to 5 form
      // a group around {41, 0}, where number 3 stands. Reading id[1] alone needs numbers of one
      // digit.
      const auto number = static_cast<float>(id[1] - '0');
      place = number > 5 ? Vector2{2 * number, id[0] == 'H' ? 38.0f : -38.0f} : Vector2{38 + number, number - 3};
    }
    isBallSeen = true;
    ball = places["H1"] = {42, 20};
    Play(4);
    expectInPicture(ball, "the ball");
    isBallSeen = false;
    Play(3);
    expectInPicture(ball, "where it was last");
    // Frames know players by the tracking's ids, so "H1" itself wouldn't do here. He then moves
    // about 46 m from where the ball was last seen, and only the metadata can lead the camera
    // there.
    metadata.Set("ballHolder", trackingIds["H1"]);
    places["H1"] = {20, -20};
    Play(4);
    expectInPicture(places["H1"], "who has it");
    // With neither ball nor holder the camera has to find the group around H3, and not be drawn to
    // the eight on the benches.
    metadata = {};
    Play(6);
    expectInPicture(places["H3"], "where the others play");
  }
}

}  // namespace
}  // namespace orlax
