#pragma once

#include "multisport/breaks/HighlightsAnimations.h"

namespace orlax {

/// A ball that flies between the crests of both teams.
extern const Template<HighlightAnimationController> HighlightWaitScreen;

}  // namespace orlax
