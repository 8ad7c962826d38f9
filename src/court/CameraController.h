#pragma once

#include <memory>
#include <optional>

#include "court/BaseCamera.h"
#include "foundation/Builder.h"

namespace orlax {

struct CameraTypeOptions final : Options {
  orlax::CameraMode CameraMode = CameraMode::NoAR;
  std::shared_ptr<const CameraTemplatesAsset> CameraTemplates;
  std::optional<orlax::ComputeFOVValues> ComputeFOVValues;
  bool DoComputeFOV = false;
  float CameraNearCleapingPlanes = 0.01f;
  float CameraFarCleapingPlanes = 1000;

  /// The same mode and the same `DoComputeFOV` share one camera, whatever the rest is.
  bool Equals(const Options* p_other) const override;
};

/// The camera of an instance id. It outlives scenes, since later ones go on with the camera of the first.
class CameraController final : public IBuildable {
 public:
  void Init(const Options* p_options) override;

  /// None when the mode had no template.
  Ref<Camera> GetCamera() const { return _camera ? _camera->GetCamera() : Ref<Camera>(); }
  /// Also makes it the main camera.
  void ActivateCamera();
  void DeactivateCamera();

 private:
  Ref<BaseCamera> _camera;
};

}  // namespace orlax
