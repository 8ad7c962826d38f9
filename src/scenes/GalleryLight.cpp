/*
 * Builds a scene of lit shapes on a court: a sun, a sky, two rows of spheres with rising
 * roughness, a row of capsules, a box and a curved line. BuildLightPage places it all, and Add
 * turns a mesh, a place and a colour into one object with its own material.
 */
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "scenes/GalleryPages.h"
#include "scenes/GalleryParts.h"

namespace orlax {

namespace {

// Colour and surface are set on OwnMaterial(), so that balls of different roughness do not change
// one another.
MeshRenderer& Add(const char* p_name, std::shared_ptr<Mesh> p_mesh, Vector3 p_place, const Color& p_color,
                  float p_roughness = 0.7f, float p_metallic = 0) {
  SceneObject& object = SceneObject::Create(p_name);
  object.SetLocalPosition(p_place);
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.mesh = std::move(p_mesh);
  Material& material = renderer.OwnMaterial();
  material.SetColor("_Color", p_color);
  material.SetFloat("_Roughness", p_roughness);
  material.SetFloat("_Metallic", p_metallic);
  return renderer;
}

}  // namespace

void BuildLightPage() {
  Gallery::AddCamera(nullptr, {-16, 7, -10}, {0, 0.5f, 0}, 35, 40);
  SceneObject& sun = SceneObject::Create("Sun");
  sun.SetEulerAngles({42, 35, 0});
  sun.AddComponent<Light>().color = Color::Hex(0xfff0dc);
  SceneObject::Create("Sky").AddComponent<Sky>();

  // The ground lies 0.01 below the court, since two planes at one height would flicker through
  // each other.
  Add("Ground", Shapes::Plane(40, 22), {0, -0.01f, 0}, Color::Hex(0x2f6f5f), 0.85f);
  Add("Court", Shapes::Plane(23.77f, 10.97f), {}, Color::Hex(0x2d62a8), 0.8f);
  for (const float side : {-1.0f, 1.0f}) {
    Add("Line", Shapes::Box({23.77f, 0.005f, 0.05f}), {0, 0, side * 5.485f}, Color::White());
    Add("Line", Shapes::Box({0.1f, 0.005f, 10.97f}), {side * 11.885f, 0, 0}, Color::White());
  }
  for (int i = 0; i < 7; ++i) {
    // Runs from 0 to 1 over the seven places: i = 3 gives 0.5, thus z = 0 and a roughness of 0.55.
    const float share = static_cast<float>(i) / 6;
    Add("Ball", Shapes::Sphere(0.5f, 48), {-3, 0.5f, (share - 0.5f) * 8}, Color::Hex(0xd8512d), 0.1f + share * 0.9f);
    Add("Metal", Shapes::Sphere(0.5f, 48), {0, 0.5f, (share - 0.5f) * 8}, Color::Hex(0xe8c070), 0.1f + share * 0.9f, 1);
    Add("Capsule", Shapes::Capsule(0.25f, 1.8f, 32), {3, 0.9f, (share - 0.5f) * 8}, Color::Hex(0xf2f2f2), 0.6f);
  }
  Add("Box", Shapes::Box({1, 1, 1}), {-6, 0.5f, 2}, Color::Hex(0xffffff));
  SceneObject& line = SceneObject::Create("Curve");
  auto& renderer = line.AddComponent<LineRenderer>();
  std::vector<Vector3> points;
  for (int i = 0; i <= 40; ++i) {
    const float t = static_cast<float>(i) / 40;
    // t * (1 - t) is 0 at both ends and 0.25 in the middle, so the arc climbs from 0.3 to 2.8 and
    // comes down again.
    points.push_back({-10 + 20 * t, 0.3f + 10 * t * (1 - t), -3 + 5 * t});
  }
  renderer.SetPoints(points);
  renderer.SetWidth(0.02f, 0.12f);
  renderer.SetColors({1, 1, 0.4f, 0}, {1, 1, 0.2f, 1});
}

}  // namespace orlax
