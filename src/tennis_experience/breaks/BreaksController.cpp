/*
 * Derives a break status from the live match infos and hands it to everything that reacts to
 * breaks: cards, band, timeline, listeners and the match's players. Init builds the cards and the
 * band below one root on the court; from then on OnMatchInfosChanged compares the status with the
 * stored one and calls Apply when it differs. Timeouts also start a delayed routine that brings up
 * the broadcaster, whose list is read separately in the background. The root is active only while
 * the screen shows the live match, which FollowScreen checks on changes of screen mode and synchro
 * mode.
 */
#include "tennis_experience/breaks/BreaksController.h"

#include <utility>

#include "app_shell/host/OrlaxSDKManager.h"
#include "court/TennisPitch.h"
#include "engine/loop/Waits.h"
#include "foundation/RoutineManager.h"
#include "match_data/Listening.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "tennis_experience/breaks/PrePostMatchBreakController.h"
#include "tennis_experience/breaks/TimeoutsController.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

// Seconds for which the band names the break alone.
constexpr double BEFORE_BROADCAST_DURATION = 3;

/// Those during which the match goes on elsewhere: with a band, and with the broadcaster.
bool IsTimeout(BreakStatus p_status) {
  return p_status == BreakStatus::ChangeOver || p_status == BreakStatus::Breaktime ||
         p_status == BreakStatus::Suspended || p_status == BreakStatus::EndOfSet;
}

}  // namespace

// Static and guarded by IsInitialized, so it can be asked before this controller exists; the
// answer is then no.
bool BreaksController::IsCourtTaken() {
  if (!IsInitialized()) return false;
  const auto breaks = Instance();
  return !breaks->_featureDeactivated && breaks->_currentBreakStatus != BreakStatus::None;
}

void BreaksController::Init() {
  // Without a court the root, cards and band stay null, which is why later code tests them; the
  // broadcaster's panel works all the same.
  if (const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>(Instances::Match)) {
    _root = SceneObject::Create("Breaks", court->VisualizationsRoot().Get());
    _cards = _PrePostMatchControllerTemplate(_root);
    _cards->Init();
    _band = _TimeoutControllerTemplate(_root);
    _band->Init();
  }
  _BroadcastTimeoutController->Init();
  _BroadcastTimeoutController->OnCloseButtonClickedEvent.Add(*this, &BreaksController::StopBroadcaster);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &BreaksController::OnMatchInfosChanged);
  KrondoSynchroController::Instance()->SynchroModeChangedEvent.Add(*this, [this](SynchroMode) { FollowScreen(); });
  if (const auto screen = UIManager::Instance()) {
    screen->UIModeChangedEvent.Add(*this, [this](UIMode) { FollowScreen(); });
  }
  ReadBroadcasters();
}

void BreaksController::OnDestroy() {
  _broadcasterWait.Cancel();
  QuillmarSingleton::OnDestroy();
}

// The state of the whole match goes before the timeout type, so a suspended match is Suspended
// whatever its type says. No value means that the infos tell nothing usable, and callers keep the
// status they have: type 5 gives Breaktime, type 9 gives nothing.
std::optional<BreakStatus> BreaksController::StatusOf(const match::TennisMatchInfosModel& p_infos) {
  if (p_infos.IsIncoming()) return BreakStatus::PreMatch;
  if (p_infos.IsOver()) return BreakStatus::PostMatch;
  if (p_infos.IsSuspended()) return BreakStatus::Suspended;
  if (!p_infos.current || !p_infos.current.timeoutType) return std::nullopt;
  const int type = p_infos.current.timeoutType.id;
  if (type == 0) return BreakStatus::None;
  if (type == 1) return BreakStatus::ChangeOver;
  if (type == 2) return BreakStatus::EndOfSet;
  return type >= 3 && type <= 7 ? std::optional(BreakStatus::Breaktime) : std::nullopt;
}

void BreaksController::OnMatchInfosChanged(const match::TennisMatchInfosModel& p_infos) {
  // The stored status isn't updated while the feature is off; SetFeatureDeactivated catches up
  // when it comes back.
  if (_featureDeactivated) {
    if (_band && _band->TimeoutAnimVisible()) _band->BreakAnimationHandle(BreakStatus::None);
    return;
  }
  const BreakStatus status = StatusOf(p_infos).value_or(_currentBreakStatus);
  // Stored on every pass that gets here, even when the status changes too, so that a winner Apply
  // has already handed to the cards doesn't count as new next time.
  const bool isWinnerNew = std::exchange(_winner, p_infos.winner) != p_infos.winner;
  if (std::exchange(_currentBreakStatus, status) != status) {
    Apply(p_infos);
  } else if (isWinnerNew && status == BreakStatus::PostMatch && _cards) {
    _cards->BreakAnimationHandle(status, p_infos);  // some matches are over before anybody is named
  }
}

