/*
 * Opens and closes by easing a share between 0 and 1 that scales the height its content asks for,
 * marking the layout at each step.
 */
#include "ui_kit/kit/Fold.h"

#include <utility>

namespace orlax {

void Fold::SetOpen(bool p_open) {
  if (!IsActiveAndEnabled()) return SetOpenAtOnce(p_open);
  if (std::exchange(_isOpen, p_open) == p_open) return;
  _move.Kill();
  constexpr float Seconds = 0.3f;
  // Starts from the present share, so a fold turned midway doesn't jump.
  _move = Tween::Run(*this, _share, p_open ? 1.0f : 0.0f, Seconds, [this](float p_share) { Show(p_share); });
  _move.With(p_open ? Ease::OutCubic : Ease::InCubic);
}

void Fold::SetOpenAtOnce(bool p_open) {
  _move.Kill();
  _isOpen = p_open;
  Show(p_open ? 1 : 0);
}

void Fold::Show(float p_share) {
  _share = p_share;
  _content->Object().SetActive(_share > 0);
  Layout::Mark(*Object().FindComponent<Rectangle>());
}

LayoutSize Fold::GetLayoutSize(Axis p_axis) const {
  if (!_content) return {};
  LayoutSize size = LayoutSizeOf(*_content, p_axis);
  // At a share of 0.25, content 200 high asks for 50.
  if (p_axis == Axis::Vertical) size = {size.preferred * _share, size.preferred * _share, 0};
  return size;
}

}  // namespace orlax
