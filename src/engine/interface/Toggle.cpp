/*
 * Clicks and setters meet in Set, which ignores an unchanged state and otherwise updates the
 * checkmark before it raises Changed.
 */
#include "engine/interface/Toggle.h"

namespace orlax {

void Toggle::SetCheckmark(const Ref<Graphic>& p_graphic) {
  _checkmark = p_graphic;
  if (_checkmark) _checkmark->SetEnabled(_on);
}

void Toggle::Set(bool p_on, bool p_notify) {
  if (_on == p_on) return;
  _on = p_on;
  if (_checkmark) _checkmark->SetEnabled(_on);
  if (p_notify) Changed.Raise(_on);
}

void Toggle::OnPointerClick(const PointerEvent& p_event) {
  if (p_event.button == MouseButton::Left && CanBeUsed()) SetOn(!_on);
}

}  // namespace orlax
