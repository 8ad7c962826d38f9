#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "match_data/models/LineupModels.h"
#include "multisport/football/FootballPositions.h"

namespace orlax {

class TrackingPlayer;
class TrackingPlayersController;

/// A tracked player whom the lineups know.
struct FootballPlayer {
  Ref<TrackingPlayer> tracked;
  std::shared_ptr<const match::FootballLineup> lineup;
  int position;  // in which he plays, see `FootballPositions`

  bool PlaysFor(const std::string& p_teamId) const { return lineup->teamId == p_teamId; }

  /// Those of both teams who are on the pitch.
  static std::vector<FootballPlayer> All(const TrackingPlayersController& p_players);
};

}  // namespace orlax
