/*
 * Links tracked players with lineup entries by translating between tracking ids and the ids that
 * lineups use, in either direction. Nothing is stored here: each call looks the ids and lineups up
 * again, so its result can change as they become known.
 */
#include "multisport/football/FootballPlayers.h"

#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

std::shared_ptr<const match::FootballLineup> FootballPlayers::TryGetLineup(const TrackingPlayer& p_player) {
  if (p_player.GetEntityType() == EntityType::Referee) return nullptr;
  const auto id = PlayerIdsManager::TryGetStatId(p_player.PlayerId());
  if (!id) return nullptr;
  // The cast gives null, too, for a lineup entry that isn't a football one, so callers need just
  // one check.
  return std::dynamic_pointer_cast<const match::FootballLineup>(TwoTeamsLineupsCoreController::TryGetLineupPlayer(*id));
}

std::vector<FootballPlayer> FootballPlayers::OnPitch(const TrackingPlayersController& p_players) {
  std::vector<FootballPlayer> players;
  for (const auto& player : p_players.PlayersOnPitch) {
    // Players without a lineup entry are skipped, so the list may be shorter than
    // `PlayersOnPitch`.
    if (auto lineup = TryGetLineup(*player)) players.push_back({player, std::move(lineup)});
  }
  return players;
}

Ref<TrackingPlayer> FootballPlayers::TryGetTracked(const TrackingPlayersController& p_players,
                                                   const std::string& p_lineupId) {
  const auto id = PlayerIdsManager::TryGetTrackingId(p_lineupId);
  return id ? p_players.TryGetPlayer(*id) : nullptr;
}

Color FootballPlayers::TeamColor(const std::string& p_teamId) {
  const auto& infos = TwoTeamsStaticMatchInfosController::Current();
  // An id that isn't the home team's gets the away colour, even an unknown one.
  return infos.IsHomeTeam(p_teamId) ? infos.Home.team : infos.Away.team;
}

}  // namespace orlax
