#include <algorithm>
#include <map>

#include "app_shell/host/OrlaxSDKManager.h"
#include "application/Application.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/loop/Scheduler.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {
namespace {

/// What people do with a match, from its opening to the way out. Whatever they pass has to be in order.
class JourneyTest : public Application {
 public:
  void Open(SampleService::Options p_options = {.face = SampleService::Face::Live}) {
    Serve(std::move(p_options));
    Launch(service->Url());
    ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }));
    Play(2);
    LookAround("the match");
  }

  /// The texts that are seen below an object.
  static std::vector<std::string> Texts(const char* p_object) {
    std::vector<std::string> texts;
    for (const Ref<Label>& label : Scenes::Current().FindAll<Label>()) {
      const SceneObject* above = &label->Object();
      while (above && above->Name() != p_object) above = above->Parent();
      if (above && !label->Text().empty()) texts.push_back(label->Text());
    }
    return texts;
  }
  static std::int64_t ShownTime() { return Builder<SynchroController>::GetInstance("3D")->GetMainTimestamp(); }
  static int PlayersOnCourt(const char* p_session) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    return players ? players->GetPlayersOnPitchCount() : 0;
  }

  void WatchTimeline() {
    ASSERT_TRUE(Tap("Timeline"));
    LookAround("the timeline");
    ASSERT_TRUE(Tap("Set1"));
    LookAround("the first set");
    ASSERT_TRUE(Tap("Point"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    LookAround("a point again");
    ASSERT_TRUE(Tap("Previous point"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
    LookAround("the point before");
    ASSERT_TRUE(Tap("Next point"));
    ASSERT_TRUE(Tap("Back to live"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("3D") == 2; }));
    LookAround("live again");
  }

  void WatchStatistics() {
    ASSERT_TRUE(Tap("3D statistics"));
    LookAround("the statistics");
    for (const char* statistic :
         {"Court coverage", "First serves", "Second serves", "Shots by depth", "Shots by width", "Return positions"}) {
      ASSERT_TRUE(Tap("Statistic"));
      ASSERT_TRUE(Tap(statistic));
      for (const char* choice : {"Set1", "PlayerA", "PlayerB", "All"}) {
        ASSERT_TRUE(Tap(choice));
        LookAround(std::string(statistic) + ", " + choice);
      }
    }
    ASSERT_TRUE(Tap("Back to live"));
    ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("3D") == 2; }));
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

TEST_F(JourneyTest, TheScoreFollowsTheBallThroughAGame) {
  Open();
  const auto& points = service->Match().Points();
  const int game =
      std::ranges::find_if(points, [](const SamplePoint& p_point) { return p_point.end > ShownTime(); })->game;
  int changes = 0;
  while (true) {
    const auto next =
        std::ranges::find_if(points, [](const SamplePoint& p_point) { return p_point.end > ShownTime(); });
    ASSERT_NE(next, points.end());
    if (next->game > game + 1) break;
    // A moment after each point, when the umpire has called it.
    const std::int64_t called = next->end + 4000;
    ASSERT_TRUE(PlayUntil([&] { return ShownTime() >= called; }, 120));
    const SampleScore score = service->Match().ScoreAt(called);
    const auto shown = Texts("Score");
    for (const std::string& figure : score.points) {
      EXPECT_TRUE(std::ranges::count(shown, figure) > 0)
          << figure << " is missing in " << testing::PrintToString(shown) << " after point " << next->index;
    }
    EXPECT_EQ(PlayersOnCourt("3D"), 2);
    LookAround("after a point");
    ++changes;
  }
  EXPECT_GE(changes, 4);
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(JourneyTest, APointOfTheTimelineIsPlayedAgain) {
  Open();
  WatchTimeline();
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(JourneyTest, EachStatisticShowsEachSetAndPlayer) {
  Open();
  WatchStatistics();
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(JourneyTest, ThePointLooksRightFromEachAngle) {
  Open();
  WalkAround();
  ASSERT_TRUE(Tap("Timeline"));
  ASSERT_TRUE(Tap("Point"));
  ASSERT_TRUE(PlayUntil([] { return PlayersOnCourt("Rally") == 2; }));
  WalkAround();
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(JourneyTest, EveryScreenSpeaksFrenchAndArabic) {
  Open();
  for (const char* language : {"French", "Arabic"}) {
    MivoLocalization::SetCurrentLanguage(language);
    Play(1);
    LookAround(language);
  }
}

}  // namespace
}  // namespace orlax
