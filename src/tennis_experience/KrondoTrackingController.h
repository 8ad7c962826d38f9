#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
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
  /// Whether frames should come for those on the court: the match goes on there, or a point that hasn't ended.
  bool ArePlayersExpected() const;
  void EnableTrackingLiveFeature(bool p_enable);
  void EnableTrackingReplayFeature(bool p_enable);

  /// The statistics interrupt a replay; its point is kept for the way back.
  void PauseReplayForThreeDStats();
  std::optional<match::GamePoint> GetAndClearSavedReplayPoint();

 private:
  void OnSynchroModeChanged(SynchroMode p_mode);
  void OnReplayPointChanged(const std::optional<match::GamePoint>& p_point);
  /// Opens the stream of the points first, for as long as that takes.
  void LoadPoint();
  Task<> LoadPointLater();
  void PlayPoint();
  void OnReplayEnded();
  void StopReplay();
  void OnPauseReplay();
  void OnResumeReplay();

  Ref<TrackingPlayersController> _liveTrackingController;
  Ref<TrackingPlayersController> _replayPointTrackingController;
  bool _isPointOn = false;  // from the choice of a point to its end
  bool _playsWhenResumed = false;
  bool _isLoading = false;  // until its players can be there
  Task<> _loadingAgain;
  std::optional<match::GamePoint> _savedReplayPointForThreeDStats;
};

}  // namespace orlax
