#pragma once

namespace orlax {

class SceneObject;
class TimelineController;

inline constexpr float TimelineWidth = 280;

/// The timeline's panel on the right of a screen's room, and the button that opens it, in the middle below.
TimelineController& AddTimeline(SceneObject& p_room);

}  // namespace orlax
