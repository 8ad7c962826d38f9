#pragma once

#include "court/PitchData.h"
#include "multisport/Visualization.h"

namespace orlax {

/// All that a host can show over the pitch of a sport. Each visualisation has a file of its own beside this one, and a
/// line in SportVisualizations.cpp.
const VisualizationsTemplatesAsset& VisualizationsOf(Sport p_sport);

}  // namespace orlax
