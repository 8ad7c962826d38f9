/*
 * Measures how long the players have been missing and shows a sign or a message accordingly.
 * Frames and jumps of the session being watched reset `_lastFrame` and clear both at once, while a
 * routine compares that time with the clock five times a second. Sign and message exclude each
 * other, and each changes only when its flag does, so both can be asked for repeatedly without
 * restarting a fade.
 */
#include "tennis_experience/TrackingErrorController.h"

#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "foundation/RoutineManager.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/ReplayPointInfosRetriever.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

constexpr double s_moment = 0.6;   // seconds until the sign
constexpr double s_patience = 10;  // until the message
constexpr float s_fadeSeconds = 0.3f;

SynchroMode Mode() {
  return KrondoSynchroController::Instance()->CurrentSynchroMode();
}

}  // namespace

void TrackingErrorController::Init() {
  const auto tracking = TrackingApiManager::Instance();
  const auto follow = [&](const char* p_session, SynchroMode p_mode) {
    const auto come = [this, p_mode] {
      if (Mode() == p_mode) OnFrame();  // the match goes on unseen during a replay
    };
    const Callback<const TrackingFramePtr&> frame(*this, [come](const TrackingFramePtr&) { come(); });
    tracking->Register(p_session, TrackingEventType::PacketReceived, frame);
    // A jump counts like a frame, so the wait starts afresh after it.
    tracking->Register(p_session, TrackingEventType::Jumped, Callback<>(*this, come));
  };
  follow(Instances::Match, SynchroMode::Live);
  follow(Instances::Rally, SynchroMode::ReplayPoint);
  _lastFrame = Time::Now();
  // No message appears in the first 20 seconds, though the sign may.
  _firstComplaint = Time::Now() + 2 * s_patience;     // the stream has just begun
  RoutineManager::Instance()->StartRoutine(Watch());  // also while the screen is hidden
}

Routine TrackingErrorController::Watch() {
  for (;;) {
    const double now = Time::Now();
    // While no players are expected the clock is held at now, so the gap counts from the moment
    // they are due.
    if (!KrondoTrackingController::Instance()->ArePlayersExpected()) _lastFrame = now;
    const double missing = now - _lastFrame;
    const bool hasMessage = _isFeatureActivated && RemoteConfig::Current().Modules.activateTrackingErrorPopup;
    const bool isLost = hasMessage && Mode() == SynchroMode::Live && missing >= s_patience && now >= _firstComplaint;
    ShowMessage(isLost);
    // After 0.6 seconds the sign shows. At 10 seconds in live mode the message replaces it; in a
    // replay, or with the message switched off, the sign simply stays.
    ShowSign(missing >= s_moment && !isLost);
    co_await Seconds(0.2);
  }
}

void TrackingErrorController::OnFrame() {
  _lastFrame = Time::Now();
  ShowMessage(false);
  ShowSign(false);
}

void TrackingErrorController::ShowMessage(bool p_show) {
  if (std::exchange(_errorTrackingShowed, p_show) == p_show) return;
  OnErrorTracking.Raise(p_show);
  // The old fade goes first, or its end could deactivate the message that has just been asked for
  // again.
  _fade.Kill();
  _CanvasGroupRoot->Object().SetActive(true);
  _fade = Tween::To(*_CanvasGroupRoot, Animated::Alpha, p_show ? 1 : 0, s_fadeSeconds);
  _fade.With(Ease::InOutCubic).OnDone(*this, [this, p_show] { _CanvasGroupRoot->Object().SetActive(p_show); });
}

void TrackingErrorController::ShowSign(bool p_show) {
  if (!_LoadingSign || std::exchange(_isSignShown, p_show) == p_show) return;
  SceneObject& sign = _LoadingSign->Object();
  sign.SetActive(true);
  _signFade.Kill();
  _signFade = Tween::To(*_LoadingSign, Animated::Alpha, p_show ? 1 : 0, s_fadeSeconds);
  if (p_show) {
    // A sign that returns while fading out is still turning, so that turn ends before a new one
    // starts.
    _signTurn.Kill();
    const auto turn = [&sign](float p_degrees) {
      sign.SetLocalRotation(Quaternion::AngleAxis(p_degrees, Vector3::Forward()));
    };
    _signTurn = Tween::Run(sign, 0, -360, 1.2f, turn).With(Ease::Linear).Loop();
  } else {
    // The sign keeps turning while it fades and stops only once it is gone.
    _signFade.OnDone(*this, [this, &sign] {
      _signTurn.Kill();
      sign.SetActive(false);
    });
  }
}

}  // namespace orlax
