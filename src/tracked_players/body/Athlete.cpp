/*
 * Builds the avatar of a tracked player and changes what it wears while it lives. The template
 * makes the bone objects, lets the workers start on the parts, hangs a skinned renderer for each
 * part below the root and at the end gives the tracked joints to the pose solver. A Wardrobe on
 * the root holds the wanted look: Change notes it and starts the growth, and OnStep swaps the
 * meshes once the wanted parts are ready. Meshes are kept for the whole process, so avatars that
 * use the same grown part share them. The shirt's material has to come before the smooth ones,
 * which borrow its fold texture.
 */
#include "tracked_players/body/Athlete.h"

#include <algorithm>
#include <array>
#include <map>
#include <span>

#include "engine/core/ProcessWide.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/BodyParts.h"
#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Detail.h"
#include "tracked_players/body/Folds.h"
#include "tracked_players/body/HockeyStick.h"
#include "tracked_players/body/LimbHelpers.h"
#include "tracked_players/body/Racket.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"

namespace orlax {

using namespace athlete;

namespace {

constexpr const char* AvatarShader = "S_TrackingPlayer";

std::shared_ptr<Mesh> MeshOf(const SkinnedSurface& p_part, AthleteBuild p_build) {
  const auto mesh = std::make_shared<Mesh>();
  mesh->positions = p_part.surface.positions;
  mesh->normals = p_part.surface.normals;
  mesh->colors = p_part.surface.colors;
  mesh->uvs = p_part.surface.uvs;
  mesh->Indices() = p_part.surface.indices;
  mesh->boneWeights = p_part.weights;
  // One bind pose goes with each entry of the part's own bone list, in the same order, and Put
  // fills the renderer's bones in that order too. The inverse takes a vertex from the original
  // pose into the bone's axes: for a man's MidSpine at height 1.145, a vertex at 1.200 straight
  // above it ends up at 0.055.
  for (const int number : p_part.bones) {
    const Bone& bone = BonesOf(p_build)[static_cast<std::size_t>(number)];
    mesh->bindPoses.push_back(Matrix4::Placement(bone.position, bone.rotation, Vector3::One()).Inverse());
  }
  mesh->ComputeBounds();
  return mesh;
}

/// All avatars that look alike share them.
const Detail::Meshes& MeshesOf(const AthleteLook& p_look, BodyPart p_part) {
  static ProcessWide<std::map<const GrownPart*, Detail::Meshes>> s_meshes;
  const GrownPart& part = Grown(p_look, p_part);
  // The key is the address of the grown part, so two looks share meshes whenever Grown returns the
  // same object for both, even if their colours differ. A new key gets an entry of empty pointers.
  // Entries of a map stay in place when others are added, so the returned reference remains good.
  Detail::Meshes& meshes = (*s_meshes)[&part];
  // An empty first mesh marks a part that has no meshes yet; those of its surfaces are then made
  // in one go.
  if (!meshes.front()) {
    std::ranges::transform(part.surfaces, meshes.begin(),
                           [&](const SkinnedSurface& p_surface) { return MeshOf(p_surface, p_look.build); });
  }
  return meshes;
}

/// Follows a bone like all that an avatar wears, so that the graphics library needs no program of its own for it.
std::shared_ptr<Mesh> MeshOnBone(const Surface& p_surface) {
  const auto mesh = std::make_shared<Mesh>();
  mesh->positions = p_surface.positions;
  mesh->normals = p_surface.normals;
  mesh->uvs = p_surface.uvs;
  mesh->colors.resize(mesh->positions.size(), Color::White());
  // A held thing moves stiffly with one bone, so its vertices keep the default weights and there
  // is just one bind pose. The renderer that shows it must therefore list exactly one bone.
  mesh->boneWeights.resize(mesh->positions.size());
  mesh->bindPoses.resize(1);
  mesh->Indices() = p_surface.indices;
  mesh->ComputeBounds();
  return mesh;
}

/// All players share them.
struct HeldMeshes {
  std::shared_ptr<Mesh> whole, shadow;
};
// Makes the meshes on the first call for a kind of held thing and returns the same ones
// afterwards. Callers test for Nothing first, since there is no case for it here.
const HeldMeshes& MeshesOf(AthleteHeld p_held) {
  static ProcessWide<std::array<HeldMeshes, 4>> s_meshes;
  HeldMeshes& meshes = (*s_meshes)[static_cast<std::size_t>(p_held)];
  if (!meshes.whole && p_held == AthleteHeld::Racket) {
    meshes = {MeshOnBone(MakeRacket()), MeshOnBone(MakeRacketShadow())};
  } else if (!meshes.whole) {
    const bool isGoalkeeper = p_held == AthleteHeld::GoalkeeperStick;
    // A stick throws its shadow with the very mesh that is seen; the racket has a separate one for
    // that.
    meshes.whole = meshes.shadow = MeshOnBone(isGoalkeeper ? MakeGoalkeeperStick() : MakeHockeyStick());
  }
  return meshes;
}

/// Keeps what an avatar wears and shows it as fine as it is seen. Waits for the workers when something else is wanted.
class Wardrobe final : public Component {
 public:
  // The bones have to be those that MakeBones made for the same build, as Put looks them up by
  // their number in BonesOf.
  Wardrobe(AthleteBuild p_build, std::vector<Ref<SceneObject>> p_bones, Detail& p_detail)
      : _build(p_build), _bones(std::move(p_bones)), _detail(p_detail) {}

