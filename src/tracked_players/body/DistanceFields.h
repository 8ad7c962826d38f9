#pragma once

#include <span>
#include <vector>

#include "engine/maths/Quaternion.h"

namespace orlax::athlete {

// Shapes as distance fields: negative inside, zero on the surface. Distances are exact or nearly so close to the
// surface, which is where they are read.

/// The nearer of two, with a soft seam that is about as wide as `p_width`.
inline float Blend(float a, float b, float p_width) {
  const float h = std::max(p_width - std::abs(a - b), 0.0f) / p_width;
  return std::min(a, b) - h * h * h * p_width * (1.0f / 6.0f);
}
/// What both have in common, with a soft edge.
inline float BlendCommon(float a, float b, float p_width) {
  return -Blend(-a, -b, p_width);
}
/// The first without the second, with a soft edge.
inline float Carve(float a, float b, float p_width) {
  return -Blend(-a, b, p_width);
}

/// One shape that goes over into the next along a line, where both have the same girth. Unlike `Blend` it adds nothing.
inline float Join(float a, float b, float p_along, float p_halfWidth) {
  return LerpUnclamped(a, b, SmoothStep(0, 1, (p_along + p_halfWidth) / (2.0f * p_halfWidth)));
}

inline float Ball(Vector3 p, Vector3 p_centre, float p_radius) {
  return Distance(p, p_centre) - p_radius;
}

inline float Ellipsoid(Vector3 p, Vector3 p_centre, Vector3 p_radii) {
  const Vector3 q = p - p_centre;
  const Vector3 a{q.x / p_radii.x, q.y / p_radii.y, q.z / p_radii.z};
  const Vector3 b{a.x / p_radii.x, a.y / p_radii.y, a.z / p_radii.z};
  const float length = a.Length();
  const float slope = b.Length();
  return slope < 1e-6f ? -std::min({p_radii.x, p_radii.y, p_radii.z}) : length * (length - 1.0f) / slope;
}

/// An ellipsoid in axes of its own.
inline float Ellipsoid(Vector3 p, Vector3 p_centre, Vector3 p_radii, const Quaternion& p_turn) {
  return Ellipsoid(p_turn.Inverse() * (p - p_centre), {}, p_radii);
}

/// A rod whose ends are balls of two sizes.
inline float Rod(Vector3 p, Vector3 a, Vector3 b, float p_radiusA, float p_radiusB) {
  const Vector3 ab = b - a;
  const float along = Clamp01(Dot(p - a, ab) / ab.SquaredLength());
  return Distance(p, a + ab * along) - LerpUnclamped(p_radiusA, p_radiusB, along);
}
inline float Rod(Vector3 p, Vector3 a, Vector3 b, float p_radius) {
  return Rod(p, a, b, p_radius, p_radius);
}

/// A box with round edges, in axes of its own.
inline float Box(Vector3 p, Vector3 p_centre, Vector3 p_halfSize, float p_rounding, const Quaternion& p_turn = {}) {
  const Vector3 q = p_turn.Inverse() * (p - p_centre);
  const Vector3 d{std::abs(q.x) - p_halfSize.x + p_rounding, std::abs(q.y) - p_halfSize.y + p_rounding,
                  std::abs(q.z) - p_halfSize.z + p_rounding};
  const Vector3 outside{std::max(d.x, 0.0f), std::max(d.y, 0.0f), std::max(d.z, 0.0f)};
  return outside.Length() + std::min(std::max({d.x, d.y, d.z}), 0.0f) - p_rounding;
}

/// A shape drawn by its cross-sections along an axis, like a limb. Each section says how far it reaches to four sides.
class Loft {
 public:
  struct Section {
    float at;  // along the axis, in metres
    float right, left, front, back;
  };

  /// `p_squareness` 2 gives ellipses, larger ones fuller corners.
  Loft(Vector3 p_start, Vector3 p_axis, Vector3 p_front, std::span<const Section> p_sections,
       float p_squareness = 2.0f);

  float operator()(Vector3 p) const;
  /// The reach at a place on the axis.
  Section At(float p_along) const;

 private:
  Vector3 _start, _axis, _front, _right;
  float _from, _to, _squareness;
  std::vector<Section> _table;  // evenly spaced, so that reading it needs no search
};

}  // namespace orlax::athlete
