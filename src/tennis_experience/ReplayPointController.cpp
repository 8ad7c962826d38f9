/*
 * Runs the panel of a replayed point and keeps the score's clock in step with the players.
 * SetPoint holds the score at the point's start, the end of buffering lets it run, and pause and
 * resume stop and restart it at the tracking's timestamp. Separately, a cancellable wait leads to
 * the box that moves on to the next point when its fill is complete. Changes of point go through
 * UIManager.
 */
#include "tennis_experience/ReplayPointController.h"

#include <utility>

#include "app_shell/analytics/Analytics.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "match_data/DataApiManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/ReplayPointInfosRetriever.h"
#include "tennis_experience/UIManager.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {
constexpr float s_fadeSeconds = 0.3f;
constexpr float s_watchNextSeconds = 3;
}  // namespace

void ReplayPointController::OnStart() {
  BackLiveButton->Clicked.Add(*this, &ReplayPointController::OnBackLive);
  NextButton->Clicked.Add(*this, &ReplayPointController::OnNextClicked);
  PreviousButton->Clicked.Add(*this, &ReplayPointController::OnPreviousClicked);
  WatchNextContinueButton->Clicked.Add(*this, &ReplayPointController::OnContinueNextPoint);
  WatchNextStopButton->Clicked.Add(*this, &ReplayPointController::OnStopNextPoint);
}

void ReplayPointController::Init() {
  RootCanvasGroup->SetAlpha(0);
  if (RootOverlay) RootOverlay->SetAlpha(0);
  WatchNextRoot->SetAlpha(0);
  WatchNextFilledBackground->SetFillAmount(0);
  // Decided once, here: a match that ends after Init leaves the button as it is.
  if (StaticMatchInfosController::IsMatchOver()) BackLiveButton->Object().SetActive(false);
  KrondoTrackingController::Instance()->OnReplayFinishedBuffering.Add(
      *this, &ReplayPointController::OnReplayFinishedBuffering);
  const auto synchro = KrondoSynchroController::Instance();
  synchro->PauseReplayEvent.Add(*this, &ReplayPointController::OnPauseReplay);
  synchro->ResumeReplayEvent.Add(*this, &ReplayPointController::OnResumeReplay);
}

void ReplayPointController::OnDestroy() {
  CancelWatchNextRoutine();
}

void ReplayPointController::ShowHide(bool p_show) {
  // The running fade is ended first, so that two tweens don't pull the same alpha in opposite
  // directions when the panel is toggled quickly.
  _fade.Kill();
  RootCanvasGroup->SetInteractable(p_show);
  _fade = Tween::To(*RootCanvasGroup, Animated::Alpha, p_show ? 1 : 0, s_fadeSeconds).With(Ease::Linear);
  if (!RootOverlay) return;
  _overlayFade.Kill();
  _overlayFade = Tween::To(*RootOverlay, Animated::Alpha, p_show ? 1 : 0, s_fadeSeconds).With(Ease::Linear);
}

void ReplayPointController::EnableNext(bool p_enable) {
  p_enable ? NextButton->EnableButton() : NextButton->DisableButton();
}

void ReplayPointController::EnablePrevious(bool p_enable) {
  p_enable ? PreviousButton->EnableButton() : PreviousButton->DisableButton();
}

// --- The point, and its score

void ReplayPointController::SetPoint(const PointInfos& p_point) {
  // Clears what the previous point left behind. A wait still running would bring the box during
  // the new point, and an old pause time would send the score back to the old point on resume.
  CancelWatchNextRoutine();
  _currentPointInfos = p_point;
  _isScoreRunning = false;
  _timestampWhenPaused = 0;
  ShowScoreAt(p_point.GamePoint.start.timestamp.ToMilliseconds(), 0);
}

void ReplayPointController::StopReplay() {
  CancelWatchNextRoutine();
  _currentPointInfos.reset();
  _isScoreRunning = false;
}

void ReplayPointController::OnReplayFinishedBuffering(std::int64_t p_timestamp) {
  // Buffering may finish after the replay was left; there is no score to run then.
  if (!_currentPointInfos) return;
  _isScoreRunning = true;
  const bool isPaused = KrondoSynchroController::Instance()->IsReplayPaused();
  // A pause during loading was ignored by OnPauseReplay, as the score wasn't running yet. The time
  // is stored here instead, so that OnResumeReplay has a place to start from.
  if (isPaused) _timestampWhenPaused = p_timestamp;
  ShowScoreAt(p_timestamp, isPaused ? 0 : 1);
}

