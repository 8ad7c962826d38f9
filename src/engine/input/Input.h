#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/Event.h"
#include "engine/maths/Vector.h"
#include "engine/render/Screen.h"

namespace orlax {

struct Finger {
  int index = 0;  // the lowest one free when it came down
  Vector2 position;
};

enum class MouseButton : std::uint8_t { Left, Right, Middle };

/// Fingers, mouse and keyboard as of this frame. They change in the input phase, before all frame steps, where the
/// notices come too. Positions are screen pixels from the lower left corner. The mouse is never taken for a finger.
///
/// A test raises `Screen::Current().Received` and runs a frame.
class Input final : public Referable {
 public:
  static Input& Current();

  Input();

  // --- Fingers

  Event<const Finger&> FingerDown;
  Event<const Finger&> FingerMoved;
  /// The lifted finger still counts as active during this notice.
  Event<const Finger&> FingerUp;
  /// In the order in which they came down.
  const std::vector<Finger>& Fingers() const { return _fingers; }
  /// Without tracking no finger is active and no notice comes. On at the start.
  void SetFingersTracked(bool p_tracked);

  // --- Mouse: there is one once it was heard of

  bool HasMouse() const { return _hasMouse; }
  Vector2 MousePosition() const { return _mousePosition; }
  bool IsHeld(MouseButton p_button) const { return StateOf(p_button).held; }
  /// Whether it went down in this frame; also when it came up again since.
  bool WentDown(MouseButton p_button) const { return StateOf(p_button).wentDown; }
  bool WentUp(MouseButton p_button) const { return StateOf(p_button).wentUp; }
  /// Notches that the wheel turned in this frame, positive away from the person.
  float Wheel() const { return _wheel; }

  // --- Keyboard

  bool IsHeld(Key p_key) const { return _heldKeys.contains(p_key); }
  bool WentDown(Key p_key) const { return _newKeys.contains(p_key); }

  /// Where the first finger is, else the mouse; none without both.
  std::optional<Vector2> PointerPosition() const;

 private:
  struct ButtonState {
    bool held = false;
    bool wentDown = false;
    bool wentUp = false;
  };
  const ButtonState& StateOf(MouseButton p_button) const { return _buttons[static_cast<std::size_t>(p_button)]; }

  void Queue(const WindowEvent& p_event) { _queue.push_back(p_event); }
  void OnInputPhase();
  void Take(const WindowEvent& p_event);

  std::vector<WindowEvent> _queue;
  std::vector<Finger> _fingers;
  std::vector<std::int64_t> _fingerNames;  // the window's own, for each of `_fingers`
  std::array<ButtonState, 3> _buttons;
  std::set<Key> _heldKeys;
  std::set<Key> _newKeys;
  Vector2 _mousePosition;
  float _wheel = 0;
  bool _hasMouse = false;
  bool _fingersTracked = true;
};

}  // namespace orlax
