#include "court/angles/PlayerCameraAngle.h"

#include "tracked_players/TrackingPlayer.h"

namespace orlax {

void PlayerCameraAngle::Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) {
  BaseCameraAngle::Init(p_instanceId, std::move(p_switchedToOffTime));
  FollowPlayers(p_instanceId);
}

void PlayerCameraAngle::SetPlayerUnselected(const Ref<TrackingPlayer>&) {
  _playerSelected = nullptr;
  VirtualCameraBase->follow = nullptr;
  VirtualCameraBase->lookAt = nullptr;
}

}  // namespace orlax
