/*
 * Keeps a lasting visualization in step with the tracked players, the ball and the match period,
 * and hangs a trail on the ball. Init finds the players' controller and subscribes to its events,
 * and Release undoes this. Each new ball template restarts a wait that ends in
 * OnBallControllerFound, while a new period, a new owner of the ball and Show all lead to
 * UpdatePersistentVisualization. For the trail, UpdateBall binds it to a ball and OnLateStep shows
 * it only while that ball is alive.
 */
#include "multisport/PersistentVisualization.h"

#include <utility>

#include "engine/loop/Waits.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamSide.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/BreakAnimations.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/in_scene/LocalSpaceTrail.h"

namespace orlax {

void VisualizationControllerPersistent::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  const auto& infos = InfosAs<VisualizationsController::PersistentInitInfos>(p_infos);
  _getSynchroTimestamp = infos.getSynchroTimestamp;
  _instanceId = p_instanceId;
  _playerControllerManager = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  // Thrown before anything is subscribed, so a wrong id leaves no listeners behind.
  if (!_playerControllerManager) throw InvalidOperation("there are no tracked players with the id " + p_instanceId);
  _playerControllerManager->TrackingFrameReceivedEvent.Add(*this, &VisualizationControllerPersistent::OnFrame);
  _playerControllerManager->BallTemplateChangedEvent.Add(*this, &VisualizationControllerPersistent::OnNewBallTemplate);
  TwoTeamsMatchInfosController::Current().PeriodId.OnValueChanged.AddListener(
      *this, &VisualizationControllerPersistent::OnPeriodIdChanged);
  if (_BreakAnimations) _BreakAnimations->Init(infos.breakAnimationsInfos);
  // Called by hand, as the ball may have been there before the subscription.
  OnNewBallTemplate();
}

void VisualizationControllerPersistent::Release() {
  // The wait uses the players' controller in each frame, so it ends before the rest is taken down.
  _initBallRoutine.Cancel();
  TwoTeamsMatchInfosController::Current().PeriodId.OnValueChanged.RemoveListener(
      *this, &VisualizationControllerPersistent::OnPeriodIdChanged);
  if (!_playerControllerManager) return;
  _playerControllerManager->TrackingFrameReceivedEvent.Remove(*this, &VisualizationControllerPersistent::OnFrame);
  _playerControllerManager->BallTemplateChangedEvent.Remove(*this,
                                                            &VisualizationControllerPersistent::OnNewBallTemplate);
}

void VisualizationControllerPersistent::Show() {
  UpdatePersistentVisualization();
  VisualizationController::Show();
}

bool VisualizationControllerPersistent::IsPlayerOwningBallAttackingOnLeftSide() const {
  // True when both flags agree: a home player while the home team attacks on the left, or an away
  // player while it does not.
  return _isPlayerOwningBallHomePlayer == TeamSide::HomeTeamAttackOnLeftSide();
}

bool VisualizationControllerPersistent::IsPlayingPeriod() {
  return static_cast<float>(TwoTeamsMatchInfosController::Current().PeriodId.Value()) <
         match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD;
}

void VisualizationControllerPersistent::ChangePlayerOwningBall(const std::string& p_playerId) {
  auto player = _playerControllerManager ? _playerControllerManager->TryGetPlayer(p_playerId) : nullptr;
  // A referee counts as nobody, just as an unknown id does.
  if (player && player->GetEntityType() == EntityType::Referee) player = nullptr;
  _currentPlayerControllerOwningBall = player;
  // Without an owner the flag keeps the side of the last one.
  if (player) {
    const auto id = PlayerIdsManager::TryGetStatId(p_playerId);
    // A player without a stat id is taken for one of the away team.
    _isPlayerOwningBallHomePlayer = id && TwoTeamsLineupsCoreController::IsHomePlayer(*id);
  }
  UpdatePersistentVisualization();
}

void VisualizationControllerPersistent::OnFrame(const TrackingFrame& p_frame) {
  // A frame that doesn't say whether the ball is alive counts as one in which it is.
  if (p_frame.GetStructMetadata<bool>("ballAlive").value_or(true) && IsPlayingPeriod()) {
    HideVisusWhenNotClockRunning(true);
  }
}

void VisualizationControllerPersistent::OnPeriodIdChanged(const int&, const int&) {
  UpdatePersistentVisualization();
}

void VisualizationControllerPersistent::OnNewBallTemplate() {
  // Only one wait may run at a time, or a ball could be reported twice.
  _initBallRoutine.Cancel();
  _initBallRoutine = WaitForBall();
}

Task<> VisualizationControllerPersistent::WaitForBall() {
  co_await NextFrame();  // the sport's own start comes first
  while (!(_ballController = _playerControllerManager->TryGetCurrentBall())) co_await NextFrame();
  OnBallControllerFound(*_ballController);
}

void BallPersistent::UpdateBall(TrackingBall& p_ball) {
  // Frames of the old ball would otherwise go on arriving and mix their times into _frameTime,
  // which OnFrame takes for those of one flight.
  if (_ballController) _ballController->TrackingFrameReceivedEvent.Remove(*this, &BallPersistent::OnFrame);
  _ballController = p_ball;
  p_ball.TrackingFrameReceivedEvent.Add(*this, &BallPersistent::OnFrame);
  _TrailRendererLocal->SetObjToFollow(p_ball.Object());
}

/// After a seek the ball turns up elsewhere, and has not flown there.
void BallPersistent::OnFrame(const TrackingFrame& p_frame) {
  constexpr std::int64_t longest = 1000;  // milliseconds between two frames of one flight
  // Frames at 5000 and 5040 belong to one flight. A jump from 5040 to 9000 gives 3960, and one
  // back to 3000 a negative number; both reset the trail.
  const std::int64_t past = p_frame.time - std::exchange(_frameTime, p_frame.time);
  if (past < 0 || past > longest) _TrailRendererLocal->ResetTrail();
}

bool BallPersistent::IsBallAlive() const {
  return _ballController && _ballController->IsOnPitch() && _ballController->BallAlive();
}

void BallPersistent::Disable() {
  // Cleared so that OnLateStep, should it run again with a living ball, sees a change and shows
  // the trail anew.
  _isShown = false;
  _TrailRendererLocal->Hide();
}

void BallPersistent::OnLateStep() {
  const bool isAlive = IsBallAlive();
  // Stores the new state and goes on only when it differs from the old, so the trail is not reset
  // in each frame.
  if (std::exchange(_isShown, isAlive) == isAlive) return;
  if (isAlive) {
    // Clears the old points first, or the trail would reach from where the ball was last seen to
    // where it is now.
    _TrailRendererLocal->ResetTrail();
    _TrailRendererLocal->Show();
  } else {
    _TrailRendererLocal->Hide();
  }
}

}  // namespace orlax
