/*
 * Finds the lineup entry of a tracked player and the tracked player of a lineup id by translating
 * between the two kinds of ids, and gives a team's colours from the current match infos.
 */
#include "multisport/TeamPlayers.h"

#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

TwoTeamsLineupsCoreController::PlayerPtr TeamPlayers::TryGetLineup(const TrackingPlayer& p_player) {
  if (p_player.GetEntityType() == EntityType::Referee) return nullptr;
  const auto id = PlayerIdsManager::TryGetStatId(p_player.PlayerId());
  // None when the id has no counterpart, as well as for referees.
  return id ? TwoTeamsLineupsCoreController::TryGetLineupPlayer(*id) : nullptr;
}

Ref<TrackingPlayer> TeamPlayers::TryGetTracked(const TrackingPlayersController& p_players,
                                               const std::string& p_lineupId) {
  const auto id = PlayerIdsManager::TryGetTrackingId(p_lineupId);
  return id ? p_players.TryGetPlayer(*id) : nullptr;
}

Color TeamPlayers::TeamColor(const std::string& p_teamId) {
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  // Whatever isn't the home team's id, an unknown one too, gets the away team's colour;
  // `ShirtColor` does the same.
  return infos.IsHomeTeam(p_teamId) ? infos.Home.team : infos.Away.team;
}

Color TeamPlayers::ShirtColor(const std::string& p_teamId) {
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  return infos.IsHomeTeam(p_teamId) ? infos.Home.first : infos.Away.first;
}

}  // namespace orlax
