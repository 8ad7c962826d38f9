/*
 * Checks a clock that goes on with real time times its speed and that stands still while its
 * sources seek. Setting a timestamp asks the registered sources to seek, and once each has
 * arrived, failed or ended, they are told to resume and the listeners hear the speed. The Source
 * here lets a test decide when it arrives and writes down the calls it gets, so their order can be
 * compared. Without sources a seek is over at once.
 */
#include "support/TestWorld.h"
#include "tracked_players/TimestampController.h"

namespace orlax {
namespace {

struct Endless final : ISeekable {};
// True only if the call compiles for T. A type that is merely ISeekable must be refused, and this
// turns the refusal into a check at compile time.
template <class T>
constexpr bool CanPlayAlong = requires(TimestampController& p_clock, T& p_source) {
  p_clock.RegisterSeekable(p_source);
};
static_assert(!CanPlayAlong<Endless>, "nobody would know when it ends");

/// Arrives when the test says so, and notes what it is told.
struct Source final : Referable, ISeekable {
  ~Source() override { EndReferences(); }  // first: its end lets the clock go on
  Task<> RequestSeek(std::int64_t p_timestamp, SeekMode) override {
    // Noted before the failure below, so a seek that throws is still on record.
    told.push_back("seek " + std::to_string(p_timestamp));
    if (fails) throw InvalidOperation("the session isn't ready");
    // Each seek waits on a completion of its own. A test that wants to finish an older seek has to
    // copy `arrival` before the next one starts.
    arrival = Completion<>();
    co_await arrival.Task();
  }
  void OnResume(std::int64_t p_timestamp, float p_speed) override {
    // The speed is cut to a whole number to keep the text short, so tests use whole speeds.
    told.push_back("resume " + std::to_string(p_timestamp) + " at " + std::to_string(static_cast<int>(p_speed)));
  }
  void OnSpeedChanged(float p_speed) override { told.push_back("speed " + std::to_string(static_cast<int>(p_speed))); }
  Completion<> arrival;
  bool fails = false;
  std::vector<std::string> told;
};

class TimestampControllerTest : public TestWorld {
 public:
  static constexpr std::int64_t Start = 1'750'000'000'123;

  TimestampController& Build(std::shared_ptr<const ClampValuesInfos> p_range = nullptr) {
    const auto options = std::make_shared<TimestampControllerOptions>();
    options->instanceId = "3D";
    options->startTimestamp = Start;
    options->clampValues = std::move(p_range);
    options->logCallback = [this](const std::string& p_line) { lines.push_back(p_line); };
    auto& controller = *Builder<TimestampController>::Build("3D", options);
    // With false the listener isn't called on registration, so `speeds` starts out empty.
    controller.RegisterToTimestampChanged([this](std::int64_t, float p_speed) { speeds.push_back(p_speed); }, false);
    return controller;
  }

  std::vector<std::string> lines;
  std::vector<float> speeds;  // as the listeners were told
};

TEST_F(TimestampControllerTest, GoesOnWithRealTimeToTheMillisecond) {
  auto& controller = Build();
  Frame(0.25);
  EXPECT_EQ(controller.CurrentTimestamp(), Start + 250);
  controller.SetSpeed(2);
  // Setting the same speed again tells nobody: `speeds` holds a single 2 at the end.
  controller.SetSpeed(2);
  Frame(0.5);
  // Half a second at speed 2 adds 1000 ms to the 250 before.
  EXPECT_EQ(controller.CurrentTimestamp(), Start + 1250);
  controller.SetSpeed(0);
  Frame(10);
  EXPECT_EQ(controller.CurrentTimestamp(), Start + 1250);
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Pause);
  // A speed of -1 keeps the present one, here 0. The listeners are told all the same, which gives
  // the second 0 in `speeds`.
  controller.SetTimestamp(Start, -1);  // still paused
  controller.SetTimestamp(Start, 1);
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Play);
  EXPECT_EQ(speeds, (std::vector<float>{2, 0, 0, 1}));
  EXPECT_EQ(lines.front(), "(3D) Seek → 1750000000123");
}

TEST_F(TimestampControllerTest, ASeekHoldsTheClockUntilAllSourcesAreThere) {
  auto& controller = Build();
  Source quick, slow;
  controller.RegisterSeekable(quick);
  controller.RegisterSeekable(slow);
  controller.SetTimestamp(5000, 2);
  quick.arrival.Complete();
  // One source is still on its way, so these three seconds must not move the clock.
  Frame(3);
  EXPECT_EQ(controller.CurrentTimestamp(), 5000);
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Seeking);
  EXPECT_TRUE(speeds.empty());
  slow.arrival.Complete();
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Play);
  Frame(1);
  // One second at the speed given with the seek: 5000 + 2 * 1000.
  EXPECT_EQ(controller.CurrentTimestamp(), 7000);
  EXPECT_EQ(quick.told, (std::vector<std::string>{"seek 5000", "resume 5000 at 2"}));
  EXPECT_EQ(speeds, std::vector<float>{2});
}

