#pragma once

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Face, ears and neck. The eyes' openings are cut out, and the skin below the hair is left out.
Surface GrowHead(const AthleteLook& p_look);
/// The right eye.
Surface GrowEye(const AthleteLook& p_look);
/// With the beard. Below a cap only the hair that looks out is there.
Surface GrowHair(const AthleteLook& p_look);
Surface GrowHeadwear(const AthleteLook& p_look);
/// A sport's, with what stands before the face.
Surface GrowHelmet(const AthleteLook& p_look);

}  // namespace orlax::athlete
