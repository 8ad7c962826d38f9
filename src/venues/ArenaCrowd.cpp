#include "venues/ArenaCrowd.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/CameraFollower.h"
#include "engine/render/Patches.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "venues/CrowdPictures.h"

namespace orlax {

namespace {

// Each person is a body and a head, which turns by itself. All corners lie at the person's feet. The normal's x leads
// from there to the side, the other two are the way that the back of the seat looks; they are longer than one by the
// height above the floor that is hidden from who looks from the front, on a level. The colour holds the light, how far
// the neck is up and ahead, and the corner: 0 and 1 are the lower and upper ones of a body, 2 and 3 those of a head.
// The texture's columns show both from all sides, the first from the front, then the same from above.
constexpr const char* s_source = R"(#draw blend=alpha queue=translucent cull=none
uniform sampler2D _MainTex = white;
uniform sampler2D _Outlines = white;
uniform vec4 _Body = vec4(1.0);    // width and height of its picture, in metres and in the texture
uniform vec4 _Head = vec4(1.0);
uniform vec4 _Middle = vec4(0.0);  // of a body's picture: up and ahead; of a head's, above the neck; sine of the angle
                                   // from which on people are seen from above
uniform vec4 _Sides = vec4(1.0);   // of bodies and heads; where bodies are that clap
uniform vec4 _Views = vec4(1.0);   // cosine and sine of the angles to both rows of pictures
uniform vec4 _Color = vec4(1.0);
uniform vec4 _Eyes = vec4(0.0);     // to which end of the court the quick ones look, and the slow ones: -1 to 1;
                                    // above 0, the third lets them look around as it grows
uniform vec4 _Applause = vec4(0.0); // share of people who clap, and which of two pictures the quick ones show
#vertex
out vec2 v_uv;
out vec3 v_light;
out float v_far;
void main() {
  vec3 seat = ToWorld(a_position);
  vec3 way = seat - view_camera.xyz;
  vec2 away = normalize(way.xz);
  vec2 behind = normalize(a_normal.yz);
  float chance = fract(dot(a_position.xz, vec2(7.31, 3.17)));
  bool isQuick = chance < 0.5;
  // Each person changes to the next picture at another place of the camera: a whole stand would be seen to jump.
  float early = fract(chance * 32.0) - 0.5;
  bool isHigh = -way.y > (_Middle.w + 0.15 * early) * length(way);
  vec2 tilt = isHigh ? _Views.zw : _Views.xy;
  float side = atan(away.x * behind.y - away.y * behind.x, dot(away, behind));

  bool isHead = a_color.a > 1.5;
  vec4 picture = isHead ? _Head : _Body;
  float sides = isHead ? _Sides.y : _Sides.x;
  vec2 middle = _Middle.xy;
  vec2 first = a_uv;
  if (isHead) {
    middle = a_color.gb + vec2(_Middle.z, 0.0);
    vec2 aim = vec2(9.0 * (isQuick ? _Eyes.x : _Eyes.y), 0.0) - seat.xz;
    float gaze = atan(behind.x * aim.y - behind.y * aim.x, -dot(aim, behind));
    if (_Eyes.z > 0.0) {  // one in eight looks elsewhere with each number
      float glance = floor(_Eyes.z / 8.0 + fract(chance * 64.0));
      gaze = 2.4 * fract(sin(glance * 12.9898 + chance * 78.233) * 437.5453) - 1.2;
    }
    side -= clamp(gaze, -1.2, 1.2);
  } else if (a_uv.x < 0.5 && fract(chance * 8.0) < _Applause.x) {
    first += vec2(abs(_Applause.y - (isQuick ? 0.0 : 1.0)) * 0.5, -_Sides.z);
  }
  if (!isHead) side += 0.5 * early;
  float column = mod(floor(side / 6.2831853 * sides + 0.5), sides) + (isHigh ? sides : 0.0);
  // What is clear or hidden needn't be drawn.
  vec4 outline = texture(_Outlines, first + picture.zw * vec2(column + 0.5, 0.5)) - 0.5;
  bool isUpper = mod(a_color.a, 2.0) > 0.5;
  vec2 corner = vec2(a_normal.x < 0.0 ? outline.x : outline.y, isUpper ? outline.w : outline.z);
  if (!isHead && column < 0.5) {
    float hidden = length(a_normal.yz) - 1.0 + 0.39 * way.y / length(way.xz);  // from above one sees more
    corner.y = max(corner.y, (hidden - _Middle.x) / _Body.y);
  }
  v_uv = first + picture.zw * (corner + vec2(column + 0.5, 0.5));

  // The picture stands across the way from which it was taken.
  vec3 up = vec3(away.x * tilt.y, tilt.x, away.y * tilt.y);
  float tall = u_model[1].y;  // stands that are lowered take them along
  vec2 place = corner * picture.xy;
  vec3 world = seat + vec3(-behind.x * middle.y, middle.x * tall, -behind.y * middle.y) +
               vec3(away.y, 0.0, -away.x) * place.x + up * (place.y * tall);
  // The head is in front of the body. Feet are farther away than in a picture that leans back.
  float farther = isHead ? -0.2 : isUpper ? 0.0 : 0.35 * tilt.y;
  world += normalize(world - view_camera.xyz) * farther;
  v_light = _Color.rgb * _Color.rgb * a_color.r * a_color.r * OpenLight(normalize(vec3(-behind.x, 1.2, -behind.y)));
  v_far = clamp((length(way) - 15.0) / 60.0, 0.0, 1.0);
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_uv;
in vec3 v_light;
in float v_far;
void main() {
  vec4 color = texture(_MainTex, v_uv);
  float cover = (color.a - 0.45) / max(fwidth(color.a), 0.02) + 0.5;
  if (cover <= 0.0) discard;  // leaves the place to those behind
  vec3 own = color.rgb / max(color.a, 0.1);
  // Far away the colours come closer to each other, so that nothing draws the eye from the court.
  vec3 calm = mix(own, vec3(dot(own, vec3(0.3, 0.59, 0.11))), 0.08 + 0.15 * v_far);
  calm = mix(calm, vec3(0.40, 0.43, 0.47), 0.25 * v_far);
  o_color = vec4(Dither(Shown(Linear(calm) * v_light)), min(cover, 1.0));
}
)";

constexpr std::uint32_t s_corners = 8;  // of a person

/// Puts those who are nearer to the camera behind the others in the mesh, so that they are drawn over them. A block is
/// there only while somebody in it is in the picture: the box around a stand below the camera holds most of the
/// picture, which would be drawn anew with each of its movements.
class OrderFitsCamera final : public CameraFollower {
 public:
  void OnWake() override {
    _renderer = Object().FindComponent<MeshRenderer>();
    _mesh = _renderer->mesh;
    for (std::uint32_t first = 0; first < _mesh->positions.size(); first += s_corners) _people.push_back(first);
  }

