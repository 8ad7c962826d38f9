#pragma once

#include "tracked_players/TrackingPlayer.h"

namespace orlax {

/// A tracked person as a capsule in the colour of his team. Players stand on the ground; who isn't in the lineups is
/// sunk into it by half.
class TrackingPlayerCapsule final : public TrackingPlayerClassic {
 private:
  void OnFirstPacketReceived(const TrackingPacket& p_packet) override;
  float GetPosY() const override { return _posY; }
  void ShowTeam();

  float _posY = 0;
};

}  // namespace orlax
