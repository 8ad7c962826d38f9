/*
 * Builds each bone's rotation from two directions, a front and the line along the limb, which come
 * from joint positions. All functions set a world rotation except RotateShoulderRoot, which sets a
 * local one. Where the joints leave the twist open, it is read from the rotation the bone has at
 * that moment. Parents therefore have to be turned before their children, or they would carry
 * finished bones away with them.
 */
#include "tracked_players/skeleton/SkeletonUtils.h"

namespace orlax::SkeletonUtils {

namespace {

constexpr float StraightLimb = 10.0f;  // degrees
constexpr float BentLimb = 16.0f;
constexpr float HeadLimit = 100.0f;

/// The axis about which a limb bends, or the bone's own one while it is straight. In between one goes over into the
/// other, so that no limb spins when it stretches.
Vector3 BendAxis(Vector3 p_own, Vector3 p_bent, float p_angle) {
  // Up to 10 degrees the share is 0, at 13 it is a half, and from 16 on it is 1. Near 0 degrees
  // the cross product is almost nothing and its direction is noise, so it mustn't count there.
  const float share = SmoothStep(0, 1, (p_angle - StraightLimb) / (BentLimb - StraightLimb));
  return LerpUnclamped(p_own, p_bent.Normalised(), share);
}

void RotateTrunk(SceneObject& p_bone, Vector3 p_up, Vector3 p_right) {
  // Right cross up is the front: (1, 0, 0) and (0, 1, 0) give (0, 0, 1). It is square to p_up, so
  // the bone points exactly to the neck even when p_right is slanted.
  p_bone.SetRotation(Quaternion::LookRotation(Cross(p_right.Normalised(), p_up.Normalised()), p_up));
}

}  // namespace

void RotateHipsCenterAndSpinesWithoutLerp(SceneObject& p_bone, Vector3 p_neck, Vector3 p_right) {
  RotateTrunk(p_bone, p_neck - p_bone.Position(), p_right);
}

void RotateHipsCenterAndSpinesWithLerp(SceneObject& p_bone, Vector3 p_neck, Vector3 p_right, float p_factor) {
  const Vector3 position = p_bone.Position();
  // The point straight above the bone at the neck's height. With a factor of 0.5, a neck 0.2 ahead
  // of the bone counts as 0.1 ahead; 0 keeps the trunk upright.
  const Vector3 above{position.x, p_neck.y, position.z};
  RotateTrunk(p_bone, LerpUnclamped(above, p_neck, p_factor) - position, p_right);
}

void RotateHead(SceneObject& p_head, const SceneObject& p_neck, Vector3 p_nose) {
  const Quaternion head = p_head.Rotation();
  const Vector3 up = head.Up();
  const Vector3 toNose = p_nose - p_head.Position();
  // Without its share along the head's up, the direction to the nose lies level with the head, so
  // the head turns sideways and doesn't nod.
  const Quaternion candidate = Quaternion::FromTo(head.Forward(), toNose - up * Dot(toNose, up)) * head;
  const Quaternion neck = p_neck.Rotation();
  if (Angle(candidate, neck) <= HeadLimit) {
    p_head.SetRotation(candidate);
    return;
  }
  // Too far round: the head looks straight over the shoulder that its present front is nearer to,
  // 90 degrees from the neck's front.
  const Vector3 right = neck.Right();
  const bool looksRight = Angle(right, head.Forward()) < Angle(-right, head.Forward());
  p_head.SetRotation(Quaternion::LookRotation(looksRight ? right : -right, neck.Up()));
}

void RotateHip(SceneObject& p_hipBone, Vector3 p_knee, Vector3 p_ankle, Vector3 p_hip) {
  const Vector3 toAnkle = (p_ankle - p_hip).Normalised();
  const Vector3 toKnee = (p_knee - p_hip).Normalised();
  // The thigh's side is the negative right, and the shin's below is the positive one. The cross
  // products that follow have opposite orders, so both end with the same front.
  const Vector3 side = BendAxis(-p_hipBone.Right(), Cross(toKnee, toAnkle), Angle(toAnkle, toKnee));
  const Vector3 along = p_knee - p_hip;
  p_hipBone.SetRotation(Quaternion::LookRotation(Cross(along, side), along));
}

void RotateKnee(SceneObject& p_kneeBone, Vector3 p_ankle, Vector3 p_toe, Vector3 p_knee) {
  // The toe shows which way the shin faces, as the ankle does for the thigh.
  const Vector3 toToe = (p_toe - p_knee).Normalised();
  const Vector3 toAnkle = (p_ankle - p_knee).Normalised();
  const Vector3 side = BendAxis(p_kneeBone.Right(), Cross(toAnkle, toToe), Angle(toToe, toAnkle));
  const Vector3 along = p_ankle - p_knee;
  p_kneeBone.SetRotation(Quaternion::LookRotation(Cross(side, along), along));
}

void RotateFoot(SceneObject& p_footBone, Vector3 p_toe, Vector3 p_ankle) {
  const Vector3 along = p_toe - p_ankle;
  // The foot keeps its own right as the hinge, so only its pitch follows the toe.
  p_footBone.SetRotation(Quaternion::LookRotation(Cross(p_footBone.Right(), along), along));
}

void RotateShoulder(SceneObject& p_shoulderBone, bool p_invert, Vector3 p_elbow, Vector3 p_hand, Vector3 p_shoulder) {
  const Vector3 toHand = (p_hand - p_shoulder).Normalised();
  const Vector3 toElbow = (p_elbow - p_shoulder).Normalised();
  const Vector3 along = p_elbow - p_shoulder;
  // The arms mirror each other, so the same bend gives opposite normals; the sign brings the left
  // one back to the palm's side.
  const Vector3 forward = BendAxis(Cross(p_shoulderBone.Right(), along).Normalised(),
                                   Cross(toElbow, toHand) * (p_invert ? -1.0f : 1.0f), Angle(toHand, toElbow));
  p_shoulderBone.SetRotation(Quaternion::LookRotation(forward, along));
}

void RotateShoulderRoot(SceneObject& p_root, bool p_invert, Vector3 p_elbow, Vector3 p_originPosition,
                        const Quaternion& p_originRotation, const ShoulderRest& p_rest) {
  // Seen from the origin's own frame, so that turning the whole body doesn't move the clavicle.
  const Vector3 elbow = p_originRotation.Inverse() * (p_elbow - p_originPosition);
  // An elbow 0.2 in front gives 26 degrees; 0.4 would give 52 and is held at 40. Backward it ends
  // at 10.
  const float swing = std::clamp(elbow.z * 1.3f * 100.0f, -10.0f, 40.0f);
  const float lift = std::clamp(elbow.y * -0.5f * 100.0f, -15.0f, 15.0f);
  // Starts from the rest rotation each time, so the turns don't add up over the frames. The swing
  // is applied before the lift.
  p_root.SetLocalRotation(Quaternion::AngleAxis(lift, p_rest.right) *
                          Quaternion::AngleAxis(p_invert ? -swing : swing, p_rest.forward) * p_rest.rotation);
}

void RotateElbow(SceneObject& p_elbowBone, Vector3 p_hand, Vector3 p_elbow) {
  // The bone's own front isn't quite across the forearm while a stretched arm begins to bend.
  const Vector3 along = (p_hand - p_elbow).Normalised();
  const Vector3 front = p_elbowBone.Forward();
  p_elbowBone.SetRotation(Quaternion::LookRotation(front - along * Dot(front, along), along));
}

void RotateWrist(SceneObject& p_handBone, Vector3 p_thumb, Vector3 p_pinky, Vector3 p_handPosition) {
  // Only the middle of thumb and pinky counts; the twist comes from the front the hand has now.
  const Vector3 fist = CalcultateMiddlePointBetweenObjs(p_thumb, p_pinky);
  p_handBone.SetRotation(Quaternion::LookRotation(p_handBone.Forward(), fist - p_handPosition));
}

void RotateHandObject(SceneObject& p_object, Vector3 p_handle, Vector3 p_second, Vector3 p_third) {
  const Vector3 along = p_second - p_handle;
  // Three points on one line span no plane, so the world's up stands in for the normal.
  const Vector3 normal = Cross(along, p_third - p_handle).Normalised();
  p_object.SetRotation(Quaternion::LookRotation(along, normal == Vector3() ? Vector3::Up() : normal));
}

}  // namespace orlax::SkeletonUtils
