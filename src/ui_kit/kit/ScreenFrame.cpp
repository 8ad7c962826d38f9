#include "ui_kit/kit/ScreenFrame.h"

#include <algorithm>

#include "engine/interface/Canvas.h"
#include "engine/render/Screen.h"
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

float ScreenFrame::PixelsOfAUnit() {
  const Screen& screen = Screen::Current();
  const auto width = static_cast<float>(screen.Width());
  const auto height = static_cast<float>(screen.Height());
  const float fitting = std::min(std::max(width, height) / Least.x, std::min(width, height) / Least.y);
  return screen.Density() > 0 ? std::min(fitting, screen.Density() * InchesOfLargestUnit) : fitting;
}

void ScreenFrame::Fit() {
  const Screen& screen = Screen::Current();
  const Vector2 size{static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
  auto& canvas = *Object().FindComponent<Canvas>();
  const float unit = PixelsOfAUnit();
  canvas.SetScaleFactor(unit);
  const Rect safe = screen.SafeArea();
  float left = safe.x, right = size.x - safe.Max().x;
  if (canvas.IsMirrored()) std::swap(left, right);
  const auto margin = [&](float p_pixels) { return p_pixels / unit + Margin; };
  _safeArea->Fill(margin(left), margin(size.y - safe.Max().y), margin(right), margin(safe.y));
}

}  // namespace orlax
