/*
 * Declares the template that builds the overlay for football matches.
 */
#pragma once

#include "engine/scene/Template.h"
#include "multisport/Visualization.h"

namespace orlax {

extern const Template<VisualizationController> FootballOverlay;

}  // namespace orlax
