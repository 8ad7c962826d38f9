#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Task.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Scenes.h"

namespace orlax {

/// The engine in a test: fresh process-wide state, a clock that only `Advance` moves, whole frames, and the log.
class TestWorld : public testing::Test {
 public:
  TestWorld();
  /// Ends the world while the members of derived fixtures are still there.
  void TearDown() override;

  /// Lets that much time pass, in frames of 1/60 s; the last one may be shorter. Work on workers is finished before
  /// each frame, so that its results come in the same frame every time.
  void Advance(double p_seconds);
  /// One frame that lasts that long.
  void Frame(double p_seconds = 1.0 / 60.0);
  /// Runs frames until the condition holds, while real time passes too: for sockets. False after the real time limit,
  /// which leaves a busy machine room: it only ends what fails anyway.
  bool AdvanceUntil(const std::function<bool()>& p_condition, double p_realSeconds = 120.0);
  /// Lets real time pass, too, for what shouldn't happen meanwhile.
  void AdvanceReally(double p_realSeconds);
  /// For what has to be done within a short real time, which a busy machine may need for itself: tries again with ever
  /// more of it. The check gets how many times as long as usual it may take.
  static bool HoldsGivenTime(const std::function<bool(double p_times)>& p_check);

  /// How many lines of the log hold a text, at that level or above.
  int CountLog(std::string_view p_text, LogLevel p_level = LogLevel::Info) const;

  ManualClock clock;
  std::vector<LogLine> log;

 private:
  Log::Listener _listener;
};

}  // namespace orlax
