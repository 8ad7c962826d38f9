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

}  // namespace
}  // namespace orlax
