#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/maths/Color.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class TrackingPlayer;
class TrackingPlayersController;

/// Who plays where. Position ids of lineups.
enum FootballPosition { Goalkeeper = 0, Defender = 1, Midfielder = 2, Attacker = 3 };

/// A tracked player whom the lineups know.
struct FootballPlayer {
  Ref<TrackingPlayer> tracked;
  std::shared_ptr<const match::FootballLineup> lineup;

  bool PlaysFor(const std::string& p_teamId) const { return lineup->teamId == p_teamId; }
};

namespace FootballPlayers {

/// None for a referee, and while the lineups aren't known.
std::shared_ptr<const match::FootballLineup> TryGetLineup(const TrackingPlayer& p_player);
/// Of both teams.
std::vector<FootballPlayer> OnPitch(const TrackingPlayersController& p_players);
/// By the id that events and lineups use; none while he isn't tracked.
Ref<TrackingPlayer> TryGetTracked(const TrackingPlayersController& p_players, const std::string& p_lineupId);
Color TeamColor(const std::string& p_teamId);

}  // namespace FootballPlayers

}  // namespace orlax
