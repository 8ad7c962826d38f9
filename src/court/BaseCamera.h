#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"

namespace orlax {

enum class CameraMode : int { NoAR, AR };
ORLAX_ENUM_NAMES(CameraMode, NoAR, AR)

/// The vertical field of view in degrees: `BaseFOV` on screens narrower than 16:9, else A + Bx + Cx² + Dx³ of the
/// screen's width by its height.
struct ComputeFOVValues {
  float BaseFOV = 0;
  float A = 0;
  float B = 0;
  float C = 0;
  float D = 0;
};

/// A camera that the application renders with. The engine's camera stands on its object or below.
class BaseCamera : public Component {
 public:
  virtual void Deactivate();
  virtual void Activate();

  void Init(std::optional<ComputeFOVValues> p_computeFOVValues);
  void SetCameraPositionAndRotation(Vector3 p_position, const Quaternion& p_rotation);
  /// A negative value asks for the one that fits the screen.
  void SetCameraFov(float p_fov);
  void SetCameraCleapingPlanes(float p_near, float p_far);
  const Ref<Camera>& GetCamera() const { return _camera; }

 private:
  void ComputeFOV() const;

  Ref<Camera> _camera;
  std::optional<ComputeFOVValues> _computeFOVValues;
};

/// For the `AR` mode.
class ARCamera final : public BaseCamera {};

struct CameraTemplate {
  orlax::CameraMode CameraMode = CameraMode::NoAR;
  orlax::Template<BaseCamera> Template;
};

/// The cameras that there are, by mode.
class CameraTemplatesAsset {
 public:
  CameraTemplatesAsset() = default;
  explicit CameraTemplatesAsset(std::vector<CameraTemplate> p_templates) : _CameraTemplates(std::move(p_templates)) {}

  /// None, and an error line, for a mode without a template.
  Template<BaseCamera> GetTemplate(CameraMode p_mode) const;

 private:
  std::vector<CameraTemplate> _CameraTemplates;
};

}  // namespace orlax
