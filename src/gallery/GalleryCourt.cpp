#include <array>

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {

namespace {

/// Shows the court from one place after the other, four seconds each, and drifts a little to the side.
class Tour final : public Component {
 public:
  void OnLateStep() override {
    static constexpr std::array<View, 6> views{{
        {{-23.9f, 9, 0}, {-1.5f, 0, 0}, 33, 30},         // as on television
        {{1, 10.5f, -20.5f}, {0, 0.6f, 0}, 42, 38},      // from the side
        {{-15.5f, 1.0f, -3.6f}, {-9, 1.3f, 0}, 32, 29},  // near a player
        {{-16, 34, 0}, {-1, 0, 0}, 40, 36},              // from above
        {{-13, 1.7f, 0.5f}, {10, 5.5f, 0}, 62, 45},      // what a player sees
        {{17, 13.5f, 16}, {-2, 0, -1}, 45, 40},          // from the stands
    }};
    const double seconds = Time::Now() / 4;
    Look(*Object().FindComponent<Camera>(), views[static_cast<std::size_t>(seconds) % views.size()]);
    const float drift = (static_cast<float>(seconds - std::floor(seconds)) - 0.5f) * 0.8f;
    Object().SetPosition(Object().Position() + Object().Right() * drift);
  }
};

}  // namespace

void BuildCourtPage() {
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.AddComponent<Camera>();
  camera.AddComponent<Tour>();

  AthleteLook yellow, blue;
  yellow.shirt = Color::Hex(0xf2cf3a);
  blue.shirt = Color::Hex(0x2f6fd0);
  blue.shorts = Color::Hex(0xf2f2ee);
  AddAthlete(yellow, nullptr, {-12.6f, 0, -1.4f}, 90, 0);
  AddAthlete(blue, nullptr, {12.9f, 0, 1.8f}, -90, 1.7f);
  SceneObject& ball = SceneObject::Create("Ball");
  ball.SetPosition({2.5f, 1.9f, 1.1f});
  auto& renderer = ball.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Sphere(0.05f, 16);
  renderer.OwnMaterial().SetColor("_Color", Color::Hex(0xe4f03c));
}

}  // namespace orlax
