/*
 * Draws seated spectators as flat pictures that the shader turns to the camera. `Add` collects
 * people, and `Finish` builds one mesh of them for each of seven places to look from, with the
 * farthest person first, because blended edges need what is behind them drawn before.
 * `OrderFitsCamera` then picks the mesh for the current camera in each late step. The shader and
 * `Finish` must agree on what the corners' normals, colours and texture places hold, and
 * `MakeMaterial` gives the shader the measures of the pictures.
 */
#include "scenes/ArenaCrowd.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "scenes/CrowdPictures.h"
#include "scenes/MeshSketch.h"

namespace orlax {

namespace {

// All corners lie at the person's feet. The normal's x leads from there to the side, the other two are the way that the
// back of the seat looks. The colour holds the light, how far the neck is up and ahead, and 1 at the top. The texture's
// columns show a person from eight sides, the first from the front, then the same from above. Heads turn without
// further pictures: what is above the neck comes from the column that shows it from the right side.
constexpr const char* s_source = R"(#draw blend=alpha queue=translucent cull=none
uniform sampler2D _MainTex = white;
uniform vec4 _Picture = vec4(1.0);  // width and height, how far its middle is up and ahead
uniform vec4 _Metre = vec4(1.0);    // how long it is in the texture
uniform vec4 _Views = vec4(1.0);    // width of a column, how many there are, sine of the angle to change at
uniform vec4 _Low = vec4(1.0);      // cosine and sine of the views' angles
uniform vec4 _Color = vec4(1.0);
uniform vec4 _Eyes = vec4(0.0);     // to which end of the court the quick ones look, and the slow ones: -1 to 1;
                                    // above 0, the third lets them look around as it grows
uniform vec4 _Applause = vec4(0.0); // share of people who clap, and which of two pictures the quick ones show
#vertex
// In the picture from that side, from its middle.
vec2 PlaceOfNeck(float side, vec2 tilt) {
  vec2 neck = a_color.gb - _Picture.zw;
  return vec2(neck.y * sin(side), neck.x * tilt.x - neck.y * cos(side) * tilt.y);
}
out vec4 v_uv;  // of the body, and of the head
out float v_top;  // of the person's pictures
out float v_aboveNeck;
out vec3 v_light;
out float v_far;
void main() {
  vec3 seat = ToWorld(a_position);
  vec3 way = seat - view_camera.xyz;
  vec2 away = normalize(way.xz);
  vec2 behind = normalize(a_normal.yz);
  bool isHigh = -way.y > _Views.z * length(way);
  vec2 tilt = isHigh ? _Low.zw : _Low.xy;
  float step = 6.2831853 / _Views.y;
  float side = atan(away.x * behind.y - away.y * behind.x, dot(away, behind));
  float column = floor(side / step + 0.5);

  float chance = fract(dot(a_position.xz, vec2(7.31, 3.17)));
  bool isQuick = chance < 0.5;
  bool claps = a_uv.x < 0.5 && fract(chance * 8.0) < _Applause.x;
  vec2 aim = vec2(9.0 * (isQuick ? _Eyes.x : _Eyes.y), 0.0) - seat.xz;
  float gaze = atan(behind.x * aim.y - behind.y * aim.x, -dot(aim, behind));
  if (_Eyes.z > 0.0) {  // one in eight looks elsewhere with each number
    float glance = floor(_Eyes.z / 8.0 + fract(chance * 64.0));
    gaze = 2.4 * fract(sin(glance * 12.9898 + chance * 78.233) * 437.5453) - 1.2;
  }
  float headColumn = claps ? column : floor((side - clamp(gaze, -1.2, 1.2)) / step + 0.5);
  vec2 neck = PlaceOfNeck(column * step, tilt);
  // The picture stands across the way from which it was taken.
  vec3 up = vec3(away.x * tilt.y, tilt.x, away.y * tilt.y);
  float tall = u_model[1].y;  // stands that are lowered take them along
  vec3 middle = seat + vec3(-behind.x * _Picture.w, _Picture.z * tall, -behind.y * _Picture.w);
  vec2 place = vec2(a_normal.x, a_color.a - 0.5) * _Picture.xy;
  vec3 world = middle + vec3(away.y, 0.0, -away.x) * place.x + up * (place.y * tall);
  vec2 first = a_uv + vec2(isHigh ? _Views.x * _Views.y : 0.0, 0.0);
  if (claps) first += vec2(abs(_Applause.y - (isQuick ? 0.0 : 1.0)) * 0.5, -0.5);
  v_uv = first.xyxy + vec4(mod(column, _Views.y) * _Views.x, 0.0, mod(headColumn, _Views.y) * _Views.x, 0.0);
  v_uv.zw += (PlaceOfNeck(headColumn * step, tilt) - neck) * _Metre.xy;
  v_top = first.y + (1.0 - a_color.a) * _Picture.y * _Metre.y;
  v_aboveNeck = place.y - neck.y;
  v_light = _Color.rgb * _Color.rgb * a_color.r * a_color.r * OpenLight(normalize(vec3(-a_normal.y, 1.2, -a_normal.z)));
  v_far = clamp((length(way) - 15.0) / 60.0, 0.0, 1.0);
  gl_Position = ToScreen(world);
}
#fragment
in vec4 v_uv;
in float v_top;
in float v_aboveNeck;
in vec3 v_light;
in float v_far;
void main() {
  vec2 uv = v_aboveNeck > 0.0 ? vec2(v_uv.z, min(v_uv.w, v_top)) : v_uv.xy;
  vec4 color = textureGrad(_MainTex, uv, dFdx(v_uv.xy), dFdy(v_uv.xy));
  float cover = (color.a - 0.45) / max(fwidth(color.a), 0.02) + 0.5;
  if (cover <= 0.0) discard;  // leaves the place to those behind
  // Far away the colours come closer to each other, so that nothing draws the eye from the court.
  vec3 calm = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), 0.08 + 0.15 * v_far);
  calm = mix(calm, vec3(0.40, 0.43, 0.47), 0.25 * v_far);
  o_color = vec4(Dither(Shown(Linear(calm) * v_light)), min(cover, 1.0));
}
)";

