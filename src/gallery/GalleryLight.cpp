/*
 * Builds a scene for judging light and materials: sun and sky, a marked ground, three rows of
 * spheres and a bouncing ball with a trail. One helper makes each mesh with its own material
 * values, and the ball's component works out its place from the clock alone.
 */
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"

namespace orlax {

namespace {

MeshRenderer& Add(std::shared_ptr<Mesh> p_mesh, Vector3 p_place, const Color& p_color, float p_roughness,
                  float p_metallic = 0) {
  SceneObject& object = SceneObject::Create("Thing");
  object.SetLocalPosition(p_place);
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.mesh = std::move(p_mesh);
  Material& material = renderer.OwnMaterial();
  material.SetColor("_Color", p_color);
  material.SetFloat("_Roughness", p_roughness);
  material.SetFloat("_Metallic", p_metallic);
  return renderer;
}

/// Bounces to and fro, and leaves a trail.
class Bouncer final : public Component {
 public:
  void OnStep() override {
    const double time = Time::Now() * 0.45;
    // Takes away the nearest even number and drops the sign. A time of 0.5 gives 0.5, 1 gives 1,
    // 1.5 gives 0.5 again and 2 gives 0; there and back takes 2 / 0.45, about 4.4 seconds.
    const auto way = static_cast<float>(std::abs(time - 2 * std::floor(time / 2 + 0.5)));  // 0 to 1 and back
    // The sine passes through four half waves on each crossing, so the ball touches down at 0,
    // 0.25, 0.5, 0.75 and 1 of the way.
    const float bounce = std::abs(std::sin(way * 4 * Pi));
    // Runs from -5 to 5. The 0.16 is the radius of the ball's sphere, so its underside just meets
    // the ground.
    Object().SetPosition({way * 10 - 5, 0.16f + 1.1f * bounce, -3.1f});
  }
};

}  // namespace

void BuildLightPage() {
  // A tall screen looks along the rows.
  Gallery::AddCamera(nullptr, {{0, 7.8f, -10.5f}, {0, 0.2f, -0.8f}, 31, 54},
                     {{-13, 13.5f, -0.3f}, {0.4f, 0, -0.3f}, 48});
  SceneObject& sun = SceneObject::Create("Sun");
  sun.SetEulerAngles({48, -38, 0});
  auto& light = sun.AddComponent<Light>();
  light.color = Color::Hex(0xffe9cf);
  light.shadowArea = {{0, 1, -0.5f}, {8, 2, 6}};
  auto& sky = SceneObject::Create("Sky").AddComponent<Sky>();
  sky.top = Color::Hex(0x5f8fd0);
  sky.horizon = Color::Hex(0xf0d8bd);
  sky.ground = Color::Hex(0x1d4a7c);

  // Lies slightly lower than the court, because two planes at the same height would flicker.
  Add(Shapes::Plane(120, 120), {0, -0.004f, 0}, Color::Hex(0x2f7f86), 0.9f);
  Add(Shapes::Plane(13, 7.6f), {0, 0, -0.3f}, Color::Hex(0x1c5c9e), 0.8f);
  for (const float side : {-1.0f, 1.0f}) {
    Add(Shapes::Box({13, 0.004f, 0.08f}), {0, 0, -0.3f + side * 3.8f}, Color::White(), 0.9f);
    // The length is 2 * 3.8 plus the line's width of 0.08, which closes the corners.
    Add(Shapes::Box({0.08f, 0.004f, 7.68f}), {side * 6.5f, 0, -0.3f}, Color::White(), 0.9f);
  }
  const struct {
    Color color;
    float metallic;
  } rows[] = {{Color::Hex(0xf0c878), 1}, {Color::Hex(0xf0523c), 0}, {Color::Hex(0xc8d4e4), 1}};
  constexpr int Steps = 7;
  for (int row = 0; row < 3; ++row) {
    for (int i = 0; i < Steps; ++i) {
      const float share = static_cast<float>(i) / (Steps - 1);  // from smooth to rough
      // The fourth sphere has a share of 0.5: it stands at x = 0 with a roughness of 0.08 + 0.46 =
      // 0.54. The smoothest keeps 0.08 and the last reaches 1.
      Add(Shapes::Sphere(0.6f, 64), {(share - 0.5f) * 9, 0.6f, 1.8f - 1.65f * static_cast<float>(row)}, rows[row].color,
          0.08f + share * 0.92f, rows[row].metallic);
    }
  }
  // The place is left at zero, since Bouncer sets it at each step.
  SceneObject& ball = Add(Shapes::Sphere(0.16f, 32), {}, Paint::Accent, 0.9f).Object();
  ball.AddComponent<Bouncer>();
  auto& trail = ball.AddComponent<TrailRenderer>();
  trail.lifetime = 1.6f;
  trail.startWidth = 0.2f;
  trail.gradient = Gradient(Paint::Accent.WithAlpha(0.8f), Paint::Accent.WithAlpha(0));
}

}  // namespace orlax
