/*
 * Caps the preferred size of the label on the same object, by a fixed limit or by a number of
 * lines.
 */
#include "ui_kit/controls/MaxValueLayoutGroup.h"

namespace orlax {

LayoutSize MaxValueLayoutGroup::GetLayoutSize(Axis p_axis) const {
  const Label& label = *GetComponent<Label>();
  const float preferred = label.GetLayoutSize(p_axis).preferred;
  if (p_axis != _FitValue || preferred <= _MaxValue) return {-1, preferred, -1};
  if (p_axis == Axis::Vertical) return {-1, _MaxValue, -1};
  // Wrapped at a limit of 200, a text of 260 whose longest line takes 180 gets a width of 180.
  return {-1, std::min(_MaxValue, label.PreferredSizeOf(label.Text(), _MaxValue).x), -1};
}

LayoutSize MaxLinesLayoutGroup::GetLayoutSize(Axis p_axis) const {
  const Label& label = *GetComponent<Label>();
  const float preferred = label.GetLayoutSize(p_axis).preferred;
  if (p_axis == Axis::Horizontal || _NbLines <= 0 || label.LineCount() <= _NbLines) return {-1, preferred, -1};
  return {-1, label.FirstLineHeight() * static_cast<float>(_NbLines), -1};
}

}  // namespace orlax
