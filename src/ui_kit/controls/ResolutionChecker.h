#pragma once

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

/// How much room the screen really has.
enum class ScreenState { None, TooSmall, Small, Medium, Big };
ORLAX_ENUM_NAMES(ScreenState, None, TooSmall, Small, Medium, Big)

/// Tells small and large windows apart by their width in centimetres. Nothing is known, and nothing changes, until
/// somebody calls `CheckResolution`: the limits are made for windows on a desk, and phones would be too small.
class ResolutionChecker final : public QuillmarSingleton<ResolutionChecker> {
 public:
  ScreenState CurrentState() const { return _currentState; }
  /// The width is another one, be it in the same state.
  Event<> ResolutionChangedEvent;
  Event<ScreenState> OnResolutionChanged;
  /// Units of a main and of a secondary button. They stay as they are when the screen gets too small for any.
  Event<float, float> ChangeSizeEvent;

  /// From then on it runs by itself whenever the screen changes. Without a density nothing can be said.
  void CheckResolution();

 private:
  ScreenState _currentState = ScreenState::None;
  float _widthCm = 0;
  float _moreForButtons = 0;  // units
};

}  // namespace orlax
