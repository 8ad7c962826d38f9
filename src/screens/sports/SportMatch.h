#pragma once

#include "court/PitchData.h"

namespace orlax {

class OrlaxMode;

/// Puts the 3D mode of a match between teams into the scene.
OrlaxMode& MakeSportMode(Sport p_sport);

}  // namespace orlax
