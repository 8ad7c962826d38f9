#pragma once

#include "engine/cameras/VirtualCamera.h"

// Small corrections for virtual cameras, on whose objects they stand.
namespace orlax {

/// Moves along x with what the camera looks at, always turned like its own object.
class TravellingCameraRig final : public CameraExtension {
 public:
  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
};

/// Keeps the camera's height within limits.
class CameraYConfiner final : public CameraExtension {
 public:
  float minYPosition = -10;
  float maxYPosition = 10;

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
};

/// Holds single angles of the view at a value, or near it. They count from 0 to 360: held at 0 with a margin of 5, 358
/// becomes 5.
class CameraDisableRotations final : public CameraExtension {
 public:
  struct Lock {
    bool disableRotation = false;
    float value = 0;   // degrees
    float margin = 0;  // to both sides
  };
  Lock X, Y, Z;

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
};

}  // namespace orlax
