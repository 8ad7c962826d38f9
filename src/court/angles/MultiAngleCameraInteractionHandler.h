#pragma once

#include "court/CameraInteractionHandler.h"

namespace orlax {

/// The free camera of team sports. It leaves the broadcast angle alone, and tells from which angle a gesture began.
class MultiAngleCameraInteractionHandler final : public CameraInteractionHandler {
 private:
  void OnTouch(bool p_isTouchDown, const Finger* p_finger) override;
  void OnTouchDown() override;
  void LogAnalyticsMoveCourt(const std::string& p_interactionType) override;

  std::string _angleNameWhenBeginningInteraction;
  bool _isInGameAngleWhenBeginningInteraction = true;
};

}  // namespace orlax
