/*
 * Places an engine camera, switches it on and off together with its tag, and sets its lens. `Init`
 * comes first, since it finds the camera that the other methods use without asking. The lookup at
 * the end gives the template from which the camera for a mode is made.
 */
#include "court/BaseCamera.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/render/Screen.h"

namespace orlax {

void BaseCamera::Init(std::optional<ComputeFOVValues> p_computeFOVValues) {
  _camera = Object().GetComponentInTree<Camera>(true);
  _computeFOVValues = p_computeFOVValues;
  ComputeFOV();
}

void BaseCamera::Activate() {
  _camera->SetEnabled(true);
  _camera->Object().SetTag("MainCamera");
}

void BaseCamera::Deactivate() {
  _camera->SetEnabled(false);
  _camera->Object().SetTag("Untagged");
}

void BaseCamera::SetCameraPositionAndRotation(Vector3 p_position, const Quaternion& p_rotation) {
  _camera->Object().SetPositionAndRotation(p_position, p_rotation);
}

void BaseCamera::SetCameraFov(float p_fov) {
  if (p_fov >= 0.0f) {
    _camera->fieldOfView = p_fov;
  } else {
    ComputeFOV();
  }
}

void BaseCamera::SetCameraCleapingPlanes(float p_near, float p_far) {
  _camera->nearPlane = p_near;
  _camera->farPlane = p_far;
}

void BaseCamera::ComputeFOV() const {
  const Ref<Camera> main = Camera::Main();
  if (!_computeFOVValues || !main) return;
  const Screen& screen = Screen::Current();
  // Cast before dividing, since 1920 / 1080 in whole numbers is 1.
  const float x = static_cast<float>(screen.Width()) / static_cast<float>(screen.Height());
  const auto& [base, a, b, c, d] = *_computeFOVValues;
  // A 4:3 screen, at 1.33, gets `base`; a ratio of 2 gives a + 2b + 4c + 8d. Exactly 16:9 already
  // takes the formula.
  main->fieldOfView = x < 16.0f / 9.0f ? base : x * (x * (x * d)) + (x * (x * c) + (a + x * b));
}

Template<BaseCamera> CameraTemplatesAsset::GetTemplate(CameraMode p_mode) const {
  const auto found = std::ranges::find(_CameraTemplates, p_mode, &CameraTemplate::CameraMode);
  // If a mode is listed twice, the first entry counts.
  if (found != _CameraTemplates.end()) return found->Template;
  Log::Error("There is no camera template for the mode " + NameOf(p_mode));
  return {};
}

}  // namespace orlax
