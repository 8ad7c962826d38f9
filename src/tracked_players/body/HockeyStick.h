#pragma once

#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Lies along z from the upper end of its shaft to the blade, which goes on toward x.
Surface MakeHockeyStick();
/// The same from the hand on, above a broad lower part; the rest of its shaft lies behind the hand.
Surface MakeGoalkeeperStick();

}  // namespace orlax::athlete
