#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "foundation/Builder.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

/// On which side of the court player A stands, seen from the umpire's opposite; they change ends during the match.
///
///   Builder<TeamSide>::Build(Instances::Match);
///   TeamSide::TeamAttackChanged().Add(*this, &Overlay::Turn);
class TeamSide final : public IBuildable {
 public:
  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// None while nobody knows.
  static const std::optional<bool>& PlayerAAttacksOnLeft();
  static bool HomeTeamAttackOnLeftSide() { return PlayerAAttacksOnLeft().value_or(false); }
  static Event<>& TeamAttackChanged();

 private:
  void OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos);
};

}  // namespace orlax
