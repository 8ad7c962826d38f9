#pragma once

#include <memory>
#include <vector>

namespace orlax {

class Material;
class SceneObject;

/// Stands with people, suites and a roof around the court, on dark ground. The boards stand `p_halfLength` and
/// `p_halfWidth` from the court's centre. A side gives way where it would hide what is more than `p_toLine` before its
/// boards. Where boards stand on all sides, the space behind them is closed at the height `p_shelf`, below their upper
/// edge. Gives the materials of all of it, which get darker by their `_Color`.
std::vector<std::shared_ptr<Material>> BuildArena(SceneObject& p_parent, const std::shared_ptr<Material>& p_crowd,
                                                  float p_halfLength, float p_halfWidth, float p_toLine = 5,
                                                  float p_shelf = 0);

}  // namespace orlax
