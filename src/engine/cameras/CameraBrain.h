#pragma once

#include "engine/animation/Ease.h"
#include "engine/cameras/VirtualCamera.h"
#include "engine/render/Camera.h"

namespace orlax {

/// How one virtual camera gives way to the next.
struct CameraBlend {
  float seconds = 0.4f;
  Ease ease = Ease::InOutSine;
};

/// Moves the camera of its object to where the chosen virtual camera is, after all late steps. A new choice is blended
/// to from the picture of the moment, also in the middle of a blend; only the very first is taken at once.
class CameraBrain final : public Component {
 public:
  CameraBlend defaultBlend;

  Ref<Camera> OutputCamera() const { return GetComponent<Camera>(); }
  /// None before the first.
  const Ref<VirtualCamera>& Shown() const { return _shown; }
  bool IsBlending() const { return _blendTime < _blend.seconds; }
  /// The picture has reached a virtual camera.
  Event<const Ref<VirtualCamera>&> Arrived;

  void OnEnable() override;
  void OnDisable() override;

 private:
  void MoveCamera();
  void Show(const Ref<VirtualCamera>& p_camera);
  void StopLeaving();

  Ref<VirtualCamera> _shown;
  Ref<VirtualCamera> _leaving;
  bool _hasShown = false;
  bool _arrived = true;
  CameraState _from;
  CameraBlend _blend{0, Ease::Linear};
  float _blendTime = 0;
};

}  // namespace orlax
