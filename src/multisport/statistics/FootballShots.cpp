#include "multisport/statistics/FootballShots.h"

#include <map>
#include <utility>

namespace orlax {

namespace {

constexpr int s_shot = 4, s_goal = 5;

bool IsFromOwnHalf(const match::FootBallMatchEvent& p_shot) {
  return p_shot.coordinates.x < 0.5f;
}

}  // namespace

ShotOutcome OutcomeOf(const match::FootBallMatchEvent& p_event) {
  if (p_event.type.id == s_goal) return ShotOutcome::Goal;
  switch (p_event.shot.outcome.id) {
    case 1:
    case 2:
    case 99:
      return ShotOutcome::OffTarget;
    case 3:
      return ShotOutcome::OnTarget;
    case 5:
      return ShotOutcome::Blocked;
    default:
      return ShotOutcome::Other;
  }
}

ReadOptions ShotsIn(std::string p_databaseId) {
  return {.dataApiId = std::move(p_databaseId),
          .filters = {{.Condition = DataFilter::In, .Name = "type.id", .Values = {s_shot, s_goal}}}};
}

std::vector<match::FootBallMatchEvent> ShotsAmong(const DataCollection& p_events) {
  std::vector<match::FootBallMatchEvent> shots;
  for (const DataDocument& document : p_events.Documents) {
    auto shot = document.ConvertTo<match::FootBallMatchEvent>();
    if (!shot || shot->minute == 0 || shot->coordinates == match::Coordinates()) continue;
    if (shot->id.empty()) shot->id = document.Id;
    shots.push_back(std::move(*shot));
  }
  // Some services tell where on the pitch they were taken, and not how far from the goal that the team attacks.
  std::map<std::string, int> ahead;  // by team: how many more lie in the other half than in its own
  for (const match::FootBallMatchEvent& shot : shots) ahead[shot.teamId] += IsFromOwnHalf(shot) ? -1 : 1;
  for (match::FootBallMatchEvent& shot : shots) {
    auto& [x, y] = shot.coordinates;
    if (IsFromOwnHalf(shot) && ahead[shot.teamId] < 0) shot.coordinates = {1 - x, 1 - y};
  }
  return shots;
}

}  // namespace orlax
