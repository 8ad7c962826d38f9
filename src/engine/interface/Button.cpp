/*
 * Raises `Clicked` for a left click, unless dragging or not usable.
 */
#include "engine/interface/Button.h"

namespace orlax {

void Button::OnPointerClick(const PointerEvent& p_event) {
  if (p_event.button == MouseButton::Left && !p_event.isDragging && CanBeUsed()) Clicked.Raise();
}

}  // namespace orlax
