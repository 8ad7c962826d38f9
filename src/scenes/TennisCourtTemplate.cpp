/*
 * Builds a tennis court with net, furniture, boards, stands, spectators and light as a tree of
 * scene objects, and offers it as the template for tennis at home. The template is given the build
 * function rather than a finished tree. The build makes the roots first, because surface, net and
 * arena hang below them, and records them in the pitch data it returns. Boxes and balls are
 * gathered in sketches and finished as a few large meshes instead of one object apiece. The last
 * part ties named animator states to the fields that refer to them.
 */
#include "scenes/TennisCourtTemplate.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "court/TennisPitch.h"
#include "engine/animation/Tween.h"
#include "engine/render/Light.h"
#include "scenes/MeshSketch.h"

namespace orlax {

namespace {

constexpr float s_length = 23.77f, s_width = 10.97f;
constexpr float s_wallX = 19.2f, s_wallZ = 10.4f;  // from the centre to the boards around the court

MeshRenderer& AddMesh(SceneObject& p_parent, const char* p_name, std::shared_ptr<Mesh> p_mesh,
                      std::shared_ptr<Material> p_material) {
  auto& renderer = SceneObject::Create(p_name, &p_parent).AddComponent<MeshRenderer>();
  renderer.mesh = std::move(p_mesh);
  renderer.SetMaterial(std::move(p_material));
  return renderer;
}

std::shared_ptr<Material> Painted(float p_roughness) {
  auto material = Material::Create("Lit");
  material->SetFloat("_Roughness", p_roughness);
  return material;
}

// --- The net

constexpr float s_netHalf = 6.40f;  // from the centre to a post

// Rises from 0.914 in the middle to 1.07 at a post, a little steeper toward the post because the
// share also scales itself. At z = 3.2 the share is 0.5, which becomes 0.5 * 0.9 = 0.45 and gives
// about 0.984. At a post the factor is 0.8 + 0.2 = 1, so the end value is met.
float NetHeight(float p_z) {
  const float share = std::abs(p_z) / s_netHalf;
  return LerpUnclamped(0.914f, 1.07f, share * (0.8f + 0.2f * share));
}

void AddNet(SceneObject& p_parent) {
  auto cords = std::make_shared<Mesh>();
  MeshSketch solid;
  const Color white = Color::Hex(0xf4f5f3);
  constexpr int parts = 32;
  for (int i = 0; i <= parts; ++i) {
    const float z = (static_cast<float>(i) / parts * 2 - 1) * (s_netHalf - 0.05f);
    const float top = NetHeight(z);
    for (const float y : {0.02f, top}) {
      cords->positions.push_back({0, y, z});
      // Texture coordinates are plain metres, so the cords keep their spacing although the panels
      // differ in height.
      cords->uvs.push_back({z, y});
    }
    const auto last = static_cast<std::uint32_t>(cords->positions.size());
    if (i == 0) continue;
    // Bottom and top of the column before are last - 4 and last - 3, those of this one last - 2
    // and last - 1. For i = 1 the triangles are 0, 1, 2 and 2, 1, 3.
    cords->Indices().insert(cords->Indices().end(), {last - 4, last - 3, last - 2, last - 2, last - 3, last - 1});
    const float before = (static_cast<float>(i - 1) / parts * 2 - 1) * (s_netHalf - 0.05f);
    const float slope = std::atan2(top - NetHeight(before), z - before) * RadiansToDegrees;
    // The box lies from about 0.06 below the net's edge to just above it. It is one percent longer
    // than its panel, so neighbours that tilt differently overlap instead of leaving a slit.
    solid.AddBox({0, (top + NetHeight(before)) / 2 - 0.03f, (z + before) / 2}, {0.03f, 0.062f, (z - before) * 1.01f},
                 white, 0.9f, Quaternion::Euler(-slope, 0, 0));
  }
  solid.AddBox({0, 0.45f, 0}, {0.02f, 0.9f, 0.05f}, white, 0.8f);
  cords->ComputeBounds();
  AddMesh(p_parent, "Net", cords, Material::Create("TennisNet")).castsShadow = false;
  AddMesh(p_parent, "Band", solid.Finish(), Painted(0.9f));
  auto metal = Painted(0.35f);
  metal->SetColor("_Color", Color::Hex(0x2b3a35));
  for (const float side : {-1.0f, 1.0f}) {
    AddMesh(p_parent, "Post", Shapes::Cylinder(0.045f, 1.09f, 24), metal)
        .Object()
        .SetLocalPosition({0, 0.545f, side * s_netHalf});
  }
}

// --- Around the court

void AddFurniture(MeshSketch& p_sketch) {
  const Color green = Color::Hex(0x1f4f45), wood = Color::Hex(0xd9dcd8), dark = Color::Hex(0x20262b);
  // The umpire's chair stands beside the net.
  const float z = s_netHalf + 1.25f;
  for (const float x : {-0.35f, 0.35f}) {
    for (const float deep : {-0.32f, 0.32f}) {
      p_sketch.AddBox({x, 0.95f, z + deep}, {0.05f, 1.9f, 0.05f}, green, 0.6f);
    }
  }
  p_sketch.AddBox({0, 1.9f, z}, {0.85f, 0.06f, 0.8f}, green);
  p_sketch.AddBox({0, 2.3f, z + 0.34f}, {0.75f, 0.75f, 0.06f}, green);
  p_sketch.AddBox({0, 2.0f, z}, {0.55f, 0.12f, 0.5f}, dark);
  for (int step = 1; step < 6; ++step) {
    p_sketch.AddBox({0, 0.33f * static_cast<float>(step), z - 0.4f}, {0.6f, 0.04f, 0.08f}, green);
  }
  // The players' benches, with a parasol's stand and a box of towels.
  for (const float side : {-1.0f, 1.0f}) {
    const float x = side * 2.6f;
    p_sketch.AddBox({x, 0.45f, z + 0.35f}, {1.7f, 0.06f, 0.5f}, wood);
    p_sketch.AddBox({x, 0.80f, z + 0.62f}, {1.7f, 0.45f, 0.05f}, wood, 0.85f);
    p_sketch.AddBox({x - 0.75f, 0.22f, z + 0.35f}, {0.06f, 0.44f, 0.45f}, dark);
    p_sketch.AddBox({x + 0.75f, 0.22f, z + 0.35f}, {0.06f, 0.44f, 0.45f}, dark);
    p_sketch.AddBox({x + side * 1.35f, 0.3f, z + 0.4f}, {0.5f, 0.6f, 0.5f}, Color::Hex(0x2f6aa3), 0.8f);
  }
}

void AddBoards(MeshSketch& p_sketch) {
  const Color board = Color::Hex(0x16324d), edge = Color::Hex(0xe9c95a);
  const auto wall = [&](Vector3 p_centre, Vector3 p_size) {
    p_sketch.AddBox(p_centre, p_size, board, 0.55f);
    p_sketch.AddBox(p_centre + Vector3{0, p_size.y / 2 + 0.02f, 0}, {p_size.x + 0.02f, 0.04f, p_size.z + 0.02f}, edge);
  };
  constexpr float high = 1.05f;
  for (const float side : {-1.0f, 1.0f}) {
    // The boards at the ends are 0.7 higher than those along the sides. Their centre rises by half
    // of that, 0.35, so they still stand on the ground and reach 1.75.
    wall({side * s_wallX, high / 2 + 0.35f, 0}, {0.15f, high + 0.7f, s_wallZ * 2});
    wall({0, high / 2, side * s_wallZ}, {s_wallX * 2, high, 0.15f});
  }
}

/// Rows of seats that rise behind the boards, with people in most of them.
void AddStand(MeshSketch& p_stand, MeshSketch& p_people, Vector3 p_start, Vector3 p_along, Vector3 p_back,
              float p_length, int p_rows, std::mt19937& p_random) {
  // p_start is the middle of the front edge. p_along and p_back must be unit vectors along x or z,
  // since the box sizes are made from their absolute parts.
  constexpr float depth = 0.85f, rise = 0.46f, base = 1.5f, seat = 0.56f;
  std::uniform_real_distribution<float> chance(0, 1);
  static constexpr unsigned clothes[] = {0xe8e6df, 0xf3f3f1, 0xd8d2c4, 0x8aa3b8, 0x35506e, 0xb9503f, 0x2d2f36,
                                         0xc9b37a, 0x7c8b74, 0xe2a49a, 0x4b5a68, 0xffffff, 0x9fb6c9, 0x6a3b46};
  static constexpr unsigned skins[] = {0xe3b596, 0xc98e68, 0x9a6a4a, 0xedc7a8, 0x6f4a34};
  const auto sized = [&](float p_alongSize, float p_height, float p_backSize) {
    // The absolute values let one formula serve all four directions: with p_along = z and p_back =
    // -x, a row of 19.8 by 0.85 becomes 0.85 in x and 19.8 in z.
    return Vector3{std::abs(p_along.x) * p_alongSize + std::abs(p_back.x) * p_backSize, p_height,
                   std::abs(p_along.z) * p_alongSize + std::abs(p_back.z) * p_backSize};
  };
  // Rounded down: 37.4 metres hold 66 seats, and the 0.44 left over stays empty at the far end of
  // the row.
  const int seats = static_cast<int>(p_length / seat);
  for (int row = 0; row < p_rows; ++row) {
    const float height = base + rise * static_cast<float>(row);
    const float back = depth * (static_cast<float>(row) + 0.5f);
    // Light fades toward the roof.
    const float light = LerpUnclamped(0.95f, 0.35f, static_cast<float>(row) / static_cast<float>(p_rows));
    const Color concrete = Color::Hex(0x6f7a84) * light;
    // The step is a block from the ground up to the row's floor, so no gap opens below it. Alpha
    // is set back to 1 after the dimming.
    p_stand.AddBox(p_start + p_back * back + Vector3{0, height / 2, 0}, sized(p_length, height, depth),
                   concrete.WithAlpha(1), 0.3f);
    const Color shell = (Color::Hex(0x27557d) * light).WithAlpha(1);
    p_stand.AddBox(p_start + p_back * (back + 0.2f) + Vector3{0, height + 0.28f, 0}, sized(p_length, 0.46f, 0.06f),
                   shell, 0.7f);
    for (int i = 0; i < seats; ++i) {
      const float along = (static_cast<float>(i) + 0.5f) * seat - p_length / 2;
      // Two places in 22 stay free, the same in each row, so that the gaps line up into stairs:
      // seats 11 and 12, then 33 and 34.
      const bool stairs = i % 22 == 11 || i % 22 == 12;
      // Stairs draw no random number, an empty seat draws one. The four stands share the
      // generator, so one draw more or fewer here changes the spectators after it.
      if (stairs || chance(p_random) < 0.14f) continue;
      const float lean = (chance(p_random) - 0.5f) * 0.1f;
      const float tall = 0.92f + 0.16f * chance(p_random);
      const Vector3 place = p_start + p_along * (along + lean) + p_back * (back - 0.02f) + Vector3{0, height, 0};
      const Color top = (Color::Hex(clothes[p_random() % std::size(clothes)]) * light).WithAlpha(1);
      const Color skin = (Color::Hex(skins[p_random() % std::size(skins)]) * light).WithAlpha(1);
      p_people.AddBall(place + Vector3{0, 0.34f * tall, 0}, {0.21f, 0.36f * tall, 0.21f}, top);
      p_people.AddBall(place + Vector3{0, 0.80f * tall, 0} - p_back * 0.04f, {0.1f, 0.13f, 0.1f}, skin);
    }
  }
}

void AddArena(SceneObject& p_parent) {
  MeshSketch boards, stand, people;
  AddBoards(boards);
  AddFurniture(boards);
  // The fixed seed seats the same crowd whenever the court is built.
  std::mt19937 random(7);
  constexpr int rows = 15;
  const Vector3 x = Vector3::Right(), z = Vector3::Forward();
  for (const float side : {-1.0f, 1.0f}) {
    // Multiplying the axis by the side turns p_back outward, so the rows climb away from the court
    // on both sides.
    AddStand(stand, people, {0, 0, side * (s_wallZ + 0.5f)}, x, z * side, s_wallX * 2 - 1, rows, random);
    AddStand(stand, people, {side * (s_wallX + 0.6f), 0, 0}, z, x * side, s_wallZ * 2 - 1, rows, random);
  }
  AddMesh(p_parent, "Boards", boards.Finish(), Painted(0.6f));
  AddMesh(p_parent, "Stands", stand.Finish(), Painted(0.95f)).castsShadow = false;
  AddMesh(p_parent, "Spectators", people.Finish(), Painted(0.95f)).castsShadow = false;

  auto ground = Painted(0.95f);
  ground->SetColor("_Color", Color::Hex(0x3a4650));
  // Slightly below zero, so that it does not fight with the court's surface for the same depth.
  AddMesh(p_parent, "Ground", Shapes::Plane(160, 160), ground).Object().SetLocalPosition({0, -0.05f, 0});
}

void AddLight(SceneObject& p_parent) {
  SceneObject& sunObject = SceneObject::Create("Sun", &p_parent);
  sunObject.SetLocalEulerAngles({38, 152, 0});
  auto& sun = sunObject.AddComponent<Light>();
  sun.color = Color::Hex(0xffe6c4);
  sun.intensity = 3.6f;
  sun.shadowArea = {{0, 1.6f, 0}, {19, 1.7f, 10.5f}};
  auto& sky = SceneObject::Create("Sky", &p_parent).AddComponent<Sky>();
  sky.top = Color::Hex(0x5d8fc9);
  sky.horizon = Color::Hex(0xe9dccb);
  sky.ground = Color::Hex(0x3d4d5c);
  sky.intensity = 0.75f;
}

PitchData& BuildTennisCourt(SceneObject& p_root) {
  auto& data = p_root.AddComponent<TennisPitchData>();
  const auto child = [&](const char* p_name, SceneObject* p_parent = nullptr) {
    return Ref<SceneObject>(SceneObject::Create(p_name, p_parent ? p_parent : &p_root));
  };
  data.PitchRoot = child("Pitch");
  data.VisualisationsRoot = child("Visualisations");
  data.TrackingRoot = child("Tracking");
  data.ReplayPointTrackingRoot = child("ReplayPointTracking");
  data.StylesRoot = child("Styles", data.PitchRoot.Get());
  data.ObjectsRoot = child("Objects", data.PitchRoot.Get());
  data.SponsorPointByPointRoot = child("SponsorPointByPoint", data.PitchRoot.Get());
  data.Sponsor3DStatsRoot = child("Sponsor3DStats", data.PitchRoot.Get());
  data.fieldSize = {s_length, s_width};

  const Ref<SceneObject> style = child("Default", data.StylesRoot.Get());
  data.Styles.push_back({Style::Default, style, {}});
  data.PitchMeshFilter = Shapes::Plane(1, 1);
  data.PitchMaterialShader = Material::Create("TennisCourt");
  // The data and the renderer are given the same material, so that the fade below, which sets
  // _Dark on it, shows on the surface.
  AddMesh(*style, "Surface", data.PitchMeshFilter, data.PitchMaterialShader);
  AddNet(*data.ObjectsRoot);
  AddArena(*data.PitchRoot);
  AddLight(*data.PitchRoot);

  // The dark look fades the surface; the props come up when the court opens.
  const auto animated = [](SceneObject& p_object) -> Animator& {
    auto& animator = p_object.AddComponent<Animator>();
    p_object.AddComponent<AnimatorHelper>();
    return animator;
  };
  Animator& dark = animated(*child("Darkness", style.Get()));
  const auto fade = [&dark, material = data.PitchMaterialShader](float p_from, float p_to) {
    // The tween is made when this inner function is called, not while the court is built. The
    // reference to dark stays valid after the build returns, because it names the component and
    // not a local; the material is held by a shared pointer.
    return [&dark, material, p_from, p_to]() -> Tween {
      return Tween::Run(dark, p_from, p_to, 0.6f, [material](float p_value) { material->SetFloat("_Dark", p_value); });
    };
  };
  dark.AddState("CourtDarkOn", fade(0, 1));
  // Both fades start from a fixed value, whatever _Dark holds at the time.
  dark.AddState("CourtDarkOff", fade(1, 0));
  data.CourtDarkAnimator = dark.GetComponent<AnimatorHelper>();
  data.CourtDarkAnimationOn = "CourtDarkOn";
  data.CourtDarkAnimationOff = "CourtDarkOff";

  Animator& props = animated(*data.ObjectsRoot);
  // These states are given no tween. Their names have to match those handed to the fields below.
  for (const char* state : {"Anim_PropsReveal", "PropsDarkOn", "PropsDarkOff"}) props.AddState(state);
  data.PropsDarkAnimator = props.GetComponent<AnimatorHelper>();
  data.PropsDarkAnimationOn = "PropsDarkOn";
  data.PropsDarkAnimationOff = "PropsDarkOff";
  auto& graphics = data.PitchRoot->AddComponent<TennisPitchGraphicsController>();
  graphics.PropsAnim = data.PropsDarkAnimator;
  data.TennisPitchGraphicsController = graphics;
  return data;
}

}  // namespace

std::shared_ptr<const PitchTemplatesAsset> TennisPitchTemplates() {
  auto asset = std::make_shared<PitchTemplatesAsset>();
  asset->Templates.push_back({Sport::Tennis, PitchType::Home, Template<PitchData>("TennisCourt", &BuildTennisCourt)});
  return asset;
}

}  // namespace orlax
