#pragma once

#include "engine/maths/Vector.h"

namespace orlax {

class Rectangle;

/// Two corners of the part of the screen that is free of notches, round corners and system bars, as shares of its size:
///
///   FitToSafeArea(*panel, SafeCorners::OfScreen());
///
/// `Kit::ScreenOn` gives each screen such a place by itself.
struct SafeCorners {
  Vector2 min;
  Vector2 max{1, 1};
  bool operator==(const SafeCorners&) const = default;

  static SafeCorners OfScreen();
};

/// Stretches an element over the safe part of its canvas, which may be mirrored.
void FitToSafeArea(Rectangle& p_element, const SafeCorners& p_safeArea);

}  // namespace orlax
