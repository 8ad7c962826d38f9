#pragma once

#include "court/angles/PlayerCameraAngle.h"

namespace orlax {

class FirstPersonCameraRig;
class ThirdPersonCameraRig;

/// Out of a player's eyes, to the ball as soon as there is one. His head and body are hidden meanwhile, or they would
/// fill the picture.
class FirstPersonCameraAngle final : public PlayerCameraAngle {
 public:
  Ref<FirstPersonCameraRig> _Rig;  // set by the scene

  void Show() override;
  void Hide() override;
  void SetPlayerSelected(const Ref<TrackingPlayer>& p_player) override;
  void SetPlayerUnselected(const Ref<TrackingPlayer>& p_player) override;
  void SetPlayerToFollow(const Ref<TrackingPlayer>& p_player) override;

  void OnStep() override;

 private:
  void FollowPlayer();
  void ShowBody() const;
  void Refresh();
  Task<> HideBody(Ref<TrackingPlayer> p_player);
};

/// From behind a player, with the ball in view.
class ThirdPersonCameraAngle final : public PlayerCameraAngle {
 public:
  Ref<ThirdPersonCameraRig> _Rig;  // set by the scene

  void Show() override;
  void SetPlayerSelected(const Ref<TrackingPlayer>& p_player) override;
  void SetPlayerToFollow(const Ref<TrackingPlayer>& p_player) override;

  void OnStep() override;

 private:
  void FollowPlayer();
};

}  // namespace orlax
