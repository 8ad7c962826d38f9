/*
 * Collects window events as they arrive and works them off once a frame, so that the answers about
 * mouse and keys hold still between two input phases. The constructor ties `Keep` to the screen
 * and `HandleReceived` to the input phase. From there `Handle` sends each event to the fingers,
 * the mouse or the keys, and raises `Handled` last. Releases that nobody saw are made up as events
 * of their own and take the same way, so listeners can't tell them from real ones.
 */
#include "engine/input/Input.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {

ProcessWide<Input> s_input;

/// Where fingers and buttons come up when nobody saw it: far from all that could be clicked.
constexpr Vector2 s_nowhere{-100'000, -100'000};

}  // namespace

Input& Input::Current() {
  return *s_input;
}

Input::Input() {
  Screen::Current().Received.Add(*this, &Input::Keep);
  FrameLoop::Current().During(FramePhase::Input).Add(*this, &Input::HandleReceived);
}

// Marks of the last frame go first, then the events set new ones. The queue is emptied before the
// loop, so an event that a listener causes meanwhile waits for the next frame and doesn't disturb
// the loop.
void Input::HandleReceived() {
  for (ButtonState& button : _buttons) button.wentDown = button.wentUp = false;
  _newKeys.clear();
  _wheel = 0;
  for (const WindowEvent& event : std::exchange(_received, {})) Handle(event);
}

void Input::LiftFinger(std::int64_t p_name) {
  WindowEvent event;
  event.kind = WindowEvent::Kind::FingerUp;
  event.finger = p_name;
  event.position = s_nowhere;
  Handle(event);
}

// Each pass shortens `_touches`, since `HandleFinger` erases the lifted one. The mouse moves to
// `s_nowhere` only if a button was held.
void Input::ReleaseAll() {
  while (!_touches.empty()) LiftFinger(_touches.back().name);
  WindowEvent event;
  event.kind = WindowEvent::Kind::MouseUp;
  event.position = s_nowhere;
  for (std::size_t i = 0; i < _buttons.size(); ++i) {
    event.button = static_cast<int>(i);
    if (_buttons[i].held) Handle(event);
  }
  event.kind = WindowEvent::Kind::KeyUp;
  // Goes through a copy, because `Handle` erases each key from `_heldKeys`.
  for (const Key key : std::set(_heldKeys)) {
    event.key = key;
    Handle(event);
  }
}

void Input::Handle(const WindowEvent& p_event) {
  int finger = -1;
  switch (p_event.kind) {
    case WindowEvent::Kind::Interrupted:
      ReleaseAll();
      break;
    case WindowEvent::Kind::FingerDown:
    case WindowEvent::Kind::FingerMoved:
    case WindowEvent::Kind::FingerUp:
      finger = HandleFinger(p_event);
      // A finger that isn't known reaches no listener, not even by `Handled`.
      if (finger < 0) return;
      break;
    case WindowEvent::Kind::MouseMoved:
    case WindowEvent::Kind::MouseDown:
    case WindowEvent::Kind::MouseUp:
    case WindowEvent::Kind::Wheel:
      HandleMouse(p_event);
      break;
    case WindowEvent::Kind::KeyDown:
      // A key that repeats while held doesn't count as going down again. One pressed and let go
      // within a frame stays in `_newKeys`, though it is no longer held.
      if (!p_event.repeated) _newKeys.insert(p_event.key);
      _heldKeys.insert(p_event.key);
      break;
    case WindowEvent::Kind::KeyUp:
      _heldKeys.erase(p_event.key);
      break;
    default:
      break;
  }
  Handled.Raise(p_event, finger);
}

int Input::HandleFinger(const WindowEvent& p_event) {
  auto touch = std::ranges::find(_touches, p_event.finger, &Touch::name);
  if (p_event.kind == WindowEvent::Kind::FingerDown) {
    if (touch != _touches.end()) LiftFinger(p_event.finger);  // we have missed that
    // With 0 and 2 in use, the new finger gets 1.
    int free = 0;
    while (std::ranges::any_of(_touches, [&](const Touch& p_touch) { return p_touch.finger.index == free; })) ++free;
    _touches.push_back({p_event.finger, {free, p_event.position, ++_touchCount}});
    touch = _touches.end() - 1;
  } else if (touch == _touches.end()) {
    return -1;  // came down before we listened
  }
  touch->finger.position = p_event.position;
  // A copy, since the erasing below ends `touch`. `_fingers` is listed before it and again after
  // the notice, which keeps a lifted finger in the list just that long.
  const Finger finger = touch->finger;
  ListFingers();
  if (p_event.kind == WindowEvent::Kind::FingerUp) _touches.erase(touch);
  if (_tracksFingers) {
    const auto& notice = p_event.kind == WindowEvent::Kind::FingerDown ? FingerDown
                         : p_event.kind == WindowEvent::Kind::FingerUp ? FingerUp
                                                                       : FingerMoved;
    notice.Raise(finger);
  }
  ListFingers();
  return finger.index;
}

void Input::ListFingers() {
  _fingers.clear();
  if (!_tracksFingers) return;
  for (const Touch& touch : _touches) _fingers.push_back(touch.finger);
}

// Touches are followed even while this is off, so fingers still down come back with their old
// numbers.
void Input::SetFingersTracked(bool p_tracked) {
  _tracksFingers = p_tracked;
  ListFingers();
}

void Input::HandleMouse(const WindowEvent& p_event) {
  _hasMouse = true;
  _mousePosition = p_event.position;
  _wheel += p_event.wheel.y;
  const auto number = static_cast<std::size_t>(p_event.button);
  // A negative number becomes a huge one by the cast and ends here too.
  if (number >= _buttons.size()) return;
  ButtonState& button = _buttons[number];
  if (p_event.kind == WindowEvent::Kind::MouseDown) button.held = button.wentDown = true;
  if (p_event.kind == WindowEvent::Kind::MouseUp) {
    button.held = false;
    button.wentUp = true;
  }
}

std::optional<Vector2> Input::PointerPosition() const {
  if (!_fingers.empty()) return _fingers.front().position;
  return _hasMouse ? std::optional(_mousePosition) : std::nullopt;
}

}  // namespace orlax
