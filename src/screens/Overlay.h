#pragma once

namespace orlax {

class CanvasGroup;
class SceneObject;

/// Darkens the picture toward the edges at which a panel has something to read. The room is that of the panel.
CanvasGroup& AddOverlay(const char* p_name, const SceneObject& p_room);

}  // namespace orlax
