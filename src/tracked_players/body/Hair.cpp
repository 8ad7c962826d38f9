#include <cmath>

#include "tracked_players/body/Head.h"
#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

namespace {

/// From -1 to 1: combed back, in strands of uneven width that part and meet again.
float Strands(Vector3 p) {
  const float around = std::atan2(p.x, p.y - 0.02f);
  const float drift = std::sin(p.z * 46.0f + around * 5.0f) * 0.9f + std::sin(p.z * 95.0f - around * 8.0f) * 0.45f;
  const float wide = std::sin(around * 19.0f + drift);
  const float fine = std::sin(around * 47.0f + drift * 2.3f + p.z * 22.0f);
  return wide * 0.55f + fine * 0.45f;
}

float Hair(Vector3 p, AthleteBuild p_build, AthleteHeadwear p_headwear) {
  const bool isMan = p_build == AthleteBuild::Man;
  const float top = SmoothStep(0, 1, (p.y - 0.03f) / 0.08f);
  float thickness = isMan ? LerpUnclamped(0.0045f, 0.0140f, top) : LerpUnclamped(0.0060f, 0.0085f, top);
  if (p_headwear == AthleteHeadwear::Headband) {  // it presses the hair down
    thickness = LerpUnclamped(0.0045f, thickness, SmoothStep(0, 1, (std::abs(AboveHeadband(p)) - 0.014f) / 0.032f));
  }
  float d = Skull(p) - thickness - Strands(p) * 0.0011f;
  d = BlendCommon(d, Scalp(p, p_build), 0.012f);
  if (!isMan) {
    const float strands = std::sin(std::atan2(p.x, p.z + 0.13f) * 9.0f) * 0.0012f;
    float tail = Rod(p, {0, 0.060f, -0.100f}, {0, 0.066f, -0.128f}, 0.0150f, 0.0170f);
    tail = Blend(tail, Rod(p, {0, 0.066f, -0.128f}, {0, 0.020f, -0.160f}, 0.0170f, 0.0250f), 0.020f);
    tail = Blend(tail, Rod(p, {0, 0.020f, -0.160f}, {0, -0.090f, -0.160f}, 0.0250f, 0.0210f), 0.020f);
    tail = Blend(tail, Rod(p, {0, -0.090f, -0.160f}, {0, -0.165f, -0.145f}, 0.0210f, 0.0060f), 0.020f);
    d = Blend(d, tail - strands, 0.008f);
  }
  return d;
}

}  // namespace

Surface GrowHair(AthleteBuild p_build, AthleteHeadwear p_headwear) {
  const HeadFrame frame(p_build);
  const bool isMan = p_build == AthleteBuild::Man;
  Surface hair = Grow(frame.Wrap([&](Vector3 p) { return Hair(p, p_build, p_headwear); }),
                      frame.Box({-0.11f, isMan ? -0.07f : -0.19f, isMan ? -0.14f : -0.20f}, {0.11f, 0.165f, 0.12f}),
                      0.0062f * frame.size, 3000);
  // What lies below the skin is never seen.
  hair = Cut(hair, frame.Wrap([&](Vector3 p) {
    // A ponytail comes out of a cap at the back.
    const bool isHidden = p_headwear == AthleteHeadwear::Cap && p.z > -0.108f;
    return std::max(-(Skull(p) + 0.003f), isHidden ? p.y - CapEdge(p) - 0.010f : -1.0f);
  }));
  for (std::size_t i = 0; i < hair.positions.size(); ++i) {
    const float groove = Strands(BodyFields::Fold(frame.ToHead(hair.positions[i])));
    hair.colors[i] = hair.colors[i] * (1.0f + 0.18f * groove);
  }
  return hair;
}

}  // namespace orlax::athlete
