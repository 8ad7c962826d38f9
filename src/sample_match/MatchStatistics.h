#pragma once

#include <array>
#include <string>
#include <vector>

#include "sample_match/MatchPlan.h"

namespace orlax::sample {

/// What a player did in some sets, counted from the strokes that were really played.
struct PlayerStatistics {
  int aces = 0, doubleFaults = 0;
  int firstServes = 0, firstServesIn = 0, firstServePointsWon = 0;
  int secondServes = 0, secondServePointsWon = 0;
  int breakPoints = 0, breakPointsWon = 0;
  int winners = 0, errors = 0, netPointsWon = 0, netPoints = 0;
  int points = 0, pointsWon = 0, returnPointsWon = 0;
  int fastestFirstServe = -1, fastestSecondServe = -1;  // of the match's shots
  float serveSpeedSum = 0;                              // of the first serves, miles an hour
  float distance = 0;                                   // metres run during rallies

  std::vector<int> firstServeShots, secondServeShots;  // those that came down in their box
  std::vector<int> groundStrokes, returns;
  std::array<float, 18 * 14> presence{};  // seconds in each square metre of the own half; see HeatmapOf
};

/// Set 0 is the whole match, 1 to 5 are its sets. Only points that were over by the time count.
PlayerStatistics CountStatistics(const MatchPlan& p_match, int p_player, int p_set, std::int64_t p_time);

/// The grid of a heat map lies over the player's half, with one metre to a cell: columns go along the court from
/// behind the baseline to the net, rows across it from the player's right to his left.
struct Heatmap {
  static constexpr int Columns = 18, Rows = 14;
};
std::string HeatmapOf(const PlayerStatistics& p_statistics);

}  // namespace orlax::sample
