#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

namespace orlax {

inline constexpr float Pi = std::numbers::pi_v<float>;
inline constexpr float DegreesToRadians = Pi / 180.0f;
inline constexpr float RadiansToDegrees = 180.0f / Pi;

constexpr float Clamp01(float p_value) {
  return std::clamp(p_value, 0.0f, 1.0f);
}
constexpr float LerpUnclamped(float p_from, float p_to, float p_share) {
  return p_from + (p_to - p_from) * p_share;
}
/// The share is clamped to [0, 1].
constexpr float Lerp(float p_from, float p_to, float p_share) {
  return LerpUnclamped(p_from, p_to, Clamp01(p_share));
}
/// Where a value stands between two others, clamped to [0, 1]; 0 when they are equal.
constexpr float InverseLerp(float p_from, float p_to, float p_value) {
  return p_from == p_to ? 0.0f : Clamp01((p_value - p_from) / (p_to - p_from));
}
constexpr float SmoothStep(float p_from, float p_to, float p_share) {
  const float t = Clamp01(p_share);
  return LerpUnclamped(p_from, p_to, t * t * (3.0f - 2.0f * t));
}

/// Equal but for rounding.
inline bool Approximately(float p_a, float p_b) {
  return std::abs(p_b - p_a) < std::max(1e-6f * std::max(std::abs(p_a), std::abs(p_b)), 1.12e-44f);
}

/// To the nearest whole number, halves to the even neighbour. Values that no int holds give the nearest end.
int RoundToInt(double p_value);

/// Value wrapped into [0, length).
inline float Repeat(float p_value, float p_length) {
  return p_value - std::floor(p_value / p_length) * p_length;
}
/// The shortest turn from one angle to another, in degrees, within [-180, 180].
inline float DeltaAngle(float p_from, float p_to) {
  const float delta = Repeat(p_to - p_from, 360.0f);
  return delta > 180.0f ? delta - 360.0f : delta;
}

/// Moves toward a target like a spring that never swings past it. The caller keeps the speed between calls.
float SmoothDamp(float p_current, float p_target, float& p_speed, float p_smoothTime, float p_deltaTime);

}  // namespace orlax
