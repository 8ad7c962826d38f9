/*
 * Builds the tennis court from code: BuildTennisCourt makes a tree of empty roots, then hangs the
 * surface, net, boards, furniture, officials, arena and lights below them and records what others
 * need in TennisPitchData. Fixed shapes are gathered in a MeshSketch and become a few meshes.
 * AddDarkLook finds meshes by name and reads the colours of materials, so it must run after AddNet
 * and AddSurroundings. Two light setups exist side by side, one for the day and one below the root
 * of the 3D statistics.
 */
#include "venues/TennisCourtTemplate.h"

#include <array>
#include <cmath>

#include "court/TennisPitch.h"
#include "engine/animation/Tween.h"
#include "foundation/TennisCourt.h"
#include "tennis_experience/WatchingCrowd.h"
#include "venues/Arena.h"
#include "venues/ArenaCrowd.h"
#include "venues/ArenaPictures.h"
#include "venues/CourtBoards.h"
#include "venues/CrowdPictures.h"
#include "venues/MeshSketch.h"
#include "venues/NightBoards.h"
#include "venues/Officials.h"
#include "venues/Surroundings.h"

namespace orlax {

namespace {

constexpr float s_length = 2 * TennisCourt::Baseline, s_width = 2 * TennisCourt::DoublesSideline;
constexpr float s_wallX = 19.2f, s_wallZ = 10.4f;  // from the centre to the boards around the court
constexpr Vector2 s_shadows{19, 10.5f};            // likewise, to where they end

// --- The net

void AddNet(SceneObject& p_parent) {
  // The cords are one flat strip, filled by hand; whatever has thickness goes into the sketch.
  // Texture coordinates are the position itself, so the pattern keeps its size however high the
  // net is.
  auto cords = std::make_shared<Mesh>();
  MeshSketch solid;
  const Color white = Color::Hex(0xf4f5f3);
  constexpr int parts = 32;
  for (int i = 0; i <= parts; ++i) {
    // Runs from one post to the other, 0.05 short of each: i = 0 gives the negative end, 16 gives
    // 0 and 32 the positive end.
    const float z = (static_cast<float>(i) / parts * 2 - 1) * (TennisCourt::NetPost - 0.05f);
    const float top = TennisCourt::NetHeight(z);
    for (const float y : {0.02f, top}) {
      cords->positions.push_back({0, y, z});
      cords->uvs.push_back({z, y});
    }
    // A step adds a low and a top point, so the last four indices are the step before and this
    // one. For i = 1 the size is 4 and the triangles are 0, 1, 2 and 2, 1, 3. The first step has
    // nothing before it to join to.
    const auto last = static_cast<std::uint32_t>(cords->positions.size());
    if (i == 0) continue;
    cords->Indices().insert(cords->Indices().end(), {last - 4, last - 3, last - 2, last - 2, last - 3, last - 1});
    const float before = (static_cast<float>(i - 1) / parts * 2 - 1) * (TennisCourt::NetPost - 0.05f);
    // The band follows the sag of the net in straight pieces, so each is tilted by the slope
    // between its two ends. A turn about x with a positive angle would dip towards +z, hence the
    // minus where the slope is handed over.
    const float slope = std::atan2(top - TennisCourt::NetHeight(before), z - before) * RadiansToDegrees;
    // Slightly longer than the step, so that neighbouring pieces overlap and no gap opens where
    // the slope changes.
    solid.AddBox({0, (top + TennisCourt::NetHeight(before)) / 2 - 0.03f, (z + before) / 2},
                 {0.03f, 0.062f, (z - before) * 1.01f}, white, 0.9f, Quaternion::Euler(-slope, 0, 0));
  }
  // The strap in the middle, from the ground up to 0.9.
  solid.AddBox({0, 0.45f, 0}, {0.02f, 0.9f, 0.05f}, white, 0.8f);
  for (const float side : {-1.0f, 1.0f}) {
    const Color post = Color::Hex(0x2b3a42);
    solid.AddPole({0, 0, side * TennisCourt::NetPost}, 1.07f, 0.045f, 0.045f, post, 16);
    solid.AddPole({0, 1.07f, side * TennisCourt::NetPost}, 0.03f, 0.045f, 0.02f, post, 16);
    solid.AddBox({0.055f, 0.75f, side * TennisCourt::NetPost}, {0.05f, 0.12f, 0.05f}, post);  // the winch
  }
  for (const float z : {-TennisCourt::SinglesStick, TennisCourt::SinglesStick}) {
    solid.AddBox({0, TennisCourt::NetEnds / 2, z}, {0.04f, TennisCourt::NetEnds + 0.02f, 0.06f}, white, 0.8f);
  }
  // Must follow the loop, since the bounds come from the positions gathered there.
  cords->ComputeBounds();
  AddMesh(p_parent, "Net", cords, Material::Create("TennisNet")).castsShadow = false;
  // AddDarkLook looks this object up by the name "Band"; rename both together.
  AddMesh(p_parent, "Band", solid.Finish(), Painted(0.9f));
}

// --- Around the court

constexpr float s_chairZ = TennisCourt::NetPost + 1.35f;  // of the umpire
constexpr float s_lineChairZ = TennisCourt::Sideline;     // in line with the sidelines

// The boards at the ends of the court are 1.75 high and carry three names; those along its sides
// are 1.05 high and carry six. All four come from the same helper, which is told which way its
// wall faces.
void AddBoards(MeshSketch& p_sketch) {
  const Color board = Color::Hex(0x1a4866), edge = Color::Hex(0xb4c2c9);
  constexpr float low = 1.05f, high = 1.75f, thick = 0.14f;
  const auto wall = [&](Vector3 p_inward, float p_distance, float p_halfWidth, float p_height, int p_names) {
    const Vector3 along = Cross(p_inward, Vector3::Up()), up{0, p_height, 0};  // to the right of who looks at it
    const Vector3 face = p_inward * -p_distance;
    // Works for walls along an axis only: one of the two directions is then ±x and the other ±z,
    // so each sum keeps a single term. For an inward of (-1, 0, 0), along is (0, 0, -1): x gets
    // the depth and z the length.
    const auto sized = [&](float p_long, float p_tall, float p_deep) {
      return Vector3{std::abs(along.x) * p_long + std::abs(p_inward.x) * p_deep, p_tall,
                     std::abs(along.z) * p_long + std::abs(p_inward.z) * p_deep};
    };
    // Moved outwards by half its thickness, so that the inner face, not the middle, is p_distance
    // from the centre.
    p_sketch.AddBox(face - p_inward * (thick / 2) + up * 0.5f, sized(p_halfWidth * 2, p_height, thick), board);
    p_sketch.AddBox(face - p_inward * (thick / 2) + up, sized(p_halfWidth * 2, 0.05f, thick + 0.04f), edge);
    // Names are spread evenly. Along the side of the court the width is 38.4, so six names get 6.4
    // each, and letters of 0.5775 make a picture 4.62 wide. The first one is centred at 3.2 - 19.2
    // = -16.
    const float space = p_halfWidth * 2 / static_cast<float>(p_names);
    const float letters = p_height * 0.55f, half = letters * 4;  // names are eight times as long as high
    for (int i = 0; i < p_names; ++i) {
      // Lifted 0.01 off the board, or the two faces would flicker into each other.
      const Vector3 middle =
          face + p_inward * 0.01f + up * 0.54f + along * (space * (static_cast<float>(i) + 0.5f) - p_halfWidth);
      const Vector3 side = along * half, tall{0, letters / 2, 0};
      // Corners begin at the lower left as seen from the court and go round by the right, so names
      // read the right way on all four walls.
      p_sketch.AddPicture(middle - side - tall, middle + side - tall, middle + side + tall, middle - side + tall,
                          Color::White(), ArenaPictures::NameOnWall(i));
    }
  };
  for (const float side : {-1.0f, 1.0f}) {
    wall({-side, 0, 0}, s_wallX, s_wallZ, high, 3);
    wall({0, 0, -side}, s_wallZ, s_wallX, low, 6);
  }
}

// p_z is the middle of the chair. Its front is towards -z, where the court lies: the ladder is on
// that side and the back rest on the other.
void AddUmpireChair(MeshSketch& p_sketch, float p_z) {
  const Color frame = Color::Hex(0xe4e8e8), seat = Color::Hex(0x1f5478), dark = Color::Hex(0x27323a);
  for (const float x : {-1.0f, 1.0f}) {
    for (const float deep : {-1.0f, 1.0f}) {
      // The legs lean inwards by 4 degrees both ways: half a leg is 0.93 long, so the feet stand
      // about 0.065 further out than the middle and the tops as much further in.
      p_sketch.AddBox({x * 0.38f, 0.92f, p_z + deep * 0.36f}, {0.05f, 1.86f, 0.05f}, frame, 0.8f,
                      Quaternion::Euler(-deep * 4, 0, x * 4));
    }
    p_sketch.AddBox({x * 0.36f, 2.12f, p_z}, {0.05f, 0.05f, 0.6f}, frame);  // arms of the chair
    p_sketch.AddBox({x * 0.36f, 2.0f, p_z - 0.28f}, {0.04f, 0.26f, 0.04f}, frame);
  }
  p_sketch.AddBox({0, 1.86f, p_z}, {0.84f, 0.06f, 0.84f}, frame, 0.8f);
  p_sketch.AddBox({0, 1.95f, p_z}, {0.6f, 0.10f, 0.55f}, seat);
  p_sketch.AddBox({0, 2.32f, p_z + 0.30f}, {0.62f, 0.75f, 0.07f}, seat, 0.8f, Quaternion::Euler(8, 0, 0));
  p_sketch.AddBox({0, 1.1f, p_z - 0.41f}, {0.66f, 0.5f, 0.03f}, seat, 0.85f);
  // Five rungs, 0.31 apart, from 0.31 to 1.55; a sixth would be at 1.86, which is the platform.
  for (int step = 1; step < 6; ++step) {
    p_sketch.AddBox({0, 0.31f * static_cast<float>(step), p_z - 0.46f}, {0.62f, 0.035f, 0.09f}, frame);
  }
  p_sketch.AddBox({0.5f, 2.25f, p_z - 0.1f}, {0.24f, 0.03f, 0.3f}, dark);  // a table for the tablet
}

void AddFurniture(MeshSketch& p_sketch) {
  const Color frame = Color::Hex(0xe4e8e8), seat = Color::Hex(0x1f5478), dark = Color::Hex(0x27323a);
  const Color cream = Color::Hex(0xe9e3d4);
  const float z = s_chairZ;
  AddUmpireChair(p_sketch, z);
  // The players' benches, each with a parasol, a cool box and a bag.
  for (const float side : {-1.0f, 1.0f}) {
    // The two benches mirror each other through side, so the cool box ends up at the outer end of
    // both. They stand 1.3 further from the court than the umpire's chair.
    const float x = side * 2.9f, back = z + 1.3f;
    p_sketch.AddBox({x, 0.44f, back}, {1.9f, 0.07f, 0.52f}, seat, 0.9f);
    p_sketch.AddBox({x, 0.80f, back + 0.29f}, {1.9f, 0.46f, 0.05f}, seat, 0.8f, Quaternion::Euler(8, 0, 0));
    for (const float end : {-0.8f, 0.8f}) p_sketch.AddBox({x + end, 0.21f, back}, {0.05f, 0.42f, 0.46f}, frame, 0.8f);
    p_sketch.AddBox({x + side * 1.45f, 0.29f, back}, {0.62f, 0.58f, 0.5f}, cream, 0.75f);
    p_sketch.AddBox({x + side * 1.45f, 0.60f, back}, {0.66f, 0.06f, 0.54f}, seat);
    p_sketch.AddBox({x - side * 0.5f, 0.62f, back}, {0.75f, 0.28f, 0.32f}, dark, 0.7f, Quaternion::Euler(0, 12, 0));
    p_sketch.AddBox({x + side * 0.35f, 0.50f, back - 0.05f}, {0.34f, 0.06f, 0.4f}, Color::White());  // a towel
  }
  // Where the line judges sit.
  for (const float side : {-1.0f, 1.0f}) {
    for (const float place : {-s_lineChairZ, s_lineChairZ}) {
      // Leaves room for the back rest, which is 0.2 nearer to the boards than the seat.
      // AddOfficials puts the judges at nearly the same place, so change both together.
      const float x = side * (s_wallX - 0.55f);
      p_sketch.AddBox({x, 0.42f, place}, {0.42f, 0.05f, 0.44f}, seat);
      p_sketch.AddBox({x + side * 0.2f, 0.68f, place}, {0.04f, 0.46f, 0.44f}, seat, 0.85f);
      p_sketch.AddBox({x, 0.2f, place}, {0.34f, 0.4f, 0.36f}, dark, 0.8f);
    }
  }
}

void AddOfficials(SceneObject& p_parent, const std::shared_ptr<Material>& p_material) {
  // The floor is 0.39 below the middle of the seat that AddUmpireChair puts at 1.95. Turned by
  // 180, the umpire looks towards -z, over the net.
  SeatUmpire(p_parent, p_material, {0, 1.56f, s_chairZ - 0.05f}, 180);
  for (const float side : {-1.0f, 1.0f}) {
    for (const float place : {-s_lineChairZ, s_lineChairZ}) {
      // The judges look along the court: at the +x end the turn is -90, which is towards -x, and
      // at the other end +90.
      SeatLineJudge(p_parent, p_material, {side * (s_wallX - 0.60f), 0, place}, side * -90);
    }
  }
}

/// Gives the materials of all that isn't the court. People and furniture stand below an object of their own, which can
/// be cleared away.
std::vector<std::shared_ptr<Material>> AddSurroundings(SceneObject& p_parent, SceneObject& p_objects) {
  // Boards and furniture share one painted material but are separate meshes: the furniture hangs
  // below p_objects and can be hidden without the boards.
  MeshSketch boards, furniture;
  AddBoards(boards);
  AddFurniture(furniture);
  auto painted = Painted(0.65f);
  // The names on the boards are pictures out of this texture, so the material has to carry it.
  painted->SetTexture("_MainTex", ArenaPictures::Signs());
  AddMesh(p_parent, "Courtside", boards.Finish(), painted);
  AddMesh(p_objects, "Furniture", furniture.Finish(), painted);
  const auto crowd = ArenaCrowd::MakeMaterial();
  const auto bodies = Painted(0.8f);
  AddOfficials(p_objects, bodies);
  auto materials = BuildArena(p_parent, crowd, s_wallX, s_wallZ);
  auto& watching = p_parent.AddComponent<WatchingCrowd>();
  watching.CanApplaud = &CrowdPictures::CanApplaud;
  // Needs the stands in place, so it follows BuildArena. The crowd is recognised by its material,
  // the very one handed to BuildArena, not by a name.
  for (const Ref<Renderer>& renderer : p_parent.GetComponentsInTree<Renderer>(true)) {
    if (renderer->SharedMaterial() == crowd) watching.Crowds.push_back(renderer);
  }

  // The officials aren't part of what BuildArena returns, so their material is added by hand. The
  // painted one is left out: AddDarkLook dims the renderers that use it one by one.
  materials.push_back(bodies);
  return materials;
}

// Daylight: a warm sun and a blue sky. It hangs below the pitch itself, not below a root for one
// kind of show.
void AddLight(SceneObject& p_parent) {
  AddSun(p_parent, {44, 152, 0}, 0xffecd0, 4.8f, s_shadows).shadowSoftness = 1.3f;
  AddSky(p_parent, 0x5f97cd, 0xf0dfc6, 0x4a5a66, 0.8f);
}

/// The lamps come on.
class LampsComeOn final : public Component {
 public:
  explicit LampsComeOn(Sky& p_sky) : _sky(p_sky) {}
  void OnEnable() override {
    // Runs whenever the component is enabled, so the light climbs from 0.35 to full again each
    // time the statistics are opened. The lamps keep their intensity; it is the exposure of the
    // sky that moves.
    Tween::Run(*this, 0.35f, 1.0f, 0.4f, [this](float p_exposure) { _sky->exposure = p_exposure; }).With(Ease::OutQuad);
  }