  // Points a renderer at a part of a look. The bones are listed anew because another garment may
  // hang on other bones, and in the order of the part's list, which the mesh's bind poses follow.
  // The finest surface supplies that list for whichever mesh Detail shows. If the part isn't grown
  // yet, this waits for it; OnStep avoids that by asking IsGrown first.
  void Put(SkinnedMeshRenderer& p_renderer, const AthleteLook& p_look, BodyPart p_part) {
    p_renderer.bones.clear();
    for (const int bone : Grown(p_look, p_part).At(Fineness::Near).bones) {
      p_renderer.bones.push_back(_bones[static_cast<std::size_t>(bone)]);
    }
    _detail->Show(p_renderer, MeshesOf(p_look, p_part));
  }

  /// The head alone, or all from head to foot with what the hands hold.
  void Change(AthleteLook p_look, bool p_isHeadOnly) {
    // The bones of this avatar were made for one build, so a look for the other build is fitted to
    // this one.
    p_look.build = _build;
    p_look.hasBeard &= _build == AthleteBuild::Man;
    // A wish for a head must not drop an outfit that is still growing. The pending outfit and held
    // thing move into the new look and the count stays at nine, so both changes arrive together.
    // With nothing pending, or just a head, the count becomes five and the clothes stay as they
    // are.
    if (p_isHeadOnly && _wanted && _count > s_ofHead) {  // an outfit is still on its way
      p_look.outfit = _wanted->outfit;
      p_look.held = _wanted->held;
    } else {
      _count = p_isHeadOnly ? s_ofHead : s_parts.size();
    }
    // Needs the count settled above, because Wanted reads it.
    for (const auto& [name, part] : Wanted()) StartToGrow(p_look, part);
    _wanted = p_look;
    // Parts that are grown already show at once and not a step later.
    OnStep();
  }

