/*
 * Holds back the start of a match until somebody clicks the button. The callback that comes with
 * the end of loading is kept, the button is animated in, and the click runs the callback. While it
 * is kept, the view no longer counts as loading.
 */
#include "app_shell/OnBoardingScreenLoadingView.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "engine/interface/Button.h"
#include "ui_kit/AnimatorHelper.h"

namespace orlax {

void OnBoardingScreenLoadingView::OnWake() {
  LoadingView::OnWake();
  if (!IsSurplus()) StartExperienceButton->Clicked.Add(*this, &OnBoardingScreenLoadingView::OnStartExperienceClicked);
}

void OnBoardingScreenLoadingView::ShowLoading(Callback<> p_callbackAnimDone) {
  _callbackStartExperience = {};
  AnimatorHelper->GetAnimator()->ResetValues();
  LoadingView::ShowLoading(std::move(p_callbackAnimDone));
}

void OnBoardingScreenLoadingView::OnLoadingDone(Callback<> p_callbackStart) {
  _callbackStartExperience = std::move(p_callbackStart);
  // The base gets an empty callback, because the real one has to wait for the click.
  LoadingView::OnLoadingDone({});
  AnimatorHelper->Play(OnBoardingStartAnimationName);
}

void OnBoardingScreenLoadingView::OnStartExperienceClicked() {
  constexpr float seconds = 0.5f, strength = 0.1f, turns = 5;
  Tween::Run(*this, 0, 1, seconds, [this](float p_share) {
    // Five swings that fade out: at a share of 0.05 the sine is 1 and the fade 0.95, so the scale
    // is 1.095. At 1 the fade is 0 and the button is back at its own size.
    const float swing = std::sin(p_share * turns * 2 * std::numbers::pi_v<float>) * (1 - p_share);
    StartExperienceButton->Object().SetLocalScale(Vector3::One() * (1 + strength * swing));
  });
  // Emptied before it runs, so a second click can't start the match again.
  std::exchange(_callbackStartExperience, {})();
}

}  // namespace orlax
