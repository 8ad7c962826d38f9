#pragma once

#include <initializer_list>
#include <vector>

#include "engine/maths/Vector.h"

namespace orlax {

/// A line through keys, smooth as their slopes make it. Before the first key it has the first value, after the last one
/// exactly the last value; a curve without keys is 0 everywhere.
class Curve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    float inSlope = 0;
    float outSlope = 0;  // an infinite slope holds the value up to the next key
  };

  Curve() = default;
  explicit Curve(std::vector<Key> p_keys);

  /// Straight from one point to another.
  static Curve Line(Vector2 p_from = {0, 0}, Vector2 p_to = {1, 1});
  /// Gently away from 0 and gently to 1.
  static Curve EaseInOut();
  /// Through all points (time, value) without a corner: each slope is the mean of those to its neighbours.
  static Curve Smooth(std::initializer_list<Vector2> p_points) { return Smooth(std::vector<Vector2>(p_points)); }
  static Curve Smooth(const std::vector<Vector2>& p_points);
  /// Holds each value until the next point.
  static Curve Steps(std::initializer_list<Vector2> p_points);

  float At(float p_time) const;

  const std::vector<Key>& Keys() const { return _keys; }
  bool IsEmpty() const { return _keys.empty(); }
  /// Time of the last key.
  float Length() const { return _keys.empty() ? 0.0f : _keys.back().time; }

 private:
  std::vector<Key> _keys;  // by time
};

}  // namespace orlax
