#pragma once

#include <array>
#include <cmath>
#include <vector>

#include "sample_match/Figure.h"

namespace orlax::sample {

/// Up and down again, without an edge at either end.
inline float Bump(double p_time, double p_from, double p_until) {
  if (p_time <= p_from || p_time >= p_until) return 0;
  const float s = std::sin(static_cast<float>((p_time - p_from) / (p_until - p_from)) * Pi);
  return s * s;
}

/// The planned steps of two feet. A foot that stands doesn't move.
class Footwork {
 public:
  struct Step {
    double lift, land;
    Vector3 to;
    float yaw;
    float height;  // of the foot on its way
    float heel;    // degrees that it leaves the ground with
  };
  using Steps = std::array<std::vector<Step>, 2>;

  std::array<Foot, 2> At(double p_time) const;
  /// How far the steps lift or lower the hips.
  float RiseAt(double p_time) const;

  std::array<Foot, 2> start;
  Steps steps;
};

}  // namespace orlax::sample
