/*
 * Tells a pinch of two fingers from a drag or a turn, and makes gestures of the wheel as well. The
 * wheel has no release, so its gesture lasts until no notch has come for SCROLL_TIMEOUT. OnStep
 * watches that time, and leaves _data alone while fingers are being followed.
 */
#include "foundation/touch/Pinch.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clock.h"

namespace orlax {

void Pinch::Disable() {
  TwoFingerDetector::Disable();
  if (std::exchange(_isScrollZooming, false)) OnGestureEnd();
}

void Pinch::OnStep() {
  if (!IsEnabled() || IsDetecting()) return;
  const float notches = std::clamp(Input::Current().Wheel(), -SCROLL_MAX_DELTA, SCROLL_MAX_DELTA);
  if (std::abs(notches) > SCROLL_DEADZONE) {
    Scroll(notches);
  } else if (_isScrollZooming && Time::RealSinceStart() - _lastScrollTime > SCROLL_TIMEOUT) {
    _isScrollZooming = false;
    OnGestureEnd();
  }
}

void Pinch::Scroll(float p_notches) {
  _data.Centroid = Input::Current().MousePosition();
  // A notch of 1 gives 1.1, one of -1 gives 0.9.
  _data.Delta = 1 + SCROLL_SENSITIVITY * p_notches;
  _data.Magnitude = 0;
  _lastScrollTime = Time::RealSinceStart();
  if (std::exchange(_isScrollZooming, true)) {
    OnGesturePerformed();
  } else {
    OnGestureBegin();
  }
}

bool Pinch::Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) {
  const float before = p_last.Way().Length();
  _data.Magnitude = p_now.Way().Length();
  // From 100 to 110 pixels gives 1.1; from 0 there is no ratio, so 1 stands for no change.
  _data.Delta = before > 0 ? _data.Magnitude / before : 1;
  _data.Centroid = p_now.Centroid();
  const float spread = Normalised(p_now.Way() - p_start.Way()).Length();
  const float moved = Normalised(p_now.Centroid() - p_start.Centroid()).Length();
  const bool isClose = Normalised(p_start.Way()).Length() < START_DISTANCE_THRESHOLD;  // where angles say little
  // A turn of 4 degrees asks for a spread above 0.1.
  const bool isStraight = isClose || spread > MIN_PROPORTION_ANGLE_PINCH * Turn(p_start, p_now);
  return spread > PINCH_MIN && isStraight && spread > MIN_PROPORTION_DRAG_PINCH * moved;
}

}  // namespace orlax
