#pragma once

#include "tennis_experience/players/SkeletonNameView.h"
#include "tracked_players/TrackingPlayerSkeleton.h"

namespace orlax {

/// A tennis player's avatar, with the player's name.
class TrackingPlayerSkeletonKrondo final : public TrackingPlayerSkeleton {
 public:
  Ref<orlax::SkeletonNameView> SkeletonNameView;  // set by the template

  Task<> ToggleVisibilityAsync(bool p_visible, bool p_withAnim) override;

 protected:
  void SetLineupPlayer() override;
};

}  // namespace orlax
