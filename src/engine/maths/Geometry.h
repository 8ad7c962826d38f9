/*
 * Small value types for a ray, a rectangle and a box, with corners and sizes calculated on demand.
 * Rect stores a corner and its full size, whereas Bounds stores its centre and half its size.
 */
#pragma once

#include "engine/maths/Vector.h"

namespace orlax {

struct Ray {
  Vector3 origin;
  Vector3 direction = Vector3::Forward();

  // Measured in lengths of the direction: if that is 2 long, At(3) lies 6 from the origin.
  constexpr Vector3 At(float p_distance) const { return origin + direction * p_distance; }
};

/// Position is the lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return {x + width, y + height}; }
  constexpr Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
  constexpr Vector2 Size() const { return {width, height}; }
  // The upper edges are outside, so rectangles side by side don't share points, and one without
  // width or height contains none.
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  constexpr bool operator==(const Rect&) const = default;
};

/// A box along the axes.
struct Bounds {
  Vector3 centre;
  Vector3 extents;  // half the size

  constexpr Vector3 Min() const { return centre - extents; }
  constexpr Vector3 Max() const { return centre + extents; }
  constexpr Vector3 Size() const { return extents * 2.0f; }
  constexpr bool operator==(const Bounds&) const = default;

  // Expects ordered corners; swapped ones give negative extents.
  static constexpr Bounds FromCorners(Vector3 p_min, Vector3 p_max) {
    return {(p_min + p_max) * 0.5f, (p_max - p_min) * 0.5f};
  }
  void Include(Vector3 p_point) {
    // Both corners are worked out before the box is overwritten. A box from 0 to 2 that includes 5
    // gets centre 2.5 and extent 2.5.
    const Vector3 low{std::min(Min().x, p_point.x), std::min(Min().y, p_point.y), std::min(Min().z, p_point.z)};
    const Vector3 high{std::max(Max().x, p_point.x), std::max(Max().y, p_point.y), std::max(Max().z, p_point.z)};
    *this = FromCorners(low, high);
  }
  void Include(const Bounds& p_other) {
    Include(p_other.Min());
    Include(p_other.Max());
  }
};

}  // namespace orlax
