#include "app_shell/splash/LogoRing.h"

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
  constexpr int discs = 120;  // so close that they show no waves
  for (int i = 0; i <= static_cast<int>(discs * _progress); ++i) {
    const float share = static_cast<float>(i) / discs;
    const float radius = Lerp(s_thinEnd, s_thickEnd, share) * size / 2;
    const Vector2 place = OnCircle(s_start + s_length * share, size / 2 - radius);
    p_quads.Add(Disc(area.Centre() + place, radius, ShownColor()));
  }
  const float radius = s_ball * size / 2;
  const Vector2 ball = OnCircle(s_start + s_length * _progress + s_ballAhead * _progress, size / 2 - radius * 0.9f);
  p_quads.Add(Disc(area.Centre() + ball, radius * _ballSize, _ballColor));
}

}  // namespace orlax
