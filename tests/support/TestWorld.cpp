/*
 * Drives the engine by hand for a test: a frame moves the manual clock, then lets the workers
 * finish, then steps the frame loop. Longer waits are cut into such frames, either by game time
 * alone or with real time passing alongside. Log lines arrive through a listener, under the lock
 * that counting takes too.
 */
#include "support/TestWorld.h"

#include <algorithm>
#include <chrono>
#include <mutex>
#include <thread>

#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/loop/Workers.h"

namespace orlax {

namespace {
std::mutex s_logMutex;
}

TestWorld::TestWorld()
    : _listener([this](const LogLine& p_line) {
        const std::scoped_lock lock(s_logMutex);
        log.push_back(p_line);
      }) {
  Log::SetConsoleLevel(LogLevel::Error);
  Files::SetAssetFolder(ORLAX_ASSETS);
  Time::UseClock(clock);
}

void TestWorld::TearDown() {
  // Work that still runs could touch the state that is reset next, so it has to end first.
  Workers::Finish();
  ResetProcessWideState();
}

void TestWorld::Frame(double p_seconds) {
  clock.Advance(p_seconds);
  Workers::Finish();
  FrameLoop::Current().Step();
}

void TestWorld::Advance(double p_seconds) {
  constexpr double frame = 1.0 / 60.0;
  // 0.04 s become two frames of 1/60 s and one of about 0.0067 s. The small bound keeps a rounding
  // remainder from making one more frame.
  for (double left = p_seconds; left > 1e-9; left -= frame) Frame(std::min(left, frame));
}

bool TestWorld::AdvanceUntil(const std::function<bool()>& p_condition, double p_realSeconds) {
  using std::chrono::steady_clock;
  const auto end = steady_clock::now() + std::chrono::duration<double>(p_realSeconds);
  while (!p_condition()) {
    if (steady_clock::now() > end) return false;
    Frame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

void TestWorld::AdvanceReally(double p_realSeconds) {
  AdvanceUntil([] { return false; }, p_realSeconds);
}

bool TestWorld::HoldsGivenTime(const std::function<bool(double p_times)>& p_check) {
  for (const double times : {1, 4, 16}) {
    if (p_check(times)) return true;
  }
  return false;
}

int TestWorld::CountLog(std::string_view p_text, LogLevel p_level) const {
  const std::scoped_lock lock(s_logMutex);
  return static_cast<int>(std::ranges::count_if(log, [&](const LogLine& p_line) {
    return p_line.level >= p_level && p_line.text.find(p_text) != std::string::npos;
  }));
}

}  // namespace orlax
