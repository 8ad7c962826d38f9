#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "engine/scene/Template.h"

namespace orlax {

class AnimatorHelper;
class CanvasGroup;
class Label;
class Picture;
class TrackingPlayersController;
struct TrackingFrame;
namespace match {
struct TwoTeamsMatchInfosModel;
}

/// Covers the pitch between two highlights: with the crests of both teams or a sponsor, and, when a person has to
/// choose the next one, with words that say so.
class HighlightAnimationController final : public Component {
 public:
  static constexpr const char* IDLE_WAIT_SCREEN = "Idle";
  static constexpr const char* SHOW_WAIT_SCREEN = "ShowWaitScreen";
  static constexpr const char* HIDE_WAIT_SCREEN = "HideWaitScreen";
  static constexpr const char* SELECT_NEXT_HIGHLIGHT_TRANSLATION = "Highlights_SelectNextHighlight";

  // Set by the template; what belongs to the sponsor may be missing
  Ref<SceneObject> _TeamLogosRoot;
  Ref<Picture> _HomeLogo, _AwayLogo;
  Ref<Label> _NextHighlightText;
  Ref<CanvasGroup> _NextHighlightCanvasGroup;
  Ref<AnimatorHelper> _AnimatorHelper;
  Ref<SceneObject> _SponsorRoot;
  Ref<CanvasGroup> _NextHighlightCanvasGroupSponsor;
  Ref<AnimatorHelper> _AnimatorHelperSponsor;

  void Init();
  /// Before `Init`.
  void SetSponsorLogo(bool p_displaySponsor);
  void ShowWaitScreen();
  void HideWaitScreen();
  void ToIdleWaitScreen();
  void ShowSelectNextHighlightText() { FadeText(1); }
  void HideSelectNextHighlightText() { FadeText(0); }

  void OnDestroy() override;

 private:
  void FadeText(float p_alpha);

  bool _isSponsorAnimation = false;
};

/// Shows that screen while a highlight is played and no frames come.
class HighlightsAnimations final : public Component {
 public:
  static constexpr float TIME_BEFORE_STARTING_ANIM = 0.5f;  // seconds without a frame
  static constexpr float MIN_ANIM_TIME = 1;                 // real seconds on the screen

  Template<HighlightAnimationController> _HighlightAnimationControllerTemplate;  // set by the template

  /// The tracked players whose frames count, and what the screen is made below.
  void Init(const std::string& p_trackingInstanceId, SceneObject& p_visualisationRoot);
  void Activate();
  void Deactivate();
  /// Until a person has chosen the next highlight.
  void ShowSelectNextHighlightAnim();
  void HideSelectNextHighlightAnim();

  void OnStep() override;

 private:
  void OnTrackingFrameReceived(const TrackingFrame& p_frame);
  void OnTrackingPlayPause(bool p_isPlaying) { _isPaused = !p_isPlaying; }
  void OnMatchInfoChanged(const match::TwoTeamsMatchInfosModel& p_infos);
  bool IsPlaying() const { return _activated && !_isPaused && !_isNonLivePeriod; }
  Task<> Anim();

  Ref<HighlightAnimationController> _animationsController;
  Ref<TrackingPlayersController> _trackingPlayersController;
  Task<> _animRoutine;
  float _timeSinceLastFrameReceived = 0;
  bool _activated = true;
  bool _waitingForFrame = false;
  bool _firstFrameReceived = false;
  bool _isPaused = false;
  bool _isNonLivePeriod = false;
  bool _asksForNext = false;
};

}  // namespace orlax
