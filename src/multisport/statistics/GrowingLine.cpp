/*
 * Draws a way bit by bit. Grow keeps the points and starts a tween, which calls Reveal with a
 * share from 0 to 1; Reveal cuts the way at that share and lays the piece out again on the line,
 * its shadow, the arrow head and the tip. Clear ends the tween and empties the lines.
 */
#include "multisport/statistics/GrowingLine.h"

#include <algorithm>

#include "engine/render/LineRenderer.h"

namespace orlax {

void GrowingLine::Grow(std::vector<Vector3> p_way, float p_seconds, float p_delay) {
  Clear();
  if (p_way.empty()) return;
  _way = std::move(p_way);
  if (_Tip) _Tip->SetActive(true);
  // Needs the way set above. It brings the tip to the new start at once, so that it doesn't wait
  // out the delay at its last place.
  Reveal(0);
  _growing = Tween::Run(*this, 0, 1, p_seconds, &GrowingLine::Reveal).With(Ease::Linear).After(p_delay);
}

void GrowingLine::Clear() {
  // Comes first, or the next step of the tween would fill the lines again.
  _growing.Kill();
  for (const Ref<LineRenderer>& line : {_Line, _Shadow, _Head}) {
    if (line) line->SetPointCount(0);
  }
  if (_Tip) _Tip->SetActive(false);
}

void GrowingLine::SetColor(const Color& p_color) {
  constexpr float faded = 0.15f;
  _Line->SetColors(p_color.WithAlpha(faded * p_color.a), p_color);
  if (_Head) _Head->SetColors(p_color, p_color);
}

void GrowingLine::Reveal(float p_share) {
  // Counted in pieces between points: with 5 points and a share of 0.6 this is 2.4, so points 0 to
  // 2 are passed and the end lies 0.4 of the way from point 2 to point 3.
  const float last = static_cast<float>(_way.size() - 1) * p_share;
  const auto passed = std::min(static_cast<std::size_t>(last), _way.size() - 1);
  std::vector<Vector3> points(_way.begin(), _way.begin() + static_cast<std::ptrdiff_t>(passed) + 1);
  if (passed + 1 < _way.size()) {
    points.push_back(Lerp(_way[passed], _way[passed + 1], last - static_cast<float>(passed)));
  }
  const Vector3 end = points.back();
  if (_Tip) _Tip->SetPosition(_Line->IsInWorld() ? end : _Line->Object().ToWorld(end));
  if (_Shadow) {
    constexpr float aboveGrass = 0.04f;
    std::vector<Vector3> shadow = points;
    for (Vector3& point : shadow) point.y = aboveGrass;
    _Shadow->SetPoints(std::move(shadow));
  }
  if (_Head && points.size() > 1) {
    // It sits where the way is so far from the end, so that it points along a bend, too.
    while (points.size() > 2 && Distance(points[points.size() - 2], end) < _HeadLength) points.pop_back();
    const Vector3 before = points[points.size() - 2];
    // The neck lies between these two points, about a head's length from the end: with distances
    // of 4 and 2 and a head of 3, it is halfway.
    const float far = Distance(before, end), near = Distance(points.back(), end);
    const Vector3 neck = Lerp(before, points.back(), InverseLerp(far, near, _HeadLength));
    _Head->SetPoints({neck, end});
    constexpr float intoHead = 0.2f;  // or a bend leaves a gap
    points.back() = Lerp(neck, end, intoHead);
  }
  _Line->SetPoints(std::move(points));
}

}  // namespace orlax
