#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Event.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

class CameraExtension;

/// What a virtual camera shows at a moment.
struct CameraState {
  Vector3 position;
  Quaternion rotation;
  float fieldOfView = 60;  // vertical, in degrees
  float nearPlane = 0.1f;
  float farPlane = 1000;
};

/// A place to look from, without a picture of its own. The main camera's `CameraBrain` shows the one that is enabled on
/// an active object; of several, the one with the highest priority, and then the one enabled last.
///
/// On the main camera's own object it is the free camera: while it is shown, the place of that object belongs to
/// others.
class VirtualCamera final : public Component {
 public:
  float fieldOfView = 60;
  float nearPlane = 0.1f;
  float farPlane = 1000;
  int priority = 10;
  /// Takes the place, and without `lookAt` also the direction, of another object.
  Ref<SceneObject> follow;
  /// Turns to another object.
  Ref<SceneObject> lookAt;

  /// Shown, or taking part in a blend.
  bool IsLive() const { return _live; }

  /// The one to show, or none.
  static Ref<VirtualCamera> Chosen();

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class CameraBrain;
  /// Goes through all stages.
  CameraState MakeState(float p_deltaTime);

  std::vector<CameraExtension*> _extensions;  // of the object, as of that version of its components
  std::uint32_t _componentsVersion = ~0u;
  bool _live = false;
};

/// The stages in which a virtual camera's state is made: its place, its direction, what shakes it, the last word.
enum class CameraStage { Body, Aim, Noise, Finalize };

/// Sits on a virtual camera's object and may change its state after each stage.
class CameraExtension : public Component {
 public:
  virtual void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) = 0;

  Ref<VirtualCamera> GetVirtualCamera() const { return GetComponent<VirtualCamera>(); }
};

}  // namespace orlax
