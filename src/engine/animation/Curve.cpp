/*
 * Keeps keys sorted by time and reads values between them as cubic segments. Each way of building
 * a curve ends with sorted keys, and `At` relies on that order for its binary search.
 */
#include "engine/animation/Curve.h"

#include <algorithm>
#include <limits>

namespace orlax {

Curve::Curve(std::vector<Key> p_keys) : _keys(std::move(p_keys)) {
  // Stable, so keys of equal time keep their given order: `At` comes up to the first one's value
  // and has the last one's from that time on.
  std::ranges::stable_sort(_keys, {}, &Key::time);
}

Curve Curve::Line(Vector2 p_from, Vector2 p_to) {
  return Smooth({p_from, p_to});
}

Curve Curve::EaseInOut() {
  return Curve({{0, 0, 0, 0}, {1, 1, 0, 0}});
}

Curve Curve::Smooth(const std::vector<Vector2>& p_points) {
  const auto slope = [](Vector2 p_from, Vector2 p_to) {
    return p_to.x == p_from.x ? 0.0f : (p_to.y - p_from.y) / (p_to.x - p_from.x);
  };
  Curve curve;
  for (const Vector2 point : p_points) curve._keys.push_back({point.x, point.y});
  std::ranges::stable_sort(curve._keys, {}, &Key::time);
  const auto at = [&](std::size_t i) { return Vector2{curve._keys[i].time, curve._keys[i].value}; };
  const std::size_t count = curve._keys.size();
  for (std::size_t i = 0; count > 1 && i < count; ++i) {
    // An end point has one neighbour and uses that slope twice. Points (0,0), (1,1), (2,0) get the
    // slopes 1, 0 and -1.
    const float before = i > 0 ? slope(at(i - 1), at(i)) : slope(at(0), at(1));
    const float after = i + 1 < count ? slope(at(i), at(i + 1)) : before;
    curve._keys[i].inSlope = curve._keys[i].outSlope = (before + after) / 2.0f;
  }
  return curve;
}

Curve Curve::Steps(std::initializer_list<Vector2> p_points) {
  constexpr float hold = std::numeric_limits<float>::infinity();
  std::vector<Key> keys;
  for (const Vector2 point : p_points) keys.push_back({point.x, point.y, hold, hold});
  return Curve(std::move(keys));
}

float Curve::At(float p_time) const {
  if (_keys.empty()) return 0.0f;
  if (!(p_time > _keys.front().time)) return _keys.front().value;  // not-a-number counts as the start
  if (p_time >= _keys.back().time) return _keys.back().value;

  // The checks above leave a key on both sides, and `from.time <= p_time < to.time` keeps `length`
  // above 0.
  const auto next = std::ranges::upper_bound(_keys, p_time, {}, &Key::time);
  const Key& from = *(next - 1);
  const Key& to = *next;
  if (std::isinf(from.outSlope) || std::isinf(to.inSlope)) return from.value;

  const float length = to.time - from.time;
  const float t = (p_time - from.time) / length;
  const float t2 = t * t;
  const float t3 = t2 * t;
  // Slopes are per unit of time while `t` runs from 0 to 1, hence the factor `length`. `EaseInOut`
  // at 0.25 gives 3 * 0.0625 - 2 * 0.015625 = 0.15625.
  return from.value + (to.value - from.value) * (3.0f * t2 - 2.0f * t3) +
         length * (from.outSlope * (t3 - 2.0f * t2 + t) + to.inSlope * (t3 - t2));
}

}  // namespace orlax
