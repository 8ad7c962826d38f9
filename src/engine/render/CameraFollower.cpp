#include "engine/render/CameraFollower.h"

#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"

namespace orlax {

void CameraFollower::OnEnable() {
  FrameLoop::Current().During(FramePhase::Layout).Add(*this, &CameraFollower::Follow);
  Follow();
}

void CameraFollower::OnDisable() {
  FrameLoop::Current().During(FramePhase::Layout).Remove(*this, &CameraFollower::Follow);
}

void CameraFollower::Follow() {
  if (!IsActiveAndEnabled()) return;  // another follower has just switched it off, and all hear of this phase
  if (const Ref<Camera> camera = Camera::Main()) FollowCamera(*camera);
}

}  // namespace orlax
