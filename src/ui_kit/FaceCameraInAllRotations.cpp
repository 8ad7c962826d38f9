/*
 * While enabled, copies the main camera's pitch and yaw to its object at the end of each frame and
 * leaves the object's own roll; without a camera it tries again next frame.
 */
#include "ui_kit/FaceCameraInAllRotations.h"

#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

Task<> FaceCameraInAllRotations::Follow() {
  while (true) {
    co_await EndOfFrame();
    const Ref<Camera> camera = _enable ? Camera::Main() : Ref<Camera>();
    if (!camera) continue;
    const Vector3 angles = camera->Object().EulerAngles();
    Object().SetEulerAngles({angles.x, angles.y, Object().EulerAngles().z});
  }
}

}  // namespace orlax
