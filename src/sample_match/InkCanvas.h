/*
 * Draws small pictures from shapes given as distance functions. Fill asks a shape for the signed
 * distance at each pixel's middle and turns it into coverage, so edges come out soft without extra
 * samples. Colours and alphas lie in two lists with the same index, and later fills go over
 * earlier ones.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Vector.h"

namespace orlax::sample {

struct Ink {
  float r = 0, g = 0, b = 0;

  // Expects "#rrggbb": the first character is skipped, and each pair of hex digits becomes a share
  // of 255. Digits that aren't hex make stoi throw.
  static Ink Of(std::string_view p_html) {
    const auto part = [&](std::size_t p_at) {
      return static_cast<float>(std::stoi(std::string(p_html.substr(p_at, 2)), nullptr, 16)) / 255;
    };
    return {part(1), part(3), part(5)};
  }
  Ink Towards(Ink p_other, float p_share) const {
    return {r + (p_other.r - r) * p_share, g + (p_other.g - g) * p_share, b + (p_other.b - b) * p_share};
  }
  Ink Lighter(float p_share) const { return Towards({1, 1, 1}, p_share); }
  Ink Darker(float p_share) const { return Towards({0, 0, 0}, p_share); }
};

// Distances to the edges of shapes, below 0 inside.

inline float Circle(Vector2 p, Vector2 p_center, float p_radius) {
  return (p - p_center).Length() - p_radius;
}
// An estimate, not the exact distance: the scaled distance divided by its slope. For a circle it
// is exact: radius 2 and a point 3 away give 1.5 * 0.5 / 0.75 = 1. At the very centre the slope
// vanishes, hence the separate case.
inline float Ellipse(Vector2 p, Vector2 p_center, Vector2 p_radius) {
  const Vector2 q = p - p_center;
  const Vector2 near{q.x / p_radius.x, q.y / p_radius.y};
  const Vector2 slope{q.x / (p_radius.x * p_radius.x), q.y / (p_radius.y * p_radius.y)};
  const float length = near.Length();
  return length < 1e-4f ? -std::min(p_radius.x, p_radius.y) : length * (length - 1) / std::max(slope.Length(), 1e-4f);
}
// The half size includes the rounding, so round corners don't make the box larger.
inline float Box(Vector2 p, Vector2 p_center, Vector2 p_half, float p_round = 0) {
  const Vector2 q = p - p_center;
  const Vector2 out{std::abs(q.x) - p_half.x + p_round, std::abs(q.y) - p_half.y + p_round};
  return Vector2{std::max(out.x, 0.0f), std::max(out.y, 0.0f)}.Length() + std::min(std::max(out.x, out.y), 0.0f) -
         p_round;
}
inline float Line(Vector2 p, Vector2 p_from, Vector2 p_to, float p_thickness) {
  const Vector2 way = p_to - p_from;
  // Clamping to the two ends gives the line round caps. The ends must differ, as their squared
  // distance is the divisor.
  const float share = Clamp01(Dot(p - p_from, way) / way.SquaredLength());
  return (p - p_from - way * share).Length() - p_thickness * 0.5f;
}

/// Paints shapes with soft edges. The picture is 2 high, its middle at (0, 0), y up. Without a ground it is transparent
/// where nothing was painted.
class InkCanvas {
 public:
  InkCanvas(int p_width, int p_height, std::optional<Ink> p_ground = {})
      : _width(p_width),
        _height(p_height),
        _pixels(static_cast<std::size_t>(p_width * p_height), p_ground.value_or(Ink())),
        _alphas(_pixels.size(), p_ground ? 1.0f : 0.0f) {}

  template <class Shape>
  void Fill(Ink p_ink, const Shape& p_shape, float p_alpha = 1) {
    const float scale = static_cast<float>(_height) * 0.5f;
    for (int y = 0; y < _height; ++y) {
      for (int x = 0; x < _width; ++x) {
        const Vector2 at{(static_cast<float>(x) + 0.5f - static_cast<float>(_width) * 0.5f) / scale,
                         (static_cast<float>(_height) * 0.5f - static_cast<float>(y) - 0.5f) / scale};
        // The distance in pixels decides: half a pixel inside covers fully, the edge itself by
        // half, half a pixel outside not at all.
        const float cover = Clamp01(0.5f - p_shape(at) * scale) * p_alpha;
        if (cover <= 0) continue;
        const auto index = static_cast<std::size_t>(y * _width + x);
        float& alpha = _alphas[index];
        const float all = alpha + (1 - alpha) * cover;
        // The ink's share is its part of the new total alpha. Covering a half-opaque pixel by half
        // gives 0.75 in all, so the ink counts 0.5 / 0.75, or two thirds. On a transparent pixel
        // it counts fully.
        _pixels[index] = _pixels[index].Towards(p_ink, cover / all);
        alpha = all;
      }
    }
  }
  // The x of the right edge, as the height spans -1 to 1: 400 by 200 pixels give 2.
  float Right() const { return static_cast<float>(_width) / static_cast<float>(_height); }
  std::string ToPng() const;

 private:
  int _width, _height;
  std::vector<Ink> _pixels;
  std::vector<float> _alphas;
};

}  // namespace orlax::sample
