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
  ShowValue();
  if (p_notify) Changed.Raise(_value);
}

void Scrollbar::ShowValue() {
  if (!_handle) return;
  const float start = _value * (1 - _size);
  if (_direction == Axis::Horizontal) {
    _handle->SetAnchors({start, 0}, {start + _size, 1});
  } else {
    _handle->SetAnchors({0, start}, {1, start + _size});
  }
}

/// Where the pointer is along the bar, as a share of it.
std::optional<float> Scrollbar::ShareAt(const PointerEvent& p_event) const {
  const Rectangle* bar = _handle ? _handle->Parent() : Object().FindComponent<Rectangle>();
  if (!bar || !CanBeUsed() || p_event.button != MouseButton::Left) return {};
  const auto point = p_event.PositionIn(bar->Object());
  if (!point || bar->Width() <= 0 || bar->Height() <= 0) return {};
  const Vector2 share = (*point - bar->Area().Min());
  return _direction == Axis::Horizontal ? share.x / bar->Width() : share.y / bar->Height();
}

void Scrollbar::OnPointerDown(const PointerEvent& p_event) {
  Control::OnPointerDown(p_event);
  const auto share = ShareAt(p_event);
  if (!share) return;
  const float start = _value * (1 - _size);
  const bool isOnHandle = *share >= start && *share <= start + _size;
  _grip = isOnHandle ? *share - start : _size / 2;
  if (!isOnHandle) OnDrag(p_event);
}

void Scrollbar::OnDrag(const PointerEvent& p_event) {
  const auto share = ShareAt(p_event);
  if (share && _size < 1) SetValue((*share - _grip) / (1 - _size));
}

}  // namespace orlax
