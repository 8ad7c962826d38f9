#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"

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
  Ref<SceneObject> GetAvatarBonePositionTransform(int p_type) const override;
  SceneObject& GetRoot() const override { return Object(); }
  /// The zero vector when there is no such bone.
  Vector3 GetAvatarBonePosition(int p_type) const;

 private:
  /// How a clavicle stood when its arm was first posed.
  struct ShoulderRest {
    Quaternion rotation;  // local
    Vector3 forward, right;
  };
  struct Arm;
  struct Leg;

  void UpdateScale(Vector3 p_scale);
  std::optional<Vector3> GetJointPos(const TrackingPacket& p_packet, int p_type) const;
  Vector3 GetCentroidPos(const TrackingPacket& p_packet) const;
  void PlaceOnCourt(const TrackingPacket& p_packet);
  void PoseFromPositions(const TrackingPacket& p_packet);
  void PoseFromRotations(const TrackingPacket& p_packet);
  SceneObject* Bone(int p_type, int p_otherType = -1) const;

  std::vector<JointInfos> _jointsInfos;
  BoneMap _bones;
  Ref<IPitchController> _pitchController;
  Ref<SceneObject> _pitchTransform;
  SkeletonType _skeletonType = SkeletonType::None;
  Vector3 _previousScale;
  Vector3 _scale;
  Vector3 _localScale;
  std::shared_ptr<ISkeletonSmoother> _smoother;
  std::shared_ptr<ISkeletonHandsController> _handsController;
  ShoulderRest _leftShoulder, _rightShoulder;
};

}  // namespace orlax
