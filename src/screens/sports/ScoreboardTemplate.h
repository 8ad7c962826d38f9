#pragma once

#include "multisport/TwoTeamsScoreboard.h"

namespace orlax {

/// Into a room of the screen: the upper left corner.
TwoTeamsScoreboardController& AddTwoTeamsScoreboard(SceneObject& p_room);

}  // namespace orlax