  // Changes nothing until the last wanted part is ready, so that an avatar never shows half of a
  // new look. Until then it keeps what it wears.
  void OnStep() override {
    if (!_wanted) return;
    for (const auto& [name, part] : Wanted()) {
      if (!IsGrown(*_wanted, part)) return;
    }
    // The wish is taken out before the parts are put on, so later steps return at the top. Wanted
    // still works after that, since it depends on the count and not on the wish.
    const AthleteLook look = *std::exchange(_wanted, {});
    for (const auto& [name, part] : Wanted()) {
      if (SkinnedMeshRenderer* renderer = Find(name)) Put(*renderer, look, part);
    }
    if (SkinnedMeshRenderer* hair = Find("hair")) hair->OwnMaterial().SetColor("_Color", look.hair);
    // What the hands hold changes with a whole outfit, not with a head, and just where the avatar
    // was built with something to hold. Nothing leaves the present mesh in place.
    if (_count > s_ofHead && _held && look.held != AthleteHeld::Nothing) {
      _held->mesh = MeshesOf(look.held).whole;
      _held->shadowMesh = MeshesOf(look.held).shadow;
    }
  }

  void Hold(SkinnedMeshRenderer& p_held) { _held = p_held; }

 private:
  using NamedPart = std::pair<const char*, BodyPart>;
  // The first five entries of the list below make up the head. Wanted takes a run from the front,
  // so a new part of the head has to stand before "body", and this number must grow with it.
  static constexpr std::size_t s_ofHead = 5;
  static constexpr std::array<NamedPart, 9> s_parts{{{"head", BodyPart::Head},
                                                     {"hair", BodyPart::Hair},
                                                     {"hat", BodyPart::Headwear},
                                                     {"righteye", BodyPart::RightEye},
                                                     {"lefteye", BodyPart::LeftEye},
                                                     {"body", BodyPart::Limbs},
                                                     {"outfit_top", BodyPart::Top},
                                                     {"bottom", BodyPart::Bottom},
                                                     {"shoes", BodyPart::Shoes}}};
  std::span<const NamedPart> Wanted() const { return std::span(s_parts).first(_count); }

  // Hair is a child of the head, the other parts are children of the root. Returns null when the
  // object or its renderer isn't there, and OnStep then passes over that part.
  SkinnedMeshRenderer* Find(std::string_view p_name) const {
    const SceneObject* parent = p_name == "hair" ? Object().FindChild("head") : &Object();
    const SceneObject* part = parent ? parent->FindChild(p_name) : nullptr;
    return part ? part->FindComponent<SkinnedMeshRenderer>() : nullptr;
  }

