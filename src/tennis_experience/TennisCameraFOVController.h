#pragma once

#include <vector>

#include "engine/cameras/VirtualCamera.h"
#include "ui_kit/controls/ResolutionChecker.h"

namespace orlax {

/// Gives all cameras of the match a wider lens on a large window, the free one included. Without a `ResolutionChecker`
/// in the scene nothing changes.
class TennisCameraFOVController final : public Component {
 public:
  // Set by the scene
  std::vector<Ref<VirtualCamera>> Cameras;
  float ReferenceFOV = 34;  // degrees
  float BigFOV = 48;

  void OnStart() override;
  void OnStep() override;

 private:
  void OnResolutionChanged(ScreenState p_state);
  void ApplyToFreeCamera() const;

  float _currentFOV = 0;  // 0 until the size of the window is known
};

}  // namespace orlax
