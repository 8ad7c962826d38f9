/*
 * Turns point-by-point records into score texts, replay windows and the score before a point,
 * relying on the maps being ordered by game and point number.
 */
#include "match_data/models/PointModels.h"

namespace orlax::match {

std::string GameScore::FormattedScore() const {
  const auto text = [](const std::string& p_side) { return p_side.empty() ? std::string("0") : p_side; };
  return text(contestantA) + " - " + text(contestantB);
}

ReplayWindow GamePoint::Replay() const {
  const std::int64_t from = start.timestamp.ToMilliseconds();
  const std::int64_t to = end.timestamp.ToMilliseconds();
  // A missing time stays 0, so that `IsAvailable` still sees it; 10000 to 15000 becomes 9000 to
  // 16500.
  return {from == 0 ? 0 : from - 1000, to == 0 ? 0 : to + 1500};
}

ReplayWindow Point::Replay() const {
  return {start ? start->timestamp.ToMilliseconds() - 2200 : 0, end ? end->timestamp.ToMilliseconds() + 1500 : 0};
}

std::vector<std::pair<std::string, const GamePoint*>> Set::SortedPoints() const {
  std::vector<std::pair<std::string, const GamePoint*>> sorted;
  for (const auto& [gameNumber, game] : games) {
    // The pointers lead into this set's own maps and must not outlive it.
    for (const auto& [pointNumber, point] : game.points) sorted.emplace_back(game.id, &point);
  }
  return sorted;
}

ScoreInSet Set::ScoreBefore(std::string_view p_gameId, std::string_view p_pointId) const {
  ScoreInSet before;
  for (const auto& [gameNumber, game] : games) {
    if (game.id != p_gameId) {
      before.games = game.score;  // of the set, once the game is over
      continue;
    }
    // A first point that isn't "0 - 0" shows that scores are told afterwards. The wanted point's
    // own score is then skipped: after "15 - 0", a second point told as "15 - 15" gives "15 - 0".
    const bool isToldAfter = !game.points.empty() && game.points.begin()->second.score.FormattedScore() != "0 - 0";
    for (const auto& [pointNumber, point] : game.points) {
      const bool isWanted = point.id == p_pointId;
      if (!isWanted || !isToldAfter) before.points = point.score;
      if (isWanted) break;
    }
    break;
  }
  return before;
}

}  // namespace orlax::match
