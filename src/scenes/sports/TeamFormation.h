#pragma once

#include "multisport/Visualization.h"

namespace orlax {

/// Where a football team's players stand, and the heat map of each.
Template<VisualizationController> TeamFormationTemplate();

}  // namespace orlax
