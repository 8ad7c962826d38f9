/*
 * Pairs the players on the pitch with their football lineup entry and position, leaving out those
 * without such an entry.
 */
#include "multisport/football/FootballPlayer.h"

#include "multisport/TeamPlayers.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

std::vector<FootballPlayer> FootballPlayer::All(const TrackingPlayersController& p_players) {
  std::vector<FootballPlayer> players;
  for (const auto& player : p_players.PlayersOnPitch) {
    auto lineup = std::dynamic_pointer_cast<const match::FootballLineup>(TeamPlayers::TryGetLineup(*player));
    if (!lineup) continue;
    // Worked out before `lineup` is moved into the list, which leaves the pointer null.
    const int position = FootballPositions::Of(p_players.TrackingInstanceId(), *lineup);
    players.push_back({player, std::move(lineup), position});
  }
  return players;
}

}  // namespace orlax
