#pragma once

#include <memory>
#include <unordered_map>

#include "engine/core/EnumNames.h"
#include "engine/core/Ref.h"

namespace orlax {

class IPitchController;
class ISkeletonHandsController;
class ISkeletonSmoother;
class SceneObject;
struct PacketWay;
struct SkeletonHandsControllerInfos;
struct TrackingPacket;

/// What a tracking session's skeletons carry for each joint.
enum class SkeletonType { None = 0, Position = 1, Rotation = 2 };
ORLAX_ENUM_NAMES(SkeletonType, None, Position, Rotation)

/// Makes one avatar follow the tracked joints of its person.
class ISkeletonPlayerController {
 public:
  /// One bone of an avatar, under the joint number that it follows.
  struct JointInfos {
    int jointType = 0;
    Ref<SceneObject> jointTransform;
  };
  using BoneMap = std::unordered_map<int, JointInfos>;

  struct InitInterfaces {
    std::shared_ptr<ISkeletonSmoother> Smoother;
    std::shared_ptr<ISkeletonHandsController> HandsController;
    std::shared_ptr<const orlax::SkeletonHandsControllerInfos> SkeletonHandsControllerInfos;  // may be none
  };

  virtual ~ISkeletonPlayerController() = default;

  virtual const BoneMap& Bones() const = 0;
  virtual void Init(Ref<IPitchController> p_pitchController, const InitInterfaces& p_interfaces,
                    SkeletonType p_skeletonType) = 0;
  virtual void Enable() = 0;
  virtual void Disable() = 0;
  virtual void OnPacketReceived(const TrackingPacket& p_packet) = 0;
  /// Poses it between the packet that came last and the next one. `p_isFirst` when the pose of that packet was left
  /// out, because nobody would have seen it.
  virtual void MoveOn(const PacketWay& p_way, bool p_isFirst) = 0;
  virtual bool CanLeaveOutPoses() const = 0;
  /// The bone registered under a joint number, or none.
  virtual Ref<SceneObject> GetAvatarBonePositionTransform(int p_type) const = 0;
  virtual SceneObject& GetRoot() const = 0;
};

}  // namespace orlax
