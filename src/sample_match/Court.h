#pragma once

#include <cmath>

#include "engine/maths/Vector.h"
#include "foundation/TennisCourt.h"

namespace orlax::sample {

/// The court with what stands on it, in metres from its centre.
namespace Court {

using namespace TennisCourt;

inline constexpr float BallRadius = 0.0335f;

// What stands beside the net.
inline constexpr float ChairZ = 7.75f;               // the umpire's chair
inline constexpr float SeatX = 3.2f, SeatZ = 9.05f;  // a player's place on his bench, on either side of the chair

/// A ball that touches a line is in.
inline bool IsIn(Vector3 p_bounce, int p_side) {
  return p_bounce.x * static_cast<float>(p_side) > 0 && std::abs(p_bounce.x) < Baseline + BallRadius &&
         std::abs(p_bounce.z) < Sideline + BallRadius;
}

}  // namespace Court

}  // namespace orlax::sample
