#include "ui_kit/controls/ResolutionChecker.h"

#include "engine/render/Screen.h"

namespace orlax {

namespace {

ScreenState StateOf(float p_centimetres) {
  if (p_centimetres <= 14.5f) return ScreenState::TooSmall;
  if (p_centimetres <= 27.1f) return ScreenState::Small;
  return p_centimetres <= 42.5f ? ScreenState::Medium : ScreenState::Big;
}

}  // namespace

void ResolutionChecker::CheckResolution() {
  Screen& screen = Screen::Current();
  const Callback<> again(*this, &ResolutionChecker::CheckResolution);
  screen.Changed.Remove(again);
  screen.Changed.Add(again);
  if (screen.Density() <= 0) return;
  const ScreenState state = StateOf(static_cast<float>(screen.Width()) / screen.Density() * 2.54f);
  if (state == std::exchange(_currentState, state)) return;
  OnResolutionChanged.Raise(state);
  if (state == ScreenState::TooSmall) return;
  const float more = state == ScreenState::Small ? 0 : 4;
  ChangeSizeEvent.Raise(44 + more, 36 + more);
}

}  // namespace orlax
