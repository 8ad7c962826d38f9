#pragma once

#include "court/angles/BaseCameraAngle.h"

namespace orlax {

class GroupFraming;
struct DragData;
struct PinchData;

/// Goes around the pitch on an ellipse: a drag moves along it and changes the height, a pinch or the wheel the lens.
/// Stands on the virtual camera's object, after its `GroupFraming`.
class InteractibleOrbitCamera final : public CameraExtension, public IResettableCamera {
 public:
  /// Where the camera is, and what a person changes.
  struct Adjusters {
    float Fov = 0;      // degrees more than the framing asks for
    float Rot = 180;    // on the ellipse, in degrees
    float Height = 56;  // metres; brought into the range by the first drag
  } _Adjuster;
  float _SensitivityFov = 50;  // of the keys G and H
  float _SensitivityRot = 1;   // degrees for a drag over the whole screen
  float _SensitivityHeight = 0.01f;
  Vector2 _EllipseMax{76.5f, 56.5f};  // half axes along x and z
  float _AdjusterHeightMin = 1;
  float _AdjusterHeightMax = 50;
  float _WidestView = 70;  // degrees, with what a person adds

  /// Where it stands from now on, until a person moves it.
  void SetFirst(const Adjusters& p_place) { _Adjuster = _first = p_place; }
  bool IsLive() const;
  void ResetCamera() override { _Adjuster = _first; }

  void OnEnable() override { _state = State::None; }
  void OnStart() override;
  void OnStep() override;
  void AfterStage(CameraStage p_stage, CameraState& p_state, float p_deltaTime) override;

 private:
  enum class State { None, Drag, Pinch };

  bool Begin(State p_state);
  void OnPinchBegin(const PinchData& p_data);
  void OnPinch(const PinchData& p_data);
  void OnPinchEnd(const PinchData& p_data);
  void OnDragBegin(const DragData& p_data);
  void OnDrag(const DragData& p_data);
  void OnDragEnd(const DragData& p_data);

  Ref<GroupFraming> _framing;  // may be missing
  Adjusters _first, _start;    // at the start of the scene, and of a gesture
  Vector2 _touchPos;
  float _shownFov = 0;
  float _startFov = 0;  // of a pinch
  float _spread = 1;    // how many times farther apart the fingers are than at the start
  float _minAdjusterFOV = -10;
  float _maxAdjusterFOV = 10;
  double _lastTimeDragging = -1e9;  // real time
  State _state = State::None;
};

}  // namespace orlax
