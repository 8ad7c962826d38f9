#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/maths/Vector.h"
#include "foundation/Builder.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"

namespace orlax {

struct Equipment;

struct SkeletonHandsControllerInfos : Options {
  bool ComputeSpeedIfMissingInMetadata = false;
  bool Equals(const Options*) const override { return false; }
};

/// Finishes each pose at the hands.
class ISkeletonHandsController {
 public:
  /// World position of a joint of a packet, smoothed; none when the packet lacks it.
  using GetJointPosMethod = std::function<std::optional<Vector3>(const TrackingPacket& p_packet, int p_joint)>;

  virtual ~ISkeletonHandsController() = default;

  virtual void Init(const ISkeletonPlayerController::BoneMap& p_bones, GetJointPosMethod p_getJointPosMethod,
                    std::shared_ptr<const SkeletonHandsControllerInfos> p_options) = 0;
  /// Scene units for each metre of the court.
  virtual void UpdateScale(Vector3 p_scale) = 0;
  /// Before the arms are posed. What the hands did to them last time can be taken back here. Says how much of the time
  /// from one packet to the next has passed since the last pose that was kept, and whether this one is: others leave
  /// nothing behind.
  virtual void OnPoseBegins(float /*p_share*/, bool /*p_isKept*/) {}
  virtual void OnPositionsPacketReceived(const TrackingPacket& p_packet, std::optional<Vector3> p_rightWrist,
                                         std::optional<Vector3> p_leftWrist) = 0;
  virtual void OnRotationsPacketReceived(const Equipment& p_equipment) = 0;
};

}  // namespace orlax
