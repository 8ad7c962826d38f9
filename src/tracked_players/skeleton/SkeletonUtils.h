#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace orlax {

/// Turns single bones so that they fit tracked joints. All positions are world positions.
///
/// A bone's +y runs along its limb, its +z is the front of trunk and legs, and the side of an arm toward which the palm
/// looks. Limbs that are straight within 10 degrees have no plane in which they bend; those keep the bone's own axis.
namespace SkeletonUtils {

/// Hips and spine point to the neck and stand across a direction from left to right.
void RotateHipsCenterAndSpinesWithoutLerp(SceneObject& p_bone, Vector3 p_neck, Vector3 p_right);
/// The same with the neck pulled toward the vertical above the bone; 1 pulls nothing.
void RotateHipsCenterAndSpinesWithLerp(SceneObject& p_bone, Vector3 p_neck, Vector3 p_right, float p_factor);
/// Turns the head to the nose, at most to the side of the neck.
void RotateHead(SceneObject& p_head, const SceneObject& p_neck, Vector3 p_nose);

void RotateHip(SceneObject& p_hipBone, Vector3 p_knee, Vector3 p_ankle, Vector3 p_hip);
void RotateKnee(SceneObject& p_kneeBone, Vector3 p_ankle, Vector3 p_toe, Vector3 p_knee);
void RotateFoot(SceneObject& p_footBone, Vector3 p_toe, Vector3 p_ankle);

/// `p_invert` is for the left arm, also below.
void RotateShoulder(SceneObject& p_shoulderBone, bool p_invert, Vector3 p_elbow, Vector3 p_hand, Vector3 p_shoulder);
/// How a clavicle stands before an arm moves it: its local rotation, and its axes as its parent sees them.
struct ShoulderRest {
  Quaternion rotation;
  Vector3 forward, right;
};
/// Lifts the clavicle and swings it forward with the elbow, as seen from the neck.
void RotateShoulderRoot(SceneObject& p_root, bool p_invert, Vector3 p_elbow, Vector3 p_originPosition,
                        const Quaternion& p_originRotation, const ShoulderRest& p_rest);
void RotateElbow(SceneObject& p_elbowBone, Vector3 p_hand, Vector3 p_elbow);
void RotateWrist(SceneObject& p_handBone, Vector3 p_thumb, Vector3 p_pinky, Vector3 p_handPosition);

/// +z runs from the handle to the second point, +y is the normal of the plane through all three.
void RotateHandObject(SceneObject& p_object, Vector3 p_handle, Vector3 p_second, Vector3 p_third);

constexpr Vector3 CalcultateMiddlePointBetweenObjs(Vector3 p_first, Vector3 p_second) {
  return p_first + (p_second - p_first) * 0.5f;
}

/// Ends the addresses of downloaded models.
constexpr std::string_view GetExtensionFromPlatform() {
  return "Android";
}

}  // namespace SkeletonUtils

}  // namespace orlax
