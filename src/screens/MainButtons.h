#pragma once

namespace orlax {

class MainScreenController;
class SceneObject;

/// The buttons around the court, on a canvas of that order. Others put theirs below `_MainButtonsCanvasGroup`.
MainScreenController& AddMainButtons(SceneObject& p_screen, int p_order);

}  // namespace orlax