TEST_F(TimestampControllerTest, ANewerSeekReplacesTheRunningOne) {
  auto& controller = Build();
  controller.SetSpeed(3);
  Source source;
  controller.RegisterSeekable(source);
  controller.SetTimestamp(1000, 1);
  // A copy, because the next seek puts a new completion into `source.arrival`.
  const Completion<> first = source.arrival;
  controller.SetTimestamp(2000, -1);
  // The first seek has been replaced, so its late arrival must not end the second one.
  first.Complete();
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Seeking);
  source.arrival.Complete();
  // The -1 goes back to the clock's speed of 3, not to the 1 of the seek that was replaced, and
  // that seek never resumes.
  EXPECT_EQ(source.told, (std::vector<std::string>{"seek 1000", "seek 2000", "resume 2000 at 3"}));
  EXPECT_EQ(speeds, (std::vector<float>{3, 3}));
}

TEST_F(TimestampControllerTest, ACorrectionDoesNotStopAClockThatIsGoingOn) {
  auto& controller = Build();
  controller.SetSpeed(0);
  Source source;
  controller.RegisterSeekable(source);
  controller.SetTimestamp(1000, 1);
  // The clock was paused, but the running seek is about to start it at 1. Here -1 keeps that 1, or
  // a correction would leave the clock paused.
  controller.SetTimestamp(1500, -1);
  source.arrival.Complete();
  EXPECT_EQ(source.told.back(), "resume 1500 at 1");
}

TEST_F(TimestampControllerTest, APauseDuringASeekHolds) {
  auto& controller = Build();
  Source source;
  controller.RegisterSeekable(source);
  controller.SetTimestamp(1000, 1);
  // The later wish for 0 replaces the 1 given with the seek. The status stays Seeking until the
  // source has arrived.
  controller.SetSpeed(0);
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Seeking);
  source.arrival.Complete();
  EXPECT_EQ(source.told.back(), "resume 1000 at 0");
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Pause);
}

TEST_F(TimestampControllerTest, ASourceThatFailsOrEndsDoesNotStopTheClock) {
  auto& controller = Build();
  Source failing;
  failing.fails = true;
  controller.RegisterSeekable(failing);
  {
    // Its destructor runs at the end of this block, while the clock is still waiting for it, and
    // that ends the wait.
    Source ending;
    controller.RegisterSeekable(ending);
    controller.SetTimestamp(1000, -1);
    EXPECT_EQ(controller.Status.Value(), TimestampStatus::Seeking);
  }
  EXPECT_EQ(controller.Status.Value(), TimestampStatus::Play);
  EXPECT_EQ(CountLog("the session isn't ready", LogLevel::Error), 1);
  Frame(1);
  EXPECT_EQ(controller.CurrentTimestamp(), 2000);
}

TEST_F(TimestampControllerTest, StaysWithinItsRange) {
  auto& controller = Build(std::make_shared<ClampValuesInfos>(ClampValuesInfos{Start - 100, Start + 1000}));
  Frame(0.9);
  EXPECT_EQ(controller.CurrentTimestamp(), Start + 900);
  // 900 + 200 = 1100 passes the upper end at 1000, so the clock goes back to the start of its
  // range rather than stopping at the end.
  Frame(0.2);
  EXPECT_EQ(controller.CurrentTimestamp(), Start - 100);
  // Plain progress isn't announced; the one entry comes from the jump.
  EXPECT_EQ(speeds, std::vector<float>{1});
}

TEST_F(TimestampControllerTest, ASeekFromAListenerIsTheOneThatCounts) {
  auto& controller = Build();
  Source source;
  controller.RegisterSeekable(source);
  controller.Status.OnValueChanged.AddListener(controller, [&](TimestampStatus p_old, TimestampStatus) {
    // Runs while the first seek is leaving Play, before any source has been asked. The inner seek
    // no longer starts from Play, so this doesn't call itself again.
    if (p_old == TimestampStatus::Play) controller.SetTimestamp(2000, 1);
  });
  controller.SetTimestamp(1000, 1);
  // The outer seek to 1000 must give up when the inner one returns, without reaching the source.
  EXPECT_EQ(source.told, std::vector<std::string>{"seek 2000"});
  // `controller` must not be used from here on. The seek is still open, and its arrival must not
  // lead to a resume.
  Builder<TimestampController>::Destroy("3D");
  source.arrival.Complete();
  EXPECT_EQ(source.told.size(), 1u);
}

}  // namespace
}  // namespace orlax
