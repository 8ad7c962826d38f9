/*
 * Switches between the configured angles and the free camera, and keeps the view, outside
 * listeners and usage statistics informed. Initialize prepares the angles hidden and wires the
 * events; a choice by button, index or name ends in ShowCamera, which makes one angle current. A
 * gesture can leave it for the free camera, yet _current stays set, so that a reset or a turned
 * screen finds the way back. When a followed player is lost, ForgetLostPlayer falls back to the
 * first angle and remembers him, and ComeBack returns to him later.
 */
#include "court/angles/MultiAnglesController.h"

#include <algorithm>

#include "app_shell/analytics/Analytics.h"
#include "court/CameraController.h"
#include "court/angles/PlayerCameraAngle.h"
#include "engine/animation/Animated.h"
#include "engine/cameras/CameraBrain.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Waits.h"
#include "engine/render/Screen.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

// Shared by the whole process, so that the static getters and events work without a controller at
// hand. The name stays set while the free camera is in use; CurrentAngleName hides it then.
struct Statics {
  std::string angleName;
  bool isInNoAngleMode = false;
  Event<const AngleVirtualCamera&> cameraAngleChanged;
  Event<bool> isInNoAngleChanged;
  Event<> playerAngleViewClicked;
  Event<> selectedPlayerTrackingLost;
};
ProcessWide<Statics> s_statics;

constexpr const char* s_timedAngle = "Timed_Camera_Angle";

/// How the statistics of use call an angle of team sports; empty for all others.
std::string AngleNameToState(std::string_view p_name) {
  switch (AngleNames::FromNameToId(p_name)) {
    case AngleId::Broadcast:
      return "Cam Broadcast";
    case AngleId::FirstPerson:
      return "Cam 1st person";
    case AngleId::ThirdPerson:
      return "Cam 3rd Person";
    case AngleId::Tactical:
      return "Cam Tactical";
    case AngleId::None:
      break;
  }
  return {};
}

void Fade(const Ref<CanvasGroup>& p_group, float p_alpha) {
  if (p_group) Tween::To(*p_group, Animated::Alpha, p_alpha, 0.2f).With(Ease::InSine);
}

void Note(const std::string& p_message) {
  Log::Info("<color=purple>[MultiAnglesController]</color> <color=purple>[MultiAnglesController]</color> " + p_message);
}

}  // namespace

// --- For everybody

std::string MultiAnglesController::CurrentAngleName() {
  return s_statics->isInNoAngleMode ? std::string() : s_statics->angleName;
}
bool MultiAnglesController::IsInNoAngleMode() {
  return s_statics->isInNoAngleMode;
}
Event<const AngleVirtualCamera&>& MultiAnglesController::CameraAngleChangedEvent() {
  return s_statics->cameraAngleChanged;
}
Event<bool>& MultiAnglesController::IsInNoAngleChanged() {
  return s_statics->isInNoAngleChanged;
}
Event<>& MultiAnglesController::PlayerAngleViewClicked() {
  return s_statics->playerAngleViewClicked;
}
Event<>& MultiAnglesController::SelectedPlayerTrackingLost() {
  return s_statics->selectedPlayerTrackingLost;
}

// --- Life

void MultiAnglesController::OnStart() {
  _viewMultiangle = View.As<MultiAngleView>();
  if (!_viewMultiangle) throw InvalidOperation("MultiangleView not set");
}

