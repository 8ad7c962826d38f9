/*
 * Adjusts the virtual camera's state at its last stage, after the angles have handed over a player
 * and a ball. The rigs that follow a player work out a direction from both and smooth it with
 * TurnTo; the tactical one starts from a fixed rotation. Drags do not move the camera themselves:
 * they change an offset or a turned view that AfterStage reads, and at their end a coroutine takes
 * it back over the following frames.
 */
#include "court/angles/PlayerCameraRigs.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"
#include "foundation/touch/Pinch.h"
#include "foundation/touch/TouchInputManager.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax {

// --- Dragging

bool CameraPlayerExtension::IsLive() const {
  const Ref<VirtualCamera> camera = GetVirtualCamera();
  return camera && camera->IsLive();
}

void CameraPlayerExtension::SetPlayer(const TrackingPlayer& p_player) {
  const auto* skeleton = dynamic_cast<const TrackingPlayerSkeleton*>(&p_player);
  // Hips for a player with a skeleton, else his own object.
  _player = skeleton && skeleton->SkeletonController()
                ? skeleton->SkeletonController()->GetAvatarBonePositionTransform(Joint::Hips)
                : Ref<SceneObject>(p_player.Object());
  // Makes TurnTo start at the new player's view instead of swinging over from the former one.
  _view.reset();
}

// Needs _player, which the callers check. The result has no fixed length, so only its angles may
// be used.
Vector3 CameraPlayerExtension::CameraDirection() const {
  if (!_ball) return _player->Forward();
  const Vector3 toBall = _ball->Position() - _player->Position();
  // Measured on the ground, so a ball high above him still counts as near.
  const float distance = std::hypot(toBall.x, toBall.z);
  // With thresholds 1 and 2, a ball 1.5 away gives a share of 0.5: half his forward direction,
  // half the way to the ball.
  return Lerp(_player->Forward(), toBall, InverseLerp(_ThreshDist1, _ThreshDist2, distance));
}

Vector2 CameraPlayerExtension::TurnTo(Vector2 p_view, float p_deltaTime) {
  constexpr float seconds = 0.35f;
  // The first view is taken as it is, with no turning speed left over from before.
  if (!_view) {
    _view = Vector3(p_view.x, p_view.y, 0);
    _turning = {};
  }
  // The shorter way round: from 350 to 10 degrees it is 20, not -340. The stored angle may thus
  // run past 360, which does no harm to a rotation.
  const Vector3 way{DeltaAngle(_view->x, p_view.x), DeltaAngle(_view->y, p_view.y), 0};
  _view = SmoothDamp(*_view, *_view + way, _turning, seconds, p_deltaTime);
  return {_view->x, _view->y};
}

void CameraPlayerExtension::OnStart() {
  TouchInputManager::RegisterToGesture<Drag>({*this, &CameraPlayerExtension::OnDragBegin},
                                             {*this, &CameraPlayerExtension::OnDrag},
                                             {*this, &CameraPlayerExtension::OnDragEnd});
}

void CameraPlayerExtension::OnDragBegin(const DragData& p_data) {
  // A refused drag leaves _isDragging false, and the rigs' OnDrag then ignores its moves.
  if (_isDragging || !IsLive() || TouchInputManager::IsTouchOfUI(true)) return;
  _isDragging = true;
  _touchPos = p_data.TouchPos;
}

void CameraPlayerExtension::OnDragEnd(const DragData&) {
  _isDragging = false;
}

Vector2 CameraPlayerExtension::Dragged(const DragData& p_data) const {
  const Screen& screen = Screen::Current();
  const Vector2 way = p_data.TouchPos - _touchPos;
  return {way.x / static_cast<float>(screen.Width()), way.y / static_cast<float>(screen.Height())};
}

// --- Like a rubber band

