/*
 * Places its object at an offset along the main camera's axes, at once at the start and smoothly
 * later, and then turns it toward or away from the camera.
 */
#include "ui_kit/offered/PlaceFromCamera.h"

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

void PlaceFromCamera::OnLateStep() {
  if (_placeOnUpdate) UpdateTransform(false);
}

void PlaceFromCamera::UpdateTransform(bool p_atOnce) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const SceneObject& eye = camera->Object();
  const Vector3 place =
      eye.Position() + eye.Forward() * _distance + eye.Up() * _heightOffset + eye.Right() * _lateralOffset;
  const Vector3 position =
      p_atOnce ? place : SmoothDamp(Object().Position(), place, _positionVelocity, _positionSmoothTime, Time::Delta());
  Object().SetPosition(position);
  // Goes by the position reached in this frame, not the one aimed at, so the direction holds on
  // the way.
  const Vector3 away = position - eye.Position();
  if (_lookDirection == LookDirection::None || away == Vector3()) return;
  const Quaternion target =
      Quaternion::LookRotation(_lookDirection == LookDirection::LookAtCamera ? -away : away, eye.Up());
  // With 5 seconds and a frame of 0.02 the share is 0.004; a time of 0 turns at once instead of
  // dividing by it.
  const float share = p_atOnce || _rotationSmoothTime <= 0 ? 1 : Time::Delta() / _rotationSmoothTime;
  Object().SetRotation(Slerp(Object().Rotation(), target, share));
}

}  // namespace orlax