void MultiAnglesController::Initialize(const IViewOptions& p_options) {
  ViewController::Initialize(p_options);
  // Options of another type than MainViewOptions raise std::bad_cast here.
  const std::string& id = dynamic_cast<const MainViewOptions&>(p_options).InstanceId;
  if (_VirtualCameras.empty()) {
    Note("No virtual cameras found");
    return;
  }
  _viewMultiangle = View.As<MultiAngleView>();
  SceneObject& camera = Builder<CameraController>::GetInstance(id)->GetCamera()->Object();
  _mainCameraVirtualCamera = camera.GetOrAddComponent<VirtualCamera>();
  _mainCameraVirtualCamera->farPlane = 1000;
  _mainCameraVirtualCamera->fieldOfView = _GlobalConfig.BaseCameraFOV;
  _brain = camera.GetOrAddComponent<CameraBrain>();
  _brain->defaultBlend.seconds = _GlobalConfig.TransitionTime;
  _brain->leastAspect = _GlobalConfig.LeastAspect;
  for (const AngleVirtualCamera& angle : _VirtualCameras) {
    // An angle's own configuration replaces the controller's as a whole; single values aren't
    // merged.
    angle.VirtualCamera->CameraConfig = angle.BaseConfig.value_or(_GlobalConfig);
    angle.VirtualCamera->Init(id, {*this, &MultiAnglesController::OnSwitchedToOffTime});
    angle.VirtualCamera->Hide();
  }

  _viewMultiangle->Init();
  _viewMultiangle->OnMultiAngleButtonClicked.Add(*this, &MultiAnglesController::ShowNextCameraAngle);
  // The lambda picks the overload that takes a name.
  _viewMultiangle->OnAngleClicked.Add(*this, [this](std::string_view p_angle) { ShowSpecificCameraAngle(p_angle); });
  _viewMultiangle->OnResetAngleButtonClicked.Add(*this, &MultiAnglesController::OnResetClicked);
  _viewMultiangle->OnPlayerAngleButtonClicked.Add(*this, [this] {
    if (_HasPlayerAngleView) s_statics->playerAngleViewClicked.Raise();
  });

  _trackingPlayersController = Builder<TrackingPlayersController>::GetInstance(id);
  if (_trackingPlayersController) {
    _trackingPlayersController->PlayersOnPitch.ItemRemoved.Add(*this, &MultiAnglesController::OnPlayerOnPitchRemoved);
    _trackingPlayersController->PlayersOnPitch.ItemAdded.Add(*this, &MultiAnglesController::OnPlayerOnPitchAdded);
  }
  // Has to come after the players' controller is fetched, since without it ListenToSelection
  // returns at once.
  ListenToSelection(true);
  ListenToInteraction(true);
  // Only records how the screen is held: _isInit is still false, so no angle is shown from here.
  OnScreenChanged();
  Screen::Current().Changed.Add(*this, &MultiAnglesController::OnScreenChanged);
  _isFirstAngle = true;
  if (_ActivateAnalytics) Analytics::SetTimedEventState(s_timedAngle, "Cam Broadcast");
  _isInit = true;
}

void MultiAnglesController::DestroyView() {
  ViewController::DestroyView();
  // A second call ends here, and so does one after an Initialize that found no cameras, as nothing
  // was wired then.
  if (!std::exchange(_isInit, false)) return;
  Screen::Current().Changed.Remove(*this, &MultiAnglesController::OnScreenChanged);
  ListenToSelection(false);
  ListenToInteraction(false);
  if (_trackingPlayersController) {
    _trackingPlayersController->PlayersOnPitch.ItemRemoved.Remove(*this,
                                                                  &MultiAnglesController::OnPlayerOnPitchRemoved);
    _trackingPlayersController->PlayersOnPitch.ItemAdded.Remove(*this, &MultiAnglesController::OnPlayerOnPitchAdded);
  }
  for (const AngleVirtualCamera& angle : _VirtualCameras) {
    if (angle.VirtualCamera) angle.VirtualCamera->DestroyAngle();
  }
  _current.reset();
  // This also releases a ComeBack that is still waiting: its condition becomes true and it ends
  // without selecting anybody.
  _missed.reset();
  s_statics->angleName.clear();
  s_statics->cameraAngleChanged.Clear();
  if (_viewMultiangle) {
    _viewMultiangle->DestroyAngleView();
    _viewMultiangle->OnMultiAngleButtonClicked.Clear();
    _viewMultiangle->OnAngleClicked.Clear();
    _viewMultiangle->OnResetAngleButtonClicked.Clear();
    _viewMultiangle->OnPlayerAngleButtonClicked.Clear();
  }
  if (_brain) _brain->DestroyNow();
  Analytics::StopTimedEventState(s_timedAngle);
}

void MultiAnglesController::ListenToInteraction(bool p_listen) {
  const auto handler = CameraInteractionHandler::Instance();
  if (!handler) return;
  auto& changed = handler->CurrentCameraState.OnValueChanged;
  // Removed before it is added, so that Initialize followed by Activate leaves one registration
  // and not two.
  changed.RemoveListener(*this, &MultiAnglesController::OnCameraInteractionChanged);
  if (p_listen) changed.AddListener(*this, &MultiAnglesController::OnCameraInteractionChanged);
}

