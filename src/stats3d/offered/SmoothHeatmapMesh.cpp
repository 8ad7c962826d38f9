/*
 * Fills a grid with one round hill and, at each step, lifts the corners of the object's mesh to
 * it. OnStep turns each corner's x and z into a place in the grid, ValueAt blends the four cells
 * around it, and the normals are then built anew from the raised triangles. Only y is changed, so
 * the step can be repeated on its own result and follows changes to the public fields.
 */
#include "stats3d/offered/SmoothHeatmapMesh.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Renderer.h"

namespace orlax {

SmoothHeatmapMesh::SmoothHeatmapMesh() : heatData{17, 20, {}} {
  constexpr float peak = 9, width = 3.5f;
  for (int row = 0; row < heatData.rows; ++row) {
    for (int column = 0; column < heatData.columns; ++column) {
      // The value falls with distance from cell 9, 9: there it is 9, and 3.5 cells away it is 9 /
      // e, about 3.3, stored as 3.
      const float away = std::hypot(static_cast<float>(row - 9), static_cast<float>(column - 9)) / width;
      // The border is held at 0, so the hill meets the flat court at the edge of the grid.
      const bool isEdge = row == 0 || column == 0 || row == heatData.rows - 1 || column == heatData.columns - 1;
      heatData.cells.push_back(isEdge ? 0 : static_cast<std::uint8_t>(peak * std::exp(-away * away)));
    }
  }
}

float SmoothHeatmapMesh::ValueAt(float p_row, float p_column) const {
  // Stops at the last row but one, because row + 1 is read as well. The grid therefore needs at
  // least two rows and two columns.
  const int row = std::clamp(static_cast<int>(p_row), 0, heatData.rows - 2);
  const int column = std::clamp(static_cast<int>(p_column), 0, heatData.columns - 2);
  const auto along = [&](int p_at) {
    return Lerp(static_cast<float>(heatData.At(p_at, row)), static_cast<float>(heatData.At(p_at, row + 1)),
                p_row - static_cast<float>(row));
  };
  return Lerp(along(column), along(column + 1), p_column - static_cast<float>(column));
}

void SmoothHeatmapMesh::OnStep() {
  Mesh& mesh = GetComponent<MeshRenderer>()->OwnMesh();
  for (Vector3& place : mesh.positions) {
    // The court is centred on the object, so x = 0 falls halfway along the rows. Corners beyond
    // the court take the place at its edge.
    const float row = Clamp01(place.x / courtWidth + 0.5f) * static_cast<float>(heatData.rows);
    const float column = Clamp01(place.z / courtHeight + 0.5f) * static_cast<float>(heatData.columns);
    const float share = ValueAt(row, column) / 9;
    // This curve is flat at both ends, which rounds the foot and top of the hill. With a
    // multiplier of 0.2, value 9 gives 1.8 metres, 4.5 gives 0.9, and 3 gives about 0.47 instead
    // of 0.6.
    place.y = 9 * heightMultiplier * share * share * (3 - 2 * share);
  }
  // The sums have to start from zero at each step, or the normals of the last shape would be mixed
  // in.
  mesh.normals.assign(mesh.positions.size(), {});
  const std::vector<std::uint32_t>& corners = mesh.Indices();
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
    const Vector3 &a = mesh.positions[corners[i]], &b = mesh.positions[corners[i + 1]],
                  &c = mesh.positions[corners[i + 2]];
    // Left unnormalised so that large triangles weigh more in the normals of the corners they
    // share.
    const Vector3 side = Cross(b - a, c - a);  // as long as the triangle is large
    for (std::size_t corner = i; corner < i + 3; ++corner) {
      mesh.normals[corners[corner]] += side.y < 0 ? -side : side;  // up, whichever way round it is
    }
  }
  for (Vector3& normal : mesh.normals) normal = normal.Normalised();
  mesh.ComputeBounds();
  mesh.Changed();
}

}  // namespace orlax
