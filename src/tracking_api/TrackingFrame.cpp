/*
 * Raises the error for frame metadata of the wrong kind and works out where a joint is in the
 * world.
 */
#include "tracking_api/TrackingFrame.h"

#include "engine/scene/SceneObject.h"

namespace orlax {

void ChunkFrame::ThrowOtherKind(std::string_view p_key) {
  throw TypeMismatch("The frame's metadata \"" + std::string(p_key) + "\" is of another kind than the one asked for");
}

std::optional<Vector3> TrackingPacket::GetJointPosition(int p_type, Vector3 p_scaleValue,
                                                        const SceneObject& p_localSpace) const {
  const SkeletonJoint* joint = skeleton.joints.TryGetValue(p_type);
  if (!joint || !joint->position) return std::nullopt;  // a limb would reach for the middle of the court
  // Turned first and moved afterwards, so the joint turns about its node and not about the middle
  // of the world.
  return p_localSpace.Rotation() * joint->ToVector3Skeleton(p_scaleValue) + p_localSpace.Position();
}

}  // namespace orlax