 private:
  void FollowCamera(const Camera& p_camera) override {
    const Matrix4 view = p_camera.ProjectionMatrix() * p_camera.ViewMatrix() * Object().LocalToWorld();
    if (view.m != _view.m) _renderer->SetEnabled(IsSeen(view, p_camera.PixelWidth(), p_camera.PixelHeight()));
    _view = view;
    if (!_renderer->IsEnabled()) return;
    const Vector3 eye = Object().ToLocal(p_camera.Object().Position());
    // Far away a step changes little.
    const float distance = Distance(eye, _mesh->GetBounds().centre);
    if (_isOrdered && Distance(eye, _eye) < 0.08f * distance) return;
    _isOrdered = true;
    _eye = eye;
    std::ranges::sort(_people, std::greater(),
                      [&](std::uint32_t p_first) { return (_mesh->positions[p_first] - eye).SquaredLength(); });
    std::vector<std::uint32_t>& indices = _mesh->Indices();
    indices.clear();
    for (const std::uint32_t first : _people) {
      for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7}) indices.push_back(first + corner);
    }
    _mesh->Changed();
  }

  bool IsSeen(const Matrix4& p_view, int p_width, int p_height) const {
    const auto isSeen = [&](const Bounds& p_box) {
      return Patches::Of(p_box, p_view, p_width, p_height).Touches({0, 0, p_width, p_height});
    };
    return isSeen(_mesh->GetBounds()) && std::ranges::any_of(_people, [&](std::uint32_t p_first) {
             return isSeen({_mesh->positions[p_first] + Vector3{0, 0.7f, 0}, {0.5f, 0.8f, 0.5f}});
           });
  }

