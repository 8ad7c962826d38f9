#include "ui_kit/controls/AutoScrollText.h"

#include "engine/interface/ScrollView.h"
#include "engine/loop/Clock.h"

namespace orlax {

void AutoScrollText::OnStep() {
  constexpr double totalAnimTime = 5;
  const double phase = std::fmod(Time::RealSinceStart(), totalAnimTime) / totalAnimTime;
  const float place = Clamp01(_Curve.At(static_cast<float>(phase)));  // a smooth curve swings beyond its keys
  GetComponent<ScrollView>()->SetNormalizedPosition(Axis::Horizontal, place);
}

}  // namespace orlax
