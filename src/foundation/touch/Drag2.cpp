/*
 * Tells a two-finger drag from a pinch or a turn by comparing how far the middle moved with how
 * far the fingers spread and turned. The mouse takes part as two fingers at one point. OnStep
 * looks for it while no finger is down.
 */
#include "foundation/touch/Drag2.h"

namespace orlax {

void Drag2::OnStep() {
  if (IsEnabled() && Input::Current().Fingers().empty()) Detect();
}

std::optional<FingerPair> Drag2::Pair() const {
  const Input& input = Input::Current();
  if (!input.Fingers().empty()) return TwoFingerDetector::Pair();
  if (!input.IsHeld(MouseButton::Left) || !input.IsHeld(MouseButton::Right)) return {};
  const Finger mouse{.position = input.MousePosition()};
  return FingerPair{mouse, mouse};
}

bool Drag2::MayBegin(const FingerPair& p_pair) const {
  // Signed: to the left and below, the first finger may be as far away as it likes.
  const Vector2 offset = Normalised(-p_pair.Way());
  return offset.x < DISTANCE_START && offset.y < DISTANCE_START;
}

bool Drag2::Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) {
  _data.DeltaPos = p_now.Centroid() - p_last.Centroid();
  _data.Finger1Pos = p_now.first.position;
  _data.Finger2Pos = p_now.second.position;
  _data.Centroid = p_now.Centroid();
  const float moved = Normalised(p_now.Centroid() - p_start.Centroid()).Length();
  const float spread = Normalised(p_now.Way() - p_start.Way()).Length();
  // With a spread of 0.02 the middle must move by more than 0.035, with none by more than 0.03.
  return Turn(p_start, p_now) < ANGLE_MAX && moved > DRAG2_MIN && moved > MIN_PROPORTION_DRAG_PINCH * spread;
}

}  // namespace orlax
