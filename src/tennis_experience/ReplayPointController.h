#pragma once

#include <cstdint>
#include <optional>

#include "engine/animation/Tween.h"
#include "tennis_experience/Modes.h"
#include "ui_kit/controls/CustomHoverButton.h"

namespace orlax {

class CanvasGroup;
class Picture;

/// The panel of a replayed point: back to the match, to the points beside it, and, when it has been played, a box that
/// goes on by itself. Keeps the data API "replay" at the time that the point shows, for the score on the screen.
class ReplayPointController final : public Component {
 public:
  static constexpr const char* DataApi = "replay";

  // Set by the scene
  Ref<CanvasGroup> RootCanvasGroup;
  Ref<CanvasGroup> RootOverlay;  // over the picture, behind the panel; may be missing
  Ref<CustomHoverButton> BackLiveButton;
  Ref<CustomHoverButton> NextButton;
  Ref<CustomHoverButton> PreviousButton;
  Ref<CanvasGroup> WatchNextRoot;
  Ref<Picture> WatchNextFilledBackground;  // fills while the box waits
  Ref<CustomHoverButton> WatchNextContinueButton;
  Ref<CustomHoverButton> WatchNextStopButton;

  void Init();
  void ShowHide(bool p_show);

  /// None outside a replay.
  const std::optional<PointInfos>& CurrentPointInfos() const { return _currentPointInfos; }
  /// The score waits at the point's start until the point shows.
  void SetPoint(const PointInfos& p_point);
  void StopReplay();
  void EnableNext(bool p_enable);
  void EnablePrevious(bool p_enable);

  /// Brings the box after so many seconds of playing, or ends the replay when no point of the set follows.
  void WaitForWatchNextAppearance(double p_seconds);
  void CancelWatchNextRoutine();

  void OnStart() override;
  void OnDestroy() override;

 private:
  Task<> WaitForWatchNext(double p_seconds);
  void SetActiveWatchNext(bool p_active);
  void OnBackLive();
  void OnNextClicked();
  void OnPreviousClicked();
  void OnContinueNextPoint();
  void OnStopNextPoint();
  void OnReplayFinishedBuffering(std::int64_t p_timestamp);
  void OnPauseReplay();
  void OnResumeReplay();
  void ShowScoreAt(std::int64_t p_timestamp, float p_speed);

  std::optional<PointInfos> _currentPointInfos;
  bool _isScoreRunning = false;  // with the players: neither while the point loads nor once it is over
  std::int64_t _timestampWhenPaused = 0;
  Task<> _watchNextWait;
  Tween _fade, _overlayFade;
  Tween _watchNextFade;
  Tween _watchNextFill;
};

}  // namespace orlax
