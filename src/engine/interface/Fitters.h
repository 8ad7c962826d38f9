#pragma once

#include "engine/core/EnumNames.h"
#include "engine/interface/Layout.h"

namespace orlax {

enum class SizeFit : std::uint8_t {
  Unconstrained,
  Minimum,
  Preferred,
  Within,  // preferred, but no more than the parent has room for where the element stands
};
ORLAX_ENUM_NAMES(SizeFit, Unconstrained, Minimum, Preferred, Within)

/// Gives its own element the size that its content asks for.
class SizeFitter final : public Component, public ILayoutController {
 public:
  void SetHorizontalFit(SizeFit p_fit) { Set(Axis::Horizontal, p_fit); }
  void SetVerticalFit(SizeFit p_fit) { Set(Axis::Vertical, p_fit); }

  void ApplyLayout(Axis p_axis) override;
  bool SizesItself() const override { return true; }

  void OnEnable() override;
  void OnDisable() override;
  void OnTreeChange() override;

 private:
  void Set(Axis p_axis, SizeFit p_fit);
  void FollowParent();
  void OnParentResized();

  SizeFit _fit[2] = {SizeFit::Unconstrained, SizeFit::Unconstrained};
  Ref<Rectangle> _parent;  // whose size counts
};

enum class AspectMode : std::uint8_t { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
ORLAX_ENUM_NAMES(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

/// Keeps the ratio of its element's width and height.
class AspectFitter final : public Component, public ILayoutController {
 public:
  float Ratio() const { return _ratio; }  // width / height
  void SetRatio(float p_ratio);
  AspectMode Mode() const { return _mode; }
  void SetMode(AspectMode p_mode);

  void ApplyLayout(Axis p_axis) override;
  bool SizesItself() const override { return true; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  void Fit();

  float _ratio = 1;
  AspectMode _mode = AspectMode::FitInParent;
};

}  // namespace orlax
