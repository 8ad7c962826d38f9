#pragma once

#include "engine/core/EnumNames.h"

namespace orlax {

class OrlaxMode3DController;

/// From where the match is seen at first: behind a baseline, with all that a person can do there, or for a picture
/// from beside the net or close to a player.
enum class MatchView { Broadcast, Side, Player };
ORLAX_ENUM_NAMES(MatchView, Broadcast, Side, Player)

/// Puts the 3D mode of a tennis match into the scene, with everything on its court and on its screen.
OrlaxMode3DController& MakeMatchMode(MatchView p_view);

}  // namespace orlax
