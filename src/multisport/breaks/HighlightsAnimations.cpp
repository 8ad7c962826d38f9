/*
 * Covers gaps in the tracking data with a wait screen. OnStep adds up the time since the last
 * tracking frame and, past half a second during play, starts Anim, which shows the screen and
 * takes it away once a frame has come or play has stopped. The question for the next highlight
 * uses the same screen, so _asksForNext and the state of _animRoutine settle between them who
 * hides it. Init has to find the tracked players, else nothing is subscribed and no screen is
 * made.
 */
#include "multisport/breaks/HighlightsAnimations.h"

#include <algorithm>

#include "app_shell/analytics/Analytics.h"
#include "engine/animation/Animated.h"
#include "engine/core/Log.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// --- The screen

namespace {
constexpr const char* s_timedLoading = "Timed_Pitch_Loading";
}

void HighlightAnimationController::Init() {
  if (_isSponsorAnimation) return;
  Write(*_NextHighlightText, Translate(SELECT_NEXT_HIGHLIGHT_TRANSLATION));
  ImageLoaderHelper::CreateClubImage(*_HomeLogo, true);
  ImageLoaderHelper::CreateClubImage(*_AwayLogo, false);
  Analytics::StartTimedEventState(s_timedLoading);
}

void HighlightAnimationController::OnDestroy() {
  Analytics::StopTimedEventState(s_timedLoading);
}

void HighlightAnimationController::SetSponsorLogo(bool p_displaySponsor) {
  // With one of the sponsor's parts missing nothing changes, so Init still fills in the crests.
  if (!_SponsorRoot || !_NextHighlightCanvasGroupSponsor || !_AnimatorHelperSponsor) return;
  _isSponsorAnimation = p_displaySponsor;
  if (!p_displaySponsor) return;
  _TeamLogosRoot->SetActive(false);
  _SponsorRoot->SetActive(true);
  // FadeText and the wait screen methods go through these two members, so swapping them turns
  // those methods to the sponsor's set without a check in each.
  _NextHighlightCanvasGroup = _NextHighlightCanvasGroupSponsor;
  _AnimatorHelper = _AnimatorHelperSponsor;
}

void HighlightAnimationController::ShowWaitScreen() {
  _AnimatorHelper->Play(SHOW_WAIT_SCREEN);
  Analytics::SetTimedEventState(s_timedLoading, true);
  Analytics::LogEvent("Market_Pitch_Loading");
}

void HighlightAnimationController::HideWaitScreen() {
  _AnimatorHelper->Play(HIDE_WAIT_SCREEN);
  Analytics::SetTimedEventState(s_timedLoading, false);
}

void HighlightAnimationController::ToIdleWaitScreen() {
  _AnimatorHelper->Play(IDLE_WAIT_SCREEN);
}

void HighlightAnimationController::FadeText(float p_alpha) {
  // A fade still under way would go on pulling the alpha to its old target, as when hiding follows
  // showing at once.
  Tween::KillAllOf(*_NextHighlightCanvasGroup);
  Tween::To(*_NextHighlightCanvasGroup, Animated::Alpha, p_alpha, 0.2f);
}

// --- When it is shown

void HighlightsAnimations::Init(const std::string& p_trackingInstanceId, SceneObject& p_visualisationRoot) {
  _trackingPlayersController = Builder<TrackingPlayersController>::GetInstance(p_trackingInstanceId);
  if (!_trackingPlayersController) {
    Log::Error("ORLAX_LOGS [HighlightsAnimations] TrackingPlayersController is null");
    // _firstFrameReceived stays false from here on, so OnStep doesn't reach for the screen that
    // wasn't made.
    return;
  }
  _trackingPlayersController->TrackingFrameReceivedEvent.Add(*this, &HighlightsAnimations::OnTrackingFrameReceived);
  _trackingPlayersController->TrackingPlayPauseEvent.Add(*this, &HighlightsAnimations::OnTrackingPlayPause);
  auto& match = TwoTeamsMatchInfosController::Current();
  match.OnMatchInfoChanged.Add(*this, &HighlightsAnimations::OnMatchInfoChanged);
  if (match.MatchInfos()) OnMatchInfoChanged(*match.MatchInfos());  // it may have been opened in a break
  _animationsController = _HighlightAnimationControllerTemplate(p_visualisationRoot);
  _animationsController->Init();
}

void HighlightsAnimations::OnTrackingFrameReceived(const TrackingFrame&) {
  _timeSinceLastFrameReceived = 0;
  _waitingForFrame = false;
  _firstFrameReceived = true;
}

void HighlightsAnimations::OnMatchInfoChanged(const match::TwoTeamsMatchInfosModel& p_infos) {
  _isNonLivePeriod = static_cast<float>(p_infos.period.id) > match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD ||
                     !TwoTeamsMatchInfosController::Current().ExceptionalStatus.Value().empty();
}

void HighlightsAnimations::OnStep() {
  // Counts on through pauses too, so after a long one the screen can show at once unless a frame
  // has come.
  _timeSinceLastFrameReceived += Time::Delta();
  if (_timeSinceLastFrameReceived <= TIME_BEFORE_STARTING_ANIM || !IsPlaying() || _waitingForFrame ||
      !_firstFrameReceived) {
    return;
  }
  // The last run may still be sitting out its minimum time after a late frame; left alone it would
  // hide the screen of the new gap.
  _animRoutine.Cancel();
  _animRoutine = Anim();
}

Task<> HighlightsAnimations::Anim() {
  _waitingForFrame = true;
  _animationsController->ShowWaitScreen();
  const double start = Time::RealSinceStart();
  while (_waitingForFrame && IsPlaying()) co_await EndOfFrame();
  // Shown at 10.0 with a frame at 10.3, it stays 0.7 seconds more; with a frame at 12.5, max turns
  // -1.5 into no wait.
  co_await RealSeconds(std::max(0.0, MIN_ANIM_TIME - (Time::RealSinceStart() - start)));
  if (!_asksForNext) _animationsController->HideWaitScreen();
  _waitingForFrame = false;  // the next gap, or the rest of this one after a pause, shows it again
}

void HighlightsAnimations::Activate() {
  _activated = true;
  _timeSinceLastFrameReceived = 0;  // nobody was waiting for frames meanwhile
}

void HighlightsAnimations::Deactivate() {
  _activated = false;
  if (_animationsController) _animationsController->ToIdleWaitScreen();
}

void HighlightsAnimations::ShowSelectNextHighlightAnim() {
  _asksForNext = true;
  _animationsController->ShowWaitScreen();
  _animationsController->ShowSelectNextHighlightText();
}

void HighlightsAnimations::HideSelectNextHighlightAnim() {
  // Cleared before the routine is looked at: a running Anim reads it at its end and then does the
  // hiding itself.
  _asksForNext = false;
  _animationsController->HideSelectNextHighlightText();
  if (!_animRoutine.IsRunning()) _animationsController->HideWaitScreen();  // else its frames haven't come yet
}

}  // namespace orlax
