#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"
#include "tennis_experience/Modes.h"

namespace orlax {

/// Says whether the court shows the match or one of its points again, and holds both while the application is in the
/// background. Who shows something follows its events:
///
///   KrondoSynchroController::Instance()->SynchroModeChangedEvent.Add(*this, &Breaks::OnSynchroModeChanged);
///
/// The match's clock goes on, unseen, during a replay.
class KrondoSynchroController final : public QuillmarSingleton<KrondoSynchroController> {
 public:
  /// Raised with the new state in place already, so that listeners may ask for all of it.
  Event<SynchroMode> SynchroModeChangedEvent;
  /// Another point while a replay is on; none when the replay has ended and its point stays on the screen.
  Event<const std::optional<match::GamePoint>&> ReplayPointChangedEvent;
  Event<> PauseReplayEvent;
  Event<> ResumeReplayEvent;

  SynchroMode CurrentSynchroMode() const { return _currentSynchroMode; }
  const std::optional<match::GamePoint>& CurrentReplayPoint() const { return _currentReplayPoint; }
  bool IsReplayPaused() const { return _isReplayPaused; }
  /// The match time in Unix milliseconds, whatever the court shows; 0 before there is a clock.
  std::int64_t GetCurrentTimestamp() const;

  void StartReplayPoint(std::optional<match::GamePoint> p_point);
  void GoToLive();
  void PauseReplay();
  void ResumeReplay();

  /// Showing goes on with a clock that hiding has stopped.
  void OnShowMode();
  void OnHideMode();

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnAppPaused();
  void OnAppResumed();

  SynchroMode _currentSynchroMode = SynchroMode::Live;
  std::optional<match::GamePoint> _currentReplayPoint;
  bool _isReplayPaused = false;

  bool _isHidden = false;
  std::optional<double> _realtimeAtBackground;  // since when the application is away
  bool _resumesReplay = false;                  // when it comes back
};

}  // namespace orlax
