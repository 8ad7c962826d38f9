#include "engine/render/Patches.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace orlax {

namespace {

/// Each patch goes through all things again, which costs as much as this many pixels.
constexpr long s_patchCost = 4000;
constexpr std::size_t s_most = 12;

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
  Patch patch{std::max(p_patch.left, _all.left), std::max(p_patch.bottom, _all.bottom),
              std::min(p_patch.right, _all.right), std::min(p_patch.top, _all.top)};
  if (patch.IsEmpty()) return;
  for (std::size_t i = 0; i < _patches.size();) {
    if (!_patches[i].Touches(patch) && Waste(_patches[i], patch) > s_patchCost) {
      ++i;
      continue;
    }
    patch = Around(_patches[i], patch);  // and may touch others now
    _patches.erase(_patches.begin() + static_cast<std::ptrdiff_t>(i));
    i = 0;
  }
  _patches.push_back(patch);
  if (_patches.size() <= s_most) return;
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
  Add(Of(p_box, p_viewProjection, _all.right, _all.top));
}

int Patches::Pixels() const {
  int pixels = 0;
  for (const Patch& patch : _patches) pixels += patch.Width() * patch.Height();
  return pixels;
}

Patch Patches::Of(const Bounds& p_box, const Matrix4& p_viewProjection, int p_width, int p_height) {
  if (p_box.extents == Vector3()) return {0, 0, p_width, p_height};
  std::array<Vector4, 8> corners;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Vector3 side{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
    const Vector3 corner = p_box.centre + p_box.extents * side;
    corners[i] = p_viewProjection * Vector4{corner.x, corner.y, corner.z, 1};
  }
  // Too far away, or above all that a light looks at.
  if (std::ranges::all_of(corners, [](const Vector4& p_corner) { return p_corner.z > p_corner.w; })) return {};
  constexpr float far = 1e6f;
  float left = far, bottom = far, right = -far, top = -far;
  const auto include = [&](const Vector4& p_point) {
    const float x = p_point.x / p_point.w, y = p_point.y / p_point.w;
    left = std::min(left, x);
    right = std::max(right, x);
    bottom = std::min(bottom, y);
    top = std::max(top, y);
  };
  // What lies before the near plane isn't seen: its edges end there.
  const auto depth = [](const Vector4& p_point) { return p_point.z + p_point.w; };
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const float here = depth(corners[i]);
    if (here > 0) include(corners[i]);
    for (const std::size_t axis : {1u, 2u, 4u}) {
      const Vector4& other = corners[i ^ axis];
      const float there = depth(other);
      if (here > 0 && there <= 0) include(corners[i] + (other - corners[i]) * (here / (here - there)));
    }
  }
  const auto pixel = [](float p_place, int p_size) {
    return std::clamp((p_place * 0.5f + 0.5f) * static_cast<float>(p_size), -1e6f, 1e6f);
  };
  if (left > right) return {};
  constexpr int edge = 1;  // for what rounding moves
  return {static_cast<int>(std::floor(pixel(left, p_width))) - edge,
          static_cast<int>(std::floor(pixel(bottom, p_height))) - edge,
          static_cast<int>(std::ceil(pixel(right, p_width))) + edge,
          static_cast<int>(std::ceil(pixel(top, p_height))) + edge};
}

}  // namespace orlax
