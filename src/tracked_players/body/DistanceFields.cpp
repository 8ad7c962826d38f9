/*
 * Measures the distance to a limb-like shape given by a few cross-sections. The constructor
 * smooths these into an evenly spaced table, and `At` reads between its rows. The call operator
 * splits a point into its way along the axis and its way across, and compares the latter with the
 * section found there.
 */
#include "tracked_players/body/DistanceFields.h"

namespace orlax::athlete {

namespace {

constexpr int TableSize = 192;

using Section = Loft::Section;

float Smooth(float p_before, float p_from, float p_to, float p_after, float p_step, float p_stepBefore,
             float p_stepAfter, float t) {
  // A cubic through the points whose slopes are those of the neighbours.
  const float slopeFrom = (p_to - p_before) / (p_step + p_stepBefore) * p_step;
  // Slopes are per step, not per metre, since `t` runs from 0 to 1 over the step. At either end of
  // the loft the neighbour is the point itself at distance 0, which leaves the plain difference of
  // the two points.
  const float slopeTo = (p_after - p_from) / (p_step + p_stepAfter) * p_step;
  const float t2 = t * t;
  const float t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * p_from + (t3 - 2 * t2 + t) * slopeFrom + (3 * t2 - 2 * t3) * p_to +
         (t3 - t2) * slopeTo;
}

Section SmoothSection(std::span<const Section> p_sections, float p_at) {
  std::size_t i = 0;
  while (i + 2 < p_sections.size() && p_sections[i + 1].at < p_at) ++i;
  const Section& from = p_sections[i];
  const Section& to = p_sections[i + 1];
  const Section& before = p_sections[i > 0 ? i - 1 : 0];
  const Section& after = p_sections[std::min(i + 2, p_sections.size() - 1)];
  const float step = to.at - from.at;
  const float t = Clamp01((p_at - from.at) / step);
  const auto channel = [&](float Section::*p_value) {
    return Smooth(before.*p_value, from.*p_value, to.*p_value, after.*p_value, step, from.at - before.at,
                  after.at - to.at, t);
  };
  return {p_at, channel(&Section::right), channel(&Section::left), channel(&Section::front), channel(&Section::back)};
}

}  // namespace

Loft::Loft(Vector3 p_start, Vector3 p_axis, Vector3 p_front, std::span<const Section> p_sections, float p_squareness)
    : _start(p_start), _axis(p_axis.Normalised()), _squareness(p_squareness) {
  // Takes out the part of `p_front` that runs along the axis, so it need not be exactly square to
  // it, but must not be parallel.
  _front = (p_front - _axis * Dot(p_front, _axis)).Normalised();
  _right = Cross(_axis, _front);
  _from = p_sections.front().at;
  _to = p_sections.back().at;
  for (int i = 0; i < TableSize; ++i) {
    _table.push_back(SmoothSection(p_sections, LerpUnclamped(_from, _to, static_cast<float>(i) / (TableSize - 1))));
  }
}

Section Loft::At(float p_along) const {
  const float place = Clamp01((p_along - _from) / (_to - _from)) * (TableSize - 1);
  // At the far end `place` is 191. The index stops at 190 with `t` 1, so that the row after it
  // still exists.
  const int index = std::min(static_cast<int>(place), TableSize - 2);
  const float t = place - static_cast<float>(index);
  const Section& a = _table[static_cast<std::size_t>(index)];
  const Section& b = _table[static_cast<std::size_t>(index) + 1];
  return {p_along, LerpUnclamped(a.right, b.right, t), LerpUnclamped(a.left, b.left, t),
          LerpUnclamped(a.front, b.front, t), LerpUnclamped(a.back, b.back, t)};
}

float Loft::operator()(Vector3 p) const {
  const Vector3 q = p - _start;
  const float along = Dot(q, _axis);
  const Section section = At(along);
  const float x = Dot(q, _right);
  const float z = Dot(q, _front);
  const float a = x > 0 ? section.right : section.left;
  const float b = z > 0 ? section.front : section.back;
  const float u = std::abs(x) / a;
  const float v = std::abs(z) / b;

  float across;
  // `reach` is 1 on the surface. Dividing by the slope turns it into metres: for a circle of 0.05
  // and a point 0.06 away, 1.2 * 0.2 / 24 gives 0.01. In the very middle the slope vanishes and
  // the smaller radius serves as depth.
  if (_squareness == 2.0f) {
    const float reach = std::sqrt(u * u + v * v);
    const float slope = std::sqrt(u * u / (a * a) + v * v / (b * b));
    across = slope < 1e-6f ? -std::min(a, b) : reach * (reach - 1.0f) / slope;
  } else {
    const float n = _squareness;
    const float un = std::pow(u, n - 1.0f);
    const float vn = std::pow(v, n - 1.0f);
    const float sum = un * u + vn * v;
    const float reach = std::pow(sum, 1.0f / n);
    const float slope = std::sqrt(un * un / (a * a) + vn * vn / (b * b)) * reach / std::max(sum, 1e-9f);
    across = slope < 1e-6f ? -std::min(a, b) : (reach - 1.0f) / slope;
  }
  // The ends are flat. Past one, a point within the outline is as far away as the end plane, and
  // one outside it is measured to the rim.
  const float beyond = std::max(_from - along, along - _to);
  if (beyond <= 0.0f) return across;
  return across <= 0.0f ? beyond : std::sqrt(across * across + beyond * beyond);
}

}  // namespace orlax::athlete
