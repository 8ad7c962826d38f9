#pragma once

#include <functional>

#include "tracked_players/body/Skinning.h"

namespace orlax::athlete {

/// A surface on the same bones with far fewer triangles, for looks from afar: all that lies in one cell of a grid
/// becomes one corner. What is seen from there stays where it is: lines between colours, hems, and what lies over
/// something else. `p_inCells` tells a place in the grid.
///
///     Coarsen(shirt, [](Vector3 p) { return p / 0.03f; });  // cells of 3 cm
SkinnedSurface Coarsen(const SkinnedSurface& p_skinned, const std::function<Vector3(Vector3)>& p_inCells);

}  // namespace orlax::athlete
