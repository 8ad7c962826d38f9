/*
 * Lays out the skeleton of each build in its original pose and the rules by which helper bones
 * share the turns of their neighbours. MakeBones takes a table of joint places, sets the trunk and
 * the right side, and then mirrors the right side to get the left. The numbers in BoneIndex tie it
 * together: a bone's place in the list, its parent and its left twin are all found by them. The
 * lists are built on first use and then shared, so the references that BonesOf and HelperBones
 * return stay good.
 */
#include "tracked_players/body/AthleteBones.h"

#include <array>

#include "tracked_players/skeleton/HandsPositions.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax::athlete {

using namespace BoneIndex;

namespace {

constexpr Figure Man{
    .height = 1.85f,
    .hips = {0, 0.981f, 0},
    .midSpine = {0, 1.145f, 0},
    .upperSpine = {0, 1.325f, 0},
    .neck = {0, 1.526f, 0},
    .head = {0, 1.640f, 0.006f},
    .clavicle = {0.050f, 1.498f, 0},
    .shoulder = {0.190f, 1.501f, 0},
    .elbow = {0.420f, 1.271f, 0},
    .wrist = {0.612f, 1.077f, 0.033f},
    .hip = {0.095f, 0.981f, 0},
    .knee = {0.124f, 0.532f, 0.010f},
    .ankle = {0.149f, 0.093f, -0.010f},
    .toe = {0.156f, 0.020f, 0.120f},
};

constexpr Figure Woman{
    .height = 1.76f,
    .hips = {0, 0.933f, 0},
    .midSpine = {0, 1.090f, 0},
    .upperSpine = {0, 1.260f, 0},
    .neck = {0, 1.452f, 0},
    .head = {0, 1.560f, 0.006f},
    .clavicle = {0.042f, 1.424f, 0},
    .shoulder = {0.166f, 1.427f, 0},
    .elbow = {0.385f, 1.208f, 0},
    .wrist = {0.568f, 1.024f, 0.031f},
    .hip = {0.090f, 0.933f, 0},
    .knee = {0.114f, 0.506f, 0.010f},
    .ankle = {0.137f, 0.088f, -0.009f},
    .toe = {0.143f, 0.019f, 0.115f},
};

/// Where each finger starts and how long its bones are, in the right hand's axes: fingers along +y, palm toward +z,
/// thumb toward -x.
struct FingerShape {
  // The bones' names are made from this with 1 to 3 added, then the side in front, as in
  // "RightIndex2".
  const char* name;
  Vector3 root;
  std::array<float, 3> lengths;
};
constexpr std::array<FingerShape, 5> Fingers{{
    {"Thumb", {-0.024f, 0.026f, 0.010f}, {0.044f, 0.034f, 0.027f}},
    {"Index", {-0.029f, 0.093f, 0.000f}, {0.044f, 0.026f, 0.022f}},
    {"Middle", {-0.008f, 0.096f, -0.002f}, {0.048f, 0.030f, 0.023f}},
    {"Ring", {0.013f, 0.092f, -0.001f}, {0.044f, 0.028f, 0.023f}},
    {"Pinky", {0.032f, 0.084f, 0.002f}, {0.034f, 0.021f, 0.020f}},
}};

/// Degrees to the thumb's side. A hand is grown with its fingers apart, so that each gets skin of its own.
constexpr std::array<float, 5> Spread{0, 11, 2, -8, -19};

/// Where the thumbs' bones lie in their own axes, right and left, so that the finger poses close them round a handle.
constexpr std::array<std::array<Vector3, 3>, 2> ThumbAxes{{
    {{{0.115f, 0.918f, 0.379f}, {0.208f, 0.968f, 0.138f}, {0.354f, 0.934f, -0.041f}}},
    {{{-0.095f, 0.993f, 0.074f}, {0.066f, 0.975f, 0.212f}, {-0.112f, 0.934f, 0.339f}}},
}};

// The rotation of a bone whose +y runs from one point to the other and whose +z looks as nearly
// toward the given front as a right angle allows. The part of the front that lies along the bone
// is taken away for that. The two points must differ, and the front must not be parallel to the
// bone, or nothing would be left of it.
Quaternion Along(Vector3 p_from, Vector3 p_to, Vector3 p_front) {
  const Vector3 along = (p_to - p_from).Normalised();
  return Quaternion::LookRotation(p_front - along * Dot(p_front, along), along);
}

// The hand size scales the fingers' starting points and lengths; the other places come straight
// from the figure.
std::vector<Bone> MakeBones(const Figure& f, float p_handSize) {
  std::vector<Bone> bones(Count);
  // Overwrites the whole bone, so its direction goes back to the default. Anything set separately,
  // like the thumb's axis, has to come after this call.
  const auto set = [&](int p_bone, std::string p_name, int p_joint, int p_parent, Vector3 p_position,
                       const Quaternion& p_rotation) {
    bones[static_cast<std::size_t>(p_bone)] = {std::move(p_name), p_joint, p_parent, p_position, p_rotation};
  };
  set(Hips, "Hips", Joint::Hips, -1, f.hips, {});
  set(MidSpine, "MidSpine", Joint::MidSpine, Hips, f.midSpine, {});
  set(UpperSpine, "UpperSpine", Joint::UpperSpine, MidSpine, f.upperSpine, {});
  set(Neck, "Neck", Joint::Neck, UpperSpine, f.neck, {});
  set(NeckHalf, "NeckHalf", -1, Neck, f.head, {});
  set(Head, "Head", Joint::Head, Neck, f.head, {});
  set(Skull, "Skull", Joint::Skull, Head, f.head, {});

  // The elbow folds toward the front, the palm looks at the thigh.
  const Vector3 armAxis = Cross(f.wrist - f.shoulder, Vector3::Forward());
  // For a man, shoulder to wrist is (0.422, -0.424, 0.033), and crossed with the front that gives
  // (-0.424, -0.422, 0): inward and down, toward the thigh. That becomes the +z of both arm bones
  // and of the hand.
  const Quaternion upperArm = Along(f.shoulder, f.elbow, armAxis);
  const Quaternion forearm = Along(f.elbow, f.wrist, armAxis);
  // This bone runs almost level to the side, so down serves as its front.
  const Quaternion clavicle = Along(f.clavicle, f.shoulder, -Vector3::Up());
  set(Clavicle, "Clavicle", -1, UpperSpine, f.clavicle, clavicle);
  set(ShoulderHalf, "ShoulderHalf", -1, Clavicle, f.shoulder, upperArm);
  set(UpperArmRoll, "UpperArmRoll", -1, Clavicle, f.shoulder, upperArm);
  set(UpperArm, "UpperArm", Joint::RightShoulder, Clavicle, f.shoulder, upperArm);
  set(ElbowHalf, "ElbowHalf", -1, UpperArm, f.elbow, forearm);
  set(Forearm, "Forearm", Joint::RightElbow, UpperArm, f.elbow, forearm);
  set(ForearmHalfRoll, "ForearmHalfRoll", -1, Forearm, f.elbow, forearm);
  set(ForearmRoll, "ForearmRoll", -1, Forearm, f.elbow, forearm);
  set(WristHalf, "WristHalf", -1, Forearm, f.wrist, forearm);
  set(Hand, "Hand", Joint::RightWrist, Forearm, f.wrist, forearm);
  set(Palm, "Palm", -1, Hand, f.wrist, forearm);
  for (int finger = 0; finger < 5; ++finger) {
    const FingerShape& shape = Fingers[static_cast<std::size_t>(finger)];
    // The start is given in the hand's axes, which are those of the forearm here, and is measured
    // from the wrist.
    Vector3 position = f.wrist + forearm * (shape.root * p_handSize);
    Quaternion rotation = forearm;
    for (int phalanx = 0; phalanx < 3; ++phalanx) {
      const auto part = static_cast<std::size_t>(phalanx);
      // The second bone of the ring finger, for instance, is 18 + 3 * 3 + 1 = 28. The first bone
      // of a finger hangs on the palm, the next ones on the bone before them.
      const int bone = FirstFinger + finger * 3 + phalanx;
      Vector3 turn = HandsPositions::Open[1][static_cast<std::size_t>(finger)][part];
      // The open pose gives the other angles; its sideways angle at the root of the four fingers
      // gives way to the spread. The thumb keeps its pose, so its entry in Spread goes unread.
      if (finger > 0 && phalanx == 0) turn.z = Spread[static_cast<std::size_t>(finger)];
      // Turns add up along the finger, since each is relative to the bone before.
      rotation = rotation * Quaternion::Euler(turn);
      set(bone, shape.name + std::to_string(phalanx + 1), -1, phalanx == 0 ? static_cast<int>(Palm) : bone - 1,
          position, rotation);
      if (finger == 0) bones[static_cast<std::size_t>(bone)].along = ThumbAxes[0][part].Normalised();
      // The next bone starts where this one ends. A man's first index bone is 0.044 long, a
      // woman's 0.044 * 0.9 = 0.0396. The thumb needs its own axis here, as its bones don't run
      // along +y.
      position += rotation * bones[static_cast<std::size_t>(bone)].along * (shape.lengths[part] * p_handSize);
    }
  }

  const Quaternion thigh = Along(f.hip, f.knee, Vector3::Forward());
  const Quaternion shin = Along(f.knee, f.ankle, Vector3::Forward());
  const Quaternion foot = Along(f.ankle, f.toe, Vector3::Up());
  set(HipHalf, "HipHalf", -1, Hips, f.hip, thigh);
  set(ThighRoll, "ThighRoll", -1, Hips, f.hip, thigh);
  set(Thigh, "Thigh", Joint::RightHip, Hips, f.hip, thigh);
  set(KneeHalf, "KneeHalf", -1, Thigh, f.knee, shin);
  set(Shin, "Shin", Joint::RightKnee, Thigh, f.knee, shin);
  set(AnkleHalf, "AnkleHalf", -1, Shin, f.ankle, foot);
  set(Foot, "Foot", Joint::RightAnkle, Shin, f.ankle, foot);
  set(Toes, "Toes", -1, Foot, f.toe, Along({f.ankle.x, 0, f.ankle.z}, {f.toe.x, 0, f.toe.z}, Vector3::Up()));

  // The left side mirrors the right one: x turns round, and the bones' own x with it.
  for (int i = Clavicle; i < EndOfSide; ++i) {
    Bone& right = bones[static_cast<std::size_t>(i)];
    // Copied before the right bone gets its prefix, so the left name is made from the bare one.
    // Forearm, number 12, gets its twin at 12 + 34 = 46.
    Bone left = right;
    left.name = "Left" + right.name;
    right.name = "Right" + right.name;
    if (right.joint >= 0) left.joint = right.joint + 3;  // the data numbers arms and legs like that
    // Parents in the trunk are shared by both sides and keep their number; those on the right side
    // move over to the left.
    if (right.parent >= Clavicle) left.parent = right.parent + Side;
    left.position.x = -right.position.x;
    const auto mirror = [](Vector3 v) { return Vector3{-v.x, v.y, v.z}; };
    // Mirroring all three axes would give a reflection, which no rotation can express. Front and
    // length are mirrored and the third axis follows from them.
    left.rotation = Quaternion::LookRotation(mirror(right.rotation.Forward()), mirror(right.rotation.Up()));
    // The left thumb's direction in its own axes isn't the mirror image of the right one's. The
    // bone is turned so that this direction points where the mirrored right thumb does, and both
    // thumbs still look alike in the original pose.
    if (i >= FirstFinger && i < FirstFinger + 3) {
      const Vector3 way = mirror(right.rotation * right.along);
      left.along = ThumbAxes[1][static_cast<std::size_t>(i - FirstFinger)].Normalised();
      left.rotation = Quaternion::FromTo(left.rotation * left.along, way) * left.rotation;
    }
    bones[static_cast<std::size_t>(i + Side)] = std::move(left);
  }
  return bones;
}

}  // namespace

