#pragma once

#include <cmath>

#include "engine/maths/Vector.h"

namespace orlax::sample {

/// The court's measures in metres, from its centre.
namespace Court {

inline constexpr float Baseline = 11.885f;
inline constexpr float Sideline = 4.115f;  // of the singles court
inline constexpr float DoublesSideline = 5.485f;
inline constexpr float ServiceLine = 6.40f;
inline constexpr float NetPost = 5.029f;  // singles sticks
inline constexpr float BallRadius = 0.0335f;

// What stands beside the net.
inline constexpr float NetEnd = 6.40f;               // the posts
inline constexpr float ChairZ = 7.75f;               // the umpire's chair
inline constexpr float SeatX = 3.2f, SeatZ = 9.05f;  // a player's place on his bench, on either side of the chair

/// The net's upper edge: 0.914 at its strap, 1.07 at the posts.
inline float NetHeight(float p_z) {
  return 0.914f + 0.156f * std::min(std::abs(p_z) / NetPost, 1.0f);
}

/// A ball that touches a line is in.
inline bool IsIn(Vector3 p_bounce, int p_side) {
  return p_bounce.x * static_cast<float>(p_side) > 0 && std::abs(p_bounce.x) < Baseline + BallRadius &&
         std::abs(p_bounce.z) < Sideline + BallRadius;
}

}  // namespace Court

}  // namespace orlax::sample
