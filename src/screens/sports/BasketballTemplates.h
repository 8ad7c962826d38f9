#pragma once

#include "multisport/Visualization.h"

namespace orlax {

extern const Template<VisualizationController> BasketballOverlay, BasketballShotMap;

}  // namespace orlax
