#include "tennis_experience/TrackingErrorController.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/RoutineManager.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/SynchroController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {
constexpr const char* s_id = "3D";
constexpr double s_patience = 10;  // seconds
}  // namespace

void TrackingErrorController::Init() {
  if (!RemoteConfig::Current().Modules.activateTrackingErrorPopup) return;
  const auto tracking = TrackingApiManager::Instance();
  const Callback<const TrackingFramePtr&> frame(*this, [this](const TrackingFramePtr&) { OnFrame(); });
  tracking->Register(s_id, TrackingEventType::PacketReceived, frame);
  tracking->Register(s_id, TrackingEventType::Jumped, Callback<>(*this, &TrackingErrorController::OnFrame));
  _lastFrame = Time::Now() + s_patience;              // the stream has just begun
  RoutineManager::Instance()->StartRoutine(Watch());  // also while the screen is hidden
}

Routine TrackingErrorController::Watch() {
  for (;;) {
    if (!AreFramesExpected()) {
      _lastFrame = Time::Now();
      Show(false);
    } else if (Time::Now() - _lastFrame >= s_patience && !_errorTrackingShowed) {
      OnErrorTracking.Raise(true);
      Show(true);
    }
    co_await Seconds(0.5);
  }
}

bool TrackingErrorController::AreFramesExpected() const {
  const auto synchro = Builder<SynchroController>::GetInstance(s_id);
  return _isFeatureActivated && synchro && !synchro->IsMainTimestampPaused() &&
         UIManager::Instance()->CurrentUIMode() == UIMode::Main &&
         KrondoTrackingController::Instance()->CanPlayLiveTracking();
}

void TrackingErrorController::OnFrame() {
  _lastFrame = std::max(_lastFrame, Time::Now());
  if (!_errorTrackingShowed) return;
  OnErrorTracking.Raise(false);
  Show(false);
}

void TrackingErrorController::Show(bool p_show) {
  constexpr float seconds = 0.3f;
  if (std::exchange(_errorTrackingShowed, p_show) == p_show) return;
  _fade.Kill();
  _CanvasGroupRoot->Object().SetActive(true);
  _fade = Tween::To(*_CanvasGroupRoot, Animated::Alpha, p_show ? 1 : 0, seconds);
  _fade.With(Ease::InOutCubic).OnDone(*this, [this, p_show] { _CanvasGroupRoot->Object().SetActive(p_show); });
}

}  // namespace orlax
