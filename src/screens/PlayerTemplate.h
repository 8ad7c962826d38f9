#pragma once

#include "engine/scene/Template.h"

namespace orlax {

class TrackingPlayer;

/// A tennis player's avatar with the name at its feet.
Template<TrackingPlayer> NamedPlayerTemplate();
/// A tennis player's photo and name on a spot in the colour of the player's side.
Template<TrackingPlayer> PlayerSignTemplate();

}  // namespace orlax
