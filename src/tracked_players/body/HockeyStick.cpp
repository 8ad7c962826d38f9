#include "tracked_players/body/HockeyStick.h"

#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

namespace {

Tube Flat(float p_halfWidth, float p_halfHeight, Patch p_patch) {
  return {Vector3::Up(), p_halfWidth, p_halfHeight, 8, false, UvOf(p_patch)};
}

/// Lies on the ice when the shaft goes up to a hand at the height of the hips.
void AddBlade(Surface& p_stick, float p_length) {
  AddTube(p_stick,
          {{0, 0, p_length - 0.03f},
           {0.03f, 0, p_length + 0.03f},
           {0.16f, 0.008f, p_length + 0.13f},
           {0.25f, 0.02f, p_length + 0.20f}},
          Flat(0.037f, 0.007f, Patch::Dark));
}

}  // namespace

Surface MakeHockeyStick() {
  constexpr float length = 1.42f;  // of the shaft, in metres
  Surface stick;
  AddTube(stick, {{0, 0, -0.08f}, {0, 0, 0.16f}}, Flat(0.019f, 0.016f, Patch::White));  // taped
  AddTube(stick, {{0, 0, 0.14f}, {0, 0, 0.7f}, {0, 0, length}}, Flat(0.016f, 0.013f, Patch::Fabric));
  AddBlade(stick, length);
  return stick;
}

Surface MakeGoalkeeperStick() {
  constexpr float length = 0.83f;
  Surface stick;
  AddTube(stick, {{0, 0, -0.62f}, {0, 0, 0.10f}}, Flat(0.017f, 0.014f, Patch::White));
  AddTube(stick, {{0, 0, 0.08f}, {0, 0, 0.16f}, {0, 0, length}}, Flat(0.044f, 0.013f, Patch::White));
  AddBlade(stick, length);
  return stick;
}

}  // namespace orlax::athlete
