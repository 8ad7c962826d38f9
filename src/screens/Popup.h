#pragma once

namespace orlax {

class PopupController;
class SceneObject;

/// What isn't available now, over the darkened match.
PopupController& AddPopup(SceneObject& p_screen, int p_order);

}  // namespace orlax
