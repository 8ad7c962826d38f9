#include <gmock/gmock.h>
#include <malloc.h>

#include <algorithm>

#include "app_shell/host/OrlaxSDKManager.h"
#include "application/Application.h"
#include "court/TennisPitch.h"
#include "engine/files/Device.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Hand.h"
#include "engine/loop/Scheduler.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "sample_match/odd/Oddity.h"
#include "screens/StatisticsTemplates.h"
#include "stats3d/CourtShotsVisu.h"
#include "support/ScoreOnScreen.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/marks/ShotPinController.h"
#include "tennis_experience/summary/PostGameSceneController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/MivoLocalization.h"

// Of the sanitizers' own runtime, where there is one.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

namespace orlax {
namespace {

/// What people do with a match, from its opening to the way out. Whatever they pass has to be in order. They tap by the
/// names of things, which are the same in all languages.
class JourneyTest : public Application {
 public:
  void Open(SampleService::Moment p_moment = SampleService::Moment::Play) {
    Serve({.face = SampleService::Face::Live, .moment = p_moment});
    Launch(service->Url());
    if (p_moment == SampleService::Moment::BeforeMatch) {
      ASSERT_TRUE(PlayUntil([&] { return !phases.empty() && phases.back() == LoadingPhase::StartMainExperience; }));
      Play(4);
      LookAround("before the match");
      ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }, 120, 0.5));
    }
    ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }));
    Play(2);
    LookAround("the match");
  }

  /// Of what is on the court, by the match's own clock, whatever the service says of it.
  std::int64_t ShownTime() const {
    return TrackingApiManager::Instance()->GetCurrentTimestamp("3D") - (isOdd ? sample::OddClocks.tracking : 0);
  }
  static int PlayersOnCourt(const char* p_session) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    return players ? players->GetPlayersOnPitchCount() : 0;
  }

  static bool StandOnBothSides(const char* p_session) {
    const auto& players = Builder<TrackingPlayersController>::GetInstance(p_session)->PlayersOnPitch;
    return players.Count() == 2 && players[0]->Object().Position().x * players[1]->Object().Position().x < 0;
  }

  void WatchTimeline() {
    ASSERT_TRUE(Tap("Timeline"));
    LookAround("the timeline");
    ASSERT_TRUE(Tap("Set1"));
    LookAround("the first set");
    for (const std::string& name : PlayerNames()) EXPECT_TRUE(Eye::IsSeen(name)) << name;
    ASSERT_TRUE(Tap("Point"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    EXPECT_TRUE(StandOnBothSides("Rally"));
    LookAround("a point again");
    ASSERT_TRUE(Tap("Previous point"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    LookAround("the point before");
    ASSERT_TRUE(Tap("Next point"));
    ASSERT_TRUE(Tap("Replay_Back_Live"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("3D") == 2; }));
    LookAround("live again");
  }

  void WatchStatistics() {
    ASSERT_TRUE(Tap("MainView_3DStats_Button"));
    LookAround("the statistics");
    for (const auto& [statistic, name] : TennisStatistics()) {
      ASSERT_TRUE(Tap("Statistic"));
      ASSERT_TRUE(Tap(statistic));
      for (const char* choice : {"Set1", "PlayerA", "PlayerB", "All"}) {
        ASSERT_TRUE(Tap(choice));
        LookAround(std::string(statistic) + ", " + choice);
        SCOPED_TRACE(std::string(statistic) + ", " + choice);
        ReadFiguresOnCourt();
        if (choice == std::string("PlayerA")) LookForBalls(-1);
        if (choice == std::string("PlayerB")) LookForBalls(1);
      }
    }
    ASSERT_TRUE(Tap("ThreeDStats_BackLive_Button"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("3D") == 2; }));
  }

  /// Each lies on the screen and over the court, and none on another one. They may come late, and then make room.
  void ReadFiguresOnCourt() {
    std::vector<std::string> faults;
    PlayUntil([&] { return (faults = FaultsOfFigures()).empty(); }, 3);
    EXPECT_THAT(faults, testing::IsEmpty());
  }
  static std::vector<std::string> FaultsOfFigures() {
    std::vector<std::string> faults;
    const Screen& screen = Screen::Current();
    std::vector<Rect> places;
    for (const Ref<CourtChip>& figure : Scenes::Current().FindAll<CourtChip>()) {
      if (!figure->IsActiveAndEnabled()) continue;
      const Rect area = figure->Ground->GetRectangle().Area();
      const Vector3 a = figure->Ground->Object().ToWorld({area.x, area.y, 0});
      const Vector3 b = figure->Ground->Object().ToWorld({area.Max().x, area.Max().y, 0});
      const Rect place{std::min(a.x, b.x), a.y, std::abs(b.x - a.x), b.y - a.y};
      const std::string& text = figure->Value->Text();
      const bool isOnScreen = place.x >= 0 && place.y >= 0 && place.Max().x <= static_cast<float>(screen.Width()) &&
                              place.Max().y <= static_cast<float>(screen.Height());
      if (!isOnScreen) faults.push_back(text + " leaves the screen");
      const Ray ray = Camera::Main()->ScreenRay(place.Centre());
      const Vector3 ground = ray.At(-ray.origin.y / ray.direction.y);
      if (std::abs(ground.x) >= 19 || std::abs(ground.z) >= 10) faults.push_back(text + " is in the crowd");
      for (const Rect& other : places) {
        constexpr float leeway = 3;
        const bool isApart = place.x > other.Max().x - leeway || other.x > place.Max().x - leeway ||
                             place.y > other.Max().y - leeway || other.y > place.Max().y - leeway;
        if (!isApart) faults.push_back(text + " lies on another figure");
      }
      places.push_back(place);
    }
    return faults;
  }

  /// What is drawn of a player lies in his half.
  static void LookForBalls(int p_side) {
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    for (const auto& marks : court->VisualizationsRoot()->GetComponentsInTree<StatisticsMarks>()) {
      const auto isAstray = [&](const Vector3& p_ball) { return p_ball.x * static_cast<float>(p_side) < 0; };
      EXPECT_EQ(std::ranges::count_if(marks->Balls(), isAstray), 0);
    }
  }

  /// Whether something over the picture leaves all players in sight.
  static testing::AssertionResult LeavesPlayersInSight(const Rectangle& p_element, const char* p_session) {
    const bool isInScene = !Canvas::Of(p_element.Object())->GetRenderer().onScreen;
    const auto corners = p_element.WorldCorners();
    const auto place = [&](Vector3 p_corner) { return isInScene ? Camera::Main()->WorldToScreen(p_corner) : p_corner; };
    const Vector3 low = place(corners[0]), high = place(corners[2]);
    for (const auto& player : Builder<TrackingPlayersController>::GetInstance(p_session)->PlayersOnPitch) {
      for (const float height : {0.2f, 1.0f, 1.7f}) {
        const Vector3 part = Camera::Main()->WorldToScreen(player->Object().Position() + Vector3{0, height, 0});
        if (part.x > low.x && part.x < high.x && part.y > low.y && part.y < high.y) {
          return testing::AssertionFailure()
                 << p_element.Name() << " hides what is " << height << " m above somebody's feet";
        }
      }
    }
    return testing::AssertionSuccess();
  }

  void ReadSummary() {
    ASSERT_TRUE(PlayUntil([] { return CanTap("Postmatch_Key_Points_Button"); }));
    Play(1);
    EXPECT_EQ(ReadScore(),
              ScoreOf(service->Match().ScoreAt(service->Match().End()), isOdd ? OddPlayers : SamplePlayers));
    EXPECT_TRUE(Eye::IsSeen(isOdd ? "Ng Defeats von Hohenlichtenberg" : "Holmqvist Defeats Rinaldi"));
    const auto summary = Scenes::Current().Find<PostGameSceneController>();
    for (const auto& photo : {summary->PlayerChipImgA, summary->PlayerChipImgB}) {
      EXPECT_TRUE(PlayUntil([&] { return photo->GetTexture() && photo->GetTexture()->Width() > 1; })) << "no photo";
    }
  }

  void WatchKeyPoints() {
    ASSERT_TRUE(Tap("Postmatch_Key_Points_Button", 1));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    LookAround("the first key point");
    ASSERT_TRUE(Tap("Next point"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    LookAround("another key point");
  }

  void WalkAround() {
    for (const char* angle : {"POV1", "POV2", "POV3", "POV4"}) {
      ASSERT_TRUE(Tap(angle));
      LookAround(angle);
    }
    Hand::Drag({0.3f, 0.5f}, {0.7f, 0.4f});
    Play(2);
    LookAround("the free camera");
  }
};

/// The same match from two services that have little in common.
class AnyServiceTest : public JourneyTest, public testing::WithParamInterface<bool> {
 public:
  void SetUp() override {
    isOdd = GetParam();
    expectsFaults = isOdd;  // the log may say what the service does otherwise
  }
};
INSTANTIATE_TEST_SUITE_P(All, AnyServiceTest, testing::Bool(),
                         [](const auto& p_info) { return p_info.param ? "Odd" : "Usual"; });

/// The other one is met before the match, which its cameras have yet to see. The start is corrected meanwhile, and once
/// more during play.
TEST_P(AnyServiceTest, TheScoreFollowsTheBall) {
  Open(isOdd ? SampleService::Moment::BeforeMatch : SampleService::Moment::Play);
  const auto& points = service->Match().Points();
  if (isOdd) {
    EXPECT_LT(ShownTime(), points.front().start) << "the beginning is missed";
  }
  const int count = isOdd ? 3 : 4;
  for (int point = 0; point < count; ++point) {
    const auto next =
        std::ranges::find_if(points, [this](const SamplePoint& p_point) { return p_point.end > ShownTime(); });
    ASSERT_NE(next, points.end());
    // A moment after each point, when the umpire has called it.
    const std::int64_t called = next->end + 4000;
    ASSERT_TRUE(PlayUntil([&] { return ShownTime() >= called; }, 120));
    const std::string score = ScoreOf(service->Match().ScoreAt(called), isOdd ? OddPlayers : SamplePlayers);
    AdvanceUntil([&] { return ReadScore() == score; });  // the news of it may still be on their way
    EXPECT_EQ(ReadScore(), score) << "after point " << next->index;
    LookAround("after a point");
  }
}

TEST_P(AnyServiceTest, APointOfTheTimelineIsPlayedAgain) {
  Open();
  WatchTimeline();
}

TEST_P(AnyServiceTest, EachStatisticShowsEachSetAndPlayer) {
  Open();
  WatchStatistics();
}

TEST_P(AnyServiceTest, ThePointLooksRightFromEachAngle) {
  Open();
  WalkAround();
  ASSERT_TRUE(Tap("Timeline"));
  ASSERT_TRUE(Tap("Set1"));  // the newest point may be one that can't be replayed
  ASSERT_TRUE(Tap("Point"));
  ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
  WalkAround();
}

TEST_P(AnyServiceTest, AFinishedMatchLeadsFromItsSummaryToItsKeyPoints) {
  Serve(SampleService::Face::Finished);
  Launch(service->Url());
  ReadSummary();
  WatchKeyPoints();
}

/// They stand where somebody has played, and make room for whoever comes by.
TEST_F(JourneyTest, SignsOfShotsLeaveThePlayersInSight) {
  Open();
  for (const Vector2 size : {Vector2{844, 390}, Vector2{390, 844}}) {
    Screen::Current().SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    for (const char* angle : {"POV1", "POV2", "POV3", "POV4"}) {
      SCOPED_TRACE(angle);
      ASSERT_TRUE(Tap(angle));
      ASSERT_TRUE(Tap("Timeline"));
      ASSERT_TRUE(Tap("Set1"));
      ASSERT_TRUE(Tap("Point"));
      ASSERT_TRUE(PlayUntil([] { return Eye::IsSeen("1st serve | Slice") || Eye::IsSeen("1st serve | Flat"); }));
      for (int i = 0; i < 10; ++i) {
        Play(0.3);
        for (const Ref<ShotPinController>& sign : Scenes::Current().FindAll<ShotPinController>()) {
          const Rectangle& board = *sign->LayoutGroupsHelper->GetComponent<Rectangle>();
          if (LeavesPlayersInSight(board, "Rally")) continue;
          Play(0.5);  // it is on its way
          EXPECT_TRUE(LeavesPlayersInSight(board, "Rally"));
        }
      }
    }
  }
}

TEST_F(JourneyTest, TheScoreOfAFifthSetLeavesThePlayersInSight) {
  isOdd = expectsFaults = true;  // whose players have long names
  Screen::Current().SetSize(844, 390);
  Open(SampleService::Moment::MatchPoint);
  const auto score = Scenes::Current().Find<ScoreboardController>();
  ASSERT_TRUE(score->_ContestantARow->_Sets[4].Box->IsActive());
  for (int i = 0; i < 20; ++i) {
    Play(0.5);
    EXPECT_TRUE(LeavesPlayersInSight(*score->GetComponent<Rectangle>(), "3D"));
  }
}

/// One answer in five fails, and the connection is cut every ten seconds: it takes longer, but all of it works.
TEST_F(JourneyTest, ABadNetworkStopsNobody) {
  expectsFaults = true;
  Serve();
  service->SetFaults({.oneIn = 5});
  Launch(service->Url());
  ASSERT_TRUE(OpensAtLast());
  cutsEverySeconds = 10;
  Play(12);
  WatchTimeline();
  WatchStatistics();
  WalkAround();
}

TEST_F(JourneyTest, ABadNetworkStopsNobodyAfterTheMatch) {
  expectsFaults = true;
  Serve(SampleService::Face::Finished);
  service->SetFaults({.oneIn = 5});
  Launch(service->Url());
  cutsEverySeconds = 10;
  ASSERT_TRUE(OpensAtLast([] { return CanTap("Postmatch_Key_Points_Button"); }));
  WatchKeyPoints();
}

TEST_F(JourneyTest, TwentyMatchesLeaveNothingBehind) {
  Serve();
  Launch(service->Url());
  struct Left {
    std::size_t components = Scenes::Current().FindAll<Component>(true).size();
    int tasks = Scheduler::Current().TaskCount();
  };
  /// The application's own: the service goes for a moment, since it keeps what it was asked for last.
  const auto allocated = [&] {
    const int port = service->Port();
    service.reset();
    const std::size_t bytes =
        __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
    Serve(SampleService::Face::Live, port);
    return bytes;
  };
  std::size_t bytes = 0;
  std::vector<Left> left;
  std::vector<SampleService::Load> loads;
  // The match may well be in a changeover by then, without players.
  const auto isOpen = [&] { return !phases.empty() && phases.back() == LoadingPhase::StartMainExperience; };
  // The service may go on watching for a listen that ended before its answer, when others were waiting for theirs.
  constexpr int unheard = 10;
  ASSERT_TRUE(OpensAtLast());  // with players, whose bodies are kept from the first time on
  Play(1);
  for (int match = 0; match < 20; ++match) {
    ASSERT_TRUE(OpensAtLast(isOpen)) << match << ' ' << ShownScreen();
    phases.clear();
    OrlaxSDKManager::Instance()->ClearOnExit();
    ASSERT_TRUE(PlayUntil([] { return Scenes::Current().Active().Name() == "BackgroundSceneForIOSSDK"; }));
    Play(3);
    if (match > 1) {  // the last messages may still be on their way
      PlayUntil([&] { return service->CurrentLoad().watchedDocuments <= loads[1].watchedDocuments + unheard; });
    }
    left.emplace_back();
    loads.push_back(service->CurrentLoad());
    if (match == 0) bytes = allocated();
    OrlaxSDKManager::Instance()->LaunchFromMainApp();
  }
  EXPECT_EQ(left.back().components, left[1].components);
  EXPECT_LE(left.back().tasks, left[1].tasks);
  constexpr std::size_t leeway = 512 * 1024;
  EXPECT_LE(allocated(), bytes + leeway);
  EXPECT_LE(loads.back().sockets, loads[1].sockets);
  EXPECT_LE(loads.back().watchedDocuments, loads[1].watchedDocuments + unheard);
}

// --- However the screen is held, and whatever it speaks

struct Manner {
  const char* language;
  bool isUpright;
};

class MannersTest : public JourneyTest, public testing::WithParamInterface<Manner> {
 public:
  void SetUp() override {
    if (GetParam().isUpright) Screen::Current().SetSize(390, 844);
    Device().language = GetParam().language;
    isOdd = expectsFaults = GetParam().language == std::string("German");  // which the usual service doesn't have
  }
  void Speak() {
    MivoLocalization::SetCurrentLanguage(GetParam().language);
    Play(1);
    LookAround(GetParam().language);
  }
};

TEST_P(MannersTest, TheWholeMatchIsInOrder) {
  Open();
  Speak();
  WatchTimeline();
  WatchStatistics();
  WalkAround();
}

TEST_P(MannersTest, TheFinishedMatchIsInOrder) {
  Serve(SampleService::Face::Finished);
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([] { return CanTap("Postmatch_Key_Points_Button"); }));
  Speak();
  WatchKeyPoints();
}

INSTANTIATE_TEST_SUITE_P(All, MannersTest,
                         testing::Values(Manner{"English", true}, Manner{"French", false}, Manner{"French", true},
                                         Manner{"Arabic", false}, Manner{"German", false}, Manner{"German", true}),
                         [](const auto& p_info) {
                           return std::string(p_info.param.language) + (p_info.param.isUpright ? "Upright" : "");
                         });

}  // namespace
}  // namespace orlax