void MultiAnglesController::ListenToSelection(bool p_listen) {
  if (!_HasPlayerAngleView || !_trackingPlayersController) return;
  const PlayerSelection::SelectedListener selected(*this, &MultiAnglesController::OnPlayerSelected);
  const PlayerSelection::UnSelectedListener unselected(*this, &MultiAnglesController::OnPlayerUnselected);
  // Same order as in ListenToInteraction: repeated calls don't pile up listeners.
  PlayerSelection::UnregisterToObjectSelectedEvent(selected);
  PlayerSelection::UnregisterToObjectUnSelectedEvent(unselected);
  if (!p_listen) return;
  PlayerSelection::RegisterToObjectSelectedEvent(selected);
  PlayerSelection::RegisterToObjectUnSelectedEvent(unselected);
}

// --- On the screen

void MultiAnglesController::Show(bool p_anim, Callback<>) {
  if (!p_anim) return SetCanvasValue(1);
  Fade(CanvasGroup, 1);
}

void MultiAnglesController::Hide(bool p_anim, Callback<>) {
  if (!p_anim) return SetCanvasValue(0);
  Fade(CanvasGroup, 0);
}

void MultiAnglesController::LittleShow() {
  Fade(_LittleCanvasGroup, 1);
}
void MultiAnglesController::LittleHide() {
  Fade(_LittleCanvasGroup, 0);
}

void MultiAnglesController::SetCanvasValue(float p_alpha) {
  // A fade that is still running would overwrite the value set below.
  Tween::KillAllOf(*CanvasGroup);
  ViewController::SetCanvasValue(p_alpha);
}

void MultiAnglesController::Activate() {
  ListenToSelection(true);
  ListenToInteraction(true);
  ViewController::Activate();
}

void MultiAnglesController::Deactivate() {
  ListenToSelection(false);
  ListenToInteraction(false);
  // Otherwise the next report of off-time would look unchanged to OnSwitchedToOffTime and be
  // dropped.
  _isInOfftimeMode = false;
  ViewController::Deactivate();
}

void MultiAnglesController::ChangeYOffset(float p_offset, float p_animationTime, Ease p_ease) {
  _viewMultiangle->ChangeYOffset(p_offset, p_animationTime, p_ease);
}
void MultiAnglesController::ShowTip(float p_animationTime) {
  _viewMultiangle->ShowTip(p_animationTime);
}
void MultiAnglesController::HideTip(float p_animationTime) {
  _viewMultiangle->HideTip(p_animationTime);
}

// --- Choosing an angle

int MultiAnglesController::IndexOf(std::string_view p_name) const {
  // The first match counts, so a second angle of the same name can only be reached by index or by
  // going to the next.
  const auto found = std::ranges::find(_VirtualCameras, p_name, &AngleVirtualCamera::Name);
  return found == _VirtualCameras.end() ? -1 : static_cast<int>(found - _VirtualCameras.begin());
}

const AngleVirtualCamera* MultiAnglesController::GetAngle(std::string_view p_name) const {
  const int index = IndexOf(p_name);
  // Points into _VirtualCameras, so it holds only as long as that vector isn't changed.
  return index < 0 ? nullptr : &_VirtualCameras[static_cast<std::size_t>(index)];
}

void MultiAnglesController::SetAngleUsable(std::string_view p_angleName, bool p_usable) {
  const int index = IndexOf(p_angleName);
  if (index < 0) return;
  // Affects later choices only: an angle that is on the screen stays there when it becomes
  // unusable.
  At(index).IsUsable = p_usable;
  _viewMultiangle->SetAngleUsable(p_angleName, p_usable);
}

void MultiAnglesController::ShowNextCameraAngle() {
  const int count = static_cast<int>(_VirtualCameras.size());
  // Initialize leaves this false when there are no angles, and both the access by index and the
  // modulo below rely on there being one.
  if (!_isInit) return;
  const bool isPlayerAngle = At(_nextAngleIndex).VirtualCamera.As<PlayerCameraAngle>() != nullptr;
  // An angle that follows a player has nobody to show on an empty pitch, so the round starts again
  // at the first angle.
  if (isPlayerAngle && _trackingPlayersController && _trackingPlayersController->GetPlayersOnPitchCount() == 0) {
    ShowSpecificCameraAngle(0);
    return;
  }
  // Goes round once at most. With four angles, 2 being next and 2 and 3 unusable, it tries 2, 3
  // and then shows 0. If none is usable, the present picture stays.
  for (int i = 0; i < count; ++i) {
    const int index = (_nextAngleIndex + i) % count;
    if (!At(index).IsUsable) continue;
    HideCurrent();
    ShowCamera(index);
    return;
  }
}

