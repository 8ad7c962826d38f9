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
  int index = 0;  // the lowest number that was free when it came down
  Vector2 position;
  std::int64_t touch = 0;  // of this touch alone: no later one ever has it
};

enum class MouseButton : std::uint8_t { Left, Right, Middle };

/// Fingers, mouse and keyboard as of this frame. They change in the input phase, before all frame steps, and the
/// notices come there too. Positions are screen pixels from the lower left corner. The mouse is never taken for a
/// finger.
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
  /// Without tracking no finger is active and no notice comes. On at the start; the interface is touched all the same.
  void SetFingersTracked(bool p_tracked);

  // --- Mouse. There is one once it was heard of.

  bool HasMouse() const { return _hasMouse; }
  Vector2 MousePosition() const { return _mousePosition; }
  bool IsHeld(MouseButton p_button) const { return StateOf(p_button).held; }
  /// In this frame; also when it came up again since.
  bool WentDown(MouseButton p_button) const { return StateOf(p_button).wentDown; }
  bool WentUp(MouseButton p_button) const { return StateOf(p_button).wentUp; }
  /// Notches that the wheel turned in this frame, positive away from the person.
  float Wheel() const { return _wheel; }

  // --- Keyboard

  bool IsHeld(Key p_key) const { return _heldKeys.contains(p_key); }
  bool WentDown(Key p_key) const { return _newKeys.contains(p_key); }

  /// Where the first finger is, or else the mouse; none without both.
  std::optional<Vector2> PointerPosition() const;

  /// All that came in, each right after its notices above. The number is the finger's index, -1 for everything else.
  Event<const WindowEvent&, int> Handled;

 private:
  struct ButtonState {
    bool held = false;
    bool wentDown = false;
    bool wentUp = false;
  };
  struct Touch {
    std::int64_t name = 0;  // the window's own
    Finger finger;
  };

  const ButtonState& StateOf(MouseButton p_button) const { return _buttons[static_cast<std::size_t>(p_button)]; }
  void Keep(const WindowEvent& p_event) { _received.push_back(p_event); }
  void HandleReceived();
  void Handle(const WindowEvent& p_event);
  void ReleaseAll();
  void LiftFinger(std::int64_t p_name);
  /// Gives back the finger's index, or -1 for an unknown one.
  int HandleFinger(const WindowEvent& p_event);
  void ListFingers();
  void HandleMouse(const WindowEvent& p_event);

  std::vector<WindowEvent> _received;  // since the last frame
  std::vector<Touch> _touches;
  std::int64_t _touchCount = 0;
  std::vector<Finger> _fingers;  // those of `_touches`, while they are tracked
  std::array<ButtonState, 3> _buttons;
  std::set<Key> _heldKeys;
  std::set<Key> _newKeys;
  Vector2 _mousePosition;
  float _wheel = 0;
  bool _hasMouse = false;
  bool _tracksFingers = true;
};

}  // namespace orlax
