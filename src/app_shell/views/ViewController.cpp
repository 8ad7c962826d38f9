/*
 * Keeps a panel of the screen within the safe area and fades it by its canvas group. `Initialize`
 * fits it once and then at each change of the screen, until `DestroyView` stops listening; the
 * same pass resizes the artwork's edge panels. Whatever sets the alpha first kills the fade under
 * way, or the two would work against each other.
 */
#include "app_shell/views/ViewController.h"

#include "engine/animation/Animated.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Rectangle.h"
#include "engine/render/Screen.h"
#include "ui_kit/controls/SafeCorners.h"

namespace orlax {

namespace {
constexpr float s_animationDuration = 0.3f;
constexpr float s_waitingDuration = 0.5f;
}  // namespace

void UIView::SetShiftBackgroundFromSafeArea(Vector2 p_referenceResolution, const SafeCorners& p_safeArea) {
  const auto shift = [&](Background& p_background, Axis p_axis, float p_added) {
    if (!p_background.IsUsed) return;
    Rectangle& panel = *p_background.Panel;
    // Kept from the first pass, or each change of the screen would add to a size that has been
    // added to already.
    if (p_background.DefaultSize == 0) p_background.DefaultSize = Along(panel.Size(), p_axis);
    _pixelsAddedToBackground = p_added;
    panel.SetSize(p_axis, p_background.DefaultSize + p_added);
  };
  // Corners are shares of the screen: a right corner of 0.95 adds 96 at a reference width of 1920.
  shift(Right, Axis::Horizontal, (1 - p_safeArea.max.x) * p_referenceResolution.x);
  shift(Left, Axis::Horizontal, -p_safeArea.min.x * p_referenceResolution.x);
  shift(Bottom, Axis::Vertical, p_safeArea.min.y * p_referenceResolution.y);
}

void ViewController::Initialize(const IViewOptions&) {
  if (SafeArea) {
    Screen::Current().Changed.Add(*this, &ViewController::FollowScreen);
    // The event tells of later changes, so the first fit is made here.
    FollowScreen();
  }
  _isInitialized = true;
}

void ViewController::FollowScreen() {
  OnSafeAreaChanged(SafeCorners::OfScreen());
}

void ViewController::OnSafeAreaChanged(const SafeCorners& p_safeArea) {
  FitToSafeArea(*SafeArea, p_safeArea);
  if (View) View->SetShiftBackgroundFromSafeArea(CanvasScaler->ReferenceResolution(), p_safeArea);
}

void ViewController::DestroyView() {
  if (SafeArea) Screen::Current().Changed.Remove(*this, &ViewController::FollowScreen);
}

void ViewController::Show(bool, Callback<> p_callbackDone) {
  p_callbackDone();
}
void ViewController::Hide(bool, Callback<> p_callbackDone) {
  p_callbackDone();
}

void ViewController::SetCanvasValue(float p_alpha) {
  KillOnGoingFadeAnim();
  CanvasGroup->SetAlpha(p_alpha);
}

void ViewController::DeactivateWithAnims() {
  KillOnGoingFadeAnim();
  _currentFadeAnim = Tween::To(*CanvasGroup, Animated::Alpha, 0, s_animationDuration).With(Ease::OutCubic);
}

void ViewController::ActivateWithAnims() {
  KillOnGoingFadeAnim();
  // Fully visible 0.8 seconds after the call: 0.5 of waiting, then 0.3 of fading.
  _currentFadeAnim =
      Tween::To(*CanvasGroup, Animated::Alpha, 1, s_animationDuration).With(Ease::OutCubic).After(s_waitingDuration);
}

float ViewController::GetCanvasHeight() const {
  return SafeArea->Height();
}

}  // namespace orlax
