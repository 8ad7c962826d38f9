#pragma once

#include <cstdint>

#include "engine/interface/Rectangle.h"

namespace orlax {

/// What an element asks for along one axis. A negative value asks for nothing.
struct LayoutSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;  // its share of the room that is left
  constexpr bool operator==(const LayoutSize&) const = default;
};

/// A component that tells how large its element wants to be. Several on one object: the highest priority wins, and the
/// largest value among equals.
class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  /// Called before its size on that axis is asked for, after the same on all below it.
  virtual void MeasureLayout(Axis) {}
  virtual LayoutSize GetLayoutSize(Axis p_axis) const = 0;
  virtual int LayoutPriority() const { return 0; }
};

/// A component that places the elements below its own, or sizes its own. Horizontal comes first.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  virtual void ApplyLayout(Axis p_axis) = 0;
  /// Sizes its own element (like a fitter), and so works before the controllers of children on the same object.
  virtual bool SizesItself() const { return false; }
};

/// The sizes that a group or a fitter goes by, from all components of an object. Those without a wish are 0.
LayoutSize LayoutSizeOf(const Rectangle& p_element, Axis p_axis);

/// When layouts are made: once a frame for what changed, or at once on demand.
namespace Layout {

/// The element's group, and the groups above that take their size from it, will be laid out in this frame.
void Mark(Rectangle& p_element);
/// Lays out an element and all below it within the call.
void RebuildNow(Rectangle& p_element);
/// Lays out everything that is marked, on all canvases, within the call.
void UpdateAll();

}  // namespace Layout

/// Wishes set by hand; they outrank those of texts and pictures.
class LayoutElement final : public Component, public ILayoutElement {
 public:
  float PreferredWidth() const { return _sizes[0].preferred; }
  float PreferredHeight() const { return _sizes[1].preferred; }
  void SetMinWidth(float p_value) { Set(_sizes[0].minimum, p_value); }
  void SetMinHeight(float p_value) { Set(_sizes[1].minimum, p_value); }
  void SetPreferredWidth(float p_value) { Set(_sizes[0].preferred, p_value); }
  void SetPreferredHeight(float p_value) { Set(_sizes[1].preferred, p_value); }
  void SetFlexibleWidth(float p_value) { Set(_sizes[0].flexible, p_value); }
  void SetFlexibleHeight(float p_value) { Set(_sizes[1].flexible, p_value); }

  /// Groups leave the element where it is, and give it no room.
  bool IgnoresLayout() const { return _ignoresLayout; }
  void SetIgnoresLayout(bool p_ignores);

  LayoutSize GetLayoutSize(Axis p_axis) const override { return _sizes[static_cast<int>(p_axis)]; }
  int LayoutPriority() const override { return 1; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  void Set(float& p_member, float p_value);

  LayoutSize _sizes[2];
  bool _ignoresLayout = false;
};

}  // namespace orlax
