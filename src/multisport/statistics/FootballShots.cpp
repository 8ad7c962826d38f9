#include "multisport/statistics/FootballShots.h"

#include <algorithm>

#include "match_data/Listening.h"

namespace orlax {

namespace {

constexpr int s_shot = 4, s_goal = 5;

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

Task<std::vector<match::FootBallMatchEvent>> ReadShots(std::int64_t p_timestamp, std::string p_databaseId) {
  const ReadOptions options{.dataApiId = p_databaseId,
                            .filters = {{.Condition = DataFilter::In, .Name = "type.id", .Values = {s_shot, s_goal}},
                                        {.Condition = DataFilter::LessThanOrEqualTo,
                                         .Name = "timestamp",
                                         .Value = Timestamp::FromMilliseconds(p_timestamp)}}};
  const auto answer = co_await ReadUntilAnswered<DataCollection>("events", options);
  std::vector<match::FootBallMatchEvent> shots;
  if (!answer) co_return shots;
  for (const DataDocument& document : answer->Documents) {
    auto shot = document.ConvertTo<match::FootBallMatchEvent>();
    if (!shot || shot->minute == 0 || shot->coordinates == match::Coordinates()) continue;
    if (shot->id.empty()) shot->id = document.Id;
    shots.push_back(std::move(*shot));
  }
  std::ranges::stable_sort(shots, {},
                           [](const match::MatchEvent& p_shot) { return p_shot.timestamp.ToMilliseconds(); });
  co_return shots;
}

}  // namespace orlax
