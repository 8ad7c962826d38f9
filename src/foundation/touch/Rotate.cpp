/*
 * Tells a turn of two fingers from a drag or a pinch by weighing the angle since the start against
 * movement and spread.
 */
#include "foundation/touch/Rotate.h"

namespace orlax {

bool Rotate::MayBegin(const FingerPair& p_pair) const {
  return Normalised(p_pair.Way()).Length() > START_DISTANCE_MIN;
}

bool Rotate::Look(const FingerPair& p_start, const FingerPair& p_last, const FingerPair& p_now) {
  const Vector2 before = p_last.Way();
  const Vector2 way = p_now.Way();
  _data.AngleOffset = Turn(p_last, p_now);
  // The z of the cross product, whose sign flips with the direction of the turn: from (100, 0) to
  // (100, 10) gives 1000, to (100, -10) gives -1000.
  _data.LrVector = {0, 0, before.x * way.y - before.y * way.x};
  _data.Centroid = p_now.Centroid();
  const float turned = Turn(p_start, p_now);
  const float moved = Normalised(p_now.Centroid() - p_start.Centroid()).Length();
  const float spread = Normalised(way - p_start.Way()).Length();
  return moved < DRAG2_MAX && turned > ANGLE_MIN && turned > MAX_PROPORTION_PINCH_ANGLE * spread;
}

}  // namespace orlax