// Expects the new status in the field already, since the listeners and IsCourtTaken read it from
// there.
void BreaksController::Apply(const match::TennisMatchInfosModel& p_infos) {
  if (_band) _band->BreakAnimationHandle(_currentBreakStatus);
  if (_cards) _cards->BreakAnimationHandle(_currentBreakStatus, p_infos);
  BreakStatusChangedEvent.Raise(_currentBreakStatus);
  const auto screen = UIManager::Instance();
  if (screen && screen->TimelineController) screen->TimelineController->BreakAnimationHandle(_currentBreakStatus);
  if (IsTimeout(_currentBreakStatus)) {
    // A new break restarts the wait: if EndOfSet follows ChangeOver after 2 seconds, the
    // broadcaster comes 3 seconds after EndOfSet, not 1.
    _broadcasterWait.Cancel();
    _broadcasterWait = RoutineManager::Instance()->StartRoutine(DisplayBroadcasterSoon());
  } else {
    StopBroadcaster();
  }
  ShowPlayers();
}

void BreaksController::ShowPlayers() {
  const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
  if (players) players->Enable(KrondoTrackingController::Instance()->CanPlayLiveTracking(), true);
}

void BreaksController::SetFeatureDeactivated(bool p_isDeactivated) {
  if (std::exchange(_featureDeactivated, p_isDeactivated) == p_isDeactivated) return;
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // The match may have moved on meanwhile, so the status is worked out anew and applied even if it
  // is the same as before.
  if (!p_isDeactivated && infos) {
    _currentBreakStatus = StatusOf(*infos).value_or(_currentBreakStatus);
    Apply(*infos);
  } else {
    ShowPlayers();
  }
}

void BreaksController::FollowScreen() {
  const bool isLive = UIManager::Instance()->CurrentUIMode() == UIMode::Main &&
                      KrondoSynchroController::Instance()->CurrentSynchroMode() == SynchroMode::Live;
  // Goes on only when the root really switches, so mode changes that leave the court as it is
  // don't restart the cards.
  if (!_root || _root->IsActiveSelf() == isLive) return;
  _root->SetActive(isLive);
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  if (!isLive || _featureDeactivated || !infos) return;
  // The cards need no test here: they are made together with the root, which was tested above.
  _cards->BreakAnimationHandle(_currentBreakStatus, *infos);
  BreakStatusChangedEvent.Raise(_currentBreakStatus);
}

// --- The broadcaster

Task<> BreaksController::ReadBroadcasters() {
  const auto countries = co_await ReadUntilAnswered<DataCollection>("broadcasters");
  if (!countries) co_return;
  for (const DataDocument& country : countries->Documents) {
    // Countries other than the user's are skipped, and so is an entry that can't be converted or
    // is empty.
    if (country.Id != OrlaxSDKManager::CountryCode()) continue;
    const auto found = country.ConvertTo<CountryBroadcasters>();
    if (!found || found->broadcasters.empty()) continue;
    _broadcasterInfos = found->broadcasters;
    _BroadcastTimeoutController->SetInfos(_broadcasterInfos.front());
  }
}

Routine BreaksController::DisplayBroadcasterSoon() {
  co_await Seconds(BEFORE_BROADCAST_DURATION);
  // Looked up after the wait, so a list that arrives during those seconds still counts.
  if (_broadcasterInfos.empty()) co_return;
  if (_band) _band->ShowBroadcaster(_broadcasterInfos.front().name);
  _BroadcastTimeoutController->DisplayBroadcast(_broadcasterInfos.front());
}

// Serves both the end of a timeout and the close button. The wait is cancelled first, or a pending
// routine would bring the broadcaster back afterwards.
void BreaksController::StopBroadcaster() {
  _broadcasterWait.Cancel();
  if (_band) _band->ShowDefaultText();
  _BroadcastTimeoutController->EndBroadcast();
}

}  // namespace orlax
