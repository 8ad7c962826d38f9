/*
 * Runs the match loader, then the post loader, and calls back when both have succeeded and nothing
 * hides the match. `_state` tells how far the loading is; `_access` and `_recording` tell
 * separately what forbids showing it, and may change before or after the loading ends. Covering
 * stops the watchdog, and uncovering starts it again if the loading is still under way. Failures
 * and timeouts meet in `Fail`, which undoes the steps and offers `StartLoading` as the retry.
 */
#include "app_shell/main_scene/LoadingMainSceneController.h"

#include <utility>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/main_scene/MatchLoadingSteps.h"

namespace orlax {

namespace {

void Report(const char* p_fault) {
  Analytics::LogEvent("Enter_Main_Scene_Service", {{"Status", p_fault}});
}

}  // namespace

void LoadingMainSceneController::Show(Callback<> p_callbackLoadingDone, Callback<> p_callbackFirstLoading) {
  _callbackLoadingDone = std::move(p_callbackLoadingDone);
  _callbackFirstLoading = std::move(p_callbackFirstLoading);
  StartLoading();
}

void LoadingMainSceneController::StartLoading() {
  _state = State::Loading;
  _access = _recording = LoadingResult::UnBlocked;
  LoadingView::Instance()->ShowLoading();
  // Must come before `Load`, since a step may succeed within the call. Started afterwards, the
  // watchdog would run on for a match that is already loaded and end in a timeout.
  KeepWatch();
  MatchLoader->Load({*this, &LoadingMainSceneController::OnMatchLoaded}, {_watchdog, &LoadingWatchdog::NoteProgress});
}

void LoadingMainSceneController::KeepWatch() {
  if (!_watchdog.IsRunning()) _watchdog.Start({*this, &LoadingMainSceneController::OnTimeout});
}

void LoadingMainSceneController::OnMatchLoaded(LoadingResult p_result) {
  // After a failure, late reports are dropped. In the states Loaded and Shown they still count, as
  // access can change during play.
  if (_state == State::Failed) return;
  switch (p_result) {
    case LoadingResult::Success:
      PostMatchLoader->OnLoadingDone({*this, &LoadingMainSceneController::OnModesBuilt},
                                     {_watchdog, &LoadingWatchdog::NoteProgress});
      break;
    case LoadingResult::Fail:
      Fail("Data error", MatchLoader->CurrentFailReason());
      break;
    case LoadingResult::NoTracking:
      Fail("Data error", FailReason::NoTracking);
      break;
    case LoadingResult::Blocked:
    case LoadingResult::TooEarly:
    case LoadingResult::UnBlocked:
      SetObstacle(_access, p_result);
      break;
  }
}

void LoadingMainSceneController::OnModesBuilt(LoadingResult p_result) {
  if (_state != State::Loading) return;
  if (p_result == LoadingResult::TooEarly || p_result == LoadingResult::UnBlocked) {
    SetObstacle(_recording, p_result);
    return;
  }
  if (p_result != LoadingResult::Success) {
    Fail("Data error", p_result == LoadingResult::NoTracking ? FailReason::NoTracking : FailReason::None);
    return;
  }
  _watchdog.Stop();
  _state = State::Loaded;
  OnFirstLoadingDone();
  ShowIfAvailable();
}

void LoadingMainSceneController::ShowIfAvailable() {
  // Reached from the end of the loading and from `Uncover`. Whichever comes last finds both
  // conditions met and opens the match.
  if (_state != State::Loaded || IsCovered()) return;
  LoadingView::Instance()->OnLoadingDone({*this, &LoadingMainSceneController::Start});
}

void LoadingMainSceneController::Start() {
  _state = State::Shown;
  std::exchange(_callbackLoadingDone, {})();
}

void LoadingMainSceneController::SetObstacle(LoadingResult& p_obstacle, LoadingResult p_result) {
  // Taken before the exchange, to tell a first cover from a second. With `_access` Blocked, a
  // TooEarly for `_recording` calls `Cover(false)`. If access is then granted, the match stays
  // covered and only the screen changes, to TooSoon.
  const bool wasCovered = IsCovered();
  if (std::exchange(p_obstacle, p_result) == p_result) return;
  if (IsCovered()) {
    Cover(!wasCovered);
  } else {
    Uncover();
  }
}

void LoadingMainSceneController::Cover(bool p_isFirst) {
  _watchdog.Stop();  // it may take hours
  OnFirstLoadingDone();
  if (_state == State::Shown) {
    const auto exit = ExitAppButton::Instance();
    // Noted only on the first cover, so a second obstacle can't overwrite what was seen before the
    // screen came up. A missing button counts as present, which leaves `Uncover` nothing to hide.
    if (p_isFirst) _hadExit = !exit || exit->Object().IsActiveSelf();
  }
  // When both obstacles stand, the blocked access decides which screen is shown.
  const bool isBlocked = _access == LoadingResult::Blocked;
  LoadingView::Instance()->ShowFailScreen(isBlocked ? FailReason::MatchBlocked : FailReason::TooSoon);
  Report("Data error");
}

void LoadingMainSceneController::Uncover() {
  if (_state == State::Shown) {
    LoadingView::Instance()->HideLoading();
    const auto exit = ExitAppButton::Instance();
    if (exit && !_hadExit) exit->Show(false);
    return;
  }
  LoadingView::Instance()->ShowLoading();
  // A loaded match that was merely covered has nothing left to wait for and needs no watchdog.
  if (_state == State::Loading) KeepWatch();
  ShowIfAvailable();
}

void LoadingMainSceneController::Hide() {
  LoadingView::Instance()->HideLoading();
}

void LoadingMainSceneController::LoadingUnBlocked() {
  const bool isLoaded = _state == State::Loaded || _state == State::Shown;
  if (!isLoaded || !IsCovered()) return;
  // Both are cleared at once, so a later report of an obstacle differs from the stored value and
  // covers the match again.
  _access = _recording = LoadingResult::UnBlocked;
  Uncover();
}

void LoadingMainSceneController::OnFirstLoadingDone() {
  // Emptied before the call: of the several places that come here, only the first passes the news
  // on.
  std::exchange(_callbackFirstLoading, {})();
}

void LoadingMainSceneController::Fail(const char* p_fault, FailReason p_reason) {
  _watchdog.Stop();
  // Set before the steps are reset, so that whatever they still report is ignored.
  _state = State::Failed;
  OnFirstLoadingDone();
  LoadingView::Instance()->ShowFailScreen(p_reason, {*this, &LoadingMainSceneController::StartLoading});
  Report(p_fault);
  // Comes last because it also clears the error code, which `OnTimeout` sets just before the fail
  // screen is shown.
  ResetBeforeRetry();
}

void LoadingMainSceneController::OnTimeout() {
  ErrorCodeManager::Instance()->SetStatusErrorCode("NET-003");
  Fail("Connection error", FailReason::None);
}

void LoadingMainSceneController::ResetBeforeRetry() {
  if (const auto code = ErrorCodeManager::Instance()) code->Reset();
  // Undone in the reverse order of loading: first what was built from the match, then the match's
  // data.
  if (PostMatchLoader) PostMatchLoader->ResetBeforeRetry();
  if (MatchLoader) MatchLoader->ResetBeforeRetry();
}

}  // namespace orlax
