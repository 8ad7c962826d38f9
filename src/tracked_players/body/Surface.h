#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Matrix4.h"

namespace orlax::athlete {

using Field = std::function<float(Vector3)>;

/// Triangles being shaped: a part of the body before it gets bones.
struct Surface {
  std::vector<Vector3> positions;
  std::vector<Vector3> normals;
  std::vector<Color> colors;  // factors on the material's colour
  std::vector<Vector2> uvs;   // see Paint
  std::vector<std::uint32_t> indices;

  std::size_t TriangleCount() const { return indices.size() / 3; }
  void Append(const Surface& p_other);
  void Turn(const Matrix4& p_transform);
};

/// Wraps a distance field's zero surface within a box in triangles. Nothing smaller than `p_cell` metres is found;
/// where the surface is flat, triangles are joined until `p_triangles` are left. Creases come out darker.
Surface Grow(const Field& p_field, const Bounds& p_bounds, float p_cell, std::size_t p_triangles);

/// The part where the field is below zero, with a clean edge.
Surface Cut(const Surface& p_surface, const Field& p_field);
/// Cuts the surface along the field's zero line and lets `p_paint` change the vertices on the inner side, so that the
/// colours meet in a sharp line.
void PaintInside(Surface& p_surface, const Field& p_field, const std::function<void(Surface&)>& p_paint);

/// Light that reaches the creases of skin has become red on its way.
void WarmCreases(Surface& p_surface);

/// Folds all open edges inward, so that cloth looks thick and nobody sees below it.
void AddHems(Surface& p_surface, float p_depth);

/// A tube through points, for what is too thin for a field. Its cross-section is an ellipse whose height stands along
/// `p_up`.
struct Tube {
  Vector3 up = Vector3::Up();
  float halfWidth = 0.01f;
  float halfHeight = 0.01f;
  int sides = 8;
  bool closed = false;  // the last point is joined to the first one
  Vector2 uv;
};
void AddTube(Surface& p_surface, const std::vector<Vector3>& p_path, const Tube& p_tube);

/// The same on the other side of the body.
Surface Mirror(const Surface& p_surface);

}  // namespace orlax::athlete
