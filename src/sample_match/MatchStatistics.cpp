/*
 * Counts what a player did up to a given time and draws a heat map of where he was.
 * CountStatistics goes through the finished points: CountServes takes the serves, its own loop
 * sorts the other strokes, and CountPresence follows the player's way during the rally. HeatmapOf
 * turns the seconds gathered there into digits. The lists of shots hold indices into the match's
 * shots, so they mean something only together with the same plan.
 */
#include "sample_match/MatchStatistics.h"

#include <algorithm>

namespace orlax::sample {

namespace {

void CountServes(PlayerStatistics& p_counted, const MatchPlan& p_match, const SamplePoint& p_point, bool p_won) {
  const int end = p_point.firstShot + p_point.shotCount;
  // Keeps the index of the fastest shot, where -1 stands for none yet. Of two equally fast ones
  // the earlier stays.
  const auto faster = [&](int p_shot, int& p_fastest) {
    if (p_fastest < 0 || p_match.shots[p_shot].speed > p_match.shots[p_fastest].speed) p_fastest = p_shot;
  };
  for (int i = p_point.firstShot; i < end; ++i) {
    const SampleShot& shot = p_match.shots[i];
    // A let is played again, so it counts neither as a serve nor as a fault.
    if (shot.serve == 0 || shot.isLet) continue;
    const bool isIn = shot.result != SampleShot::Result::Fault && shot.result != SampleShot::Result::DoubleFault;
    if (shot.result == SampleShot::Result::Ace) ++p_counted.aces;
    if (shot.result == SampleShot::Result::DoubleFault) ++p_counted.doubleFaults;
    if (shot.serve == 1) {
      ++p_counted.firstServes;
      // Added before the check for faults, so the sum covers missed first serves too; an average
      // has to divide by firstServes, not by firstServesIn.
      p_counted.serveSpeedSum += static_cast<float>(shot.MilesPerHour());
      if (!isIn) continue;
      ++p_counted.firstServesIn;
      if (p_won) ++p_counted.firstServePointsWon;
      p_counted.firstServeShots.push_back(i);
      faster(i, p_counted.fastestFirstServe);
    } else {
      ++p_counted.secondServes;
      if (!isIn) continue;
      if (p_won) ++p_counted.secondServePointsWon;
      p_counted.secondServeShots.push_back(i);
      faster(i, p_counted.fastestSecondServe);
    }
  }
}

void CountPresence(PlayerStatistics& p_counted, const MatchPlan& p_match, const SamplePoint& p_point, int p_player) {
  const PointPlan& plan = p_match.plans[p_point.index];
  const Way& way = plan.ways[p_player];
  const auto half = static_cast<float>(plan.halves[p_player]);
  constexpr double Step = 0.1;
  // Sampling begins with the first stroke, so the walk to the places before it adds no distance.
  // The way is summed up as straight pieces of a tenth of a second.
  Vector3 last = way.At(plan.strokes.front().time);
  for (double time = plan.strokes.front().time; time < plan.rallyEnd; time += Step) {
    const Vector3 place = way.At(time);
    p_counted.distance += Distance(place, last);
    last = place;
    // Distance from the net turned round: 11.9 m away from it is column 6, half a metre away is
    // column 17.
    const int column = static_cast<int>(Heatmap::Columns - std::abs(place.x));
    // The factor `half` turns the court so that both ends are seen from the player: z = 2 is row 5
    // in half 1 and row 9 in half -1.
    const int row = static_cast<int>(std::floor(place.z * -half + Heatmap::Rows * 0.5f));
    if (column < 0 || column >= Heatmap::Columns || row < 0 || row >= Heatmap::Rows) continue;
    p_counted.presence[static_cast<std::size_t>(row * Heatmap::Columns + column)] += static_cast<float>(Step);
  }
}

}  // namespace

PlayerStatistics CountStatistics(const MatchPlan& p_match, int p_player, int p_set, std::int64_t p_time) {
  PlayerStatistics counted;
  for (const SamplePoint& point : p_match.points) {
    // Points are in order of time, so the first one that isn't over ends the count.
    if (point.end > p_time) break;
    if (p_set != 0 && point.set != p_set) continue;
    const bool won = point.winner == p_player, serves = point.server == p_player;
    ++counted.points;
    if (won) ++counted.pointsWon;
    if (serves) {
      CountServes(counted, p_match, point, won);
    } else {
      if (won) ++counted.returnPointsWon;
      // Counted for the returner only: these are the chances to break, not the ones fended off.
      if (point.before.isBreakPoint) {
        ++counted.breakPoints;
        if (won) ++counted.breakPointsWon;
      }
    }
    const int end = point.firstShot + point.shotCount;
    bool wasAtNet = false;
    for (int i = point.firstShot; i < end; ++i) {
      const SampleShot& shot = p_match.shots[i];
      // The player's serves are in CountServes already, so a double fault doesn't count among the
      // errors here.
      if (shot.player != p_player || shot.serve > 0) continue;
      if (shot.result == SampleShot::Result::Winner) ++counted.winners;
      if (shot.result == SampleShot::Result::Fault) ++counted.errors;
      wasAtNet = wasAtNet || shot.isVolley;
      // A return is the stroke right after a serve. The first condition keeps the look back within
      // this point.
      const bool isReturn = i > point.firstShot && p_match.shots[i - 1].serve > 0;
      (isReturn ? counted.returns : counted.groundStrokes).push_back(i);
    }
    // Several volleys in a rally still make one point at the net.
    if (wasAtNet) {
      ++counted.netPoints;
      if (won) ++counted.netPointsWon;
    }
    CountPresence(counted, p_match, point, p_player);
  }
  return counted;
}

std::string HeatmapOf(const PlayerStatistics& p_statistics) {
  const auto at = [&](int p_column, int p_row) {
    if (p_column < 0 || p_column >= Heatmap::Columns || p_row < 0 || p_row >= Heatmap::Rows) return 0.0f;
    return p_statistics.presence[static_cast<std::size_t>(p_row * Heatmap::Columns + p_column)];
  };
  // A little smoothing makes hills of the towers.
  std::array<float, Heatmap::Columns * Heatmap::Rows> smooth{};
  float highest = 0;
  for (int row = 0; row < Heatmap::Rows; ++row) {
    for (int column = 0; column < Heatmap::Columns; ++column) {
      float sum = 0;
      // The weights are 4 for the cell itself, 2 for those beside it and 1 for the diagonal ones;
      // cells beyond the grid add 0. The sum needn't be divided by 16, as only its share of the
      // highest one matters.
      for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) sum += at(column + x, row + y) * static_cast<float>((2 - x * x) * (2 - y * y));
      smooth[static_cast<std::size_t>(row * Heatmap::Columns + column)] = sum;
      highest = std::max(highest, sum);
    }
  }
  std::string digits;
  // One digit for each cell, row after row, 252 in all. The root lifts places that were seldom
  // visited: a quarter of the highest value gives 9 * 0.5 = 4.5, rounded to 5. Without any
  // presence all digits are 0.
  for (const float value : smooth)
    digits.push_back(static_cast<char>('0' + (highest > 0 ? std::lround(9 * std::sqrt(value / highest)) : 0)));
  return digits;
}

}  // namespace orlax::sample
