/*
 * Turns the wishes of children into the wish of their group, then turns the group's room into
 * places and sizes for the children, in a row, a column or a grid. For each axis, measuring comes
 * before applying: LinearGroup reads its stored `_wish` again as the total to divide, and hands
 * its list of children over in `_measured`. Distances run from the left or top edge with the
 * padding included. Changed settings, activation and tree changes mark the element for a new
 * layout.
 */
#include "engine/interface/LayoutGroups.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/LayoutPass.h"

namespace orlax {

namespace {

constexpr int Index(Axis p_axis) {
  return static_cast<int>(p_axis);
}

}  // namespace

// --- LayoutGroup

void LayoutGroup::Changed() {
  if (auto* element = Object().FindComponent<Rectangle>()) Layout::Mark(*element);
}

void LayoutGroup::OnEnable() {
  Changed();
}

void LayoutGroup::OnDisable() {
  Changed();
}

void LayoutGroup::OnTreeChange() {
  Changed();
}

std::vector<Rectangle*> LayoutGroup::Children() const {
  std::vector<Rectangle*> children;
  children.reserve(static_cast<std::size_t>(Object().ChildCount()));
  for (int i = 0; i < Object().ChildCount(); ++i) {
    const SceneObject& object = Object().Child(i);
    if (!object.IsActiveSelf()) continue;
    Rectangle* child = object.FindComponent<Rectangle>();
    if (!child) continue;
    // A disabled LayoutElement has no say, so its child takes part again.
    const LayoutElement* own = child->Parts().wishes;
    if (!own || !own->IsEnabled() || !own->IgnoresLayout()) children.push_back(child);
  }
  return children;
}

float LayoutGroup::PaddingAlong(Axis p_axis) const {
  return p_axis == Axis::Horizontal ? _padding.left + _padding.right : _padding.top + _padding.bottom;
}

float LayoutGroup::RoomAlong(Axis p_axis) const {
  const auto* element = Object().FindComponent<Rectangle>();
  return element ? Along(element->Size(), p_axis) : 0;
}

// The alignment's number gives the column as its remainder by 3 and the row as its quotient, each
// worth a share of 0, 0.5 or 1. With a room of 200, padding of 10 on both sides and a size of 80,
// 100 are free, so UpperRight starts at 10 + 100 = 110. A size beyond the room makes the free part
// negative, and centred content then sticks out on both sides.
float LayoutGroup::StartOf(Axis p_axis, float p_size) const {
  const int place = static_cast<int>(_childAlignment);
  const float share = static_cast<float>(p_axis == Axis::Horizontal ? place % 3 : place / 3) * 0.5f;
  const float free = RoomAlong(p_axis) - PaddingAlong(p_axis) - p_size;
  return (p_axis == Axis::Horizontal ? _padding.left : _padding.top) + free * share;
}

void LayoutGroup::Place(Rectangle& p_child, Axis p_axis, float p_distance, std::optional<float> p_size) {
  // Needed here as well as in Rebuild, since a group's ApplyLayout may be called without a pass
  // around it.
  const LayoutPass::Placing placing;
  const float size = p_size.value_or(Along(p_child.Size(), p_axis));
  p_child.SetInset(p_axis == Axis::Horizontal ? Edge::Left : Edge::Top, p_distance, size);
}

// --- LinearGroup

LayoutSize LinearGroup::WishOf(const Rectangle& p_child, Axis p_axis) const {
  LayoutSize wish;
  if (_sizes[static_cast<std::size_t>(Index(p_axis))]) {
    wish = LayoutSizeOf(p_child, p_axis);
  } else {
    // A child that keeps its size asks for exactly that, so it neither shrinks nor counts as
    // flexible by itself.
    const float size = Along(p_child.Size(), p_axis);
    wish = {size, size, 0};
  }
  if (!_stretches[static_cast<std::size_t>(Index(p_axis))]) return wish;
  const LayoutElement* own = p_child.Parts().wishes;
  // Only an explicit 0 opts out of stretching; the default of -1 does not.
  const bool isFixed = own && own->IsEnabled() && own->GetLayoutSize(p_axis).flexible == 0;
  if (!isFixed) wish.flexible = std::max(wish.flexible, 1.0f);
  return wish;
}

std::vector<LinearGroup::Child> LinearGroup::ChildrenAlong(Axis p_axis) const {
  std::vector<Child> children;
  children.reserve(static_cast<std::size_t>(Object().ChildCount()));
  for (Rectangle* child : Children()) children.push_back({child, WishOf(*child, p_axis)});
  return children;
}

void LinearGroup::OnTreeChange() {
  // The lists hold plain pointers to children, which must not outlive a change of the tree.
  for (auto& measured : _measured) measured.clear();
  LayoutGroup::OnTreeChange();
}

void LinearGroup::MeasureLayout(Axis p_axis) {
  LayoutSize sum{0, 0, 0};
  std::vector<Child>& children = _measured[Index(p_axis)];
  children = ChildrenAlong(p_axis);
  for (const auto& [child, wish] : children) {
    if (p_axis == _direction) {
      sum = {sum.minimum + wish.minimum, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
    } else {
      sum = {std::max(sum.minimum, wish.minimum), std::max(sum.preferred, wish.preferred),
             std::max(sum.flexible, wish.flexible)};
    }
  }
  // Padding and gaps are part of the wish: three children of 50 with spacing 10 and padding 5 at
  // both ends make 150 + 10 + 20 = 180.
  float extra = PaddingAlong(p_axis);
  if (p_axis == _direction && !children.empty()) extra += static_cast<float>(children.size() - 1) * _spacing;
  _wish[Index(p_axis)] = {sum.minimum + extra, sum.preferred + extra, sum.flexible};
}

void LinearGroup::ApplyLayout(Axis p_axis) {
  std::vector<Child> children = std::exchange(_measured[Index(p_axis)], {});
  // Also covers a call without a measure before it, or one whose list was cleared.
  if (children.empty()) children = ChildrenAlong(p_axis);
  if (p_axis == Axis::Horizontal) _measured[Index(Axis::Vertical)].clear();  // heights may follow the new widths
  if (_reversed) std::ranges::reverse(children);
  const bool sizes = _sizes[static_cast<std::size_t>(Index(p_axis))];
  const float room = RoomAlong(p_axis);

  if (p_axis != _direction) {
    const float inner = room - PaddingAlong(p_axis);
    for (const auto& [child, wish] : children) {
      // Across the direction each child is sized alone. With 180 inside the padding, a minimum of
      // 20 and a preferred size of 100, it gets 100, or 180 if flexible; a minimum of 220 wins
      // over both. The inner `max` keeps the upper bound of the clamp from falling below the lower
      // one.
      const float greatest = wish.flexible > 0 ? room : wish.preferred;
      const float size = std::clamp(inner, wish.minimum, std::max(greatest, wish.minimum));
      if (sizes) {
        Place(*child, p_axis, StartOf(p_axis, size), size);
      } else {
        Place(*child, p_axis, StartOf(p_axis, Along(child->Size(), p_axis)), {});
      }
    }
    return;
  }

  const LayoutSize& total = _wish[Index(p_axis)];
  const float surplus = room - total.preferred;
  // Room beyond the preferred total is split by flexible shares: 60 left over for a total of 3
  // gives 20 per share, so a child with 2 grows by 40.
  const float flexibleUnit = surplus > 0 && total.flexible > 0 ? surplus / total.flexible : 0;
  // With less room, all children move from minimum toward preferred by the same share. A room of
  // 200 between totals of 100 and 300 gives 0.5, so a child with 40 and 100 gets 70. Below the
  // minimum total the share is 0 and the children overflow.
  const float preferredShare =
      total.preferred > total.minimum ? Clamp01((room - total.minimum) / (total.preferred - total.minimum)) : 0;
  // Flexible children fill the room, which leaves nothing to align. Otherwise the padding is taken
  // out of the total, because StartOf subtracts it again.
  float at = flexibleUnit > 0
                 ? (p_axis == Axis::Horizontal ? _padding.left : _padding.top)
                 : StartOf(p_axis, std::min(total.preferred, std::max(room, total.minimum)) - PaddingAlong(p_axis));
  for (const auto& [child, wish] : children) {
    const float size = LerpUnclamped(wish.minimum, wish.preferred, preferredShare) + wish.flexible * flexibleUnit;
    if (sizes) {
      Place(*child, p_axis, at, size);
    } else {
      // The child keeps its size and is aligned within the slot it would have filled.
      const int place = static_cast<int>(_childAlignment);
      const float share = static_cast<float>(p_axis == Axis::Horizontal ? place % 3 : place / 3) * 0.5f;
      Place(*child, p_axis, at + (size - Along(child->Size(), p_axis)) * share, {});
    }
    at += size + _spacing;
  }
}

// --- GridGroup

int GridGroup::CellsPerLine() const {
  if (_cellsPerLine > 0) return _cellsPerLine;
  const float room = RoomAlong(Axis::Horizontal) - PaddingAlong(Axis::Horizontal);
  const float step = Along(_cellSize + _spacing, Axis::Horizontal);
  if (step <= 0) return std::numeric_limits<int>::max();
  // A row of n cells has n - 1 gaps, so one more gap is added before dividing: a room of 320 with
  // cells of 100 and spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a
  // cell that just fits.
  return std::max(1, static_cast<int>(std::floor((room + Along(_spacing, Axis::Horizontal) + 0.001f) / step)));
}

void GridGroup::MeasureLayout(Axis p_axis) {
  const auto count = static_cast<int>(Children().size());
  const auto length = [&](int p_cells) {
    const float cells = static_cast<float>(p_cells) * Along(_cellSize + _spacing, p_axis);
    return PaddingAlong(p_axis) + std::max(0.0f, cells - Along(_spacing, p_axis));
  };
  // At least 1, so that the division below also works without children; the cap by count handles
  // the unlimited result of CellsPerLine.
  const int perLine = std::max(1, std::min(CellsPerLine(), count));
  const int lines = (count + perLine - 1) / perLine;
  if (p_axis != Axis::Horizontal) {
    _wish[Index(p_axis)] = {length(lines), length(lines), -1};
  } else if (_cellsPerLine > 0) {
    _wish[Index(p_axis)] = {length(perLine), length(perLine), -1};
  } else {
    // Without a fixed count the width is still open, so the group asks for a roughly square grid,
    // 4 cells wide for 10 children, and for one cell at least.
    const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
    _wish[Index(p_axis)] = {length(std::min(count, 1)), length(square), -1};
  }
}

void GridGroup::ApplyLayout(Axis p_axis) {
  const std::vector<Rectangle*> children = Children();
  const auto count = static_cast<int>(children.size());
  const int perLine = std::max(1, std::min(CellsPerLine(), count));
  const int lines = (count + perLine - 1) / perLine;
  const int cells = p_axis == Axis::Horizontal ? perLine : lines;
  const float step = Along(_cellSize + _spacing, p_axis);
  const float start = StartOf(p_axis, static_cast<float>(cells) * step - Along(_spacing, p_axis));
  const int corner = static_cast<int>(_startCorner);
  const bool fromEnd = p_axis == Axis::Horizontal ? corner % 2 == 1 : corner / 2 == 1;
  for (int i = 0; i < count; ++i) {
    int place = p_axis == Axis::Horizontal ? i % perLine : i / perLine;
    // Counting from the far end only mirrors the cell: with 3 per row and a right corner, the
    // first child goes to column 2 and the fourth to column 2 of the next row.
    if (fromEnd) place = cells - 1 - place;
    Place(*children[static_cast<std::size_t>(i)], p_axis, start + static_cast<float>(place) * step,
          Along(_cellSize, p_axis));
  }
}

}  // namespace orlax
