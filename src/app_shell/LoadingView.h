#pragma once

#include <array>
#include <string>
#include <vector>

#include "app_shell/Loading.h"
#include "engine/animation/Tween.h"
#include "engine/loop/Task.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Button;
class CanvasGroup;
class Label;
class SplashScreenTemplate;

/// All that a person sees while the application loads, and what stands in its way when that fails. One view for the
/// whole run; it lies over everything else.
///
///   LoadingView::Instance()->ShowLoading();
class LoadingView : public QuillmarSingleton<LoadingView> {
 public:
  /// How long it takes to cover what lies behind.
  static constexpr float FadeSeconds = 0.1f;

  // Set by the scene. One of these is on at a time.
  Ref<SceneObject> LoadingScreen;   // of the usual one and the logo
  Ref<SceneObject> FailScreen;      // something went wrong; with a way to try again
  Ref<SceneObject> MatchIdScreen;   // there is no such match
  Ref<SceneObject> BlockedScreen;   // the match may not be shown
  Ref<SceneObject> TooEarlyScreen;  // not yet
  Ref<SceneObject> RegionScreen;    // not here

  Ref<CanvasGroup> RootCanvasGroup;
  Ref<Button> RetryButton;
  Ref<Label> ErrorCode;
  std::vector<Ref<Button>> BackButtons;  // all lead to the host application

  // Of the loading screen, in the order in which they appear
  Ref<SceneObject> UsualLoadingScreen;  // behind the logo, for clients without one of their own
  Ref<SceneObject> Logo;                // parent of the splash's own
  Ref<CanvasGroup> LogoGroup, AuraGroup, LoadingGroup, SponsorGroup;
  std::vector<Ref<CanvasGroup>> Dots;

  /// Names the match that the host application wanted, over the match itself, when the remote configuration asks for
  /// that.
  Ref<SceneObject> SuccessPanel;
  Ref<Label> MatchIdText;

  /// Makes the splash's logo and the client's own loading screen; the first time only.
  void Initialize();

  /// The first time with the splash's animation; calls back once that is over.
  virtual void ShowLoading(Callback<> p_callbackAnimDone = {});
  /// Shows what lies behind, as soon as that can be seen.
  void HideLoading();
  /// Whether something goes on that a person waits for.
  virtual bool IsLoading() const { return LoadingScreen->IsActive(); }
  /// Whether any of its screens lies over everything else.
  bool IsCovering() const;
  /// Says what stands in the way. Without a callback there is no way to try again.
  void ShowFailScreen(FailReason p_reason, Callback<> p_callbackRetry = {});
  void ShowRegionScreen();
  /// Of a service that refuses regions where this view's application may not be used, beside the one that the client
  /// configuration names. It is asked once the remote configuration is there; empty when there is none.
  virtual std::string GetURLGeoblocking() const { return {}; }
  /// The match is loaded. Calls back when it may be shown, which is at once unless somebody has to want it.
  virtual void OnLoadingDone(Callback<> p_callbackStart);

  void OnWake() override;

 private:
  std::array<Ref<SceneObject>, 6> Screens() const;
  void MakeSplash();
  void MakeLoadingScreen();
  void Show(const Ref<SceneObject>& p_screen);
  void ShowOnly(const Ref<SceneObject>& p_screen);
  void FadeTo(float p_alpha);
  Task<> Leave();
  void PlayIntro();
  void StopIntro();
  void OnRetryClicked();

  Ref<SplashScreenTemplate> _splash;
  bool _isInit = false;
  bool _isSplashToCome = false;
  Callback<> _retryClickedEvent;
  Task<> _leaving;
  Tween _fade;
  Tween _introSequence;  // while the loading screen is on
  std::vector<Tween> _dotsTweens;
};

}  // namespace orlax
