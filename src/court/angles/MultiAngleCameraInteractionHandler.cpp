/*
 * Adapts the base class's touch handling to the current angle: touches are dropped while the
 * broadcast angle is shown, and a gesture is logged under the angle in which it began. OnTouchDown
 * stores that angle for LogAnalyticsMoveCourt, because the gesture itself may lead to the free
 * camera before it is logged.
 */
#include "court/angles/MultiAngleCameraInteractionHandler.h"

#include "app_shell/analytics/Analytics.h"
#include "court/angles/MultiAnglesController.h"

namespace orlax {

void MultiAngleCameraInteractionHandler::OnTouch(bool p_isTouchDown, const Finger* p_finger) {
  // The name is empty while the free camera is in use, so touches get through then.
  if (MultiAnglesController::CurrentAngleName() != "Broadcast")
    CameraInteractionHandler::OnTouch(p_isTouchDown, p_finger);
}

void MultiAngleCameraInteractionHandler::OnTouchDown() {
  CameraInteractionHandler::OnTouchDown();
  const bool isFree = MultiAnglesController::IsInNoAngleMode();
  const std::string angle = MultiAnglesController::CurrentAngleName();
  _angleNameWhenBeginningInteraction = isFree ? "No angle" : angle;
  _isInGameAngleWhenBeginningInteraction = isFree || AngleNames::FromNameToId(angle) != AngleId::None;
}

void MultiAngleCameraInteractionHandler::LogAnalyticsMoveCourt(const std::string& p_interactionType) {
  if (p_interactionType.empty()) return;
  Analytics::LogEvent(_isInGameAngleWhenBeginningInteraction ? "Interact_Pitch_Service" : "Interact_Pitch_3D_Stats",
                      {{"Action", p_interactionType}, {"Angle", _angleNameWhenBeginningInteraction}});
}

}  // namespace orlax
