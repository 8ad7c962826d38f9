/*
 * Chooses which of an angle's two virtual cameras is active, and switches between them as the
 * match changes. Changes of the period, of the exceptional status and of the players on the pitch
 * all end in `TryShowCamera`, which does nothing while the angle is hidden and otherwise asks
 * `IsPlaying` and `HasEnoughPlayers`. Without an off-time camera both answer yes, so the angle's
 * own camera stays on. `Init` must come before these events can arrive, and `DestroyAngle` ends
 * them along with the pending wait.
 */
#include "court/angles/BaseCameraAngle.h"

#include "engine/animation/Animated.h"
#include "engine/animation/Tween.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

// The match is exact, including case and spaces; any other name gives `None`.
AngleId AngleNames::FromNameToId(std::string_view p_name) {
  if (p_name == "Broadcast") return AngleId::Broadcast;
  if (p_name == "Tactical") return AngleId::Tactical;
  if (p_name == "3rd Person") return AngleId::ThirdPerson;
  if (p_name == "1st Person") return AngleId::FirstPerson;
  return AngleId::None;
}

void BaseCameraAngle::Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) {
  // Kept before the early return, so that derived classes can rely on it in both cases.
  _switchedToOffTime = std::move(p_switchedToOffTime);
  if (!UseOffTimeCameraOverBaseConfig) return;
  if (GoToOffTimeInPausePeriod) {
    auto& match = TwoTeamsMatchInfosController::Current();
    match.PeriodId.OnValueChanged.AddListener(*this, &BaseCameraAngle::OnPeriodIdChanged);
    match.ExceptionalStatus.OnValueChanged.AddListener(*this, &BaseCameraAngle::OnExceptionalStatusChanged);
    // Listeners only hear of changes, so the present period is read here. It must be known before
    // `FollowPlayers`, whose player calls already use it.
    _currentPeriod = match.PeriodId.Value();
  }
  FollowPlayers(p_instanceId, " Angle " + Name());
}

void BaseCameraAngle::DestroyAngle() {
  auto& match = TwoTeamsMatchInfosController::Current();
  match.PeriodId.OnValueChanged.RemoveListener(*this, &BaseCameraAngle::OnPeriodIdChanged);
  match.ExceptionalStatus.OnValueChanged.RemoveListener(*this, &BaseCameraAngle::OnExceptionalStatusChanged);
  if (_playersController) {
    _playersController->PlayersOnPitch.ItemAdded.Remove(*this, &BaseCameraAngle::OnPlayersOnPitchAdded);
    _playersController->PlayersOnPitch.ItemRemoved.Remove(*this, &BaseCameraAngle::OnPlayersOnPitchRemoved);
  }
  // Otherwise the wait could end after the angle does, and switch cameras.
  _lookAgain.Cancel();
}

void BaseCameraAngle::FollowPlayers(const std::string& p_instanceId, const std::string& p_whoAsks) {
  // A derived class may ask again after `Init` has; a second pass would add the listeners and
  // report the players twice.
  if (_playersController) return;
  _playersController = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  if (!_playersController) {
    Log::Error("MULTI_ANGLE=>" + p_whoAsks + " : PlayerControllerManager is null");
    return;
  }
  auto& players = _playersController->PlayersOnPitch;
  // Players who are already there go through the same virtual method as later ones, so an override
  // sees each of them.
  for (const auto& player : players) OnPlayersOnPitchAdded(player);
  players.ItemAdded.Add(*this, &BaseCameraAngle::OnPlayersOnPitchAdded);
  players.ItemRemoved.Add(*this, &BaseCameraAngle::OnPlayersOnPitchRemoved);
}

// --- On the screen

void BaseCameraAngle::Show() {
  // Only a second `Show` resets, and only while the angle's own camera is active, not while the
  // off-time camera has taken over.
  if (_isAngleDisplayed && VirtualCameraBase->Object().IsActive()) {
    for (Component* component : VirtualCameraBase->Object().Components()) {
      if (auto* camera = dynamic_cast<IResettableCamera*>(component)) camera->ResetCamera();
    }
  }
  _isAngleDisplayed = true;
  TryShowCamera();
}

void BaseCameraAngle::Hide() {
  VirtualCameraBase->Object().SetActive(false);
  if (UseOffTimeCameraOverBaseConfig) OffTimeCameraBase->Object().SetActive(false);
  _isAngleDisplayed = false;
}

