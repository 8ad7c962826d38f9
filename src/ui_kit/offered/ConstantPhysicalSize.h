#pragma once

#include "engine/maths/Vector.h"
#include "engine/render/CameraFollower.h"

namespace orlax {

/// Gives an element in the scene the same height on the screen, within bounds of the size that it has at the start.
class ConstantPhysicalSize final : public CameraFollower {
 public:
  bool EnableConstantSize = true;
  float _FinalHeight = 1;  // in units of which the screen is twice the camera's orthographic size high
  bool _ClampScale = false;
  float _MinScaleRatio = 0.5f;
  float _MaxScaleRatio = 2;

  void SetScaleFactor(float p_factor) { _scaleFactor = p_factor; }
  float GetFinalHeight() const { return _FinalHeight; }
  void SetFinalHeight(float p_height) { _FinalHeight = p_height; }
  void SetMinScaleRatio(float p_ratio) { _MinScaleRatio = p_ratio; }
  void SetMaxScaleRatio(float p_ratio) { _MaxScaleRatio = p_ratio; }

  void OnStart() override;

 private:
  void FollowCamera(const Camera& p_camera) override;

  Vector3 _startScale;  // none before the start
  float _scaleFactor = 1;
};

}  // namespace orlax
