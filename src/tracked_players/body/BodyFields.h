#pragma once

#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/DistanceFields.h"

namespace orlax::athlete {

/// The naked figure as distance fields. Clothes are made from them too, so that they fit.
///
/// The fields describe the right side; a point on the left is to be mirrored before (`Fold`).
class BodyFields {
 public:
  explicit BodyFields(AthleteBuild p_build);

  static const BodyFields& Of(AthleteBuild p_build);
  static Vector3 Fold(Vector3 p) { return {std::abs(p.x), p.y, p.z}; }

  /// From the crotch to the root of the neck, without limbs.
  float Trunk(Vector3 p) const;
  float Neck(Vector3 p) const;
  float UpperArm(Vector3 p) const;
  float Forearm(Vector3 p) const;
  float Arm(Vector3 p) const;
  float Thigh(Vector3 p) const;
  float Shin(Vector3 p) const;
  float Leg(Vector3 p) const;
  /// Palm and fingers, as they are in the original pose.
  float Hand(Vector3 p) const;

  const Figure& figure;
  const AthleteBuild build;
  const std::vector<Bone>& bones;

 private:
  Loft _trunk, _neck, _upperArm, _forearm, _thigh, _shin;
};

}  // namespace orlax::athlete
