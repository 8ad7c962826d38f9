#pragma once

namespace orlax {

class SceneObject;
class TrackingErrorController;

/// What stands over the court while the players are lost. All buttons in front of it can be used.
TrackingErrorController& AddTrackingLoss(SceneObject& p_screen, int p_order);

}  // namespace orlax
