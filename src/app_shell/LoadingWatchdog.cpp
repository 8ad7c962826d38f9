/*
 * Compares the real clock with the latest progress and calls back when the gap exceeds
 * MaxLoadingTime.
 */
#include "app_shell/LoadingWatchdog.h"

#include <utility>

#include "app_shell/host/AppPauseController.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"

namespace orlax {

LoadingWatchdog::LoadingWatchdog() {
  AppPauseController::AppResumedEvent().Add(*this, &LoadingWatchdog::NoteProgress);
}

void LoadingWatchdog::Start(Callback<> p_onTimeout) {
  // Ends an earlier watch, so that only the newest callback can come.
  Stop();
  // Without this the new watch would count from old progress and could end at once.
  NoteProgress();
  _watching = Watch(std::move(p_onTimeout));
}

void LoadingWatchdog::NoteProgress() {
  _lastProgress = Time::RealSinceStart();
}

Task<> LoadingWatchdog::Watch(Callback<> p_onTimeout) {
  co_await Until([this] { return Time::RealSinceStart() - _lastProgress > MaxLoadingTime; });
  co_await NextFrame();  // what came during a long frame counts
  if (Time::RealSinceStart() - _lastProgress > MaxLoadingTime) p_onTimeout();
}

}  // namespace orlax
