/*
 * Keeps two sets of court marks, one for the live match and one for the replayed point, and lets
 * the synchro mode choose between them. Two switches work together: Enable and Disable decide
 * whether a set reacts to data, and the activity of its root object decides whether it can be
 * seen. Both roots hang below a common one, which Show and Hide use for everything at once. Init
 * has to come first, as it creates these roots.
 */
#include "tennis_experience/marks/KrondoPersistentController.h"

#include "app_shell/config/InternalDataManager.h"
#include "court/TennisPitch.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/marks/PersistentImportantPoint.h"
#include "tennis_experience/marks/PersistentPin.h"
#include "tennis_experience/marks/PersistentRebound.h"

namespace orlax {

namespace {

// Accepts an empty reference, since the scene may leave out points and pins.
template <class T>
void Switch(const Ref<T>& p_marks, bool p_enable) {
  if (!p_marks) return;
  if (p_enable) {
    p_marks->Enable();
  } else {
    p_marks->Disable();
  }
}

}  // namespace

void KrondoPersistentController::Init() {
  const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>(Instances::Match);
  _root = SceneObject::Create("Persistent", court->VisualizationsRoot().Get());
  _rootLive = SceneObject::Create("LivePersistent", _root.Get());
  _rootReplay = SceneObject::Create("ReplayPointPersistent", _root.Get());
  const auto synchro = KrondoSynchroController::Instance();
  synchro->ReplayPointChangedEvent.Add(*this, &KrondoPersistentController::OnReplayPointChanged);
  synchro->SynchroModeChangedEvent.Add(*this, &KrondoPersistentController::OnSynchroModeChanged);

  // The instance id decides which tracking session feeds the marks: Match for the live set, Rally
  // for the replay set.
  TestPersistentReboundLive->Init(Instances::Match, *_rootLive);
  TestPersistentReboundReplayPoint->Init(Instances::Rally, *_rootReplay);
  if (PersistentImportantPointLive) PersistentImportantPointLive->Init(*_rootLive);
  if (PersistentImportantPointReplayPoint) PersistentImportantPointReplayPoint->Init(*_rootReplay);
  if (PersistentPinLive) PersistentPinLive->Init(Instances::Match, *_rootLive);
  if (PersistentPinReplayPoint) PersistentPinReplayPoint->Init(Instances::Rally, *_rootReplay);
  EnableLive(true);
  EnableReplay(false);
}

void KrondoPersistentController::EnableLive(bool p_enable) {
  Switch(TestPersistentReboundLive, p_enable);
  Switch(PersistentImportantPointLive, p_enable);
  Switch(PersistentPinLive, p_enable);
}

void KrondoPersistentController::EnableReplay(bool p_enable) {
  Switch(TestPersistentReboundReplayPoint, p_enable);
  Switch(PersistentImportantPointReplayPoint, p_enable);
  Switch(PersistentPinReplayPoint, p_enable);
}

void KrondoPersistentController::Show() {
  // Hide has disabled both sets, so the one that fits the present mode is enabled again before the
  // root appears.
  OnSynchroModeChanged(KrondoSynchroController::Instance()->CurrentSynchroMode());
  _root->SetActive(true);
}

void KrondoPersistentController::Hide() {
  // Disabling also clears the marks, so old ones do not come back with the next Show.
  EnableLive(false);
  EnableReplay(false);
  _root->SetActive(false);
}

void KrondoPersistentController::EnableLiveTracking(bool) {
  // The argument is not used: the answer comes from the mode, the match and the deactivated data
  // as they are now.
  _rootLive->SetActive(CanPlayLivePersistent());
}

void KrondoPersistentController::OnSynchroModeChanged(SynchroMode p_mode) {
  // Any mode other than Live enables the replay set, but its root becomes active only if
  // CanPlayReplayPersistent agrees, and that asks for ReplayPoint exactly.
  const bool isLive = p_mode == SynchroMode::Live;
  EnableLive(isLive);
  EnableReplay(!isLive);
  _rootLive->SetActive(isLive && CanPlayLivePersistent());
  _rootReplay->SetActive(!isLive && CanPlayReplayPersistent());
}

// The live bounces stay, while the pins of both sets go. The important point of the replay listens
// to the same event itself.
void KrondoPersistentController::OnReplayPointChanged(const std::optional<match::GamePoint>&) {
  TestPersistentReboundReplayPoint->Clear();
  if (PersistentPinLive) PersistentPinLive->Clear();
  if (PersistentPinReplayPoint) PersistentPinReplayPoint->Clear();
}

bool KrondoPersistentController::CanPlayLivePersistent() {
  if (InternalDataManager::IsDeactivated(InternalDataModel::Tracking)) return false;
  if (InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline)) return false;
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // Missing match data counts as not suspended.
  return KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::Live &&
         UIManager::Instance()->CurrentUIMode() != UIMode::ThreeDStats && !(infos && infos->IsSuspended());
}

// Suspension plays no part here, nor does Tracking being deactivated on its own: a replay depends
// on TrackingAndTimeline.
bool KrondoPersistentController::CanPlayReplayPersistent() {
  return UIManager::Instance()->CurrentUIMode() != UIMode::ThreeDStats &&
         KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::ReplayPoint &&
         !InternalDataManager::IsDeactivated(InternalDataModel::TrackingAndTimeline);
}

}  // namespace orlax
