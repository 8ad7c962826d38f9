#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class SelectionInfo;
class TrackingPlayer;

/// Whether somebody wants to know about the selected player. The overlay also selects a scorer, before he scores.
bool IsAskedFor(const SelectionInfo& p_info);

/// Who a tracked player is. Null when the lineups don't know him, with a warning.
match::LineupPtr LineupOf(const TrackingPlayer& p_player);

/// What a player's cards say of his team. Raises `SportNotImplementedException` for who has none.
struct TeamOfPlayer {
  explicit TeamOfPlayer(const match::Lineup& p_player);

  bool isHome;
  Color color;
  std::string shortName;
};

}  // namespace orlax
