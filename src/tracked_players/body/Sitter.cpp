#include "tracked_players/body/Sitter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/BodyParts.h"
#include "tracked_players/body/Clothes.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax::athlete {

using namespace BoneIndex;

namespace {

constexpr std::array s_parts{BodyPart::Head,  BodyPart::Hair, BodyPart::Headwear, BodyPart::RightEye, BodyPart::LeftEye,
                             BodyPart::Limbs, BodyPart::Top,  BodyPart::Bottom,   BodyPart::Shoes};

/// Of the trunk and the right arm.
struct Bearing {
  Vector3 trunk, chest, neck, upperArm, forearm, hand;
};

constexpr std::array<Bearing, 6> s_bearings{{
    {{0, 1, -0.06f}, {0, 1, 0.10f}, {0, 1, 0.12f}, {0.16f, -1, 0.20f}, {-0.02f, -0.42f, 0.9f}, {-0.1f, -0.25f, 1}},
    {{0, 1, -0.14f}, {0, 1, 0.02f}, {0, 1, 0.14f}, {0.20f, -1, 0.24f}, {-0.95f, 0.10f, 0.42f}, {-1, 0.1f, -0.1f}},
    {{0, 1, 0.42f}, {0, 1, 0.62f}, {0, 1, 0.16f}, {0.20f, -1, 0.42f}, {-0.42f, -0.16f, 0.9f}, {-0.4f, -0.2f, 0.9f}},
    {{0, 1, 0.16f}, {0, 1, 0.30f}, {0, 1, 0.14f}, {0.10f, -0.9f, 0.50f}, {-0.32f, 0.86f, 0.26f}, {-0.2f, 1, -0.1f}},
    {{0, 1, 0.04f}, {0, 1, 0.16f}, {0, 1, 0.10f}, {0.26f, -0.9f, 0.42f}, {-0.74f, 0.50f, 0.72f}, {-0.42f, 0.8f, 0.5f}},
    {{0, 1, 0.04f}, {0, 1, 0.16f}, {0, 1, 0.10f}, {0.34f, -0.9f, 0.36f}, {-0.16f, 0.52f, 0.80f}, {0.1f, 0.8f, 0.5f}},
}};

struct Placed {
  Vector3 position;
  Quaternion turn;  // from the original pose
};

std::vector<Placed> Pose(AthleteBuild p_build, const Posture& p_posture) {
  const std::vector<Bone>& bones = BonesOf(p_build);
  const auto wayOf = [&](int p_bone) -> Vector3 {
    const bool isLeft = p_bone >= Clavicle + Side;
    const Posture::Side& side = isLeft ? p_posture.left : p_posture.right;
    switch (isLeft ? p_bone - Side : p_bone) {
      case Hips:
        return p_posture.trunk * 0.5f + Vector3{0, 0.5f, 0};
      case MidSpine:
        return p_posture.trunk;
      case UpperSpine:
        return p_posture.chest;
      case Neck:
        return p_posture.neck;
      case UpperArm:
        return side.upperArm;
      case Forearm:
        return side.forearm;
      case Hand:
        return side.hand;
      case Thigh:
        return side.thigh;
      case Shin:
        return side.shin;
      case Foot:
        return side.foot;
      default:
        return {};
    }
  };

  std::vector<Placed> placed(bones.size());
  for (std::size_t i = 0; i < bones.size(); ++i) {
    const Bone& bone = bones[i];
    if (bone.parent < 0) {
      placed[i].position = {0, Sitter::HipHeight, 0};
    } else {
      const Placed& parent = placed[static_cast<std::size_t>(bone.parent)];
      const Vector3 way = bone.position - bones[static_cast<std::size_t>(bone.parent)].position;
      placed[i] = {parent.position + parent.turn * way, parent.turn};
    }
    if (i == Head) placed[i].turn = Quaternion::Euler(0, p_posture.gaze, 0) * placed[i].turn;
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

Patch PatchOf(Vector2 p_uv) {
  return static_cast<Patch>(static_cast<int>(p_uv.x * PatchCount));
}

}  // namespace

Posture Posture::Of(Sitting p_sitting, AthleteBuild p_build) {
  const auto sideOf = [&](Sitting p_arm) {
    const Bearing& arm = s_bearings[static_cast<std::size_t>(p_arm)];
    const float apart = p_build == AthleteBuild::Man ? 0.13f : 0.07f;
    return Side{arm.upperArm, arm.forearm, arm.hand, {apart, -0.06f, 1}, {0, -1, 0.06f}, {0.12f, -0.52f, 0.85f}};
  };
  const Bearing& bearing = s_bearings[static_cast<std::size_t>(p_sitting)];
  Posture posture{bearing.trunk, bearing.chest, bearing.neck, sideOf(p_sitting), {}};
  // One hand is enough for a chin; the other arm lies on the knee.
  posture.left = sideOf(p_sitting == Sitting::HandAtChin ? Sitting::HandsOnKnees : p_sitting);
  Side& left = posture.left;
  for (Vector3* way : {&left.upperArm, &left.forearm, &left.hand, &left.thigh, &left.shin, &left.foot}) way->x *= -1;
  return posture;
}

std::optional<Posture> Posture::Of(const std::function<std::optional<Vector3>(int)>& p_jointAt) {
  bool isWhole = true;
  const auto at = [&](int p_joint) {
    const std::optional<Vector3> position = p_jointAt(p_joint);
    isWhole &= position.has_value();
    return position.value_or(Vector3());
  };
  const auto sideOf = [&](int p_shoulder, int p_hip, int p_toe, int p_pinky) {
    const Vector3 elbow = at(p_shoulder + 1), wrist = at(p_shoulder + 2), knee = at(p_hip + 1), ankle = at(p_hip + 2);
    return Side{elbow - at(p_shoulder), wrist - elbow, at(p_pinky) - wrist,
                knee - at(p_hip),       ankle - knee,  at(p_toe) - ankle};
  };
  const Vector3 neck = at(Joint::Neck), trunk = (neck - at(Joint::Hips)).Normalised(), nose = at(Joint::Nose) - neck;
  const Posture posture{trunk,
                        trunk,
                        trunk + Vector3{0, 1, 0.1f},
                        sideOf(Joint::RightShoulder, Joint::RightHip, Joint::RightBigToe, Joint::RightPinky),
                        sideOf(Joint::LeftShoulder, Joint::LeftHip, Joint::LeftBigToe, Joint::LeftPinky),
                        std::clamp(std::atan2(nose.x, nose.z) * RadiansToDegrees, -75.0f, 75.0f)};
  return isWhole ? std::optional(posture) : std::nullopt;
}

Posture Lerp(const Posture& p_from, const Posture& p_to, float p_share) {
  const auto side = [&](const Posture::Side& p_a, const Posture::Side& p_b) {
    return Posture::Side{Lerp(p_a.upperArm, p_b.upperArm, p_share), Lerp(p_a.forearm, p_b.forearm, p_share),
                         Lerp(p_a.hand, p_b.hand, p_share),         Lerp(p_a.thigh, p_b.thigh, p_share),
                         Lerp(p_a.shin, p_b.shin, p_share),         Lerp(p_a.foot, p_b.foot, p_share)};
  };
  return {Lerp(p_from.trunk, p_to.trunk, p_share),
          Lerp(p_from.chest, p_to.chest, p_share),
          Lerp(p_from.neck, p_to.neck, p_share),
          side(p_from.right, p_to.right),
          side(p_from.left, p_to.left),
          orlax::Lerp(p_from.gaze, p_to.gaze, p_share)};
}

void Sitter::Prepare(const AthleteLook& p_look) {
  for (const BodyPart part : s_parts) StartToGrow(p_look, part);
}

bool Sitter::IsReady(const AthleteLook& p_look) {
  return std::ranges::all_of(s_parts, [&](BodyPart p_part) { return IsGrown(p_look, p_part); });
}

Sitter::Sitter(const AthleteLook& p_look, const Color& p_trousers) : _look(p_look), _trousers(p_trousers) {
  for (const BodyPart part : s_parts) _parts.push_back({part, &Grown(p_look, part)});
}

Vector3 Sitter::NeckOf(Sitting p_sitting, AthleteBuild p_build) {
  return Pose(p_build, Posture::Of(p_sitting, p_build))[Head].position;
}

Surface Sitter::Sit(const Posture& p_posture, Fineness p_fineness, Shown p_shown) const {
  const std::vector<Bone>& bones = BonesOf(_look.build);
  const std::vector<Placed> pose = Pose(_look.build, p_posture);
  const bool hasTrousers = _look.build == AthleteBuild::Man;
  const Figure& figure = Figure::Of(_look.build);
  const float hem = HemHeight(_look.build), ankle = figure.ankle.y;
  const bool isForPicture = p_shown == Shown::Headless;

  Surface body;
  for (const Part& part : _parts) {
    const bool isOnHead = part.part == BodyPart::RightEye || part.part == BodyPart::LeftEye ||
                          part.part == BodyPart::Hair || part.part == BodyPart::Headwear;
    if (isOnHead && p_shown == Shown::Headless) continue;
    if (!isOnHead && part.part != BodyPart::Head && p_shown == Shown::Head) continue;
    const SkinnedSurface& skinned = part.grown->At(p_fineness);
    const auto colorOf = [&](Vector2 p_uv, bool p_isLeg) -> Color {
      const Patch patch = PatchOf(p_uv);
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
          return patch == Patch::White ? _look.skin : cloth(_look.shirt);  // no wrist bands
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
      if (p_shown == Shown::Headless && part.part == BodyPart::Head && p.y > figure.head.y) p = figure.head;
      constexpr float neck = 0.03f;  // as much of it as the head needs to stand on the body's own, and no shoulders
      if (p_shown == Shown::Head && part.part == BodyPart::Head && p.y < figure.head.y - neck) {
        p = figure.head - Vector3::Up() * neck;
      }
      const auto mainBone = static_cast<std::size_t>(std::ranges::max_element(skinned.weights[i].weights) -
                                                     skinned.weights[i].weights.begin());
      const int bone = (skinned.bones[skinned.weights[i].bones[mainBone]] - Clavicle) % Side + Clavicle;
      const bool isLeg = hasTrousers && part.part == BodyPart::Limbs && bone >= HipHalf;
      const bool isCloth =
          part.part == BodyPart::Top || part.part == BodyPart::Bottom || part.part == BodyPart::Headwear;
      if (isForPicture && isCloth) {
        p += surface.normals[i] * 0.010f;  // few triangles would let the skin through
        surface.colors[i] =
            LerpUnclamped(surface.colors[i], Color::White(), 0.7f);  // and make spots of what lies in creases
      }
      const Vector3 out = surface.normals[i];
      if (part.part == BodyPart::Top && PatchOf(surface.uvs[i]) == Patch::White) p -= out * 0.0045f;  // skin
      // Trousers are wider than the legs, and go over into the shorts above them.
      if (isLeg) {
        p += out * (p.y < hem ? LerpUnclamped(0.020f, 0.034f, Clamp01((p.y - ankle) / (hem - ankle)))
                              : LerpUnclamped(0.034f, 0.012f, Clamp01((p.y - hem) / 0.07f)));
      } else if (hasTrousers && part.part == BodyPart::Bottom) {
        p -= out * (0.014f * Clamp01((hem + 0.07f - p.y) / 0.07f));
      }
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
      // A collar of few triangles looks to all sides, and would have dark spots.
      if (isForPicture && part.part == BodyPart::Top && PatchOf(surface.uvs[i]) == Patch::Trim) {
        surface.normals[i].y = std::abs(surface.normals[i].y);
      }
      surface.colors[i] = (surface.colors[i] * colorOf(surface.uvs[i], isLeg)).WithAlpha(1);
    }
    body.Append(surface);
  }
  return body;
}

}  // namespace orlax::athlete
