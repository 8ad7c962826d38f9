#pragma once

#include "tracked_players/body/BodyFields.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// All of a head is measured in metres from the middle between the ears, for a man: x to the side, y up, z to the face.
/// Faces of other shapes are stretched below the eyes.
struct HeadFrame {
  Vector3 origin;
  float size, width = 1, length = 1;

  explicit HeadFrame(const AthleteLook& p_look)
      : origin(Figure::Of(p_look.build).head +
               (p_look.build == AthleteBuild::Man ? Vector3{0, 0.070f, -0.002f} : Vector3{0, 0.067f, -0.002f})),
        size(p_look.build == AthleteBuild::Man ? 1.05f : 0.985f) {
    if (p_look.face == AthleteFace::Broad) {
      width = 1.02f;
    } else {
      width = 0.94f;
      length = 1.09f;
    }
  }

  Vector3 ToHead(Vector3 p) const {
    const Vector3 q = (p - origin) / size;
    const float low = q.y < 0.02f ? 1.0f / length : 1.0f;
    return {q.x / WidthAt(q.y), 0.02f + (q.y - 0.02f) * low, q.z};
  }
  Vector3 ToBody(Vector3 p) const {
    const float y = p.y < 0.02f ? 0.02f + (p.y - 0.02f) * length : p.y;
    return origin + Vector3{p.x * WidthAt(y), y, p.z} * size;
  }
  Bounds Box(Vector3 p_low, Vector3 p_high) const { return Bounds::FromCorners(ToBody(p_low), ToBody(p_high)); }
  /// A field of the head as one of the body. Heads are the same on both sides.
  template <class F>
  Field Wrap(F p_field) const {
    return [frame = *this, p_field](Vector3 p) { return p_field(BodyFields::Fold(frame.ToHead(p))) * frame.size; };
  }

 private:
  float WidthAt(float p_height) const {
    return LerpUnclamped(width, 1.0f, SmoothStep(0, 1, (p_height + 0.03f) / 0.06f));
  }
};

// In the head's own measures:

float Skull(Vector3 p);
/// Everything but the eyes: with brows, nose, mouth and ears.
float Face(Vector3 p, AthleteBuild p_build);
/// Below zero where hair grows: above a line from the forehead over the temples and round the ears to the neck.
float Scalp(Vector3 p, AthleteBuild p_build);
/// How far a point is above the middle of a headband.
inline float AboveHeadband(Vector3 p) {
  return p.y - (0.056f + 0.16f * p.z);
}
/// Below zero where a beard grows: from the ears along the jaw to the chin, and round the mouth.
float BeardGround(Vector3 p);
/// The height of a cap's lower edge.
inline float CapEdge(Vector3 p) {
  return 0.030f + 0.20f * p.z;
}

}  // namespace orlax::athlete
