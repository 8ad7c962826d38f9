#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Keeps its object in front of the main camera, which it follows gently.
class PlaceFromCamera final : public Component {
 public:
  enum class LookDirection { None, LookAtCamera, LookAwayFromCamera };

  float _distance = 1;  // metres along the camera's axes
  float _heightOffset = 0;
  float _lateralOffset = 0;
  float _positionSmoothTime = 5;  // seconds
  float _rotationSmoothTime = 5;
  LookDirection _lookDirection = LookDirection::LookAwayFromCamera;
  /// Follows the camera. Otherwise it is placed once, at the start.
  bool _placeOnUpdate = true;

  void OnStart() override { UpdateTransform(true); }
  void OnLateStep() override;

 private:
  void UpdateTransform(bool p_atOnce);

  Vector3 _positionVelocity;
};

}  // namespace orlax
