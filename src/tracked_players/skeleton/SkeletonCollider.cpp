/*
 * Gives a tracked person's root a single capsule collider and, after each pose, moves its centre
 * along x and z to the root's first child, while the root itself stays put.
 */
#include "tracked_players/skeleton/SkeletonCollider.h"

namespace orlax {

void SkeletonCollider::Init(SceneObject& p_root) {
  _root = p_root;
  if (!_capsuleCollider) _capsuleCollider = p_root.AddComponent<CapsuleCollider>();
  SetDefaultSize();
}

void SkeletonCollider::SetDefaultSize() {
  _capsuleCollider->radius = 1;
  _capsuleCollider->height = 4;
}

void SkeletonCollider::OnPacketReceived() {
  if (!_root || !_capsuleCollider || _root->ChildCount() == 0) return;
  const Vector3 avatar = _root->Child(0).LocalPosition();
  _capsuleCollider->centre = {avatar.x, 0, avatar.z};
}

}  // namespace orlax
