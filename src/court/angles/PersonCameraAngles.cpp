/*
 * Ties the virtual camera to the player that PlayerToFollow() names, at his head in one angle and
 * behind him in the other. Steps hand the rig what he sees; a change of player hands it the new
 * one and moves the follow target. The first-person angle hides his head and body, so it shows
 * them again before it lets go of him.
 */
#include "court/angles/PersonCameraAngles.h"

#include "court/angles/PlayerCameraRigs.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax {

// --- First person

void FirstPersonCameraAngle::OnStep() {
  // WhatHeSees() uses the controller unchecked.
  if (!PlayersController()) return;
  _Rig->SetBall(WhatHeSees());
}

void FirstPersonCameraAngle::Show() {
  FollowPlayer();
  PlayerCameraAngle::Show();
}

void FirstPersonCameraAngle::Hide() {
  PlayerCameraAngle::Hide();
  ShowBody();
}

void FirstPersonCameraAngle::SetPlayerSelected(const Ref<TrackingPlayer>& p_player) {
  // Before the base call: PlayerToFollow() may name someone else after it, and the former player
  // would stay hidden.
  ShowBody();
  PlayerCameraAngle::SetPlayerSelected(p_player);
  Refresh();
}

void FirstPersonCameraAngle::SetPlayerToFollow(const Ref<TrackingPlayer>& p_player) {
  ShowBody();
  PlayerCameraAngle::SetPlayerToFollow(p_player);
  Refresh();
}

void FirstPersonCameraAngle::SetPlayerUnselected(const Ref<TrackingPlayer>& p_player) {
  ShowBody();
  PlayerCameraAngle::SetPlayerUnselected(p_player);
}

void FirstPersonCameraAngle::Refresh() {
  if (IsAngleDisplayed()) {
    FollowPlayer();
  } else {
    ShowBody();
  }
}

void FirstPersonCameraAngle::ShowBody() const {
  if (PlayerToFollow()) PlayerToFollow()->SetActiveHeadAndBody(true);
}

void FirstPersonCameraAngle::FollowPlayer() {
  const auto player = PlayerToFollow().As<TrackingPlayerSkeleton>();
  // No player at all ends here too; rig and camera then keep their former target.
  if (!player || !player->SkeletonController()) {
    Log::Warning("Player is not a skeleton player");
    return;
  }
  HideBody(player);
  _Rig->SetPlayer(*player);
  VirtualCameraBase->follow = player->SkeletonController()->GetAvatarBonePositionTransform(Joint::Head);
}

// Takes the Ref by value, so that the coroutine holds the player across the wait.
Task<> FirstPersonCameraAngle::HideBody(Ref<TrackingPlayer> p_player) {
  co_await Seconds(1);  // until the camera has arrived
  // During the wait the angle may have been hidden or given another player; hiding this one now
  // would leave him hidden.
  if (p_player && IsAngleDisplayed() && PlayerToFollow() == p_player) p_player->SetActiveHeadAndBody(false);
}

// --- Third person

void ThirdPersonCameraAngle::Show() {
  FollowPlayer();
  PlayerCameraAngle::Show();
}

void ThirdPersonCameraAngle::OnStep() {
  if (!PlayersController()) return;
  _Rig->SetBall(WhatHeSees());
}

void ThirdPersonCameraAngle::SetPlayerSelected(const Ref<TrackingPlayer>& p_player) {
  // A copy, since PlayerToFollow() returns a reference to a member that the base call may assign.
  const Ref<TrackingPlayer> before = PlayerToFollow();
  PlayerCameraAngle::SetPlayerSelected(p_player);
  // While code has set player A, selecting B leaves A followed. Calling SetPlayer on him again
  // would only reset the rig's smoothing and make the view jump.
  if (PlayerToFollow() != before) FollowPlayer();
}

void ThirdPersonCameraAngle::SetPlayerToFollow(const Ref<TrackingPlayer>& p_player) {
  const Ref<TrackingPlayer> before = PlayerToFollow();
  PlayerCameraAngle::SetPlayerToFollow(p_player);
  if (PlayerToFollow() != before) FollowPlayer();
}

void ThirdPersonCameraAngle::FollowPlayer() {
  const Ref<TrackingPlayer>& player = PlayerToFollow();
  if (!player) return;
  _Rig->SetPlayer(*player);
  VirtualCameraBase->follow = player->Object();
}

}  // namespace orlax
