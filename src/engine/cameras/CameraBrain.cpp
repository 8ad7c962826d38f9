#include "engine/cameras/CameraBrain.h"

#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

void CameraBrain::OnEnable() {
  FrameLoop::Current().During(FramePhase::Cameras).Add(*this, &CameraBrain::MoveCamera);
}

void CameraBrain::OnDisable() {
  FrameLoop::Current().During(FramePhase::Cameras).Remove(*this, &CameraBrain::MoveCamera);
  StopLeaving();
  if (_shown) _shown->_live = false;
  _shown = nullptr;
}

void CameraBrain::Show(const Ref<VirtualCamera>& p_camera) {
  const Ref<Camera> camera = OutputCamera();
  _from = {Object().Position(), Object().Rotation(), camera->fieldOfView, camera->nearPlane, camera->farPlane};
  _blend = _hasShown ? defaultBlend : CameraBlend{0, Ease::Linear};
  _blendTime = 0;
  _hasShown = true;
  _arrived = false;
  StopLeaving();
  _leaving = std::exchange(_shown, p_camera);
  _shown->_live = true;
}

void CameraBrain::StopLeaving() {
  if (_leaving && _leaving != _shown) _leaving->_live = false;
  _leaving = nullptr;
}

void CameraBrain::MoveCamera() {
  const Ref<Camera> camera = OutputCamera();
  const Ref<VirtualCamera> chosen = VirtualCamera::Chosen();
  if (!camera || !chosen) return;
  if (chosen != _shown) {
    Show(chosen);
  } else {
    _blendTime += Time::Delta();
  }

  const CameraState to = _shown->MakeState(Time::Delta());
  const float share = IsBlending() ? Eased(_blend.ease, _blendTime / _blend.seconds) : 1.0f;
  const bool isFree = &_shown->Object() == &Object();
  if (!isFree) {
    Object().SetPositionAndRotation(Lerp(_from.position, to.position, share),
                                    Slerp(_from.rotation, to.rotation, share));
  }
  camera->fieldOfView = Lerp(_from.fieldOfView, to.fieldOfView, share);
  camera->nearPlane = to.nearPlane;
  camera->farPlane = to.farPlane;

  if (IsBlending() || _arrived) return;
  _arrived = true;
  StopLeaving();
  Arrived.Raise(_shown);
}

}  // namespace orlax