void ReplayPointController::OnPauseReplay() {
  const auto tracking = TrackingApiManager::Instance();
  // The timestamp is read from the rally's tracking, so that must exist and be ready first.
  if (!_isScoreRunning || !tracking->TrackingIdExistsAndIsReady(Instances::Rally)) return;
  _timestampWhenPaused = tracking->GetCurrentTimestamp(Instances::Rally);
  ShowScoreAt(_timestampWhenPaused, 0);
  _watchNextFill.Pause();
}

void ReplayPointController::OnResumeReplay() {
  // Taking the time also clears it, so a second resume without a pause between them doesn't set
  // the score back.
  const std::int64_t timestamp = std::exchange(_timestampWhenPaused, 0);
  if (_isScoreRunning && timestamp > 0) ShowScoreAt(timestamp, 1);
  _watchNextFill.Play();
}

void ReplayPointController::ShowScoreAt(std::int64_t p_timestamp, float p_speed) {
  // Speed 0 holds the score at the timestamp, and 1 lets it run from there in real time.
  // ScoreboardController listens to the same data API, so this decides which score it receives.
  DataApiManager::Instance()->SetToCatchupMode(p_timestamp, DataApi, p_speed);
}

// --- The next point

void ReplayPointController::WaitForWatchNextAppearance(double p_seconds) {
  // Only one wait runs at a time; a new one replaces the old and hides a box that is already up.
  CancelWatchNextRoutine();
  _watchNextWait = WaitForWatchNext(p_seconds);
}

Task<> ReplayPointController::WaitForWatchNext(double p_seconds) {
  while (p_seconds > 0) {
    co_await NextFrame();
    // Only frames in which the replay plays are counted: a wait of 5 seconds with a pause of 2
    // ends after about 7.
    if (!KrondoSynchroController::Instance()->IsReplayPaused()) p_seconds -= Time::Delta();
  }
  // Of the live match, the next point may have come meanwhile.
  if (UIManager::Instance()->HasNextPoint()) {
    SetActiveWatchNext(true);
  } else {
    OnStopNextPoint();
  }
}

void ReplayPointController::CancelWatchNextRoutine() {
  _watchNextWait.Cancel();
  SetActiveWatchNext(false);
}

void ReplayPointController::SetActiveWatchNext(bool p_active) {
  // Both tweens end before anything else. A fill left running would reach its end and move to the
  // next point although the box had been closed.
  _watchNextFill.Kill();
  _watchNextFade.Kill();
  if (!WatchNextRoot) return;  // the scene ends
  WatchNextRoot->SetInteractable(p_active);
  WatchNextFilledBackground->SetFillAmount(0);
  _watchNextFade = Tween::To(*WatchNextRoot, Animated::Alpha, p_active ? 1 : 0, s_fadeSeconds).With(Ease::OutCubic);
  if (!p_active) return;
  // An unanswered box counts as a yes: after 3 seconds the full bar calls the same method as the
  // continue button. OnPauseReplay and OnResumeReplay hold and continue this tween.
  _watchNextFill = Tween::To(*WatchNextFilledBackground, Animated::FillAmount, 1, s_watchNextSeconds)
                       .With(Ease::Linear)
                       .OnDone(*this, &ReplayPointController::OnContinueNextPoint);
}

// --- Buttons

void ReplayPointController::OnBackLive() {
  Analytics::LogEvent("Quillmar_Back_Live");
  UIManager::Instance()->OnBackMainMode();
}

void ReplayPointController::OnNextClicked() {
  Analytics::LogEvent("Quillmar_Next_Replay");
  UIManager::Instance()->OnGoToNextPoint();
}

void ReplayPointController::OnPreviousClicked() {
  Analytics::LogEvent("Quillmar_Previous_Replay");
  UIManager::Instance()->OnGoToPreviousPoint();
}

void ReplayPointController::OnContinueNextPoint() {
  // Closing the box first ends the fill, so that a press of the button isn't followed by a second
  // step when the bar would have been full.
  SetActiveWatchNext(false);
  UIManager::Instance()->OnGoToNextPoint();
}

// Reached from the stop button, and from WaitForWatchNext when no point follows. The score returns
// to the point's start and stays there: with _isScoreRunning off, later pauses and resumes don't
// touch it. The point itself is kept until StopReplay or the next SetPoint.
void ReplayPointController::OnStopNextPoint() {
  SetActiveWatchNext(false);
  if (!_currentPointInfos) return;
  _isScoreRunning = false;
  ShowScoreAt(_currentPointInfos->GamePoint.start.timestamp.ToMilliseconds(), 0);
  UIManager::Instance()->OnStopNextPoint();
}

}  // namespace orlax
