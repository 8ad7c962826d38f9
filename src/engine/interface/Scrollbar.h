#pragma once

#include "engine/interface/Control.h"

namespace orlax {

/// Shows and moves the visible part of something longer.
class Scrollbar : public Control, public IDragHandler {
 public:
  explicit Scrollbar(Axis p_direction = Axis::Vertical) : _direction(p_direction) {}

  /// From 0 (left or bottom) to 1.
  float Value() const { return _value; }
  void SetValue(float p_value) { Set(p_value, true); }
  void SetValueWithoutNotify(float p_value) { Set(p_value, false); }
  Event<float> Changed;
  /// The share of the bar that the handle covers.
  float HandleSize() const { return _size; }
  void SetHandleSize(float p_share);

  void SetHandle(const Ref<Rectangle>& p_handle);
  Axis Direction() const { return _direction; }

  void OnPointerDown(const PointerEvent& p_event) override;
  void OnDrag(const PointerEvent& p_event) override;

 private:
  void Set(float p_value, bool p_notify);
  void ShowValue();
  float ShownSize() const;
  std::optional<float> ShareAt(const PointerEvent& p_event) const;

  Axis _direction;
  Ref<Rectangle> _handle;
  float _value = 0;
  float _size = 0.2f;
  float _grip = 0;  // where the handle was taken, as a share of the bar
};

}  // namespace orlax
