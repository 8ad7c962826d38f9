#pragma once

#include "engine/maths/Vector.h"

namespace orlax {

/// A rotation. In a product the right factor turns first. No operation gives a not-a-number, whatever the input.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  static constexpr Quaternion Identity() { return {}; }
  /// Degrees; turns about z first, then x, then y.
  static Quaternion Euler(Vector3 p_degrees);
  static Quaternion Euler(float p_x, float p_y, float p_z) { return Euler({p_x, p_y, p_z}); }
  static Quaternion AngleAxis(float p_degrees, Vector3 p_axis);
  /// Turns +z to a direction, with +y as near as possible to the other one.
  static Quaternion LookRotation(Vector3 p_forward, Vector3 p_up = Vector3::Up());
  /// The shortest turn from one direction to another.
  static Quaternion FromTo(Vector3 p_from, Vector3 p_to);

  constexpr Quaternion operator*(const Quaternion& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
            w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
  }
  constexpr Vector3 operator*(Vector3 v) const {
    const Vector3 q{x, y, z};
    const Vector3 t = Cross(q, v) * 2.0f;
    return v + t * w + Cross(q, t);
  }
  /// Equal turns, whatever the sign.
  constexpr bool operator==(const Quaternion& o) const {
    const float dot = x * o.x + y * o.y + z * o.z + w * o.w;
    return dot > 0.999999f || dot < -0.999999f;
  }

  constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
  Quaternion Normalised() const;
  /// Degrees within [0, 360).
  Vector3 EulerAngles() const;
  Vector3 Forward() const { return *this * Vector3::Forward(); }
  Vector3 Up() const { return *this * Vector3::Up(); }
  Vector3 Right() const { return *this * Vector3::Right(); }
};

/// Degrees between two rotations.
float Angle(const Quaternion& p_from, const Quaternion& p_to);
/// Normalised linear blend, the short way; the share is clamped.
Quaternion Lerp(const Quaternion& p_from, const Quaternion& p_to, float p_share);
/// Blend at even speed, the short way; the share is clamped.
Quaternion Slerp(const Quaternion& p_from, const Quaternion& p_to, float p_share);

}  // namespace orlax
