#pragma once

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Face, ears and neck. The eyes' openings are cut out, and the skin below the hair is left out.
Surface GrowHead(AthleteBuild p_build);
/// The right eye.
Surface GrowEye(AthleteBuild p_build);
/// Below a cap only the hair that looks out is there.
Surface GrowHair(AthleteBuild p_build, AthleteHeadwear p_headwear);
Surface GrowHeadwear(AthleteBuild p_build, AthleteHeadwear p_headwear);

}  // namespace orlax::athlete
