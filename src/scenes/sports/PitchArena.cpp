/*
 * Surrounds a field with its arena, ground, sun, sky and lamps, and switches the whole between its
 * usual look and night. Both looks are built at once: the night's lights and boards hang below one
 * object that starts inactive, so the switch only toggles that object and recolours materials.
 * PitchNight holds what the switch needs: the night's object, the turf's material and the
 * surroundings with their usual colours. The pitch data must already have its root and a first
 * style with a child named Surface.
 */
#include "scenes/sports/PitchArena.h"

#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "scenes/Arena.h"
#include "scenes/ArenaCrowd.h"
#include "scenes/MeshSketch.h"
#include "scenes/NightBoards.h"

namespace orlax {

namespace {

void AddGround(SceneObject& p_parent, Vector2 p_half, std::vector<std::shared_ptr<Material>>& p_materials) {
  auto ground = Painted(0.95f);
  ground->SetColor("_Color", Color::Hex(0x101d30));
  ground->state.queue = Queue::Ground;
  // Around the field only: nothing is drawn that the surface hides.
  const float x = p_half.x, z = p_half.y, far = 60;
  // Four rectangles leave a hole of the field's size. With p_half = {10, 5} the first covers x -70
  // to 70 and z -65 to -5, the second mirrors it, and the last two fill only z -5 to 5, so the
  // corners are not covered twice.
  const std::pair<Vector2, Vector2> parts[] = {{{-x - far, -z - far}, {x + far, -z}},
                                               {{-x - far, z}, {x + far, z + far}},
                                               {{-x - far, -z}, {-x, z}},
                                               {{x, -z}, {x + far, z}}};
  for (const auto& [from, to] : parts) {
    const Vector2 size = to - from, middle = (from + to) * 0.5f;
    MeshRenderer& part = AddMesh(p_parent, "Ground", Shapes::Plane(size.x, size.y), ground);
    part.castsShadow = false;
    part.Object().SetLocalPosition({middle.x, -0.05f, middle.y});
  }
  p_materials.push_back(ground);
}

Light& AddSun(SceneObject& p_parent, Vector3 p_turn, const Color& p_color, float p_intensity, Vector2 p_half) {
  SceneObject& object = SceneObject::Create("Sun", &p_parent);
  object.SetLocalEulerAngles(p_turn);
  auto& sun = object.AddComponent<Light>();
  sun.color = p_color;
  sun.intensity = p_intensity;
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

void AddLamps(SceneObject& p_parent, Vector2 p_half, float p_height, float p_intensity) {
  for (const float x : {-1.0f, 1.0f}) {
    for (const float z : {-1.0f, 1.0f}) {
      SceneObject& object = SceneObject::Create("Lamp", &p_parent);
      object.SetLocalPosition({x * p_half.x * 0.5f, p_height, z * p_half.y * 0.6f});
      auto& lamp = object.AddComponent<Light>();
      lamp.kind = Light::Kind::Lamp;
      lamp.color = Color::Hex(0xe6eeff);
      lamp.intensity = p_intensity;
    }
  }
}

}  // namespace

void AddArena(PitchData& p_data, Vector2 p_half, ArenaLight p_light, float p_toLine) {
  SceneObject& root = *p_data.PitchRoot;
  auto materials = BuildArena(root, ArenaCrowd::MakeMaterial(), p_half.x, p_half.y, p_toLine);
  AddGround(root, p_half, materials);

  // Of two suns and skies the first counts, while it is active.
  SceneObject& night = SceneObject::Create("Night", &root);
  // Made before the root's own sun and sky, so that these are the first ones once the night is
  // active.
  AddSun(night, {42, 60, 0}, Color::Hex(0xdfe9ff), 1.3f, p_half);
  AddSky(night, 0x0b1428, 0x171f34, 0x030610, 3);  // the sky itself is dark
  AddLamps(night, p_half, 34, 2.6f);
  AddNightBoards(night, p_half - Vector2{0.2f, 0.2f}, 0.045f * p_half.x);  // to be read from far above
  night.SetActive(false);
  if (p_light == ArenaLight::Day) {
    AddSun(root, {44, 38, 0}, Color::Hex(0xffecd0), 4.6f, p_half).shadowSoftness = 1.3f;
    AddSky(root, 0x5f97cd, 0xf0dfc6, 0x4a5a66, 0.8f);
  } else {
    AddSun(root, {70, 25, 0}, Color::Hex(0xe8f0ff), 1.5f, p_half);
    AddSky(root, 0x0d1424, 0x2c3a55, 0x1a2336, 1.7f);
    AddLamps(root, p_half, 16, 1.25f);
  }

  auto& look = root.AddComponent<PitchNight>();
  const auto surface = p_data.Styles.front().StyleObject->FindChild("Surface")->GetComponent<Renderer>();
  if (surface->SharedMaterial()->Has("_DarkColor")) look.Turf = surface->SharedMaterial();
  look.Lamps = night;
  // Keeps the colours as built. Show scales these and not the current ones, so repeated switching
  // does not darken them further: 0.8 becomes 0.4 and then 0.8 again.
  for (const auto& material : materials) look.Around.emplace_back(material, material->GetColor("_Color"));
}

void PitchNight::Show(bool p_isNight) {
  // The object's active flag is the only record of the current look. It starts inactive, so a
  // first call with false changes nothing.
  if (Lamps->IsActiveSelf() == p_isNight) return;
  Lamps->SetActive(p_isNight);
  for (const auto& [material, color] : Around) {
    material->SetColor("_Color", (color * (p_isNight ? 0.5f : 1.0f)).WithAlpha(color.a));
  }
  // Low values would vanish on bright grass.
  if (!Turf) return;
  // Unlike the surroundings, the turf gets fixed colours for both looks; what its material held
  // before the first night is not restored.
  Turf->SetColor("_Color", Color::Hex(p_isNight ? 0x23705c : 0x537740));
  Turf->SetColor("_DarkColor", Color::Hex(p_isNight ? 0x1f6654 : 0x466737));
}

}  // namespace orlax
