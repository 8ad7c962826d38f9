#pragma once

#include <array>
#include <unordered_map>

#include "engine/scene/SceneObject.h"
#include "tracked_players/skeleton/ISkeletonSmoother.h"

namespace orlax {

class NoSmoothingSkeletonSmoother final : public ISkeletonSmoother {
 public:
  void SetAvatarInfos(SceneObject&, const std::vector<ISkeletonPlayerController::JointInfos>&) override {}
  Vector3 GetCentroidPos(Vector3 p_position) override { return p_position; }
  std::optional<Vector3> GetJointPos(int, std::optional<Vector3> p_position) override { return p_position; }
  Vector3 GetJointPosBetween(int, Vector3 p_position, float) override { return p_position; }
  bool CountsQuestions() const override { return false; }
};

/// Averages head, arms and racket over their last five positions, as seen from the body, so that the way of the body
/// across the court isn't delayed.
class DefaultSkeletonSmoother final : public ISkeletonSmoother {
 public:
  void SetAvatarInfos(SceneObject& p_root,
                      const std::vector<ISkeletonPlayerController::JointInfos>& p_jointsInfos) override;
  Vector3 GetCentroidPos(Vector3 p_position) override { return p_position; }
  std::optional<Vector3> GetJointPos(int p_jointNumber, std::optional<Vector3> p_position) override;
  Vector3 GetJointPosBetween(int p_jointNumber, Vector3 p_position, float p_share) override;

 private:
  struct Window {
    std::array<Vector3, 5> offsets;
    std::size_t count = 0;
    std::size_t next = 0;
    Vector3 Sum() const;
  };
  std::unordered_map<int, Window> _targetsPos;
  Ref<SceneObject> _root;  // carries the centroid
};

}  // namespace orlax
