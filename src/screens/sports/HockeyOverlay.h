/*
 * Declares one constant template that makes a visualization controller, without defining it.
 */
#pragma once

#include "multisport/Visualization.h"

namespace orlax {

extern const Template<VisualizationController> HockeyOverlay;

}  // namespace orlax
