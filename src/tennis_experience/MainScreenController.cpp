/*
 * Shows and hides the main view, its buttons and the host's exit by fading their canvas groups,
 * and runs the button that opens the 3D statistics. Init subscribes to the button and, where there
 * is a breaks controller, to its events. A break turns the attention ring on, and a click on the
 * button while it is on turns it off and remembers that for as long as this controller lives.
 */
#include "tennis_experience/MainScreenController.h"

#include "app_shell/host/ExitAppButton.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/kit/AttentionRing.h"

namespace orlax {

namespace {

void Fade(Tween& p_fade, const Ref<CanvasGroup>& p_group, bool p_show) {
  constexpr float seconds = 0.3f;
  // The fade before has to end first, or two tweens would write the same alpha. Touch is switched
  // at once and not after the 0.3 seconds, so a button that is fading out no longer reacts.
  p_fade.Kill();
  p_group->SetInteractable(p_show);
  p_fade = Tween::To(*p_group, Animated::Alpha, p_show ? 1 : 0, seconds);
}

}  // namespace

void MainScreenController::Init() {
  _Show3DStatsBtn->Object().SetActive(UIManager::Instance()->ThreeDStatsController != nullptr);
  _Show3DStatsBtn->Clicked.Add(*this, &MainScreenController::OnShow3DStatsClicked);
  const auto breaks = BreaksController::Instance();
  if (!breaks) return;
  breaks->BreakStatusChangedEvent.Add(*this, &MainScreenController::BreakAnimationHandle);
  breaks->_BroadcastTimeoutController->OnShowBroacastCardEvent.Add(*this, &MainScreenController::OnShowBroadCastCard);
}

void MainScreenController::Show(const Shown& p_shown) {
  Fade(_viewFade, _MainViewCanvasGroup, p_shown.view);
  Fade(_buttonsFade, _MainButtonsCanvasGroup, p_shown.buttons);
  if (const auto exit = ExitAppButton::Instance()) Fade(_exitFade, exit->GetCanvasGroup(), p_shown.exit);
}

void MainScreenController::OnDestroy() {
  // The exit stays, and the next screens need it.
  const auto exit = ExitAppButton::Instance();
  if (!exit) return;
  // A fade still running would overwrite the alpha set below and could leave the exit invisible.
  _exitFade.Kill();
  exit->GetCanvasGroup()->SetAlpha(1);
  exit->GetCanvasGroup()->SetInteractable(true);
}

void MainScreenController::EnableThreeDStatButton(bool p_enable) {
  _Show3DStatsBtnCanvasGroup->SetAlpha(p_enable ? 1 : 0.25f);
  _Show3DStatsBtnCanvasGroup->SetInteractable(p_enable);
}

void MainScreenController::BreakAnimationHandle(BreakStatus p_status) {
  _3DStatsBtnAnimator->SetOn(p_status != BreakStatus::None && !_3dStatsClickedDuringAnim);
}

void MainScreenController::OnShowBroadCastCard(bool p_show) {
  if (_TrackingErrorRoot) _TrackingErrorRoot->SetActive(!p_show);
}

void MainScreenController::OnShow3DStatsClicked() {
  UIManager::Instance()->OnShow3DStatsClicked();
  // Only a click while the ring calls counts as its answer. One made outside a break leaves the
  // flag unset, so the next break still calls for attention.
  if (!_3DStatsBtnAnimator->IsOn()) return;
  _3dStatsClickedDuringAnim = true;
  _3DStatsBtnAnimator->SetOn(false);
}

}  // namespace orlax
