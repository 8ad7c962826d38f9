#pragma once

#include "engine/interface/Graphic.h"
#include "engine/interface/Layout.h"
#include "engine/text/IconShape.h"

namespace orlax {

/// Shows an icon in the middle of its rectangle: sharp at any size, and drawn together with the letters around it.
class Pictogram final : public Graphic, public ILayoutElement {
 public:
  const IconShape& Icon() const { return _icon; }
  void SetIcon(const IconShape& p_icon);
  /// Of its grid, in units.
  float Size() const { return _size; }
  void SetSize(float p_size);

  LayoutSize GetLayoutSize(Axis) const override { return {_size, _size, -1}; }
  void Draw(Quads& p_quads) override;

 private:
  IconShape _icon;
  float _size = IconShape::Grid;
};

}  // namespace orlax
