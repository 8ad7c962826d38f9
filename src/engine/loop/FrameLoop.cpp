/*
 * Drives a frame through its phases in the order of the enum. Each phase first does its own work,
 * if it has any, by calling the scenes, the scheduler or the frame clock, and then raises its
 * event. Time comes first, so later phases see the new frame's values.
 */
#include "engine/loop/FrameLoop.h"

#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameClock.h"
#include "engine/loop/Scheduler.h"
#include "engine/scene/Scenes.h"

namespace orlax {

namespace {
ProcessWide<FrameLoop, Ending::Services> s_loop;
}

FrameLoop& FrameLoop::Current() {
  return *s_loop;
}

void FrameLoop::Step() {
  for (int phase = 0; phase < static_cast<int>(FramePhase::Count); ++phase) Run(static_cast<FramePhase>(phase));
}

void FrameLoop::Run(FramePhase p_phase) {
  _phase = p_phase;
  Scenes& scenes = Scenes::Current();
  switch (p_phase) {
    case FramePhase::Time:
      FrameClock::Current().Advance(LongestFrame);
      break;
    case FramePhase::Start:
      scenes.RunStarts();
      break;
    case FramePhase::FixedStep:
      // Catches up with game time and leaves the rest for later: from 0 to 0.05 it runs two steps,
      // reaches 0.04 and keeps 0.01 for the next frame.
      for (; _fixedTime + FrameClock::FixedStep <= Time::Now(); _fixedTime += FrameClock::FixedStep) {
        scenes.RunFixedSteps();
      }
      break;
    case FramePhase::Step:
      scenes.RunSteps();
      break;
    case FramePhase::Waits:
      Scheduler::Current().Run(detail::WaitList::Frame);
      break;
    case FramePhase::LateStep:
      scenes.RunLateSteps();
      break;
    case FramePhase::EndOfFrame:
      Scheduler::Current().Run(detail::WaitList::EndOfFrame);
      break;
    case FramePhase::Destruction:
      scenes.FreeDestroyed();
      while (!_kept.empty()) std::exchange(_kept, {}).clear();
      break;
    default:
      break;
  }
  During(p_phase).Raise();
}

// The callback is taken by value because it has to live in the coroutine's frame during the wait.
// Cancelling there destroys it uncalled.
Task<> CallAfter(double p_seconds, Callback<> p_callback) {
  co_await Seconds(p_seconds);
  p_callback();
}

Task<> CallAfterReal(double p_seconds, Callback<> p_callback) {
  co_await RealSeconds(p_seconds);
  p_callback();
}

}  // namespace orlax