/// Of each picture, so that none shows a line of its neighbours.
constexpr float s_shown = 0.98f;

/// Shows the one of several meshes whose order fits the place that the camera looks from.
class OrderFitsCamera final : public Component {
 public:
  // Needs at least one order, and each place must be in the same local space as the meshes.
  explicit OrderFitsCamera(std::vector<std::pair<Vector3, std::shared_ptr<Mesh>>> p_orders)
      : _orders(std::move(p_orders)) {}

  // Compares directions from the crowd's middle, not distances. With the middle at (0, 0, 20) and
  // the camera at (0, 30, 0), the place (0, 60, 0) is about 15 degrees off and (0, 14, -28) about
  // 40, so the mesh made for the high place is shown.
  void OnLateStep() override {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    // Any of the meshes would do here: they hold the same people and differ only in their order.
    const Vector3 middle = _orders.front().second->GetBounds().centre;
    // The camera's place is brought into the crowd's own space, since the people were sorted
    // there.
    const Vector3 way = Object().ToLocal(camera->Object().Position()) - middle;
    const auto fit = [&](const auto& p_order) { return Angle(p_order.first - middle, way); };
    const auto best = std::ranges::min_element(_orders, {}, fit);
    auto& renderer = *Object().FindComponent<MeshRenderer>();
    if (renderer.mesh != best->second) renderer.mesh = best->second;
  }

 private:
  std::vector<std::pair<Vector3, std::shared_ptr<Mesh>>> _orders;
};

}  // namespace

// `_Eyes` and `_Applause` keep the shader's defaults here. With a share of 0 nobody claps.
std::shared_ptr<Material> ArenaCrowd::MakeMaterial() {
  using namespace CrowdPictures;
  auto material = std::make_shared<Material>(std::make_shared<Shader>("ArenaCrowd", s_source));
  material->SetTexture("_MainTex", All());
  material->SetVector("_Picture", {Width, Height, MiddleUp, MiddleAhead});
  const auto sine = [](float p_degrees) { return std::sin(p_degrees * DegreesToRadians); };
  const Vector2 size = CrowdPictures::Size();
  // Texture length for one unit of the picture's size. The shader uses it to move the head's part
  // of the picture when the head looks another way than the body.
  material->SetVector("_Metre", {size.x * s_shown / Width, size.y * s_shown / Height, 0, 0});
  // The third number is the sine of the angle halfway between the low and the high view. The
  // shader takes the pictures from above once the camera looks down more steeply than that.
  material->SetVector("_Views", {size.x, Sides, sine((LowView + HighView) / 2), 0});
  // The sine of 90 degrees less an angle is the angle's cosine, so this holds cosine and sine of
  // the low view, then of the high one.
  material->SetVector("_Low", {sine(90 - LowView), sine(LowView), sine(90 - HighView), sine(HighView)});
  return material;
}

