#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "foundation/Builder.h"

namespace orlax {

/// On which side of the court player A stands, seen from the umpire's opposite, or which one the home team attacks;
/// they change ends during the match.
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
  void Refresh();
};

}  // namespace orlax
