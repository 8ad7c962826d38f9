/*
 * Draws plain lines and moving passes as flat shapes. Show stores the lines of a frame and asks
 * for a redraw only where one is needed. Draw then lays each line along its own x axis, so
 * DrawPass only reckons with distances from the start.
 */
#include "multisport/football/PitchLines.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/interface/Quads.h"
#include "engine/loop/Clock.h"

namespace orlax {

namespace {

Shape Plain(const Rect& p_area, const Color& p_color) {
  Shape shape;
  shape.area = p_area;
  shape.color = p_color;
  return shape;
}

}  // namespace

void PitchLines::Show(std::vector<Line> p_lines) {
  const bool isRunning = std::ranges::any_of(p_lines, &Line::isPass);
  // The exchange returns the old lines, which are compared with the new ones. A pass is redrawn
  // even if it hasn't changed, because its dashes move with the time.
  if (std::exchange(_lines, std::move(p_lines)) != _lines || isRunning) Redraw();
}

void PitchLines::Draw(Quads& p_quads) {
  for (const Line& line : _lines) {
    const Vector2 way = line.to - line.from;
    const float length = way.Length() - line.startGap - line.endGap;
    if (length <= 0) continue;
    const Vector2 start = line.from + way.Normalised() * line.startGap;
    p_quads.MoveTo(start, std::atan2(way.y, way.x) * RadiansToDegrees);
    if (line.isPass) {
      DrawPass(p_quads, line, length);
    } else {
      p_quads.Add(Plain({0, -line.width / 2, length, line.width}, line.color));
    }
  }
}

void PitchLines::DrawPass(Quads& p_quads, const Line& p_line, float p_length) {
  constexpr float dash = 1, step = 1.7f;  // metres
  constexpr double perSecond = 3;
  const float headLength = p_line.width * 5.5f, headWidth = p_line.width * 4;
  const float end = p_length - headLength;
  const auto run = static_cast<float>(std::fmod(Time::Now() * perSecond, 1));
  // Begins up to one step before the line, so that a dash slides in at the start. At run = 0.5 the
  // first would go from -0.85 to 0.15 and is cut to begin at 0; the next starts at 0.85.
  for (float from = (run - 1) * step; from < end; from += step) {
    const float first = std::max(0.0f, from), last = std::min(end, from + dash);
    if (first < last) {
      p_quads.Add(Plain({first, -p_line.width / 2, last - first, p_line.width}, p_line.color));
    }
  }
  const Shape head = Plain({end, -headWidth / 2, headLength, headWidth}, p_line.color);
  p_quads.Add(head, {{end, -headWidth / 2}, {end, headWidth / 2}, {p_length, 0}});
}

}  // namespace orlax