// `p_person` must be from 0 to below `CrowdPictures::People`, because `Finish` uses it as an
// index. People added after `Finish` are in none of its meshes.
void ArenaCrowd::Add(Vector3 p_floor, Vector3 p_behind, int p_person, float p_light) {
  _people.push_back({p_floor, p_behind, p_person, p_light});
}

void ArenaCrowd::Finish(SceneObject& p_parent, const std::shared_ptr<Material>& p_material) {
  std::vector<Vector2> necks;
  for (int person = 0; person < CrowdPictures::People; ++person) necks.push_back(CrowdPictures::NeckOf(person));
  const auto meshFrom = [&](Vector3 p_eye) {
    // Sorts the collected people in place, so each order starts from the one before. People at
    // equal distance keep their places among themselves.
    std::ranges::stable_sort(_people, std::greater(),
                             [&](const Person& p_person) { return Distance(p_person.floor, p_eye); });
    MeshSketch sketch;
    const Vector2 size = CrowdPictures::Size();
    for (const Person& person : _people) {
      const Vector2 low = CrowdPictures::CornerOf(person.picture);
      const Vector2 neck = necks[static_cast<std::size_t>(person.picture)];
      // `p_side` is -1 or 1 and `p_up` 0 or 1. All four corners share the person's place, and the
      // shader spreads them by the halves in the normal and the colour. In the texture they lie at
      // 0.01 and 0.99 of the picture, which leaves a hundredth free at each edge.
      const auto corner = [&](float p_side, float p_up) -> MeshSketch::Corner {
        return {person.floor,
                {p_side * 0.5f, person.behind.x, person.behind.z},
                {person.light, neck.x, neck.y, p_up},
                low + size * (Vector2{p_side, p_up * 2 - 1} * (s_shown / 2) + Vector2{0.5f, 0.5f})};
      };
      sketch.AddFace({corner(-1, 0), corner(1, 0), corner(1, 1), corner(-1, 1)});
    }
    std::shared_ptr<Mesh> mesh = sketch.Finish();
    Bounds bounds = mesh->GetBounds();  // of the feet: the shader raises the rest
    // The margins hold the pictures in whichever way they turn. They also raise the middle that
    // `OrderFitsCamera` measures from: feet between the heights 0 and 4 give bounds from -0.3 to
    // 5.5, with the middle at 2.6.
    bounds.Include(bounds.Max() + Vector3{1.2f, 1.5f, 1.2f});
    bounds.Include(bounds.Min() - Vector3{1.2f, 0.3f, 1.2f});
    mesh->SetBounds(bounds);
    return mesh;
  };
  std::vector<std::pair<Vector3, std::shared_ptr<Mesh>>> orders;
  // Each place costs a whole further mesh of the crowd. They are the four sides, one high above
  // the centre, and two low ones near it.
  for (const Vector3 eye :
       {Vector3{-28, 9, 0}, {28, 9, 0}, {0, 14, -28}, {0, 14, 28}, {0, 60, 0}, {-11, 2, 0}, {11, 2, 0}}) {
    orders.emplace_back(eye, meshFrom(eye));
  }
  auto& renderer = SceneObject::Create("Spectators", &p_parent).AddComponent<MeshRenderer>();
  // Shown until the first late step that finds a camera. It has to be set before `orders` is moved
  // away below.
  renderer.mesh = orders.front().second;
  renderer.SetMaterial(p_material);
  renderer.castsShadow = false;
  renderer.order = -100;  // behind all that others show
  renderer.Object().AddComponent<OrderFitsCamera>(std::move(orders));
}

}  // namespace orlax
