#pragma once

#include "multisport/PlayerMarkers.h"

namespace orlax {

/// The markers of an overlay, below its object. All of them share two canvases: one lies on the ground, in metres from
/// the pitch's centre, x along the pitch and y across it; the other lies over the picture, for the labels.
PlayerPersistentViewPoolController& AddMarkerPool(SceneObject& p_overlay, Template<PlayerPersistentView> p_marker);

}  // namespace orlax
