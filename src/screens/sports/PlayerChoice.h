#pragma once

namespace orlax {

class CanvasGroup;
class MultiAnglesController;

/// Lets a person choose whom the camera follows: a button beside the angles that follow somebody, and behind it the
/// list of both teams. For each match anew, when the cameras are initialised.
void AddPlayerChoice(MultiAnglesController& p_cameras, CanvasGroup& p_live);

}  // namespace orlax
