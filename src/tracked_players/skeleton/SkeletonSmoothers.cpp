/*
 * Smooths tracked joints with a moving average over at most five samples per joint. GetJointPos
 * stores a packet's sample and returns the mean, while GetJointPosBetween estimates the mean
 * between two packets without storing the position. Samples are offsets from the local position of
 * the root's parent, which is added again at the end. SetAvatarInfos empties all windows.
 */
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
  // A joint that is missing passes through and leaves its window untouched.
  if (!p_position || !IsAveraged(p_jointNumber)) return p_position;
  const Vector3 centroid = _root ? _root->LocalPosition() : Vector3();
  Window& window = _targetsPos[p_jointNumber];
  window.offsets[window.next] = *p_position - centroid;
  window.next = (window.next + 1) % window.offsets.size();
  // The count stops at five while next wraps round, so early means divide by the samples there
  // are.
  window.count = std::min(window.count + 1, window.offsets.size());
  return centroid + window.Sum() / static_cast<float>(window.count);
}

Vector3 DefaultSkeletonSmoother::GetJointPosBetween(int p_jointNumber, Vector3 p_position, float p_share) {
  const Window& window = _targetsPos[p_jointNumber];
  if (!IsAveraged(p_jointNumber) || window.count == 0) return p_position;
  // The next packet replaces the oldest position, and until then it does so by its share.
  const Vector3 centroid = _root ? _root->LocalPosition() : Vector3();
  const std::size_t size = window.offsets.size();
  const Vector3 newest = window.offsets[(window.next + size - 1) % size];
  // Until the window is full, the oldest sample is in slot 0; afterwards it is the one that next
  // will overwrite.
  const Vector3 oldest = window.offsets[window.count < size ? 0 : window.next];
  // With offsets 0 to 4 and a position at 5, share 1 gives (10 + 1 + 4) / 5 = 3, the mean of 1 to
  // 5 that storing this position would yield. Share 0 gives 2.2, so nothing jumps when a packet
  // arrives.
  const Vector3 sum = window.Sum() + (p_position - centroid - newest) + (newest - oldest) * p_share;
  return centroid + sum / static_cast<float>(window.count);
}

Vector3 DefaultSkeletonSmoother::Window::Sum() const {
  Vector3 sum;
  for (std::size_t i = 0; i < count; ++i) sum += offsets[i];
  return sum;
}

}  // namespace orlax
