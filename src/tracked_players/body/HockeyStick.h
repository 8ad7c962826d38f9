#pragma once

#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Lies along z from the upper end of its shaft to the blade, which goes on toward x.
Surface MakeHockeyStick();

}  // namespace orlax::athlete
