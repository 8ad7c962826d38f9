/*
 * Works out the side from the infos of the match and keeps it in one process-wide value. `Init`
 * takes the first value without an event; later changes of the infos go through `Refresh`, which
 * raises the event when the side differs.
 */
#include "match_data/receivers/TeamSide.h"

#include <algorithm>
#include <utility>

#include "engine/core/ProcessWide.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

namespace {

struct Side {
  std::optional<bool> isLeft;
  Event<> changed;
};
ProcessWide<Side> s_side;

/// The documents of teams tell it for each period. In breaks the last one stays.
std::optional<bool> SideOf(const match::TwoTeamsMatchInfosModel& p_infos) {
  const auto& directions = p_infos.home.directionOfPlay;
  const auto present = std::ranges::find(
      directions, p_infos.period.id, [](const match::DirectionOfPlay& p_direction) { return p_direction.period.id; });
  // Who plays from left to right stands on the left but attacks the right, hence the negation.
  return present == directions.end() ? s_side->isLeft : !present->leftToRight;
}

std::optional<bool> CurrentSide() {
  // Infos of two teams go first; tennis is asked when there are none.
  if (const auto* teams = TwoTeamsMatchInfosController::Current().MatchInfos()) return SideOf(*teams);
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return infos && infos->contestantA ? std::optional(!infos->contestantA.leftToRight) : std::nullopt;
}

}  // namespace

void TeamSide::Init(const Options*) {
  // `SideOf` falls back on the stored side, so one left from an earlier match must go first.
  s_side->isLeft.reset();
  s_side->isLeft = CurrentSide();
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto&) { Refresh(); });
  TwoTeamsMatchInfosController::Current().OnMatchInfoChanged.Add(*this, [this](const auto&) { Refresh(); });
}

void TeamSide::OnDestroy() {
  s_side->changed.Clear();
}

void TeamSide::Refresh() {
  const auto side = CurrentSide();
  // The new side is stored before the event, so listeners already read it.
  if (side == std::exchange(s_side->isLeft, side)) return;
  s_side->changed.Raise();
}

const std::optional<bool>& TeamSide::PlayerAAttacksOnLeft() {
  return s_side->isLeft;
}
Event<>& TeamSide::TeamAttackChanged() {
  return s_side->changed;
}

}  // namespace orlax
