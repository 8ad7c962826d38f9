#pragma once

#include <memory>

#include "engine/maths/Vector.h"

namespace orlax {

class Material;
class SceneObject;

/// Somebody who keeps an eye on the match from a chair. `p_floor` is below the seat's middle, `p_turn` the way that the
/// official looks: degrees from +z.
///
/// A line judge bends forward while a ball is in play.
void SeatLineJudge(SceneObject& p_parent, const std::shared_ptr<Material>& p_material, Vector3 p_floor, float p_turn);
/// The umpire moves as the tracked referee does, if there is one.
void SeatUmpire(SceneObject& p_parent, const std::shared_ptr<Material>& p_material, Vector3 p_floor, float p_turn);

}  // namespace orlax
