/*
 * Collects paint for the ground as flat strips, whose real place the shader works out from metres
 * and edges. `AddLine` and `AddArc` make strips around a middle line; box and area are made of
 * lines, while a sector is a fan of strips that start at its centre. They gather in one sketch,
 * and `Finish` turns it into a mesh beside the surface. The corners of that mesh are therefore not
 * places in the usual sense.
 */
#include "venues/pitches/PitchMarks.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "venues/ArenaPictures.h"

namespace orlax {

namespace {

/// Corners that stand beside each other on a line: in its middle, and half its width away.
MeshSketch::Corner MarkCorner(const PitchMarks::Spot& p_spot, Vector2 p_aside, float p_side, float p_half,
                              const Color& p_color) {
  // The height of the place carries half the width, not a height. The normal carries the direction
  // aside, with the side in its y: 1 or -1 for the rims, 0 for the middle. The picture coordinate
  // carries the edge.
  return {{p_spot.metres.x, p_half, p_spot.metres.y}, {p_aside.x, p_side, p_aside.y}, p_color, p_spot.edge};
}

PitchMarks::Spot Moved(const PitchMarks::Spot& p_spot, Vector2 p_way) {
  return {p_spot.metres + p_way, p_spot.edge};
}

}  // namespace

// The two ends must differ, or there is no direction to run in.
void PitchMarks::AddLine(const Spot& p_from, const Spot& p_to, float p_width, const Color& p_color) {
  constexpr float field = 1000;  // what lies at different edges is far apart
  // Metres alone would mislead: a halfway line from 0.14 within one edge to 0.14 within the other
  // differs by -0.28 in metres, which points backwards. With the edges it is 2000 - 0.28, and
  // points the right way.
  const Vector2 way = (p_to.metres - p_from.metres + (p_to.edge - p_from.edge) * field).Normalised();
  const Vector2 aside{-way.y, way.x};
  const float half = p_width / 2;
  _sketch.AddFace({MarkCorner(p_from, aside, 1, half, p_color), MarkCorner(p_to, aside, 1, half, p_color),
                   MarkCorner(p_to, aside, -1, half, p_color), MarkCorner(p_from, aside, -1, half, p_color)});
}

void PitchMarks::AddBox(const Spot& p_low, const Spot& p_high, float p_width, const Color& p_color) {
  const float half = p_width / 2;
  // Half a width inwards, so that the outer rim of the paint lies on the given spots.
  const Spot low = Moved(p_low, {half, half}), high = Moved(p_high, {-half, -half});
  for (const float z : {0.0f, 1.0f}) {
    const Spot& side = z == 0 ? low : high;
    AddLine({{p_low.metres.x, side.metres.y}, {p_low.edge.x, side.edge.y}},
            {{p_high.metres.x, side.metres.y}, {p_high.edge.x, side.edge.y}}, p_width, p_color);
    // Shorter by a width at both ends, since the lines along x already cover the corners.
    AddLine({{side.metres.x, p_low.metres.y + p_width}, {side.edge.x, p_low.edge.y}},
            {{side.metres.x, p_high.metres.y - p_width}, {side.edge.x, p_high.edge.y}}, p_width, p_color);
  }
}

// One line as wide as the area is deep. The depth comes from metres alone, so both spots have to
// refer to the same edge in y.
void PitchMarks::AddArea(const Spot& p_low, const Spot& p_high, const Color& p_color) {
  const float half = (p_high.metres.y - p_low.metres.y) / 2;
  AddLine(Moved(p_low, {0, half}), {{p_high.metres.x, p_low.metres.y + half}, {p_high.edge.x, p_low.edge.y}}, half * 2,
          p_color);
}

void PitchMarks::AddArc(const Spot& p_centre, float p_radius, float p_from, float p_to, float p_width,
                        const Color& p_color) {
  // 96 parts make a full circle, so a quarter gets 24. Short arcs get at least 4.
  const int parts = std::max(4, static_cast<int>((p_to - p_from) / 360 * 96));
  const auto corner = [&](int p_part, float p_side) {
    const float turn = LerpUnclamped(p_from, p_to, static_cast<float>(p_part) / static_cast<float>(parts));
    const Vector2 out{std::cos(turn * DegreesToRadians), std::sin(turn * DegreesToRadians)};
    // The way out from the centre also serves as the direction aside, so the width grows along the
    // radius.
    return MarkCorner(Moved(p_centre, out * p_radius), out, p_side, p_width / 2, p_color);
  };
  for (int i = 0; i < parts; ++i) _sketch.AddFace({corner(i, -1), corner(i + 1, -1), corner(i + 1, 1), corner(i, 1)});
}

void PitchMarks::AddSector(const Spot& p_centre, float p_radius, float p_from, float p_to, const Color& p_color) {
  const int parts = std::max(4, static_cast<int>((p_to - p_from) / 360 * 96));
  const auto corner = [&](int p_part, float p_side) {
    const float turn = LerpUnclamped(p_from, p_to, static_cast<float>(p_part) / static_cast<float>(parts));
    const Vector2 out{std::cos(turn * DegreesToRadians), std::sin(turn * DegreesToRadians)};
    // The corners stay at the centre and the radius takes the place of half the width: side 0 is
    // the centre itself, side 1 the rim. So the faces narrow to a point.
    return MarkCorner(p_centre, out, p_side, p_radius, p_color);
  };
  for (int i = 0; i < parts; ++i) _sketch.AddFace({corner(i, 0), corner(i + 1, 0), corner(i + 1, 1), corner(i, 1)});
}

MeshRenderer& PitchMarks::Finish(MeshRenderer& p_surface) {
  auto& marks = AddMesh(*p_surface.Object().Parent(), "Marks", _sketch.Finish(), Material::Create("PitchMarks"));
  // Otherwise the bounds would come from corners that are not where the marks show.
  marks.mesh->SetBounds(p_surface.mesh->GetBounds());  // the shader places what lies at the edges
  marks.castsShadow = false;
  Material& paint = *marks.SharedMaterial();
  // After the ground, and one step before the words of `PitchWords`.
  paint.state.queue = Queue::Ground + 1;
  paint.SetTexture("_Grain", ArenaPictures::Grain());
  return marks;
}

}  // namespace orlax
