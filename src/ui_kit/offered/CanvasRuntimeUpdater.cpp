/*
 * Adjusts the scaler, the margins and the bottom background of a canvas when the resolution
 * checker reports a state, and runs the notices for a window that is too small or a phone held
 * upright. The updater hides the first notice once the state is a usable one; showing it is left
 * to others.
 */
#include "ui_kit/offered/CanvasRuntimeUpdater.h"

#include "engine/animation/Tween.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Layout.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void CanvasRuntimeUpdater::OnStart() {
  // Measured before the first change, as each later height is this one plus the margin: 100
  // becomes 144 at a margin of 44 and then 112 at 12, not 156.
  if (_BottomBackgroundRect) _initialBottomBackgroundHeight = _BottomBackgroundRect->Height();
  const auto checker = ResolutionChecker::Instance();
  if (checker) checker->OnResolutionChanged.Add(*this, &CanvasRuntimeUpdater::ChangeCanvasBehaviour);
  ChangeCanvasBehaviour(checker ? checker->CurrentState() : ScreenState::None);
}

void CanvasRuntimeUpdater::ChangeCanvasBehaviour(ScreenState p_state) {
  // Without a usable state the canvas keeps its last scale and margins; only the layout is brought
  // up to date.
  if (p_state != ScreenState::None && p_state != ScreenState::TooSmall) {
    if (const auto tooSmall = TooSmallCanvasController::Instance()) tooSmall->Hide();
    const bool isSmall = p_state == ScreenState::Small;
    _RootCanvasScaler->SetReferenceResolution(isSmall ? Vector2(812, 375) : Vector2(1920, 1080));
    _RootCanvasScaler->SetKeepsPhysicalSize(!isSmall);
    const float margin = isSmall ? 0 : p_state == ScreenState::Medium ? 12 : 44;
    const float applied = _ApplyMargins ? margin : 0;
    _CanvasRect->Fill(applied, applied, applied, applied);
    if (_BottomBackgroundRect) _BottomBackgroundRect->SetSize(Axis::Vertical, _initialBottomBackgroundHeight + margin);
  }
  Layout::UpdateAll();
}

void TooSmallCanvasController::OnStart() {
  Hide();
  LoadTranslations();
}

void TooSmallCanvasController::LoadTranslations() {
  const std::pair<const Ref<Label>&, const char*> texts[] = {{_Title, "Too_Small_Canvas_Title"},
                                                             {_Desc, "Too_Small_Canvas_Desc"},
                                                             {_RotateScreenTitle, "Rotate_Screen_Title"},
                                                             {_RotateScreenDesc, "Rotate_Screen_Desc"}};
  for (const auto& [label, key] : texts) {
    if (label) Write(*label, Translate(key));
  }
  // Comes after all the texts, since their lengths differ between languages.
  RefreshLayout(*_Root);
}

void TooSmallCanvasController::UpdateCanvases(bool p_isLandscape) {
  if (!_RotateScreen) return;
  // Touches are blocked or let through at once, while the alpha still moves to its new value.
  _RotateScreen->SetBlocksTouches(!p_isLandscape);
  Tween::To(*_RotateScreen, Animated::Alpha, p_isLandscape ? 0.0f : 1.0f, 0.1f);
  if (!p_isLandscape && _RotateScreenAnimator) _RotateScreenAnimator->Play("A_Gif_Rotate_Phone", false, {}, true);
}

}  // namespace orlax
