/*
 * Feeds the live basketball overlay from three sides: tracking frames set the clocks over the
 * baskets, the base class reports the ball and the running clock, and selection and camera events
 * decide whether the selected player's name is shown. Both of the latter end in UpdateAngleId,
 * which owns the single timer that hides the name. Init registers for frames, selections and tips,
 * and Release undoes that; the camera event is followed from Show to Hide.
 */
#include "multisport/basketball/VisualizationControllerPersistentBasketball.h"

#include "court/PitchController.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/loop/Waits.h"
#include "multisport/TipsController.h"
#include "multisport/pitches/BasketballPitch.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

using Overlay = VisualizationControllerPersistentBasketball;

namespace {

/// "4:32" of "1st overtime 4:32". The board has room for the time alone.
std::string_view TimeIn(std::string_view p_text) {
  const auto isDigit = [&](std::size_t p_at) { return p_text[p_at] >= '0' && p_text[p_at] <= '9'; };
  // Starting at 1 and stopping before the last character keeps both neighbours inside the text,
  // and an empty text skips the loop. A separator counts only between two digits, so the full stop
  // of an abbreviation is passed over.
  for (std::size_t at = 1; at + 1 < p_text.size(); ++at) {
    if ((p_text[at] != ':' && p_text[at] != '.') || !isDigit(at - 1) || !isDigit(at + 1)) continue;
    // In "1st overtime 4:32" the colon is at 14 and the space before it at 12, so the time starts
    // at 13. Without a space, npos + 1 wraps to 0.
    const std::size_t first = p_text.rfind(' ', at) + 1;  // 0 when there is none
    // When no space follows, the length comes out huge and substr cuts it at the end of the text.
    return p_text.substr(first, p_text.find(' ', at) - first);
  }
  return p_text;
}

}  // namespace

void Overlay::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  VisualizationControllerPersistent::Init(p_instanceId, p_infos);
  PersistentStatus = PersistentStatusType::Classic;
  // The pool is filled before the player overlay receives it.
  _PlayerViewPoolController->InitPool(Players());
  _PlayerPersistent->Init(p_instanceId, _PlayerViewPoolController);
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>(p_instanceId);
  // Without a pitch the list stays empty, and the clock and net loops do nothing.
  if (pitch && pitch->Root()) _baskets = pitch->Root()->GetComponentsInTree<StanchionController>(true);
  Players()->TrackingFrameReceivedEvent.Add(*this, &Overlay::OnFrame);
  PlayerSelection::RegisterToObjectSelectedEvent({*this, &Overlay::OnChangePlayerSelected});
  if (const auto tips = TipsController::Instance()) tips->RegisterTipsable(Ref(*this));
}

void Overlay::Release() {
  VisualizationControllerPersistent::Release();
  if (Players()) Players()->TrackingFrameReceivedEvent.Remove(*this, &Overlay::OnFrame);
  _hideSelectedNameRoutine.Cancel();
  _BallPersistent->Disable();
  _PlayerViewPoolController->DestroyPool();
  PlayerSelection::UnregisterToObjectSelectedEvent({*this, &Overlay::OnChangePlayerSelected});
  if (const auto tips = TipsController::Instance()) tips->UnregisterTipsable(Ref(*this));
  // Covers a release that comes without a Hide before it.
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
}

void Overlay::Show() {
  // Removing first keeps a repeated Show from registering the handler twice.
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
  MultiAnglesController::CameraAngleChangedEvent().Add(*this, &Overlay::OnCameraAngleChanged);
  // The event tells of changes alone, so the angle already in use is read here.
  UpdateAngleId(AngleNames::FromNameToId(MultiAnglesController::CurrentAngleName()));
  VisualizationControllerPersistent::Show();
}

void Overlay::Hide() {
  MultiAnglesController::CameraAngleChangedEvent().Remove(*this, &Overlay::OnCameraAngleChanged);
  VisualizationControllerPersistent::Hide();
}

void Overlay::OnLateStep() {
  _PlayerPersistent->UpdatePlayersPersitentUI(PersistentStatus);
}

void Overlay::OnBallControllerFound(TrackingBall& p_ball) {
  _BallPersistent->UpdateBall(p_ball);
  for (const auto& basket : _baskets) basket->SetBallToNet(p_ball.Object());
}

void Overlay::OnFrame(const TrackingFrame& p_frame) {
  // A frame without a clock gives an empty text, which replaces the time shown before.
  const std::string match = p_frame.GetStructMetadata<std::string>("matchClock").value_or("");
  const std::string shot = p_frame.GetStructMetadata<std::string>("shotClock").value_or("");
  for (const auto& basket : _baskets) {
    if (!basket) continue;
    basket->SetGameClock(TimeIn(match));
    basket->SetShotClock(shot);
  }
}

// --- Who has the ball

void Overlay::HideVisusWhenNotClockRunning(bool p_isClockRunning) {
  if (_isClockRunning == p_isClockRunning) return;
  _isClockRunning = p_isClockRunning;
  if (!p_isClockRunning) _PlayerPersistent->ChangePlayerOwningBall({});
}

void Overlay::UpdatePersistentVisualization() {
  // Until something is known about the clock it counts as running, so the owner of the ball is
  // shown from the start.
  if (_isClockRunning.value_or(true) && IsPlayingPeriod()) {
    _PlayerPersistent->ChangePlayerOwningBall(PlayerOwningBall());
  } else {
    HideVisusWhenNotClockRunning(false);
  }
}

// --- Who is selected

void Overlay::OnChangePlayerSelected(const Ref<TrackingPlayer>&, const SelectionInfo&) {
  UpdateAngleId(_currentAngleId);
}

void Overlay::OnCameraAngleChanged(const AngleVirtualCamera& p_angle) {
  UpdateAngleId(AngleNames::FromNameToId(p_angle.Name));
}

void Overlay::UpdateAngleId(AngleId p_angle) {
  _currentAngleId = p_angle;
  // A timer left from the third-person view would otherwise hide the name after a change to
  // another angle. Selecting someone also passes through here, so in third person each selection
  // gets its own three seconds.
  _hideSelectedNameRoutine.Cancel();
  if (_currentAngleId == AngleId::ThirdPerson) {
    _hideSelectedNameRoutine = HideSelectedName();
  } else {
    SetActivePlayerSelectedName(true);
  }
}

Task<> Overlay::HideSelectedName() {
  SetActivePlayerSelectedName(true);
  co_await Seconds(3);
  SetActivePlayerSelectedName(false);
}

void Overlay::SetActivePlayerSelectedName(bool p_isShown) {
  const auto infos = std::make_shared<MarkerInfos>();
  infos->ShowNameInPlayerSelectedState = p_isShown;
  _PlayerPersistent->ChangePlayerSelectedAdditionalInfos(infos);
}

}  // namespace orlax
