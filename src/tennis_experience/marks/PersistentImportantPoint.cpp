/*
 * Activates one of three court animations when a point may decide the match, the set or the game.
 * The live variant compares each match update with the one before, so that an unchanged situation
 * is not announced twice; the replay variant goes by the flags of the chosen point. Both hide the
 * old object before they play, which lets the same animation start afresh.
 */
#include "tennis_experience/marks/PersistentImportantPoint.h"

#include <utility>

#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"

namespace orlax {

void PersistentImportantPoint::HideAllObjects() {
  for (const auto& object : {_matchPointObject, _setPointObject, _breakPointObject}) {
    if (object) object->Object().SetActive(false);
  }
}

void PersistentImportantPoint::Play(Ref<Animator>& p_object, const Template<Animator>& p_template) {
  // The object is created below _root, so Init must have run before the first Play.
  if (!p_object) p_object = p_template(_root);
  p_object->Object().SetActive(true);
}

// --- Live

PersistentImportantPointLive::State PersistentImportantPointLive::StateOf(const match::TennisMatchInfosModel& p_infos) {
  // The order must follow the fields of State: three bools in a row could be swapped without a
  // compile error. Callers check that current is there.
  return {p_infos.contestantA.score.point, p_infos.contestantB.score.point, p_infos.current.isBreakPoint,
          p_infos.current.isSetPoint, p_infos.current.isMatchPoint};
}

void PersistentImportantPointLive::Init(SceneObject& p_root) {
  PersistentImportantPoint::Init(p_root);
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // A point already under way at the start is taken as known, and is not announced until the score
  // or a flag changes.
  if (infos && infos->current) _last = StateOf(*infos);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &PersistentImportantPointLive::OnMatchInfosChanged);
}

void PersistentImportantPointLive::Disable() {
  _isEnabled = false;
  PersistentImportantPoint::Disable();
}

void PersistentImportantPointLive::OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos) {
  // _last stands still while disabled, so the first update after Enable is compared with the state
  // from before the pause.
  if (!_isEnabled || !p_infos.current) return;
  const State now = StateOf(p_infos);
  const State before = std::exchange(_last, now);
  const bool changed = now.scoreA != before.scoreA || now.scoreB != before.scoreB;
  // The weightiest flag is tested first. If the score moves from 30-40 to 40-40 and back to an
  // advantage with match point, the match animation plays again, because the score has changed.
  // With the same score and flag, nothing restarts.
  if (now.isMatchPoint && (changed || !before.isMatchPoint)) {
    HideAllObjects();
    PlayMatchPointAnim();
  } else if (now.isSetPoint && (changed || !before.isSetPoint)) {
    HideAllObjects();
    PlaySetPointAnim();
  } else if (now.isBreakPoint && (changed || !before.isBreakPoint)) {
    HideAllObjects();
    PlayBreakPointAnim();
  } else if (changed) {
    HideAllObjects();
  }
}

// --- Replay

void PersistentImportantPointReplayPoint::Init(SceneObject& p_root) {
  PersistentImportantPoint::Init(p_root);
  const auto synchro = KrondoSynchroController::Instance();
  synchro->ReplayPointChangedEvent.Add(*this, &PersistentImportantPointReplayPoint::OnReplayPointChanged);
  synchro->SynchroModeChangedEvent.Add(*this, &PersistentImportantPointReplayPoint::OnSynchroModeChanged);
}

void PersistentImportantPointReplayPoint::OnSynchroModeChanged(SynchroMode p_mode) {
  if (p_mode == SynchroMode::Live) {
    HideAllObjects();
  } else {
    // The point may have been chosen before the mode changed, so it is fetched here rather than
    // awaited.
    OnReplayPointChanged(KrondoSynchroController::Instance()->CurrentReplayPoint());
  }
}

void PersistentImportantPointReplayPoint::OnReplayPointChanged(const std::optional<match::GamePoint>& p_point) {
  if (!p_point) return;
  HideAllObjects();
  if (p_point->isMatchPoint) {
    PlayMatchPointAnim();
  } else if (p_point->isSetPoint) {
    PlaySetPointAnim();
  } else if (p_point->isBreakPoint) {
    PlayBreakPointAnim();
  }
}

}  // namespace orlax
