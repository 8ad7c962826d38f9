/*
 * Defines the head's basic fields, on which skin, hair and headwear are all built, so that a
 * change here moves them together. They take folded points, and are below zero inside or where
 * something grows.
 */
#include "tracked_players/body/HeadShape.h"

namespace orlax::athlete {

float Skull(Vector3 p) {
  float d = Ellipsoid(p, {0, 0.046f, -0.014f}, {0.0745f, 0.0865f, 0.0960f});
  return Blend(d, Ellipsoid(p, {0, 0.030f, 0.030f}, {0.0600f, 0.0620f, 0.0560f}), 0.05f);  // forehead
}

float Scalp(Vector3 p, AthleteBuild p_build) {
  const bool isMan = p_build == AthleteBuild::Man;
  // The hairline's height over the ground plan of the head.
  const float front = SmoothStep(0, 1, (p.z - 0.015f) / 0.050f);
  const float back = SmoothStep(0, 1, (-0.012f - p.z) / 0.030f);
  const float temple = SmoothStep(0, 1, 1.0f - std::abs(p.x - 0.050f) / 0.030f) * front * 0.006f;
  // The hairline is 10 mm high at the sides, 78 mm in front and up to 6 mm more at the temples;
  // the next line lowers it behind.
  float line = LerpUnclamped(0.010f, 0.078f, front) + temple;
  line = LerpUnclamped(line, isMan ? -0.038f : -0.045f, back);
  const float around = Ellipsoid(p, {0.0780f, 0.0010f, -0.0080f}, {0.0200f, 0.0350f, 0.0210f});  // ears stay free
  return BlendCommon(line - p.y, -around, 0.010f);
}

float BeardGround(Vector3 p) {
  const float cheek = -0.010f - 0.30f * std::max(0.075f - p.x - 0.35f * p.z, 0.0f) * (p.z > 0.02f ? 1.0f : 0.0f);
  float d = p.y - std::min(cheek, -0.018f - 0.25f * (p.z - 0.03f));
  d = std::min(d, Ellipsoid(p, {0.012f, -0.0410f, 0.085f}, {0.024f, 0.0060f, 0.030f}));  // above the lip
  d = std::min(d, Ellipsoid(p, {0.066f, 0.002f, 0.022f}, {0.030f, 0.040f, 0.009f}));     // before the ear
  const float mouth = Ellipsoid(p, {0, -0.0562f, 0.085f}, {0.0225f, 0.0085f, 0.030f});
  const float ear = Ellipsoid(p, {0.0780f, 0.0010f, -0.0080f}, {0.0220f, 0.0390f, 0.0250f});
  // Areas were joined by min. Here max takes mouth, ear, lower neck and back of the head out
  // again.
  return std::max({d, -mouth, -ear, -0.115f - p.y + 0.3f * (0.06f - p.z), -0.012f - p.z});
}

}  // namespace orlax::athlete
