#pragma once

#include <memory>

#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"

namespace orlax {

/// What a sport's people wear. Faces, hair and colours are each one's own.
struct TeamSkeletonRendererInfos final : SkeletonRendererInfos {
  AthleteLook Player, Goalkeeper, Referee;
};

/// Dresses the built-in avatar in his team's colours. On grass a goalkeeper wears others than his team.
class TeamSkeletonRenderer final : public DefaultSkeletonRenderer {
 public:
  void Init(const SkeletonRendererInitInfos& p_initInfos) override;
  void Update() override;

 private:
  void SetCurrentRendering() override;
  bool IsGoalkeeper() const;

  std::shared_ptr<const TeamSkeletonRendererInfos> _infos;
  bool _isGoalkeeper = false;  // dressed as one
};

}  // namespace orlax
