#include "tracked_players/body/Sitter.h"

#include <algorithm>
#include <array>

#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/BodyParts.h"
#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

using namespace BoneIndex;

namespace {

constexpr std::array s_parts{BodyPart::Head,  BodyPart::Hair, BodyPart::Headwear, BodyPart::RightEye, BodyPart::LeftEye,
                             BodyPart::Limbs, BodyPart::Top,  BodyPart::Bottom,   BodyPart::Shoes};

/// Where the bones of the right side and of the trunk point: x to the right, y up, z ahead.
struct Bearing {
  Vector3 trunk, chest, neck, upperArm, forearm, hand;
};

constexpr std::array<Bearing, SittingCount> s_bearings{{
    {{0, 1, -0.06f}, {0, 1, 0.10f}, {0, 1, 0.12f}, {0.16f, -1, 0.20f}, {-0.02f, -0.42f, 0.9f}, {-0.1f, -0.25f, 1}},
    {{0, 1, -0.14f}, {0, 1, 0.02f}, {0, 1, 0.14f}, {0.20f, -1, 0.24f}, {-0.95f, 0.10f, 0.42f}, {-1, 0.1f, -0.1f}},
    {{0, 1, 0.04f}, {0, 1, 0.16f}, {0, 1, 0.10f}, {0.26f, -0.9f, 0.42f}, {-0.62f, 0.50f, 0.72f}, {-0.3f, 0.8f, 0.5f}},
    {{0, 1, 0.42f}, {0, 1, 0.62f}, {0, 1, 0.16f}, {0.20f, -1, 0.42f}, {-0.42f, -0.16f, 0.9f}, {-0.4f, -0.2f, 0.9f}},
    {{0, 1, 0.16f}, {0, 1, 0.30f}, {0, 1, 0.14f}, {0.10f, -0.9f, 0.50f}, {-0.32f, 0.86f, 0.26f}, {-0.2f, 1, -0.1f}},
}};

struct Placed {
  Vector3 position;
  Quaternion turn;  // from the original pose
};

std::vector<Placed> Pose(AthleteBuild p_build, Sitting p_pose) {
  const std::vector<Bone>& bones = BonesOf(p_build);
  const Bearing& bearing = s_bearings[static_cast<std::size_t>(p_pose)];
  const float thigh = p_build == AthleteBuild::Man ? 0.08f : 0.02f;
  const auto wayOf = [&](int p_bone) -> Vector3 {
    const bool isLeft = p_bone >= Clavicle + Side;
    const int bone = isLeft ? p_bone - Side : p_bone;
    // One hand is enough for a chin; the other arm lies on the knee.
    const Bearing& arm = isLeft && p_pose == Sitting::HandAtChin ? s_bearings.front() : bearing;
    Vector3 way;
    switch (bone) {
      case Hips:
        way = bearing.trunk * 0.5f + Vector3{0, 0.5f, 0};
        break;
      case MidSpine:
        way = bearing.trunk;
        break;
      case UpperSpine:
        way = bearing.chest;
        break;
      case Neck:
        way = bearing.neck;
        break;
      case UpperArm:
        way = arm.upperArm;
        break;
      case Forearm:
        way = arm.forearm;
        break;
      case Hand:
        way = arm.hand;
        break;
      case Thigh:
        way = {0.05f + thigh, -0.06f, 1};
        break;
      case Shin:
        way = {0, -1, 0.06f};
        break;
      case Foot:
        way = {0.12f, -0.52f, 0.85f};
        break;
      default:
        return {};
    }
    return isLeft ? Vector3{-way.x, way.y, way.z} : way;
  };

  std::vector<Placed> placed(bones.size());
  for (std::size_t i = 0; i < bones.size(); ++i) {
    const Bone& bone = bones[i];
    if (bone.parent < 0) {
      placed[i].position = {0, Sitter::SeatHeight + 0.115f, 0};
    } else {
      const Placed& parent = placed[static_cast<std::size_t>(bone.parent)];
      const Vector3 way = bone.position - bones[static_cast<std::size_t>(bone.parent)].position;
      placed[i] = {parent.position + parent.turn * way, parent.turn};
    }
    const Vector3 way = wayOf(static_cast<int>(i));
    if (way == Vector3()) continue;
    const Quaternion turn = placed[i].turn;
    placed[i].turn = (Quaternion::FromTo(turn * bone.rotation.Up(), way) * turn).Normalised();
  }
  for (const HelperBone& helper : HelperBones()) {
    placed[static_cast<std::size_t>(helper.bone)].turn =
        Slerp(placed[static_cast<std::size_t>(helper.reference)].turn,
              placed[static_cast<std::size_t>(helper.source)].turn, helper.swing);
  }
  return placed;
}

}  // namespace

