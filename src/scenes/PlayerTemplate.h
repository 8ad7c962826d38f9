#pragma once

#include "engine/scene/Template.h"

namespace orlax {

class TrackingPlayer;

/// A tennis player's avatar with the name at its feet.
Template<TrackingPlayer> NamedPlayerTemplate();

}  // namespace orlax
