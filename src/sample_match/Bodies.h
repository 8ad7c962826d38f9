#pragma once

#include <string>

#include "engine/maths/Vector.h"

namespace orlax::sample {

/// A player's body and manner.
struct Athlete {
  std::string id;
  float height = 1.85f;
  bool isLeftHanded = false;
  bool hasTwoHandedBackhand = true;
  float serveSpeed = 52;  // metres per second, of a usual first serve
  float power = 1;        // of ground strokes
  float netPlay = 0.1f;   // how often a short ball brings him to the net
  float pace = 1;         // of the legs

  /// Lengths of a body of 1.85 m, in metres, fit this one when multiplied by it.
  float Size() const { return height / 1.85f; }
};

/// Body lengths in metres of somebody 1.85 m tall. Bones never change their length.
namespace Body {

inline constexpr float Hip = 0.095f;  // from the hips' centre to a hip
inline constexpr float Thigh = 0.450f;
inline constexpr float Shin = 0.440f;
inline constexpr float HipHeight = 0.965f;  // standing at ease
inline constexpr float Trunk = 0.545f;      // from the hips' centre to the neck
inline constexpr float Shoulder = 0.190f;   // from the neck to a shoulder, sideways
inline constexpr float ShoulderDrop = 0.025f;
inline constexpr float UpperArm = 0.325f;
inline constexpr float Forearm = 0.275f;
inline constexpr float Palm = 0.085f;  // from the wrist to the middle of the fist
inline constexpr float Fist = 0.035f;  // from there to thumb and pinky

}  // namespace Body

/// A racket's measures in metres along its axis, from the middle of the fist that holds it.
namespace Racket {

inline constexpr float Butt = -0.05f;
inline constexpr float Throat = 0.16f;
inline constexpr float Sweetspot = 0.47f;
inline constexpr float Tip = 0.635f;
inline constexpr float HalfWidth = 0.125f;

}  // namespace Racket

/// What a body sees: sideways toward the hand with the racket, up, and ahead.
struct BodyAxes {
  Vector3 side, up, ahead;

  /// Facing along the court at 0 degrees, and across it at 90.
  static BodyAxes Facing(float p_degrees, bool p_isLeftHanded) {
    const float c = std::cos(p_degrees * DegreesToRadians), s = std::sin(p_degrees * DegreesToRadians);
    const float hand = p_isLeftHanded ? -1.0f : 1.0f;
    return {{s * hand, 0, -c * hand}, Vector3::Up(), {c, 0, s}};
  }
  /// Facing the net from the half with that sign of x.
  static BodyAxes FacingNet(int p_half, bool p_isLeftHanded) {
    return Facing(p_half < 0 ? 0.0f : 180.0f, p_isLeftHanded);
  }
  Vector3 ToWorld(Vector3 p_body) const { return side * p_body.x + up * p_body.y + ahead * p_body.z; }
  Vector3 ToBody(Vector3 p_world) const { return {Dot(p_world, side), Dot(p_world, up), Dot(p_world, ahead)}; }
  /// Turned by degrees toward the side of the racket.
  BodyAxes Turned(float p_degrees) const {
    const float c = std::cos(p_degrees * DegreesToRadians), s = std::sin(p_degrees * DegreesToRadians);
    return {side * c - ahead * s, up, ahead * c + side * s};
  }
};

/// The degrees that BodyAxes::Facing takes to look there.
inline float YawOf(Vector3 p_ahead) {
  return std::atan2(p_ahead.z, p_ahead.x) * RadiansToDegrees;
}

}  // namespace orlax::sample
