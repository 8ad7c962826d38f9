/*
 * Takes the service away from a running application and checks that the right match is shown once
 * another service answers at the same place. SetUp waits for the live match, Restart swaps the
 * services, and IsLive compares the court and the score with the new service's match. The swap
 * keeps the port, because the application goes on using the address it was launched with.
 */
#include <chrono>
#include <thread>

#include "application/Application.h"
#include "engine/interface/Hand.h"
#include "engine/render/Screen.h"
#include "support/ScoreOnScreen.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {
namespace {

/// The service starts anew, whatever one looks at.
class AbsenceTest : public Application {
 public:
  void SetUp() override {
    expectsFaults = true;
    Serve();
    Launch(service->Url());
    ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }));
    Play(2);
  }
  /// The service ends, and another one offers the same match there later. Meanwhile something may be tapped.
  void Restart(double p_seconds, const char* p_tapped = nullptr) {
    SampleService::Options options;
    options.port = service->Port();
    options.face = SampleService::Face::Live;
    const std::int64_t start = service->Match().Start();
    // Port and start are read before this, as the object is gone afterwards. Serve would build the
    // new service before destroying this one, while the port is still held.
    service.reset();
    if (p_tapped) Hand::Tap(p_tapped);
    for (double time = 0; time < p_seconds; time += 0.1) {
      // Play cannot be used here: it asks the service for its address, and there is none.
      Frame(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // The new match has to be as old as the first one is by now: started at 100000 ms and
    // restarted at 145000 ms, it is 45 s old.
    options.liveSeconds = static_cast<double>(clock.WallMilliseconds() - start) * 0.001;
    Serve(std::move(options));
    EXPECT_EQ(service->Match().Start(), start);
    // Lost connections come back by the system's clock, for which a played minute may be too short.
    EXPECT_TRUE(AdvanceUntil([&] { return service->CurrentLoad().sockets > 0; }));
  }
  static int PlayersOnCourt(const char* p_session) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    return players ? players->GetPlayersOnPitchCount() : 0;
  }
  testing::AssertionResult IsLive() {
    // Asked anew at each look, since the time on the screen moves on while the score is awaited.
    const auto due = [&] { return Builder<SynchroController>::GetInstance("3D")->GetMainTimestamp(); };
    double seconds = 0;
    const auto isRight = [&] {
      return PlayersOnCourt("3D") == 2 && ReadScore() == ScoreOf(service->Match().ScoreAt(due()));
    };
    for (; seconds < 60 && !isRight(); seconds += 0.5) Play(0.5);
    if (isRight()) return testing::AssertionSuccess();
    return testing::AssertionFailure() << PlayersOnCourt("3D") << " players, " << ReadScore() << ", not "
                                       << ScoreOf(service->Match().ScoreAt(due()));
  }
};

TEST_F(AbsenceTest, TheLiveMatchGoesOn) {
  Restart(5);
  EXPECT_TRUE(IsLive());
  Restart(60);
  EXPECT_TRUE(IsLive());
}

TEST_F(AbsenceTest, APointThatWasTappedMeanwhileIsPlayed) {
  ASSERT_TRUE(Tap("Timeline"));
  ASSERT_TRUE(Tap("Set1"));
  ASSERT_TRUE(Tap("Point"));
  const auto isPlayed = [] { return PlayersOnCourt("Rally") == 2; };
  ASSERT_TRUE(PlayUntil(isPlayed));
  Restart(40, "Previous point");
  EXPECT_TRUE(PlayUntil(isPlayed));
  ASSERT_TRUE(Tap("Replay_Back_Live"));
  EXPECT_TRUE(IsLive());
}

TEST_F(AbsenceTest, TheStatisticsGoOn) {
  ASSERT_TRUE(Tap("MainView_3DStats_Button"));
  Restart(40);
  ASSERT_TRUE(Tap("Statistic"));
  ASSERT_TRUE(Tap("Stat2"));
  LookAround("another statistic");
  ASSERT_TRUE(Tap("ThreeDStats_BackLive_Button"));
  EXPECT_TRUE(IsLive());
}

}  // namespace
}  // namespace orlax