 private:
  Ref<Sky> _sky;
};

/// For the 3D statistics: lamps over the court, while the stands fall back into the night.
void AddNightLight(SceneObject& p_parent) {
  // Cooler and much weaker than the sun of the day, 1.3 against 4.8, with the same reach for its
  // shadows.
  AddSun(p_parent, {42, 60, 0}, 0xdfe9ff, 1.3f, s_shadows);
  for (const Vector3 place : {Vector3{-9, 13, 3}, Vector3{9, 13, 3}, Vector3{0, 13, -6}}) {
    AddLamp(p_parent, place, 0.4f);
  }
  // The component sits on p_parent, so that showing this root is what starts the rise in exposure.
  p_parent.AddComponent<LampsComeOn>(AddSky(p_parent, 0x0b1428, 0x171f34, 0x030610, 3));  // the sky itself is dark
  // Half a unit inside s_wallX and s_wallZ, so these stand in front of the boards of the day.
  AddNightBoards(p_parent, {18.7f, 9.9f}, 1.8f);
}

/// Brings the props up when the court is shown for the first time.
class CourtReveal final : public Component {
 public:
  // Expects the graphics controller on the same object and doesn't check for it; BuildTennisCourt
  // adds that one first.
  void OnStart() override { GetComponent<TennisPitchGraphicsController>()->LaunchPropsRevealAnim(); }
};

/// Fades the surface and the props; those come up when the court opens.
void AddDarkLook(TennisPitchData& p_data, SceneObject& p_surface,
                 const std::vector<std::shared_ptr<Material>>& p_surroundings) {
  // The data refers to the helper, while states are added to the animator, so both go on the same
  // object.
  const auto animated = [](SceneObject& p_object) -> Animator& {
    auto& animator = p_object.AddComponent<Animator>();
    p_object.AddComponent<AnimatorHelper>();
    return animator;
  };
  Animator& dark = animated(SceneObject::Create("Darkness", &p_surface));
  // Makes a recipe, not a tween: the inner function runs when the state is played and starts a new
  // tween each time. The material is held by value, so it lives as long as the state; the animator
  // is held by reference, as it owns the state.
  const auto fade = [&dark, material = p_data.PitchMaterialShader](float p_from, float p_to) {
    return [&dark, material, p_from, p_to]() -> Tween {
      return Tween::Run(dark, p_from, p_to, 0.6f, [material](float p_value) { material->SetFloat("_Dark", p_value); });
    };
  };
  dark.AddState("CourtDarkOn", fade(0, 1));
  dark.AddState("CourtDarkOff", fade(1, 0));
  // The names kept in the data are those of the states above and must match them letter for
  // letter.
  p_data.CourtDarkAnimator = dark.GetComponent<AnimatorHelper>();
  p_data.CourtDarkAnimationOn = "CourtDarkOn";
  p_data.CourtDarkAnimationOff = "CourtDarkOff";

  Animator& props = animated(*p_data.ObjectsRoot);
  props.AddState("Anim_PropsReveal");
  // Found by name and used without a check, so a missing mesh would fail here. The band and the
  // furniture are below the objects, the boards below the pitch.
  const std::array<Ref<Renderer>, 3> solid{p_data.ObjectsRoot->FindChild("Band")->GetComponent<Renderer>(),
                                           p_data.ObjectsRoot->FindChild("Furniture")->GetComponent<Renderer>(),
                                           p_data.PitchRoot->FindChild("Courtside")->GetComponent<Renderer>()};
  std::vector<std::pair<std::shared_ptr<Material>, Color>> around;  // with their colours in full light
  // Read once, while everything is still fully lit. Shading starts from these and not from the
  // present colour, so dimming again and again doesn't add up: a light of 0.5 is half of the
  // original, and 1 brings back exactly that.
  for (const auto& material : p_surroundings) around.emplace_back(material, material->GetColor("_Color"));
  const auto shade = [&props, solid, around](float p_from, float p_to) {
    return [&props, solid, around, p_from, p_to]() -> Tween {
      return Tween::Run(props, p_from, p_to, 0.6f, [solid, around](float p_light) {
        // Alpha is put back after the multiplication, so that dimming makes nothing more
        // see-through.
        for (const auto& [material, color] : around) material->SetColor("_Color", (color * p_light).WithAlpha(color.a));
        for (const Ref<Renderer>& prop : solid) {
          // Set on the renderer rather than on its material. The parts are coloured in the mesh,
          // so plain white here means full light and grey darkens them alike.
          prop->Values().SetColor("_Color", (Color::White() * p_light).WithAlpha(1));
        }
      });
    };
  };
  props.AddState("PropsDarkOn", shade(1, 0.5f));
  props.AddState("PropsDarkOff", shade(0.5f, 1));
  p_data.PropsDarkAnimator = props.GetComponent<AnimatorHelper>();
  p_data.PropsDarkAnimationOn = "PropsDarkOn";
  p_data.PropsDarkAnimationOff = "PropsDarkOff";
}

// Order matters throughout: the roots come first, then what stands on them, then the dark look
// that searches for it, and last the controllers that use its animators.
PitchData& BuildTennisCourt(SceneObject& p_root) {
  auto& data = p_root.AddComponent<TennisPitchData>();
  // Without a parent the new object goes directly below p_root. PitchRoot has to be made before
  // the others that name it as theirs.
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
  // The full size, with the length along x and the width along z.
  data.fieldSize = {s_length, s_width};

  const Ref<SceneObject> style = child("Default", data.StylesRoot.Get());
  data.Styles.push_back({Style::Default, style, {}});
  data.PitchMeshFilter = Shapes::Plane(1, 1);
  data.PitchMaterialShader = Material::Create("TennisCourt");
  data.PitchMaterialShader->SetColor("_InnerColor", Color::Hex(0x1c64a6));
  data.PitchMaterialShader->SetColor("_LineColor", Color::White());
  data.PitchMaterialShader->SetColor("_OuterColor", Color::Hex(0x41858f));
  data.PitchMaterialShader->SetTexture("_Wear", ArenaPictures::Wear());
  data.PitchMaterialShader->SetTexture("_Grain", ArenaPictures::Grain());
  // The ground lies under everything else, so a shadow of its own would fall on nothing.
  AddMesh(*style, "Surface", data.PitchMeshFilter, data.PitchMaterialShader).castsShadow = false;
  AddNet(*data.ObjectsRoot);
  const auto surroundings = AddSurroundings(*data.PitchRoot, *data.ObjectsRoot);
  AddScoreboard3D(*data.SponsorPointByPointRoot, s_wallX);  // a replay has another score
  AddRibbon(*data.SponsorPointByPointRoot, s_wallX, s_wallZ);
  AddNightLight(*data.Sponsor3DStatsRoot);  // made first, it counts while it is active
  AddLight(*data.PitchRoot);

  AddDarkLook(data, *style, surroundings);
  // Takes the animator that AddDarkLook has just stored, and must be there before CourtReveal,
  // which asks for it on this object.
  auto& graphics = data.PitchRoot->AddComponent<TennisPitchGraphicsController>();
  graphics.PropsAnim = data.PropsDarkAnimator;
  data.TennisPitchGraphicsController = graphics;
  data.PitchRoot->AddComponent<CourtReveal>();
  return data;
}

}  // namespace

// The asset gets the function that builds the court, listed as the home pitch for tennis.
std::shared_ptr<const PitchTemplatesAsset> TennisPitchTemplates() {
  auto asset = std::make_shared<PitchTemplatesAsset>();
  asset->Templates.push_back({Sport::Tennis, PitchType::Home, Template<PitchData>("TennisCourt", &BuildTennisCourt)});
  return asset;
}

}  // namespace orlax
