/*
 * Keeps the enabled virtual cameras in one list and picks from it the one to show. A camera's
 * state starts at its own object, moves to `follow` and then turns to `lookAt`. After each stage
 * the extensions on the same object may change that state, so each of them builds on what the
 * earlier ones left.
 */
#include "engine/cameras/VirtualCamera.h"

#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {
ProcessWide<std::vector<VirtualCamera*>> s_enabled;  // the latest last
}

void VirtualCamera::OnEnable() {
  s_enabled->push_back(this);
}

void VirtualCamera::OnDisable() {
  std::erase(*s_enabled, this);
}

Ref<VirtualCamera> VirtualCamera::Chosen() {
  VirtualCamera* chosen = nullptr;
  for (VirtualCamera* camera : *s_enabled) {
    // At equal priority the later one wins: of 10, 20 and 20 the third is chosen.
    if (!chosen || camera->priority >= chosen->priority) chosen = camera;
  }
  return chosen;
}

CameraState VirtualCamera::MakeState(float p_deltaTime) {
  CameraState state{Object().Position(), Object().Rotation(), fieldOfView, nearPlane, farPlane};
  if (std::exchange(_componentsVersion, Object().ComponentsVersion()) != Object().ComponentsVersion()) {
    _extensions.clear();
    for (Component* component : Object().Components()) {
      if (auto* extension = dynamic_cast<CameraExtension*>(component)) _extensions.push_back(extension);
    }
  }
  const auto finish = [&](CameraStage p_stage) {
    for (CameraExtension* extension : _extensions) {
      if (!extension->IsActiveAndEnabled()) continue;
      try {
        extension->AfterStage(p_stage, state, p_deltaTime);
      } catch (...) {
        Log::Exception("An extension of camera " + Name() + " failed", std::current_exception(), *extension);
      }
    }
  };

  if (follow) {
    state.position = follow->Position();
    state.rotation = follow->Rotation();
  }
  finish(CameraStage::Body);
  // Measured from the place that the Body extensions left, so a camera they moved still faces its
  // target.
  if (lookAt) state.rotation = Quaternion::LookRotation(lookAt->Position() - state.position);
  finish(CameraStage::Aim);
  finish(CameraStage::Noise);
  finish(CameraStage::Finalize);
  return state;
}

}  // namespace orlax