const Figure& Figure::Of(AthleteBuild p_build) {
  return p_build == AthleteBuild::Man ? Man : Woman;
}

const std::vector<Bone>& BonesOf(AthleteBuild p_build) {
  static const std::vector<Bone> man = MakeBones(Man, 1.0f);
  // The 0.9 must equal the size that BodyFields::Hand uses for a woman, because the flesh of the
  // fingers is laid round these bones.
  static const std::vector<Bone> woman = MakeBones(Woman, 0.9f);
  return p_build == AthleteBuild::Man ? man : woman;
}

const std::vector<HelperBone>& HelperBones() {
  static const std::vector<HelperBone> helpers = [] {
    // References must be the parents that MakeBones sets. The neck's helper stands alone, as it
    // has no left and right.
    std::vector<HelperBone> made{{NeckHalf, Skull, Neck, 0.5f, 0.5f}};
    for (const int side : {0, static_cast<int>(Side)}) {
      const auto add = [&](int p_bone, int p_source, int p_reference, float p_swing, float p_twist) {
        // The source always lies on a side and moves with it. A reference in the trunk, such as
        // Hips, serves both sides.
        made.push_back(
            {p_bone + side, p_source + side, p_reference + (p_reference >= Clavicle ? side : 0), p_swing, p_twist});
      };
      add(ShoulderHalf, UpperArm, Clavicle, 0.5f, 0.0f);
      add(UpperArmRoll, UpperArm, Clavicle, 1.0f, 0.4f);
      add(ElbowHalf, Forearm, UpperArm, 0.5f, 0.5f);
      // The turn of the palm is spread along the forearm: of 90 degrees, this bone takes 40.5, the
      // next 81 and WristHalf 88.2. The skin then twists gradually instead of all at the wrist.
      // The two roll bones take no share of the wrist's bending.
      add(ForearmHalfRoll, Palm, Forearm, 0.0f, 0.45f);
      add(ForearmRoll, Palm, Forearm, 0.0f, 0.9f);
      add(WristHalf, Palm, Forearm, 0.5f, 0.98f);
      add(HipHalf, Thigh, Hips, 0.5f, 0.0f);
      add(ThighRoll, Thigh, Hips, 1.0f, 0.4f);
      add(KneeHalf, Shin, Thigh, 0.5f, 0.5f);
      add(AnkleHalf, Foot, Shin, 0.5f, 0.5f);
    }
    return made;
  }();
  return helpers;
}

}  // namespace orlax::athlete
