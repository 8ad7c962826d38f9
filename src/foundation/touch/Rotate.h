#pragma once

#include "foundation/touch/TwoFingers.h"

namespace orlax {

struct RotationData : GestureData {
  float AngleOffset = 0;  // degrees since the previous frame, without a sign
  Vector3 LrVector;       // its z tells the side: positive is counter-clockwise
  Vector2 Centroid;
};

/// Two fingers, not too close to each other, that turn about their middle.
class Rotate final : public TwoFingerDetector<RotationData> {
 public:
  // Shares of the screen's size
  static constexpr float START_DISTANCE_MIN = 0.17f;
  static constexpr float DRAG2_MAX = 0.05f;
  static constexpr float ANGLE_MIN = 7;                    // degrees
  static constexpr float MAX_PROPORTION_PINCH_ANGLE = 80;  // degrees for each share of spread

 private:
  bool MayBegin(const FingerPair& p_pair) const override;
  bool Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) override;
};

}  // namespace orlax
