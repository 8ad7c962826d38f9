/*
 * Draws a letter as a ring that thickens along its way, with two round ends and a ball running
 * ahead of it. The setters store a value and ask for a redraw. Draw then works everything out
 * again from the height of the rectangle, so no geometry is kept between frames.
 */
#include "app_shell/splash/LogoRing.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Quads.h"
#include "engine/interface/Rectangle.h"
#include "engine/maths/Scalar.h"

namespace orlax {

namespace {

// Shares of the letter's size, and of a turn. The ball sets out on the right and goes round clockwise.
constexpr float s_thinEnd = 0.045f, s_thickEnd = 0.235f, s_ball = 0.25f;
constexpr float s_start = 0.02f, s_length = 0.78f, s_ballAhead = 0.115f;

Shape Disc(Vector2 p_middle, float p_radius, const Color& p_color) {
  Shape disc;
  disc.area = {p_middle.x - p_radius, p_middle.y - p_radius, 2 * p_radius, 2 * p_radius};
  disc.radii = {p_radius, p_radius, p_radius, p_radius};
  disc.color = p_color;
  return disc;
}

Vector2 OnCircle(float p_turn, float p_radius) {
  // The minus makes turns go clockwise where y points up: a quarter turn gives -90 degrees, the
  // point (0, -radius).
  const float angle = -2 * Pi * p_turn;
  return {p_radius * std::cos(angle), p_radius * std::sin(angle)};
}

}  // namespace

void LogoRing::SetProgress(float p_share) {
  _progress = p_share;
  Redraw();
}
void LogoRing::SetBallSize(float p_share) {
  _ballSize = p_share;
  Redraw();
}
void LogoRing::SetBallColor(const Color& p_color) {
  _ballColor = p_color;
  Redraw();
}

void LogoRing::Draw(Quads& p_quads) {
  const Rect area = GetRectangle().Area();
  const float size = area.height;
  const Vector2 middle = area.Centre();
  const auto at = [&](float p_share, float p_radius) {
    return middle + OnCircle(s_start + s_length * p_share, p_radius);
  };
  const auto radiusAt = [&](float p_share) { return Lerp(s_thinEnd, s_thickEnd, p_share) * size / 2; };

  // Slices of rings, each a little thicker than the one before. They touch, so that nothing shows through when the logo
  // fades.
  constexpr int slices = 150;
  // May end within a slice: a progress of 0.503 gives 75.45, so 76 slices are drawn and the last
  // one stops at 75.45 / 150.
  const float last = _progress * slices;
  for (int i = 0; static_cast<float>(i) < last; ++i) {
    const float begin = static_cast<float>(i) / slices, end = std::min(static_cast<float>(i + 1), last) / slices;
    Shape ring = Disc(middle, size / 2, Color::Clear());
    ring.borderWidth = 2 * radiusAt(begin);
    ring.borderColor = ShownColor();
    // The triangle cuts one slice out of the whole ring. Its far corners lie at 0.6 of the size,
    // beyond the ring's edge at 0.5, so its straight side doesn't clip the curve.
    p_quads.Add(ring, {middle, at(begin, size * 0.6f), at(end, size * 0.6f)});
  }
  // Both ends are round.
  const auto addEnd = [&](float p_share, float p_beyond) {
    const float radius = radiusAt(p_share);
    const Vector2 inner = at(p_share, size / 2 - 2.2f * radius), outer = at(p_share, size / 2 + 0.2f * radius);
    // The direction of travel, from a tiny step along the circle. The share isn't clamped, so this
    // also works at the full end.
    const Vector2 ahead = at(p_share + 0.001f, size / 2) - at(p_share, size / 2);
    // Points away from the ring, backwards at the start and forwards at the end, so that the half
    // disc outside the ring is added and not the half that would overlap it.
    const Vector2 beyond = ahead * (p_beyond * 1.2f * radius / ahead.Length());
    p_quads.Add(Disc(at(p_share, size / 2 - radius), radius, ShownColor()),
                {inner, outer, outer + beyond, inner + beyond});
  };
  if (_progress > 0) {
    addEnd(0, -1);
    addEnd(_progress, 1);
  }

  const float radius = s_ball * size / 2;
  // The ball gains on the ring: at full progress the ring ends at 0.02 + 0.78 = 0.8 of a turn and
  // the ball is at 0.915.
  const float turn = s_start + (s_length + s_ballAhead) * _progress;
  p_quads.Add(Disc(middle + OnCircle(turn, size / 2 - radius * 0.9f), radius * _ballSize, _ballColor));
}

}  // namespace orlax
