#include "match_data/receivers/TeamSide.h"

#include "engine/core/ProcessWide.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

namespace {

struct Side {
  std::optional<bool> isLeft;
  Event<> changed;
};
ProcessWide<Side> s_side;

std::optional<bool> SideOf(const match::TennisMatchInfosModel* p_infos) {
  return p_infos && p_infos->contestantA ? std::optional(!p_infos->contestantA.leftToRight) : std::nullopt;
}

}  // namespace

void TeamSide::Init(const Options*) {
  s_side->isLeft = SideOf(TennisMatchInfosController::TennisMatchInfos());
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &TeamSide::OnMatchInfosChanged);
}

void TeamSide::OnDestroy() {
  TennisMatchInfosController::OnMatchInfoChanged().Remove(*this, &TeamSide::OnMatchInfosChanged);
  s_side->changed.Clear();
}

void TeamSide::OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos) {
  const auto side = SideOf(&p_infos);
  if (side == s_side->isLeft) return;
  s_side->isLeft = side;
  s_side->changed.Raise();
}

const std::optional<bool>& TeamSide::PlayerAAttacksOnLeft() {
  return s_side->isLeft;
}
Event<>& TeamSide::TeamAttackChanged() {
  return s_side->changed;
}

}  // namespace orlax
