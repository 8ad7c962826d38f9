/*
 * Keeps the court in step with the screen and the replay: which players, marks and statistics are
 * seen, how the scoreboard looks, which sponsors show and whether the light is down. Init fetches
 * the court that the mode has built, hides its parts and subscribes to the events of UIManager and
 * KrondoSynchroController. From then on each event works out the state again from the current
 * modes and match infos instead of storing it here. Changes of the camera angle are timed and sent
 * to the analytics.
 */
#include "tennis_experience/PitchManager.h"

#include <cmath>

#include "app_shell/analytics/Analytics.h"
#include "app_shell/config/InternalDataManager.h"
#include "court/CameraController.h"
#include "court/CameraInteractionHandler.h"
#include "court/TennisPitch.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/loop/Clock.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tennis_experience/marks/KrondoPersistentController.h"

namespace orlax {

namespace {

/// Without players to see, the court lies in the dark.
bool ShouldPitchBeDark() {
  // The cases are asked in order of precedence. Statistics always keep the light on. A replayed
  // point goes dark only when tracking and timeline are both switched off together, so it stays
  // lit during a suspension, while the live court goes dark for that, for tracking alone or for
  // both.
  if (UIManager::Instance()->CurrentUIMode() == UIMode::ThreeDStats) return false;
  const bool isAllOff = InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline);
  if (KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::ReplayPoint) return isAllOff;
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return isAllOff || InternalDataManager::IsDeactivated(InternalDataModel::Tracking) || (infos && infos->IsSuspended());
}

/// How the statistics of use call the angles of tennis.
const char* NameOfAngle(std::string_view p_angle) {
  if (p_angle == "POV1") return "Base angle";
  if (p_angle == "POV2") return "Behind right player";
  if (p_angle == "POV3") return "Over the court";
  if (p_angle == "POV4") return "Behind left player";
  // Any other name ends here, also the "free" that StartAngles reports.
  return "Free";
}

}  // namespace

void PitchManager::Init() {
  _pitchController = Builder<IPitchController>::GetInstance<TennisPitchController>(Instances::Match);
  // The court's own size wins if it has one, otherwise the default of the header stays. Either is
  // then scaled by the share that is tracked.
  PitchSize = _pitchController->GetFieldSizeScaled().value_or(PitchSize) * _pitchController->TrackedShare();
  TrackingController->Init();
  // All stays hidden until OnShowMode applies the current screen mode.
  TrackingController->Hide();
  if (PersistentController) {
    PersistentController->Init();
    PersistentController->Hide();
  }
  if (VisusController) {
    VisusController->Init();
    VisusController->Hide();
  }
  if (BreaksController) BreaksController->Init();
  if (MultiAnglesController) StartAngles();
  ShowPitchSponsors();
  if (ScoreboardController) ScoreboardController->Init();
  const auto screen = UIManager::Instance();
  screen->UIModeChangedEvent.Add(*this, &PitchManager::OnUIModeChanged);
  // Another statistic brings the camera back to the base angle, just as opening the statistics
  // does.
  screen->ThreeDStatChangedEvent.Add(*this, [this](const std::string&) { ResetPOV(); });
  const auto synchro = KrondoSynchroController::Instance();
  synchro->SynchroModeChangedEvent.Add(*this, &PitchManager::OnSynchroModeChanged);
  synchro->ReplayPointChangedEvent.Add(*this, [this](const auto&) { ShowScore(); });
}

void PitchManager::OnDestroy() {
  if (MultiAnglesController) MultiAnglesController->DestroyView();
  QuillmarSingleton::OnDestroy();
}

void PitchManager::OnShowMode() {
  _pitchController->SetActive(true);
  // Called directly, since no change of mode need happen when the 3D mode is shown, and Init or
  // OnHideMode has left the parts hidden.
  OnUIModeChanged(UIManager::Instance()->CurrentUIMode());
  Builder<CameraController>::GetInstance(Instances::Match)->ActivateCamera();
  if (!CameraInteractionHandler::Instance()) return;
  CameraInteractionHandler::EnableTouches();
  CameraInteractionHandler::EnableZoomOnEditor();
}

void PitchManager::OnHideMode() {
  if (CameraInteractionHandler::Instance()) {
    CameraInteractionHandler::DisableTouches();
    CameraInteractionHandler::DisableZoomOnEditor();
  }
  Builder<CameraController>::GetInstance(Instances::Match)->DeactivateCamera();
  if (PersistentController) PersistentController->Hide();
  if (VisusController) VisusController->Hide();
  TrackingController->Hide();
  _pitchController->SetActive(false);
}

