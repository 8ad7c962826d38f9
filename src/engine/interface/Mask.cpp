/*
 * Tells the canvas when a mask is switched on or off, or shows its picture differently while
 * active.
 */
#include "engine/interface/Mask.h"

#include "engine/interface/Canvas.h"

namespace orlax {

void Mask::SetShowsPicture(bool p_shows) {
  if (_showsPicture == p_shows) return;
  _showsPicture = p_shows;
  if (IsActiveAndEnabled()) Canvas::NoteChange(Object());
}

void Mask::OnEnable() {
  Canvas::NoteChange(Object());
}

void Mask::OnDisable() {
  Canvas::NoteChange(Object());
}

}  // namespace orlax
