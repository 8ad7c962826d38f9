#pragma once

#include <array>

#include "engine/maths/Vector.h"

namespace orlax {

/// Finger poses from open to closed: local Euler angles of each finger bone.
///
/// Hands: 0 left, 1 right. Fingers: thumb, index, middle, ring, pinky. Phalanx 0 is the nearest to the hand.
namespace HandsPositions {

using Finger = std::array<Vector3, 3>;
using Hand = std::array<Finger, 5>;

extern const std::array<Hand, 2> Open;
extern const std::array<Hand, 2> Closed;

/// How many poses there are from open to closed, both included.
inline constexpr int Count = 2;
/// One of the poses, by its index.
const Hand& Pose(int p_index, int p_hand);

}  // namespace HandsPositions

}  // namespace orlax
