/*
 * Follows the goal events and the score of a match and turns them into a selected scorer, markers
 * and a stinger. The events follower opens and closes a goal through OnGoalPersistentStarted and
 * OnGoalPersistentEnded, and OnGoalEventAppend announces it. Event and score may come in either
 * order, so MarkScorer is called by whichever comes second. _isRunning tells whether there is a
 * goal to mark or to clean up, and Update has to supply the camera state before a goal can begin.
 */
#include "multisport/football/GoalPersistentFootball.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/TeamPlayers.h"
#include "multisport/data/TimestampedDataRetriever.h"
#include "multisport/football/FootballPlayer.h"
#include "multisport/football/PlayerPersistentViewFootball.h"
#include "multisport/football/StingerController.h"
#include "tracked_players/PlayerSelection.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void GoalPersistentFootball::Init(const std::string& p_instanceId,
                                  const Ref<PlayerPersistentViewPoolController>& p_pool,
                                  const VisualizationsController::PersistentInitInfos& p_infos) {
  // Without the clock neither the listeners nor the follower are set up, so no goal is shown.
  if (!p_infos.getSynchroTimestamp) {
    return Log::Warning("Trying to init goal persistent withtout all the infos. Missing \"_getSynchroTimestamp\" Func.",
                        *this);
  }
  _players = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  _getSynchroTimestamp = p_infos.getSynchroTimestamp;
  _synchroController = p_infos.synchroController;
  _databaseId = p_infos.visuInfos.databaseId;
  _showStinger = p_infos.stingerEnable;
  for (MarkedPlayer* marked : {&_scorer, &_assist}) marked->Init(p_instanceId, p_pool);
  auto& infos = TwoTeamsMatchInfosController::Current();
  for (auto* score : {&infos.ScoreHome, &infos.ScoreAway}) {
    score->OnValueChanged.AddListener(*this, &GoalPersistentFootball::OnScoreChanged);
  }

  EventsFollowerController::InitInfos goals;
  goals.matchEventRecepetionMethod = EFHandlerType::TimestampedDataRetriever;
  goals.readEvent = &ReadMatchEvent<match::FootBallMatchEvent>;
  goals.eventTypes = {GOAL, OWN_GOAL};
  goals.synchroController = p_infos.synchroController;
  goals.getFollowingTimestamp = p_infos.getSynchroTimestamp;
  goals.offsetBefore = p_infos.offsetBeforeGoal;
  goals.offsetAfter = p_infos.offsetAfterGoal;
  goals.matchEventShow = {*this, &GoalPersistentFootball::OnGoalPersistentStarted};
  goals.onMatchEvent = {*this, &GoalPersistentFootball::OnGoalEventAppend};
  goals.matchEventHide = {*this, &GoalPersistentFootball::OnGoalPersistentEnded};
  _goals.Init(std::move(goals));
}

void GoalPersistentFootball::Release() {
  auto& infos = TwoTeamsMatchInfosController::Current();
  for (auto* score : {&infos.ScoreHome, &infos.ScoreAway}) {
    score->OnValueChanged.RemoveListener(*this, &GoalPersistentFootball::OnScoreChanged);
  }
  _goals.OnDestroy();
  OnGoalPersistentEnded();
}

/// Who doesn't see the match isn't shown its goals.
void GoalPersistentFootball::OnDisable() {
  _goals.Disable();
  OnGoalPersistentEnded();
}

void GoalPersistentFootball::Update(bool p_isBroadcast) {
  // The angle is only stored here; the goal handlers read it when the follower calls them.
  _isBroadcast = p_isBroadcast;
  _scorer.Update();
  _assist.Update();
}

// --- A goal

