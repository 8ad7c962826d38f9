#pragma once

#include <memory>

namespace orlax {

class Material;
class SceneObject;

/// Stands with people, suites and a roof around the court. The boards stand `p_halfLength` and `p_halfWidth` from the
/// court's centre.
void BuildArena(SceneObject& p_parent, const std::shared_ptr<Material>& p_crowd, float p_halfLength, float p_halfWidth);

}  // namespace orlax
