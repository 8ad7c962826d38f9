/*
 * Paints the court at night as one full-size picture, whose material gets camera, target, light
 * and ball from a NightView. A ball with a radius above zero means that there are words on the
 * screen, and then an upright screen takes its shift from BallOverWords instead of from the view.
 */
#include "screens/NightCourt.h"

#include <cmath>

#include "engine/maths/Scalar.h"
#include "engine/render/Material.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

/// On an upright screen there is no room for the ball beside the words.
Vector2 BallOverWords(const NightView& p_from) {
  constexpr Vector2 place{0.08f, 0.34f};  // in halves of the screen's height, from its middle
  const Vector3 camera{p_from.camera.x, p_from.camera.y, p_from.camera.z};
  // Projects the ball onto the picture, in halves of its height, and returns the shift that brings
  // it to place. The ball has to lie in front of the camera, or scale is zero or negative.
  const Vector3 toBall = Vector3{p_from.ball.x, p_from.ball.y, p_from.ball.z} - camera;
  const Vector3 forward = (p_from.target - camera).Normalised();
  const Vector3 right = Cross(Vector3::Up(), forward).Normalised();
  const float scale = Dot(toBall, forward) * std::tan(p_from.camera.w / 2 * DegreesToRadians);
  return place - Vector2{Dot(toBall, right), Dot(toBall, Cross(forward, right))} / scale;
}

}  // namespace

SceneObject& AddNightCourt(SceneObject& p_parent, const char* p_name, const NightView& p_from) {
  Picture& ground = CreateElement<Picture>(p_name, &p_parent);
  Kit::Cover(ground);
  ground.SetTouchTarget(true);
  const auto court = Material::Create("NightCourt");
  court->SetVector("_Camera", p_from.camera);
  court->SetVector("_Target", {p_from.target.x, p_from.target.y, p_from.target.z, p_from.turn});
  const bool hasWords = p_from.ball.w > 0;
  // Only the shift depends on how the screen is held, so it alone is set in the callback.
  Kit::Arrange(ground, [court, hasWords, p_from](bool p_isUpright) {
    const Vector2 shift = hasWords && p_isUpright ? BallOverWords(p_from) : p_from.shift;
    court->SetVector("_Shift", {shift.x, shift.y, hasWords ? 0.85f : 0, hasWords ? 1.0f : 0});
  });
  court->SetVector("_Light", p_from.light);
  court->SetVector("_Ball", p_from.ball);
  ground.SetMaterial(court);
  return ground.Object();
}

}  // namespace orlax
