#pragma once

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// All of a head is measured in metres from the middle between the ears, for a man: x to the side, y up, z to the face.
struct HeadFrame {
  Vector3 origin;
  float size;

  explicit HeadFrame(AthleteBuild p_build)
      : origin(Figure::Of(p_build).head +
               (p_build == AthleteBuild::Man ? Vector3{0, 0.077f, -0.002f} : Vector3{0, 0.073f, -0.002f})),
        size(p_build == AthleteBuild::Man ? 1.0f : 0.945f) {}

  Vector3 ToHead(Vector3 p) const { return (p - origin) / size; }
  Vector3 ToBody(Vector3 p) const { return origin + p * size; }
  Bounds Box(Vector3 p_low, Vector3 p_high) const { return Bounds::FromCorners(ToBody(p_low), ToBody(p_high)); }
  /// A field of the head as one of the body. Heads are the same on both sides.
  template <class F>
  Field Wrap(F p_field) const {
    return [frame = *this, p_field](Vector3 p) { return p_field(BodyFields::Fold(frame.ToHead(p))) * frame.size; };
  }
};

// In the head's own measures:

float Skull(Vector3 p);
/// Below zero where hair grows: above a line from the forehead over the temples and round the ears to the neck.
float Scalp(Vector3 p, AthleteBuild p_build);
/// How far a point is above the middle of a headband.
inline float AboveHeadband(Vector3 p) {
  return p.y - (0.056f + 0.16f * p.z);
}
/// The height of a cap's lower edge.
inline float CapEdge(Vector3 p) {
  return 0.036f + 0.12f * p.z;
}

}  // namespace orlax::athlete
