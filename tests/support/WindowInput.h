#pragma once

#include <map>

#include "engine/render/Screen.h"

namespace orlax {

/// Fingers and mouse, pixel by pixel as a window reports them; what they do arrives with the next frame. To tap what
/// has a name, use `Hand` of the engine.
class WindowInput {
 public:
  /// Puts a finger down, or moves it.
  void Touch(int p_finger, Vector2 p_position) {
    const bool isNew = _fingers.insert_or_assign(p_finger, p_position).second;
    Send(isNew ? Kind::FingerDown : Kind::FingerMoved, p_position, p_finger);
  }
  void Lift(int p_finger) {
    const auto finger = _fingers.extract(p_finger);
    if (finger) Send(Kind::FingerUp, finger.mapped(), p_finger);
  }
  void MoveMouse(Vector2 p_position) {
    _mouse = p_position;
    Send(Kind::MouseMoved, _mouse);
  }
  /// 0 is the left button, 1 the right one.
  void Press(int p_button = 0) { Send(Kind::MouseDown, _mouse, 0, p_button); }
  void Release(int p_button = 0) { Send(Kind::MouseUp, _mouse, 0, p_button); }
  void Wheel(float p_notches) { Send(Kind::Wheel, _mouse, 0, 0, p_notches); }

 private:
  using Kind = WindowEvent::Kind;

  static void Send(Kind p_kind, Vector2 p_position, int p_finger = 0, int p_button = 0, float p_notches = 0) {
    WindowEvent event;
    event.kind = p_kind;
    event.position = p_position;
    event.finger = p_finger;
    event.button = p_button;
    event.wheel.y = p_notches;
    Screen::Current().Received.Raise(event);
  }

  std::map<int, Vector2> _fingers;
  Vector2 _mouse;
};

}  // namespace orlax
