#include "engine/cameras/GroupFraming.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace orlax {

namespace {
constexpr float s_halfTime = 0.15f;      // seconds in which it turns half of the way
constexpr float s_edgeHalfTime = 0.08f;  // likewise, back to the soft zone's edge
constexpr float s_highest = 0.8f;        // above the picture's middle, in halves of its height
}  // namespace

void TargetGroup::Add(SceneObject& p_target, float p_weight, float p_radius) {
  members.push_back({p_target, p_weight, p_radius});
}

void TargetGroup::Remove(const SceneObject& p_target) {
  std::erase_if(members, [&](const Member& p_member) { return p_member.target.Get() == &p_target; });
}

bool TargetGroup::Contains(const SceneObject& p_target) const {
  return std::ranges::any_of(members, [&](const Member& p_member) { return p_member.target.Get() == &p_target; });
}

void TargetGroup::OnLateStep() {
  Vector3 sum;
  float weights = 0;
  for (const Member& member : members) {
    if (!member.target || member.weight <= 0.0f) continue;
    sum += member.target->Position() * member.weight;
    weights += member.weight;
  }
  if (weights > 0.0f) Object().SetPosition(sum / weights);
}

void GroupFraming::AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) {
  const Ref<VirtualCamera> camera = GetVirtualCamera();
  if (p_stage != CameraStage::Aim || !camera || !camera->lookAt) return;
  const Ref<TargetGroup> group = camera->lookAt->GetComponent<TargetGroup>();
  const Quaternion aim = Quaternion::LookRotation(camera->lookAt->ToWorld(trackedOffset) - p_state.position);

  // Gently within the soft zone, and quickly up to its edge, but at no leap: a ball may come back far away.
  const float zone = std::max(softZone.x, softZone.y) * p_state.fieldOfView / 2.0f;
  const bool follows = std::exchange(_follows, true);
  const float behind = follows ? Angle(_rotation, aim) : 0.0f;
  if (behind > 0.01f && zone > 0.0f) {
    float left = behind * std::exp2(-p_deltaTime / s_halfTime);
    if (left > zone) left = zone + (left - zone) * std::exp2(-p_deltaTime / s_edgeHalfTime);
    _rotation = Slerp(aim, _rotation, left / behind);
  } else {
    _rotation = aim;
  }
  p_state.rotation = _rotation;

  const float before = std::exchange(_view, p_state.fieldOfView);  // stays so while there is nobody to frame
  if (!group || framingSize <= 0.0f) return;
  const Vector3 toMiddle = camera->lookAt->Position() - p_state.position;
  float half = -1;  // the largest angle from the middle to a member's edge
  for (const TargetGroup::Member& member : group->members) {
    if (!member.target || member.weight <= 0.0f) continue;
    const Vector3 toMember = member.target->Position() - p_state.position;
    const float distance = std::max(toMember.Length(), 0.01f);
    const float edge = std::atan2(member.radius, distance) * RadiansToDegrees;
    // Members of little weight count less, so that they enter and leave the frame smoothly.
    const float angle = Angle(toMiddle, toMember) + edge;
    half = std::max(half, angle * std::min(member.weight, 1.0f));
  }
  if (half < 0.0f) return;
  float wanted = std::clamp(2.0f * half / framingSize, narrowestView, widestView);
  const bool isGentle = follows && zoomHalfTime > 0.0f;
  float zoomTime = zoomHalfTime;
  // A ball that flies high is seen with the ground below it.
  const float lowest = std::max(farthest.y, s_highest);
  const auto ground = [](const Vector3& p_place) { return Vector3{p_place.x, 0, p_place.z}; };
  for (const TargetGroup::Member& member : group->members) {
    if (farthest == Vector2() || !member.target || member.weight <= 1.0f) continue;
    const Vector3 place = member.target->Position();
    const float height = Angle(place - p_state.position, ground(place) - p_state.position);
    const float needed = 2 * height / (s_highest + lowest) * std::min(member.weight - 1, 1.0f);
    if (needed <= wanted) continue;
    wanted = needed;
    if (needed > before) zoomTime = s_halfTime;  // it would be gone
  }
  _view = isGentle ? Lerp(before, wanted, 1 - std::exp2(-p_deltaTime / zoomTime)) : wanted;
  p_state.fieldOfView = _view;
  if (farthest == Vector2()) return;

  Vector2 turn;
  for (const TargetGroup::Member& member : group->members) {
    if (!member.target || member.weight <= 1.0f) continue;
    const auto see = [&](const Vector3& p_place) { return _rotation.Inverse() * (p_place - p_state.position); };
    const auto below = [](const Vector3& p_seen) { return std::atan2(-p_seen.y, p_seen.z) * RadiansToDegrees; };
    const Vector3 place = see(member.target->Position());
    const float beside = std::atan2(place.x, place.z) * RadiansToDegrees;
    const float share = std::min(member.weight - 1, 1.0f);
    turn.x = std::copysign(std::max(std::abs(beside) - farthest.x * _view / 2, 0.0f) * share, beside);
    const float tooLow = std::max({below(place) - farthest.y * _view / 2,
                                   below(see(ground(member.target->Position()))) - lowest * _view / 2, 0.0f});
    const float toTop = below(place) + s_highest * _view / 2;  // below 0 it is too high
    turn.y = std::min(tooLow, toTop) * share;
  }
  _turned = isGentle ? Lerp(_turned, turn, 1 - std::exp2(-p_deltaTime / s_halfTime)) : turn;
  p_state.rotation = Quaternion::LookRotation(_rotation * Quaternion::Euler({_turned.y, _turned.x, 0}).Forward());
}

}  // namespace orlax
