/*
 * Scales an object in proportion to the height that the camera sees at its distance, times a curve
 * and a factor that can be animated.
 */
#include "ui_kit/offered/AdaptContentSizeToCamera.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void AdaptContentSizeToCamera::SetScaleFactor(float p_factor, bool p_anim) {
  // A tween still running would otherwise overwrite the new factor.
  _tween.Kill();
  if (p_anim) {
    _tween = Tween::Run(*this, _scaleMultiplier, p_factor, 0.4f, [this](float p_value) { _scaleMultiplier = p_value; });
  } else {
    _scaleMultiplier = p_factor;
  }
}

void AdaptContentSizeToCamera::FollowCamera(const Camera& p_camera) {
  constexpr float referenceScreenHeight = 1080;
  const float distance = Distance(Object().Position(), p_camera.Object().Position());
  // Where the camera sees 10.8 units of height, a target of 24 gives 10.8 * 24 / 1080 = 0.24.
  const float scale = p_camera.HeightSeenAt(distance) * _TargetScreenSize / referenceScreenHeight;
  Object().SetLocalScale(Vector3::One() * (scale * _DistanceMultiplierCurve.At(distance) * _scaleMultiplier));
}

}  // namespace orlax
