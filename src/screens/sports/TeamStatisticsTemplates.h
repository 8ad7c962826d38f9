#pragma once

#include "multisport/Visualization.h"

// What can be shown of a team after a match, or while it is on. Each has a file of its own.
namespace orlax {

Template<VisualizationController> TeamFormationTemplate();
Template<VisualizationController> AttackingZonesTemplate();        // up to a time of the match
Template<VisualizationController> AttackingZonesPeriodTemplate();  // of a period
Template<VisualizationController> ThirdEntriesTemplate();
Template<VisualizationController> FootballShotsTemplate();
Template<VisualizationController> LineBreaksTemplate();
Template<VisualizationController> PassDepthTemplate();
Template<VisualizationController> RushingLeadersTemplate();

}  // namespace orlax
