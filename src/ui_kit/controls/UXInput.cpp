/*
 * Turns clicks into double and tenfold clicks by remembering when a run of them began, and a press
 * with its release into a quick click.
 */
#include "ui_kit/controls/UXInput.h"

#include "engine/loop/Clock.h"
#include "foundation/picture/Utils.h"

namespace orlax {

void UXInput::OnPointerClick(const PointerEvent&) {
  const double now = Time::RealSinceStart();
  const bool isSecond = _doubleClickFirstTime >= 0 && now - _doubleClickFirstTime <= 0.3;
  _doubleClickFirstTime = isSecond ? -1 : now;

  // The 1.5 seconds count from the run's first click and don't slide along: a click 1.6 seconds
  // after it starts a new run at one.
  if (_tenClickFirstTime < 0 || now - _tenClickFirstTime > 1.5) {
    _tenClickFirstTime = now;
    _nbClicksForTenClick = 0;
  }
  const bool isTenth = ++_nbClicksForTenClick == 10;
  if (isTenth) _tenClickFirstTime = -1;

  if (isSecond) doubleClick.Raise();
  if (isTenth) tenClick.Raise();
}

void UXInput::OnPointerDown(const PointerEvent&) {}

void UXInput::OnPointerUp(const PointerEvent& p_event) {
  constexpr float clickDistance = 0.1f;  // of the screen, which is 2 wide and 2 high
  const float way = Distance(ToScreenRatio(p_event.position), ToScreenRatio(p_event.pressPosition));
  if (Time::RealSinceStart() - p_event.pressTime < 0.25 && way < clickDistance) quickClick.Raise();
}

}  // namespace orlax