void PitchManager::EnableLiveTrackingFeature(bool p_enable, bool p_withAnim) {
  TrackingController->EnableTrackingLiveFeature(p_enable);
  if (PersistentController) PersistentController->EnableLiveTracking(p_enable);
  // The darkness doesn't follow p_enable but is read from the deactivated features and the match,
  // so these must be up to date before this call.
  SetPitchDarkState(p_withAnim);
}

// The sponsors, the light and the score ask UIManager for its current mode and don't use p_mode.
// UIManager must therefore have switched before it raises the event, or half of the court would
// follow the old mode.
void PitchManager::OnUIModeChanged(UIMode p_mode) {
  const bool areStatisticsShown = p_mode == UIMode::ThreeDStats;
  ShowPitchSponsors();
  SetPitchDarkState(true);
  _pitchController->TennisData()->ObjectsRoot->SetActive(!areStatisticsShown);
  if (areStatisticsShown) {
    ResetPOV();
    TrackingController->Hide();
    if (PersistentController) PersistentController->Hide();
    if (VisusController) VisusController->Show();
  } else {
    TrackingController->Show();
    if (PersistentController) PersistentController->Show();
    if (VisusController) VisusController->Hide();
  }
  ShowScore();
}

void PitchManager::OnSynchroModeChanged(SynchroMode) {
  SetPitchDarkState(true);
  ShowScore();
}

void PitchManager::ShowScore() {
  if (!ScoreboardController) return;
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // Replay comes before suspension, so a point watched again while the match is suspended is still
  // marked as a replay.
  if (KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::ReplayPoint) {
    ScoreboardController->ChangeToReplayState();
  } else if (infos && infos->IsSuspended()) {
    ScoreboardController->ChangeToSuspendedState();
  } else {
    ScoreboardController->ChangeToLiveState();
  }
  // The state above is set even when the board is hidden, so it is already right when the
  // statistics close.
  if (UIManager::Instance()->CurrentUIMode() == UIMode::ThreeDStats) {
    ScoreboardController->Hide();
  } else {
    ScoreboardController->Show();
  }
}

void PitchManager::ShowPitchSponsors() {
  const UIMode mode = UIManager::Instance()->CurrentUIMode();
  // While a point is replayed neither sponsor is seen, as each belongs to one mode only.
  _pitchController->SponsorPointByPointRoot()->SetActive(mode == UIMode::Main);
  _pitchController->Sponsor3DStatsRoot()->SetActive(mode == UIMode::ThreeDStats);
}

// --- Angles

void PitchManager::StartAngles() {
  MultiAnglesController->Initialize(MainViewOptions(Instances::Match));
  // The first angle is shown and noted before the subscriptions below, so that it isn't reported
  // as a change by the viewer.
  MultiAnglesController->ShowNextCameraAngle();
  _lastAngle = orlax::MultiAnglesController::CurrentAngleName();
  const auto chosen = [this](const AngleVirtualCamera& p_angle) { OnAngleChanged(p_angle.Name); };
  orlax::MultiAnglesController::CameraAngleChangedEvent().Add(*this, chosen);
  const auto left = [this](bool p_isFree) {
    // Leaving all angles counts as choosing one called "free". The end of that state is ignored
    // here.
    if (p_isFree) OnAngleChanged("free");
  };
  orlax::MultiAnglesController::IsInNoAngleChanged().Add(*this, left);
}

void PitchManager::ResetPOV() {
  if (MultiAnglesController) MultiAnglesController->ShowSpecificCameraAngle("POV1");
}

void PitchManager::OnAngleChanged(const std::string& p_newAngle) {
  const double now = Time::RealSinceStart();
  // Rounded to whole seconds before the test: 1.4 becomes 1 and isn't logged, 1.6 becomes 2 and
  // is. What is logged is the angle being left, not the new one.
  const double held = std::nearbyint(now - _timeWhenChoosingInAngle);
  if (held >= 2) {
    Analytics::LogEvent("Quillmar_Change_Angle", {{"Previous angle", NameOfAngle(_lastAngle)}, {"Time", held}});
  }
  // Restarted even when nothing was logged, so a short look at one angle isn't added to the time
  // of the next.
  _timeWhenChoosingInAngle = now;
  _lastAngle = p_newAngle;
}

// --- Its light

void PitchManager::SetPitchDarkState(bool p_withAnim) {
  const auto court = _pitchController->TennisData();
  if (ShouldPitchBeDark()) {
    court->SetToDarkAnimOn(p_withAnim);
  } else {
    court->SetToDarkAnimOff(p_withAnim);
  }
}

}  // namespace orlax
