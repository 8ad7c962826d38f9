#pragma once

#include "engine/interface/Label.h"

namespace orlax {

// Wishes for the size of a label that stands with them on one object. They hold for groups and fitters alike.

/// No larger than a limit: a text that would be wider breaks into lines, and the label is as wide as its longest one.
class MaxValueLayoutGroup final : public Component, public ILayoutElement {
 public:
  MaxValueLayoutGroup(Axis p_fitValue, float p_maxValue) : _FitValue(p_fitValue), _MaxValue(p_maxValue) {}

  LayoutSize GetLayoutSize(Axis p_axis) const override;
  int LayoutPriority() const override { return 1; }

 private:
  Axis _FitValue;
  float _MaxValue;
};

/// No higher than so many lines.
class MaxLinesLayoutGroup final : public Component, public ILayoutElement {
 public:
  explicit MaxLinesLayoutGroup(int p_nbLines) : _NbLines(p_nbLines) {}

  LayoutSize GetLayoutSize(Axis p_axis) const override;
  int LayoutPriority() const override { return 1; }

 private:
  int _NbLines;
};

}  // namespace orlax
