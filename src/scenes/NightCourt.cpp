/*
 * Draws a court at night as one picture that covers its parent: the camera, target, light and ball
 * of a NightView go to a material as vectors.
 */
#include "scenes/NightCourt.h"

#include "engine/render/Material.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

SceneObject& AddNightCourt(SceneObject& p_parent, const char* p_name, const NightView& p_from) {
  Picture& ground = CreateElement<Picture>(p_name, &p_parent);
  Kit::Cover(ground);
  ground.SetTouchTarget(true);
  const auto court = Material::Create("NightCourt");
  court->SetVector("_Camera", p_from.camera);
  court->SetVector("_Target", {p_from.target.x, p_from.target.y, p_from.target.z, p_from.turn});
  const bool hasWords = p_from.ball.w > 0;
  // May be called when p_from is gone, so it copies shift and shares the material. Upright and
  // with words, a shift of (0.5, 0) becomes (-0.05, 0.35).
  Kit::Arrange(ground, [court, hasWords, shift = p_from.shift](bool p_isUpright) {
    // The words stand beside the ball, or below it.
    const Vector2 place = hasWords && p_isUpright ? shift + Vector2{-0.55f, 0.35f} : shift;
    court->SetVector("_Shift", {place.x, place.y, hasWords ? 0.85f : 0, hasWords ? 1.0f : 0});
  });
  court->SetVector("_Light", p_from.light);
  court->SetVector("_Ball", p_from.ball);
  ground.SetMaterial(court);
  return ground.Object();
}

}  // namespace orlax
