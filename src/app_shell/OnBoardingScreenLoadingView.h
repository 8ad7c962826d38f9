#pragma once

#include <string>

#include "app_shell/LoadingView.h"

namespace orlax {

class AnimatorHelper;

/// Tells what the match offers while it loads, and opens it when somebody wants to start.
class OnBoardingScreenLoadingView final : public LoadingView {
 public:
  // Set by the template
  Ref<Button> StartExperienceButton;
  Ref<orlax::AnimatorHelper> AnimatorHelper;
  std::string OnBoardingStartAnimationName;  // shows the button

  void ShowLoading(Callback<> p_callbackAnimDone = {}) override;
  bool IsLoading() const override { return LoadingView::IsLoading() && !_callbackStartExperience; }
  void OnLoadingDone(Callback<> p_callbackStart) override;

  void OnWake() override;

 private:
  void OnStartExperienceClicked();

  Callback<> _callbackStartExperience;
};

}  // namespace orlax
