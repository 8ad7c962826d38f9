/*
 * Tells short presses from long ones by the time between Press and Release. Fingers come in
 * through events, the mouse through OnStep, and both end up in these two methods, which share
 * _startClickTime and _data. Neither source counts before Enable.
 */
#include "foundation/touch/Click.h"

#include "engine/loop/Clock.h"

namespace orlax {

void Click::Enable() {
  // A second call must not add the handlers twice.
  if (std::exchange(_enabled, true)) return;
  Input::Current().FingerDown.Add(*this, &Click::OnFingerDown);
  Input::Current().FingerUp.Add(*this, &Click::OnFingerUp);
}

void Click::Disable() {
  Input::Current().FingerDown.Remove(*this, &Click::OnFingerDown);
  Input::Current().FingerUp.Remove(*this, &Click::OnFingerUp);
  _enabled = false;
  _waitingForRelease = false;
}

void Click::OnFingerDown(const Finger& p_finger) {
  if (p_finger.index == 0) Press(p_finger.position);
}

void Click::OnFingerUp(const Finger& p_finger) {
  if (p_finger.index == 0 && Input::Current().Fingers().size() == 1) Release(p_finger.position);
}

void Click::OnStep() {
  const Input& input = Input::Current();
  if (!_enabled || !input.HasMouse() || !input.Fingers().empty()) return;
  if (input.WentDown(MouseButton::Left)) {
    _waitingForRelease = true;
    Press(input.MousePosition());
  }
  // Both may come in one frame.
  if (_waitingForRelease && input.WentUp(MouseButton::Left) && !input.IsHeld(MouseButton::Left)) {
    _waitingForRelease = false;
    Release(input.MousePosition());
  }
}

void Click::Press(Vector2 p_position) {
  _data.TouchPos = p_position;
  _startClickTime = Time::Now();
  OnGestureBegin();
}

void Click::Release(Vector2 p_position) {
  // After a press at 10.0 seconds, a release at 10.15 ends the click, and one at 10.3 is dropped.
  if (Time::Now() - _startClickTime > CLICK_MAX_TIME) return;
  _data.TouchPos = p_position;
  OnGestureEnd();
}

}  // namespace orlax
