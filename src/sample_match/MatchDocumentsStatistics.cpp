/*
 * Builds a player's figures and heat maps at a given time, for the whole match under "global" and
 * for each set under "set". Both methods count afresh with CountStatistics for every entry,
 * passing 0 for the whole match, and add a set only once its first point is over.
 */
#include <algorithm>
#include <cmath>

#include "sample_match/DocumentParts.h"
#include "sample_match/MatchDocuments.h"
#include "sample_match/MatchStatistics.h"

namespace orlax::sample {

Value MatchDocuments::Statistics(int p_player, std::int64_t p_time) const {
  const auto count = [&](int p_set) {
    const PlayerStatistics s = CountStatistics(_match, p_player, p_set, p_time);
    // A negative index means that no such serve was hit, and gives 0.
    const auto speed = [&](int p_shot) { return p_shot < 0 ? 0 : _match.shots[p_shot].MilesPerHour(); };
    const auto percent = [](int p_part, int p_whole) { return std::to_string(Percent(p_part, p_whole)); };
    const auto share = [](int p_part, int p_whole) { return std::to_string(p_part) + "/" + std::to_string(p_whole); };
    // The wholes differ: points won on first serve are measured against the first serves that were
    // in, not against all that were hit. The average speed is 0 without a first serve, which
    // avoids dividing by zero.
    return Value::Map({{"aces", s.aces},
                       {"doubleFaults", s.doubleFaults},
                       {"winners", s.winners},
                       {"unforcedErrors", s.errors},
                       {"pointsWon", s.pointsWon},
                       {"fastestServe", std::max(speed(s.fastestFirstServe), speed(s.fastestSecondServe))},
                       {"averageFirstServe",
                        s.firstServes == 0 ? 0 : std::lround(s.serveSpeedSum / static_cast<float>(s.firstServes))},
                       {"breakPointsWon", s.breakPointsWon},
                       {"distance", std::lround(s.distance)},
                       {"firstServeIn", percent(s.firstServesIn, s.firstServes)},
                       {"firstServePointsWon", percent(s.firstServePointsWon, s.firstServesIn)},
                       {"secondServePointsWon", percent(s.secondServePointsWon, s.secondServes)},
                       {"breakPoints", share(s.breakPointsWon, s.breakPoints)},
                       {"netPoints", share(s.netPointsWon, s.netPoints)}});
  };
  Value sets = Value::Map();
  for (int set = 1; set <= 5; ++set) {
    const auto begins =
        std::find_if(_match.points.begin(), _match.points.end(), [&](const SamplePoint& p) { return p.set == set; });
    // A set that is not in the plan has no first point, so the test for the end must come before
    // begins is read.
    if (begins != _match.points.end() && begins->end <= p_time) sets.Set(std::to_string(set), count(set));
  }
  return Value::Map({{"global", count(0)}, {"set", std::move(sets)}});
}

Value MatchDocuments::Heatmaps(int p_player, std::int64_t p_time) const {
  const auto draw = [&](int p_set) {
    return Value::Map({{"heatmap", HeatmapOf(CountStatistics(_match, p_player, p_set, p_time))}});
  };
  Value sets = Value::Map();
  for (int set = 1; set <= 5; ++set) {
    const auto begins =
        std::find_if(_match.points.begin(), _match.points.end(), [&](const SamplePoint& p) { return p.set == set; });
    // The same condition as in Statistics, so both documents hold the same sets at the same time.
    if (begins != _match.points.end() && begins->end <= p_time) sets.Set(std::to_string(set), draw(set));
  }
  return Value::Map({{"global", draw(0)}, {"set", std::move(sets)}});
}

}  // namespace orlax::sample
