/*
 * Places ten markers once, five sets for each of two players, and afterwards only switches them on
 * and off. AddMarkers records the player and set of each marker, and Draw compares these with the
 * choice.
 */
#include "stats3d/offered/TestVisuStats.h"

namespace orlax {

void TestVisuStat::AddMarkers(SceneObject& p_parent, float p_height) {
  for (const PlayerSelected player : {PlayerSelected::PlayerA, PlayerSelected::PlayerB}) {
    for (int set = 1; set <= 5; ++set) {
      SceneObject& marker = MarkerTemplate(p_parent);
      const float side = player == PlayerSelected::PlayerA ? -0.25f : 0.25f;
      // Sets are spread evenly about the middle: set 1 lies at -0.4 of the pitch's y size, set 3
      // at 0 and set 5 at 0.4.
      marker.SetPosition({side * PitchSize().x, p_height, 0.2f * static_cast<float>(set - 3) * PitchSize().y});
      _objects.push_back({marker, player, static_cast<FilterSetId>(set)});
    }
  }
}

void TestVisuStat::Draw(FilterSetId p_filter, PlayerSelected p_player) {
  for (const ObjectInfos& infos : _objects) {
    // Both conditions must hold: set 2 with player A leaves one marker, set 2 with VS leaves two.
    infos.MarkerObject->SetActive((p_filter == FilterSetId::All || p_filter == infos.Set) &&
                                  (p_player == PlayerSelected::VS || p_player == infos.Player));
  }
}

}  // namespace orlax
