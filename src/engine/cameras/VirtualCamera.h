#pragma once

#include "engine/core/Event.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// What a virtual camera shows. Extensions may change it while it is made.
struct CameraState {
  Vector3 position;
  Quaternion rotation;
  float fieldOfView = 60;
  float nearPlane = 0.1f;
  float farPlane = 500;
};

/// A place to look from, without a picture of its own. The main camera's `CameraBrain` shows the one that is enabled on
/// an active object; of several, the one with the highest priority, then the one enabled last.
///
/// On the main camera's own object it is the free camera: the brain leaves the place of that object to others.
class VirtualCamera final : public Component {
 public:
  float fieldOfView = 60;  // vertical, in degrees
  float nearPlane = 0.1f;
  float farPlane = 1000;
  int priority = 0;
  /// What extensions look at.
  Ref<SceneObject> lookAt;

  /// Shown, or taking part in a blend.
  bool IsLive() const;

  void OnEnable() override;
  void OnDisable() override;
};

/// The stages in which a virtual camera's state is made.
enum class CameraStage { Body, Aim, Noise, Finalize };

/// Sits on a virtual camera's object and changes its state after each stage.
class CameraExtension : public Component {
 public:
  virtual void AfterStage(VirtualCamera& p_camera, CameraStage p_stage, CameraState& p_state, float p_deltaTime) = 0;

  Ref<VirtualCamera> GetVirtualCamera() const { return GetComponent<VirtualCamera>(); }
};

}  // namespace orlax
