#pragma once

#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// Makes a tracked person's object touchable where its avatar stands.
class SkeletonCollider {
 public:
  void Init(SceneObject& p_root);
  void SetDefaultSize();
  /// After each pose.
  void OnPacketReceived();

 private:
  Ref<CapsuleCollider> _capsuleCollider;
  Ref<SceneObject> _root;
};

}  // namespace orlax