namespace {

/// Pulls less and less, and never beyond the most.
float Decay(float p_value, float p_most) {
  // Half the screen at a sensitivity of 40 is a pull of 20, which becomes about 9.6 where the most
  // is 30. The sign is kept, and a most of 0 switches the pull off instead of dividing by it.
  return p_most == 0 ? 0 : (1 / (std::exp(-p_value / p_most) + 1) - 0.5f) * 2 * p_most;
}

}  // namespace

void ElasticCameraRig::OnDragBegin(const DragData& p_data) {
  // Stops the spring even if the base refuses the drag; OnDragEnd starts it again without asking
  // IsDragging().
  _release.Cancel();
  CameraPlayerExtension::OnDragBegin(p_data);
}

void ElasticCameraRig::OnDrag(const DragData& p_data) {
  if (!IsDragging()) return;
  const Vector2 pulled = Dragged(p_data) * _ElasticSensitivity;
  // Turning about x tips the view up and down, so the vertical pull goes there and the horizontal
  // one to y.
  _elasticOffset = {Decay(-pulled.y, _ElasticMaxOffsetX), Decay(pulled.x, _ElasticMaxOffsetY)};
}

void ElasticCameraRig::OnDragEnd(const DragData& p_data) {
  CameraPlayerExtension::OnDragEnd(p_data);
  _release.Cancel();
  _release = SpringBack();
}

Task<> ElasticCameraRig::SpringBack() {
  constexpr float longest = 1.0f / 30;  // a longer step would make the spring swing up
  Vector2 velocity;
  const auto isMoving = [this](Vector2 p_value) {
    return std::max(std::abs(p_value.x), std::abs(p_value.y)) > _SpringRestThreshold;
  };
  // The speed counts too, as the offset may pass through zero while still moving.
  while (isMoving(_elasticOffset) || isMoving(velocity)) {
    const float time = std::min(Time::Delta(), longest);
    // A damped spring, with the speed updated before the offset. Stiffness 100 and damping 20 are
    // just critical, 20 being twice the root of 100, so it returns without swinging past.
    velocity += (velocity * -_SpringDamping - _elasticOffset * _SpringStiffness) * time;
    _elasticOffset += velocity * time;
    co_await EndOfFrame();
  }
  _elasticOffset = {};
}

FirstPersonCameraRig::FirstPersonCameraRig() {
  _ElasticMaxOffsetY = 140;
  _ElasticSensitivity = 250;
}

void FirstPersonCameraRig::AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) {
  // Once per pass only; TurnTo would otherwise advance several times.
  if (p_stage != CameraStage::Finalize || !_player) return;
  const Vector3 way = _ball ? _ball->Position() - p_state.position : _player->Forward(), direction = CameraDirection();
  // Positive is downward: a ball 1.6 below the camera and 4 away gives about 22 degrees.
  const float down = -std::atan2(way.y, std::hypot(way.x, way.z)) * RadiansToDegrees;
  const float heading = std::atan2(direction.x, direction.z) * RadiansToDegrees;
  // The offset is added after the clamp and the smoothing, so a drag acts at once and can go
  // beyond the lower limit.
  const Vector2 view = TurnTo({std::clamp(down, _ClampXRotMin, _ClampXRotMax), heading}, p_deltaTime) + ElasticOffset();
  p_state.rotation = Quaternion::Euler(view.x, view.y, 0);
  // Moves along the heading alone, so that tilting does not change the height of the eyes.
  p_state.position += Quaternion::Euler(0, view.y, 0).Forward() * _Ahead;
}

void TacticalCameraRig::AfterStage(CameraStage p_stage, CameraState& p_state, float) {
  if (p_stage != CameraStage::Finalize) return;
  p_state.rotation = Quaternion::Euler(_DefaultRotation + Vector3{ElasticOffset().x, ElasticOffset().y, 0});
}

// --- Over a player's shoulder