void MultiAnglesController::ShowSpecificCameraAngle(int p_index) {
  if (p_index < 0 || p_index >= static_cast<int>(_VirtualCameras.size())) {
    Note("No camera found with index : " + std::to_string(p_index));
    return;
  }
  if (!_isInit || !At(p_index).IsUsable) return;
  HideCurrent();
  ShowCamera(p_index);
}

void MultiAnglesController::ShowSpecificCameraAngle(std::string_view p_angleId) {
  const int index = IndexOf(p_angleId);
  if (index < 0) {
    Note("No camera found with id : " + std::string(p_angleId));
    return;
  }
  if (!_isInit || !At(index).IsUsable) return;
  if (_current != index) HideCurrent();  // else it is put back to its start
  ShowCamera(index);
}

void MultiAnglesController::HideCurrent() {
  // Must run before ShowCamera, which overwrites _current and would leave the former angle
  // showing.
  if (_current) At(*_current).VirtualCamera->Hide();
}

void MultiAnglesController::ShowCamera(int p_index) {
  const AngleVirtualCamera& angle = At(p_index);
  // Listeners of this event still get the former angle from CurrentAngleName, because the new name
  // is set further down.
  SetInNoAngleMode(false);
  // The exchange stands on the left so that the flag is cleared even when statistics are off.
  if (!std::exchange(_isFirstAngle, false) && _ActivateAnalytics) {
    Analytics::LogEvent("Change_Camera_Angle", {{"State", angle.Name}});
    Analytics::SetDiscovered(EDiscoverabilityTypes::ChangedCameraAngle);
    Analytics::SetTimedEventState(s_timedAngle, AngleNameToState(angle.Name));
  }
  _brain->defaultBlend.seconds = _GlobalConfig.TransitionTime;
  _mainCameraVirtualCamera->SetEnabled(false);
  _current = p_index;
  // Showing any angle cancels the return to a lost player. Whoever wants to keep it has to set
  // _missed after this call, as ForgetLostPlayer does.
  _missed.reset();
  // After the last one it wraps: with three angles, index 2 gives (2 + 1) % 3 = 0.
  _nextAngleIndex = (p_index + 1) % static_cast<int>(_VirtualCameras.size());
  // Set before the event below, so that a listener asking for the current name gets the new one.
  s_statics->angleName = angle.Name;
  angle.VirtualCamera->Show();
  s_statics->cameraAngleChanged.Raise(angle);
  _viewMultiangle->ShowAngle(angle);
}

// --- Leaving an angle

void MultiAnglesController::OnCameraInteractionChanged(const CameraState& p_old, const CameraState& p_new) {
  // Only the start of a gesture counts, from None to something else; its end and changes between
  // kinds of movement are ignored.
  if (p_old != CameraState::None || p_new == CameraState::None || !_current) return;
  const Ref<BaseCameraAngle>& angle = At(*_current).VirtualCamera;
  if (!angle || !angle->ExitAngleWhenInteraction() || s_statics->isInNoAngleMode) return;
  _viewMultiangle->CurrentCameraNoLongerUsed();
  angle->Hide();
  _mainCameraVirtualCamera->SetEnabled(true);
  SetInNoAngleMode(true);
}

void MultiAnglesController::SetInNoAngleMode(bool p_isInNoAngleMode) {
  // Listeners hear of real changes only, so ShowCamera may call this each time.
  if (std::exchange(s_statics->isInNoAngleMode, p_isInNoAngleMode) == p_isInNoAngleMode) return;
  s_statics->isInNoAngleChanged.Raise(p_isInNoAngleMode);
}

void MultiAnglesController::OnResetClicked() {
  _viewMultiangle->ResetUI();
  // Shows the same angle again without hiding it first; this also ends the free camera.
  if (_current) ShowCamera(*_current);
}

void MultiAnglesController::OnScreenChanged() {
  const bool isUpright = Screen::Current().Height() > Screen::Current().Width();
  // The new position is stored even if nothing follows from it, so the next change is compared
  // with the latest one. A square screen counts as lying.
  const bool isTurned = std::exchange(_isUpright, isUpright) != isUpright;
  if (!isTurned || !_isInit || !_current || !s_statics->isInNoAngleMode) return;
  // Nobody has chosen this angle, so ShowCamera must not log it as a change.
  _isFirstAngle = true;
  ShowCamera(*_current);
}

