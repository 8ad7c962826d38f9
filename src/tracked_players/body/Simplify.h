#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/Vector.h"

namespace orlax::athlete {

/// Joins triangles where a surface is flat, until no more than a number of them are left. Open edges stay as they are.
void Simplify(std::vector<Vector3>& p_positions, std::vector<Vector3>& p_normals, std::vector<std::uint32_t>& p_indices,
              std::size_t p_triangles);

}  // namespace orlax::athlete
