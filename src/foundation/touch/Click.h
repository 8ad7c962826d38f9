#pragma once

#include "engine/input/Input.h"
#include "foundation/touch/GestureDetector.h"

namespace orlax {

struct ClickData : GestureData {
  Vector2 TouchPos;
};

/// A short press of one finger or of the mouse's left button, wherever it is released. Never tells `Performed`; a press
/// that lasts too long has no end.
class Click final : public GestureDetectorOf<ClickData> {
 public:
  static constexpr double CLICK_MAX_TIME = 0.2;  // seconds

  void Enable() override;
  void Disable() override;
  void OnStep() override;

 private:
  void OnFingerDown(const Finger& p_finger);
  void OnFingerUp(const Finger& p_finger);
  void Press(Vector2 p_position);
  void Release(Vector2 p_position);

  double _startClickTime = 0;
  bool _enabled = false;
  bool _waitingForRelease = false;  // of the mouse
};

}  // namespace orlax
