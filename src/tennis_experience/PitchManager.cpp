#include "tennis_experience/PitchManager.h"

#include "app_shell/config/InternalDataManager.h"
#include "court/CameraController.h"
#include "court/TennisPitch.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/UIManager.h"

namespace orlax {

namespace {

/// Without players to see, the court lies in the dark.
bool ShouldPitchBeDark() {
  if (UIManager::Instance()->CurrentUIMode() == UIMode::ThreeDStats) return false;
  const bool isAllOff = InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline);
  if (KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::ReplayPoint) return isAllOff;
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return isAllOff || InternalDataManager::IsDeactivated(InternalDataModel::Tracking) || (infos && infos->IsSuspended());
}

}  // namespace

void PitchManager::Init() {
  _pitchController = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
  PitchSize = _pitchController->GetFieldSizeScaled().value_or(PitchSize);
  TrackingController->Init();
  TrackingController->Hide();
  if (VisusController) {
    VisusController->Init();
    VisusController->Hide();
  }
  ShowPitchSponsors();
  const auto screen = UIManager::Instance();
  screen->UIModeChangedEvent.Add(*this, &PitchManager::OnUIModeChanged);
  KrondoSynchroController::Instance()->SynchroModeChangedEvent.Add(*this, &PitchManager::OnSynchroModeChanged);
}

void PitchManager::OnShowMode() {
  _pitchController->SetActive(true);
  OnUIModeChanged(UIManager::Instance()->CurrentUIMode());
  Builder<CameraController>::GetInstance("3D")->ActivateCamera();
}

void PitchManager::OnHideMode() {
  Builder<CameraController>::GetInstance("3D")->DeactivateCamera();
  if (VisusController) VisusController->Hide();
  TrackingController->Hide();
  _pitchController->SetActive(false);
}

void PitchManager::EnableLiveTrackingFeature(bool p_enable, bool p_withAnim) {
  TrackingController->EnableTrackingLiveFeature(p_enable);
  SetPitchDarkState(p_withAnim);
}

void PitchManager::OnUIModeChanged(UIMode p_mode) {
  const bool areStatisticsShown = p_mode == UIMode::ThreeDStats;
  ShowPitchSponsors();
  SetPitchDarkState(true);
  _pitchController->TennisData()->ObjectsRoot->SetActive(!areStatisticsShown);
  if (areStatisticsShown) {
    TrackingController->Hide();
    if (VisusController) VisusController->Show();
  } else {
    TrackingController->Show();
    if (VisusController) VisusController->Hide();
  }
}

void PitchManager::OnSynchroModeChanged(SynchroMode) {
  SetPitchDarkState(true);
}

void PitchManager::ShowPitchSponsors() {
  const UIMode mode = UIManager::Instance()->CurrentUIMode();
  _pitchController->SponsorPointByPointRoot()->SetActive(mode == UIMode::Main);
  _pitchController->Sponsor3DStatsRoot()->SetActive(mode == UIMode::ThreeDStats);
}

void PitchManager::SetPitchDarkState(bool p_withAnim) {
  const auto court = _pitchController->TennisData();
  if (ShouldPitchBeDark()) {
    court->SetToDarkAnimOn(p_withAnim);
  } else {
    court->SetToDarkAnimOff(p_withAnim);
  }
}

}  // namespace orlax
