/*
 * Small vectors passed by value, with the arithmetic that the rotations and matrices are built on.
 * Operators return new vectors, and the assigning forms go through them. Comparison and
 * normalising tolerate rounding: near vectors count as equal, and very short ones normalise to
 * zero, which callers test for instead of a not-a-number. Much of it is constexpr; what needs a
 * square root is not.
 */
#pragma once

#include <cmath>

#include "engine/maths/Scalar.h"

namespace orlax {

/// Vectors are equal when they differ by less than 0.00001 in length.
struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2 operator*(float s) const { return {x * s, y * s}; }
  // Component by component, as for a scale; Dot gives the scalar product.
  constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
  // Has no check for zero; Normalised looks at the length before it divides.
  constexpr Vector2 operator/(float s) const { return {x / s, y / s}; }
  constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
  constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
  constexpr Vector2& operator*=(float s) { return *this = *this * s; }
  // Compares squares, so the limit is 0.00001 squared, and no root is needed. Such equality
  // doesn't carry over: 0 equals 0.000006 and that equals 0.000012, but 0 doesn't equal 0.000012.
  // It is therefore unfit for hashing or sorted keys.
  constexpr bool operator==(Vector2 o) const { return (*this - o).SquaredLength() < 1e-10f; }

  constexpr float SquaredLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector2 Normalised() const {
    const float length = Length();
    // The zero vector is exact here, so a caller may compare its squared length with 0.
    return length > 1e-5f ? *this / length : Vector2();
  }
};

// Axes are left-handed: x to the right, y up, z forward. The rotations measure from these
// directions.
struct Vector3 {
  float x = 0, y = 0, z = 0;

  static constexpr Vector3 One() { return {1, 1, 1}; }
  static constexpr Vector3 Up() { return {0, 1, 0}; }
  static constexpr Vector3 Right() { return {1, 0, 0}; }
  static constexpr Vector3 Forward() { return {0, 0, 1}; }

  constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vector3 operator/(float s) const { return {x / s, y / s, z / s}; }
  constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
  constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
  constexpr Vector3& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(Vector3 o) const { return (*this - o).SquaredLength() < 1e-10f; }

  constexpr float SquaredLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector3 Normalised() const {
    const float length = Length();
    // AngleAxis, LookRotation and FromTo rely on this exact zero to detect input without a
    // direction.
    return length > 1e-5f ? *this / length : Vector3();
  }
};

struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;

  constexpr Vector4 operator+(Vector4 o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
  constexpr Vector4 operator-(Vector4 o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
  constexpr Vector4 operator*(float s) const { return {x * s, y * s, z * s, w * s}; }
  // Exact, component by component, unlike the tolerant comparison of the shorter vectors.
  constexpr bool operator==(const Vector4&) const = default;
};

constexpr Vector2 operator*(float s, Vector2 v) {
  return v * s;
}
constexpr Vector3 operator*(float s, Vector3 v) {
  return v * s;
}

constexpr float Dot(Vector2 a, Vector2 b) {
  return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vector3 a, Vector3 b) {
  // Negative when the vectors point more than 90 degrees apart, 0 at a right angle. For vectors of
  // length 1 it is the cosine of the angle.
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
/// In left-handed axes: right x forward is down, and forward x right is up.
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  // Swapping the arguments turns the result round. Its length is that of both times the sine of
  // the angle between them, so parallel vectors give zero.
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector2 a, Vector2 b) {
  return (a - b).Length();
}
inline float Distance(Vector3 a, Vector3 b) {
  return (a - b).Length();
}

constexpr Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t) {
  // A share outside 0 to 1 goes on along the line: from 0 to 10, a share of 1.5 gives 15.
  return a + (b - a) * t;
}
constexpr Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t) {
  return a + (b - a) * t;
}
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) {
  // Holds the share within 0 and 1 first, so the result stays between the ends.
  return LerpUnclamped(a, b, Clamp01(t));
}
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) {
  return LerpUnclamped(a, b, Clamp01(t));
}

/// The part of a vector that runs along another one; zero when that has no length.
Vector3 Project(Vector3 p_vector, Vector3 p_onto);
/// Degrees between two vectors; 0 when one of them has no length.
float Angle(Vector3 p_from, Vector3 p_to);
/// See the form for one number.
Vector3 SmoothDamp(Vector3 p_current, Vector3 p_target, Vector3& p_speed, float p_smoothTime, float p_deltaTime);

}  // namespace orlax
