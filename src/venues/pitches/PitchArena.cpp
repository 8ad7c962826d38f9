/*
 * Puts stands, sky and light around a finished pitch, with a second set of lights for the night
 * that waits switched off. `AddArena` also leaves a `PitchNight` on the pitch root, which holds
 * the night object and the materials to dim. `Show` then switches between both looks without
 * building anything anew.
 */
#include "venues/pitches/PitchArena.h"

#include "engine/render/Renderer.h"
#include "venues/Arena.h"
#include "venues/ArenaCrowd.h"
#include "venues/NightBoards.h"
#include "venues/Surroundings.h"

namespace orlax {

namespace {

void AddLamps(SceneObject& p_parent, Vector2 p_half, float p_height, float p_intensity) {
  for (const float x : {-1.0f, 1.0f}) {
    for (const float z : {-1.0f, 1.0f}) {
      // Four lamps, at half of the half length and 0.6 of the half width: for 59 by 39.5 they hang
      // at 29.5 and 23.7 from the middle.
      AddLamp(p_parent, {x * p_half.x * 0.5f, p_height, z * p_half.y * 0.6f}, p_intensity);
    }
  }
}

}  // namespace

void AddArena(PitchData& p_data, Vector2 p_half, ArenaLight p_light, float p_toLine, float p_shelf) {
  SceneObject& root = *p_data.PitchRoot;
  const auto materials = BuildArena(root, ArenaCrowd::MakeMaterial(), p_half.x, p_half.y, p_toLine, p_shelf);

  // Of two suns and skies the first counts, while it is active.
  SceneObject& night = SceneObject::Create("Night", &root);
  AddSun(night, {42, 60, 0}, 0xdfe9ff, 1.3f, p_half);
  AddSky(night, 0x0b1428, 0x171f34, 0x030610, 3);  // the sky itself is dark
  AddLamps(night, p_half, 34, 2.6f);
  AddNightBoards(night, p_half - Vector2{0.2f, 0.2f}, 0.045f * p_half.x);  // to be read from far above
  // Matches the colours noted below, which are those of full light.
  night.SetActive(false);
  if (p_light == ArenaLight::Day) {
    AddSun(root, {44, 38, 0}, 0xffecd0, 4.6f, p_half).shadowSoftness = 1.3f;
    AddSky(root, 0x5f97cd, 0xf0dfc6, 0x4a5a66, 0.8f);
  } else {
    AddSun(root, {70, 25, 0}, 0xe8f0ff, 1.5f, p_half);
    AddSky(root, 0x0d1424, 0x2c3a55, 0x1a2336, 1.7f);
    AddLamps(root, p_half, 16, 1.25f);
  }

  auto& look = root.AddComponent<PitchNight>();
  // Found by its name below the first style, so a template must have added "Surface" before it
  // calls `AddArena`.
  const auto surface = p_data.Styles.front().StyleObject->FindChild("Surface")->GetComponent<Renderer>();
  // A surface without this colour leaves `Turf` empty, and `Show` then keeps its hands off it.
  if (surface->SharedMaterial()->Has("_DarkColor")) look.Turf = surface->SharedMaterial();
  look.Lamps = night;
  for (const auto& material : materials) look.Around.emplace_back(material, material->GetColor("_Color"));
}

void PitchNight::Show(bool p_isNight) {
  if (Lamps->IsActiveSelf() == p_isNight) return;
  Lamps->SetActive(p_isNight);
  // Starts from the noted colours and not from the current ones, so switching back and forth does
  // not darken them step by step. Alpha stays as it was.
  for (const auto& [material, color] : Around) {
    material->SetColor("_Color", (color * (p_isNight ? 0.5f : 1.0f)).WithAlpha(color.a));
  }
  // Low values would vanish on bright grass.
  if (!Turf) return;
  // Day is set to fixed values too, not to what the turf had before.
  Turf->SetColor("_Color", Color::Hex(p_isNight ? 0x23705c : 0x537740));
  Turf->SetColor("_DarkColor", Color::Hex(p_isNight ? 0x1f6654 : 0x466737));
}

}  // namespace orlax
