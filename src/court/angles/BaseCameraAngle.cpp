#include "court/angles/BaseCameraAngle.h"

#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

AngleId AngleNames::FromNameToId(std::string_view p_name) {
  if (p_name == "Broadcast") return AngleId::Broadcast;
  if (p_name == "Tactical") return AngleId::Tactical;
  if (p_name == "3rd Person") return AngleId::ThirdPerson;
  if (p_name == "1st Person") return AngleId::FirstPerson;
  return AngleId::None;
}

void BaseCameraAngle::Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) {
  _switchedToOffTime = std::move(p_switchedToOffTime);
  if (!UseOffTimeCameraOverBaseConfig) return;
  if (GoToOffTimeInPausePeriod) {
    auto& match = TwoTeamsMatchInfosController::Current();
    match.PeriodId.OnValueChanged.AddListener(*this, &BaseCameraAngle::OnPeriodIdChanged);
    match.ExceptionalStatus.OnValueChanged.AddListener(*this, &BaseCameraAngle::OnExceptionalStatusChanged);
    _currentPeriod = match.PeriodId.Value();
  }
  FollowPlayers(p_instanceId);
}

void BaseCameraAngle::DestroyAngle() {
  auto& match = TwoTeamsMatchInfosController::Current();
  match.PeriodId.OnValueChanged.RemoveListener(*this, &BaseCameraAngle::OnPeriodIdChanged);
  match.ExceptionalStatus.OnValueChanged.RemoveListener(*this, &BaseCameraAngle::OnExceptionalStatusChanged);
  if (_playersController) {
    _playersController->PlayersOnPitch.ItemAdded.Remove(*this, &BaseCameraAngle::OnPlayersOnPitchAdded);
    _playersController->PlayersOnPitch.ItemRemoved.Remove(*this, &BaseCameraAngle::OnPlayersOnPitchRemoved);
  }
  _lookAgain.Cancel();
}

void BaseCameraAngle::FollowPlayers(const std::string& p_instanceId) {
  if (_playersController) return;
  _playersController = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  if (!_playersController) {
    Log::Error("MULTI_ANGLE=> Angle " + Name() + " : PlayerControllerManager is null");
    return;
  }
  auto& players = _playersController->PlayersOnPitch;
  for (const auto& player : players) OnPlayersOnPitchAdded(player);
  players.ItemAdded.Add(*this, &BaseCameraAngle::OnPlayersOnPitchAdded);
  players.ItemRemoved.Add(*this, &BaseCameraAngle::OnPlayersOnPitchRemoved);
}

// --- On the screen

void BaseCameraAngle::Show() {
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
  _switchedToOffTime(false);
}

void BaseCameraAngle::MoveToBaseOrOfftimeCamera() {
  VirtualCameraBase->Object().SetActive(false);
  OffTimeCameraBase->Object().SetActive(true);
  _switchedToOffTime(true);
}

// --- Whether a match goes on

bool BaseCameraAngle::IsPlaying() const {
  constexpr int lastPeriod = 9;
  if (!UseOffTimeCameraOverBaseConfig || !GoToOffTimeInPausePeriod) return true;
  const auto& match = TwoTeamsMatchInfosController::Current();
  return _currentPeriod != 0 && _currentPeriod <= lastPeriod && match.ExceptionalStatus.Value().empty();
}

bool BaseCameraAngle::HasEnoughPlayers() const {
  if (!UseOffTimeCameraOverBaseConfig) return true;
  constexpr int penalties = 5;
  const int count = _playersController ? _playersController->GetPlayersOnPitchCount() : 0;
  return count > MIN_PLAYER_COUNT || (_currentPeriod == penalties && count > 1);
}

void BaseCameraAngle::OnPeriodIdChanged(const int&, const int& p_newPeriod) {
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
  _lookAgain.Cancel();
  _lookAgain = LookAgain();
}

Task<> BaseCameraAngle::LookAgain() {
  co_await Seconds(3);  // players may change places
  if (!HasEnoughPlayers()) TryShowCamera();
}

}  // namespace orlax
