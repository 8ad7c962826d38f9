/*
 * Shows a value from 0 to 1 as the place of a handle on a bar, and turns presses and drags back
 * into that value. ShowValue sets the handle's anchors as shares of its parent, the bar, and
 * ShareAt reads the pointer in the same shares. Both directions use ShownSize, so that the handle
 * stays under the finger even when it is drawn longer than its true share.
 */
#include "engine/interface/Scrollbar.h"

namespace orlax {

void Scrollbar::SetHandle(const Ref<Rectangle>& p_handle) {
  _handle = p_handle;
  ShowValue();
}

void Scrollbar::SetHandleSize(float p_share) {
  const float share = Clamp01(p_share);
  if (_size == share) return;
  _size = share;
  ShowValue();
}

void Scrollbar::Set(float p_value, bool p_notify) {
  const float value = Clamp01(p_value);
  if (_value == value) return;
  _value = value;
  // The handle is moved before listeners hear of the value.
  ShowValue();
  if (p_notify) Changed.Raise(_value);
}

/// The handle of a very long list still has room for a finger.
float Scrollbar::ShownSize() const {
  constexpr float Least = 36;  // units
  const Rectangle* bar = _handle ? _handle->Parent() : nullptr;
  const float length = !bar ? 0 : _direction == Axis::Horizontal ? bar->Width() : bar->Height();
  // On a bar of 400 the least share is 36 / 400 = 0.09, so a share of 0.02 is drawn as 0.09. A bar
  // of up to 72 units keeps the true share, or the handle would fill half of it or more.
  return length > 2 * Least ? std::max(_size, Least / length) : _size;
}

void Scrollbar::ShowValue() {
  if (!_handle) return;
  const float size = ShownSize();
  // The start runs over what the handle leaves free: value 0.5 and size 0.2 span 0.4 to 0.6.
  const float start = _value * (1 - size);
  if (_direction == Axis::Horizontal) {
    _handle->SetAnchors({start, 0}, {start + size, 1});
  } else {
    _handle->SetAnchors({0, start}, {1, start + size});
  }
}

/// Where the pointer is along the bar, as a share of it.
std::optional<float> Scrollbar::ShareAt(const PointerEvent& p_event) const {
  const Rectangle* bar = _handle ? _handle->Parent() : Object().FindComponent<Rectangle>();
  if (!bar || !CanBeUsed() || p_event.button != MouseButton::Left) return {};
  const auto point = p_event.PositionIn(bar->Object());
  if (!point || bar->Width() <= 0 || bar->Height() <= 0) return {};
  // The point is relative to the bar's pivot; less the lower left corner, it counts from the bar's
  // start. A pointer beyond the bar gives a share below 0 or above 1.
  const Vector2 share = (*point - bar->Area().Min());
  return _direction == Axis::Horizontal ? share.x / bar->Width() : share.y / bar->Height();
}

void Scrollbar::OnPointerDown(const PointerEvent& p_event) {
  Control::OnPointerDown(p_event);
  const auto share = ShareAt(p_event);
  if (!share) return;
  const float size = ShownSize();
  const float start = _value * (1 - size);
  const bool isOnHandle = *share >= start && *share <= start + size;
  // On the handle, the grip keeps the finger's distance from its start, so nothing jumps. Beside
  // it, half the size brings the handle's middle to the finger.
  _grip = isOnHandle ? *share - start : size / 2;
  if (!isOnHandle) OnDrag(p_event);
}

void Scrollbar::OnDrag(const PointerEvent& p_event) {
  const auto share = ShareAt(p_event);
  const float size = ShownSize();
  // The inverse of ShowValue: size 0.2, grip 0.1 and a share of 0.7 give 0.6 / 0.8 = 0.75. A
  // handle that fills the bar has no way to go, and would mean dividing by 0.
  if (share && size < 1) SetValue((*share - _grip) / (1 - size));
}

}  // namespace orlax
