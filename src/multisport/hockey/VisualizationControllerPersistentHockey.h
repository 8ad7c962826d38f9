#pragma once

#include <optional>

#include "court/angles/BaseCameraAngle.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/data/EventsFollowerController.h"

namespace orlax {

struct AngleVirtualCamera;
class FaceOffPersistentHockey;
class GoalPersistentHockey;
class HockeyPitchController;
class IceTiltPersistentHockey;
class PlayerPersistentHockey;
class TrailRenderer;

struct HockeyPersistentInitInfos final : VisualizationsController::PersistentInitInfos {
  std::int64_t offsetShowEventInMilliseconds = 0, offsetHideEventInMilliseconds = 0;  // before and after its time
};

/// The puck's trail, and a brighter one from just before a shot.
class BallPersistentHockey final : public BallPersistent {
 public:
  Ref<TrailRenderer> _TrailShotRoot;  // set by the template; on an object of its own

  void ActivateTrailShot();
  void DeactivateTrailShot();
  void ClearTrailShot();

  void OnLateStep() override;

 protected:
  /// Also while nobody plays.
  bool IsBallAlive() const override;
};

/// The live overlay of an ice-hockey match: who has the puck, where it is dropped, how it flies into the goal, who has
/// scored and who has helped, and from above how far one team pushes the other. A seek takes everything away.
class VisualizationControllerPersistentHockey final : public VisualizationControllerPersistent {
 public:
  // Set by the template
  Ref<BallPersistentHockey> _BallPersistent;
  Ref<PlayerPersistentHockey> _PlayerPersistent;
  Ref<FaceOffPersistentHockey> _FaceOffPersistentHockey;
  Ref<GoalPersistentHockey> _GoalPersistentHockey;
  Ref<IceTiltPersistentHockey> _IceTiltPersistentHockey;
  Ref<PlayerPersistentViewPoolController> _PlayerViewPoolController;

  /// Needs `HockeyPersistentInitInfos`, and an ice-hockey rink.
  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override;
  void Show() override;
  void Hide() override;
  void OnLateStep() override;

 protected:
  void OnBallControllerFound(TrackingBall& p_ball) override { _BallPersistent->UpdateBall(p_ball); }
  void HideVisusWhenNotClockRunning(bool p_isClockRunning) override;
  void UpdatePersistentVisualization() override;

 private:
  void FollowEvents(const HockeyPersistentInitInfos& p_infos);
  bool IsEventPlayable(const match::TimestampedMatchEvent& p_event) const;
  void OnMatchEventShow(const match::MatchEvent& p_event);
  void OnMatchEventAppend(const match::MatchEvent& p_event);
  void OnMatchEventStopped(const match::MatchEvent& p_event);
  Task<> ActivateTrailShotBefore(std::int64_t p_shotTimestamp);
  void EndShot();
  void OnBorderAnimCompleted();
  void HideAll();
  void OnFinishedSeeking() { _clearTrailOnNextFrame = true; }
  void OnFrameAfterSeek(const TrackingFrame& p_frame);

  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);
  void UpdateAngleId(AngleId p_angle);

  Ref<HockeyPitchController> _hockeyPitchController;
  Ref<SynchroController> _synchroController;
  EventsFollowerController _matchEventsFollowerController;
  AngleId _currentAngleId = AngleId::None;
  bool _showPlayerOwningBall = false;
  bool _clearTrailOnNextFrame = false;  // the puck hasn't moved to its new place yet
  std::optional<bool> _isClockRunning;
  Task<> _shotTrailRoutine;
};

}  // namespace orlax
