/*
 * Builds the mesh of a person who sits. A posture holds only the directions in which bones point;
 * Pose walks down the skeleton with them and finds where each bone ends up and how it has turned
 * from the original pose. Sit then copies the grown parts that are to be seen, shifts their
 * corners while they are still in the original pose, bends them with the posed bones, multiplies
 * the look's colours into them and joins them into one surface. Prepare and IsReady let a caller
 * have the parts grown before it constructs a sitter.
 */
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

// One row for each Sitting, in the order of that enum, because Posture::Of takes its value as the
// index. The fourth row is HandAtChin: its forearm has a y of 0.86 and so points up.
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

// Goes from the root outwards in one pass, so a parent must stand before its children in BonesOf.
// The posture changes directions only; the distances between bones stay those of the build.
std::vector<Placed> Pose(AthleteBuild p_build, const Posture& p_posture) {
  const std::vector<Bone>& bones = BonesOf(p_build);
  const auto wayOf = [&](int p_bone) -> Vector3 {
    const bool isLeft = p_bone >= Clavicle + Side;
    const Posture::Side& side = isLeft ? p_posture.left : p_posture.right;
    switch (isLeft ? p_bone - Side : p_bone) {
      case Hips:
        // The hips lean half as far as the trunk: a trunk of (0, 1, 0.42) gives (0, 1, 0.21).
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
    // Multiplied from the left, the gaze turns the head about the upright axis, however much the
    // neck leans.
    if (i == Head) placed[i].turn = Quaternion::Euler(0, p_posture.gaze, 0) * placed[i].turn;
    const Vector3 way = wayOf(static_cast<int>(i));
    if (way == Vector3()) continue;
    // The bone starts with its parent's turn. The shortest turn from where its axis then points to
    // the wanted direction goes on top, so a twist that comes from the parent stays.
    const Quaternion turn = placed[i].turn;
    placed[i].turn = (Quaternion::FromTo(turn * bone.rotation.Up(), way) * turn).Normalised();
  }
  // Helpers take a turn between those of two other bones, halfway for a swing of 0.5. They come
  // last because the loop above has to settle those turns first.
  for (const HelperBone& helper : HelperBones()) {
    placed[static_cast<std::size_t>(helper.bone)].turn =
        Slerp(placed[static_cast<std::size_t>(helper.reference)].turn,
              placed[static_cast<std::size_t>(helper.source)].turn, helper.swing);
  }
  return placed;
}

Patch PatchOf(Vector2 p_uv) {
  // A corner's u carries the number of its patch in steps of 1 / PatchCount: 2.5 / PatchCount is
  // cut down to 2. A u of 1 would give PatchCount itself, so u has to stay below it.
  return static_cast<Patch>(static_cast<int>(p_uv.x * PatchCount));
}

bool HasTrousers(AthleteBuild p_build) {
  return p_build == AthleteBuild::Man;
}

bool IsCloth(BodyPart p_part) {
  return p_part == BodyPart::Top || p_part == BodyPart::Bottom || p_part == BodyPart::Headwear;
}

bool IsSeen(BodyPart p_part, Sitter::Shown p_shown) {
  const bool isOnHead = p_part == BodyPart::RightEye || p_part == BodyPart::LeftEye || p_part == BodyPart::Hair ||
                        p_part == BodyPart::Headwear;
  // The Head part passes in each of the three cases, because the neck belongs to it; CutAtNeck
  // takes away what is too much.
  if (p_shown == Sitter::Shown::Headless) return !isOnHead;
  return p_shown == Sitter::Shown::All || isOnHead || p_part == BodyPart::Head;
}

/// Draws together what isn't shown of the head, or of what is below it.
Vector3 CutAtNeck(Vector3 p_position, AthleteBuild p_build, Sitter::Shown p_shown) {
  constexpr float neck = 0.03f;  // as much of it as the head needs to stand on the body's own, and no shoulders
  const Vector3 head = Figure::Of(p_build).head;
  // Corners are drawn to one point instead of being removed, so indices and weights stay valid,
  // and triangles wholly beyond the cut shrink to nothing. Headless keeps what is up to head.y and
  // Head what is down to 3 cm below it, so the two overlap.
  if (p_shown == Sitter::Shown::Headless && p_position.y > head.y) return head;
  if (p_shown == Sitter::Shown::Head && p_position.y < head.y - neck) return head - Vector3::Up() * neck;
  return p_position;
}

/// Whether the bone that a corner follows most is one of a leg.
bool IsOnLeg(const SkinnedSurface& p_skinned, std::size_t p_corner) {
  const BoneWeights& weights = p_skinned.weights[p_corner];
  const auto main = std::ranges::max_element(weights.weights) - weights.weights.begin();
  const int bone = p_skinned.bones[weights.bones[static_cast<std::size_t>(main)]];
  // Brings a left bone back to its right counterpart before the comparison. For a number below
  // Clavicle the remainder isn't positive, so a bone of the trunk doesn't rise above Clavicle
  // here.
  return (bone - Clavicle) % Side + Clavicle >= HipHalf;
}

/// How far a corner moves out, in metres, so that one cloth lies over the other and both over the skin.
float RoomBelow(BodyPart p_part, Patch p_patch, bool p_isLeg, float p_height, AthleteBuild p_build) {
  if (p_part == BodyPart::Top && p_patch == Patch::White) return -0.0045f;  // skin
  if (!HasTrousers(p_build)) return 0;
  // Trousers are wider than the legs, and go over into the shorts above them.
  constexpr float over = 0.07f;
  const float hem = HemHeight(p_build), ankle = Figure::Of(p_build).ankle.y;
  // Shorts draw in where the trouser leg has to cover them: 14 mm at the hem and below, nothing
  // from 7 cm above it. Halfway, at 3.5 cm, they sink 7 mm while the leg stands out 23 mm.
  if (p_part == BodyPart::Bottom) return -0.014f * Clamp01((hem + over - p_height) / over);
  if (!p_isLeg) return 0;
  // Both branches give 34 mm at the hem, so the trouser leg has no step there.
  return p_height < hem ? LerpUnclamped(0.020f, 0.034f, Clamp01((p_height - ankle) / (hem - ankle)))
                        : LerpUnclamped(0.034f, 0.012f, Clamp01((p_height - hem) / over));
}

/// Takes a corner along with its bones.
void Bend(Vector3& p_position, Vector3& p_normal, const SkinnedSurface& p_skinned, std::size_t p_corner,
          AthleteBuild p_build, const std::vector<Placed>& p_pose) {
  const std::vector<Bone>& bones = BonesOf(p_build);
  const BoneWeights& weights = p_skinned.weights[p_corner];
  Vector3 position, normal;
  for (std::size_t i = 0; i < weights.weights.size(); ++i) {
    const float weight = weights.weights[i];
    if (weight <= 0) continue;
    const auto bone = static_cast<std::size_t>(p_skinned.bones[weights.bones[i]]);
    // Each bone carries the corner as if it were fixed to that bone alone, and the weights mix the
    // results. They have to add up to 1, or the corner would shift towards the origin or away from
    // it.
    position += (p_pose[bone].position + p_pose[bone].turn * (p_position - bones[bone].position)) * weight;
    normal += p_pose[bone].turn * p_normal * weight;
  }
  p_position = position;
  p_normal = normal.Normalised();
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
  // The left side was filled with directions for a right one, so x is mirrored: a man's left thigh
  // gets -0.13.
  for (Vector3* way : {&left.upperArm, &left.forearm, &left.hand, &left.thigh, &left.shin, &left.foot}) way->x *= -1;
  return posture;
}

std::optional<Posture> Posture::Of(const std::function<std::optional<Vector3>(int)>& p_jointAt) {
  bool isWhole = true;
  // A missing joint counts as the origin so that the sums can go on; isWhole remembers it, and the
  // whole posture is dropped at the end.
  const auto at = [&](int p_joint) {
    const std::optional<Vector3> position = p_jointAt(p_joint);
    isWhole &= position.has_value();
    return position.value_or(Vector3());
  };
  const auto sideOf = [&](int p_shoulder, int p_hip, int p_toe, int p_pinky) {
    // Relies on the joints' numbers: elbow and wrist follow their shoulder, knee and ankle their
    // hip.
    const Vector3 elbow = at(p_shoulder + 1), wrist = at(p_shoulder + 2), knee = at(p_hip + 1), ankle = at(p_hip + 2);
    return Side{elbow - at(p_shoulder), wrist - elbow, at(p_pinky) - wrist,
                knee - at(p_hip),       ankle - knee,  at(p_toe) - ankle};
  };
  const Vector3 neck = at(Joint::Neck), trunk = (neck - at(Joint::Hips)).Normalised(), nose = at(Joint::Nose) - neck;
  // The neck comes out about halfway between the trunk and upright. A nose as far to the right of
  // the neck as ahead of it gives a gaze of 45 degrees; one that seems to be behind the neck is
  // held at 75.
  const Posture posture{trunk,
                        trunk,
                        trunk + Vector3{0, 1, 0.1f},
                        sideOf(Joint::RightShoulder, Joint::RightHip, Joint::RightBigToe, Joint::RightPinky),
                        sideOf(Joint::LeftShoulder, Joint::LeftHip, Joint::LeftBigToe, Joint::LeftPinky),
                        std::clamp(std::atan2(nose.x, nose.z) * RadiansToDegrees, -75.0f, 75.0f)};
  return isWhole ? std::optional(posture) : std::nullopt;
}

// Mixes the directions component by component and leaves their length as it comes. Two opposite
// ones can meet at zero halfway, which Pose takes as no direction at all.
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
  // Only pointers are kept, so what Grown returns must outlive the sitter and its copies.
  for (const BodyPart part : s_parts) _parts.push_back({part, &Grown(p_look, part)});
}

