/*
 * Rescales its object in the late step so that its height on the screen stays steady whatever its
 * distance from the main camera, but for the curve and a multiplier that may be animated.
 */
#include "ui_kit/in_scene/AdaptContentSizeToCamera.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void AdaptContentSizeToCamera::SetScaleFactor(float p_factor, bool p_anim) {
  _tween.Kill();
  if (p_anim) {
    _tween = Tween::Run(*this, _scaleMultiplier, p_factor, 0.4f, [this](float p_value) { _scaleMultiplier = p_value; });
  } else {
    _scaleMultiplier = p_factor;
  }
}

void AdaptContentSizeToCamera::OnLateStep() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  constexpr float referenceScreenHeight = 1080;
  const float distance = Distance(Object().Position(), camera->Object().Position());
  // At 60 degrees and a distance of 10, this is 2 * 10 * tan(30°) = 11.5.
  const float seenHeight = 2 * distance * std::tan(camera->fieldOfView / 2 * DegreesToRadians);
  const float scale = seenHeight * _TargetScreenSize / referenceScreenHeight * _DistanceMultiplierCurve.At(distance);
  Object().SetLocalScale(Vector3::One() * (scale * _scaleMultiplier));
}

}  // namespace orlax