void MultiAnglesController::OnSwitchedToOffTime(bool p_switched) {
  // All angles share this callback, and repeated reports of the same mode have no effect.
  if (std::exchange(_isInOfftimeMode, p_switched) == p_switched) return;
  if (p_switched) {
    PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::CameraBackToOfftime));
    s_statics->cameraAngleChanged.Raise({});
    _viewMultiangle->OnUseOfftimeCamera();
  } else {
    _viewMultiangle->OnUseAngleCamera();
    if (_current) {
      s_statics->cameraAngleChanged.Raise(At(*_current));
    } else {
      ShowSpecificCameraAngle(0);
    }
    // Players may have come back during off-time, when ComeBack refuses to act. The mode is
    // already cleared here, so it can succeed now.
    FollowAgain();
  }
}

// --- The selected player

void MultiAnglesController::OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info) {
  const auto* info = dynamic_cast<const PlayerSelectionInfo*>(&p_info);
  // Selecting somebody else gives up the return to the lost player. The selection made by a goal
  // replay doesn't, and ComeBack waits until it is over.
  if (!info || info->_selectionMethod != SelectionMethod::GoalReplay) _missed.reset();
  _viewMultiangle->SetPlayerSelected(p_player);
  for (const AngleVirtualCamera& angle : _VirtualCameras) {
    if (const auto ofPlayer = angle.VirtualCamera.As<PlayerCameraAngle>()) ofPlayer->SetPlayerSelected(p_player);
  }
}

void MultiAnglesController::OnPlayerUnselected(const Ref<TrackingPlayer>& p_player, const UnselectionInfo&) {
  _viewMultiangle->SetPlayerSelected(nullptr);
  for (const AngleVirtualCamera& angle : _VirtualCameras) {
    if (const auto ofPlayer = angle.VirtualCamera.As<PlayerCameraAngle>()) ofPlayer->SetPlayerUnselected(p_player);
  }
}

void MultiAnglesController::OnPlayerOnPitchRemoved(const Ref<TrackingPlayer>& p_player) {
  if (p_player && p_player == PlayerSelection::SelectedObject()) ForgetLostPlayer(p_player);
}

Task<> MultiAnglesController::ForgetLostPlayer(Ref<TrackingPlayer> p_player) {
  co_await Seconds(3);  // he may come back
  // Checked anew after the wait: within three seconds another player may have been selected, or
  // this one may be back on the pitch.
  if (!p_player || p_player != PlayerSelection::SelectedObject() || !_trackingPlayersController) co_return;
  if (_trackingPlayersController->PlayerIsOnPitch(p_player->PlayerId())) co_return;
  PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::PlayerOutOfPitch));
  if (_current && At(*_current).VirtualCamera.As<PlayerCameraAngle>()) {
    // Copied before the switch, because ShowCamera changes _current and empties _missed. If he was
    // followed in angle 2, the first angle is shown and _missed then holds his id and 2.
    const Followed followed{p_player->PlayerId(), *_current};
    ShowSpecificCameraAngle(0);
    _missed = followed;
  }
  // Raised whatever the angle was, even if it didn't follow a player.
  s_statics->selectedPlayerTrackingLost.Raise();
}

Task<> MultiAnglesController::ComeBack() {
  // A goal that ends his penalty shows its scorer first.
  co_await Until([this] { return !_missed || !PlayerSelection::SelectedObject(); });
  // Leaving here keeps _missed, so the next player to enter the pitch, or the end of off-time,
  // starts another attempt.
  if (!_missed || _isInOfftimeMode || !_trackingPlayersController->PlayerIsOnPitch(_missed->playerId)) co_return;
  // Taken out first, because selecting him and showing the angle both empty _missed.
  const Followed missed = *std::exchange(_missed, {});
  // In the free camera the return is dropped for good, since _missed has already been emptied.
  if (s_statics->isInNoAngleMode) co_return;
  PlayerSelection::SelectObject(_trackingPlayersController->TryGetPlayer(missed.playerId),
                                PlayerSelectionInfo(SelectionMethod::PlayerPov));
  ShowSpecificCameraAngle(missed.angle);
}

}  // namespace orlax
