/*
 * Builds the hair and the beard as fields that are below zero inside, and turns them into one
 * mesh. Hair lays a textured layer over the skull, keeps it to the scalp and adds what is tied
 * back, while Beard lays a layer over the face. GrowHair meshes both through the HeadFrame, cuts
 * away what lies under the skin or a cap, and then shades the corners with the texture that also
 * shaped the hair, so that dark streaks fall into its grooves.
 */
#include <cmath>

#include "tracked_players/body/Head.h"
#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

namespace {

/// From -1 to 1: combed back, in strands of uneven width that part and meet again.
float Strands(Vector3 p) {
  // The angle goes round an axis from front to back, so that strands run along z, over the head
  // toward its back.
  const float around = std::atan2(p.x, p.y - 0.02f);
  const float drift = std::sin(p.z * 46.0f + around * 5.0f) * 0.9f + std::sin(p.z * 95.0f - around * 8.0f) * 0.45f;
  const float wide = std::sin(around * 19.0f + drift);
  const float fine = std::sin(around * 47.0f + drift * 2.3f + p.z * 22.0f);
  return wide * 0.55f + fine * 0.45f;
}

/// From -1 to 1: locks of a centimetre, each lying another way.
float Locks(Vector3 p) {
  // A wave is 2 pi / 330 long, about 19 mm, so that a lock, which is half of one, is nearly a
  // centimetre wide.
  const Vector3 q = p * 330.0f;
  const float a = std::sin(q.x + 1.7f * std::sin(q.y * 0.43f + q.z * 0.31f));
  const float b = std::sin(q.y * 0.9f + 1.9f * std::sin(q.z * 0.47f + q.x * 0.29f));
  const float c = std::sin(q.z + 1.8f * std::sin(q.x * 0.41f + q.y * 0.37f));
  return (a * b + b * c + c * a) / 1.6f;
}

float Texture(Vector3 p, AthleteHair p_hairstyle) {
  return p_hairstyle == AthleteHair::Curls ? Locks(p) : Strands(p);
}

/// What is tied together at the back of the head.
float Tied(Vector3 p, AthleteHair p_hairstyle) {
  const float strands = std::sin(std::atan2(p.x, p.z + 0.13f) * 9.0f) * 0.0012f;
  if (p_hairstyle == AthleteHair::Bun) {
    // Twice the angle plus the distance makes a spiral of two arms, with ridges 2 pi / 420, about
    // 15 mm, apart.
    const float turns = std::sin(std::atan2(p.x, p.y - 0.095f) * 2 + Distance(p, {0, 0.095f, -0.115f}) * 420) * 0.0016f;
    return Ellipsoid(p, {0, 0.095f, -0.108f}, {0.037f, 0.034f, 0.031f}) - turns;
  }
  // Each further rod begins where the last one ended and with the same radius, so that the tail
  // has no steps.
  float tail = Rod(p, {0, 0.060f, -0.100f}, {0, 0.066f, -0.128f}, 0.0150f, 0.0170f);
  tail = Blend(tail, Rod(p, {0, 0.066f, -0.128f}, {0, 0.020f, -0.160f}, 0.0170f, 0.0250f), 0.020f);
  tail = Blend(tail, Rod(p, {0, 0.020f, -0.160f}, {0, -0.090f, -0.160f}, 0.0250f, 0.0210f), 0.020f);
  return Blend(tail, Rod(p, {0, -0.090f, -0.160f}, {0, -0.165f, -0.145f}, 0.0210f, 0.0060f), 0.020f) - strands;
}

float Hair(Vector3 p, const AthleteLook& p_look) {
  const bool isMan = p_look.build == AthleteBuild::Man;
  // From 0 at a height of 3 cm to 1 at 11 cm. At 7 cm a man's plain hair is midway between 4.5 and
  // 14 mm: 9.25 mm.
  const float top = SmoothStep(0, 1, (p.y - 0.03f) / 0.08f);
  float thickness = isMan ? LerpUnclamped(0.0045f, 0.0140f, top) : LerpUnclamped(0.0060f, 0.0085f, top);
  float depth = 0.0011f;
  if (p_look.hairstyle == AthleteHair::Cropped) thickness = LerpUnclamped(0.0016f, 0.0045f, top);
  if (p_look.hairstyle == AthleteHair::Curls) {
    thickness = LerpUnclamped(0.0050f, 0.0260f, top);
    depth = LerpUnclamped(0.0012f, 0.0034f, top);
  }
  if (p_look.headwear == AthleteHeadwear::Headband || p_look.headwear == AthleteHeadwear::Visor) {
    // It presses the hair down.
    const float free = SmoothStep(0, 1, (std::abs(AboveHeadband(p)) - 0.014f) / 0.032f);
    // Up to 14 mm from the band's middle the hair is 4.5 mm thick and smooth; from 46 mm on the
    // band no longer changes it.
    thickness = LerpUnclamped(0.0045f, thickness, free);
    depth *= free;
  }
  if (p_look.headwear == AthleteHeadwear::Cap) {  // so does this
    const float free = SmoothStep(0, 1, (CapEdge(p) - p.y - 0.004f) / 0.024f);
    thickness = LerpUnclamped(0.0020f, thickness, free);
    depth *= free;
  }
  float d = Skull(p) - thickness - Texture(p, p_look.hairstyle) * depth;
  d = BlendCommon(d, Scalp(p, p_look.build), 0.012f);
  return isMan ? d : Blend(d, Tied(p, p_look.hairstyle), 0.008f);
}

float Beard(Vector3 p, AthleteBuild p_build) {
  // It becomes thin toward its edge and goes below the skin there.
  const float inside = SmoothStep(0, 1, (-BeardGround(p) + 0.001f) / 0.018f);
  // The layer starts 1.6 mm below the skin and rises by 5.2 mm where inside is 1, so that it
  // stands about 3.6 mm above it.
  return Face(p, p_build) + 0.0016f - inside * (0.0052f + 0.0005f * Locks(p * 1.6f)) - 0.0005f * Strands(p * 1.7f);
}

}  // namespace

