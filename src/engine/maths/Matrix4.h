#pragma once

#include <array>

#include "engine/maths/Geometry.h"
#include "engine/maths/Quaternion.h"

namespace orlax {

/// Four columns, as the graphics interface wants them. Positions are columns: `matrix * point`.
struct Matrix4 {
  std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Matrix4 Placement(Vector3 p_position, const Quaternion& p_rotation, Vector3 p_scale);
  /// Left-handed, depth from -1 to 1. The field of view is vertical, in degrees.
  static Matrix4 Perspective(float p_fieldOfView, float p_aspect, float p_near, float p_far);
  static Matrix4 Orthographic(float p_left, float p_right, float p_bottom, float p_top, float p_near, float p_far);

  Matrix4 operator*(const Matrix4& p_other) const;
  Vector4 operator*(Vector4 p_vector) const;
  /// A point, with the perspective division.
  Vector3 Project(Vector3 p_point) const;
  /// A point; the last row is taken as (0, 0, 0, 1).
  Vector3 Point(Vector3 p_point) const {
    return {m[0] * p_point.x + m[4] * p_point.y + m[8] * p_point.z + m[12],
            m[1] * p_point.x + m[5] * p_point.y + m[9] * p_point.z + m[13],
            m[2] * p_point.x + m[6] * p_point.y + m[10] * p_point.z + m[14]};
  }
  Vector3 Direction(Vector3 p_direction) const {
    return {m[0] * p_direction.x + m[4] * p_direction.y + m[8] * p_direction.z,
            m[1] * p_direction.x + m[5] * p_direction.y + m[9] * p_direction.z,
            m[2] * p_direction.x + m[6] * p_direction.y + m[10] * p_direction.z};
  }
  /// The box around a box that the matrix has moved and turned.
  Bounds Box(const Bounds& p_box) const;
  /// The identity when there is none.
  Matrix4 Inverse() const;
  Vector3 Translation() const { return {m[12], m[13], m[14]}; }
  /// Negative when the matrix mirrors.
  float Determinant3() const;
};

}  // namespace orlax
