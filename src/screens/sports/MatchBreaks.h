#pragma once

#include "multisport/breaks/BreakAnimations.h"

namespace orlax {

/// The screens for all breaks of a match between two teams, before it and after it. They cover the pitch, and leave the
/// buttons free. An overlay inits them with the infos that its host gives.
BreakAnimations& AddMatchBreaks(SceneObject& p_overlay);

}  // namespace orlax
