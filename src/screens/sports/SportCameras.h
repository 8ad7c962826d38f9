#pragma once

#include "court/PitchData.h"

namespace orlax {

class MultiAnglesController;

/// All that lets a person watch a match between teams: as on television, from above, over a player's shoulder and
/// through his eyes. The controller waits for its `Initialize`. The angles' buttons are made below `p_buttons`.
MultiAnglesController& MakeSportCameras(Sport p_sport, SceneObject* p_buttons = nullptr);

}  // namespace orlax
