#include <random>

#include "engine/render/Screen.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tracked_players/SynchroController.h"

namespace orlax {
namespace {

class ClockTest : public Mode3DFixture {
 public:
  void SetUp() override { ASSERT_TRUE(Open()); }
  static UIManager& Screen() { return *UIManager::Instance(); }
  static SynchroController& Synchro() { return *Builder<SynchroController>::GetInstance("3D"); }
  static void LeaveApplication(bool p_leave) { orlax::Screen::Current().FocusChanged.Raise(!p_leave); }

  /// Watches for some time.
  void ExpectRight(double p_seconds) {
    for (double time = 0; time < p_seconds; time += 0.5) {
      Play(0.5);
      ASSERT_TRUE(IsRight()) << "after " << time << " s";
    }
  }
};

TEST_F(ClockTest, ShowsTheMatchWithItsScore) {
  const std::string score = Score();
  ExpectRight(60);
  EXPECT_NE(Score(), score);
}

TEST_F(ClockTest, ReplaysAPointWithItsScoreAndGoesBack) {
  const PointInfos point = Point(3);
  Screen().OnPointClicked(point);
  Play(0.5);
  ASSERT_TRUE(IsRight());
  EXPECT_LT(OnCourt()->time, point.GamePoint.start.timestamp.ToMilliseconds()) << "the serve is missing";
  ExpectRight(static_cast<double>(point.GamePoint.DurationWithOffsets() / 1000) - 1);
  Screen().OnBackMainMode();
  ExpectRight(5);
}

TEST_F(ClockTest, ACorrectedStartOfTheMatchMovesNothing) {
  const auto before = OnCourt()->time;
  network->SetAnnouncedStart(network->Match().Start() + 90'000);
  Play(1);
  EXPECT_NEAR(static_cast<double>(OnCourt()->time - before), 1000, 100);
  LeaveApplication(true);
  Frame(30);
  LeaveApplication(false);
  Play(1);
  EXPECT_NEAR(static_cast<double>(OnCourt()->time - before), 32'000, 200);
}

TEST_F(ClockTest, CatchesUpWithALateRecording) {
  network->recordingLate = 30'000;
  Play(60);
  ExpectRight(10);
}

TEST_F(ClockTest, HidingAndShowingGoesOn) {
  mode->Hide();
  Play(1);
  EXPECT_FALSE(OnCourt());
  mode->Show(0);
  ExpectRight(2);
}

// --- The first point, while its stream is being opened

TEST_F(ClockTest, TheLastTapCounts) {
  network->answerSeconds = 1;
  Screen().OnPointClicked(Point(2));
  Play(0.5);
  EXPECT_FALSE(OnCourt());
  Screen().OnPointClicked(Point(5));
  Play(4);
  ASSERT_TRUE(IsRight());
  EXPECT_NEAR(static_cast<double>(OnCourt()->time), static_cast<double>(Point(5).GamePoint.StartTimestampWithOffset()),
              4000);
}

TEST_F(ClockTest, APointWaitsForTheApplicationToComeBack) {
  network->answerSeconds = 1;
  const PointInfos point = Point(2);
  Screen().OnPointClicked(point);
  Play(0.5);
  LeaveApplication(true);
  Play(20);
  EXPECT_FALSE(OnCourt());
  LeaveApplication(false);
  Play(2);
  ASSERT_TRUE(IsRight());
  EXPECT_LT(OnCourt()->time, point.GamePoint.start.timestamp.ToMilliseconds() + 1000);
}

TEST_F(ClockTest, APointThatCouldNotBeLoadedCanBeChosenAgain) {
  network->isCut = true;
  Screen().OnPointClicked(Point(2));
  Play(30);
  EXPECT_FALSE(OnCourt());
  network->isCut = false;
  Screen().OnPointClicked(Point(2));
  Play(2);
  EXPECT_TRUE(IsRight());
}

// --- All of it, in any order

class AnyOrderTest : public ClockTest, public testing::WithParamInterface<unsigned> {
 public:
  void ExpectSoonRight(double p_seconds, const std::string& p_steps) {
    for (double waited = 0; waited < p_seconds && !IsRight(); waited += 0.5) Play(0.5);
    EXPECT_TRUE(IsRight()) << p_steps;
  }
};

TEST_P(AnyOrderTest, EndsWithTheRightPeopleAndTheirScore) {
  std::minstd_rand random(GetParam());
  const auto any = [&](int p_count) { return static_cast<int>(random() % static_cast<unsigned>(p_count)); };
  const auto act = [&]() -> std::string {
    const double seconds = 0.1 * (1 + any(300));
    switch (any(9)) {
      case 0:
        Screen().OnBackMainMode();
        return "back to live";
      case 1:
        Screen().OnGoToNextPoint();
        return "next";
      case 2:
        Screen().OnGoToPreviousPoint();
        return "previous";
      case 3:
        LeaveApplication(true);
        Frame(seconds);
        LeaveApplication(false);
        return "away for " + std::to_string(seconds);
      case 4:
        network->isCut = true;
        Play(seconds);
        network->isCut = false;
        return "cut off for " + std::to_string(seconds);
      case 5:
        network->failsOneIn = any(2) * 5;
        return "one answer fails in " + std::to_string(network->failsOneIn);
      case 6:
        network->recordingLate = any(4) * 10000;
        return "late by " + std::to_string(network->recordingLate);
      case 7:
        network->answerSeconds = 0.02 + any(3) * 0.3;
        return "answers take " + std::to_string(network->answerSeconds);
      default:
        Screen().OnPointClicked(Point(any(20)));
        return "a point";
    }
  };
  std::string steps;
  for (int round = 0; round < 12; ++round) {
    for (int i = 1 + any(4); i > 0; --i) {
      steps += act() + ", ";
      Play(any(2) == 0 ? 0.1 : 2);
    }
    network->failsOneIn = 0;
    if (Screen().CurrentUIMode() == UIMode::ReplayPoint) {
      Screen().OnPointClicked(Point(any(20)));
      ExpectSoonRight(5, steps);
      Screen().OnBackMainMode();
    }
    ExpectSoonRight(40, steps);
  }
}
INSTANTIATE_TEST_SUITE_P(Seeds, AnyOrderTest, testing::Values(7u, 10u, 22u, 25u, 41u, 48u));

}  // namespace
}  // namespace orlax