void ThirdPersonCameraRig::OnStart() {
  // Registers the drag; without it only pinches would arrive.
  CameraPlayerExtension::OnStart();
  if (_EnableFovZoom) {
    TouchInputManager::RegisterToGesture<Pinch>({}, {*this, &ThirdPersonCameraRig::OnPinch}, {});
  }
}

void ThirdPersonCameraRig::OnPinch(const PinchData& p_data) {
  // Nothing to change until AfterStage has taken over the camera's own field of view.
  if (!_currentFov) return;
  // A Delta of 1 means no change. At 1.2 and a sensitivity of 50, a view of 60 degrees narrows to
  // 50.
  _currentFov = std::clamp(*_currentFov - (p_data.Delta - 1) * _FovSensitivity, _FovMin, _FovMax);
}

void ThirdPersonCameraRig::OnDragBegin(const DragData& p_data) {
  CameraPlayerExtension::OnDragBegin(p_data);
  // A refused drag leaves a running EaseBack alone.
  if (!IsDragging()) return;
  _release.Cancel();
  _startTurned = _automatic;
  _turned = _startTurned;
}

void ThirdPersonCameraRig::OnDrag(const DragData& p_data) {
  if (!IsDragging()) return;
  const Vector2 dragged = Dragged(p_data);
  // Counted from the start of the drag, not added up move by move. Half the screen's width at 270
  // turns 135 degrees.
  _turned = _startTurned + Vector2(-_SensitivityRotX * dragged.y, _SensitivityRotY * dragged.x);
}

void ThirdPersonCameraRig::OnDragEnd(const DragData& p_data) {
  if (!IsDragging()) return;
  CameraPlayerExtension::OnDragEnd(p_data);
  _release.Cancel();
  _release = EaseBack();
}

Task<> ThirdPersonCameraRig::EaseBack() {
  const Vector2 start = _turned.value_or(_automatic);
  const double begin = Time::RealSinceStart();
  // Runs on real time. With a _Duration of 0 the loop is skipped and the view returns at once.
  for (float time = 0; time < _Duration; time = static_cast<float>(Time::RealSinceStart() - begin)) {
    const float share = Clamp01(_Curve.At(time / _Duration));
    // Reads _automatic anew each frame, as the player and the ball keep moving, and takes the
    // shorter way round to it.
    _turned = start + Vector2(DeltaAngle(start.x, _automatic.x), DeltaAngle(start.y, _automatic.y)) * share;
    co_await EndOfFrame();
  }
  // From here on AfterStage uses the automatic view again.
  _turned.reset();
}

void ThirdPersonCameraRig::AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) {
  if (p_stage != CameraStage::Finalize || !_player) return;
  const Vector3 toGame = Quaternion::LookRotation(CameraDirection()).EulerAngles();
  const Vector2 view = TurnTo({toGame.x, toGame.y}, p_deltaTime);
  const Vector3 direction = Quaternion::Euler(view.x, view.y, 0).Forward();
  // A turned heading also moves the camera around the player, since the position below is set back
  // along it.
  const Quaternion heading =
      _turned ? Quaternion::Euler(0, _turned->y, 0) : Quaternion::LookRotation({direction.x, 0, direction.z});
  p_state.position = p_state.position - heading.Forward() * _CamDistance;
  // A fixed height, whatever the followed object's own.
  p_state.position.y = _CamHeight;
  const Vector3 point = _player->Position() + direction * _OffsetLookAt;
  const Vector3 angles = Quaternion::LookRotation(point - p_state.position).EulerAngles();
  // Kept up to date during a drag too, because EaseBack aims at it.
  _automatic = {angles.x, angles.y};
  const Vector2 shown = _turned.value_or(_automatic);
  p_state.rotation = Quaternion::Euler(shown.x, shown.y, 0);
  if (!_EnableFovZoom) return;
  if (!_currentFov) _currentFov = p_state.fieldOfView;
  p_state.fieldOfView = *_currentFov;
}

}  // namespace orlax
