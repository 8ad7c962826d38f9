#pragma once

#include "court/angles/BaseCameraAngle.h"

namespace orlax {

/// An angle of one player: the one that code has set, else the one that is selected.
class PlayerCameraAngle : public BaseCameraAngle {
 public:
  virtual void SetPlayerSelected(const Ref<TrackingPlayer>& p_player) { _playerSelected = p_player; }
  virtual void SetPlayerUnselected(const Ref<TrackingPlayer>& p_player);
  virtual void SetPlayerToFollow(const Ref<TrackingPlayer>& p_player) { _playerToFollow = p_player; }

  void Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) override;
  bool ExitAngleWhenInteraction() const override { return false; }

 protected:
  const Ref<TrackingPlayer>& PlayerToFollow() const { return _playerToFollow ? _playerToFollow : _playerSelected; }
  /// What he looks at: the game. None, and he looks ahead, while he has the ball hidden in his hands.
  Ref<SceneObject> WhatHeSees() const;

 private:
  Ref<TrackingPlayer> _playerSelected;
  Ref<TrackingPlayer> _playerToFollow;
};

}  // namespace orlax
