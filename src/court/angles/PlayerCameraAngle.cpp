/*
 * Keeps the players an angle can follow and works out what their rigs should look at.
 */
#include "court/angles/PlayerCameraAngle.h"

#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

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

// Needs a players controller, which both callers check for. When the game object is the player's
// own, null makes the rigs use his forward direction.
Ref<SceneObject> PlayerCameraAngle::WhatHeSees() const {
  const Ref<SceneObject> game = PlayersController()->FindGame();
  const bool isHeHimself = PlayerToFollow() && game == Ref(PlayerToFollow()->Object());
  return isHeHimself ? nullptr : game;
}

}  // namespace orlax
