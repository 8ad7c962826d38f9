#include "tracked_players/body/HockeyStick.h"

#include "tracked_players/body/Clothes.h"

namespace orlax::athlete {

Surface MakeHockeyStick() {
  constexpr float length = 1.42f;  // of the shaft, in metres
  const auto flat = [](float p_halfWidth, float p_halfHeight, Patch p_patch) {
    return Tube{Vector3::Up(), p_halfWidth, p_halfHeight, 8, false, UvOf(p_patch)};
  };
  Surface stick;
  AddTube(stick, {{0, 0, -0.08f}, {0, 0, 0.16f}}, flat(0.019f, 0.016f, Patch::White));  // taped
  AddTube(stick, {{0, 0, 0.14f}, {0, 0, 0.7f}, {0, 0, length}}, flat(0.016f, 0.013f, Patch::Fabric));
  AddTube(stick,
          {{0, 0, length - 0.03f},
           {0.03f, 0, length + 0.03f},
           {0.16f, 0.008f, length + 0.13f},
           {0.25f, 0.02f, length + 0.20f}},
          flat(0.037f, 0.007f, Patch::Dark));
  return stick;
}

}  // namespace orlax::athlete
