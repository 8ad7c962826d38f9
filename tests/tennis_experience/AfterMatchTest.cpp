/*
 * Opens the 3D mode on a match that is over and checks what is on the court, depending on the
 * timestamp that the remote settings give as the place to start. The scene is made in the
 * constructor, so that a test can still change the network and `Begin` the settings before the
 * mode opens.
 */
#include "app_shell/MatchData.h"
#include "app_shell/config/RemoteConfig.h"
#include "match_data/receivers/MatchInfosController.h"
#include "support/ScoreOnScreen.h"
#include "tennis_experience/Mode3DFixture.h"

namespace orlax {
namespace {

/// The match was over a minute ago. The time of its stream is minutes ahead.
class AfterMatchTest : public Mode3DFixture {
 public:
  AfterMatchTest() {
    face = SampleService::Face::Finished;
    // The scene hands this to the network when it is made, so it has to be set before.
    liveSeconds = static_cast<double>(SampleMatch(1, 0).End()) / 1000 + 60;
    MakeScene();
  }
  void Begin(std::int64_t p_startTimestampWhenMatchOver) {
    RemoteConfig::Current().SynchroSettings.startTimestampWhenMatchOver = p_startTimestampWhenMatchOver;
    Open();
    Play(5);
    ASSERT_TRUE(TennisMatchInfosController::TennisMatchInfos());
    EXPECT_TRUE(TennisMatchInfosController::TennisMatchInfos()->IsMatchOver());
    EXPECT_EQ(ReadScore(), "") << "the summary has it now";
  }
};

TEST_F(AfterMatchTest, WithoutATimeItIsAtItsEnd) {
  Begin(0);
  EXPECT_FALSE(OnCourt());
}

TEST_F(AfterMatchTest, WithoutARecordingItIsNow) {
  network->listsChunks = network->isWithheld = true;
  Begin(0);
  EXPECT_NEAR(static_cast<double>(mode->GetCurrentTimestamp() - network->Now()), 0, 10'000);
}

TEST_F(AfterMatchTest, TheTimeOfAnOlderMatchMeansNothing) {
  // One day before the start, in milliseconds.
  Begin(network->Match().Start() - 86'400'000);
  EXPECT_FALSE(OnCourt());
}

TEST_F(AfterMatchTest, TheCourtMayGoBackAndTheScoreStays) {
  const std::int64_t firstServe = network->Match().Points().front().start;
  Begin(firstServe - SampleNetwork::AnnouncedEarlier);
  ASSERT_TRUE(OnCourt());
  // `Begin` played 5 s, and the clock runs `AnnouncedEarlier` behind the time on the court, so the
  // first serve was 5 s ago.
  EXPECT_NEAR(static_cast<double>(OnCourt()->time - firstServe) / 1000, 5, 1);
}

TEST_F(AfterMatchTest, ASecondModeLeavesTheFirstOneItsReplay) {
  MatchData::Current().PointsReplayModeId = "AllPoints";
  const Ref<OrlaxMode3DController> second(SceneObject::Create("Second").AddComponent<OrlaxMode3DController>());
  Frame();
  EXPECT_FALSE(second);
  EXPECT_EQ(OrlaxMode3DController::Instance(), mode);
  EXPECT_EQ(MatchData::Current().PointsReplayModeId, "AllPoints");
}

}  // namespace
}  // namespace orlax