void Sitter::Prepare(const AthleteLook& p_look) {
  for (const BodyPart part : s_parts) StartToGrow(p_look, part);
}

bool Sitter::IsReady(const AthleteLook& p_look) {
  return std::ranges::all_of(s_parts, [&](BodyPart p_part) { return IsGrown(p_look, p_part); });
}

Sitter::Sitter(const AthleteLook& p_look, const Color& p_trousers) : _look(p_look), _trousers(p_trousers) {
  for (const BodyPart part : s_parts) _parts.push_back({part, &Grown(p_look, part)});
}

Surface Sitter::Sit(Sitting p_pose, Fineness p_fineness) const {
  const std::vector<Bone>& bones = BonesOf(_look.build);
  const std::vector<Placed> pose = Pose(_look.build, p_pose);
  const bool hasTrousers = _look.build == AthleteBuild::Man;
  const float hem = HemHeight(_look.build), ankle = Figure::Of(_look.build).ankle.y;

  Surface body;
  for (const Part& part : _parts) {
    if (p_fineness == Fineness::Small && (part.part == BodyPart::RightEye || part.part == BodyPart::LeftEye)) continue;
    const SkinnedSurface& skinned = p_fineness == Fineness::Near ? part.grown->near : part.grown->far;
    const auto colorOf = [&](Vector2 p_uv, bool p_isLeg) -> Color {
      const auto patch = static_cast<Patch>(static_cast<int>(p_uv.x * PatchCount));
      const auto cloth = [&](const Color& p_fabric) {
        return patch == Patch::Fabric ? p_fabric : patch == Patch::Trim ? _look.trim : Color::Hex(0xf2f2ee);
      };
      switch (part.part) {
        case BodyPart::Head:
          return _look.skin;
        case BodyPart::Limbs:
          return p_isLeg ? _trousers : _look.skin;
        case BodyPart::Hair:
          return _look.hair;
        case BodyPart::Headwear:
          return cloth(_look.headwearColor);
        case BodyPart::Top:
          return cloth(_look.shirt);
        case BodyPart::Bottom:
          return hasTrousers ? _trousers : cloth(_look.shorts);
        case BodyPart::Shoes:
          return cloth(_look.shoes);
        default:
          return Color::White();
      }
    };
    Surface surface = skinned.surface;
    for (std::size_t i = 0; i < surface.positions.size(); ++i) {
      Vector3 p = surface.positions[i];
      const auto mainBone = static_cast<std::size_t>(std::ranges::max_element(skinned.weights[i].weights) -
                                                     skinned.weights[i].weights.begin());
      const int bone = (skinned.bones[skinned.weights[i].bones[mainBone]] - Clavicle) % Side + Clavicle;
      const bool isLeg = hasTrousers && part.part == BodyPart::Limbs && bone >= HipHalf;
      // Trousers are wider than the legs, and as wide as the shorts where they go on below them.
      if (isLeg) p += surface.normals[i] * LerpUnclamped(0.020f, 0.036f, Clamp01((p.y - ankle) / (hem - ankle)));
      Vector3 position, normal;
      for (std::size_t k = 0; k < 4; ++k) {
        const float weight = skinned.weights[i].weights[k];
        if (weight <= 0) continue;
        const auto bone = static_cast<std::size_t>(skinned.bones[skinned.weights[i].bones[k]]);
        position += (pose[bone].position + pose[bone].turn * (p - bones[bone].position)) * weight;
        normal += pose[bone].turn * surface.normals[i] * weight;
      }
      surface.positions[i] = position;
      surface.normals[i] = normal.Normalised();
      surface.colors[i] = (surface.colors[i] * colorOf(surface.uvs[i], isLeg)).WithAlpha(1);
      surface.uvs[i].x += static_cast<float>(part.part);  // parts keep their colours when corners are joined
    }
    body.Append(surface);
  }
  if (p_fineness != Fineness::Small) return body;
  const std::vector<BoneWeights> weights(body.positions.size());
  return Coarsen({std::move(body), weights, {0}}, 0.030f).surface;
}

}  // namespace orlax::athlete