void GoalPersistentFootball::OnGoalPersistentStarted(const match::MatchEvent& p_event) {
  _isAnnounced = _isBroadcast;
  if (!_isBroadcast) return;
  // If the scorer isn't tracked or has no lineup entry, _isRunning isn't set and nobody is marked,
  // but _isAnnounced stands, so the stinger can still come.
  const auto scorer = TeamPlayers::TryGetTracked(*_players, p_event.playerId);
  const auto lineup = scorer ? TeamPlayers::TryGetLineup(*scorer) : nullptr;
  if (!lineup) return;
  _isRunning = true;
  _currentScorerPlayer = scorer;
  _currentAssistPlayer = TeamPlayers::TryGetTracked(*_players, p_event.playerIdAssist);
  _scorerId = p_event.playerId;
  // For an own goal _beatenTeamId stays empty, as OnGoalPersistentEnded left it.
  if (p_event.type.id != OWN_GOAL) {
    const auto& teams = TwoTeamsStaticMatchInfosController::Current();
    _beatenTeamId = teams.IsHomeTeam(lineup->teamId) ? teams.AwayTeamId() : teams.HomeTeamId();
  }
  _selection.Begin(scorer);
  const std::int64_t goalTime =
      p_event.GetTimestamp().ToMilliseconds() + TimestampedDataToMatchTime(_synchroController);
  // Both are match time. With the goal at 60000 and a rise at 60400, OnScoreChanged has already
  // run without a goal to mark, so it is made up for here. A rise left from an earlier goal is
  // smaller and doesn't count.
  if (_scoreRoseAt && *_scoreRoseAt >= goalTime) MarkScorer();  // the score was quicker than the event
}

void GoalPersistentFootball::OnGoalEventAppend(const match::MatchEvent& p_event) {
  // Raised here and not in OnGoalPersistentStarted, which comes ahead of the goal itself.
  if (_isRunning) ScorerChangedEvent.Raise(_currentScorerPlayer);
  if (!_showStinger || !_isAnnounced || !_isBroadcast) return;
  const auto scorer = TwoTeamsLineupsCoreController::TryGetLineupPlayer(p_event.playerId);
  _StingerController->SetStingerText(scorer ? scorer->ShortName() : "", p_event.minute, p_event.type.id == OWN_GOAL,
                                     TeamPlayers::ShirtColor(scorer ? scorer->teamId : p_event.teamId));
  _stingerRoutine.Cancel();
  _stingerRoutine = StingerGoal();
}

// OnGoalPersistentEnded cancels this wait, so a goal that stops being shown within the three
// seconds brings no stinger.
Task<> GoalPersistentFootball::StingerGoal() {
  co_await Seconds(3);
  _StingerController->ShowStinger();
}

void GoalPersistentFootball::OnGoalPersistentEnded() {
  // The stinger is put away even if no goal was running, as it needs no tracked scorer. The
  // exchange lets the rest run once for a goal, however often the follower, OnDisable and Release
  // call this.
  _stingerRoutine.Cancel();
  _StingerController->HideStinger();
  if (!std::exchange(_isRunning, false)) return;
  _beatenTeamId.clear();
  _scorerStatistics.Stop();
  _scorer.Mark({});
  _assist.Mark({});
  _selection.End();
  ScorerChangedEvent.Raise({});
}

// --- The score

void GoalPersistentFootball::OnScoreChanged(const int& p_previous, const int& p_current) {
  const bool hasRisen = p_current > p_previous;
  // A fall, as from 2 to 1, also forgets the last rise, so an event that comes later doesn't mark
  // anybody because of it.
  _scoreRoseAt = hasRisen ? std::optional(_getSynchroTimestamp()) : std::nullopt;
  if (!_isRunning) return;
  if (hasRisen) {
    MarkScorer();
  } else {  // it doesn't count after all
    // _isRunning and the selection stay, so a new rise marks the same players again.
    _scorerStatistics.Stop();
    _scorer.Mark({});
    _assist.Mark({});
  }
}

void GoalPersistentFootball::MarkScorer() {
  _scorer.Mark(_currentScorerPlayer);
  if (_currentAssistPlayer) _assist.Mark(_currentAssistPlayer);
  const ReadOptions ofScorer{.documentId = _scorerId, .dataApiId = _databaseId};
  _scorerStatistics =
      Listen<DataDocument>("playerStats", {*this, &GoalPersistentFootball::OnScorerStatsReceived}, ofScorer);
}

void GoalPersistentFootball::OnScorerStatsReceived(const Received<DataDocument>& p_statistics) {
  const auto expected = p_statistics ? p_statistics->TryGetValue<std::string>("global.expectedGoal") : std::nullopt;
  // Without the value the marker is left as it is.
  if (!expected) return;
  const auto infos = std::make_shared<FootballAdditionalInfos>();
  infos->StatValue = *expected;
  infos->StatUnit = "xG";
  _scorer.SetInfos(infos);
}

}  // namespace orlax
