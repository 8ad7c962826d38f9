#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class TrackingPlayer;
class TrackingPlayersController;

/// Position ids of the lineups.
enum FootballPosition { Goalkeeper = 0, Defender = 1, Midfielder = 2, Attacker = 3 };

/// A tracked player whom the lineups know.
struct FootballPlayer {
  Ref<TrackingPlayer> tracked;
  std::shared_ptr<const match::FootballLineup> lineup;

  bool PlaysFor(const std::string& p_teamId) const { return lineup->teamId == p_teamId; }

  /// Those of both teams who are on the pitch.
  static std::vector<FootballPlayer> All(const TrackingPlayersController& p_players);
};

}  // namespace orlax
