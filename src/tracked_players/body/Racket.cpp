/*
 * Builds a racket from tubes along its handle, throat, head and strings, all in metres from the
 * end of the handle. MakeFrame makes all but the strings and moves the result down to fit the
 * hand; strings are added after that move and carry the same offset themselves. The shadow uses
 * the frame alone, with a head twice as thick.
 */
#include "tracked_players/body/Racket.h"

#include <cmath>

#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

// Metres from the end of the handle
constexpr float GripLength = 0.195f;
// With the half length below, the head runs from 0.345 to 0.685 along z.
constexpr float HeadCentre = 0.515f;
constexpr float HeadHalfLength = 0.170f;
constexpr float HeadHalfWidth = 0.130f;
constexpr float HandHeight = 0.010f;

Tube Flat(float p_halfWidth, float p_halfHeight, Patch p_patch) {
  return {Vector3::Up(), p_halfWidth, p_halfHeight, 8, false, UvOf(p_patch)};
}

/// Closes a tube of eight sides that runs along z.
void AddCap(Surface& p_surface, float p_z, float p_halfWidth, float p_halfHeight, float p_facing) {
  // The cap gets corners of its own instead of sharing the tube's, since its normals point along
  // z.
  const auto first = static_cast<std::uint32_t>(p_surface.positions.size());
  for (int k = 0; k < 8; ++k) {
    // A negative facing runs round the other way, which turns the winding of the triangles so that
    // they face down the handle.
    const float angle = p_facing * 2 * Pi * (static_cast<float>(k) + 0.5f) / 8;
    p_surface.positions.push_back({std::cos(angle) * p_halfWidth, std::sin(angle) * p_halfHeight, p_z});
    p_surface.normals.push_back({0, 0, p_facing});
    p_surface.colors.push_back(Color::White());
    p_surface.uvs.push_back(UvOf(Patch::White));
  }
  for (std::uint32_t k = 2; k < 8; ++k) {
    p_surface.indices.insert(p_surface.indices.end(), {first, first + k - 1, first + k});
  }
}

// 0 degrees is the tip, 90 the side toward positive x and 180 the throat.
Vector3 OnHead(float p_degrees) {
  const float angle = p_degrees * DegreesToRadians;
  // Fuller than an ellipse toward the tip.
  return {std::sin(angle) * HeadHalfWidth * (1.0f + 0.03f * std::cos(angle)), 0,
          HeadCentre + std::cos(angle) * HeadHalfLength};
}

/// All but the strings. The hand holds it a little above its origin.
Surface MakeFrame(float p_headThickness) {
  Surface racket;
  std::vector<Vector3> head;
  // Ends at 352 degrees; the closed tube makes the last step back to the tip, so that point must
  // not be repeated.
  for (int degrees = 0; degrees < 360; degrees += 8) head.push_back(OnHead(static_cast<float>(degrees)));
  Tube frame = Flat(p_headThickness / 2, 0.0110f, Patch::Fabric);
  frame.closed = true;
  AddTube(racket, head, frame);

  for (const float side : {-1.0f, 1.0f}) {  // the throat
    // Gives 146 degrees for the side at positive x and 214 for the other, so the two arms don't
    // cross.
    const Vector3 end = OnHead(180.0f - side * 34.0f);
    const Vector3 start{side * 0.008f, 0, GripLength + 0.010f};
    const Vector3 middle{side * 0.030f, 0, GripLength + 0.085f};
    std::vector<Vector3> path;
    for (int i = 0; i <= 8; ++i) {
      const float t = static_cast<float>(i) / 8;
      // A quadratic Bézier curve: it starts at the handle and ends on the head, while the middle
      // point only pulls it and isn't passed through.
      path.push_back(start * ((1 - t) * (1 - t)) + middle * (2 * t * (1 - t)) + end * (t * t));
    }
    AddTube(racket, path, Flat(0.0075f, 0.0105f, Patch::Trim));
  }

  const float top = GripLength + 0.030f;
  AddTube(racket, {{0, 0, 0.012f}, {0, 0, GripLength}, {0, 0, top}}, Flat(0.0160f, 0.0145f, Patch::White));
  AddTube(racket, {{0, 0, -0.003f}, {0, 0, 0.012f}}, Flat(0.0185f, 0.0165f, Patch::White));
  AddCap(racket, -0.003f, 0.0185f, 0.0165f, -1);
  AddCap(racket, top, 0.0160f, 0.0145f, 1);
  for (Vector3& p : racket.positions) p.y -= HandHeight;
  return racket;
}

}  // namespace

Surface MakeRacketShadow() {
  return MakeFrame(0.024f);
}

Surface MakeRacket() {
  Surface racket = MakeFrame(0.012f);
  const Tube string{Vector3::Up(), 0.0008f, 0.0008f, 4, false, UvOf(Patch::Dark)};
  for (int i = -7; i <= 7; ++i) {
    const float x = static_cast<float>(i) * 0.0155f;
    // Half the chord of the head's ellipse at x. The outermost string, at 0.1085, reaches 0.094
    // each way; x has to stay below the half width, or the root has no real value.
    const float reach = std::sqrt(1 - x * x / (HeadHalfWidth * HeadHalfWidth)) * HeadHalfLength;
    // The strings along z lie 0.6 mm above the middle plane and those across as far below it, so
    // the two sets don't share one plane.
    AddTube(racket, {{x, 0.0006f - HandHeight, HeadCentre - reach}, {x, 0.0006f - HandHeight, HeadCentre + reach}},
            string);
  }
  for (int i = -8; i <= 8; ++i) {
    const float z = static_cast<float>(i) * 0.0185f;
    const float reach = std::sqrt(1 - z * z / (HeadHalfLength * HeadHalfLength)) * HeadHalfWidth;
    AddTube(racket, {{-reach, -0.0006f - HandHeight, HeadCentre + z}, {reach, -0.0006f - HandHeight, HeadCentre + z}},
            string);
  }
  return racket;
}

}  // namespace orlax::athlete
