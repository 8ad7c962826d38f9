/*
 * Gives a player's capsule its height and the colour of his team. The first packet settles the
 * height and starts the listening; after that, a change of ids or teams works out the colour anew.
 */
#include "tracked_players/TrackingPlayerCapsule.h"

#include "engine/render/Renderer.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

void TrackingPlayerCapsule::OnFirstPacketReceived(const TrackingPacket& p_packet) {
  if (GetEntityType() != EntityType::Player) return;  // a referee must take no player's id
  // The height is the capsule's own scale: a scale of 0.9 gives 0.9, while without a known id it
  // stays at 0.
  if (PlayerIdsManager::TryGetStatId(p_packet.id)) _posY = Object().LocalScale().y;
  ShowTeam();
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &TrackingPlayerCapsule::ShowTeam);  // lineups may come later
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &TrackingPlayerCapsule::ShowTeam);
}

void TrackingPlayerCapsule::ShowTeam() {
  const auto renderer = GetComponent<MeshRenderer>();
  const auto id = PlayerIdsManager::TryGetStatId(PlayerId());
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(id.value_or(""));
  // Until both are found the colour stays as it is.
  if (!renderer || !player) return;
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  renderer->OwnMaterial().SetColor("_Color", (teams.IsHomeTeam(player->teamId) ? teams.Home : teams.Away).first);
}

}  // namespace orlax
