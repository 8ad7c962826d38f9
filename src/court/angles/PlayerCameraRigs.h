#pragma once

#include <optional>

#include "court/angles/BaseCameraAngle.h"
#include "engine/animation/Curve.h"
#include "foundation/touch/Drag.h"

namespace orlax {

class TrackingPlayer;
struct PinchData;

/// Base of the cameras that go with a player or stand over the pitch, and that a drag turns for as long as it lasts.
/// Stands on the virtual camera's object.
class CameraPlayerExtension : public CameraExtension, public IResettableCamera {
 public:
  // Nearer to the ball than the first one looks where the player does, farther than the second one to the ball
  float _ThreshDist1 = 1;
  float _ThreshDist2 = 2;

  void SetBall(const Ref<SceneObject>& p_ball) { _ball = p_ball; }
  void SetPlayer(const TrackingPlayer& p_player);
  bool IsLive() const;
  void ResetCamera() override {}

  void OnEnable() override {
    _isDragging = false;
    _view.reset();
  }
  void OnStart() override;

 protected:
  virtual void OnDragBegin(const DragData& p_data);
  virtual void OnDrag(const DragData& p_data) = 0;
  virtual void OnDragEnd(const DragData& p_data);

  bool IsDragging() const { return _isDragging; }
  /// How far the finger is from where the drag began, as shares of the screen's size.
  Vector2 Dragged(const DragData& p_data) const;

  /// From the player to the ball, or where he faces.
  Vector3 CameraDirection() const;
  /// Turns to a view, downward and heading in degrees, as fast as eyes can follow: balls jump, and players spin around.
  Vector2 TurnTo(Vector2 p_view, float p_deltaTime);

  Ref<SceneObject> _ball;    // none until it is seen
  Ref<SceneObject> _player;  // his hips, or where he is

 private:
  std::optional<Vector3> _view;  // none until it is shown
  Vector3 _turning;              // degrees in a second
  Vector2 _touchPos;
  bool _isDragging = false;
};

/// A drag pulls the view aside like a rubber band, which springs back.
class ElasticCameraRig : public CameraPlayerExtension {
 public:
  // Degrees; the most to which a finger can pull, up and down and sideways
  float _ElasticMaxOffsetX = 30;
  float _ElasticMaxOffsetY = 30;
  float _ElasticSensitivity = 40;  // degrees for the whole screen
  float _SpringStiffness = 100;
  float _SpringDamping = 20;
  float _SpringRestThreshold = 0.01f;

 protected:
  /// Degrees up and down, and sideways.
  Vector2 ElasticOffset() const { return _elasticOffset; }

  void OnDragBegin(const DragData& p_data) override;
  void OnDrag(const DragData& p_data) override;
  void OnDragEnd(const DragData& p_data) override;

 private:
  Task<> SpringBack();

  Vector2 _elasticOffset;
  Task<> _release;
};

/// Looks at the ball from where the virtual camera is, and never up into the sky. Without a ball, or with one at his
/// feet, it looks where the player does.
class FirstPersonCameraRig final : public ElasticCameraRig {
 public:
  float _ClampXRotMin = 8;
  float _ClampXRotMax = 340;
  float _Ahead = 0;  // metres from what the camera follows to the eyes

  FirstPersonCameraRig();
  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
};

/// Always looks the same way.
class TacticalCameraRig final : public ElasticCameraRig {
 public:
  Vector3 _DefaultRotation{50, 0, 0};

  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;
};

/// Behind a player, looking to the ball over his shoulder. A drag goes around him, and the view eases back after it.
class ThirdPersonCameraRig final : public CameraPlayerExtension {
 public:
  float _CamDistance = 10;
  float _CamHeight = 3;
  float _OffsetLookAt = 2;
  // Degrees that a drag over the whole screen turns
  float _SensitivityRotY = 270;
  float _SensitivityRotX = 25;
  // How it eases back
  float _Duration = 0;  // seconds
  Curve _Curve;
  // A pinch changes the lens
  bool _EnableFovZoom = false;
  float _FovMin = 30;
  float _FovMax = 70;
  float _FovSensitivity = 50;

  void OnStart() override;
  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;

 private:
  void OnDragBegin(const DragData& p_data) override;
  void OnDrag(const DragData& p_data) override;
  void OnDragEnd(const DragData& p_data) override;
  void OnPinch(const PinchData& p_data);
  Task<> EaseBack();

  Vector2 _automatic;  // the view without a person's turn: downward, heading
  std::optional<Vector2> _turned;
  Vector2 _startTurned;
  std::optional<float> _currentFov;
  Task<> _release;
};

}  // namespace orlax
