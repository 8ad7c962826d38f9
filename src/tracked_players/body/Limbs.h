#pragma once

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// The bare skin of arms, hands and legs, as far as it shows.
Surface GrowLimbs(const AthleteLook& p_look);

}  // namespace orlax::athlete
