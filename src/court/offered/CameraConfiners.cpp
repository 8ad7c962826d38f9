/*
 * Corrects the state of a virtual camera while it is being computed. Each class acts at a single
 * stage and leaves the others alone: the height at Body, position x and the rotation at Finalize.
 * They write to the state passed in, not to an object.
 */
#include "court/offered/CameraConfiners.h"

#include <algorithm>

namespace orlax {

void TravellingCameraRig::AfterStage(CameraStage p_stage, CameraState& p_state, float) {
  const Ref<VirtualCamera> camera = GetVirtualCamera();
  if (p_stage != CameraStage::Finalize || !camera || !camera->lookAt) return;
  p_state.rotation = Object().Rotation();
  p_state.position.x = camera->lookAt->LocalPosition().x;
}

void CameraYConfiner::AfterStage(CameraStage p_stage, CameraState& p_state, float) {
  // std::clamp needs minYPosition to be no greater than maxYPosition.
  if (p_stage == CameraStage::Body) p_state.position.y = std::clamp(p_state.position.y, minYPosition, maxYPosition);
}

void CameraDisableRotations::AfterStage(CameraStage p_stage, CameraState& p_state, float) {
  if (p_stage != CameraStage::Finalize) return;
  const auto held = [](float p_angle, const Lock& p_lock) {
    if (!p_lock.disableRotation) return p_angle;
    // The limits lie around value: held at 90 with a margin of 10, 120 becomes 100.
    return std::clamp(p_angle, p_lock.value - p_lock.margin, p_lock.value + p_lock.margin);
  };
  const Vector3 angles = p_state.rotation.EulerAngles();
  p_state.rotation = Quaternion::Euler(held(angles.x, X), held(angles.y, Y), held(angles.z, Z));
}

}  // namespace orlax
