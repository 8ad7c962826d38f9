/*
 * Lets touches and the mouse wheel move the camera around the court. Gestures change a target
 * position and rotation, and `OnLateStep` brings the camera a share of the way there in each
 * frame. Two things decide whether a gesture counts: `_follow` tells what has hold of the camera,
 * and `CurrentCameraState` which gesture is under way. A touch takes hold first and makes the
 * camera's present place the target; then a gesture claims the state in `Begin` and gives it back
 * at its end. The mode from `Build` decides what each gesture does.
 */
#include "court/CameraInteractionHandler.h"

#include <algorithm>
#include <cmath>

#include "app_shell/analytics/Analytics.h"
#include "court/PitchController.h"
#include "engine/cameras/CameraBrain.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "foundation/touch/TouchInputManager.h"

namespace orlax {

namespace {

ProcessWide<Ref<CameraInteractionHandler>> s_instance;

// Pixels and ratios count as they did in a sixtieth of a second, so that a gesture does the same at any frame rate.
constexpr float s_frame = 1.0f / 60;
constexpr float ROTATION_FACTOR = 4;
constexpr float DRAG_FACTOR = 2;
constexpr float DRAG2_FACTOR = 3;
constexpr float TOUCH_SCALE_FACTOR = 25;
constexpr float LERP_VALUE = 0.3f;

/// The share of the way to the target that the picture makes in this frame. A longer frame makes no more than the usual
/// share, or a pan, which goes by the picture, would swing.
float FollowShare() {
  // At 60 frames a second this is 0.3. At 120 it is about 0.16, and two such frames together make
  // 0.3 again. At 30 it would be 0.51 and is held at 0.3.
  return std::min(LERP_VALUE, 1 - std::pow(1 - LERP_VALUE, Time::Delta() / s_frame));
}

std::string InteractionOf(CameraInteractionHandler::CameraState p_state) {
  using enum CameraInteractionHandler::CameraState;
  // The other states give an empty text, which `LogAnalyticsMoveCourt` leaves out of the log.
  return p_state == Drag ? "Turn" : p_state == Drag2 ? "Move" : p_state == Pinch ? "Zoom" : "";
}

}  // namespace

// --- Life

Ref<CameraInteractionHandler> CameraInteractionHandler::Instance() {
  return *s_instance;
}

void CameraInteractionHandler::OnWake() {
  // The first one to wake stays the instance; a later one removes its own object.
  if (*s_instance) {
    Object().Destroy();
  } else {
    *s_instance = *this;
  }
}

void CameraInteractionHandler::OnDestroy() {
  UnregisterTouchInputs();
}

void CameraInteractionHandler::Build(std::string_view p_instanceId, const Ref<Camera>& p_camera, CameraMode p_mode) {
  if (p_mode == CameraMode::None) return;
  _camera = p_camera;
  _cameraMode = p_mode;
  _pitchRoot = Builder<IPitchController>::GetInstance(p_instanceId)->PitchRoot();
}

void CameraInteractionHandler::RegisterTouchInputs() {
  // A second call changes nothing, so no gesture is heard twice.
  if (!std::exchange(_isEnabled, true)) ListenToTouches(true);
}

void CameraInteractionHandler::UnregisterTouchInputs() {
  if (!std::exchange(_isEnabled, false)) return;
  if (TouchInputManager::Instance()) ListenToTouches(false);
  // Nobody will tell the end of what is under way.
  _follow = Follow::None;
  CurrentCameraState.SetValue(CameraState::None);
}

void CameraInteractionHandler::ListenToTouches(bool p_listen) {
  using Self = CameraInteractionHandler;
  // Adding and removing share one list, so that whatever is registered is also unregistered with
  // the same methods. The first argument carries nothing but the gesture's type.
  const auto listen = [&]<class T>(std::type_identity<T>, auto p_begin, auto p_performed, auto p_end) {
    using Listener = typename T::Listener;
    const Listener begin(*this, p_begin), performed(*this, p_performed), end(*this, p_end);
    if (p_listen) {
      TouchInputManager::RegisterToGesture<T>(begin, performed, end);
    } else {
      TouchInputManager::UnregisterToGesture<T>(begin, performed, end);
    }
  };
  listen(std::type_identity<Pinch>(), &Self::OnPinchBegin, &Self::OnPinch, &Self::OnPinchEnd);
  listen(std::type_identity<Drag>(), &Self::OnDragBegin, &Self::OnDrag, &Self::OnEnd<CameraState::Drag, DragData>);
  listen(std::type_identity<DragX>(), &Self::OnDragXBegin, &Self::OnDragX, &Self::OnEnd<CameraState::DragX, DragData>);
  listen(std::type_identity<DragY>(), &Self::OnDragYBegin, &Self::OnDragY, &Self::OnEnd<CameraState::DragY, DragData>);
  listen(std::type_identity<Drag2>(), &Self::OnDrag2Begin, &Self::OnDrag2, &Self::OnEnd<CameraState::Drag2, Drag2Data>);
  listen(std::type_identity<Rotate>(), &Self::OnRotateBegin, &Self::OnRotate,
         &Self::OnEnd<CameraState::Rotate, RotationData>);
  const TouchInputManager::TouchListener touch(*this, &Self::OnTouch);
  if (p_listen) {
    TouchInputManager::RegisterToTouch(touch);
  } else {
    TouchInputManager::UnregisterToTouch(touch);
  }
}

void CameraInteractionHandler::EnableZoom() {
  // Enabling and disabling swap two fields of view: each notes the one it finds and brings back
  // the one that the other has noted, if that is above 0.
  _editorFOVWhenEnablingZoom = _camera->fieldOfView;
  if (_editorFOVWhenDisablingZoom > 0) _camera->fieldOfView = _editorFOVWhenDisablingZoom;
}

void CameraInteractionHandler::DisableZoom() {
  _editorFOVWhenDisablingZoom = _camera->fieldOfView;
  if (_editorFOVWhenEnablingZoom > 0) _camera->fieldOfView = _editorFOVWhenEnablingZoom;
}

// --- Following the touch

bool CameraInteractionHandler::HasPicture() const {
  const Ref<CameraBrain> brain = _camera->GetComponent<CameraBrain>();
  // Without a brain on the camera, or with a free one, the camera is ours to move. Otherwise
  // `OnLateStep` leaves it where it is.
  return !brain || brain->IsFree();
}

void CameraInteractionHandler::TakePicture() {
  const SceneObject& camera = _camera->Object();
  _newPositionCamera = camera.Position();
  _newRotationCamera = camera.Rotation();
  // Needed before the pivot, which lies this far straight ahead. Turns go around that point, not
  // around the middle of the court.
  _pitchDist = CourtDepth();
  _pivotPoint = _newPositionCamera + camera.Forward() * _pitchDist;
}

void CameraInteractionHandler::OnTouch(bool p_isTouchDown, const Finger*) {
  if (!p_isTouchDown) {
    if (_follow == Follow::Touch) Release();
    return;
  }
  // Taking the picture again for another finger would drop the way that is still to go.
  if (_follow == Follow::Touch) return;
  // The wheel's pinch may still have the state, which would keep out the gestures of the touch
  // that takes over.
  if (_follow == Follow::Wheel) CurrentCameraState.SetValue(CameraState::None);
  OnTouchDown();
}

void CameraInteractionHandler::OnTouchDown() {
  // From rest, a touch on the interface leaves `_follow` at `None`, and `Begin` then refuses the
  // gestures that come of it.
  if (!_camera || TouchInputManager::IsTouchOfUI()) return;
  TakePicture();
  _follow = Follow::Touch;
}

void CameraInteractionHandler::Release() {
  constexpr float glide = 0.9f;  // of what is still left to go
  const SceneObject& camera = _camera->Object();
  // The target is drawn back a little: with 10 still to go, the camera glides on for 9.
  _newPositionCamera = Lerp(camera.Position(), _newPositionCamera, glide);
  _newRotationCamera = Slerp(camera.Rotation(), _newRotationCamera, glide);
  _follow = Follow::Release;
  LogAnalyticsMoveCourt(InteractionOf(CurrentCameraState.Value()));
}

void CameraInteractionHandler::OnLateStep() {
  if (_follow == Follow::None || !_camera) return;
  if (!HasPicture()) {
    // While the brain has the camera, the target keeps up with it, so that taking over starts from
    // where the camera is by then.
    TakePicture();
    return;
  }
  SceneObject& camera = _camera->Object();
  const float share = FollowShare();
  camera.SetPositionAndRotation(Lerp(camera.Position(), _newPositionCamera, share),
                                Slerp(camera.Rotation(), _newRotationCamera, share));
  // Measured again after the step, since `PointUnder` needs the depth that fits the new place.
  _pitchDist = CourtDepth();
  const bool isThere =
      Distance(camera.Position(), _newPositionCamera) < 0.001f && Angle(camera.Rotation(), _newRotationCamera) < 0.01f;
  // A finger or the wheel keeps its hold even when the camera has reached the target; what ends
  // here is the glide after a release.
  if (_follow == Follow::Release && isThere) _follow = Follow::None;
}

// --- Gestures

bool CameraInteractionHandler::Begin(CameraState p_state) {
  const bool isOneFinger =
      p_state == CameraState::Drag || p_state == CameraState::DragX || p_state == CameraState::DragY;
  // Only the wheel can still zoom then.
  if (isOneFinger && CurrentCameraState.Value() == CameraState::Pinch) CurrentCameraState.SetValue(CameraState::None);
  const bool isBusy = _follow == Follow::None || CurrentCameraState.Value() != CameraState::None;
  if (isBusy || TouchInputManager::IsTouchOfUI()) return false;
  // Asked before the state is set, because those who hear of the state may free the camera within
  // that call. The old target would then pull it away from where it stands.
  const bool hadPicture = HasPicture();
  CurrentCameraState.SetValue(p_state);
  if (!hadPicture) TakePicture();  // an angle that hears of the gesture leaves it to us
  LogAnalyticsMoveCourt(InteractionOf(p_state));
  return true;
}

template <CameraInteractionHandler::CameraState State, class Data>
void CameraInteractionHandler::OnEnd(const Data&) {
  // A gesture that was refused still reports its end, which must not end the one that has the
  // state.
  if (IsIn(State)) CurrentCameraState.SetValue(CameraState::None);
}

void CameraInteractionHandler::OnPinchBegin(const PinchData& p_data) {
  const bool isWheel = p_data.Magnitude == 0;
  if (isWheel && _follow != Follow::Touch) {
    OnTouch(true, nullptr);  // the wheel takes hold of the camera like a finger
    // `OnTouch` takes no hold over the interface or without a camera, so the result is checked
    // before it is put down to the wheel.
    if (_follow == Follow::Touch) _follow = Follow::Wheel;
  }
  Begin(CameraState::Pinch);
}

void CameraInteractionHandler::OnPinch(const PinchData& p_data) {
  if (!IsIn(CameraState::Pinch)) return;
  const float distance = Distance(CourtPosition(), _camera->Object().Position());
  const Vector3 direction = _camera->ScreenRay(p_data.Centroid).direction;
  // Steps shrink as the court comes nearer. A `Delta` of 1.2 goes 0.2 / 60 * 25, a twelfth of the
  // distance, along the ray under the fingers; one below 1 goes back.
  Move(direction * (distance * (p_data.Delta - 1) * s_frame * TOUCH_SCALE_FACTOR));
}

void CameraInteractionHandler::OnPinchEnd(const PinchData& p_data) {
  // Released first, since `Release` logs the state that `OnEnd` clears.
  if (_follow == Follow::Wheel) Release();
  OnEnd<CameraState::Pinch>(p_data);
}

void CameraInteractionHandler::OnDragBegin(const DragData& p_data) {
  // In `V3`, `DragX` and `DragY` take the place of this gesture.
  if (_cameraMode == CameraMode::V3) return;
  if (Begin(CameraState::Drag)) _touchPos = PointUnder(p_data.TouchPos);
}

void CameraInteractionHandler::OnDrag(const DragData& p_data) {
  if (!IsIn(CameraState::Drag)) return;
  // `V1` turns with one finger and moves with two; `V2` moves with one and tilts with two.
  if (_cameraMode == CameraMode::V1) {
    Orbit(p_data.DeltaPos);
  } else {
    Move(Way(p_data.TouchPos) * DRAG_FACTOR);
  }
}

void CameraInteractionHandler::OnDragXBegin(const DragData& p_data) {
  if (_cameraMode != CameraMode::V3) return;
  if (Begin(CameraState::DragX)) _touchPos = PointUnder(p_data.TouchPos);
}

void CameraInteractionHandler::OnDragX(const DragData& p_data) {
  if (IsIn(CameraState::DragX)) Move(Way(p_data.TouchPos) * DRAG_FACTOR);
}

void CameraInteractionHandler::OnDragYBegin(const DragData&) {
  if (_cameraMode == CameraMode::V3) Begin(CameraState::DragY);
}

void CameraInteractionHandler::OnDragY(const DragData& p_data) {
  if (IsIn(CameraState::DragY)) Orbit(p_data.DeltaPos);
}

void CameraInteractionHandler::OnDrag2Begin(const Drag2Data& p_data) {
  if (_cameraMode == CameraMode::V3) return;
  Begin(CameraState::Drag2);
  _touchPos = PointUnder(p_data.Centroid);  // also when a pinch has the camera: see below
}

void CameraInteractionHandler::OnDrag2(const Drag2Data& p_data) {
  if (_cameraMode == CameraMode::V1 && _follow == Follow::Touch && !TouchInputManager::IsTouchOfUI()) {
    // Two fingers may move and pinch at once. They move in the plane of the picture.
    const Vector3 way = Way(p_data.Centroid);
    // Without the part along the view, moving doesn't zoom as well: for a view along z, a way of
    // (3, 1, 4) becomes (3, 1, 0).
    Move((way - Project(way, _camera->Object().Forward())) * DRAG2_FACTOR);
  } else if (_cameraMode == CameraMode::V2 && IsIn(CameraState::Drag2)) {
    // The sideways part is dropped, as `V2` leaves the heading to `OnRotate`.
    Orbit({0, p_data.DeltaPos.y});
  }
}

void CameraInteractionHandler::OnRotateBegin(const RotationData&) {
  if (_cameraMode != CameraMode::V1) Begin(CameraState::Rotate);
}

void CameraInteractionHandler::OnRotate(const RotationData& p_data) {
  // The angle gives the amount and the vector's z the direction: 5 with a z of -2 turns by -5.
  if (IsIn(CameraState::Rotate)) Turn(0, std::copysign(p_data.AngleOffset, p_data.LrVector.z));
}

void CameraInteractionHandler::LogAnalyticsMoveCourt(const std::string& p_interactionType) {
  if (!p_interactionType.empty()) Analytics::LogEvent("Interact_Pitch_Service", {{"Action", p_interactionType}});
}

// --- Moving the target

Vector3 CameraInteractionHandler::CourtPosition() const {
  // Without a root, the court counts as standing at the origin.
  return _pitchRoot ? _pitchRoot->Position() : Vector3();
}

float CameraInteractionHandler::CourtDepth() const {
  constexpr float least = 6;  // beside the net, the court's middle is no way in front of the camera
  const SceneObject& camera = _camera->Object();
  // Depth runs along the view: a court 20 ahead and 15 to the side is 20 deep, and one behind the
  // camera counts as 6.
  return std::max(Dot(CourtPosition() - camera.Position(), camera.Forward()), least);
}

Vector3 CameraInteractionHandler::PointUnder(Vector2 p_screenPoint) const {
  return _camera->ScreenToWorld({p_screenPoint.x, p_screenPoint.y, _pitchDist});
}

Vector3 CameraInteractionHandler::Way(Vector2 p_screenPoint) {
  const Vector3 point = PointUnder(p_screenPoint);
  // Leads from the new point back to the old one, so the camera goes against the finger and the
  // court seems to go with it. Keeping the new point makes each call give just the way since the
  // last.
  return std::exchange(_touchPos, point) - point;
}

void CameraInteractionHandler::Orbit(Vector2 p_pixels) {
  // 150 pixels make 10 degrees: 150 / 60 * 4.
  const Vector2 degrees = p_pixels * (s_frame * ROTATION_FACTOR);
  const float before = DeltaAngle(0, _newRotationCamera.EulerAngles().x);
  const float now = before - degrees.y;
  // Past a limit, a tilt that leads back is still allowed. If the limit is 80 and the camera is at
  // 85, 83 passes and 86 doesn't.
  const bool isLowEnough = now <= GetMaxPitchAngle() || now < before;
  const bool isHighEnough = now >= GetMinPitchAngle() || now > before;
  const float tilt = isLowEnough && isHighEnough ? -degrees.y : 0;
  // Who can't go lower still goes around.
  if (!Turn(tilt, degrees.x)) Turn(0, degrees.x);
}

bool CameraInteractionHandler::Turn(float p_tilt, float p_heading) {
  const Quaternion turn =
      Quaternion::AngleAxis(p_heading, Vector3::Up()) * Quaternion::AngleAxis(p_tilt, _newRotationCamera.Right());
  const Vector3 position = _pivotPoint + turn * (_newPositionCamera - _pivotPoint);
  if (!IsCameraPositionOk(position)) return false;
  _newPositionCamera = position;
  // Looking at the pivot anew, instead of adding the turn to the old rotation, keeps roll and
  // rounding errors from piling up.
  _newRotationCamera = Quaternion::LookRotation(_pivotPoint - position);
  return true;
}

void CameraInteractionHandler::Move(Vector3 p_step) {
  const Vector3 position = _newPositionCamera + p_step;
  if (!IsCameraPositionOk(position)) return;
  const float isOffBy = ViewIsOffBy(position, _newRotationCamera);
  // A view that is off may come back step by step: from 3 to 2 passes, from 3 to 3 or 4 doesn't.
  if (isOffBy > 0 && isOffBy >= ViewIsOffBy(_newPositionCamera, _newRotationCamera)) return;
  _newPositionCamera = position;
}

bool CameraInteractionHandler::IsCameraPositionOk(Vector3 p_position) const {
  constexpr float rounding = 0.0001f;
  const auto distance = [&](Vector3 p_from) { return Distance(p_from, CourtPosition()); };
  // A camera that is past a limit already may stay or come back, but go no further: with a least
  // height of 2 and the camera at 1.5, 1.5 passes and 1.4 doesn't. Without `rounding`, the strict
  // comparisons would refuse even a turn that keeps height and distance.
  return p_position.y > std::min(GetMinPitchDist(), _newPositionCamera.y - rounding) &&
         distance(p_position) < std::max(GetMaxPitchDist(), distance(_newPositionCamera) + rounding);
}

}  // namespace orlax
