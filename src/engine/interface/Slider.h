#pragma once

#include "engine/interface/Control.h"

namespace orlax {

/// A value between two limits, set by dragging a handle: to the right, or upwards.
class Slider : public Control, public IDragHandler {
 public:
  explicit Slider(Axis p_direction = Axis::Horizontal) : _direction(p_direction) {}
  Axis Direction() const { return _direction; }

  float Minimum() const { return _minimum; }
  float Maximum() const { return _maximum; }
  void SetRange(float p_minimum, float p_maximum);
  void SetWholeNumbers(bool p_whole);

  float Value() const { return _value; }
  /// Stays within the limits.
  void SetValue(float p_value) { Set(p_value, true); }
  void SetValueWithoutNotify(float p_value) { Set(p_value, false); }
  /// From 0 to 1.
  float NormalizedValue() const;
  void SetNormalizedValue(float p_value);
  Event<float> Changed;

  /// The part that grows with the value, and the part that moves along. Their anchors follow the value.
  void SetFill(const Ref<Rectangle>& p_fill);
  void SetHandle(const Ref<Rectangle>& p_handle);

  void OnPointerDown(const PointerEvent& p_event) override;
  void OnDrag(const PointerEvent& p_event) override;

 private:
  void Set(float p_value, bool p_notify);
  void Follow(const PointerEvent& p_event);
  void ShowValue();

  Axis _direction;
  Ref<Rectangle> _fill;
  Ref<Rectangle> _handle;
  float _minimum = 0;
  float _maximum = 1;
  float _value = 0;
  bool _whole = false;
};

}  // namespace orlax
