#include "ui_kit/controls/AutoScrollText.h"

#include "engine/interface/ScrollView.h"
#include "engine/loop/Clock.h"

namespace orlax {

void AutoScrollText::OnStep() {
  constexpr double totalAnimTime = 5;
  const double phase = std::fmod(Time::RealSinceStart(), totalAnimTime) / totalAnimTime;
  GetComponent<ScrollView>()->SetNormalizedPosition(Axis::Horizontal, _Curve.At(static_cast<float>(phase)));
}

}  // namespace orlax
