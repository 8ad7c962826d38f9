/*
 * Turns the screen's width from pixels into centimetres, sorts it into a state, and raises events
 * for a new width and for a new state, the latter with the button sizes.
 */
#include "ui_kit/controls/ResolutionChecker.h"

#include "engine/render/Screen.h"

namespace orlax {

namespace {

/// A width on a limit between larger states keeps the one that there is.
ScreenState StateOf(float p_centimetres, ScreenState p_present) {
  constexpr float small = 14.5f, medium = 27.1f, big = 42.5f;
  if (p_centimetres <= small) return ScreenState::TooSmall;
  if (p_centimetres < medium) return ScreenState::Small;
  if (p_centimetres > big) return ScreenState::Big;
  return p_centimetres > medium && p_centimetres < big ? ScreenState::Medium : p_present;
}

}  // namespace

void ResolutionChecker::CheckResolution() {
  Screen& screen = Screen::Current();
  const Callback<> again(*this, &ResolutionChecker::CheckResolution);
  // Removing first keeps a single registration however often this is called.
  screen.Changed.Remove(again);
  screen.Changed.Add(again);
  if (screen.Density() <= 0) return;
  // 1920 pixels at a density of 96 give 50.8 cm, which is `Big`.
  const float width = static_cast<float>(screen.Width()) * 2.54f / screen.Density();
  if (width != std::exchange(_widthCm, width)) ResolutionChangedEvent.Raise();
  const ScreenState state = StateOf(width, _currentState);
  if (state == std::exchange(_currentState, state)) return;
  OnResolutionChanged.Raise(state);
  // `TooSmall` keeps the last addition: after `Big` the sizes stay 48 and 40.
  if (state != ScreenState::TooSmall) _moreForButtons = state == ScreenState::Small ? 0 : 4;
  ChangeSizeEvent.Raise(44 + _moreForButtons, 36 + _moreForButtons);
}

}  // namespace orlax
