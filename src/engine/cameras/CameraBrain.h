#pragma once

#include "engine/animation/Ease.h"
#include "engine/cameras/VirtualCamera.h"
#include "engine/render/Camera.h"

namespace orlax {

/// How long the way from one virtual camera to the next takes.
struct CameraBlend {
  float seconds = 0.4f;
  Ease ease = Ease::InOutSine;
};

/// Moves the camera of its object to the virtual camera that is to be shown, after all late steps. Another one is
/// blended to from the picture of the moment, also in the middle of a blend.
class CameraBrain final : public Component {
 public:
  CameraBlend defaultBlend;

  Ref<Camera> OutputCamera() const { return GetComponent<Camera>(); }
  const Ref<VirtualCamera>& Shown() const { return _shown; }
  bool IsBlending() const { return _blendTime < _blend.seconds; }
  /// A blend has reached its virtual camera; also when it took no time.
  Event<const Ref<VirtualCamera>&> Arrived;

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnCameraPhase();

  Ref<VirtualCamera> _shown;
  Ref<VirtualCamera> _leaving;
  CameraState _from;
  CameraBlend _blend;
  float _blendTime = 0;
};

}  // namespace orlax
