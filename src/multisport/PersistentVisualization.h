#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "multisport/PlayerMarkers.h"
#include "multisport/Visualization.h"

namespace orlax {

class BreakAnimations;
class LocalSpaceTrail;
class TrackingBall;
class TrackingPlayer;
class TrackingPlayersController;
struct TrackingFrame;

/// Base of the live overlays: follows the tracking, the ball and the match's clock, and covers the pitch in breaks.
/// Whoever knows who has the ball says so with `ChangePlayerOwningBall`. By itself it serves sports of which nothing
/// else is drawn.
class VisualizationControllerPersistent : public VisualizationController {
 public:
  Ref<BreakAnimations> _BreakAnimations;  // set by the template; may be missing

  /// Who has scored, while the overlay shows the goal; then none.
  Event<const Ref<TrackingPlayer>&> ScorerChangedEvent;
  PersistentStatusType PersistentStatus = PersistentStatusType::None;

  /// A tracking id; an unknown one, or a referee's, means nobody.
  void ChangePlayerOwningBall(const std::string& p_playerId);

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override;
  void Show() override;

 protected:
  /// Once for each ball.
  virtual void OnBallControllerFound(TrackingBall&) {}
  /// The match's clock runs, or no longer.
  virtual void HideVisusWhenNotClockRunning(bool) {}
  /// Who has the ball or the period has changed.
  virtual void UpdatePersistentVisualization() {}

  const std::string& InstanceId() const { return _instanceId; }
  const Ref<TrackingPlayersController>& Players() const { return _playerControllerManager; }
  const Ref<TrackingBall>& Ball() const { return _ballController; }
  const Ref<TrackingPlayer>& PlayerOwningBall() const { return _currentPlayerControllerOwningBall; }
  bool IsPlayerOwningBallHomePlayer() const { return _isPlayerOwningBallHomePlayer; }
  bool IsPlayerOwningBallAttackingOnLeftSide() const;
  std::int64_t SynchroTimestamp() const { return _getSynchroTimestamp ? _getSynchroTimestamp() : 0; }
  /// No break, as far as the match's infos say.
  static bool IsPlayingPeriod();

 private:
  void OnFrame(const TrackingFrame& p_frame);
  void OnPeriodIdChanged(const int& p_previous, const int& p_current);
  void OnNewBallTemplate();
  Task<> WaitForBall();

  std::string _instanceId;
  std::function<std::int64_t()> _getSynchroTimestamp;
  Ref<TrackingPlayersController> _playerControllerManager;
  Ref<TrackingPlayer> _currentPlayerControllerOwningBall;
  Ref<TrackingBall> _ballController;
  Task<> _initBallRoutine;
  bool _isPlayerOwningBallHomePlayer = false;
};

/// The ball's trail: there while the ball is played.
class BallPersistent : public Component {
 public:
  Ref<LocalSpaceTrail> _TrailRendererLocal;  // set by the template; on an object of its own

  void UpdateBall(TrackingBall& p_ball);
  void Disable();
  void OnLateStep() override;

 protected:
  const Ref<TrackingBall>& Ball() const { return _ballController; }
  virtual bool IsBallAlive() const;

 private:
  void OnFrame(const TrackingFrame& p_frame);

  Ref<TrackingBall> _ballController;
  std::int64_t _frameTime = 0;  // of the last frame, in milliseconds
  bool _isShown = false;
};

}  // namespace orlax
