/*
 * Gives a scene its light and sky: each function makes a named child of the parent, adds a
 * component and fills it from plain numbers. The sun and the sky are returned so that a caller can
 * go on to set softness or exposure.
 */
#include "venues/Surroundings.h"

#include "engine/scene/SceneObject.h"

namespace orlax {

Light& AddSun(SceneObject& p_parent, Vector3 p_angles, unsigned p_color, float p_intensity, Vector2 p_half) {
  SceneObject& object = SceneObject::Create("Sun", &p_parent);
  object.SetLocalEulerAngles(p_angles);
  auto& sun = object.AddComponent<Light>();
  sun.color = Color::Hex(p_color);
  sun.intensity = p_intensity;
  // Middle and half size: the box reaches from 0.1 below the ground to 3.3 above it.
  sun.shadowArea = {{0, 1.6f, 0}, {p_half.x, 1.7f, p_half.y}};
  return sun;
}

Sky& AddSky(SceneObject& p_parent, unsigned p_top, unsigned p_horizon, unsigned p_ground, float p_intensity) {
  auto& sky = SceneObject::Create("Sky", &p_parent).AddComponent<Sky>();
  sky.top = Color::Hex(p_top);
  sky.horizon = Color::Hex(p_horizon);
  sky.ground = Color::Hex(p_ground);
  sky.intensity = p_intensity;
  return sky;
}

void AddLamp(SceneObject& p_parent, Vector3 p_place, float p_intensity) {
  SceneObject& object = SceneObject::Create("Lamp", &p_parent);
  object.SetLocalPosition(p_place);
  auto& lamp = object.AddComponent<Light>();
  lamp.kind = Light::Kind::Lamp;
  lamp.color = Color::Hex(0xe6eeff);
  lamp.intensity = p_intensity;
}

}  // namespace orlax
