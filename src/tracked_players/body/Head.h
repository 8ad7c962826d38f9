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
/// A sport's.
Surface GrowHelmet(const AthleteLook& p_look);
/// The bars of a helmet before the face; others have none.
Surface GrowFaceGuard(const AthleteLook& p_look);
/// Fewer and thicker ones, which are still seen when the real ones would be thinner than a pixel.
Surface GrowFaceGuardFromAfar(const AthleteLook& p_look, float p_thickness);

}  // namespace orlax::athlete
