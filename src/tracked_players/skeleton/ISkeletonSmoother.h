#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Vector.h"
#include "tracked_players/skeleton/ISkeletonPlayerController.h"

namespace orlax {

/// May filter the positions that the pose solver reads. Each joint is asked for once in each packet.
class ISkeletonSmoother {
 public:
  virtual ~ISkeletonSmoother() = default;

  /// A new avatar: its root, and its bones.
  virtual void SetAvatarInfos(SceneObject& p_root,
                              const std::vector<ISkeletonPlayerController::JointInfos>& p_jointsInfos) = 0;
  virtual Vector3 GetCentroidPos(Vector3 p_position) = 0;
  virtual std::optional<Vector3> GetJointPos(int p_jointNumber, std::optional<Vector3> p_position) = 0;
  virtual bool CountsQuestions() const { return true; }
  /// For a place on the way to the next packet, of which it is that share. Counts as no question.
  virtual Vector3 GetJointPosBetween(int p_jointNumber, Vector3 p_position, float p_share) = 0;
};

}  // namespace orlax
