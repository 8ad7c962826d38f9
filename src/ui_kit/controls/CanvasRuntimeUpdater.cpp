/*
 * Lays out a canvas anew when the state of the screen changes, and shows a notice while the window
 * is too small. Both components subscribe on start and then apply the present state themselves, so
 * neither waits for the first change.
 */
#include "ui_kit/controls/CanvasRuntimeUpdater.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Layout.h"

namespace orlax {

void CanvasRuntimeUpdater::OnStart() {
  // Measured once, before any margin is added, so that changes don't pile up: from 100, a margin
  // of 44 gives 144 and a later one of 12 gives 112.
  if (_BottomBackgroundRect) _initialBottomBackgroundHeight = _BottomBackgroundRect->Height();
  const auto checker = ResolutionChecker::Instance();
  if (!checker) return;
  checker->OnResolutionChanged.Add(*this, &CanvasRuntimeUpdater::ChangeCanvasBehaviour);
  ChangeCanvasBehaviour(checker->CurrentState());
}

void CanvasRuntimeUpdater::ChangeCanvasBehaviour(ScreenState p_state) {
  // The canvas keeps its last layout in these states.
  if (p_state == ScreenState::None || p_state == ScreenState::TooSmall) return;
  const bool isSmall = p_state == ScreenState::Small;
  _RootCanvasScaler->SetScaling(isSmall ? CanvasScaling::ScaleWithScreen : CanvasScaling::ConstantPhysicalSize);
  _RootCanvasScaler->SetReferenceResolution(isSmall ? Vector2(812, 375) : Vector2(1920, 1080));
  const float margin = isSmall ? 0 : p_state == ScreenState::Medium ? 12 : 44;
  const float applied = _ApplyMargins ? margin : 0;
  _CanvasRect->Fill(applied, applied, applied, applied);
  if (_BottomBackgroundRect) _BottomBackgroundRect->SetSize(Axis::Vertical, _initialBottomBackgroundHeight + margin);
  Layout::UpdateAll();
}

void TooSmallCanvasController::OnStart() {
  const auto checker = ResolutionChecker::Instance();
  const auto show = [this](ScreenState p_state) { _Root->SetActive(p_state == ScreenState::TooSmall); };
  if (checker) checker->OnResolutionChanged.Add(*this, show);
  show(checker ? checker->CurrentState() : ScreenState::None);
}

}  // namespace orlax
