/*
 * Follows one finger or the mouse in a routine that looks once a frame, from the press until
 * IsOver. Begin starts it and ignores further presses while it runs. Detect fills _data, begins
 * the gesture once IsDrag accepts the way so far, and reports the frames after that. Subclasses
 * decide what counts as a drag and what is told of it.
 */
#include "foundation/touch/Drag.h"

#include <cmath>

#include "engine/render/Screen.h"

namespace orlax {

void DragDetector::OnWake() {
  const Screen& screen = Screen::Current();
  _screenSize = {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
}

void DragDetector::Enable() {
  if (std::exchange(_enabled, true)) return;
  Input::Current().FingerDown.Add(*this, &DragDetector::OnFingerDown);
}

void DragDetector::Disable() {
  Input::Current().FingerDown.Remove(*this, &DragDetector::OnFingerDown);
  _enabled = false;
  // A cancelled routine doesn't reach its own End, so the gesture is ended here; _isDragging keeps
  // it from ending twice.
  _detection.Cancel();
  End();
}

void DragDetector::OnFingerDown(const Finger& p_finger) {
  if (p_finger.index == 0) Begin(false);
}

void DragDetector::OnStep() {
  const Input& input = Input::Current();
  if (_enabled && input.WentDown(MouseButton::Left) && input.Fingers().empty()) Begin(true);
}

void DragDetector::Begin(bool p_isMouseMode) {
  if (_detection.IsRunning()) return;
  _isMouseMode = p_isMouseMode;
  _detection = StartRoutine(Detect());
}

bool DragDetector::IsOver() const {
  const Input& input = Input::Current();
  if (!_isMouseMode) return input.Fingers().size() != 1;
  const bool hasBoth = input.IsHeld(MouseButton::Left) && input.IsHeld(MouseButton::Right);
  return !input.IsHeld(MouseButton::Left) || (EndsWithBothButtons() && hasBoth) || input.Fingers().size() >= 2;
}

void DragDetector::End() {
  if (std::exchange(_isDragging, false)) OnGestureEnd();
}

Routine DragDetector::Detect() {
  const Input& input = Input::Current();
  const auto touch = [&] { return _isMouseMode ? 0 : input.Fingers().front().touch; };
  const auto position = [&] { return _isMouseMode ? input.MousePosition() : input.Fingers().front().position; };
  // Must come before touch and position, which take the front of a list that may be empty.
  if (IsOver()) co_return;
  std::int64_t finger = touch();
  Vector2 start = position();
  Vector2 last = start;
  for (; !IsOver(); co_await NextFrame()) {
    const Vector2 now = position();
    if (std::exchange(finger, touch()) != finger) start = last = now;  // another finger took over within a frame
    // Only the step since the last frame, even when the gesture begins: the way covered before
    // that is not added.
    _data.DeltaPos = Told(now - last);
    _data.TouchPos = Told(now);
    const Vector2 way = now - start;
    if (_isDragging) {
      OnGesturePerformed();
    } else if (IsDrag({way.x / _screenSize.x, way.y / _screenSize.y})) {
      _isDragging = true;
      OnGestureBegin();
    }
    last = now;
  }
  End();
}

bool DragX::IsDrag(Vector2 p_way) const {
  // A way of 0.03 across and 0.02 up begins this one; equal shares begin neither this nor DragY.
  return std::abs(p_way.x) > DRAG_MIN && std::abs(p_way.x) > std::abs(p_way.y);
}

bool DragY::IsDrag(Vector2 p_way) const {
  return std::abs(p_way.y) > DRAG_MIN && std::abs(p_way.y) > std::abs(p_way.x);
}

}  // namespace orlax