  Ref<MeshRenderer> _renderer;
  std::shared_ptr<Mesh> _mesh;
  Matrix4 _view;
  std::vector<std::uint32_t> _people;  // their first corners
  Vector3 _eye;
  bool _isOrdered = false;
};

}  // namespace

std::shared_ptr<Material> ArenaCrowd::MakeMaterial() {
  using namespace CrowdPictures;
  auto material = std::make_shared<Material>(std::make_shared<Shader>("ArenaCrowd", s_source));
  material->SetTexture("_MainTex", All());
  material->SetTexture("_Outlines", Outlines());
  const auto shape = [](const Kind& p_kind) {
    return Vector4{p_kind.width, p_kind.height, p_kind.size.x, p_kind.size.y};
  };
  material->SetVector("_Body", shape(Bodies()));
  material->SetVector("_Head", shape(Heads()));
  const auto sine = [](float p_degrees) { return std::sin(p_degrees * DegreesToRadians); };
  material->SetVector("_Middle", {MiddleUp, MiddleAhead, MiddleAboveNeck, sine((LowView + HighView) / 2)});
  material->SetVector("_Sides",
                      {static_cast<float>(Bodies().sides), static_cast<float>(Heads().sides), ApplauseBelow(), 0});
  material->SetVector("_Views", {sine(90 - LowView), sine(LowView), sine(90 - HighView), sine(HighView)});
  return material;
}

ArenaCrowd::ArenaCrowd() {
  for (int person = 0; person < CrowdPictures::People; ++person) _necks.push_back(CrowdPictures::NeckOf(person));
}

void ArenaCrowd::Add(std::size_t p_block, Vector3 p_floor, Vector3 p_behind, int p_person, float p_light,
                     float p_hidden) {
  if (p_block >= _blocks.size()) _blocks.resize(p_block + 1);
  const Vector2 neck = _necks[static_cast<std::size_t>(p_person)];
  const Vector3 behind = p_behind * (1 + p_hidden);
  const auto add = [&](Vector2 p_picture, float p_bottom) {
    const auto corner = [&](float p_side, float p_up) -> MeshSketch::Corner {
      return {p_floor, {p_side, behind.x, behind.z}, {p_light, neck.x, neck.y, p_bottom + p_up}, p_picture};
    };
    _blocks[p_block].AddFace({corner(-1, 0), corner(1, 0), corner(1, 1), corner(-1, 1)});
  };
  add(CrowdPictures::BodyOf(p_person), 0);
  add(CrowdPictures::HeadOf(p_person), 2);
}

void ArenaCrowd::Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material) {
  for (MeshSketch& block : _blocks) {
    MeshRenderer& renderer = AddMesh(p_parent, "Block", block.Finish(), p_material);
    Bounds bounds = renderer.mesh->GetBounds();  // of the feet: the shader raises the rest
    bounds.Include(bounds.Max() + Vector3{1.2f, 1.5f, 1.2f});
    bounds.Include(bounds.Min() - Vector3{1.2f, 0.3f, 1.2f});
    renderer.mesh->SetBounds(bounds);
    renderer.castsShadow = false;
    renderer.order = -100;  // behind all that others show
    renderer.Object().AddComponent<OrderFitsCamera>();
  }
}

}  // namespace orlax
