#pragma once

#include <string>
#include <vector>

#include "engine/maths/Quaternion.h"
#include "tracked_players/body/Athlete.h"

namespace orlax::athlete {

/// Where the joints of a body are when it stands in its original pose: upright, feet apart, arms half lowered. Right
/// side; the left one mirrors it. Metres above the ground, x to the right, z to the front.
struct Figure {
  float height;
  Vector3 hips, midSpine, upperSpine, neck, head;
  Vector3 clavicle, shoulder, elbow, wrist;
  Vector3 hip, knee, ankle, toe;  // the toe: the middle of the ball

  static const Figure& Of(AthleteBuild p_build);
};

/// A bone of the avatar. Its +y runs along the limb. See Joints.h for what the numbers mean.
struct Bone {
  std::string name;
  int joint = -1;  // its number in the tracking data; -1 when nothing tracks it
  int parent = -1;
  Vector3 position;
  Quaternion rotation;
  Vector3 along = Vector3::Up();  // toward the next bone, in its own axes; only thumbs differ
};

/// A bone between two others, which turns only a part of the way. It keeps the skin from folding where a joint bends
/// and from wringing where a limb turns about its length.
struct HelperBone {
  int bone;       // itself
  int source;     // what it follows
  int reference;  // its parent; the source's turn is measured from there
  float swing;    // its share of the source's bending
  float twist;    // its share of the source's turn about its own length
};

/// The bones' numbers in the lists below. Left ones follow the right ones at the distance `Side`.
namespace BoneIndex {
enum : int {
  Hips,
  MidSpine,
  UpperSpine,
  Neck,
  NeckHalf,
  Head,
  Skull,
  Clavicle,
  ShoulderHalf,
  UpperArmRoll,
  UpperArm,
  ElbowHalf,
  Forearm,
  ForearmHalfRoll,
  ForearmRoll,
  WristHalf,
  Hand,
  Palm,
  FirstFinger,  // five times three, the thumb first
  HipHalf = FirstFinger + 15,
  ThighRoll,
  Thigh,
  KneeHalf,
  Shin,
  AnkleHalf,
  Foot,
  Toes,
  EndOfSide,
  Side = EndOfSide - Clavicle,
  Count = EndOfSide + Side,
};
}  // namespace BoneIndex

/// Parents stand before their children.
const std::vector<Bone>& BonesOf(AthleteBuild p_build);
const std::vector<HelperBone>& HelperBones();

}  // namespace orlax::athlete
