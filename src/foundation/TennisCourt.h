#pragma once

#include <algorithm>
#include <cmath>

/// The measures of a tennis court in metres, from its centre.
namespace orlax::TennisCourt {

inline constexpr float Baseline = 11.885f;
inline constexpr float Sideline = 4.115f;  // of the singles court
inline constexpr float DoublesSideline = 5.485f;
inline constexpr float ServiceLine = 6.40f;
inline constexpr float NetPost = 6.40f;
inline constexpr float SinglesStick = 5.029f;  // holds the net up where a singles court would have its post
inline constexpr float NetMiddle = 0.914f, NetEnds = 1.07f;

/// The net's upper edge.
inline float NetHeight(float p_z) {
  return NetMiddle + 0.156f * std::min(std::abs(p_z) / SinglesStick, 1.0f);
}

}  // namespace orlax::TennisCourt
