#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "match_data/receivers/LineupsController.h"

namespace orlax {

class TrackingPlayer;
class TrackingPlayersController;

/// Tracked persons as the lineups know them, and the other way round. Both have ids of their own.
namespace TeamPlayers {

/// None for a referee, and while the lineups aren't known.
TwoTeamsLineupsCoreController::PlayerPtr TryGetLineup(const TrackingPlayer& p_player);
/// By the id that events and lineups use; none while he isn't tracked.
Ref<TrackingPlayer> TryGetTracked(const TrackingPlayersController& p_players, const std::string& p_lineupId);
/// As the match tells it: for whatever speaks of a team.
Color TeamColor(const std::string& p_teamId);
/// Of what its players wear today: for whatever marks them.
Color ShirtColor(const std::string& p_teamId);

}  // namespace TeamPlayers

}  // namespace orlax
