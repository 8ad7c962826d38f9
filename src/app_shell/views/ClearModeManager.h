#pragma once

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

struct WindowEvent;

/// Takes the interface away while nobody touches the screen, so that the court is seen, and brings it back at the next
/// touch. It hides nothing itself: who wants to go listens.
class ClearModeManager final : public QuillmarSingleton<ClearModeManager> {
 public:
  /// Seconds without a touch, until it begins.
  float SecondsCounter = 5;

  /// True: hide; false: show.
  Event<bool> ClearModeTrigger;
  bool GetClearModeState() const { return _isActivated; }

  /// Counts the seconds anew. What is hidden stays so.
  void StartClearModeCountdown();
  /// Brings the interface back, as a touch or a movement does.
  void Show();

  void OnStart() override;

 private:
  Routine Countdown();
  void OnHandled(const WindowEvent& p_event);

  float _counter = 0;  // seconds that are left
  bool _isActivated = false;
  Task<> _countdown;
};

}  // namespace orlax
