#pragma once

#include "engine/input/Input.h"
#include "foundation/touch/GestureDetector.h"

namespace orlax {

struct DragData : GestureData {
  Vector2 DeltaPos;  // since the previous frame
  Vector2 TouchPos;
};

/// One finger, or the mouse with its left button, that moves by more than a share of the screen, as large as that was
/// at the start. A second finger ends it.
class DragDetector : public GestureDetectorOf<DragData> {
 public:
  static constexpr float DRAG_MIN = 0.01f;

  void Enable() override;
  void Disable() override;
  void OnWake() override;
  void OnStep() override;

 private:
  /// `p_way` goes from where the finger came down, as a share of the screen's size.
  virtual bool IsDrag(Vector2 p_way) const = 0;
  /// The part of a position or a movement that it tells.
  virtual Vector2 Told(Vector2 p_value) const { return p_value; }
  virtual bool EndsWithBothButtons() const { return false; }

  void OnFingerDown(const Finger& p_finger);
  void Begin(bool p_isMouseMode);
  Routine Detect();
  bool IsOver() const;
  void End();

  Task<> _detection;
  Vector2 _screenSize;
  bool _isDragging = false;
  bool _isMouseMode = false;
  bool _enabled = false;
};

/// In any direction.
class Drag : public DragDetector {
 private:
  bool IsDrag(Vector2 p_way) const override { return p_way.Length() > DRAG_MIN; }
  bool EndsWithBothButtons() const override { return true; }  // which is a drag with two fingers
};

/// Begins sideways, and tells only how far it goes sideways.
class DragX : public DragDetector {
 private:
  bool IsDrag(Vector2 p_way) const override;
  Vector2 Told(Vector2 p_value) const override { return {p_value.x, 0}; }
};

/// Begins up or down, and tells only how far it goes up or down.
class DragY : public DragDetector {
 private:
  bool IsDrag(Vector2 p_way) const override;
  Vector2 Told(Vector2 p_value) const override { return {0, p_value.y}; }
};

}  // namespace orlax
