/*
 * Turns the length of the present frame into frames per second and writes it to the label about
 * ten times a second at most.
 */
#include "foundation/offered/FPSDisplay.h"

#include <string>

#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "engine/loop/Clock.h"
#include "engine/maths/Scalar.h"

namespace orlax {

void FPSDisplay::OnWake() {
  if (ToggleDisplayON) ToggleDisplayON->SetOn(false);
}

void FPSDisplay::OnStart() {
  Show(0);
}

void FPSDisplay::OnStep() {
  const float duration = Time::UnscaledDelta();
  _timer += duration;
  // A frame without length would divide by zero below; the timer keeps its value, so the next
  // frame can show.
  if (_timer < 0.1f || duration <= 0) return;
  _timer = 0;
  const int framesPerSecond = RoundToInt(1 / duration);
  Show(framesPerSecond);
  if (framesPerSecond < ThresholdLowFPS) TextFPS->SetColor(Color(1, 0, 0));
  // At exactly the threshold the colour stays as it was.
  if (framesPerSecond > ThresholdLowFPS) TextFPS->SetColor(Color::White());
}

void FPSDisplay::Show(int p_framesPerSecond) {
  TextFPS->SetText(std::to_string(p_framesPerSecond) + " FPS");
}

}  // namespace orlax
