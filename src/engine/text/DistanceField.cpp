/*
 * Turns an outline of straight lines into a one-channel image that tells how far each pixel's
 * centre lies from the edge of the ink. A first pass writes squared distances to the pixels near
 * each line. A second sweeps the rows, tracks the winding to tell inside from outside, and stores
 * the signed distance as a byte. The outline must be closed, or the winding doesn't return to zero
 * outside.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace orlax {

namespace {

using Line = FontFile::Line;

/// How often the outline runs around a point.
int Winding(const std::vector<Line>& p_outline, Vector2 p_point) {
  int winding = 0;
  for (const Line& line : p_outline) {
    // Only one end of a line counts as crossed, so a corner shared by two lines isn't counted
    // twice. Level lines drop out too, which keeps the division below from dividing by zero.
    if ((line.from.y <= p_point.y) == (line.to.y <= p_point.y)) continue;
    const float x = line.from.x + (p_point.y - line.from.y) * (line.to.x - line.from.x) / (line.to.y - line.from.y);
    if (x > p_point.x) winding += line.to.y > line.from.y ? 1 : -1;
  }
  return winding;
}

/// Leaves out the lines within the ink, where strokes of a letter overlap.
std::vector<Line> WithoutInnerLines(const std::vector<Line>& p_outline) {
  constexpr float Nudge = 0.02f;  // pixels
  std::vector<Line> edge;
  edge.reserve(p_outline.size());
  for (const Line& line : p_outline) {
    const Vector2 along = line.to - line.from;
    const Vector2 aside = Vector2{-along.y, along.x}.Normalised() * Nudge;
    const Vector2 middle = (line.from + line.to) * 0.5f;
    if (Winding(p_outline, middle + aside) != 0 && Winding(p_outline, middle - aside) != 0) continue;
    edge.push_back(line);
  }
  return edge;
}

float SquaredDistance(const Line& p_line, Vector2 p_point) {
  const Vector2 along = p_line.to - p_line.from;
  const Vector2 offset = p_point - p_line.from;
  const float length = along.SquaredLength();
  // Clamped to the ends of the line. For (0,0) to (4,0) and the point (6,1), 24 / 16 becomes 1,
  // the nearest point is (4,0) and the result 5.
  const float share = length > 0 ? Clamp01(Dot(offset, along) / length) : 0;
  return (offset - along * share).SquaredLength();
}

}  // namespace

Image MakeDistanceField(std::vector<Line> p_outline, Vector2 p_origin, float p_scale, int p_width, int p_height,
                        float p_range, Pen p_pen) {
  for (Line& line : p_outline) {
    line.from = (line.from - p_origin) * p_scale;
    line.to = (line.to - p_origin) * p_scale;
  }
  const float stroke = p_pen.width / 2;
  // Farther out the value is 0 anyway, so this serves as the starting distance. With a range of 8
  // and a pen of 2, reach is 5, and 0.5 + (-5 + 1) / 8 = 0.
  const float reach = p_range / 2 + stroke;
  const auto width = static_cast<std::size_t>(p_width);
  std::vector<float> nearest(width * static_cast<std::size_t>(p_height), reach * reach);
  // A pen with a width draws along the inner lines too; without one they would put false edges
  // inside the ink.
  for (const Line& line : p_pen.width > 0 ? p_outline : WithoutInnerLines(p_outline)) {
    const auto from = [&](float p_a, float p_b) { return std::max(0, static_cast<int>(std::min(p_a, p_b) - reach)); };
    const auto to = [&](float p_a, float p_b, int p_end) {
      return std::min(p_end, static_cast<int>(std::max(p_a, p_b) + reach) + 1);
    };
    for (int y = from(line.from.y, line.to.y); y < to(line.from.y, line.to.y, p_height); ++y) {
      for (int x = from(line.from.x, line.to.x); x < to(line.from.x, line.to.x, p_width); ++x) {
        float& distance = nearest[static_cast<std::size_t>(y) * width + static_cast<std::size_t>(x)];
        const Vector2 centre{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
        distance = std::min(distance, SquaredDistance(line, centre));
      }
    }
  }

  Image field(p_width, p_height, 1);
  struct Crossing {
    float x;
    int direction;
  };
  std::vector<Crossing> crossings;
  for (int y = 0; y < p_height; ++y) {
    const float centre = static_cast<float>(y) + 0.5f;
    crossings.clear();
    // Takes the whole outline, inner lines included, as the winding counts every crossing.
    for (const Line& line : p_outline) {
      if ((line.from.y <= centre) == (line.to.y <= centre)) continue;
      const float x = line.from.x + (centre - line.from.y) * (line.to.x - line.from.x) / (line.to.y - line.from.y);
      crossings.push_back({x, line.to.y > line.from.y ? 1 : -1});
    }
    // In this order the sweep below uses each crossing once per row.
    std::ranges::sort(crossings, {}, &Crossing::x);
    std::size_t passed = 0;
    int winding = 0;
    for (int x = 0; x < p_width; ++x) {
      while (passed < crossings.size() && crossings[passed].x < static_cast<float>(x) + 0.5f) {
        winding += crossings[passed++].direction;
      }
      const float distance = std::sqrt(nearest[static_cast<std::size_t>(y) * width + static_cast<std::size_t>(x)]);
      const bool isInside = winding != 0 && p_pen.fills;
      // With a range of 8 and no pen width, the edge gives 0.5, stored as 128, and 2 pixels inside
      // gives 0.75, stored as 191. Rows are written upside down: y = 0 goes to the last one.
      const float value = 0.5f + ((isInside ? distance : -distance) + stroke) / p_range;
      *field.At(x, p_height - 1 - y) = static_cast<std::uint8_t>(std::lround(Clamp01(value) * 255.0f));
    }
  }
  return field;
}

}  // namespace orlax
