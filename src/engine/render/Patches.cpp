/*
 * Keeps a small set of pixel rectangles that cover what must be drawn anew, and works out which
 * pixels a box in the world may touch. SetSize has to come first, since Add cuts each patch to the
 * picture and nothing is left of it while the picture has no size. Add joins a new rectangle with
 * those it overlaps or lies close to, so that the kept ones stay apart. Boxes pass through Of,
 * which projects their corners, before they are added in the same way.
 */
#include "engine/render/Patches.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace orlax {

namespace {

/// Each patch goes through all things again, which costs as much as this many pixels.
constexpr long s_patchCost = 4000;
constexpr std::size_t s_most = 24;

Patch Around(const Patch& p_a, const Patch& p_b) {
  return {std::min(p_a.left, p_b.left), std::min(p_a.bottom, p_b.bottom), std::max(p_a.right, p_b.right),
          std::max(p_a.top, p_b.top)};
}

long Area(const Patch& p_patch) {
  return long{p_patch.Width()} * p_patch.Height();
}

/// Pixels that are drawn in vain when both become one.
long Waste(const Patch& p_a, const Patch& p_b) {
  return Area(Around(p_a, p_b)) - Area(p_a) - Area(p_b);
}

}  // namespace

void Patches::SetSize(int p_width, int p_height) {
  const Patch all{0, 0, p_width, p_height};
  if (all == _all) return;
  _all = all;
  AddAll();
}

void Patches::AddAll() {
  _patches.assign(1, _all);
}

void Patches::Add(const Patch& p_patch) {
  Patch patch = p_patch.Shared(_all);
  if (patch.IsEmpty()) return;
  for (std::size_t i = 0; i < _patches.size();) {
    // Overlapping patches are joined at any cost, others only when that is cheap. Two of 10 x 10
    // in the same rows with a gap of 10 become 300 pixels, 100 of them in vain, so they are
    // joined.
    if (!_patches[i].Touches(patch) && Waste(_patches[i], patch) > s_patchCost) {
      ++i;
      continue;
    }
    patch = Around(_patches[i], patch);  // and may touch others now
    _patches.erase(_patches.begin() + static_cast<std::ptrdiff_t>(i));
    // The joined patch is larger and may reach some that were passed over, so the search starts
    // again.
    i = 0;
  }
  _patches.push_back(patch);
  if (_patches.size() <= s_most) return;
  // The newest patch is joined with the one that wastes least. The result covers that neighbour,
  // so the next Add takes it out of the list: the count falls to s_most or less and the recursion
  // ends.
  const auto nearest = std::ranges::min_element(_patches.begin(), _patches.end() - 1, {},
                                                [&](const Patch& p_other) { return Waste(p_other, patch); });
  const Patch both = Around(*nearest, patch);
  _patches.pop_back();
  Add(both);
}

void Patches::Add(const Patches& p_others) {
  for (const Patch& patch : p_others) Add(patch);
}

void Patches::Add(const Bounds& p_box, const Matrix4& p_viewProjection) {
  Add(Of(p_box, p_viewProjection, _all.right, _all.top).box);
}

int Patches::Pixels() const {
  int pixels = 0;
  // Counts no pixel twice, because Add leaves no overlap.
  for (const Patch& patch : _patches) pixels += patch.Width() * patch.Height();
  return pixels;
}

Outline Patches::Of(const Bounds& p_box, const Matrix4& p_viewProjection, int p_width, int p_height) {
  constexpr int anywhere = 1'000'000;  // more than any picture has
  if (p_box.extents == Vector3()) {
    return {{0, 0, p_width, p_height}, -anywhere, anywhere, -anywhere, anywhere};
  }
  std::array<Vector4, 8> corners;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Vector3 side{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
    const Vector3 corner = p_box.centre + p_box.extents * side;
    corners[i] = p_viewProjection * Vector4{corner.x, corner.y, corner.z, 1};
  }
  // Too far away, or above all that a light looks at.
  if (std::ranges::all_of(corners, [](const Vector4& p_corner) { return p_corner.z > p_corner.w; })) return {};

  struct Range {
    float low = 1e30f, high = -1e30f;
    void Include(float p_value) {
      low = std::min(low, p_value);
      high = std::max(high, p_value);
    }
  } across, up, sum, difference;
  const auto include = [&](const Vector4& p_point) {
    const float x = (p_point.x / p_point.w * 0.5f + 0.5f) * static_cast<float>(p_width);
    const float y = (p_point.y / p_point.w * 0.5f + 0.5f) * static_cast<float>(p_height);
    across.Include(x);
    up.Include(y);
    sum.Include(x + y);
    difference.Include(x - y);
  };
  // What lies before the near plane isn't seen: its edges end there.
  const auto depth = [](const Vector4& p_point) { return p_point.z + p_point.w; };
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const float here = depth(corners[i]);
    if (here > 0) include(corners[i]);
    for (const std::size_t axis : {1u, 2u, 4u}) {
      const Vector4& other = corners[i ^ axis];
      const float there = depth(other);
      // Each crossing is found once, from the end that is seen. With depths of 1 here and -3
      // there, the edge is cut after 1 / (1 + 3), a quarter of its length. Dividing by w beyond
      // the plane could throw the point to the wrong side.
      if (here > 0 && there <= 0) include(corners[i] + (other - corners[i]) * (here / (here - there)));
    }
  }
  // Nothing was included, so the whole box lies before the near plane.
  if (across.low > across.high) return {};
  constexpr int edge = 1;  // for what rounding moves
  const auto pixel = [](float p_value) {
    // Clamped first, since turning a float beyond the range of int into one is undefined.
    return static_cast<int>(std::clamp(p_value, -1.0f * anywhere, 1.0f * anywhere));
  };
  const auto first = [&](float p_value) { return pixel(std::floor(p_value)) - edge; };
  const auto end = [&](float p_value) { return pixel(std::ceil(p_value)) + edge; };
  // From 10.3 to 20.2 across gives left 9 and right 22. The box may reach beyond the picture; Add
  // cuts it.
  return {{first(across.low), first(up.low), end(across.high), end(up.high)},
          first(sum.low) - edge,
          end(sum.high) + edge,
          first(difference.low) - edge,
          end(difference.high) + edge};
}

}  // namespace orlax
