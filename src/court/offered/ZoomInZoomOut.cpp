/*
 * Redirects the watched camera's picture into a render texture, shows it on a background, and lets
 * a second camera look at that with a narrowing field of view. OnLateStep follows the pinch: its
 * first frame shows the zoom and stores the start values, later frames go to ZoomTo, and its end
 * hides the zoom if it is back at the start. ShowZoom switches the target, the background and the
 * zoom camera together.
 */
#include "court/offered/ZoomInZoomOut.h"

#include <algorithm>

#include "court/CameraController.h"
#include "engine/input/Input.h"
#include "engine/interface/Picture.h"
#include "engine/render/Screen.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Layers.h"
#include "foundation/picture/Utils.h"
#include "foundation/touch/InteractablesManager.h"

namespace orlax {

namespace {
constexpr Vector3 s_apart{100, 100, 100};  // where the zoom camera sees nothing but the background
constexpr float s_most = 3;                // times larger
}  // namespace

void ZoomInZoomOut::OnWake() {
  const Screen& screen = Screen::Current();
  _renderTexture = std::make_shared<RenderTexture>(screen.Width(), screen.Height(), PixelFormat::ColorFloat);
  _ImageBackground->SetTexture(_renderTexture);
  _arCamera = Camera::Main();
}

void ZoomInZoomOut::OnStart() {
  if (!_isInit) ShowZoom(false);
}

void ZoomInZoomOut::Init(bool p_enableZoom, const std::string& p_cameraId) {
  // A second call does nothing, even with another id.
  if (std::exchange(_isInit, true)) return;
  _arCamera = Builder<CameraController>::GetInstance(p_cameraId)->GetCamera();
  _canZoom = p_enableZoom;
  if (p_enableZoom) {
    _Camera->target = nullptr;
    _Camera->layers = Layers::Mask({_LayerNameZoomTexture});
    _arCamera->layers = Layers::AllBut({_LayerNameZoomTexture});
    _Camera->fieldOfView = _originFieldOfView = _arCamera->fieldOfView;
    _originScale = _ImageBackground->Object().LocalScale().x;
  }
  ShowZoom(false);
}

void ZoomInZoomOut::DisableZoom() {
  _canZoom = false;
  if (!_isInit) return;
  _ImageBackground->Object().SetLocalScale(Vector3::One() * _originScale);
  _Camera->fieldOfView = _originFieldOfView;
}

void ZoomInZoomOut::OnDestroy() {
  // The camera must not keep a target that is released next; one set by others stays.
  if (_arCamera && _arCamera->target == _renderTexture) _arCamera->target = nullptr;
  _renderTexture->Release();
}

void ZoomInZoomOut::ShowZoom(bool p_shown) {
  if (_arCamera) _arCamera->target = p_shown ? _renderTexture : nullptr;
  _ImageBackground->Object().SetActive(p_shown);
  _Camera->Object().SetActive(p_shown);
  // Before Init _originFieldOfView is still 0 and must not reach the camera.
  if (!_isInit) return;
  if (!p_shown) _Camera->fieldOfView = _originFieldOfView;
  InteractablesManager::ChangeIsInZoomMode(p_shown);
}

void ZoomInZoomOut::OnLateStep() {
  if (!_canZoom || !_arCamera) return;
  const SceneObject& watched = _arCamera->Object();
  _Camera->Object().SetPositionAndRotation(watched.Position() + s_apart, watched.Rotation());
  const auto& fingers = Input::Current().Fingers();
  if (fingers.size() == 2) {
    const float magnitude = Distance(fingers[0].position, fingers[1].position);
    if (!std::exchange(_isCurrentlyZooming, true)) {
      ShowZoom(true);
      _firstTouchMagnitude = magnitude;
      _firstZoomFOV = _Camera->fieldOfView;
      InteractablesManager::ChangeIsZooming(true);
    } else {
      // Fingers twice as far apart halve the angle: from 60 degrees, 200 pixels grown to 400 give
      // 30. The check keeps fingers on one spot from dividing by zero.
      ZoomTo(magnitude > 0 ? _firstZoomFOV * _firstTouchMagnitude / magnitude : _firstZoomFOV);
    }
  } else if (std::exchange(_isCurrentlyZooming, false)) {
    // If it is still magnified, the picture stays, and the next pinch goes on from the present
    // field of view.
    if (_isAtStart) ShowZoom(false);
    InteractablesManager::ChangeIsZooming(false);
  } else if (!_isAtStart && Input::Current().WentDown(MouseButton::Left)) {
    ClickThrough();
  }
}

void ZoomInZoomOut::ZoomTo(float p_fieldOfView) {
  // Judged before clamping, as the clamped value cannot exceed the original: with an original of
  // 60, a pinch to 70 counts as the start, though the camera stays at 60.
  _isAtStart = p_fieldOfView > _originFieldOfView;
  InteractablesManager::ChangeCurrentZoomValueIsDefault(_isAtStart);
  _Camera->fieldOfView = std::clamp(p_fieldOfView, _originFieldOfView / s_most, _originFieldOfView);
  const float scale = _originScale * _originFieldOfView / _Camera->fieldOfView;
  _ImageBackground->Object().SetLocalScale(Vector3::One() * scale);
}

void ZoomInZoomOut::ClickThrough() const {
  if (Utils::IsPointerOverUIObject(0, false, Layers::Players)) return;
  constexpr float farthest = 1000;
  Ray ray = _Camera->ScreenRay(Input::Current().MousePosition());
  // The zoom camera stands s_apart from the watched one. Taking that off puts the ray back among
  // the real objects, while its direction still comes from the narrowed view.
  ray.origin = ray.origin - s_apart;
  if (const auto hit = CastRay(ray, farthest)) InteractablesManager::TryToClickViaZoom(hit->Object());
}

}  // namespace orlax
