#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"

namespace orlax {

/// The order of one frame. Systems join a phase with `FrameLoop::During`.
enum class FramePhase : std::uint8_t {
  Time,         // time and frame number advance
  Input,        // fingers, mouse, keyboard, interface events
  Start,        // start steps of new components
  FixedStep,    // none or several, of fixed length
  Step,         // frame steps; the drain of the main-thread queue comes first
  Waits,        // routines and tasks whose wait is over
  Animation,    // tweens, delayed calls, animators
  LateStep,     // late steps
  Cameras,      // virtual cameras move the main camera
  Layout,       // rectangles and texts that changed
  Draw,         // cameras draw
  EndOfFrame,   // waits for the end of the frame, once-per-frame calls
  Destruction,  // what was marked for destruction is freed
  Count
};

/// Runs the application one frame at a time, with or without a window.
class FrameLoop {
 public:
  static FrameLoop& Current();

  /// One whole frame.
  void Step();

  /// What else happens in a phase, after the phase's own work. Listeners follow the order of joining.
  Event<>& During(FramePhase p_phase) { return _systems[static_cast<std::size_t>(p_phase)]; }

  FramePhase Phase() const { return _phase; }

  /// Keeps something until the frame is over: an object that ends inside one of its own operations still has its
  /// memory.
  void KeepForThisFrame(std::shared_ptr<const void> p_object) { _kept.push_back(std::move(p_object)); }

  /// The longest frame that game time believes in; a longer stall is cut to it. Seconds.
  static constexpr float LongestFrame = 1.0f / 3.0f;

 private:
  void Run(FramePhase p_phase);

  std::array<Event<>, static_cast<std::size_t>(FramePhase::Count)> _systems;
  FramePhase _phase = FramePhase::Destruction;
  std::vector<std::shared_ptr<const void>> _kept;
  double _fixedTime = 0;  // game time that the fixed steps have reached
};

/// Calls back after a time, unless the owner or the returned task ends before.
Task<> CallAfter(double p_seconds, Callback<> p_callback);
/// The same in real time.
Task<> CallAfterReal(double p_seconds, Callback<> p_callback);

}  // namespace orlax
