#pragma once

namespace orlax {

class CanvasGroup;
class SceneObject;

/// Darkens the picture toward the edges at which a panel has something to read. The room is that of the panel.
/// Signs that stand on the court are darkened, too.
CanvasGroup& AddOverlay(const char* p_name, const SceneObject& p_room, float p_atTop = 0.55f);

}  // namespace orlax