Surface GrowHair(const AthleteLook& p_look) {
  const HeadFrame frame(p_look);
  const bool isMan = p_look.build == AthleteBuild::Man;
  const bool isCurly = p_look.hairstyle == AthleteHair::Curls;
  Surface hair;
  if (p_look.headwear < AthleteHeadwear::IceHelmet) {  // a helmet hides it all
    hair = Grow(frame.Wrap([&](Vector3 p) { return Hair(p, p_look); }),
                frame.Box({-0.12f, isMan ? -0.07f : -0.19f, isMan ? -0.15f : -0.20f}, {0.12f, 0.175f, 0.12f}),
                (isCurly ? 0.0052f : 0.0062f) * frame.size, isCurly ? 2800 : 2400);
  }
  // What lies below the skin is never seen.
  hair = Cut(hair, frame.Wrap([&](Vector3 p) {
    // A ponytail comes out of a cap at the back.
    const bool isHidden = p_look.headwear == AthleteHeadwear::Cap && (isMan || p.z > -0.108f);
    // Cut removes what is above zero. Where no cap hides the hair, -1 leaves the decision to the
    // skull.
    return std::max(-(Skull(p) + 0.003f), isHidden ? p.y - CapEdge(p) - 0.004f : -1.0f);
  }));
  // A beard is grown below a helmet too, where the hair is still empty.
  if (p_look.hasBeard) {
    Surface beard = Grow(frame.Wrap([&](Vector3 p) { return Beard(p, p_look.build); }),
                         frame.Box({-0.10f, -0.135f, -0.03f}, {0.10f, 0.050f, 0.125f}), 0.0045f * frame.size, 1500);
    hair.Append(Cut(beard, frame.Wrap([&](Vector3 p) { return -(Face(p, p_look.build) + 0.0004f); })));
  }
  for (std::size_t i = 0; i < hair.positions.size(); ++i) {
    // The corners are in the body's metres, so they go back to the head's folded measures, in
    // which the texture shaped the hair.
    const float groove = Texture(BodyFields::Fold(frame.ToHead(hair.positions[i])), p_look.hairstyle);
    hair.colors[i] = hair.colors[i] * (1.0f + 0.18f * groove);
  }
  return hair;
}

}  // namespace orlax::athlete
