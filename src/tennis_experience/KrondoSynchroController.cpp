/*
 * Holds the choice between live and replay and tells listeners of each change after storing it.
 * Separately, it stops and restarts the match's clock when the mode is hidden or the application
 * goes to the background. The two reasons for stopping are kept apart by _isHidden, so a return
 * from the background doesn't start a clock that hiding has stopped.
 */
#include "tennis_experience/KrondoSynchroController.h"

#include <utility>

#include "app_shell/host/AppPauseController.h"
#include "engine/loop/Clock.h"
#include "tracked_players/SynchroController.h"

namespace orlax {

void KrondoSynchroController::OnEnable() {
  AppPauseController::AppPausedEvent().Add(*this, &KrondoSynchroController::OnAppPaused);
  AppPauseController::AppResumedEvent().Add(*this, &KrondoSynchroController::OnAppResumed);
}

void KrondoSynchroController::OnDisable() {
  AppPauseController::AppPausedEvent().Remove(*this, &KrondoSynchroController::OnAppPaused);
  AppPauseController::AppResumedEvent().Remove(*this, &KrondoSynchroController::OnAppResumed);
}

std::int64_t KrondoSynchroController::GetCurrentTimestamp() const {
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  return synchro ? synchro->GetMainTimestamp() : 0;
}

// --- Live or replay

void KrondoSynchroController::StartReplayPoint(std::optional<match::GamePoint> p_point) {
  // A new point always starts unpaused, and no resume event is raised for that. Entering replay
  // raises only the mode event, so its listeners must fetch the point themselves; later points
  // come with the other event.
  _currentReplayPoint = std::move(p_point);
  _isReplayPaused = false;
  if (_currentSynchroMode == SynchroMode::ReplayPoint) {
    ReplayPointChangedEvent.Raise(_currentReplayPoint);
  } else {
    _currentSynchroMode = SynchroMode::ReplayPoint;
    SynchroModeChangedEvent.Raise(_currentSynchroMode);
  }
}

void KrondoSynchroController::GoToLive() {
  if (_currentSynchroMode == SynchroMode::Live) return;
  _currentReplayPoint.reset();
  _isReplayPaused = false;
  _currentSynchroMode = SynchroMode::Live;
  SynchroModeChangedEvent.Raise(_currentSynchroMode);
}

void KrondoSynchroController::PauseReplay() {
  // The event is raised only when the state really changes, so repeated calls do nothing.
  if (!std::exchange(_isReplayPaused, true)) PauseReplayEvent.Raise();
}

void KrondoSynchroController::ResumeReplay() {
  if (std::exchange(_isReplayPaused, false)) ResumeReplayEvent.Raise();
}

// --- Away and back

void KrondoSynchroController::OnShowMode() {
  // Without a hide before it, showing leaves the clock alone.
  if (!std::exchange(_isHidden, false)) return;
  if (const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match)) synchro->ResumeSynchro();
}

void KrondoSynchroController::OnHideMode() {
  _isHidden = true;
  if (const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match)) synchro->PauseSynchro();
}

void KrondoSynchroController::OnAppPaused() {
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  // While hidden, nothing is noted, and the empty _realtimeAtBackground makes OnAppResumed leave
  // everything as it is.
  if (!synchro || _isHidden) return;
  _realtimeAtBackground = Time::RealSinceStart();
  synchro->PauseSynchro();
  // A replay that was already paused isn't marked, so it stays paused when the application
  // returns.
  _resumesReplay = _currentSynchroMode == SynchroMode::ReplayPoint && !_isReplayPaused;
  if (_resumesReplay) PauseReplay();
}

void KrondoSynchroController::OnAppResumed() {
  const auto synchro = Builder<SynchroController>::GetInstance(Instances::Match);
  // Taking the time out makes a second resume without a pause between them do nothing.
  const auto since = std::exchange(_realtimeAtBackground, std::nullopt);
  if (!synchro || !since) return;
  // The match has gone on meanwhile, the replay hasn't.
  const double away = (Time::RealSinceStart() - *since) * 1000;
  // The clock moves on by the time away, in milliseconds: after 12.5 seconds it resumes 12500
  // later than where it stopped.
  synchro->ResumeSynchro(synchro->GetMainTimestamp() + static_cast<std::int64_t>(away));
  if (std::exchange(_resumesReplay, false)) ResumeReplay();
}

}  // namespace orlax
