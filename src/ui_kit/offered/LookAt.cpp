/*
 * Turns objects so that their forward axis points away from the reader, which is the main camera
 * or a given point. The single components each go by their own direction, and all but Lookat leave
 * out its height; the group averages the directions of its labels and gives them one angle. The
 * gentle ways cover a share of the remaining turn in each step, so they slow down toward the
 * target.
 */
#include "ui_kit/offered/LookAt.h"

#include <optional>

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"

namespace orlax {

namespace {

std::optional<Quaternion> RotationFrom(const SceneObject& p_object, Vector3 p_point) {
  const Vector3 way = p_object.Position() - p_point;
  const Vector3 flat{way.x, 0, way.z};
  // No direction is left without the height, so there is no rotation to give; the group leaves
  // such a label out of its mean.
  if (flat == Vector3()) return std::nullopt;
  return Quaternion::LookRotation(flat);
}

Quaternion Blend(const Quaternion& p_from, const Quaternion& p_to, bool p_lerp, float p_speed) {
  // At a speed of 1 and a frame of 0.02 seconds this covers 2 percent of what is left.
  return p_lerp ? Lerp(p_from, p_to, Time::Delta() * p_speed) : p_to;
}

/// The turn that stands on top of the one to the camera would add up if it weren't taken back first.
template <auto Look>
void LookAtCamera(SceneObject& p_object, bool p_lerp, float p_addedOffset) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Quaternion offset = Quaternion::AngleAxis(p_addedOffset, Vector3::Up());
  if (p_lerp) p_object.SetLocalRotation(p_object.LocalRotation() * offset.Inverse());
  Look(p_object, camera->Object().Position(), p_lerp, 1);
  p_object.SetLocalRotation(p_object.LocalRotation() * offset);
}

}  // namespace

void LookAtY(SceneObject& p_object, Vector3 p_point, bool p_lerp, float p_speed) {
  const auto target = RotationFrom(p_object, p_point);
  if (target) p_object.SetRotation(Blend(p_object.Rotation(), *target, p_lerp, p_speed));
}

void LookAtLocalY(SceneObject& p_object, Vector3 p_point, bool p_lerp, float p_speed) {
  const auto target = RotationFrom(p_object, p_point);
  if (target) p_object.SetLocalRotation(Blend(p_object.LocalRotation(), *target, p_lerp, p_speed));
}

void LookatY::OnStep() {
  LookAtCamera<&LookAtY>(Object(), _Lerp, _AddedOffset);
}

void LookatLocalY::OnStep() {
  LookAtCamera<&LookAtLocalY>(Object(), _Lerp, _AddedOffset);
}

void LookAtSceneObject::OnFixedStep() {
  if (_Transform) LookAtY(Object(), _Transform->Position(), _Lerp);
}

void Lookat::OnFixedStep() {
  Turn(_Lerp ? Time::FixedDelta() : 1);
}

void Lookat::Turn(float p_share) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vector3 way = Object().Position() - camera->Object().Position();
  if (way != Vector3()) Object().SetRotation(Lerp(Object().Rotation(), Quaternion::LookRotation(way), p_share));
}

void GroupedLookAtYController::AddLookAt(SceneObject& p_label) {
  // A label added twice would otherwise count twice in the mean.
  RemoveLookAt(p_label);
  _lookAts.emplace_back(p_label);
}

void GroupedLookAtYController::RemoveLookAt(const SceneObject& p_label) {
  std::erase_if(_lookAts, [&](const Ref<SceneObject>& p_other) { return !p_other || p_other.Get() == &p_label; });
}

void GroupedLookAtYController::OnStep() {
  const Ref<Camera> camera = Camera::Main();
  // Comes before the loops, which use each reference without asking.
  std::erase(_lookAts, nullptr);
  if (!camera || _lookAts.empty()) return;
  Vector3 sum;  // of the directions, so that 350 and 10 degrees make 0
  for (const auto& label : _lookAts) {
    if (const auto rotation = RotationFrom(*label, camera->Object().Position())) sum += rotation->Forward();
  }
  // An angle of 0 looks along z, so x comes first: a sum of (1, 0, 1) makes 45 degrees.
  const float mean = sum == Vector3() ? 0 : std::atan2(sum.x, sum.z) * RadiansToDegrees;
  // The clamp keeps a frame longer than a second from turning past the mean.
  _currentAngle += DeltaAngle(_currentAngle, mean) * (_Lerp ? Clamp01(Time::Delta()) : 1);
  for (const auto& label : _lookAts) label->SetEulerAngles({0, _currentAngle, 0});
}

}  // namespace orlax
