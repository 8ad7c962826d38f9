#pragma once

#include "engine/maths/Color.h"
#include "engine/render/Light.h"

// What lies around any court or pitch: light and sky.
namespace orlax {

/// Its shadows reach `p_half` from the middle.
Light& AddSun(SceneObject& p_parent, Vector3 p_angles, unsigned p_color, float p_intensity, Vector2 p_half);
Sky& AddSky(SceneObject& p_parent, unsigned p_top, unsigned p_horizon, unsigned p_ground, float p_intensity);
void AddLamp(SceneObject& p_parent, Vector3 p_place, float p_intensity);

}  // namespace orlax
