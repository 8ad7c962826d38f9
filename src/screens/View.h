#pragma once

#include "engine/maths/Vector.h"

namespace orlax {

class Camera;

/// From where to where a camera looks.
struct View {
  Vector3 from, to;
  float height;          // in degrees
  float leastWidth = 0;  // a narrow picture sees farther up and down, so that this stays in it
};
void Look(Camera& p_camera, const View& p_view);

}  // namespace orlax
