/*
 * Turns the safe area from pixels into shares of the screen and sets such shares as an element's
 * anchors, with left and right swapped on a mirrored canvas.
 */
#include "ui_kit/controls/SafeCorners.h"

#include "engine/interface/Canvas.h"
#include "engine/render/Screen.h"

namespace orlax {

SafeCorners SafeCorners::OfScreen() {
  const Screen& screen = Screen::Current();
  const Rect area = screen.SafeArea();
  const auto share = [&](Vector2 p_pixels) {
    return Vector2(p_pixels.x / static_cast<float>(screen.Width()), p_pixels.y / static_cast<float>(screen.Height()));
  };
  // On a screen 2400 wide, an area from pixel 120 to 2400 gives 0.05 to 1.
  return {share(area.Min()), share(area.Max())};
}

void FitToSafeArea(Rectangle& p_element, const SafeCorners& p_safeArea) {
  const auto& [min, max] = p_safeArea;
  if (Canvas::IsMirroredAt(p_element.Object())) {
    p_element.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
  } else {
    p_element.SetAnchors(min, max);
  }
}

}  // namespace orlax
