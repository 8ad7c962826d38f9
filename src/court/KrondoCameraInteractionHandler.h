#pragma once

#include <functional>
#include <string>

#include "court/CameraInteractionHandler.h"

namespace orlax {

/// The free camera of tennis: stays inside the stadium and keeps the court in view.
class KrondoCameraInteractionHandler final : public CameraInteractionHandler {
 public:
  /// What the screen shows, for the statistics of use. Set by those who know.
  std::function<std::string()> MenuName;

 private:
  float GetMaxPitchDist() const override { return 48; }
  float GetMinPitchDist() const override { return 3; }
  float GetMinPitchAngle() const override { return 3; }
  float ViewIsOffBy(Vector3 p_position, const Quaternion& p_rotation) const override;
  void LogAnalyticsMoveCourt(const std::string& p_interactionType) override;
};

}  // namespace orlax
