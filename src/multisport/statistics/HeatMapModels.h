#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Image.h"
#include "match_data/models/MatchEventModels.h"

/// The documents of a team's formation and of its players' heat maps.
namespace orlax::match {

/// Shares of the pitch: from its left end along x, from the side of the camera along y.
using HeatMapPlayerCoordinates = Coordinates;

struct HeatMapFormationPlayerData {
  std::string id;  // the lineups' or the tracking's
  HeatMapPlayerCoordinates coordinates;
  ORLAX_RECORD(HeatMapFormationPlayerData, id, coordinates)
};

struct HeatMapFormationPossession {
  std::string formation;  // "4-3-3"
  std::vector<HeatMapFormationPlayerData> players;
  ORLAX_RECORD(HeatMapFormationPossession, formation, players)
};

struct HeatMapFormationLineup {
  HeatMapFormationPossession inPossession, outOfPossession;
  ORLAX_RECORD(HeatMapFormationLineup, inPossession, outOfPossession)
};

/// Where the players of a team stand on average.
struct HeatMapFormationData {
  HeatMapFormationLineup starter;
  std::optional<HeatMapFormationLineup> withSubs;
  ORLAX_RECORD(HeatMapFormationData, starter, withSubs)
};

struct HeatMapHeatmapPossession {
  std::string heatmap;  // "0,0,3,9": values from 0 to 9, row after row, seen in the direction in which the team attacks
  ORLAX_RECORD(HeatMapHeatmapPossession, heatmap)
};

struct HeatMapHeatmapData {
  HeatMapHeatmapPossession inPossession, outPossession;
  ORLAX_RECORD(HeatMapHeatmapData, inPossession, outPossession)
};

struct HeatMapPlayerData {
  std::string id, teamId;
  std::optional<HeatMapHeatmapData> custom;
  ORLAX_RECORD(HeatMapPlayerData, id, teamId, custom)
};

/// The grid of all heat maps of a match.
struct HeatMapRoot {
  int column = 0, row = 0;
  ORLAX_RECORD(HeatMapRoot, column, row)
};

/// One pixel for each value, from 0 to 255; large grids are made smaller. The home team attacks to the right. None when
/// there are more or fewer values than the grid has room for.
std::optional<orlax::Image> HeatMapImage(std::string_view p_values, const HeatMapRoot& p_grid, bool p_isHomeTeam);

}  // namespace orlax::match
