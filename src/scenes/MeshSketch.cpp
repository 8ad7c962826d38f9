/*
 * Collects boxes, balls and four-cornered faces in one mesh. Each call appends its own vertices
 * and then indices that count from the first of them, so shapes can come in any order without
 * disturbing each other; Finish closes the work.
 */
#include "scenes/MeshSketch.h"

#include <cmath>

namespace orlax {

void MeshSketch::AddFace(Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d, const Color& p_color) {
  const auto first = static_cast<std::uint32_t>(_mesh->positions.size());
  // The order of the factors suits a left-handed space: for a box's face at z = -1 it gives (0, 0,
  // -1), outwards. Only three corners count, so the fourth must lie in their plane.
  const Vector3 normal = Cross(p_c - p_a, p_b - p_a).Normalised();
  for (const Vector3& corner : {p_a, p_b, p_c, p_d}) {
    _mesh->positions.push_back(corner);
    _mesh->normals.push_back(normal);
    _mesh->colors.push_back(p_color);
  }
  for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _mesh->Indices().push_back(first + corner);
}

void MeshSketch::AddBox(Vector3 p_centre, Vector3 p_size, const Color& p_color, float p_bottomShade,
                        const Quaternion& p_turn) {
  const std::size_t first = _mesh->positions.size();
  const Vector3 h = p_size * 0.5f;
  const auto at = [&](float x, float y, float z) { return p_centre + p_turn * Vector3{x * h.x, y * h.y, z * h.z}; };
  AddFace(at(-1, -1, -1), at(1, -1, -1), at(1, 1, -1), at(-1, 1, -1), p_color);
  AddFace(at(1, -1, 1), at(-1, -1, 1), at(-1, 1, 1), at(1, 1, 1), p_color);
  AddFace(at(-1, -1, 1), at(-1, -1, -1), at(-1, 1, -1), at(-1, 1, 1), p_color);
  AddFace(at(1, -1, -1), at(1, -1, 1), at(1, 1, 1), at(1, 1, -1), p_color);
  AddFace(at(-1, 1, -1), at(1, 1, -1), at(1, 1, 1), at(-1, 1, 1), p_color);
  AddFace(at(-1, -1, 1), at(1, -1, 1), at(1, -1, -1), at(-1, -1, -1), p_color);
  for (std::size_t i = first; i < _mesh->positions.size(); ++i) {
    // Tests where a corner lies after the turn, so a tilted box is shaded on the side that ends up
    // low. Starting at first leaves earlier shapes as they are.
    if (_mesh->positions[i].y >= p_centre.y) continue;
    _mesh->colors[i] = (p_color * p_bottomShade).WithAlpha(p_color.a);
  }
}

void MeshSketch::AddBall(Vector3 p_centre, Vector3 p_radii, const Color& p_color) {
  constexpr int rows = 4, columns = 6;
  const auto first = static_cast<std::uint32_t>(_mesh->positions.size());
  for (int row = 0; row <= rows; ++row) {
    const float down = static_cast<float>(row) / rows * Pi;
    for (int column = 0; column < columns; ++column) {
      const float round = static_cast<float>(column) / columns * 2 * Pi;
      const Vector3 out{std::sin(down) * std::cos(round), std::cos(down), std::sin(down) * std::sin(round)};
      _mesh->positions.push_back(p_centre + out * p_radii);
      _mesh->normals.push_back(out);
      _mesh->colors.push_back(p_color);
    }
  }
  // The last column joins the first through the modulo: counted from first, row 1 and column 5 use
  // vertices 11 and 6, with 17 and 12 below them.
  for (std::uint32_t row = 0; row < rows; ++row) {
    for (std::uint32_t column = 0; column < columns; ++column) {
      const std::uint32_t next = (column + 1) % columns;
      const std::uint32_t a = first + row * columns + column, b = first + row * columns + next;
      const std::uint32_t c = a + columns, d = b + columns;
      _mesh->Indices().insert(_mesh->Indices().end(), {a, c, b, b, c, d});
    }
  }
}

std::shared_ptr<Mesh> MeshSketch::Finish() {
  // The mesh is handed over and not copied, so a shape added later would change it and leave the
  // bounds out of date.
  _mesh->ComputeBounds();
  return _mesh;
}

}  // namespace orlax
