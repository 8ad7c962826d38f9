#pragma once

#include "engine/loop/Task.h"
#include "engine/scene/Component.h"
#include "tracked_players/IFaceCamera.h"

namespace orlax {

/// Gives its object the camera's pitch and yaw, so that what stands in the scene can be read. Does nothing before
/// `Activate`.
class FaceCameraInAllRotations final : public Component, public IFaceCamera {
 public:
  void Activate() override { _enable = true; }
  void Deactivate() override { _enable = false; }

  void OnStart() override { _ownUpdate = Follow(); }

 private:
  Task<> Follow();

  bool _enable = false;
  Task<> _ownUpdate;
};

}  // namespace orlax
