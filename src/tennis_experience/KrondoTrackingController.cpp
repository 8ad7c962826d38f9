/*
 * Turns the state of KrondoSynchroController into players on the court, with one tracking
 * controller for the match and one for replayed points. Init must run first, as it fetches both
 * and subscribes to the events. A chosen point goes through LoadPoint, which waits for the stream,
 * to PlayPoint, which starts the tracking. Three flags follow it: _isPointOn while it is wanted,
 * _isLoading until seeking is done, and _playsWhenResumed when its start was put off by a pause.
 */
#include "tennis_experience/KrondoTrackingController.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/InternalDataManager.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/TrackingConstructor.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

// Before there is a screen, the statistics count as not shown.
bool AreStatisticsShown() {
  const auto screen = UIManager::Instance();
  return screen && screen->CurrentUIMode() == UIMode::ThreeDStats;
}

SynchroMode Mode() {
  return KrondoSynchroController::Instance()->CurrentSynchroMode();
}

// Guards the calls that stop, pause or resume the rally's tracking, since a point can be chosen
// before its stream is ready.
bool CanReplay() {
  return TrackingApiManager::Instance()->TrackingIdExistsAndIsReady(Instances::Rally);
}

}  // namespace

void KrondoTrackingController::Init() {
  _liveTrackingController = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
  _replayPointTrackingController = Builder<TrackingPlayersController>::GetInstance(Instances::Rally);
  const auto synchro = KrondoSynchroController::Instance();
  synchro->SynchroModeChangedEvent.Add(*this, &KrondoTrackingController::OnSynchroModeChanged);
  synchro->ReplayPointChangedEvent.Add(*this, &KrondoTrackingController::OnReplayPointChanged);
  synchro->PauseReplayEvent.Add(*this, &KrondoTrackingController::OnPauseReplay);
  synchro->ResumeReplayEvent.Add(*this, &KrondoTrackingController::OnResumeReplay);
  // From here on a resume continues the point instead of starting it over.
  const auto finished = [this](std::int64_t p_timestamp) {
    _isLoading = false;
    OnReplayFinishedBuffering.Raise(p_timestamp);
  };
  TrackingApiManager::Instance()->Register(Instances::Rally, TrackingEventType::FinishedSeeking,
                                           Callback<std::int64_t>(*this, finished));
}

// --- Who may be on the court

bool KrondoTrackingController::CanPlayLiveTracking() const {
  if (InternalDataManager::IsDeactivated(InternalDataModel::Tracking)) return false;
  if (InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline)) return false;
  // Missing match infos don't keep the players away; only a match known to be suspended does.
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return Mode() == SynchroMode::Live && !AreStatisticsShown() && !(infos && infos->IsSuspended()) &&
         !BreaksController::IsCourtTaken();
}

bool KrondoTrackingController::CanPlayReplayTracking() const {
  return Mode() == SynchroMode::ReplayPoint && !AreStatisticsShown() &&
         !InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline);
}

bool KrondoTrackingController::ArePlayersExpected() const {
  const auto match = Builder<SynchroController>::GetInstance(Instances::Match);
  if (!match || match->IsMainTimestampPaused()) return false;  // nobody watches
  // A point that has ended no longer expects frames, although the mode is still replay.
  return CanPlayLiveTracking() || (_isPointOn && CanPlayReplayTracking());
}

void KrondoTrackingController::Show() {
  // The two rules ask for different modes, so at most one of the controllers is enabled here.
  if (CanPlayLiveTracking()) _liveTrackingController->Enable(true, true);
  if (CanPlayReplayTracking()) _replayPointTrackingController->Enable(true, true);
}

void KrondoTrackingController::Hide() {
  _liveTrackingController->Enable(false, false);
  _replayPointTrackingController->Enable(false, false);
}

void KrondoTrackingController::EnableTrackingLiveFeature(bool p_enable) {
  if (p_enable) {
    Show();
  } else {
    // Only switching off is direct. Switching on goes through Show, so the feature can't bring
    // players where the rules forbid them.
    _liveTrackingController->Enable(false, true);
  }
}

void KrondoTrackingController::EnableTrackingReplayFeature(bool p_enable) {
  if (p_enable) {
    Show();
  } else {
    _replayPointTrackingController->Enable(false, true);
  }
}

// --- Points

void KrondoTrackingController::OnSynchroModeChanged(SynchroMode p_mode) {
  if (p_mode == SynchroMode::ReplayPoint) {
    _liveTrackingController->Enable(false, false);
    // The change into replay brings no point event of its own, so the first point is taken from
    // the state here.
    OnReplayPointChanged(KrondoSynchroController::Instance()->CurrentReplayPoint());
  } else {
    StopReplay();
    // Back at the match, a point kept for the statistics is out of date and must not be replayed
    // later.
    _savedReplayPointForThreeDStats.reset();
    if (CanPlayLiveTracking()) _liveTrackingController->Enable(true, true);
  }
}

