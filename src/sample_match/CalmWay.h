#pragma once

#include <vector>

#include "sample_match/PointPlan.h"

namespace orlax::sample {

/// A player's planned way as a body can go it: with the least push and brake that still bring him to each ball in time.
///
/// A plan only says where somebody is when he strikes, and about where in between. To follow it to the letter would
/// take legs that push three times as hard as a sprinter's. This way starts a little earlier, and runs out after the
/// stroke.
class CalmWay {
 public:
  CalmWay(const PointPlan& p_plan, int p_player);

  Vector3 At(double p_time) const { return Between(p_time, _places); }
  Vector3 Velocity(double p_time) const { return Between(p_time, _velocities); }
  Vector3 Acceleration(double p_time) const { return Between(p_time, _accelerations); }

 private:
  static Vector3 Between(double p_time, const std::vector<Vector3>& p_values);

  std::vector<Vector3> _places, _velocities, _accelerations;  // by frame
};

}  // namespace orlax::sample
