#pragma once

#include "foundation/touch/TwoFingers.h"

namespace orlax {

struct Drag2Data : GestureData {
  Vector2 DeltaPos;  // of the middle, since the previous frame
  Vector2 Finger1Pos;
  Vector2 Finger2Pos;
  Vector2 Centroid;
};

/// Two fingers that move side by side, or the mouse with both buttons.
class Drag2 final : public TwoFingerDetector<Drag2Data> {
 public:
  // Shares of the screen's size
  static constexpr float DISTANCE_START = 0.3f;
  static constexpr float DRAG2_MIN = 0.03f;
  static constexpr float ANGLE_MAX = 15;  // degrees
  static constexpr float MIN_PROPORTION_DRAG_PINCH = 1.75f;

  void OnStep() override;

 private:
  std::optional<FingerPair> Pair() const override;
  bool MayBegin(const FingerPair& p_pair) const override;
  bool Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) override;
};

}  // namespace orlax
