/*
 * Two components that set the size of the rectangle on their own object. SizeFitter takes it from
 * the layout sizes its content wishes for: its setter only marks the element, and the size changes
 * later in ApplyLayout. AspectFitter derives one side from the other, or both from the parent, and
 * does so at once in Fit, which its setters, OnEnable and ApplyLayout share.
 */
#include "engine/interface/Fitters.h"

#include <algorithm>
#include <limits>

#include "engine/interface/LayoutPass.h"

namespace orlax {

namespace {

void MarkOwn(const Component& p_component) {
  if (auto* element = p_component.Object().FindComponent<Rectangle>()) Layout::Mark(*element);
}

/// How large an element can become before it leaves its parent. One without a size, as that of a sign in the scene,
/// limits nothing.
float RoomOf(const Rectangle& p_element, Axis p_axis) {
  const Rectangle* parent = p_element.Parent();
  const float whole = parent ? Along(parent->Size(), p_axis) : 0;
  // Where the pivot stands, measured from the parent's lower edge on this axis. In a parent 400
  // wide, with anchor 0.5, position 0 and pivot 0.25, it is 200: the near side allows 200 / 0.25 =
  // 800, the far side 200 / 0.75 = 266.7, and the smaller one counts. With a pivot of 0 or 1
  // nothing grows towards that side, and skipping it avoids a division by zero.
  const float at = whole * Along(p_element.AnchorMin(), p_axis) + Along(p_element.AnchoredPosition(), p_axis);
  const float pivot = Along(p_element.Pivot(), p_axis);
  float room = std::numeric_limits<float>::infinity();
  if (whole > 0 && pivot > 0) room = at / pivot;
  if (whole > 0 && pivot < 1) room = std::min(room, (whole - at) / (1 - pivot));
  return room;
}

}  // namespace

void SizeFitter::Set(Axis p_axis, SizeFit p_fit) {
  SizeFit& fit = _fit[static_cast<int>(p_axis)];
  if (fit == p_fit) return;
  fit = p_fit;
  FollowParent();
  MarkOwn(*this);
}

void SizeFitter::ApplyLayout(Axis p_axis) {
  auto* element = Object().FindComponent<Rectangle>();
  const SizeFit fit = _fit[static_cast<int>(p_axis)];
  if (!element || fit == SizeFit::Unconstrained) return;
  const LayoutSize wish = LayoutSizeOf(*element, p_axis);
  float size = fit == SizeFit::Minimum ? wish.minimum : wish.preferred;
  // The minimum is applied last, so it wins over the room. With a minimum of 120 and a preferred
  // 300, a room of 200 gives 200, but a room of 80 gives 120.
  if (fit == SizeFit::Within) size = std::max(wish.minimum, std::min(size, RoomOf(*element, p_axis)));
  const LayoutPass::Placing placing;
  element->SetSize(p_axis, size);
}

void SizeFitter::FollowParent() {
  const auto* element = Object().FindComponent<Rectangle>();
  const bool isLimited = _fit[0] == SizeFit::Within || _fit[1] == SizeFit::Within;
  const Ref<Rectangle> parent = element && isLimited ? element->Parent() : nullptr;
  // Holds at most one subscription: the old parent is left before the new one is joined, and an
  // unchanged parent returns early. Without a Within axis the parent counts as null, which ends
  // the subscription.
  if (parent == _parent) return;
  if (_parent) _parent->Resized.Remove(*this, &SizeFitter::OnParentResized);
  if (parent) parent->Resized.Add(*this, &SizeFitter::OnParentResized);
  _parent = parent;
}

void SizeFitter::OnParentResized() {
  MarkOwn(*this);
}

void SizeFitter::OnTreeChange() {
  FollowParent();
}

void SizeFitter::OnEnable() {
  MarkOwn(*this);
}

void SizeFitter::OnDisable() {
  MarkOwn(*this);
}

void AspectFitter::SetRatio(float p_ratio) {
  // Keeps the ratio finite and above zero, since Fit divides by it.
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
  // While disabled, the setters only store their values; OnEnable applies them.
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
  // For a parent of 400 x 200 and a ratio of 1, the element is not wider. FitInParent then takes
  // the height and gives 200 x 200; EnvelopeParent takes the width and gives 400 x 400.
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
