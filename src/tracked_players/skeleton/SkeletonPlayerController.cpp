/*
 * Poses an avatar after a tracked person. A packet, or a way between two packets, first puts the
 * avatar's parent at the tracked centroid; then the bones are turned, from joint positions or
 * straight from rotations, and the hands controller comes last. Init has to run before that, since
 * it builds the bone map and connects the pitch, the smoother and the hands. OnPacketReceived and
 * MoveOn share one path through Pose, and _way, set only while MoveOn runs, makes the lookups
 * blend toward the second packet.
 */
#include "tracked_players/skeleton/SkeletonPlayerController.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "tracked_players/skeleton/IPitchController.h"
#include "tracked_players/skeleton/ISkeletonHandsController.h"
#include "tracked_players/skeleton/ISkeletonSmoother.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonPlaceholders.h"
#include "tracking_api/FrameWay.h"

namespace orlax {

namespace {

constexpr float LerpHips = 0.3f;
constexpr float LerpMidHipsNeck = 0.6f;
constexpr float LerpPointCloseToNeckBack = 0.8f;
constexpr float BackAngleThreshold = 10.0f;  // degrees
constexpr float LongestLimbShift = 0.08f;    // metres on the real court
constexpr float NoseAside = 0.06f;           // metres from the head's axis that tell a turn
constexpr float NoseAboveJoint = 27.0f;      // degrees, of a face that looks ahead
constexpr float LargestNod = 45.0f;          // degrees

/// The toes' middle; the first one alone where the other is missing.
std::optional<Vector3> ToeTarget(const std::optional<Vector3>& p_first, const std::optional<Vector3>& p_second) {
  // The second toe only refines the first: without the first there is no target, even when the
  // second is known.
  if (!p_first || !p_second) return p_first;
  return SkeletonUtils::CalcultateMiddlePointBetweenObjs(*p_second, *p_first);
}

}  // namespace

void SkeletonPlayerController::Init(Ref<IPitchController> p_pitchController, const InitInterfaces& p_interfaces,
                                    SkeletonType p_skeletonType) {
  Object().SetLocalPosition({});
  // Entries without a transform are left out, and try_emplace keeps the first entry of a type
  // given twice.
  for (const JointInfos& joint : _jointsInfos) {
    if (joint.jointTransform) _bones.try_emplace(joint.jointType, joint);
  }
  WarnOfMissingBones();
  // Read before any pose, because ShiftLimb moves these bones and measures each shift from the
  // place kept here.
  for (const int joint : {Joint::RightShoulder, Joint::LeftShoulder, Joint::RightHip, Joint::LeftHip}) {
    if (const SceneObject* bone = Bone(joint)) _limbRoots[joint] = bone->LocalPosition();
  }
  _pitchController = std::move(p_pitchController);
  if (_pitchController) _pitchTransform = _pitchController->TrackingRoot();
  _smoother = p_interfaces.Smoother;
  if (_smoother) _smoother->SetAvatarInfos(Object(), _jointsInfos);
  _handsController = p_interfaces.HandsController;
  if (_handsController) {
    // The hands ask through GetJointPos and so get the same scale, blending and smoothing as the
    // body. The callback captures this and is valid only while this component lives.
    _handsController->Init(
        _bones, [this](const TrackingPacket& p_packet, int p_joint) { return GetJointPos(p_packet, p_joint); },
        p_interfaces.SkeletonHandsControllerInfos);
  }
  _skeletonType = p_skeletonType;
  if (_pitchController) {
    UpdateScale(_pitchController->CalculateRatioScalePitch());
    _localScale = _pitchController->CalculateRatioScalePitchUnscaled();
  }
  if (_skeletonType == SkeletonType::Rotation) {
    // Rotations of the data are meant for a body that faces the other way.
    const SceneObject* hips = Bone(Joint::Hips);
    if (hips && hips->Parent()) hips->Parent()->SetLocalEulerAngles({0, 180, 0});
  }
}

void SkeletonPlayerController::WarnOfMissingBones() const {
  std::string missing;
  // Relies on consecutive joint numbers from Neck to LeftAnkle. A gap is only logged, as the
  // posing methods test each bone they turn.
  for (int joint = Joint::Neck; joint <= Joint::LeftAnkle; ++joint) {
    if (!Bone(joint)) missing += " " + std::to_string(joint);
  }
  if (!Bone(Joint::MidSpine, Joint::MidSpineOther)) missing += " mid-spine";
  if (!Bone(Joint::UpperSpine, Joint::UpperSpineOther)) missing += " upper-spine";
  if (!Bone(Joint::Head, Joint::Nose)) missing += " head";
  if (!missing.empty()) Log::Warning("Avatar " + Object().Name() + " lacks the bones" + missing, &Object());
}

SceneObject* SkeletonPlayerController::Bone(int p_type, int p_otherType) const {
  auto found = _bones.find(p_type);
  if (found == _bones.end()) found = _bones.find(p_otherType);
  return found == _bones.end() ? nullptr : found->second.jointTransform.Get();
}

Ref<SceneObject> SkeletonPlayerController::GetAvatarBonePositionTransform(int p_type) const {
  return Bone(p_type);
}

Vector3 SkeletonPlayerController::GetAvatarBonePosition(int p_type) const {
  const SceneObject* bone = Bone(p_type);
  return bone ? bone->Position() : Vector3();
}

void SkeletonPlayerController::UpdateScale(Vector3 p_scale) {
  _scale = p_scale;
  if (_handsController) _handsController->UpdateScale(p_scale);
}

// Gives a joint in world space. Outside MoveOn the packet does the scaling and placing, and the
// smoother is asked even about a missing joint. Within MoveOn the two places are blended on the
// court first, and the result then goes through the pitch's rotation and position.
std::optional<Vector3> SkeletonPlayerController::GetJointPos(const TrackingPacket& p_packet, int p_type) const {
  if (!_way) {
    const std::optional<Vector3> position = p_packet.GetJointPosition(p_type, _scale, *_pitchTransform);
    return _smoother ? _smoother->GetJointPos(p_type, position) : position;
  }
  const SkeletonJoint* from = p_packet.skeleton.joints.TryGetValue(p_type);
  // A joint the first packet lacks ends here, without a question to the smoother. One that only
  // the second lacks stays at its first place. With both, x going from 2 to 6 at share 0.25 gives
  // 3.
  if (!from || !from->position) return std::nullopt;
  const SkeletonJoint* to = _way->to.skeleton.joints.TryGetValue(p_type);
  Vector3 place = from->ToVector3Skeleton(_scale);
  if (to && to->position) place = LerpUnclamped(place, to->ToVector3Skeleton(_scale), _way->share);
  place = _pitchTransform->Rotation() * place + _pitchTransform->Position();
  return _smoother ? _smoother->GetJointPosBetween(p_type, place, _way->share) : place;
}

void SkeletonPlayerController::OnPacketReceived(const TrackingPacket& p_packet) {
  if (!_pitchTransform || !_pitchController) return;
  FollowScale();
  _isFirst = true;
  _firstShare = 0;
  Pose(p_packet);
}

void SkeletonPlayerController::FollowScale() {
  const Vector3 worldScale = _pitchTransform->WorldScale();
  if (worldScale != _previousScale) {
    UpdateScale(_pitchController->CalculateRatioScalePitch());
    _previousScale = worldScale;
  }
}

bool SkeletonPlayerController::CanLeaveOutPoses() const {
  // Leaving out a pose would leave out its questions too, which a smoother that counts them would
  // notice.
  return !_smoother || !_smoother->CountsQuestions();
}

void SkeletonPlayerController::MoveOn(const PacketWay& p_way, bool p_isFirst) {
  if (!_pitchTransform || !_pitchController) return;
  FollowScale();
  _isFirst = p_isFirst;
  // Later poses of the way measure their progress from here: a first pose at 0.2 and a present one
  // at 0.7 give the hands a share of 0.5.
  if (p_isFirst) _firstShare = p_way.share;
  // Borrowed from the caller, so it is cleared before returning; left set, the next packet would
  // be blended along an old way.
  _way = &p_way;
  Pose(p_way.from);
  _way = nullptr;
}

void SkeletonPlayerController::Pose(const TrackingPacket& p_packet) {
  if (_skeletonType == SkeletonType::Position) {
    PoseFromPositions(p_packet);
  } else if (_skeletonType == SkeletonType::Rotation) {
    PoseFromRotations(p_packet);
  }
}

void SkeletonPlayerController::PlaceOnCourt(const TrackingPacket& p_packet) {
  // The centroid becomes a local position, hence _localScale and no pitch transform, unlike the
  // joints. It is set before the bones turn, because the solvers compare bone positions in the
  // world with tracked joints.
  Vector3 centroid = p_packet.skeleton.centroid.ToVector3Skeleton(_localScale);
  if (_way) {
    centroid = LerpUnclamped(centroid, _way->to.skeleton.centroid.ToVector3Skeleton(_localScale), _way->share);
  }
  if (_smoother) centroid = _smoother->GetCentroidPos(centroid);
  if (SceneObject* entity = Object().Parent()) entity->SetLocalPosition(centroid);
}

void SkeletonPlayerController::PoseFromPositions(const TrackingPacket& p_packet) {
  ShowSpheres(p_packet);
  PlaceOnCourt(p_packet);
  // _way is null outside MoveOn, so it may be read only when the pose is not a first one;
  // OnPacketReceived sets _isFirst for that reason. The bound of 0 covers a share behind the first
  // one.
  if (_handsController)
    _handsController->OnPoseBegins(_isFirst ? 1 : std::max(_way->share - _firstShare, 0.0f), _isFirst);

  // Each joint is asked for once, used or not: a smoother counts the questions.
  const auto joint = [&](int p_type) { return GetJointPos(p_packet, p_type); };
  const auto nose = joint(Joint::Nose);
  const auto neck = joint(Joint::Neck);
  const auto rightShoulder = joint(Joint::RightShoulder);
  const auto rightElbow = joint(Joint::RightElbow);
  const auto rightWrist = joint(Joint::RightWrist);
  const auto leftShoulder = joint(Joint::LeftShoulder);
  const auto leftElbow = joint(Joint::LeftElbow);
  const auto leftWrist = joint(Joint::LeftWrist);
  const auto rightHip = joint(Joint::RightHip);
  const auto rightKnee = joint(Joint::RightKnee);
  const auto rightAnkle = joint(Joint::RightAnkle);
  const auto leftHip = joint(Joint::LeftHip);
  const auto leftKnee = joint(Joint::LeftKnee);
  const auto leftAnkle = joint(Joint::LeftAnkle);
  const auto leftBigToe = joint(Joint::LeftBigToe);
  const auto rightBigToe = joint(Joint::RightBigToe);
  const auto leftSmallToe = joint(Joint::LeftSmallToe);
  const auto rightSmallToe = joint(Joint::RightSmallToe);

  // The trunk goes first, as its turn carries the head and limbs along. If one of the five joints
  // is missing it is left as it was, and the other parts are still posed.
  if (neck && rightShoulder && leftShoulder && rightHip && leftHip) {
    PoseTrunk(*neck, *rightShoulder - *leftShoulder, *rightHip - *leftHip);
  }
  if (nose) PoseHead(*nose);

  PoseLeg(Joint::RightHip, {rightHip, rightKnee, rightAnkle, ToeTarget(rightBigToe, rightSmallToe)});
  PoseLeg(Joint::LeftHip, {leftHip, leftKnee, leftAnkle, ToeTarget(leftBigToe, leftSmallToe)});
  PoseArm(Joint::RightShoulder, {rightShoulder, rightElbow, rightWrist}, _rightShoulder);
  PoseArm(Joint::LeftShoulder, {leftShoulder, leftElbow, leftWrist}, _leftShoulder);
  // Comes once the arms are in place. The wrists are handed over so that the smoother is not asked
  // for them twice.
  if (_handsController) _handsController->OnPositionsPacketReceived(p_packet, rightWrist, leftWrist);
}

void SkeletonPlayerController::PoseTrunk(Vector3 p_neck, Vector3 p_shoulderLine, Vector3 p_hipLine) {
  SceneObject* hips = Bone(Joint::Hips);
  SceneObject* midSpine = Bone(Joint::MidSpine, Joint::MidSpineOther);
  SceneObject* upperSpine = Bone(Joint::UpperSpine, Joint::UpperSpineOther);
  if (!hips || !midSpine || !upperSpine) return;
  // Spreads the twist between hips and shoulders up the back. If the shoulder line differs from
  // the hip line by 0.10 along z, the hips take 0.03 of it, the middle spine 0.06 and the upper
  // spine all 0.10.
  const Vector3 hipsRight = LerpUnclamped(p_hipLine, p_shoulderLine, LerpHips);
  const Vector3 midSpineRight = LerpUnclamped(p_hipLine, p_shoulderLine, LerpMidHipsNeck);
  // The lean is measured before the hips turn. A neck 0.05 m aside and 0.5 m up leans about 6
  // degrees and takes the direct variant; 0.1 m aside makes about 11 degrees and takes the one
  // with the lerp.
  if (Angle(p_neck - hips->Position(), Vector3::Up()) < BackAngleThreshold) {
    SkeletonUtils::RotateHipsCenterAndSpinesWithoutLerp(*hips, p_neck, hipsRight);
    SkeletonUtils::RotateHipsCenterAndSpinesWithoutLerp(*midSpine, p_neck, midSpineRight);
  } else {
    SkeletonUtils::RotateHipsCenterAndSpinesWithLerp(*hips, p_neck, hipsRight, LerpPointCloseToNeckBack);
    SkeletonUtils::RotateHipsCenterAndSpinesWithLerp(*midSpine, p_neck, midSpineRight, LerpPointCloseToNeckBack);
  }
  SkeletonUtils::RotateHipsCenterAndSpinesWithoutLerp(*upperSpine, p_neck, p_shoulderLine);
}

void SkeletonPlayerController::PoseHead(Vector3 p_nose) {
  SceneObject* head = Bone(Joint::Head, Joint::Nose);
  const SceneObject* neck = Bone(Joint::Neck);
  if (!head || !neck) return;
  // The nose of somebody who looks up is right above the joint. It says little about the turn then, so the neck does.
  const Vector3 toNose = p_nose - head->Position();
  const Vector3 up = head->Up();
  // How far the nose is from the head's up axis. At scale 1, 0.02 m leaves 0.04 m missing, and the
  // target moves that far along the neck's forward; from 0.06 m on nothing is added.
  const float aside = (toNose - up * Dot(toNose, up)).Length();
  const float missing = std::max(NoseAside * _scale.x - aside, 0.0f);
  SkeletonUtils::RotateHead(*head, *neck, p_nose + neck->Forward() * missing);

  SceneObject* skull = Bone(Joint::Skull);
  if (!skull) return;
  // Read in the axes the head has after RotateHead. A nose 47 degrees above the forward axis gives
  // a nod of 20; one straight above gives 90 - 27 = 63, which is cut to 45.
  const Vector3 nose = head->Rotation().Inverse() * toNose;
  const float nod = std::atan2(nose.y, nose.z) * RadiansToDegrees - NoseAboveJoint;
  skull->SetLocalRotation(Quaternion::AngleAxis(-std::clamp(nod, -LargestNod, LargestNod), Vector3::Right()));
}

/// Starts a limb where it was tracked. The avatar's trunk is stiffer than a real one, and without this its feet would
/// sink into the ground and its racket miss the ball.
void SkeletonPlayerController::ShiftLimb(int p_bone, const std::optional<Vector3>& p_joint) {
  SceneObject* bone = Bone(p_bone);
  const SceneObject* parent = bone ? bone->Parent() : nullptr;
  if (!parent || !p_joint) return;
  // Starts from the template's place, not from where the bone is now, so the shifts of successive
  // poses do not add up.
  const Vector3 rest = parent->ToWorld(_limbRoots[p_bone]);
  const Vector3 shift = *p_joint - rest;
  const float length = shift.Length();
  const float longest = LongestLimbShift * _scale.x;
  // Keeps the direction and cuts the length: at scale 1 a shift of 0.2 m is multiplied by 0.4 and
  // becomes 0.08 m. A zero shift does not reach the division.
  bone->SetPosition(rest + (length > longest ? shift * (longest / length) : shift));
}

void SkeletonPlayerController::PoseLeg(int p_hipBone, const Leg& p_leg) {
  ShiftLimb(p_hipBone, p_leg.hip);
  SceneObject* hip = Bone(p_hipBone);  // knee and ankle have the next numbers
  SceneObject* knee = Bone(p_hipBone + 1);
  SceneObject* foot = Bone(p_hipBone + 2);
  const auto& [hipJoint, kneeJoint, ankle, toe] = p_leg;
  // Goes from the hip outward, as each turn moves the bones below it. Each step needs only its own
  // joints: without a toe the thigh still turns, while knee and foot are left alone.
  if (hip && hipJoint && kneeJoint && ankle) SkeletonUtils::RotateHip(*hip, *kneeJoint, *ankle, *hipJoint);
  if (knee && kneeJoint && ankle && toe) SkeletonUtils::RotateKnee(*knee, *ankle, *toe, *kneeJoint);
  if (foot && ankle && toe) SkeletonUtils::RotateFoot(*foot, *toe, *ankle);
}

void SkeletonPlayerController::PoseArm(int p_shoulderBone, const Arm& p_arm, SkeletonUtils::ShoulderRest& p_rest) {
  SceneObject* shoulder = Bone(p_shoulderBone);  // elbow has the next number
  SceneObject* elbow = Bone(p_shoulderBone + 1);
  const SceneObject* neck = Bone(Joint::Neck);
  const bool isLeft = p_shoulderBone == Joint::LeftShoulder;
  const auto& [shoulderJoint, elbowJoint, wrist] = p_arm;
  if (shoulder && shoulder->Parent() && neck && shoulderJoint && elbowJoint && wrist) {
    SceneObject& root = *shoulder->Parent();
    // Identity stands for a rest not yet taken. It has to be taken ahead of the first
    // RotateShoulderRoot, which turns this same root.
    if (p_rest.rotation == Quaternion::Identity()) {
      // In the axes of the root's parent, as its local rotation is: the world's would depend on where the player looks.
      const Quaternion rotation = root.LocalRotation();
      p_rest = {rotation, rotation.Forward(), rotation.Right()};
    }
    // The root turns first because that moves the shoulder; only then can ShiftLimb measure from
    // the right place and the upper arm be aimed.
    SkeletonUtils::RotateShoulderRoot(root, isLeft, *elbowJoint, root.Position(), neck->Rotation(), p_rest);
    ShiftLimb(p_shoulderBone, shoulderJoint);
    SkeletonUtils::RotateShoulder(*shoulder, isLeft, *elbowJoint, *wrist, *shoulderJoint);
  }
  if (elbow && elbowJoint && wrist) SkeletonUtils::RotateElbow(*elbow, *wrist, *elbowJoint);
}

void SkeletonPlayerController::PoseFromRotations(const TrackingPacket& p_packet) {
  const JointMap& joints = p_packet.skeleton.joints;
  if (joints.IsNullOrEmpty()) return;
  PlaceOnCourt(p_packet);
  for (const auto& [type, joint] : joints) {
    SceneObject* bone = joint.rotation ? Bone(type) : nullptr;
    if (!bone) continue;
    const SkeletonJoint* next = _way ? _way->to.skeleton.joints.TryGetValue(type) : nullptr;
    // Blended only if both packets have a rotation for the joint; otherwise the first packet's is
    // used unchanged. The smoother has no part in these rotations, only in the centroid.
    bone->SetLocalRotation(next && next->rotation ? Slerp(*joint.rotation, *next->rotation, _way->share)
                                                  : *joint.rotation);
  }
  if (!_handsController) return;
  Equipment equipment = p_packet.equipment;
  if (_way && equipment.rotation && _way->to.equipment.rotation) {
    equipment.rotation = Slerp(*equipment.rotation, *_way->to.equipment.rotation, _way->share);
  }
  _handsController->OnRotationsPacketReceived(equipment);
}

// --- Spheres at the joints, to look at the data

SkeletonPlaceholders& SkeletonPlaceholders::Current() {
  static ProcessWide<SkeletonPlaceholders> s_current;
  return *s_current;
}

void SkeletonPlayerController::ShowSpheres(const TrackingPacket& p_packet) {
  const SkeletonPlaceholders& placeholders = SkeletonPlaceholders::Current();
  if (placeholders.SkeletonPlayerId.empty() || placeholders.SkeletonPlayerId != p_packet.id) return;
  if (!placeholders.SkeletonSphere) return;
  static ProcessWide<Ref<SceneObject>> s_spheresRoot;
  if (!*s_spheresRoot) *s_spheresRoot = SceneObject::Create("Spheres Root");
  for (const auto& [type, joint] : p_packet.skeleton.joints) {
    Ref<SceneObject>& sphere = _spheres[type];
    if (!sphere) {
      sphere = placeholders.SkeletonSphere.Make(s_spheresRoot->Get());
      sphere->SetName("Joint_" + std::to_string(type));
      sphere->SetLocalScale(_scale * 0.08f);
      sphere->SetActive(type <= Joint::HeldObject);
    }
    // Asks the packet and not GetJointPos, so the spheres show the data neither smoothed nor
    // blended, and the smoother gets no extra questions. A joint without a position leaves its
    // sphere where it was.
    if (const auto position = p_packet.GetJointPosition(type, _scale, *_pitchTransform)) sphere->SetPosition(*position);
  }
}

}  // namespace orlax
