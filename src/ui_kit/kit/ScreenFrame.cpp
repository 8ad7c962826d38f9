/*
 * Sets the scale, mirroring and safe area of the canvas on its object, again whenever the screen
 * or the language changes. Both events end in Fit, which leaves a margin of 12 units on each side
 * of the safe area. The static functions read only the current screen, so they work without an
 * instance.
 */
#include "ui_kit/kit/ScreenFrame.h"

#include <algorithm>

#include "engine/interface/Canvas.h"
#include "engine/render/Screen.h"
#include "ui_kit/controls/SafeCorners.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

void ScreenFrame::OnWake() {
  Screen::Current().Changed.Add(*this, &ScreenFrame::Fit);
  MivoLocalization::OnLocalizationChanged().Add(*this, &ScreenFrame::FollowLanguage);
  FollowLanguage();
}

void ScreenFrame::FollowLanguage() {
  Object().FindComponent<Canvas>()->SetMirrored(MivoLocalization::CurrentLanguageIsRTL());
  Fit();
}

bool ScreenFrame::IsTelevision() {
  const Screen& screen = Screen::Current();
  return screen.Density() > 0 && static_cast<float>(screen.Width()) >= screen.Density() * InchesOfTelevision;
}

// The smaller quotient keeps at least 680 by 375 units on the screen. With 1920 by 1080 pixels and
// density 160 that is 2.82, which the largest unit then caps at about 2.51. A density of 0 skips
// the cap, which would be 0 too.
float ScreenFrame::PixelsOfAUnit() {
  const Screen& screen = Screen::Current();
  const auto width = static_cast<float>(screen.Width());
  const auto height = static_cast<float>(screen.Height());
  const float fitting = std::min(std::max(width, height) / Least.x, std::min(width, height) / Least.y);
  if (screen.Density() <= 0) return fitting;
  return std::min(fitting, IsTelevision() ? fitting * ShareOnTelevision : screen.Density() * InchesOfLargestUnit);
}

Vector2 ScreenFrame::Room() {
  const Rect area = Screen::Current().SafeArea();
  return area.Size() / PixelsOfAUnit() - Vector2{2, 2} * Margin;
}

void ScreenFrame::Fit() {
  Object().FindComponent<Canvas>()->SetScaleFactor(PixelsOfAUnit());
  FitToSafeArea(*_safeArea, SafeCorners::OfScreen());
  _safeArea->SetSizeDelta(Vector2{-2, -2} * Margin);
}

}  // namespace orlax
