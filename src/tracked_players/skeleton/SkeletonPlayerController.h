#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonUtils.h"

namespace orlax {

/// The pose solver on an avatar's root: places the avatar on the court and turns its bones after each packet.
///
/// From joint positions it finds each bone's rotation by the joints around it; rotations of the data go to the bones as
/// they are.
class SkeletonPlayerController : public Component, public ISkeletonPlayerController {
 public:
  /// The bones of the avatar; set by its template, each joint type once.
  void AddJoints(std::vector<JointInfos> p_joints) { _jointsInfos = std::move(p_joints); }

  const BoneMap& Bones() const override { return _bones; }
  void Init(Ref<IPitchController> p_pitchController, const InitInterfaces& p_interfaces,
            SkeletonType p_skeletonType) override;
  void Enable() override { Object().SetActive(true); }
  void Disable() override { Object().SetActive(false); }
  void OnPacketReceived(const TrackingPacket& p_packet) override;
  void MoveOn(const PacketWay& p_way, bool p_isFirst) override;
  bool CanLeaveOutPoses() const override;
  Ref<SceneObject> GetAvatarBonePositionTransform(int p_type) const override;
  SceneObject& GetRoot() const override { return Object(); }
  /// The zero vector when there is no such bone.
  Vector3 GetAvatarBonePosition(int p_type) const;

 private:
  /// Tracked joints of a limb, from the trunk outward.
  struct Arm {
    std::optional<Vector3> shoulder, elbow, wrist;
  };
  struct Leg {
    std::optional<Vector3> hip, knee, ankle, toe;
  };

  void WarnOfMissingBones() const;
  /// By either of two numbers; null when the avatar has none.
  SceneObject* Bone(int p_type, int p_otherType = -1) const;
  void UpdateScale(Vector3 p_scale);
  std::optional<Vector3> GetJointPos(const TrackingPacket& p_packet, int p_type) const;
  void FollowScale();
  void Pose(const TrackingPacket& p_packet);
  void PlaceOnCourt(const TrackingPacket& p_packet);
  void PoseFromPositions(const TrackingPacket& p_packet);
  void PoseFromRotations(const TrackingPacket& p_packet);
  void PoseHead(Vector3 p_nose);
  void PoseTrunk(Vector3 p_neck, Vector3 p_shoulderLine, Vector3 p_hipLine);
  void ShiftLimb(int p_bone, const std::optional<Vector3>& p_joint);
  void PoseLeg(int p_hipBone, const Leg& p_leg);
  void PoseArm(int p_shoulderBone, const Arm& p_arm, SkeletonUtils::ShoulderRest& p_rest);
  void ShowSpheres(const TrackingPacket& p_packet);

  std::vector<JointInfos> _jointsInfos;
  BoneMap _bones;
  Ref<IPitchController> _pitchController;
  Ref<SceneObject> _pitchTransform;
  SkeletonType _skeletonType = SkeletonType::None;
  Vector3 _previousScale;
  Vector3 _scale;
  Vector3 _localScale;
  float _firstShare = 0;            // of the way, where the first pose after the last packet stood
  bool _isFirst = true;             // likewise, while it is made
  const PacketWay* _way = nullptr;  // while the pose is one between two packets, of which the first is asked for
  std::shared_ptr<ISkeletonSmoother> _smoother;
  std::shared_ptr<ISkeletonHandsController> _handsController;
  std::unordered_map<int, Vector3> _limbRoots;  // local positions of shoulders and hips in the avatar's template
  SkeletonUtils::ShoulderRest _leftShoulder, _rightShoulder;  // as they were when the arm was first posed
  std::unordered_map<int, Ref<SceneObject>> _spheres;
};

}  // namespace orlax
