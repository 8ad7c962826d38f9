#pragma once

#include <optional>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/interface/Layout.h"

namespace orlax {

enum class ChildAlignment : std::uint8_t {
  UpperLeft,
  UpperCentre,
  UpperRight,
  MiddleLeft,
  MiddleCentre,
  MiddleRight,
  LowerLeft,
  LowerCentre,
  LowerRight
};
ORLAX_ENUM_NAMES(ChildAlignment, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
                 LowerCentre, LowerRight)

/// Room between an element's edge and what lies within: `12` for all sides, `{12, 4}` for sides and ends, or each of
/// them.
struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr Padding() = default;
  constexpr Padding(float p_all) : Padding(p_all, p_all) {}
  constexpr Padding(float p_sides, float p_ends) : Padding(p_sides, p_ends, p_sides, p_ends) {}
  constexpr Padding(float p_left, float p_top, float p_right, float p_bottom)
      : left(p_left), top(p_top), right(p_right), bottom(p_bottom) {}
  constexpr bool operator==(const Padding&) const = default;
};

/// Places the active elements below its own. `MeasureLayout` and `ApplyLayout` may also be called one by one, children
/// first: horizontal measure, vertical measure, horizontal apply, vertical apply.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
 public:
  const orlax::Padding& Padding() const { return _padding; }
  void SetPadding(const orlax::Padding& p_padding) { Set(_padding, p_padding); }
  orlax::ChildAlignment ChildAlignment() const { return _childAlignment; }
  void SetChildAlignment(orlax::ChildAlignment p_alignment) { Set(_childAlignment, p_alignment); }

  LayoutSize GetLayoutSize(Axis p_axis) const override { return _wish[static_cast<int>(p_axis)]; }

  void OnEnable() override;
  void OnDisable() override;
  void OnTreeChange() override;

 protected:
  /// Where a row of things of that size starts within the element's own room, for its alignment.
  float StartOf(Axis p_axis, float p_size) const;
  /// From the left, or from the top. Without a size the child keeps its own.
  static void Place(Rectangle& p_child, Axis p_axis, float p_distance, std::optional<float> p_size);
  /// The active children that take part.
  std::vector<Rectangle*> Children() const;
  float PaddingAlong(Axis p_axis) const;
  float RoomAlong(Axis p_axis) const;
  template <class T>
  void Set(T& p_member, const T& p_value) {
    if (p_member == p_value) return;
    p_member = p_value;
    Changed();
  }
  void Changed();

  orlax::Padding _padding;
  orlax::ChildAlignment _childAlignment = orlax::ChildAlignment::UpperLeft;
  LayoutSize _wish[2];
};

/// Places children in a row or a column.
class LinearGroup : public LayoutGroup {
 public:
  explicit LinearGroup(Axis p_direction) : _direction(p_direction) {}

  float Spacing() const { return _spacing; }
  void SetSpacing(float p_spacing) { Set(_spacing, p_spacing); }
  /// Whether the group sets the children's sizes, or leaves them as they are. On at the start.
  void SetSizesChildren(bool p_width, bool p_height) { Set(_sizes, {p_width, p_height}); }
  /// Whether children share the room that is left, but for those whose `LayoutElement` has a flexible size of 0. Off at
  /// the start.
  void SetStretchesChildren(bool p_width, bool p_height) { Set(_stretches, {p_width, p_height}); }
  void SetReversed(bool p_reversed) { Set(_reversed, p_reversed); }
  Axis Direction() const { return _direction; }

  void MeasureLayout(Axis p_axis) override;
  void ApplyLayout(Axis p_axis) override;
  void OnTreeChange() override;

 private:
  struct Child {
    Rectangle* rectangle;
    LayoutSize wish;
  };
  LayoutSize WishOf(const Rectangle& p_child, Axis p_axis) const;
  std::vector<Child> ChildrenAlong(Axis p_axis) const;

  Axis _direction;
  float _spacing = 0;
  std::array<bool, 2> _sizes{true, true};
  std::array<bool, 2> _stretches{false, false};
  bool _reversed = false;
  std::vector<Child> _measured[2];  // from measuring to applying
};

class HorizontalGroup final : public LinearGroup {
 public:
  HorizontalGroup() : LinearGroup(Axis::Horizontal) {}
};

class VerticalGroup final : public LinearGroup {
 public:
  VerticalGroup() : LinearGroup(Axis::Vertical) {}
};

enum class GridCorner : std::uint8_t { UpperLeft, UpperRight, LowerLeft, LowerRight };
ORLAX_ENUM_NAMES(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)

/// Places children in cells of one size, row by row.
class GridGroup final : public LayoutGroup {
 public:
  void SetCellSize(Vector2 p_size) { Set(_cellSize, p_size); }
  Vector2 Spacing() const { return _spacing; }
  void SetSpacing(Vector2 p_spacing) { Set(_spacing, p_spacing); }
  GridCorner StartCorner() const { return _startCorner; }
  void SetStartCorner(GridCorner p_corner) { Set(_startCorner, p_corner); }
  /// A fixed number of cells in a row; 0 takes as many as fit.
  void SetCellsPerLine(int p_count) { Set(_cellsPerLine, p_count); }

  void MeasureLayout(Axis p_axis) override;
  void ApplyLayout(Axis p_axis) override;

 private:
  Vector2 _cellSize{100, 100};
  Vector2 _spacing;
  GridCorner _startCorner = GridCorner::UpperLeft;
  int _cellsPerLine = 0;

  int CellsPerLine() const;
};

}  // namespace orlax
