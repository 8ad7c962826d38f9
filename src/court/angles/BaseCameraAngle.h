#pragma once

#include <string>
#include <string_view>

#include "engine/cameras/VirtualCamera.h"
#include "engine/core/Callback.h"

namespace orlax {

class TrackingPlayer;
class TrackingPlayersController;

/// The angles of team sports that the application knows by name. A tennis angle is `None`.
enum class AngleId { None, Broadcast, Tactical, ThirdPerson, FirstPerson };
namespace AngleNames {
AngleId FromNameToId(std::string_view p_name);
}

/// How the picture goes from angle to angle, and how the free camera sees. Set by the scene.
struct MultiAnglesConfig {
  // Where the camera of an angle goes when it has nothing to show, and no off-time camera
  Vector3 BasePosition{0, 27.5f, -56.5f};
  Vector3 BaseEulerRotation{35, 0, 0};
  /// Vertical, in degrees. The same as that of the angles, or the first touch zooms.
  float BaseCameraFOV = 50;
  float TransitionTime = 0.4f;  // seconds
  /// A narrower picture shows as much from side to side as one of this width by height.
  float LeastAspect = 16.0f / 9;
};

/// A part of an angle that a person can move, and that goes back to its start.
class IResettableCamera {
 public:
  virtual ~IResettableCamera() = default;
  virtual void ResetCamera() = 0;
};

/// A place to look from that a person can choose. It owns one virtual camera and shows or hides it; the multi-angle
/// controller says when.
///
/// In team sports it may hand over to a second, off-time camera while no match is going on: outside the playing
/// periods, when something exceptional has stopped it, or without enough players on the pitch.
class BaseCameraAngle : public Component {
 public:
  static constexpr int MIN_PLAYER_COUNT = 15;

  // Set by the scene
  Ref<VirtualCamera> VirtualCameraBase;
  bool UseOffTimeCameraOverBaseConfig = false;
  Ref<VirtualCamera> OffTimeCameraBase;
  bool GoToOffTimeInPausePeriod = false;

  MultiAnglesConfig CameraConfig;  // set by the multi-angle controller

  /// The callback says whether the off-time camera has taken over.
  virtual void Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime);
  /// Ends what `Init` began.
  virtual void DestroyAngle();
  /// Whether a gesture on the court leaves this angle for the free camera.
  virtual bool ExitAngleWhenInteraction() const { return true; }
  /// Shown again while it is shown, it puts back what a person has moved.
  virtual void Show();
  virtual void Hide();
  /// Looks from another place. The picture goes there if it shows this angle.
  void SetVirtualCamera(const Ref<VirtualCamera>& p_camera);

 protected:
  virtual void TryShowCamera();
  virtual void OnPlayersOnPitchAdded(const Ref<TrackingPlayer>& p_newPlayer);
  virtual void OnPlayersOnPitchRemoved(const Ref<TrackingPlayer>& p_oldPlayer);
  virtual void MoveToBaseOrOfftimeCamera();
  virtual void MoveToAngleCamera();
  void MoveToConfig(const MultiAnglesConfig& p_config);

  bool IsAngleDisplayed() const { return _isAngleDisplayed; }
  bool HasEnoughPlayers() const;
  /// Tells of all players of an instance who are on the pitch, and of those who come and go. Once; without such players
  /// there is an error line.
  void FollowPlayers(const std::string& p_instanceId, const std::string& p_whoAsks = "Player Angle");
  const Ref<TrackingPlayersController>& PlayersController() const { return _playersController; }

 private:
  void OnPeriodIdChanged(const int& p_oldPeriod, const int& p_newPeriod);
  void OnExceptionalStatusChanged(const std::string& p_oldStatus, const std::string& p_newStatus);
  bool IsPlaying() const;
  Task<> LookAgain();

  Ref<TrackingPlayersController> _playersController;
  Callback<bool> _switchedToOffTime;
  Task<> _lookAgain;
  int _currentPeriod = 0;
  bool _isAngleDisplayed = false;
};

/// A fixed angle that gestures don't leave.
class UpCameraAngle final : public BaseCameraAngle {
 public:
  bool ExitAngleWhenInteraction() const override { return false; }
};

}  // namespace orlax
