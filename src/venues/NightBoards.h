#pragma once

#include "engine/maths/Vector.h"

namespace orlax {

class SceneObject;

/// Boards that shine by themselves, with the names of the arena's sponsors, for the night in which statistics are
/// shown. They stand so far from the middle of the field, and nobody sees them from behind.
void AddNightBoards(SceneObject& p_parent, Vector2 p_half, float p_height);

}  // namespace orlax
