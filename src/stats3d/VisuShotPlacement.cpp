/*
 * Divides one half of the court into three zones, by depth or by width, and marks where shots
 * landed.
 */
#include "stats3d/VisuShotPlacement.h"

#include "foundation/TennisCourt.h"

namespace orlax {

std::vector<CourtShotsVisu::Zone> VisuShotPlacement::Zones(int p_player) const {
  using namespace TennisCourt;
  const float side = p_player == 0 ? -1 : 1;
  std::vector<Zone> zones;
  for (std::size_t i = 0; i < 3; ++i) {
    const auto number = static_cast<float>(i);
    if (IsVisuDepth) {
      // With a service line at 6.4 and a baseline at 11.9, the ends are 0, 6.4, 9.15 and 11.9, and
      // the middles 3.2, 7.775 and 10.525. The ids run from 7 to 9 here and from 10 to 12 for the
      // widths.
      constexpr float ends[] = {0, ServiceLine, (ServiceLine + Baseline) / 2, Baseline};
      const float middle = side * (ends[i] + ends[i + 1]) / 2;
      zones.push_back({static_cast<int>(i) + 7,
                       {middle, 0, 0},
                       {ends[i + 1] - ends[i], 2 * Sideline},
                       ZoneColors[i],
                       {middle, 0, Sideline + 2.7f}});
    } else {
      // From left to right, as the player sees them over the net.
      constexpr float width = 2 * Sideline / 3;
      // `side` turns the order round as well: zone 0 is centred two thirds of `Sideline` towards
      // negative z for player 0 and towards positive z for player 1.
      const float across = side * (Sideline - width * (number + 0.5f));
      zones.push_back({static_cast<int>(i) + 10,
                       {side * Baseline / 2, 0, across},
                       {Baseline, width},
                       ZoneColors[i],
                       {side * (Baseline + 1.5f), 0, across}});
    }
  }
  return zones;
}

void VisuShotPlacement::AddShot(int, const match::ARVisuShot& p_shot) {
  constexpr int winner = 2;
  // Without a bounce the place of the hit stands in, and with neither there is no ball.
  const auto& place = p_shot.coordinates.bounce ? p_shot.coordinates.bounce : p_shot.coordinates.hit;
  if (place) Marks().AddBall(OnCourt(*place), p_shot.result.id == winner ? Pink : Yellow);
}

}  // namespace orlax
