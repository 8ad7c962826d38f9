#pragma once

#include <functional>

#include "engine/core/EnumNames.h"

namespace orlax {

class OrlaxMode3DController;
class SceneObject;

/// From where the match is seen at first: behind a baseline, with all that a person can do there, or for a picture
/// from beside the net or close to a player.
enum class MatchView { Broadcast, Side, Player };
ORLAX_ENUM_NAMES(MatchView, Broadcast, Side, Player)

/// Puts the 3D mode of a tennis match into the scene, with everything on its court and on its screen.
OrlaxMode3DController& MakeMatchMode(MatchView p_view);

/// A host application's own panel, added to the screen of each match that is opened from now on.
void SetHostPanel(std::function<void(SceneObject& p_room)> p_add);

}  // namespace orlax
