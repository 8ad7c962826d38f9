/*
 * Answers from selection, lineups and match data what the preview and the page need to know of a
 * tracked player.
 */
#include "multisport/player/PlayerInfos.h"

#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

bool IsAskedFor(const SelectionInfo& p_info) {
  const auto* info = dynamic_cast<const PlayerSelectionInfo*>(&p_info);
  // Infos of another type than PlayerSelectionInfo name no method and count as asked for.
  return !info || info->_selectionMethod != SelectionMethod::GoalReplay;
}

match::LineupPtr LineupOf(const TrackingPlayer& p_player) {
  const auto id = PlayerIdsManager::TryGetStatId(p_player.PlayerId());
  const auto& lineups = LineupsCoreController::Lineups();
  // Two steps can fail, from the tracking id to the stat id and from there to the lineup. Both end
  // at the same warning and a null.
  const auto lineup = id ? lineups.find(*id) : lineups.end();
  if (lineup != lineups.end()) return lineup->second;
  Log::Warning("Player " + p_player.PlayerId() + " not found in lineups", p_player);
  return nullptr;
}

TeamOfPlayer::TeamOfPlayer(const match::Lineup& p_player) {
  const auto* player = dynamic_cast<const match::TwoTeamsLineup*>(&p_player);
  if (!player) throw SportNotImplementedException("Method not implemented for the current sport");
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  // Whoever isn't of the home team counts as away, there is no third case.
  isHome = teams.IsHomeTeam(player->teamId);
  color = UnderInk((isHome ? teams.Home : teams.Away).team);
  shortName = isHome ? teams.HomeTeamShortName() : teams.AwayTeamShortName();
}

}  // namespace orlax