Vector3 Sitter::NeckOf(Sitting p_sitting, AthleteBuild p_build) {
  return Pose(p_build, Posture::Of(p_sitting, p_build))[Head].position;
}

Surface Sitter::Sit(const Posture& p_posture, Fineness p_fineness, Shown p_shown) const {
  const std::vector<Placed> pose = Pose(_look.build, p_posture);
  const bool isForPicture = p_shown == Shown::Headless;
  Surface body;
  for (const Part& part : _parts) {
    if (!IsSeen(part.part, p_shown)) continue;
    const SkinnedSurface& skinned = part.grown->At(p_fineness);
    Surface surface = skinned.surface;
    for (std::size_t i = 0; i < surface.positions.size(); ++i) {
      Vector3& position = surface.positions[i];
      Vector3& normal = surface.normals[i];
      Color& color = surface.colors[i];
      const Patch patch = PatchOf(surface.uvs[i]);
      // Cutting and widening compare a corner with heights of the original pose, so both must come
      // before Bend.
      if (part.part == BodyPart::Head) position = CutAtNeck(position, _look.build, p_shown);
      if (isForPicture && IsCloth(part.part)) {
        position += normal * 0.010f;                         // few triangles would let the skin through
        color = LerpUnclamped(color, Color::White(), 0.7f);  // and make spots of what lies in creases
      }
      const bool isLeg = part.part == BodyPart::Limbs && IsOnLeg(skinned, i);
      position += normal * RoomBelow(part.part, patch, isLeg, position.y, _look.build);
      Bend(position, normal, skinned, i, _look.build, pose);
      // A collar of few triangles looks to all sides, and would have dark spots.
      if (isForPicture && part.part == BodyPart::Top && patch == Patch::Trim) normal.y = std::abs(normal.y);
      color = (color * ColorOf(part.part, patch, isLeg)).WithAlpha(1);
    }
    body.Append(surface);
  }
  return body;
}

// Gives the paint that Sit multiplies with the colour a corner was grown with, which is how
// creases stay dark.
Color Sitter::ColorOf(BodyPart p_part, Patch p_patch, bool p_isLeg) const {
  const bool hasTrousers = HasTrousers(_look.build);
  const auto cloth = [&](const Color& p_fabric) {
    return p_patch == Patch::Fabric ? p_fabric : p_patch == Patch::Trim ? _look.trim : Color::Hex(0xf2f2ee);
  };
  switch (p_part) {
    case BodyPart::Head:
      return _look.skin;
    case BodyPart::Limbs:
      return p_isLeg && hasTrousers ? _trousers : _look.skin;
    case BodyPart::Hair:
      return _look.hair;
    case BodyPart::Headwear:
      return cloth(_look.headwearColor);
    case BodyPart::Top:
      return p_patch == Patch::White ? _look.skin : cloth(_look.shirt);  // no wrist bands
    case BodyPart::Bottom:
      return hasTrousers ? _trousers : cloth(_look.shorts);
    case BodyPart::Shoes:
      return cloth(_look.shoes);
    // The eyes end here; white leaves them the colours they were grown with.
    default:
      return Color::White();
  }
}

}  // namespace orlax::athlete
