#pragma once

#include "foundation/touch/TwoFingers.h"

namespace orlax {

struct PinchData : GestureData {
  float Delta = 1;  // how many times farther apart than in the previous frame
  Vector2 Centroid;
  float Magnitude = 0;  // pixels between the fingers; 0 for the wheel
};

/// Two fingers that move apart or together, or the mouse's wheel.
class Pinch final : public TwoFingerDetector<PinchData> {
 public:
  // Shares of the screen's size
  static constexpr float START_DISTANCE_THRESHOLD = 0.15f;
  static constexpr float PINCH_MIN = 0.03f;
  static constexpr float MIN_PROPORTION_ANGLE_PINCH = 0.025f;  // for each degree of turn
  static constexpr float MIN_PROPORTION_DRAG_PINCH = 3;
  // The wheel
  static constexpr float SCROLL_SENSITIVITY = 0.1f;
  static constexpr float SCROLL_DEADZONE = 0.01f;
  static constexpr double SCROLL_TIMEOUT = 0.15;  // seconds
  static constexpr float SCROLL_MAX_DELTA = 1;

  void Disable() override;
  void OnStep() override;

 private:
  bool Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) override;
  void Scroll(float p_notches);

  bool _isScrollZooming = false;
  double _lastScrollTime = 0;  // real time
};

}  // namespace orlax
