#pragma once

#include "multisport/PlayerMarkers.h"
#include "multisport/Visualization.h"

namespace orlax {

extern const Template<VisualizationController> BasketballOverlay, BasketballShotMap;

/// A ring of so many metres around a player, with his number and name above; for all sports that mark no more.
Template<PlayerPersistentView> NameMarker(float p_ring);

}  // namespace orlax
