/*
 * Counts the seconds without input down and then raises `ClearModeTrigger` with true; a press or a
 * movement after that raises it with false. `OnHandled` sorts the window's events: they refill
 * `_counter`, end the mode or start the countdown anew. Starting one cancels the one before, so
 * two never count at once.
 */
#include "app_shell/views/ClearModeManager.h"

#include "app_shell/LoadingView.h"
#include "engine/input/Input.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"

namespace orlax {

void ClearModeManager::OnStart() {
  Input::Current().Handled.Add(*this, [this](const WindowEvent& p_event, int) { OnHandled(p_event); });
  StartClearModeCountdown();
}

void ClearModeManager::StartClearModeCountdown() {
  _countdown.Cancel();
  _countdown = StartRoutine(Countdown());
}

Routine ClearModeManager::Countdown() {
  // While the match loads, or may not be seen, nobody has seen the interface yet.
  const auto isCovered = [] { return LoadingView::IsInitialized() && LoadingView::Instance()->IsCovering(); };
  for (_counter = SecondsCounter; _counter > 0;) {
    co_await Seconds(1);
    // A covered second fills the counter up again: from 5, after 4 and 3, it is back at 5.
    _counter = isCovered() ? SecondsCounter : _counter - 1;
  }
  _isActivated = true;
  ClearModeTrigger.Raise(true);
}

void ClearModeManager::OnHandled(const WindowEvent& p_event) {
  using Kind = WindowEvent::Kind;
  switch (p_event.kind) {
    case Kind::FingerDown:
    case Kind::MouseDown:
      Show();
      break;
    case Kind::FingerMoved:
    case Kind::MouseMoved:
    case Kind::Wheel:
      // A running countdown needs no new routine for each movement, just a full counter.
      if (_countdown.IsRunning()) {
        _counter = SecondsCounter;
      } else {
        Show();
        // A mouse that only moves past is never lifted.
        if (p_event.kind != Kind::FingerMoved && !Input::Current().IsHeld(MouseButton::Left)) StartClearModeCountdown();
      }
      break;
    case Kind::FingerUp:
    case Kind::MouseUp:
      StartClearModeCountdown();
      break;
    default:
      break;
  }
}

void ClearModeManager::Show() {
  if (!_isActivated) return;
  _countdown.Cancel();
  _isActivated = false;
  ClearModeTrigger.Raise(false);
}

}  // namespace orlax
