#include "tracked_players/skeleton/SkeletonSmoothers.h"

#include "tracked_players/skeleton/Joints.h"

namespace orlax {

namespace {

bool IsAveraged(int p_joint) {
  return (p_joint >= Joint::Neck && p_joint <= Joint::LeftWrist) ||
         (p_joint >= Joint::LeftThumb && p_joint <= Joint::RightPinky) || p_joint == Joint::Head ||
         p_joint == Joint::HeldObject || p_joint == Joint::HeldObjectThroat || p_joint == Joint::HeldObjectTop ||
         p_joint == Joint::HeldObjectSide;
}

}  // namespace

void DefaultSkeletonSmoother::SetAvatarInfos(SceneObject& p_root,
                                             const std::vector<ISkeletonPlayerController::JointInfos>& p_jointsInfos) {
  _root = p_root.Parent();
  _targetsPos.clear();
  for (const auto& joint : p_jointsInfos) _targetsPos[joint.jointType];
}

std::optional<Vector3> DefaultSkeletonSmoother::GetJointPos(int p_jointNumber, std::optional<Vector3> p_position) {
  if (!p_position || !IsAveraged(p_jointNumber)) return p_position;
  const Vector3 centroid = _root ? _root->LocalPosition() : Vector3();
  Window& window = _targetsPos[p_jointNumber];
  window.offsets[window.next] = *p_position - centroid;
  window.next = (window.next + 1) % window.offsets.size();
  window.count = std::min(window.count + 1, window.offsets.size());
  Vector3 sum;
  for (std::size_t i = 0; i < window.count; ++i) sum += window.offsets[i];
  return centroid + sum / static_cast<float>(window.count);
}

}  // namespace orlax
