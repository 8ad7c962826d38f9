#pragma once

namespace orlax {

class ReplayPointController;
class SceneObject;

/// What a person needs while a point is replayed: the ways to the points beside it, to either side of the timeline's
/// button, the way back to the match, and the box that goes on by itself.
ReplayPointController& AddReplayPanel(SceneObject& p_room);

}  // namespace orlax
