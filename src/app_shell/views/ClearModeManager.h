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

  /// Brings the interface back and counts the seconds anew: somebody has touched the screen, or it shows other buttons.
  void StartClearModeCountdown();

  void OnStart() override;

 private:
  Routine Countdown();
  void OnHandled(const WindowEvent& p_event);
  /// A touch or a movement: ends the clear mode.
  void Show();

  float _counter = 0;  // seconds that are left
  bool _isActivated = false;
  Task<> _countdown;
};

}  // namespace orlax
