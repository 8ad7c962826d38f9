#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/documents/Record.h"

namespace orlax {

enum class StatType { Default, Ratio };
ORLAX_ENUM_NAMES(StatType, Default, Ratio)

/// A row of the player page: one value of his statistics document, "7 km", or a share of all, "12/20 (60%)".
struct PlayerStat {
  std::string databaseField = {};  // where it stands, "global.pass.success"
  std::string statName = {};       // key of its name
  std::string defaultValue = {};   // for a missing one; without it there is no row then
  std::string statUnit = {};       // behind a single value, also behind the default one
  bool separator = true;           // a line below the row
  StatType type = StatType::Default;
  std::string databaseField2 = {}, defaultValue2 = {};  // of how many
  std::string databaseField3 = {}, defaultValue3 = {};  // the percentage
  ORLAX_RECORD(PlayerStat, databaseField, statName, defaultValue, statUnit, separator, type, databaseField2,
               defaultValue2, databaseField3, defaultValue3)
};

/// What there is to say of players in some positions.
struct PlayerPageStats {
  std::vector<int> playerPositions;
  std::vector<PlayerStat> playerStats;
  std::string ownField = {};  // whoever has more than 0 there is one of them in any position; may be empty
  ORLAX_RECORD(PlayerPageStats, playerPositions, playerStats, ownField)
};

struct PlayerPageSettings {
  std::vector<PlayerPageStats> playerPageStats;
  ORLAX_RECORD(PlayerPageSettings, playerPageStats)

  /// Null when there are no rows for the position.
  const PlayerPageStats* TryGetPlayerPageStats(int p_position) const {
    const auto found = std::ranges::find_if(playerPageStats, [&](const PlayerPageStats& p_stats) {
      return std::ranges::find(p_stats.playerPositions, p_position) != p_stats.playerPositions.end();
    });
    return found == playerPageStats.end() ? nullptr : &*found;
  }
};

}  // namespace orlax
