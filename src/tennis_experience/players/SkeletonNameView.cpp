/*
 * Keeps a name and flag on the ground below the object's parent. It is active only when it has
 * been enabled and also has a player, in whichever order the two come. From OnStart to OnDestroy
 * it listens to the camera angle, which moves the sign, and to the clear mode, which fades it.
 */
#include "tennis_experience/players/SkeletonNameView.h"

#include "app_shell/views/ClearModeManager.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Rectangle.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {
constexpr float s_seconds = 0.3f;
}

void SkeletonNameView::SetPlayer(const match::Lineup& p_player) {
  _hasPlayer = true;
  Write(*Name, p_player.lastName);
  ImageLoaderHelper::CreateFlagImage(*Flag, p_player.id);
  // Applies the stored wish again, so that an Enable from before the player was known takes effect
  // now.
  Show(_isEnabled);
}

void SkeletonNameView::Show(bool p_isEnabled) {
  _isEnabled = p_isEnabled;
  Object().SetActive(_isEnabled && _hasPlayer);
}

void SkeletonNameView::OnStart() {
  MultiAnglesController::CameraAngleChangedEvent().Add(*this, &SkeletonNameView::OnCameraAngleChanged);
  if (const auto clear = ClearModeManager::Instance()) {
    clear->ClearModeTrigger.Add(*this, &SkeletonNameView::OnClearModeChanged);
    // The present state is taken over without a fade; later changes go through the tween.
    CanvasGroup->SetAlpha(clear->GetClearModeState() ? 0 : 1);
  }
}

void SkeletonNameView::OnLateStep() {
  Vector3 feet = Object().Parent()->Position();
  // Only the height is replaced: a parent at (3, 1.2, 5) puts the name at (3, 0, 5), so it doesn't
  // rise with the player.
  feet.y = 0;
  Object().SetPosition(feet);
}

void SkeletonNameView::OnDestroy() {
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &SkeletonNameView::OnCameraAngleChanged);
  if (const auto clear = ClearModeManager::Instance()) {
    clear->ClearModeTrigger.Remove(*this, &SkeletonNameView::OnClearModeChanged);
  }
}

void SkeletonNameView::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  const bool isBehindPlayer = p_angle.Name == "POV2" || p_angle.Name == "POV4";
  const Vector2 place{BgRt->AnchoredPosition().x, isBehindPlayer ? -15.0f : -7.5f};
  // The running move has to end first, or two tweens would write the same position when angles
  // change within 0.3 seconds.
  _moveTween.Kill();
  _moveTween = Tween::To(*BgRt, Animated::AnchoredPosition, place, s_seconds);
}

void SkeletonNameView::OnClearModeChanged(bool p_hide) {
  _fadeTween.Kill();
  _fadeTween = Tween::To(*CanvasGroup, Animated::Alpha, p_hide ? 0.0f : 1.0f, s_seconds);
}

}  // namespace orlax
