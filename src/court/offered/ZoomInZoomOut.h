#pragma once

#include <memory>
#include <string>

#include "engine/render/Camera.h"

namespace orlax {

class Picture;

/// Magnifies what a camera shows, up to three times, without moving that camera: a pinch puts its picture on a
/// background, and a second camera looks at that more and more closely. While it is magnified, a click goes through to
/// what is seen there. Does nothing before `Init`.
class ZoomInZoomOut final : public Component {
 public:
  // Set by the scene. Only the zoom camera sees the background's layer.
  Ref<Picture> _ImageBackground;
  Ref<Camera> _Camera;
  std::string _LayerNameZoomTexture;

  /// Once, with the id of the camera service.
  void Init(bool p_enableZoom, const std::string& p_cameraId);
  void EnableZoom() { _canZoom = true; }
  void DisableZoom();

  void OnWake() override;
  void OnStart() override;
  void OnLateStep() override;
  void OnDestroy() override;

 private:
  void ShowZoom(bool p_shown);
  void ZoomTo(float p_fieldOfView);
  void ClickThrough() const;

  Ref<Camera> _arCamera;  // whose picture is magnified
  std::shared_ptr<RenderTexture> _renderTexture;
  float _originFieldOfView = 0;
  float _originScale = 1;
  float _firstTouchMagnitude = 0;  // pixels between the fingers when the pinch began
  float _firstZoomFOV = 0;
  bool _canZoom = false;
  bool _isInit = false;
  bool _isCurrentlyZooming = false;
  bool _isAtStart = true;
};

}  // namespace orlax
