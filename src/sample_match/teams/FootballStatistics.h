#pragma once

#include <optional>
#include <string_view>

#include "engine/documents/Value.h"
#include "sample_match/teams/TeamSheet.h"

/// What a finished football match tells of its players: where they stood on average, where each of them was, and his
/// figures. Three players of each team have come on later; the away team's formations don't count them.
namespace orlax::sample::FootballStatistics {

/// One for each team.
Value::ValueList Formations(const TeamSheet& p_sheet);
/// The grid of all heat maps.
Value HeatmapRoot();
/// None for who wasn't on the pitch, or hardly so.
std::optional<Value> Heatmap(const TeamSheet& p_sheet, std::string_view p_player);
/// Of so many minutes.
std::optional<Value> PlayerStats(const TeamSheet& p_sheet, std::string_view p_player, int p_minutes);

}  // namespace orlax::sample::FootballStatistics
