#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Button;
class CanvasGroup;
class Label;
class SplashScreenTemplate;
struct SplashScreenTemplatesAsset;

/// Other loading screens than the view's own, by mode.
struct LoadingScreenTemplatesAsset {
  struct LoadingScreenInfos {
    std::string Mode;
    orlax::Template<Component> Template;
  };
  std::vector<LoadingScreenInfos> LoadingScreensInfoList;
};

/// All that a person sees while the application loads, and what stands in its way when that fails. One view for the
/// whole run; it lies over everything else.
///
///   LoadingView::Instance()->ShowLoading();
class LoadingView : public QuillmarSingleton<LoadingView> {
 public:
  // Set by the scene
  Ref<CanvasGroup> RootCanvasGroup;
  Ref<SceneObject> LoadingScreen;
  Ref<SceneObject> LoadingScreenRoot;  // parent of another loading screen
  Ref<SceneObject> SplashScreenRoot;   // parent of the splash's logo
  Ref<SceneObject> FailScreen;
  Ref<Label> ErrorCode;
  Ref<Button> RetryButton;
  // These may be missing
  Ref<SceneObject> BlockedScreen;
  Ref<SceneObject> TooEarlyScreen;
  Ref<SceneObject> GeoblockingScreen;

  virtual void Initialize() {}
  /// Where to ask whether this region is served; empty when the view doesn't want to know.
  virtual std::string GetURLGeoblocking() const { return {}; }

  /// The first time with the splash's animation; calls back once that is over.
  virtual void ShowLoading(Callback<> p_callbackAnimDone = {});
  virtual void HideLoading(Callback<> p_callbackDone = {});
  /// Says what went wrong, with the present error code. Without a callback there is no way to try again.
  virtual void ShowFailScreen(Callback<> p_callbackRetry = {});
  virtual void ShowBlockedScreen();
  virtual void ShowTooEarlyScreen();
  /// What has been loaded may be shown.
  virtual void OnLoadingDone(Callback<> p_callbackStart = {});
  /// Shows again what a blocked or too early match has hidden.
  virtual void UnBlockScreen();

  bool IsGeoblocked() const;
  void ShowHideGeoblockingScreen(bool p_show);

  void OnWake() override;
  void OnDestroy() override;

 protected:
  /// Only the first call counts.
  void InitLoadingView(bool p_showSplashScreen, const std::string& p_splashScreenMode,
                       const std::shared_ptr<const SplashScreenTemplatesAsset>& p_splashScreenTemplates,
                       const std::string& p_loadingScreenMode = {},
                       const std::shared_ptr<const LoadingScreenTemplatesAsset>& p_loadingScreenTemplates = nullptr);
  virtual void OnRetryClicked();

 private:
  void FadeTo(float p_alpha);
  void ShowInstead(const Ref<SceneObject>& p_screen);

  Ref<SplashScreenTemplate> _currentTemplate;
  Ref<SceneObject> _currentLoadingScreen;
  bool _showSplashScreen = false;  // still to come
  bool _isInit = false;
  Callback<> _retryClickedEvent;
  Tween _fade;
};

}  // namespace orlax
