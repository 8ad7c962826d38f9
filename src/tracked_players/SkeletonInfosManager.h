#pragma once

#include "tracked_players/TrackingPlayersOptions.h"

namespace orlax {

/// Knows what the skeletons of one tracking session carry: positions or rotations. Shared by all its avatars.
class SkeletonInfosManager final : public IBuildable {
 public:
  void Init(const Options* p_options) override;
  orlax::SkeletonType SkeletonType() const { return _skeletonType; }

 private:
  orlax::SkeletonType _skeletonType = orlax::SkeletonType::Position;
};

}  // namespace orlax
