/*
 * Makes each helper bone follow part of what its source bone has turned, moved and scaled since
 * the start, measured in the axes of a reference bone. Init records the rest pose, so it has to
 * run while the bones still stand in it and before the first Follow. Follow works from those
 * records and not from its own last result, so nothing adds up over frames. The toes come after
 * the helpers and depend on the pose of the foot and on the height of the ground.
 */
#include "tracked_players/body/LimbHelpers.h"

namespace orlax::athlete {

namespace {

struct Place {
  Vector3 position;
  Quaternion rotation;
  float scale = 1;
};

/// From the reference's axes to those of an object somewhere below it.
Place Between(const SceneObject& p_reference, const SceneObject& p_object) {
  Place place{p_object.LocalPosition(), p_object.LocalRotation(), p_object.LocalScale().x};
  // Each parent on the way applies its scale, then its rotation, then its shift; the reference's
  // own are left out. Only x of a scale counts, so scales are taken as uniform.
  for (const SceneObject* parent = p_object.Parent(); parent && parent != &p_reference; parent = parent->Parent()) {
    place.position = parent->LocalPosition() + parent->LocalRotation() * (place.position * parent->LocalScale().x);
    place.rotation = parent->LocalRotation() * place.rotation;
    place.scale *= parent->LocalScale().x;
  }
  return place;
}

}  // namespace

void LimbHelpers::Init(const std::vector<Ref<SceneObject>>& p_bones) {
  const auto at = [&](int p_bone) { return p_bones[static_cast<std::size_t>(p_bone)]; };
  for (const HelperBone& helper : HelperBones()) {
    const Ref<SceneObject> source = at(helper.source);
    const Ref<SceneObject> reference = at(helper.reference);
    const Ref<SceneObject> bone = at(helper.bone);
    const Place rest = Between(*reference, *source);
    _helpers.push_back(
        {bone, source, reference, bone->LocalPosition(), rest.position, rest.rotation, helper.swing, helper.twist});
  }
  for (const int side : {0, static_cast<int>(BoneIndex::Side)}) {
    const Ref<SceneObject> toes = at(BoneIndex::Toes + side);
    _toes[side == 0 ? 0 : 1] = {toes, toes->LocalRotation()};
  }
}

void LimbHelpers::OnLateStep() {
  Follow();
}

void LimbHelpers::Follow() {
  for (const Helper& helper : _helpers) {
    const Place place = Between(*helper.reference, *helper.source);
    // The change is in the source's own axes at rest, so that rest times change is its present
    // rotation.
    const Quaternion change = helper.rest.Inverse() * place.rotation;
    // Keeping y and w alone leaves the turn about y; swing is the remainder, and swing times twist
    // gives the change again.
    const Quaternion twist = Quaternion{0, change.y, 0, change.w}.Normalised();
    const Quaternion swing = change * twist.Inverse();
    const Quaternion none;
    // A twist share of 0.5 turns the helper by 40 degrees when its source twists by 80. The result
    // is in the reference's axes but set as local, so the helper has to hang directly below the
    // reference.
    helper.bone->SetLocalRotation(
        (helper.rest * Slerp(none, swing, helper.swing) * Slerp(none, twist, helper.twist)).Normalised());
    helper.bone->SetLocalPosition(helper.position + (place.position - helper.sourcePosition) * helper.swing);
    helper.bone->SetLocalScale(Vector3::One() * LerpUnclamped(1.0f, place.scale, helper.swing));
  }
  BendToes();
}

/// A raised heel would push a stiff shoe's tip into the ground.
void LimbHelpers::BendToes() {
  // The avatar hangs below its entity, which carries it over the court.
  const SceneObject* entity = Object().Parent();
  const SceneObject* court = entity ? entity->Parent() : nullptr;
  const float ground = court ? court->Position().y : 0.0f;
  constexpr float jointHeight = 0.020f;  // on flat feet, in metres
  constexpr float length = 0.095f;
  for (const Toes& toes : _toes) {
    const SceneObject& foot = *toes.bone->Parent();
    const float down = -(foot.Rotation() * toes.rest).Up().y;
    const float scale = foot.WorldScale().x;
    // Divided by the foot's scale, as the two lengths above are those of an unscaled foot.
    const float room = (toes.bone->Position().y - ground) / scale - jointHeight;
    // The pitch of the toes less the pitch at which their tip just meets the ground. With down at
    // 0.5 and 0.02 of room that is 30 - 12.2, so they bend by about 18 degrees.
    const float tooFar = std::asin(std::clamp(down, -1.0f, 1.0f)) - std::asin(Clamp01(room / length));
    const float bend = std::clamp(tooFar * RadiansToDegrees, 0.0f, 60.0f);
    toes.bone->SetLocalRotation(toes.rest * Quaternion::AngleAxis(bend, Vector3::Right()));
  }
}

}  // namespace orlax::athlete
