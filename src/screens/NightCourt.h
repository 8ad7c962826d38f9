#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// From where the court at night is seen.
struct NightView {
  Vector4 camera;     // place, and angle of view
  Vector3 target;     // what it looks at
  Vector2 shift;      // of the picture, in halves of its height
  Vector4 light;      // x, z, radius and strength of the pool
  Vector4 ball = {};  // place and radius; a screen with a ball has words beside it
  float turn = 0;     // of the head, in degrees
};

/// The whole court, as the match will be seen.
inline constexpr NightView NightFromBroadcast{{0, 9.5f, -28.5f, 29.5f}, {0, 0, -1.6f}, {0, 0}, {0, -2, 12, 0.8f}};

/// The ground of all screens outside the match: an element that covers its parent and takes all touches.
SceneObject& AddNightCourt(SceneObject& p_parent, const char* p_name, const NightView& p_from);

}  // namespace orlax
