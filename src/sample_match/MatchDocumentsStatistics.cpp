#include <algorithm>
#include <cmath>

#include "sample_match/Court.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/MatchDocuments.h"
#include "sample_match/MatchStatistics.h"

namespace orlax::sample {

namespace {

int Percent(int p_part, int p_whole) {
  return p_whole == 0 ? 0 : static_cast<int>(std::lround(100.0 * p_part / p_whole));
}

}  // namespace

Value MatchDocuments::Statistics(int p_player, std::int64_t p_time) const {
  const auto count = [&](int p_set) {
    const PlayerStatistics s = CountStatistics(_match, p_player, p_set, p_time);
    const auto speed = [&](int p_shot) { return p_shot < 0 ? 0 : _match.shots[p_shot].MilesPerHour(); };
    const auto percent = [](int p_part, int p_whole) { return std::to_string(Percent(p_part, p_whole)); };
    const auto share = [](int p_part, int p_whole) { return std::to_string(p_part) + "/" + std::to_string(p_whole); };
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
    if (begins != _match.points.end() && begins->end <= p_time) sets.Set(std::to_string(set), draw(set));
  }
  return Value::Map({{"global", draw(0)}, {"set", std::move(sets)}});
}

std::optional<Value> MatchDocuments::Visualisation(std::string_view p_name, std::int64_t p_time) const {
  const bool first = p_name == "firstServe", second = p_name == "secondServe", returns = p_name == "returnHit";
  if (!first && !second && !returns && p_name != "shotPlacement") return std::nullopt;

  // Fractions of the court, turned so that each contestant has his half.
  const auto place = [](Vector3 p_position, int p_player) {
    const float turn = p_position.x * (p_player == 0 ? -1.0f : 1.0f) >= 0 ? 1.0f : -1.0f;
    return Value::Map({{"x", turn * p_position.x / (2 * Court::Baseline)},
                       {"y", turn * p_position.z / (2 * Court::DoublesSideline)},
                       {"z", p_position.y}});
  };
  const auto listed = [&](const std::vector<int>& p_shots, int p_player, bool p_withBounce) {
    Value::ValueList list;
    for (const int index : p_shots) {
      const SampleShot& shot = _match.shots[index];
      Value coordinates = Value::Map({{"hit", place(shot.hit, p_player)}});
      if (p_withBounce) coordinates.Set("bounce", place(shot.bounce, p_player));
      const int serve = returns ? _match.shots[index - 1].serve : shot.serve;
      list.push_back(Value::Map({{"id", std::to_string(index)},
                                 {"serve", serve},
                                 {"result", Value::Map({{"id", static_cast<int>(shot.result)}})},
                                 {"coordinates", std::move(coordinates)}}));
    }
    return list;
  };
  const auto zones = [](std::initializer_list<std::pair<int, const char*>> p_zones,
                        const std::array<int, 3>& p_counts) {
    const int sum = p_counts[0] + p_counts[1] + p_counts[2];
    Value::ValueList list;
    std::size_t i = 0;
    for (const auto& [id, name] : p_zones)
      list.push_back(Value::Map({{"value", Percent(p_counts[i++], sum)}, {"id", Named(id, name)}}));
    return list;
  };

  const auto visualise = [&](int p_player, int p_set) {
    const PlayerStatistics counted = CountStatistics(_match, p_player, p_set, p_time);
    if (first || second) {
      const auto& shots = first ? counted.firstServeShots : counted.secondServeShots;
      std::array<int, 3> advantage{}, deuce{};
      for (const int index : shots) {
        const SampleShot& shot = _match.shots[index];
        const float width = std::abs(shot.bounce.z) / Court::Sideline;
        const bool isDeuce = _match.plans[shot.point].isDeuceSide;
        // From the outside to the middle for the advantage court, and on to the outside for the other.
        const int fromMiddle = std::min(static_cast<int>(width * 3), 2);
        ++(isDeuce ? deuce : advantage)[isDeuce ? fromMiddle : 2 - fromMiddle];
      }
      Value serve =
          Value::Map({{"zone", Value::Map({{"advantage", zones({{1, "wide"}, {2, "body"}, {3, "T"}}, advantage)},
                                           {"deuce", zones({{4, "T"}, {5, "body"}, {6, "wide"}}, deuce)}})}});
      const int fastest = first ? counted.fastestFirstServe : counted.fastestSecondServe;
      if (fastest >= 0)
        serve.Set("fastest",
                  Value::Map({{"speed", _match.shots[fastest].MilesPerHour()}, {"id", std::to_string(fastest)}}));
      return Value::Map(
          {{"shots", listed(shots, p_player, true)},
           {"stats", Value::Map({{"serve", Value::Map({{first ? "first" : "second", std::move(serve)}})}})}});
    }
    if (returns) {
      Value stats = Value::Map();
      for (const int serve : {1, 2}) {
        float sum = 0;
        int hits = 0;
        for (const int index : counted.returns) {
          if (_match.shots[index - 1].serve != serve) continue;
          sum += std::abs(_match.shots[index].hit.x);
          ++hits;
        }
        if (hits == 0) continue;
        const float average = sum / static_cast<float>(hits);
        // Shown in feet behind the baseline.
        const float feet = (average - Court::Baseline) * 3.28084f;
        std::string text = std::to_string(std::lround(feet * 10));
        if (text.size() < (feet < 0 ? 3u : 2u)) text.insert(feet < 0 ? 1 : 0, "0");
        text.insert(text.size() - 1, ".");
        stats.Set(
            serve == 1 ? "first" : "second",
            Value::Map(
                {{"hitPositionAvg",
                  Value::Map({{"x", Value::Map({{"pos", (p_player == 0 ? -1 : 1) * average / (2 * Court::Baseline)},
                                                {"value", text}})}})}}));
      }
      return Value::Map(
          {{"shots", listed(counted.returns, p_player, false)}, {"stats", Value::Map({{"return", std::move(stats)}})}});
    }
    std::vector<int> in;
    std::array<int, 3> depth{}, width{};
    for (const int index : counted.groundStrokes) {
      const SampleShot& shot = _match.shots[index];
      if (shot.result == SampleShot::Result::Fault) continue;
      in.push_back(index);
      const float far = std::abs(shot.bounce.x);
      ++depth[far < Court::ServiceLine ? 0 : far < (Court::ServiceLine + Court::Baseline) / 2 ? 1 : 2];
      // Left to right as the one who hit it sees them.
      const float right = shot.bounce.z * (shot.bounce.x > 0 ? -1.0f : 1.0f);
      ++width[right < -Court::Sideline / 3 ? 0 : right < Court::Sideline / 3 ? 1 : 2];
    }
    return Value::Map(
        {{"shots", listed(in, p_player, true)},
         {"stats",
          Value::Map(
              {{"groundStroke",
                Value::Map({{"zone", Value::Map({{"depth", zones({{7, "short"}, {8, "middle"}, {9, "deep"}}, depth)},
                                                 {"width", zones({{10, "left"}, {11, "middle"}, {12, "right"}},
                                                                 width)}})}})}})}});
  };

  Value document = Value::Map();
  for (int player : {0, 1}) {
    Value sets = Value::Map();
    for (int set = 1; set <= _match.finalScore.set; ++set) sets.Set(std::to_string(set), visualise(player, set));
    document.Set(player == 0 ? "contestantA" : "contestantB",
                 Value::Map({{"player1", Value::Map({{"global", visualise(player, 0)}, {"set", std::move(sets)}})}}));
  }
  return document;
}

}  // namespace orlax::sample
