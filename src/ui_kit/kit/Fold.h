#pragma once

#include "engine/animation/Tween.h"
#include "engine/interface/Layout.h"

namespace orlax {

/// Opens and closes what lies within, and all below it in the same column moves along. `Kit::FoldOn` adds it.
class Fold final : public Component, public ILayoutElement {
 public:
  explicit Fold(const Ref<Rectangle>& p_content) : _content(p_content) {}

  bool IsOpen() const { return _isOpen; }
  void SetOpen(bool p_open);
  void SetOpenAtOnce(bool p_open);
  void Toggle() { SetOpen(!_isOpen); }

  LayoutSize GetLayoutSize(Axis p_axis) const override;

 private:
  void Show(float p_share);

  Ref<Rectangle> _content;
  Tween _move;
  float _share = 1;  // that is to be seen
  bool _isOpen = true;
};

}  // namespace orlax
