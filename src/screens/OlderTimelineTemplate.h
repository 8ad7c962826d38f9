#pragma once

namespace orlax {

class OldTimelineController;
class SceneObject;

/// The older timeline along the lower edge of a screen's room, with the popup of its filters.
OldTimelineController& AddOlderTimeline(SceneObject& p_room);

}  // namespace orlax
