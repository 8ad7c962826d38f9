#include "tracked_players/TrackingPlayerCapsule.h"

#include "match_data/receivers/PlayerIdsManager.h"

namespace orlax {

void TrackingPlayerCapsule::OnFirstPacketReceived(const TrackingPacket& p_packet) {
  const bool isPlayer = GetEntityType() == EntityType::Player;  // a referee must take no player's id
  if (isPlayer && PlayerIdsManager::TryGetStatId(p_packet.id)) _posY = Object().LocalScale().y;
}

}  // namespace orlax
