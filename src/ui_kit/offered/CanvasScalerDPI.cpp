/*
 * Shrinks or enlarges its element once by a factor from the screen's density and size, and moves
 * the anchors to make up for it.
 */
#include "ui_kit/offered/CanvasScalerDPI.h"

#include "engine/interface/Rectangle.h"
#include "engine/render/Screen.h"

namespace orlax {

void CanvasScalerDPI::OnStart() {
  const Screen& screen = Screen::Current();
  const float density = screen.Density() > 0 ? screen.Density() : _FallbackDPI;
  const float factor = density / _BaseDPI *
                       LerpUnclamped(_BaseHeight / static_cast<float>(screen.Height()),
                                     _BaseWidth / static_cast<float>(screen.Width()), _MatchWidthOrHeight);
  Object().SetLocalScale(Vector3::One() / factor);
  // A factor of 2 gives a scale of 0.5 and anchors from -0.5 to 1.5, so twice the parent's size is
  // shown at half.
  const float beyond = (factor - 1) / 2;
  Rectangle& element = *GetComponent<Rectangle>();
  element.SetAnchors(Vector2{-beyond, -beyond}, Vector2{1 + beyond, 1 + beyond});
  element.SetSizeDelta({});
}

}  // namespace orlax
