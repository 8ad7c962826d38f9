/*
 * Keeps a value within limits and shows it through the anchors of a fill and a handle. Presses and
 * drags become a share of the way and meet the program's own calls in Set. The value is stored and
 * shown there before Changed is raised, so listeners find both up to date.
 */
#include "engine/interface/Slider.h"

#include <cmath>

namespace orlax {

void Slider::SetRange(float p_minimum, float p_maximum) {
  _minimum = p_minimum;
  _maximum = std::max(p_minimum, p_maximum);
  SetValue(_value);
  // Set returns early when the value stays, yet its share may differ: 5 is half of 0 to 10, but a
  // quarter of 0 to 20.
  ShowValue();
}

void Slider::SetWholeNumbers(bool p_whole) {
  _whole = p_whole;
  SetValue(_value);
}

void Slider::Set(float p_value, bool p_notify) {
  // NaN would pass through the clamp and differ even from itself, so it would be stored and
  // raised.
  if (std::isnan(p_value)) return;
  float value = std::clamp(p_value, _minimum, _maximum);
  if (_whole) value = std::round(value);
  if (value == _value) return;
  _value = value;
  ShowValue();
  if (p_notify) Changed.Raise(_value);
}

float Slider::NormalizedValue() const {
  return InverseLerp(_minimum, _maximum, _value);
}

void Slider::SetNormalizedValue(float p_value) {
  SetValue(Lerp(_minimum, _maximum, p_value));
}

void Slider::SetFill(const Ref<Rectangle>& p_fill) {
  _fill = p_fill;
  ShowValue();
}

void Slider::SetHandle(const Ref<Rectangle>& p_handle) {
  _handle = p_handle;
  ShowValue();
}

void Slider::ShowValue() {
  const float share = NormalizedValue();
  const auto place = [&](const Ref<Rectangle>& p_part, float p_from) {
    if (!p_part) return;
    Vector2 low = p_part->AnchorMin(), high = p_part->AnchorMax();
    Along(low, _direction) = p_from;
    Along(high, _direction) = share;
    p_part->SetAnchors(low, high);
  };
  place(_fill, 0);
  place(_handle, share);
}

void Slider::OnPointerDown(const PointerEvent& p_event) {
  Control::OnPointerDown(p_event);
  Follow(p_event);
}

void Slider::OnDrag(const PointerEvent& p_event) {
  Follow(p_event);
}

/// The handle's middle stands under the finger; the way is as long as the handle's parent.
void Slider::Follow(const PointerEvent& p_event) {
  if (p_event.button != MouseButton::Left || !CanBeUsed()) return;
  const Ref<Rectangle> moving = _handle ? _handle : _fill;
  const Rectangle* way = moving ? moving->Parent() : Object().FindComponent<Rectangle>();
  if (!way) return;
  const auto point = p_event.PositionIn(way->Object());
  const float length = Along(way->Size(), _direction);
  // With the way's low edge at -100 and a length of 200, a point at 50 gives 150 / 200 = 0.75.
  if (point && length > 0) SetNormalizedValue(Along(*point - way->Area().Min(), _direction) / length);
}

}  // namespace orlax