void BaseCameraAngle::SetVirtualCamera(const Ref<VirtualCamera>& p_camera) {
  if (p_camera == VirtualCameraBase) return;
  // Puts the new camera in place and turns off the old one, so that the two are never left active
  // together. The old one must exist. While the angle is hidden, the new one isn't turned on.
  std::exchange(VirtualCameraBase, p_camera)->Object().SetActive(false);
  TryShowCamera();
}

void BaseCameraAngle::TryShowCamera() {
  if (!_isAngleDisplayed) return;
  if (IsPlaying() && HasEnoughPlayers()) {
    MoveToAngleCamera();
  } else {
    MoveToBaseOrOfftimeCamera();
  }
}

void BaseCameraAngle::MoveToAngleCamera() {
  VirtualCameraBase->Object().SetActive(true);
  if (!UseOffTimeCameraOverBaseConfig) return;
  OffTimeCameraBase->Object().SetActive(false);
  // Runs on each `TryShowCamera` that ends here, for example for every player who joins a full
  // pitch, so the callback can hear the same value several times in a row.
  _switchedToOffTime(false);
}

void BaseCameraAngle::MoveToBaseOrOfftimeCamera() {
  // `TryShowCamera` of this class never takes this way, as both its checks pass without an
  // off-time camera. It serves derived classes that call the method themselves.
  if (!UseOffTimeCameraOverBaseConfig) return MoveToConfig(CameraConfig);
  VirtualCameraBase->Object().SetActive(false);
  OffTimeCameraBase->Object().SetActive(true);
  _switchedToOffTime(true);
}

void BaseCameraAngle::MoveToConfig(const MultiAnglesConfig& p_config) {
  constexpr Property lens{[](VirtualCamera& p_camera) { return p_camera.fieldOfView; },
                          [](VirtualCamera& p_camera, float p_degrees) { p_camera.fieldOfView = p_degrees; }};
  VirtualCamera& camera = *VirtualCameraBase;
  const float time = p_config.TransitionTime;
  const Quaternion rotation = Quaternion::Euler(p_config.BaseEulerRotation);
  // Movements that still run on this camera would pull against the new ones.
  Tween::KillAllOf(camera);
  Tween::To(camera, lens, p_config.BaseCameraFOV, time);
  Tween::To(camera, Animated::Position, p_config.BasePosition, time).With(Ease::InOutSine);
  Tween::To(camera, Animated::Rotation, rotation, time).With(Ease::InOutSine);
}

// --- Whether a match goes on

bool BaseCameraAngle::IsPlaying() const {
  constexpr int lastPeriod = 9;
  if (!UseOffTimeCameraOverBaseConfig || !GoToOffTimeInPausePeriod) return true;
  const auto& match = TwoTeamsMatchInfosController::Current();
  // Period 2 with an empty status is playing; period 0, period 10 or any status text is not.
  return _currentPeriod != 0 && _currentPeriod <= lastPeriod && match.ExceptionalStatus.Value().empty();
}

bool BaseCameraAngle::HasEnoughPlayers() const {
  if (!UseOffTimeCameraOverBaseConfig) return true;
  constexpr int penalties = 5;
  const int count = _playersController ? _playersController->GetPlayersOnPitchCount() : 0;
  // 16 players are enough and 15 are not, except in the penalties period, where 2 will do. Without
  // a players controller the count is 0, which is too few.
  return count > MIN_PLAYER_COUNT || (_currentPeriod == penalties && count > 1);
}

void BaseCameraAngle::OnPeriodIdChanged(const int&, const int& p_newPeriod) {
  // The new period is stored first because `IsPlaying` reads it. A repeated period does nothing.
  if (std::exchange(_currentPeriod, p_newPeriod) != p_newPeriod) TryShowCamera();
}

void BaseCameraAngle::OnExceptionalStatusChanged(const std::string&, const std::string&) {
  TryShowCamera();
}

void BaseCameraAngle::OnPlayersOnPitchAdded(const Ref<TrackingPlayer>&) {
  if (HasEnoughPlayers()) TryShowCamera();
}

void BaseCameraAngle::OnPlayersOnPitchRemoved(const Ref<TrackingPlayer>&) {
  if (HasEnoughPlayers()) return;
  // Each further loss starts the wait anew: with players leaving at 0 and at 2 seconds, the look
  // comes at 5.
  _lookAgain.Cancel();
  _lookAgain = LookAgain();
}

Task<> BaseCameraAngle::LookAgain() {
  co_await Seconds(3);  // players may change places
  // Asked again after the wait, so a substitution that fills the pitch in time causes no switch.
  if (!HasEnoughPlayers()) TryShowCamera();
}

}  // namespace orlax
