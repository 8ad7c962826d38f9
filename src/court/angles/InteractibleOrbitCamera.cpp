/*
 * Turns gestures and two keys into three adjusters (lens, rotation, height) and writes them into
 * the camera's state while the virtual camera is being computed. AfterStage places the camera in
 * the body stage and sets the lens in the aim stage, on top of what the framing asks for. The aim
 * stage also refreshes the lens limits that OnStep and OnPinch clamp to. One shared state lets a
 * drag or a pinch run, but not both at once.
 */
#include "court/angles/InteractibleOrbitCamera.h"

#include <algorithm>
#include <cmath>

#include "app_shell/analytics/Analytics.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/cameras/GroupFraming.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/render/Screen.h"
#include "foundation/touch/Drag.h"
#include "foundation/touch/Pinch.h"
#include "foundation/touch/TouchInputManager.h"

namespace orlax {

bool InteractibleOrbitCamera::IsLive() const {
  const Ref<VirtualCamera> camera = GetVirtualCamera();
  return camera && camera->IsLive();
}

void InteractibleOrbitCamera::OnStart() {
  using Self = InteractibleOrbitCamera;
  _framing = GetComponent<GroupFraming>();
  _first = _Adjuster;
  TouchInputManager::RegisterToGesture<Pinch>({*this, &Self::OnPinchBegin}, {*this, &Self::OnPinch},
                                              {*this, &Self::OnPinchEnd});
  TouchInputManager::RegisterToGesture<Drag>({*this, &Self::OnDragBegin}, {*this, &Self::OnDrag},
                                             {*this, &Self::OnDragEnd});
}

void InteractibleOrbitCamera::OnStep() {
  constexpr float share = 0.005f;
  const Input& input = Input::Current();
  const float keys =
      (input.IsHeld(static_cast<Key>('G')) ? 1.0f : 0.0f) - (input.IsHeld(static_cast<Key>('H')) ? 1 : 0);
  // With the sensitivity of 50, G adds 50 * 0.005 = 0.25 degrees in each step and H takes as much
  // away; both together cancel out.
  _Adjuster.Fov = std::clamp(_Adjuster.Fov + keys * _SensitivityFov * share, _minAdjusterFOV, _maxAdjusterFOV);
  if (_state == State::Drag) _lastTimeDragging = Time::RealSinceStart();
}

void InteractibleOrbitCamera::AfterStage(CameraStage p_stage, CameraState& p_state, float) {
  if (p_stage == CameraStage::Body) {
    const float angle = _Adjuster.Rot * DegreesToRadians;
    // Zero degrees lies on the positive z side. The initial 180 with a height of 56 gives about
    // (0, 56, -56.5).
    p_state.position = {_EllipseMax.x * std::sin(angle), _Adjuster.Height, _EllipseMax.y * std::cos(angle)};
  }
  if (p_stage != CameraStage::Aim) return;
  // The lens stays as last shown during a drag, so the framing can't zoom while the camera goes
  // round.
  if (_state == State::Drag) {
    p_state.fieldOfView = _shownFov;
    return;
  }
  constexpr float narrowest = 10;
  // Both limits are relative to the framing: if it asks for 40 degrees, the adjuster may go from
  // -30 to 30, and the sum stays within 10 to 70.
  _minAdjusterFOV = narrowest - p_state.fieldOfView;
  _maxAdjusterFOV = _WidestView - p_state.fieldOfView;
  _Adjuster.Fov = std::clamp(_Adjuster.Fov, _minAdjusterFOV, _maxAdjusterFOV);
  // After a drag the framing comes back gently.
  const bool isGentle = _state == State::None && Time::RealSinceStart() - _lastTimeDragging < 1;
  const float wanted = p_state.fieldOfView + _Adjuster.Fov;
  // Each gentle pass covers a tenth of what is left: from 40 towards 50 it shows 41, then 41.9. A
  // pinch follows at once.
  _shownFov = isGentle ? Lerp(_shownFov, wanted, 0.1f) : wanted;
  p_state.fieldOfView = _shownFov;
}

bool InteractibleOrbitCamera::Begin(State p_state) {
  if (_state != State::None || !IsLive() || TouchInputManager::IsTouchOfUI(true)) return false;
  _state = p_state;
  _start = _Adjuster;
  Analytics::LogEvent("Interact_Pitch_Service", {{"Action", p_state == State::Drag ? "Turn" : "Zoom"},
                                                 {"Angle", MultiAnglesController::CurrentAngleName()}});
  return true;
}

void InteractibleOrbitCamera::OnDragBegin(const DragData& p_data) {
  if (!Begin(State::Drag)) return;
  _touchPos = p_data.TouchPos;
  if (_framing) _framing->softZone = {};
}

void InteractibleOrbitCamera::OnDrag(const DragData& p_data) {
  if (_state != State::Drag) return;
  const Screen& screen = Screen::Current();
  const Vector2 way = p_data.TouchPos - _touchPos;
  // Measured from where the drag began, not from the last event, so rounding doesn't add up.
  _Adjuster.Rot = Repeat(_start.Rot + _SensitivityRot * way.x / static_cast<float>(screen.Width()), 360);
  _Adjuster.Height = std::clamp(_start.Height - _SensitivityHeight * way.y / static_cast<float>(screen.Height()),
                                _AdjusterHeightMin, _AdjusterHeightMax);
}

void InteractibleOrbitCamera::OnDragEnd(const DragData&) {
  if (_state == State::Drag) _state = State::None;
  if (_framing) _framing->softZone = {0.3f, 0.3f};
}

void InteractibleOrbitCamera::OnPinchBegin(const PinchData&) {
  if (!Begin(State::Pinch)) return;
  _spread = 1;
  _startFov = _shownFov;
}

void InteractibleOrbitCamera::OnPinch(const PinchData& p_data) {
  if (_state != State::Pinch) return;
  // The floor keeps the division below from blowing up.
  _spread *= std::max(p_data.Delta, 0.01f);
  // Fingers twice as far apart on a 40 degree picture add 40 * (1 / 2 - 1) = -20 degrees, which
  // halves the view.
  _Adjuster.Fov = std::clamp(_start.Fov + _startFov * (1 / _spread - 1), _minAdjusterFOV, _maxAdjusterFOV);
}

void InteractibleOrbitCamera::OnPinchEnd(const PinchData&) {
  if (_state == State::Pinch) _state = State::None;
}

}  // namespace orlax
