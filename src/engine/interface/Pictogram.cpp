/*
 * Draws an icon as a square around the middle of its rectangle, and asks for a redraw when icon or
 * size changes.
 */
#include "engine/interface/Pictogram.h"

#include "engine/interface/Quads.h"

namespace orlax {

void Pictogram::SetIcon(const IconShape& p_icon) {
  if (_icon == p_icon) return;
  _icon = p_icon;
  Redraw();
}

void Pictogram::SetSize(float p_size) {
  if (_size == p_size) return;
  _size = p_size;
  Redraw();
  // Only the size enters GetLayoutSize, so SetIcon needs no mark.
  Layout::Mark(GetRectangle());
}

void Pictogram::Draw(Quads& p_quads) {
  if (!_icon) return;
  const Vector2 middle = GetRectangle().Area().Centre();
  if (!_icon.isDirected) p_quads.TurnBack(middle.x);
  const Vector2 low = middle - Vector2{_size, _size} * 0.5f;
  p_quads.Add(_icon, {low.x, low.y, _size, _size}, ShownColor());
}

}  // namespace orlax
