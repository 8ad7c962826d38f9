#include "engine/interface/Fitters.h"

#include "engine/interface/LayoutPass.h"

namespace orlax {

namespace {

void MarkOwn(const Component& p_component) {
  if (auto* element = p_component.Object().FindComponent<Rectangle>()) Layout::Mark(*element);
}

}  // namespace

void SizeFitter::Set(Axis p_axis, SizeFit p_fit) {
  SizeFit& fit = _fit[static_cast<int>(p_axis)];
  if (fit == p_fit) return;
  fit = p_fit;
  MarkOwn(*this);
}

void SizeFitter::ApplyLayout(Axis p_axis) {
  auto* element = Object().FindComponent<Rectangle>();
  const SizeFit fit = _fit[static_cast<int>(p_axis)];
  if (!element || fit == SizeFit::Unconstrained) return;
  const LayoutSize wish = LayoutSizeOf(*element, p_axis);
  const LayoutPass::Placing placing;
  element->SetSize(p_axis, fit == SizeFit::Minimum ? wish.minimum : wish.preferred);
}

void SizeFitter::OnEnable() {
  MarkOwn(*this);
}

void SizeFitter::OnDisable() {
  MarkOwn(*this);
}

void AspectFitter::SetRatio(float p_ratio) {
  const float ratio = std::isfinite(p_ratio) ? std::clamp(p_ratio, 0.001f, 1000.0f) : 1.0f;
  if (_ratio == ratio) return;
  _ratio = ratio;
  Fit();
}

void AspectFitter::SetMode(AspectMode p_mode) {
  if (_mode == p_mode) return;
  _mode = p_mode;
  Fit();
}

void AspectFitter::ApplyLayout(Axis) {
  const LayoutPass::Placing placing;
  Fit();
}

void AspectFitter::Fit() {
  auto* element = Object().FindComponent<Rectangle>();
  if (!element || !IsEnabled()) return;
  const Rectangle* parent = element->Parent();
  switch (_mode) {
    case AspectMode::None:
      return;
    case AspectMode::WidthControlsHeight:
      element->SetSize(Axis::Vertical, element->Width() / _ratio);
      return;
    case AspectMode::HeightControlsWidth:
      element->SetSize(Axis::Horizontal, element->Height() * _ratio);
      return;
    case AspectMode::FitInParent:
    case AspectMode::EnvelopeParent:
      break;
  }
  if (!parent || parent->Height() <= 0) return;
  const bool isWiderThanParent = _ratio > parent->Width() / parent->Height();
  const bool takesWidth = isWiderThanParent == (_mode == AspectMode::FitInParent);
  const Vector2 size = takesWidth ? Vector2{parent->Width(), parent->Width() / _ratio}
                                  : Vector2{parent->Height() * _ratio, parent->Height()};
  element->SetAnchors({0, 0}, {1, 1});
  element->SetAnchoredPosition({});
  element->SetSize(size);
}

void AspectFitter::OnEnable() {
  Fit();
}

void AspectFitter::OnDisable() {
  MarkOwn(*this);
}

}  // namespace orlax
