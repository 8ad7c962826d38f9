/*
 * Turns shapes, glyphs and icons into vertices, four for each quad, and appends them to one list
 * in the order of the calls. Shapes go through Corner, which gives each vertex its place, colour
 * and the numbers from which the shader forms edges, borders and softness. A shape with a gradient
 * is first sliced at the gradient's keys, as a colour can only change evenly across a quad. Glyphs
 * and icons share AddGlyph instead. MoveTo and TurnBack change the current place, so they affect
 * only what is added after them.
 */
#include "engine/interface/Quads.h"

#include <algorithm>
#include <cmath>

#include "engine/text/IconShape.h"

namespace orlax {

namespace {

/// What the shader does with a quad.
enum class Kind { Flat, Round, Soft, Glyph };
/// Added to the kind of a quad that shows the texture.
constexpr float WithPicture = 0.25f;

float Packed(const Color& p_color) {
  // Three bytes in one float: the largest value, 16777215, is still held exactly. Red 1, green 0.5
  // and blue 0 give 255 * 65536 + 128 * 256 = 16744448. Alpha doesn't fit and travels separately.
  const auto byte = [](float p_value) { return std::round(Clamp01(p_value) * 255.0f); };
  return byte(p_color.r) * 65536.0f + byte(p_color.g) * 256.0f + byte(p_color.b);
}

/// The part of a convex polygon where a value lies between two limits. The value changes evenly along a direction.
std::vector<Vector2> Slice(const std::vector<Vector2>& p_polygon, Vector2 p_direction, float p_from, float p_to) {
  std::vector<Vector2> part = p_polygon;
  // Keeps the side where the distance isn't negative. If nothing is left, the polygon is empty and
  // AddPolygon adds nothing.
  const auto cut = [&](auto p_distance) {
    std::vector<Vector2> kept;
    for (std::size_t i = 0; i < part.size(); ++i) {
      const Vector2 a = part[i], b = part[(i + 1) % part.size()];
      const float da = p_distance(a), db = p_distance(b);
      if (da >= 0) kept.push_back(a);
      // Adds the crossing point, for distances of 1 and -3 a quarter of the way. A corner right on
      // the line is already kept above, so the strict comparisons avoid adding it twice.
      if ((da > 0 && db < 0) || (da < 0 && db > 0)) kept.push_back(a + (b - a) * (da / (da - db)));
    }
    part = std::move(kept);
  };
  cut([&](Vector2 p_point) { return Dot(p_point, p_direction) - p_from; });
  cut([&](Vector2 p_point) { return p_to - Dot(p_point, p_direction); });
  return part;
}

bool IsTurned(const Matrix4& p_place) {
  // These two entries mix x and y. They are 0 for a place that is only moved, scaled or mirrored.
  return std::abs(p_place.m[1]) + std::abs(p_place.m[4]) > 1e-4f;
}

bool IsRound(const Shape& p_shape) {
  return std::ranges::any_of(p_shape.radii, [](float p_radius) { return p_radius > 0; });
}

/// Where a gradient runs over an area: a direction, and where along it the gradient starts and ends.
struct Run {
  Run(const Shape& p_shape) {
    const float angle = p_shape.gradientAngle * DegreesToRadians;
    direction = {std::cos(angle), std::sin(angle)};
    const Vector2 half = p_shape.area.Size() * 0.5f;
    // Half the area's extent along the direction. An area of 200 by 100 has a run of 200 at 0
    // degrees and of 100 at 90.
    const float reach = std::abs(direction.x) * half.x + std::abs(direction.y) * half.y;
    start = Dot(p_shape.area.Centre(), direction) - reach;
    // Never 0, because Corner divides by it.
    length = std::max(2 * reach, 1e-6f);
  }
  Vector2 direction;
  float start;
  float length;
};

}  // namespace

void Quads::TurnBack(float p_middle) {
  if (!_isMirrored) return;
  _isMirrored = false;
  // Mirrors x about the middle: with a middle of 50, 30 becomes 70. The flag is cleared above, so
  // a second call doesn't turn it again.
  _place = _place * Matrix4::Placement({2 * p_middle, 0, 0}, {}, {-1, 1, 1});
}

void Quads::MoveTo(Vector2 p_place, float p_degrees) {
  // Built on the start and not on the current place, so that calls replace each other instead of
  // adding up.
  _place = _start * Matrix4::Placement({p_place.x, p_place.y, 0}, Quaternion::Euler({0, 0, p_degrees}), Vector3::One());
}

BatchVertex Quads::Corner(const Shape& p_shape, Vector2 p_point) const {
  const Rect& area = p_shape.area;
  BatchVertex vertex;
  vertex.position = _place.Point({p_point.x, p_point.y, 0});
  // Below 0 or above 1 for points in the margin that Add puts around smooth edges.
  const Vector2 share{area.width != 0 ? (p_point.x - area.x) / area.width : 0,
                      area.height != 0 ? (p_point.y - area.y) / area.height : 0};
  vertex.uv = p_shape.picture.Min() + p_shape.picture.Size() * share;
  vertex.color = p_shape.color;
  if (p_shape.gradient) {
    const Run run(p_shape);
    vertex.color = vertex.color * p_shape.gradient->At(Clamp01((Dot(p_point, run.direction) - run.start) / run.length));
  }
  vertex.color.a *= _alpha;

  const Vector2 fromCentre = p_point - area.Centre();
  // Limits the radii: in an area of 80 by 20, a radius of 16 becomes 10.
  const float half = std::min(area.width, area.height) / 2;
  const auto& radii = p_shape.radii;
  Kind kind = IsRound(p_shape) || IsTurned(_place) || p_shape.borderWidth > 0 ? Kind::Round : Kind::Flat;
  if (p_shape.softness > 0) kind = Kind::Soft;
  vertex.extra0 = {fromCentre.x, fromCentre.y, area.width / 2, area.height / 2};
  vertex.extra1 = {std::min(radii[0], half), std::min(radii[1], half), std::min(radii[2], half),
                   std::min(radii[3], half)};
  // The fraction tells whether there is a picture, so a round quad with one is 1.25. The second
  // value is shared: softness for a soft quad, the border's width for the others.
  vertex.extra2 = {static_cast<float>(kind) + (p_shape.hasPicture ? WithPicture : 0),
                   kind == Kind::Soft ? p_shape.softness : p_shape.borderWidth, Packed(p_shape.borderColor),
                   p_shape.borderColor.a * _alpha};
  return vertex;
}

void Quads::AddPolygon(const Shape& p_shape, const std::vector<Vector2>& p_polygon) {
  // A fan from the first corner, two triangles to a quad. Five corners give 0, 1, 2, 3 and then 0,
  // 3, 4, 4, where the repeated corner makes the second triangle empty.
  for (std::size_t i = 1; i + 1 < p_polygon.size(); i += 2) {
    const std::size_t last = std::min(i + 2, p_polygon.size() - 1);
    for (const std::size_t corner : {std::size_t{0}, i, i + 1, last}) {
      vertices.push_back(Corner(p_shape, p_polygon[corner]));
    }
  }
}

void Quads::Add(const Shape& p_shape) {
  const bool hasSmoothEdge = p_shape.softness > 0 || p_shape.borderWidth > 0 || IsRound(p_shape) || IsTurned(_place);
  // Room for the edge's outer half.
  const float more = hasSmoothEdge ? p_shape.softness / 2 + 0.75f / std::max(_pixels, 1e-3f) : 0;
  // With a softness of 8 and 2 pixels per unit, the quad grows by 4 + 0.375 on each side. The
  // shape's own area stays as it is, so the edge doesn't move.
  const Vector2 low = p_shape.area.Min() - Vector2{more, more};
  const Vector2 high = p_shape.area.Max() + Vector2{more, more};
  Add(p_shape, {low, {low.x, high.y}, high, {high.x, low.y}});
}

void Quads::Add(const Shape& p_shape, const std::vector<Vector2>& p_part) {
  if (!p_shape.gradient) {
    AddPolygon(p_shape, p_part);
    return;
  }
  // Colours change evenly only between the keys.
  std::vector<float> places{0, 1};
  for (const auto& key : p_shape.gradient->ColorKeys()) places.push_back(Clamp01(key.place));
  for (const auto& key : p_shape.gradient->AlphaKeys()) places.push_back(Clamp01(key.place));
  // Sorted first, since unique only removes equal neighbours. Doubled places would give slices
  // without width.
  std::ranges::sort(places);
  places.erase(std::unique(places.begin(), places.end()), places.end());
  const Run run(p_shape);
  for (std::size_t i = 0; i + 1 < places.size(); ++i) {
    // The first and last slices reach far beyond the gradient, or the margin around a smooth edge
    // would be cut away.
    const float from = i == 0 ? -1e9f : run.start + places[i] * run.length;
    const float to = i + 2 == places.size() ? 1e9f : run.start + places[i + 1] * run.length;
    AddPolygon(p_shape, Slice(p_part, run.direction, from, to));
  }
}

void Quads::Add(const PlacedGlyph& p_glyph, const Color& p_color, float p_outline, const Color& p_outlineColor) {
  constexpr float Slant = 0.2f;
  // Chosen by the size in pixels, so the same letter may use either form depending on the scale.
  const bool detailed = GlyphAtlas::NeedsDetail(p_glyph.size * _pixels);
  AddGlyph(GlyphAtlas::Current().Get(*p_glyph.file, p_glyph.index, detailed), p_glyph.position, p_glyph.size, p_color,
           p_glyph.slanted ? Slant : 0, p_outline, p_outlineColor);
}

void Quads::Add(const IconShape& p_icon, const Rect& p_area, const Color& p_color) {
  const bool detailed = GlyphAtlas::NeedsDetail(p_area.width * _pixels);
  AddGlyph(GlyphAtlas::Current().Get(p_icon, detailed), p_area.Min(), p_area.width, p_color, 0, 0, {});
}

void Quads::AddGlyph(const GlyphAtlas::Glyph& p_glyph, Vector2 p_origin, float p_size, const Color& p_color,
                     float p_slant, float p_outline, const Color& p_outlineColor) {
  // Nothing to draw, and the outline below divides by this width.
  if (p_glyph.box.width <= 0) return;
  // Letters stand on whole pixels, so that their feet are sharp.
  Vector3 shift;
  if (_onScreen && !IsTurned(_place)) {
    const float baseline = _place.Point({p_origin.x, p_origin.y, 0}).y;
    // A baseline at 20.3 moves by -0.3. Only the height is rounded; the spacing between letters
    // stays untouched.
    shift.y = std::round(baseline) - baseline;
  }
  const Rect box{p_glyph.box.x * p_size, p_glyph.box.y * p_size, p_glyph.box.width * p_size,
                 p_glyph.box.height * p_size};
  const Color color = p_color.WithAlpha(p_color.a * _alpha);
  const auto corner = [&](float p_x, float p_y) {
    const Vector2 point = box.Min() + box.Size() * Vector2{p_x, p_y};
    BatchVertex vertex;
    // The slant grows with the height above the baseline: a point 10 units up moves 2 to the
    // right, and parts below the baseline move left.
    vertex.position = _place.Point({p_origin.x + point.x + point.y * p_slant, p_origin.y + point.y, 0}) + shift;
    // Turned over in y, because the glyph's texels run from the top down.
    vertex.uv = {p_glyph.texels.x + p_x * p_glyph.texels.width, p_glyph.texels.y + (1 - p_y) * p_glyph.texels.height};
    vertex.color = color;
    // Outlines are a share of the font size, and the shader counts in texels.
    const float texelsPerSize = p_glyph.texels.width / p_glyph.box.width;
    // A glyph 40 texels wide with a box of 0.5 has 80 texels to the font size, so an outline of
    // 0.05 becomes 4.
    vertex.extra2 = {static_cast<float>(Kind::Glyph), p_outline * texelsPerSize, Packed(p_outlineColor),
                     p_outlineColor.a * _alpha};
    vertices.push_back(vertex);
  };
  // Goes round the quad in the same order as the corners of a whole shape.
  corner(0, 0);
  corner(0, 1);
  corner(1, 1);
  corner(1, 0);
}

}  // namespace orlax
