/*
 * Leads the marks of a hockey goal from the player about to score to the scorer and his assists,
 * and passes colour and shot speed to the boards. ShowScorerPending comes first when the goal is
 * foreseen; then ShowGoal starts a timed sequence that takes over from the pending mark, or
 * HideScorerPending takes it back. Either way EndScorer ends the selection and tells listeners
 * that nobody scores any more.
 */
#include "multisport/hockey/GoalPersistentHockey.h"

#include <charconv>
#include <iterator>
#include <utility>

#include "engine/loop/Waits.h"
#include "foundation/Extensions.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamPlayers.h"
#include "multisport/pitches/HockeyPitch.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void GoalPersistentHockey::Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool,
                                HockeyPitchController& p_pitchController) {
  _pitchController = p_pitchController;
  _players = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  for (auto* marked : {&_pending, &_scorer, &_assist, &_secondAssist}) marked->Init(p_instanceId, p_pool);
}

void GoalPersistentHockey::Update() {
  for (auto* marked : {&_pending, &_scorer, &_assist, &_secondAssist}) marked->Update();
}

Ref<TrackingPlayer> GoalPersistentHockey::Find(const std::string& p_playerId) const {
  return p_playerId.empty() ? nullptr : TeamPlayers::TryGetTracked(*_players, p_playerId);
}

// --- Who scores

void GoalPersistentHockey::ShowScorerPending(const match::HockeyMatchEvent& p_goal, bool p_isSelected) {
  const auto scorer = Find(p_goal.playerId);
  if (!scorer) return;
  ScorerChanged.Raise(scorer);
  _pending.Mark(scorer);
  if (p_isSelected) _selection.Begin(scorer);
}

void GoalPersistentHockey::EndScorer() {
  _selection.End();
  ScorerChanged.Raise({});
}

bool GoalPersistentHockey::HideScorerPending() {
  // The sequence clears _pending as it starts, so a goal that is already being told isn't cut
  // short here.
  if (!_pending.Player()) return false;
  _pending.Mark({});
  EndScorer();
  return true;
}

// With two assists the marks come at 0, 2 and 2.5 seconds and leave in reverse at 5.5, 6 and 8.
// The ids are taken by value because the sequence runs on after the caller's event may be gone.
Task<> GoalPersistentHockey::ScorerAssistSequence(std::string p_scorer, std::string p_assist,
                                                  std::string p_secondAssist) {
  _scorer.Mark(Find(p_scorer));
  _pending.Mark({});
  _assist.Mark({});
  _secondAssist.Mark({});
  co_await Seconds(SCORER_TO_ASSIST_DELAY);
  // The second assist is looked up only when the first one is found.
  if (const auto assist = Find(p_assist)) {
    _assist.Mark(assist);
    co_await Seconds(ASSIST_SEQUENCE_DELAY);
    _secondAssist.Mark(Find(p_secondAssist));
  }
  co_await Seconds(HOLD_DELAY);
  if (_secondAssist.Player()) {
    _secondAssist.Mark({});
    co_await Seconds(ASSIST_SEQUENCE_DELAY);
  }
  _assist.Mark({});
  co_await Seconds(ASSIST_HIDE_TO_SCORER_HIDE_DELAY);
  _scorer.Mark({});
  if (!_pending.Player()) EndScorer();  // else the next goal is near
}

void GoalPersistentHockey::HideGoal() {
  // The sequence has to stop before the marks are cleared, or it would go on and set them again.
  _scorerAssistSequenceRoutine.Cancel();
  for (auto* marked : {&_pending, &_scorer, &_assist, &_secondAssist}) marked->Mark({});
  EndScorer();
  _pitchController->HideBorderAnim();
}

// --- What the boards say

void GoalPersistentHockey::ShowGoal(const match::HockeyMatchEvent& p_goal) {
  const bool isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_goal.teamId);
  _pitchController->ShowGoalBorder(TeamPlayers::TeamColor(p_goal.teamId), isHome);
  ShowShotSpeed(p_goal);
  _scorerAssistSequenceRoutine.Cancel();
  _scorerAssistSequenceRoutine =
      ScorerAssistSequence(p_goal.playerId, p_goal.playerIdAssist, p_goal.playerAssistAssist);
}

void GoalPersistentHockey::ShowShotSpeed(const match::HockeyMatchEvent& p_shot) {
  if (p_shot.shot.speed <= 0) return;
  const auto player = TwoTeamsLineupsCoreController::TryGetLineupPlayer(p_shot.playerId);
  constexpr float unitSize = 16;
  char speed[48];  // room for any float
  // The largest float has 39 digits before the point, so with one decimal it takes 41 characters
  // and fits. No terminating zero is written, which is why the text is built from both ends.
  const auto end =
      std::to_chars(std::begin(speed), std::end(speed), p_shot.shot.speed, std::chars_format::fixed, 1).ptr;
  // A player missing from the lineups leaves number and name empty, but the speed still shows.
  _pitchController->ShowShotSpeedBorder({TeamPlayers::TeamColor(p_shot.teamId), player ? player->GetShirtNumber() : "",
                                         player ? player->ShortName() : "",
                                         std::string(speed, end) + " " + ChangeSize("MPH", unitSize)});
}

}  // namespace orlax