  AthleteBuild _build;
  std::vector<Ref<SceneObject>> _bones;
  Ref<Detail> _detail;
  Ref<SkinnedMeshRenderer> _held;
  std::optional<AthleteLook> _wanted;
  std::size_t _count = s_ofHead;  // of the parts that are wanted
};

std::shared_ptr<Material> Skin(const Color& p_color) {
  auto material = Material::Create(AvatarShader);
  material->SetColor("_Color", p_color);
  material->SetFloat("_Roughness", 0.52f);
  material->SetFloat("_Skin", 1);
  return material;
}

std::shared_ptr<Material> Cloth(std::shared_ptr<Texture> p_texture, float p_roughness = 0.85f) {
  auto material = Material::Create(AvatarShader);
  material->SetTexture("_MainTex", std::move(p_texture));
  material->SetFloat("_Roughness", p_roughness);
  material->SetFloat("_Weave", 1);
  material->state.cull = Cull::None;  // one sees into sleeves and below a skirt
  return material;
}

std::shared_ptr<Material> Plain(const Color& p_color, float p_roughness) {
  auto material = Material::Create(AvatarShader);
  material->SetColor("_Color", p_color);
  material->SetFloat("_Roughness", p_roughness);
  return material;
}

// Makes one object for each bone, in the order of BonesOf, so that a bone's number finds its
// object. Parents must come first in that list, as a child is created below an object made
// earlier.
std::vector<Ref<SceneObject>> MakeBones(SceneObject& p_root, AthleteBuild p_build) {
  // The root is where the tracked hips are. Data with rotations turns the object above the hips.
  SceneObject& skeleton = SceneObject::Create("Skeleton", &p_root);
  const std::vector<Bone>& bones = BonesOf(p_build);
  std::vector<Ref<SceneObject>> made;
  for (const Bone& bone : bones) {
    SceneObject& object =
        SceneObject::Create(bone.name, bone.parent < 0 ? &skeleton : made[static_cast<std::size_t>(bone.parent)].Get());
    // The figures are measured in the avatar's space and have to be turned into the parent's axes.
    // A man's MidSpine lies at 1.145 and his Hips at 0.981, which gives a local position of (0,
    // 0.164, 0). Hips has no parent and is left at the skeleton's origin, not at its height above
    // the ground.
    if (bone.parent >= 0) {
      const Bone& parent = bones[static_cast<std::size_t>(bone.parent)];
      object.SetLocalPosition(parent.rotation.Inverse() * (bone.position - parent.position));
      object.SetLocalRotation((parent.rotation.Inverse() * bone.rotation).Normalised());
    }
    made.emplace_back(object);
  }
  return made;
}

}  // namespace

// Makes an image one pixel high with a pixel for each patch: fabric, trim, a near white and a dark
// grey. Point filtering and clamping keep neighbouring patches from running into each other.
std::shared_ptr<Texture> OutfitTexture(const Color& p_fabric, const Color& p_trim) {
  const std::array<Color, PatchCount> colors{p_fabric, p_trim, Color::Hex(0xf6f6f4), Color::Hex(0x2b2e33)};
  Image image(PatchCount, 1);
  for (int x = 0; x < PatchCount; ++x) {
    const Color& color = colors[static_cast<std::size_t>(x)];
    std::uint8_t* pixel = image.At(x, 0);
    // Clamping comes first because a value outside 0 to 1 would not fit a byte. A red of 0.2
    // becomes 51; alpha is always 255.
    for (const float value : {color.r, color.g, color.b, 1.0f}) {
      *pixel++ = static_cast<std::uint8_t>(RoundToInt(Clamp01(value) * 255.0f));
    }
  }
  return std::make_shared<Texture>(std::move(image), TextureOptions{TextureWrap::Clamp, TextureFilter::Point});
}

// Asks for the same nine parts that Wardrobe lists, and for the folds of the two garments that
// have them.
void PrepareAthlete(const AthleteLook& p_look) {
  for (const BodyPart part : {BodyPart::Head, BodyPart::Hair, BodyPart::Limbs, BodyPart::Top, BodyPart::Bottom,
                              BodyPart::Shoes, BodyPart::LeftEye, BodyPart::RightEye, BodyPart::Headwear}) {
    StartToGrow(p_look, part);
  }
  for (const Garment garment : {Garment::Top, Garment::Bottom}) StartToFold(p_look, garment);
}

void ChangeHead(SceneObject& p_avatar, const AthleteLook& p_look) {
  // An object without a wardrobe is left alone.
  if (const auto wardrobe = p_avatar.GetComponent<Wardrobe>()) wardrobe->Change(p_look, true);
}

void ChangeOutfit(SceneObject& p_avatar, const AthleteLook& p_look) {
  if (const auto wardrobe = p_avatar.GetComponent<Wardrobe>()) wardrobe->Change(p_look, false);
}

Template<SkeletonPlayerController> AthleteTemplate(const AthleteLook& p_look) {
  return {
      "Athlete", [look = p_look](SceneObject& p_root) -> SkeletonPlayerController& {
        const std::vector<Ref<SceneObject>> bones = MakeBones(p_root, look.build);
        std::vector<ISkeletonPlayerController::JointInfos> joints;
        for (std::size_t i = 0; i < bones.size(); ++i) {
          // Helper bones and fingers have -1 here and aren't given to the solver as joints.
          const int joint = BonesOf(look.build)[i].joint;
          if (joint >= 0) joints.push_back({joint, bones[i]});
        }

        // Lets the workers begin with the parts side by side. Without it, each Put below would
        // wait for its own part before the next was even begun.
        PrepareAthlete(look);
        auto& wardrobe = p_root.AddComponent<Wardrobe>(look.build, bones, p_root.AddComponent<Detail>());
        const auto dress = [&](const char* p_name, BodyPart p_part, std::shared_ptr<Material> p_material,
                               SceneObject* p_parent) -> SceneObject& {
          SceneObject& object = SceneObject::Create(p_name, p_parent);
          auto& renderer = object.AddComponent<SkinnedMeshRenderer>();
          wardrobe.Put(renderer, look, p_part);
          renderer.SetMaterial(std::move(p_material));
          return object;
        };
        const auto folded = [&](const Color& p_color, Garment p_garment) {
          auto material = Cloth(OutfitTexture(p_color, look.trim));
          AddFolds(*material, look, p_garment);
          return material;
        };
        const auto shirt = folded(look.shirt, Garment::Top);
        // The height is 1.526 - 0.256 = 1.270 for a man and 1.452 - 0.256 = 1.196 for a woman.
        shirt->SetVector("_Number", {0, 0, Figure::Of(look.build).neck.y - 0.256f, 0});  // none yet, but its place
        // Has no folds, and yet their texture: some graphics drivers make a program for each kind of texture.
        const auto smooth = [&](std::shared_ptr<Material> p_material) {
          p_material->SetTexture("_Folds", shirt->GetTexture("_Folds"));
          return p_material;
        };
        SceneObject& head = dress("head", BodyPart::Head, smooth(Skin(look.skin)), &p_root);
        dress("hair", BodyPart::Hair, smooth(Plain(look.hair, 0.8f)), &head);
        dress("body", BodyPart::Limbs, smooth(Skin(look.skin)), &p_root);
        dress("outfit_top", BodyPart::Top, shirt, &p_root);
        // With a hem at 0.50, for example, the two heights handed to the shorts are 0.57 and 0.66.
        const float skin = HemHeight(look.build, look.outfit) + 0.07f;  // ends there
        const auto shorts = folded(look.shorts, Garment::Bottom);
        shorts->SetVector("_Beneath", {skin, skin + 0.09f, 0.045f, 0});
        dress("bottom", BodyPart::Bottom, shorts, &p_root);
        dress("shoes", BodyPart::Shoes, smooth(Cloth(OutfitTexture(look.shoes, Color::White()), 0.6f)), &p_root);
        for (const auto& [name, eye] : {std::pair{"lefteye", BodyPart::LeftEye}, {"righteye", BodyPart::RightEye}}) {
          dress(name, eye, smooth(Plain(Color::White(), 0.25f)), &p_root).GetComponent<Renderer>()->castsShadow = false;
        }
        dress("hat", BodyPart::Headwear, smooth(Cloth(OutfitTexture(look.headwearColor, look.trim))), &p_root);

        if (look.held != AthleteHeld::Nothing) {
          SceneObject& held = SceneObject::Create("Racket", &SceneObject::Create("RacketHolder", &p_root));
          auto& heldRenderer = held.AddComponent<SkinnedMeshRenderer>();
          // The held object is its own single bone, to match the one bind pose of its mesh.
          heldRenderer.bones = {held};
          heldRenderer.mesh = MeshesOf(look.held).whole;
          heldRenderer.shadowMesh = MeshesOf(look.held).shadow;
          heldRenderer.SetMaterial(smooth(Material::Create(AvatarShader)));
          heldRenderer.SharedMaterial()->SetTexture("_MainTex", OutfitTexture(look.racket, look.trim));
          heldRenderer.SharedMaterial()->SetFloat("_Roughness", 0.35f);
          wardrobe.Hold(heldRenderer);
          // The solver moves the held object itself and not its holder. It has to join the list
          // before the list is moved into the controller below.
          joints.push_back({Joint::HeldObject, held});
        }

        p_root.AddComponent<LimbHelpers>().Init(bones);
        auto& controller = p_root.AddComponent<SkeletonPlayerController>();
        controller.AddJoints(std::move(joints));
        return controller;
      }};
}

}  // namespace orlax
