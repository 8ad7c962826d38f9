/*
 * Stops the recording of the sample match for a while and checks what a viewer gets who opens the
 * mode in the pause, watches through it or comes back after it. The pause is set relative to the
 * network's clock, then frames are played until the court shows people from its end on, and the
 * delay behind the network is measured. Late files and a cut network are checked too, because
 * neither may be taken for a pause. All of it runs once for each kind of manifest.
 */
#include "app_shell/config/RemoteConfig.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tracked_players/SynchroController.h"

namespace orlax {
namespace {

/// Between two periods, or while it rains, nothing is recorded.
class PauseTest : public Mode3DFixture, public testing::WithParamInterface<bool> {
 public:
  void SetUp() override {
    // The scene is made here and not by `Open`, because the network has to exist before a test can
    // set its pause.
    MakeScene();
    network->listsChunks = GetParam();
  }
  void Pause(double p_from, double p_to) {
    network->pausedFrom = network->Now() + static_cast<std::int64_t>(p_from * 1000);
    network->pausedUntil = network->Now() + static_cast<std::int64_t>(p_to * 1000);
  }
  double Behind() const { return static_cast<double>(network->Now() - OnCourt()->time) / 1000; }
  bool PlayUntilSomebodyIsThere() {
    // Frames up to a second before the pause's end count as play going on; people left over from
    // before it don't.
    const auto isThere = [&] { return OnCourt() && OnCourt()->time > network->pausedUntil - 1000; };
    for (double time = 0; time < 200 && !isThere(); time += 0.05) Play(0.05);
    return isThere();
  }
  /// As it is when play goes on: all of it, not later than others see it.
  void ExpectBeginning() {
    ASSERT_TRUE(PlayUntilSomebodyIsThere());
    // This accepts frames from 0.5 s before the pause's end to 6.5 s after it.
    EXPECT_NEAR(static_cast<double>(OnCourt()->time - network->pausedUntil) / 1000, 3, 3.5) << "within a chunk";
    EXPECT_LT(Behind(), 40);
    Play(10);
    EXPECT_TRUE(IsRight());
  }
};

TEST_P(PauseTest, WhoOpensMeanwhileSeesPlayAsItGoesOn) {
  Pause(-600, 100);
  EXPECT_TRUE(Open()) << "who was there last";
  ExpectBeginning();
}

TEST_P(PauseTest, WhoOpensJustBeforePlayGoesOnDoesNotWaitAsLongAsThePause) {
  Pause(-600, 2);
  EXPECT_TRUE(Open()) << "who was there last";
  ExpectBeginning();
}

TEST_P(PauseTest, WhoOpensWhenTheManifestIsAheadDoes) {
  Pause(-600, 100);
  network->countsOnInPause = true;
  EXPECT_FALSE(Open());
  ExpectBeginning();
}

TEST_P(PauseTest, WhoWatchesOnIsNoFartherBehindAfterwards) {
  ASSERT_TRUE(Open());
  const double behind = Behind();
  Pause(0, 180);
  Play(60);
  EXPECT_FALSE(OnCourt());
  ExpectBeginning();
  EXPECT_NEAR(Behind(), behind, 1);
}

TEST_P(PauseTest, WhoLeavesTheCourtMeanwhileComesBackToPlay) {
  ASSERT_TRUE(Open());
  Pause(0, 300);
  Play(60);
  mode->Hide();
  // With the 60 s before, 320 s have gone by, so the pause of 300 s is over when he returns.
  Play(260);
  mode->Show(0);
  ASSERT_TRUE(PlayUntilSomebodyIsThere());
  EXPECT_LT(Behind(), 40);
  Play(10);
  EXPECT_TRUE(IsRight());
}

TEST_P(PauseTest, WhoWatchesALateRecordingIsSentBackOnceAtMost) {
  RemoteConfig::Current().SynchroSettings.secondsBeforeMatchStartInLive = 28;
  network->recordingLate = 60'000;
  ASSERT_TRUE(Open());
  Pause(20, 65);
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  int returns = 0;
  for (double time = 0; time < 200; time += 0.1) {
    const std::int64_t before = synchro->GetMainTimestamp();
    Play(0.1);
    // Only a jump back of more than 10 s within one step counts as a return.
    if (synchro->GetMainTimestamp() < before - 10'000) ++returns;
  }
  EXPECT_LE(returns, 1) << "the score goes with him";
}

TEST_P(PauseTest, WhatComesLateIsNoPause) {
  network->recordingLate = 60'000;
  const double before = Time::RealSinceStart();
  ASSERT_TRUE(Open());
  EXPECT_LT(Time::RealSinceStart() - before, 2) << "nobody was on the court";
}

TEST_P(PauseTest, ANetworkThatFailsIsNone) {
  ASSERT_TRUE(Open());
  Play(10);
  const double behind = Behind();
  const auto clock = Builder<SynchroController>::GetInstance(Instances::Match);
  // The viewer is put back a minute before the cut, which is why 60 s are added to his delay at
  // the end.
  clock->SetMainTimestamp(clock->GetMainTimestamp() - 60'000, -1);
  network->isCut = true;
  Play(20);
  EXPECT_FALSE(OnCourt());
  network->isCut = false;
  Play(20);
  EXPECT_TRUE(IsRight());
  EXPECT_NEAR(Behind(), behind + 60, 2);
}

INSTANTIATE_TEST_SUITE_P(Manifests, PauseTest, testing::Bool(), [](const auto& p_info) {
  return p_info.param ? std::string("ThatListChunks") : std::string("ThatCountChunks");
});

}  // namespace
}  // namespace orlax