void KrondoTrackingController::OnReplayPointChanged(const std::optional<match::GamePoint>& p_point) {
  // A retry still waiting for the earlier choice would otherwise load once more beside this one.
  _loadingAgain.Cancel();
  // With no point, nothing is stopped here; the flag merely ends retries and the expectation of
  // frames.
  _isPointOn = p_point.has_value();
  if (_isPointOn) LoadPoint();
}

void KrondoTrackingController::LoadPoint() {
  auto& rally = Builder<TrackingConstructor>::GetInstance(Instances::Match)->Rally();
  // While the stream is being opened, the request before this one will play what is wanted then.
  if (rally.CurrentReadyStatus() == ReplayPointInfosRetriever::ReadyStatus::Pending) return;
  const auto play = [this](bool p_isReady) {
    if (p_isReady) {
      PlayPoint();
    } else if (_isPointOn) {
      // A failed request is repeated after one second for as long as the point is wanted.
      // StopReplay or a new choice cancels the wait.
      _loadingAgain = LoadPointLater();
    }
  };
  rally.OnFirstRequestToReplayPoint({*this, play});
}

Task<> KrondoTrackingController::LoadPointLater() {
  co_await RealSeconds(1);
  LoadPoint();
}

// Reads the point from the current state and not from the request, because the choice may have
// changed while the stream was being opened.
void KrondoTrackingController::PlayPoint() {
  const auto synchro = KrondoSynchroController::Instance();
  const auto point = synchro->CurrentReplayPoint();
  if (!point || AreStatisticsShown()) return;
  // A paused replay isn't started, only remembered, and OnResumeReplay calls this again. By then
  // the pause flag is already cleared, so the second call gets through.
  _playsWhenResumed = synchro->IsReplayPaused();
  if (_playsWhenResumed) return;

  const auto tracking = TrackingApiManager::Instance();
  tracking->StopTracking(Instances::Rally);  // it may be paused
  _replayPointTrackingController->Enable(CanPlayReplayTracking(), true);
  // Set before the start, so that the answer to the seeking, however soon it comes, finds the flag
  // to clear.
  _isLoading = true;
  constexpr float shortest = 0.001f;  // 0 would mean that it has no end
  // The duration is turned from milliseconds into seconds: 8000 gives 8, and 0 gives 0.001.
  const float seconds = std::max(static_cast<float>(point->DurationWithOffsets() / 1000), shortest);
  tracking->StartTracking(Instances::Rally, point->StartTimestampWithOffset(), seconds,
                          {*this, &KrondoTrackingController::OnReplayEnded}, PlaybackMode::Main);
}

// The mode stays on replay after the end; going back to the match takes a call to GoToLive.
void KrondoTrackingController::OnReplayEnded() {
  _isPointOn = false;
  _replayPointTrackingController->Enable(false, true);
}

void KrondoTrackingController::StopReplay() {
  // Without this, a waiting retry could start the point again after it was stopped.
  _loadingAgain.Cancel();
  _isPointOn = _playsWhenResumed = _isLoading = false;
  if (CanReplay()) TrackingApiManager::Instance()->StopTracking(Instances::Rally);
  _replayPointTrackingController->Enable(false, false);
}

void KrondoTrackingController::OnPauseReplay() {
  // With no stream ready there is nothing to pause; PlayPoint will see the pause for itself when
  // the stream comes.
  if (CanReplay()) TrackingApiManager::Instance()->PauseTracking(Instances::Rally);
}

void KrondoTrackingController::OnResumeReplay() {
  if (_playsWhenResumed || _isLoading) {
    PlayPoint();  // from its beginning: a clock that is resumed runs while the point loads
  } else if (CanReplay()) {
    TrackingApiManager::Instance()->ResumeTracking(Instances::Rally);
  }
}

// --- The statistics

void KrondoTrackingController::PauseReplayForThreeDStats() {
  // Outside a replay, a point saved earlier is left untouched.
  if (Mode() != SynchroMode::ReplayPoint) return;
  // Only the tracking is stopped. The mode remains replay, so going back to the point needs this
  // copy and a new start.
  _savedReplayPointForThreeDStats = KrondoSynchroController::Instance()->CurrentReplayPoint();
  StopReplay();
}

std::optional<match::GamePoint> KrondoTrackingController::GetAndClearSavedReplayPoint() {
  // Hands the point over once; a second call gets none.
  return std::exchange(_savedReplayPointForThreeDStats, std::nullopt);
}

}  // namespace orlax
