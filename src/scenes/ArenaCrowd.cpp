#include "scenes/ArenaCrowd.h"

#include <algorithm>
#include <functional>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "scenes/ArenaPictures.h"
#include "scenes/MeshSketch.h"

namespace orlax {

namespace {

// All corners lie at the person's feet. The normal's x leads from there to the side, the other two are the way that the
// back of the seat looks; the colour's alpha is 1 at the top.
constexpr const char* s_source = R"(#draw blend=alpha queue=translucent cull=none
uniform sampler2D _MainTex = white;
uniform float _Height = 1.47;
uniform vec4 _Color = vec4(1.0);
#vertex
out vec2 v_uv;
out vec3 v_light;
out float v_far;
void main() {
  vec3 feet = ToWorld(a_position);
  vec3 way = feet - view_camera.xyz;
  vec2 away = normalize(way.xz);
  // Seen from above they lie back, so that heads don't hide the rest.
  float steep = clamp(-way.y / length(way), 0.0, 1.0);
  vec3 up = normalize(vec3(away.x * steep * 0.8, 1.0, away.y * steep * 0.8));
  vec3 world = feet + vec3(away.y, 0.0, -away.x) * a_normal.x + up * (_Height * a_color.a);
  v_uv = a_uv;
  if (dot(away, a_normal.yz) < 0.0) v_uv.y -= 0.5;  // from behind
  v_light = _Color.rgb * _Color.rgb * a_color.r * a_color.r * OpenLight(normalize(vec3(-a_normal.y, 1.2, -a_normal.z)));
  v_far = clamp((length(way) - 15.0) / 60.0, 0.0, 1.0);
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_uv;
in vec3 v_light;
in float v_far;
void main() {
  vec4 color = texture(_MainTex, v_uv, 0.7);  // a little out of focus
  float cover = (color.a - 0.45) / max(fwidth(color.a), 0.02) + 0.5;
  if (cover <= 0.0) discard;  // leaves the place to those behind
  // Far away the colours come closer to each other, so that nothing draws the eye from the court.
  vec3 calm = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), 0.08 + 0.15 * v_far);
  calm = mix(calm, vec3(0.40, 0.43, 0.47), 0.25 * v_far);
  o_color = vec4(Dither(Shown(Linear(calm) * v_light)), min(cover, 1.0));
}
)";

}  // namespace

std::shared_ptr<Material> ArenaCrowd::MakeMaterial() {
  auto material = std::make_shared<Material>(std::make_shared<Shader>("ArenaCrowd", s_source));
  material->SetTexture("_MainTex", ArenaPictures::Crowd());
  return material;
}

void ArenaCrowd::Add(Vector3 p_floor, Vector3 p_behind, int p_kind, float p_light) {
  _people.push_back({p_floor, p_behind, p_kind, p_light});
}

void ArenaCrowd::Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material) {
  // Edges mix with what is behind them, so the far ones come first: as seen from behind a baseline, where most look
  // from.
  constexpr Vector3 eye{-28, 9, 0};
  std::ranges::stable_sort(_people, std::greater(),
                           [&](const Person& p_person) { return Distance(p_person.floor, eye); });
  MeshSketch sketch;
  for (const Person& person : _people) {
    constexpr float half = 0.28f;
    const Rect part = ArenaPictures::Spectator(person.kind);
    const auto corner = [&](float p_side, float p_up) -> MeshSketch::Corner {
      return {person.floor,
              {p_side * half, person.behind.x, person.behind.z},
              {person.light, person.light, person.light, p_up},
              part.Centre() + Vector2{part.width * p_side, part.height * (p_up * 2 - 1)} * 0.5f};
    };
    sketch.AddFace({corner(-1, 0), corner(1, 0), corner(1, 1), corner(-1, 1)});
  }
  auto& renderer = SceneObject::Create("Spectators", &p_parent).AddComponent<MeshRenderer>();
  renderer.mesh = sketch.Finish();
  Bounds bounds = renderer.mesh->GetBounds();  // of the feet: the shader raises the rest
  bounds.Include(bounds.Max() + Vector3{1.2f, 1.5f, 1.2f});
  bounds.Include(bounds.Min() - Vector3{1.2f, 0, 1.2f});
  renderer.mesh->SetBounds(bounds);
  renderer.SetMaterial(p_material);
  renderer.castsShadow = false;
  renderer.order = -100;  // behind all that others show
}

}  // namespace orlax
