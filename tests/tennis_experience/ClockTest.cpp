/*
 * Checks that the people on the court, the clock and the score belong to the same moment, live and
 * in replays, while the network, the application and the device's clock cause trouble. A test
 * changes the network or gives an order through the interface, lets time pass, and then compares
 * with `IsRight`, once or over a stretch of time. `Play` publishes what the network has before
 * each short frame; a bare `Frame` is one long gap without that, as when the application is away.
 * The last test mixes such orders at random, from fixed seeds.
 */
#include <random>

#include "engine/render/Screen.h"
#include "support/ScoreOnScreen.h"
#include "tennis_experience/Mode3DFixture.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {
namespace {

class ClockTest : public Mode3DFixture {
 public:
  void SetUp() override { ASSERT_TRUE(Open()); }
  static UIManager& Screen() { return *UIManager::Instance(); }
  static SynchroController& Synchro() { return *Builder<SynchroController>::GetInstance("3D"); }
  // Within the fixture `Screen` is the method above, so the engine's class needs its namespace.
  // Leaving means that the focus is lost, hence the negation.
  static void LeaveApplication(bool p_leave) { orlax::Screen::Current().FocusChanged.Raise(!p_leave); }

  /// Watches for some time.
  void ExpectRight(double p_seconds) {
    // 10 s make 20 checks. A check that fails gets one more frame before it counts, so the time
    // played may be slightly longer than asked for.
    for (double time = 0; time < p_seconds; time += 0.5) {
      Play(0.5);
      if (!IsRight()) Play(0.05);  // score and ball may be a frame apart
      ASSERT_TRUE(IsRight()) << "after " << time << " s";
    }
  }
};

TEST_F(ClockTest, ShowsTheMatchWithItsScore) {
  const std::string score = ReadScore();
  ExpectRight(60);
  // A score that never changed would match without proving much, so the minute has to contain a
  // change.
  EXPECT_NE(ReadScore(), score);
}

TEST_F(ClockTest, ScoreAndBallAreNeverMoreThanAFrameApart) {
  network->answerSeconds = 0.6;
  network->failsOneIn = 5;
  Play(15);
  const std::string before = ReadScore();
  int apart = 0;
  // 1200 frames of 0.05 s are one minute.
  for (int i = 0; i < 1200; ++i) {
    Play(0.05);
    // Counts frames in a row, not in total: one frame that matches sets it back to 0.
    apart = ReadScore() == ScoreAt(OnCourt()->time) ? 0 : apart + 1;
    ASSERT_LE(apart, 1) << "frames, after " << 0.05 * i << " s";
  }
  EXPECT_NE(ReadScore(), before);
}

TEST_F(ClockTest, ReplaysAPointWithItsScoreAndGoesBack) {
  const PointInfos point = Point(3);
  Screen().OnPointClicked(point);
  Play(0.5);
  ASSERT_TRUE(IsRight());
  // A replay begins some time before the point itself, so half a second after the tap the start of
  // the point is still to come.
  EXPECT_LT(OnCourt()->time, point.GamePoint.start.timestamp.ToMilliseconds()) << "the serve is missing";
  // A point of 12 000 ms is checked for 11 s. With the half second already played, that stops
  // shortly before its end.
  ExpectRight(static_cast<double>(point.GamePoint.DurationWithOffsets() / 1000) - 1);
  Screen().OnBackMainMode();
  Play(0.5);
  const std::string score = ReadScore();
  ExpectRight(60);
  EXPECT_NE(ReadScore(), score);
}

TEST_F(ClockTest, APointThatIsSaidToTakeNoTimeHasAnEnd) {
  PointInfos point = Point(3);
  match::GamePoint& wrong = point.GamePoint;
  // The end is now 2 s before the start, so the duration without offsets is negative.
  wrong.end.timestamp = Timestamp::FromMilliseconds(wrong.start.timestamp.ToMilliseconds() - 2000);
  Screen().OnPointClicked(point);
  Play(2);
  EXPECT_FALSE(OnCourt());
}

TEST_F(ClockTest, ACorrectedStartOfTheMatchMovesNothing) {
  const auto before = OnCourt()->time;
  network->SetAnnouncedStart(network->Match().Start() + 90'000);
  Play(1);
  // The announced start moved by 90 s, but the court may only have moved by the second that was
  // played.
  EXPECT_NEAR(static_cast<double>(OnCourt()->time - before), 1000, 100);
  LeaveApplication(true);
  Frame(30);
  LeaveApplication(false);
  Play(1);
  // 1 s played, 30 s away and 1 s played again make 32 s since `before`.
  EXPECT_NEAR(static_cast<double>(OnCourt()->time - before), 32'000, 200);
}

TEST_F(ClockTest, CatchesUpWithALateRecording) {
  network->recordingLate = 30'000;
  // Nothing is checked in this minute: it's the time allowed for catching up.
  Play(60);
  ExpectRight(10);
}

TEST_F(ClockTest, CatchesUpWhenTheNetworkIsLostToo) {
  network->recordingLate = 30'000;
  network->isCut = true;
  Play(25);
  network->isCut = false;
  Play(10);
  ExpectRight(10);
}

TEST_F(ClockTest, GoesWithStreamsThatMoveToAnotherAddress) {
  // Moves both streams, the live one and the one for replays, to another server by changing their
  // documents.
  const auto moveTo = [this](const std::string& p_server) {
    for (const std::string stream : {"3D", "Rally"}) {
      network->SetField("externalData/config/trackingStreams/stream" + stream, "url",
                        p_server + "/" + stream + "/manifest.yaml");
    }
  };
  // Live, then a replay, then live again, so that both streams are used after a move.
  const auto expectAll = [this] {
    ExpectRight(30);
    Screen().OnPointClicked(Point(4));
    Play(1);
    ExpectRight(4);
    Screen().OnBackMainMode();
    Play(1);
    ExpectRight(5);
  };
  expectAll();
  network->gone = "127.0.0.1";  // where they were
  moveTo("http://second");
  expectAll();
  // The third server is gone before it is announced, so the new address leads nowhere while the
  // second server still answers.
  network->gone = "http://third";
  moveTo("http://third");  // announced too early, or by mistake
  expectAll();
  // Now the second server is the one that is gone, and the announced third one is the place to go.
  // The minute leaves time for the change.
  network->gone = "http://second";
  Play(60);
  expectAll();
}

/// What a service without copies says is ahead of the picture.
class LiveStateTest : public ClockTest {
 public:
  // The scene is made here because `Open` would make it and go on at once, which leaves no moment
  // to switch the copies off.
  void SetUp() override {
    MakeScene();
    network->hasCopies = false;
    ASSERT_TRUE(Open());
  }
};

TEST_F(LiveStateTest, TheScoreFollowsTheBall) {
  const std::int64_t opened = network->Now();
  Play(30);  // until the picture comes to what is told from now on
  const std::string score = ReadScore();
  ExpectRight(60);
  EXPECT_NE(ReadScore(), score);
  // The device's clock jumps ahead by an hour, which must not show in the match.
  clock.SetWall(clock.WallMilliseconds() + 3'600'000);
  LeaveApplication(true);
  Frame(30);
  LeaveApplication(false);
  Play(1);
  ExpectRight(60);

  // Skips the points that began before the mode was opened. If it opened at 1000 and points start
  // at 400, 900 and 1300, `seen` becomes 2. It needs a point that has started since.
  int seen = 0;
  while (Point(seen).GamePoint.start.timestamp.ToMilliseconds() < opened) ++seen;
  Screen().OnPointClicked(Point(seen));
  Play(0.5);
  ExpectRight(4);
  Screen().OnBackMainMode();
  Play(0.5);
  ExpectRight(10);
}

TEST_F(LiveStateTest, WhoComesBackSeesNoOldScore) {
  LeaveApplication(true);
  Frame(360);
  LeaveApplication(false);
  Play(2);
  // Compared with the network's present and not with the time on the court, as `IsRight` would do:
  // after a long absence the score may be ahead of the picture, but not behind.
  EXPECT_EQ(ReadScore(), ScoreAt(network->Now())) << "as for who opens the match";
  Play(50);
  ExpectRight(20);
  network->isCut = true;
  Play(240);
  network->isCut = false;
  Play(2);
  EXPECT_EQ(ReadScore(), ScoreAt(network->Now()));
}

TEST_F(ClockTest, HidingAndShowingGoesOn) {
  mode->Hide();
  Play(1);
  EXPECT_FALSE(OnCourt());
  mode->Show(0);
  ExpectRight(2);
}

TEST_F(ClockTest, KeepsBothPlayersOnTheCourtThoughTheNetworkFails) {
  const auto areThere = [] {
    return Builder<TrackingPlayersController>::GetInstance("3D")->GetPlayersOnPitchCount() == 2;
  };
  // Adds up the time in which the two players weren't both there. Three such frames among the 160
  // of 8 s give 0.15.
  const auto secondsAway = [&](double p_seconds) {
    double away = 0;
    for (double time = 0; time < p_seconds; time += 0.05) {
      Play(0.05);
      away += areThere() ? 0 : 0.05;
    }
    return away;
  };
  network->losesOneIn = 25;
  network->failsOneIn = 5;
  Play(20);
  for (int round = 0; round < 5; ++round) {
    network->isCut = true;
    // What is already loaded has to bridge 8 s without a network, so not a single frame may lack a
    // player.
    EXPECT_EQ(secondsAway(8), 0) << round;
    network->isCut = false;
    EXPECT_LT(secondsAway(20), 0.5) << round << ": several answers in a row may fail";
  }
  // 0 turns the losses and failures off, so that the next rounds measure the recovery from the cut
  // alone.
  network->losesOneIn = network->failsOneIn = 0;
  for (int round = 0; round < 5; ++round) {
    network->isCut = true;
    Play(16);  // longer than what is loaded lasts
    EXPECT_FALSE(areThere());
    network->isCut = false;
    EXPECT_LE(secondsAway(20), 2) << round;
  }
}

/// Planned seven minutes early. Only the stream has a date of its own beside the match.
class CorrectedStartTest : public Mode3DFixture {
 public:
  void SetUp() override {
    constexpr std::int64_t planned = -420'000;
    MakeScene();
    network->SetField("externalData/config", "synchroKickoffDate", std::nullopt);
    network->SetAnnouncedStart(network->Match().Start() + planned);
    SetStartOfStream(planned);
    ASSERT_TRUE(Open());
    ExpectTogether(20);
  }
  // The right date is the start of the match plus the lead of the stream. The error comes on top,
  // so 0 gives the right date and -420'000 one that is seven minutes early.
  void SetStartOfStream(std::int64_t p_error) {
    const std::int64_t start = network->Match().Start() + SampleNetwork::StreamAhead + p_error;
    network->SetField("externalData/config/trackingStreams/stream3D", "kickoffDate",
                      Value(Timestamp::FromMilliseconds(start).ToIso()));
  }
  void ExpectTogether(double p_seconds) {
    int apart = 0;
    for (double time = 0; time < p_seconds; time += 0.05) {
      Play(0.05);
      // An empty court counts as apart too. Fewer than 20 such frames in a row are allowed, so a
      // gap has to close within one second.
      apart = OnCourt() && ReadScore() == ScoreAt(OnCourt()->time) ? 0 : apart + 1;
      ASSERT_LT(apart, 20) << "frames, after " << time << " s: " << ReadScore();
    }
  }
};

TEST_F(CorrectedStartTest, OneDocumentAfterTheOtherPartsNothing) {
  // For a minute only the match has its corrected start, while the date of the stream is still
  // seven minutes early. Neither this state nor the second correction may part score and people.
  network->SetAnnouncedStart(network->Match().Start());
  ExpectTogether(60);
  SetStartOfStream(0);
  ExpectTogether(60);
}

TEST_F(CorrectedStartTest, AStartThatIsWithdrawnForAWhilePartsNothing) {
  network->SetAnnouncedStart(0);
  ExpectTogether(60);
  network->SetAnnouncedStart(network->Match().Start() - 420'000);
  ExpectTogether(20);
}

// --- The first point, while its stream is being opened

TEST_F(ClockTest, TheLastTapCounts) {
  network->answerSeconds = 1;
  Screen().OnPointClicked(Point(2));
  Play(0.5);
  // An answer takes a second, so after half of it the first point can't be there yet, and the
  // second tap falls into the loading.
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
  // `Play` and not `Frame`: the network goes on while the application is away, so the answers have
  // time to arrive.
  Play(20);
  EXPECT_FALSE(OnCourt());
  LeaveApplication(false);
  Play(2);
  ASSERT_TRUE(IsRight());
  // The 20 s away mustn't count as played: the point has to be near its beginning.
  EXPECT_LT(OnCourt()->time, point.GamePoint.start.timestamp.ToMilliseconds() + 1000);
}

TEST_F(ClockTest, APointIsPlayedAsSoonAsThereIsANetwork) {
  network->isCut = true;
  Screen().OnPointClicked(Point(2));
  Play(30);
  EXPECT_FALSE(OnCourt());
  network->isCut = false;
  Play(3);
  EXPECT_TRUE(IsRight());
}

TEST_F(ClockTest, APointWaitsForTheNetworkLaterToo) {
  Screen().OnPointClicked(Point(2));
  Play(2);
  network->isCut = true;
  // Read from the network's own data, so it's available although the application is cut off. Point
  // 2 was loaded before the cut, and this one wasn't.
  const PointInfos point = Point(12);
  Screen().OnPointClicked(point);
  Play(60);
  EXPECT_FALSE(OnCourt());
  network->isCut = false;
  Play(3);
  ASSERT_TRUE(IsRight());
  EXPECT_NEAR(static_cast<double>(OnCourt()->time), static_cast<double>(point.GamePoint.StartTimestampWithOffset()),
              4000);
}

TEST_F(ClockTest, AReplayThatIsPausedWhileItLoadsKeepsItsScore) {
  Screen().OnPointClicked(Point(2));
  Play(2);
  network->answerSeconds = 0.5;
  Screen().OnPointClicked(Point(12));
  Play(0.2);
  // Only 0.2 s after the tap, while an answer takes 0.5 s: the pause comes before the point can be
  // loaded.
  KrondoSynchroController::Instance()->PauseReplay();
  Play(40);
  EXPECT_TRUE(IsRight());
}

// --- All of it, in any order

/// A child with a remote control, on a bad network.
class AnyOrderTest : public ClockTest, public testing::WithParamInterface<unsigned> {
 public:
  // From 0 to one less than the count, which has to be above 0. `Any(15)` gives 0 to 14.
  int Any(int p_count) { return static_cast<int>(_random() % static_cast<unsigned>(p_count)); }
  static std::string Seconds(double p_seconds) { return " for " + std::to_string(p_seconds) + " s"; }

  /// Gives an order, and says which.
  std::string Order() {
    // From 0.1 to 30 s. It is drawn for every order, even one that doesn't use it, so the sequence
    // of random numbers stays simple to follow.
    const double seconds = 0.1 * (1 + Any(300));
    const auto synchro = KrondoSynchroController::Instance();
    switch (Any(15)) {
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
        return "away" + Seconds(seconds);
      case 4:
        synchro->PauseReplay();
        Play(seconds);
        synchro->ResumeReplay();
        return "replay paused" + Seconds(seconds);
      case 5: {
        const float speed = Any(2) == 0 ? 0.5f : 2.0f;
        // Sets the clock to the time it already has, so that only the speed changes.
        Synchro().SetMainTimestamp(Synchro().GetMainTimestamp(), speed);
        Play(seconds);
        Synchro().SetMainTimestamp(Synchro().GetMainTimestamp(), 1);
        return "speed " + std::to_string(speed) + Seconds(seconds);
      }
      case 6:
        network->isCut = true;
        Play(seconds);
        network->isCut = false;
        return "cut off" + Seconds(seconds);
      case 7:
        network->failsOneIn = Any(2) * 5;
        return network->failsOneIn > 0 ? "one answer in five fails" : "no answer fails";
      case 8:
        network->recordingLate = Any(4) * 10'000;
        return "recording late by " + std::to_string(network->recordingLate);
      case 9:
        network->answerSeconds = 0.02 + Any(3) * 0.3;
        return "answers take " + std::to_string(network->answerSeconds);
      case 10:
        mode->Hide();
        Play(1);
        mode->Show(0);
        return "hidden";
      case 11: {
        // From two hours back to two hours ahead; 0 leaves the clock as it is.
        const int hours = Any(5) - 2;
        clock.SetWall(clock.WallMilliseconds() + hours * 3'600'000);
        return "the clock is set by " + std::to_string(hours) + " h";
      }
      case 12: {
        // One to six minutes, passed in a single frame.
        const double longer = 60 * (1 + Any(6));
        LeaveApplication(true);
        network->isCut = Any(2) == 0;
        Frame(longer);
        LeaveApplication(false);
        // If the network was cut, it stays so for 0, 0.5 or 1 s after the return, so the
        // application may come back to no network.
        Play(0.5 * Any(3));
        network->isCut = false;
        return "away" + Seconds(longer);
      }
      // Takes both 13 and 14, so a tap on a point is twice as likely as another order. The list
      // must have at least 20 points by then.
      default:
        Screen().OnPointClicked(Point(Any(20)));
        return "a point";
    }
  }

  /// The last point of a set is over, and nobody has to be on the court.
  static bool HasReplayEnded() {
    const auto synchro = KrondoSynchroController::Instance();
    return synchro->CurrentSynchroMode() == SynchroMode::ReplayPoint && !synchro->CurrentReplayPoint();
  }

 private:
  // The standard fixes the sequence of this generator, and `Any` takes a plain remainder instead
  // of a distribution, whose results may differ between libraries. A seed thus gives the same
  // draws everywhere.
  std::minstd_rand _random{GetParam()};
};

TEST_P(AnyOrderTest, SoonShowsTheRightPeopleAndTheirScore) {
  const std::int64_t end = network->Now() + 600'000;
  while (network->Now() < end) {
    std::string orders;
    // At least one order. Two times out of three another one follows, so orders often fall into
    // the aftermath of earlier ones.
    do {
      orders += Order() + ", ";
      Play(Any(2) == 0 ? 0.1 : 2);
    } while (Any(3) > 0);
    // Up to 40 s to settle, looked at every half second, and less if all is right sooner.
    for (double waited = 0; waited < 40 && !IsRight() && !HasReplayEnded(); waited += 0.5) Play(0.5);
    ASSERT_TRUE(HasReplayEnded() || IsRight()) << "after " << orders;
  }
}
INSTANTIATE_TEST_SUITE_P(Seeds, AnyOrderTest, testing::Values(32u, 47u, 61u, 72u));

}  // namespace
}  // namespace orlax
