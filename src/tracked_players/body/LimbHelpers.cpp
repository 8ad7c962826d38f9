#include "tracked_players/body/LimbHelpers.h"

namespace orlax::athlete {

namespace {

struct Turn {
  Quaternion rotation;
  float scale = 1;
};

/// From the reference's axes to those of an object somewhere below it.
Turn Between(const SceneObject& p_reference, const SceneObject& p_object) {
  Turn turn{p_object.LocalRotation(), p_object.LocalScale().x};
  for (const SceneObject* parent = p_object.Parent(); parent && parent != &p_reference; parent = parent->Parent()) {
    turn.rotation = parent->LocalRotation() * turn.rotation;
    turn.scale *= parent->LocalScale().x;
  }
  return turn;
}

}  // namespace

void LimbHelpers::Init(const std::vector<Ref<SceneObject>>& p_bones) {
  const auto at = [&](int p_bone) { return p_bones[static_cast<std::size_t>(p_bone)]; };
  for (const HelperBone& helper : HelperBones()) {
    const Ref<SceneObject> source = at(helper.source);
    const Ref<SceneObject> reference = at(helper.reference);
    _helpers.push_back(
        {at(helper.bone), source, reference, Between(*reference, *source).rotation, helper.swing, helper.twist});
  }
}

void LimbHelpers::OnLateStep() {
  Follow();
}

void LimbHelpers::Follow() {
  for (const Helper& helper : _helpers) {
    const Turn turn = Between(*helper.reference, *helper.source);
    const Quaternion change = helper.rest.Inverse() * turn.rotation;
    const Quaternion twist = Quaternion{0, change.y, 0, change.w}.Normalised();
    const Quaternion swing = change * twist.Inverse();
    const Quaternion none;
    helper.bone->SetLocalRotation(
        (helper.rest * Slerp(none, swing, helper.swing) * Slerp(none, twist, helper.twist)).Normalised());
    helper.bone->SetLocalScale(Vector3::One() * LerpUnclamped(1.0f, turn.scale, helper.swing));
  }
}

}  // namespace orlax::athlete
