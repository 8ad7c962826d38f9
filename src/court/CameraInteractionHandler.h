#pragma once

#include <string>
#include <string_view>

#include "engine/input/Input.h"
#include "engine/maths/Quaternion.h"
#include "engine/render/Camera.h"
#include "foundation/Observable.h"
#include "foundation/touch/Drag.h"
#include "foundation/touch/Drag2.h"
#include "foundation/touch/Pinch.h"
#include "foundation/touch/Rotate.h"

namespace orlax {

/// Lets a person walk around the court: one finger turns about it, two move along it, a pinch or the wheel comes
/// nearer.
///
///   handler.Build(Instances::Match, camera, CameraInteractionHandler::CameraMode::V1);
///   CameraInteractionHandler::EnableTouches();
///
/// Gestures move a target, which the picture follows in each late step; so it feels the same at any frame rate. While a
/// fixed angle has the picture, nothing moves until a gesture has taken it over. A touch that came down on the
/// interface does nothing here, wherever it slides.
class CameraInteractionHandler : public Component {
 public:
  /// What the gestures do. V1: one finger turns and two move. V2: one moves, two tilt, and two turn. V3: sideways
  /// moves, up and down tilts, and two turn.
  enum class CameraMode { None, V1, V2, V3 };
  enum class CameraState { None, Drag, DragX, DragY, Drag2, Pinch, Rotate };

  /// The live one, or none. A second one ends its own object.
  static Ref<CameraInteractionHandler> Instance();
  static void EnableTouches() { Instance()->RegisterTouchInputs(); }
  static void DisableTouches() { Instance()->UnregisterTouchInputs(); }
  static void EnableZoomOnEditor() { Instance()->EnableZoom(); }
  static void DisableZoomOnEditor() { Instance()->DisableZoom(); }

  /// Takes a camera, and the court of that id, which has to be built before.
  void Build(std::string_view p_instanceId, const Ref<Camera>& p_camera, CameraMode p_mode);
  void RegisterTouchInputs();
  void UnregisterTouchInputs();
  // Shown and hidden have a field of view each, and get back what they had last.
  void EnableZoom();
  void DisableZoom();

  /// What the person is doing.
  Observable<CameraState> CurrentCameraState;

  void OnWake() override;
  void OnLateStep() override;
  void OnDestroy() override;

 protected:
  // --- How far one may go. Metres from the court's centre and above the floor; degrees that the view looks down.
  virtual float GetMaxPitchDist() const { return 150; }
  virtual float GetMinPitchDist() const { return 1; }
  virtual float GetMaxPitchAngle() const { return 75; }
  virtual float GetMinPitchAngle() const { return 0; }
  /// How far a view from there is from showing the court; 0 is fine. Moving along or nearer never makes it larger.
  virtual float ViewIsOffBy(Vector3 /*p_position*/, const Quaternion& /*p_rotation*/) const { return 0; }

  virtual void OnTouch(bool p_isTouchDown, const Finger* p_finger);
  virtual void OnTouchDown();
  /// "Turn", "Move", "Zoom", or empty for what isn't told.
  virtual void LogAnalyticsMoveCourt(const std::string& p_interactionType);

 private:
  enum class Follow { None, Touch, Wheel, Release };

  void OnPinchBegin(const PinchData& p_data);
  void OnPinch(const PinchData& p_data);
  void OnPinchEnd(const PinchData& p_data);
  void OnDragBegin(const DragData& p_data);
  void OnDrag(const DragData& p_data);
  void OnDragXBegin(const DragData& p_data);
  void OnDragX(const DragData& p_data);
  void OnDragYBegin(const DragData& p_data);
  void OnDragY(const DragData& p_data);
  void OnDrag2Begin(const Drag2Data& p_data);
  void OnDrag2(const Drag2Data& p_data);
  void OnRotateBegin(const RotationData& p_data);
  void OnRotate(const RotationData& p_data);
  template <CameraState State, class Data>
  void OnEnd(const Data&);
  void ListenToTouches(bool p_listen);

  /// Whether a gesture gets the camera.
  bool Begin(CameraState p_state);
  bool IsIn(CameraState p_state) const { return CurrentCameraState.Value() == p_state; }
  /// Lets go, with a short glide.
  void Release();
  /// Goes on from what the camera shows.
  void TakePicture();
  /// No angle has it.
  bool HasPicture() const;

  Vector3 CourtPosition() const;
  /// How deep in the picture the court is.
  float CourtDepth() const;
  Vector3 PointUnder(Vector2 p_screenPoint) const;
  /// From under a finger to where that point was the last time.
  Vector3 Way(Vector2 p_screenPoint);

  void Orbit(Vector2 p_pixels);
  /// Around the pivot, in degrees. Does nothing, and says so, where that leaves the limits.
  bool Turn(float p_tilt, float p_heading);
  void Move(Vector3 p_step);
  /// Within the limits, or no farther outside than now.
  bool IsCameraPositionOk(Vector3 p_position) const;

  Ref<Camera> _camera;
  Ref<SceneObject> _pitchRoot;
  CameraMode _cameraMode = CameraMode::None;
  bool _isEnabled = false;
  float _editorFOVWhenEnablingZoom = 0;
  float _editorFOVWhenDisablingZoom = 0;

  Follow _follow = Follow::None;
  Vector3 _newPositionCamera;
  Quaternion _newRotationCamera;
  Vector3 _pivotPoint;
  Vector3 _touchPos;  // in the world, under the finger, when it last moved something
  float _pitchDist = 0;
};

}  // namespace orlax
