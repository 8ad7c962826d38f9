#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class TrackingPlayersController;

/// Decides whose players stand on the court, the match's or those of a replayed point, and plays the points.
class KrondoTrackingController final : public QuillmarSingleton<KrondoTrackingController> {
 public:
  /// A replayed point begins to show. Gives the stream's time.
  Event<std::int64_t> OnReplayFinishedBuffering;

  void Init();
  /// Those who may be on the court.
  void Show();
  void Hide();

  /// Whether the match's players may be on the court now: the one rule for everybody who shows or hides them.
  bool CanPlayLiveTracking() const;
  bool CanPlayReplayTracking() const;
  void EnableTrackingLiveFeature(bool p_enable);
  void EnableTrackingReplayFeature(bool p_enable);

  /// The statistics interrupt a replay; its point is kept for the way back.
  void PauseReplayForThreeDStats();
  std::optional<match::GamePoint> GetAndClearSavedReplayPoint();

 private:
  void OnSynchroModeChanged(SynchroMode p_mode);
  void OnReplayPointChanged(const std::optional<match::GamePoint>& p_point);
  void PlayPoint();
  void OnReplayEnded();
  void StopReplay();
  void OnPauseReplay();
  void OnResumeReplay();

  Ref<TrackingPlayersController> _liveTrackingController;
  Ref<TrackingPlayersController> _replayPointTrackingController;
  bool _playsWhenResumed = false;
  std::optional<match::GamePoint> _savedReplayPointForThreeDStats;
};

}  // namespace orlax
