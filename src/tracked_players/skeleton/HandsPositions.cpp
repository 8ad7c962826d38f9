/*
 * Holds the finger turns of an open and a closed hand and blends them into a row of poses. Pose
 * builds that row from both tables on its first call and afterwards only looks it up.
 */
#include "tracked_players/skeleton/HandsPositions.h"

namespace orlax::HandsPositions {

// By hand (0 left, 1 right), finger from the thumb on, and phalanx; each triple holds Euler angles
// in degrees.
constinit const std::array<Hand, 2> Open{{
    {{{{{9, -29, -41}, {0, 24, 24}, {1, 4, 8}}},
      {{{6, 0, 3}, {20, 0, 4}, {10, 0, -2}}},
      {{{-2, 0, 3}, {35, 0, 1}, {10, 0, 1}}},
      {{{6, 0, 8}, {26, 0, -2}, {10, 0, 1}}},
      {{{2, 0, 20}, {28, 0, -6}, {10, 0, -1}}}}},
    {{{{{-9, 29, 41}, {0, -24, -24}, {-1, -4, -8}}},
      {{{0, 0, -3}, {20, 0, -4}, {10, 0, 2}}},
      {{{-8, 0, -3}, {35, 0, -1}, {10, 0, -1}}},
      {{{0, 0, -8}, {26, 0, 2}, {10, 0, -1}}},
      {{{-4, 0, -20}, {28, 0, 6}, {10, 0, 1}}}}},
}};

constinit const std::array<Hand, 2> Closed{{
    {{{{{-29, -55, -74}, {0, 24, 33}, {1, 4, 8}}},
      {{{55, 25, 6}, {83, 0, -4}, {70, 0, -2}}},
      {{{55, 25, 3}, {90, 0, 1}, {70, 0, 1}}},
      {{{55, 25, 6}, {90, 0, -2}, {70, 0, 1}}},
      {{{55, 25, 14}, {90, 0, -1}, {69, 0, -1}}}}},
    {{{{{10, 4, 63}, {0, -24, -33}, {-1, -4, -8}}},
      {{{49, -25, -6}, {83, 0, 4}, {70, 0, 2}}},
      {{{49, -25, -3}, {90, 0, -1}, {70, 0, -1}}},
      {{{49, -25, -6}, {90, 0, 2}, {70, 0, -1}}},
      {{{49, -25, -14}, {90, 0, 1}, {69, 0, -1}}}}},
}};

const Hand& Pose(int p_index, int p_hand) {
  static const std::array<std::array<Hand, 2>, Count> poses = [] {
    std::array<std::array<Hand, 2>, Count> made;
    for (std::size_t pose = 0; pose < Count; ++pose) {
      // Runs from 0, open, to 1, closed. At 0.5 the right index finger's middle phalanx bends by
      // 51.5 degrees, between 20 and 83.
      const float share = Clamp01(static_cast<float>(pose) / (Count - 1));
      for (std::size_t hand = 0; hand < 2; ++hand) {
        for (std::size_t finger = 0; finger < 5; ++finger) {
          for (std::size_t phalanx = 0; phalanx < 3; ++phalanx) {
            made[pose][hand][finger][phalanx] = Lerp(Open[hand][finger][phalanx], Closed[hand][finger][phalanx], share);
          }
        }
      }
    }
    return made;
  }();
  // Neither index is checked: p_index must lie in 0 to Count - 1, and p_hand must be 0 or 1.
  return poses[static_cast<std::size_t>(p_index)][static_cast<std::size_t>(p_hand)];
}

}  // namespace orlax::HandsPositions
