#pragma once

#include <vector>

#include "engine/cameras/VirtualCamera.h"
#include "ui_kit/controls/ResolutionChecker.h"

namespace orlax {

/// Gives all cameras of the match one lens, the free one included, and a wider one on a large window. Who has no
/// `ResolutionChecker` in the scene only hears of what `SetReferenceFOV` says.
class TennisCameraFOVController final : public Component {
 public:
  // Set by the scene
  std::vector<Ref<VirtualCamera>> Cameras;
  float ReferenceFOV = 34;  // degrees
  float BigFOV = 48;

  /// For a screen of another shape.
  void SetReferenceFOV(float p_degrees);

  void OnStart() override;
  void OnStep() override;

 private:
  void OnResolutionChanged(ScreenState p_state);
  void ApplyToFreeCamera() const;

  float _currentFOV = 0;  // 0 until the size of the window is known
};

}  // namespace orlax
