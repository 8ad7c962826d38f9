#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "match_data/Listening.h"
#include "multisport/GoalSelection.h"
#include "multisport/PlayerMarkers.h"
#include "multisport/Visualization.h"
#include "multisport/data/EventsFollowerController.h"

namespace orlax {

class StingerController;

/// Shows the goals of a football match, each from some seconds before it until some seconds after it: who scores is
/// selected, and once the score has risen he and who passed to him are marked. A goal that isn't shown any more leaves
/// nothing behind.
class GoalPersistentFootball final : public Component {
 public:
  static constexpr int GOAL = 5, OWN_GOAL = 13;  // event types

  Ref<StingerController> _StingerController;  // set by the template

  /// Who has scored, from the goal on; then none.
  Event<const Ref<TrackingPlayer>&> ScorerChangedEvent;

  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool,
            const VisualizationsController::PersistentInitInfos& p_infos);
  void Release();
  /// Each frame. A goal begins to show, and the stinger comes, only in television's angle.
  void Update(bool p_isBroadcast);

  void OnEnable() override { _goals.Enable(); }
  void OnDisable() override;

  bool IsRunning() const { return _isRunning; }
  /// Whose defenders were beaten; empty for nobody's.
  const std::string& BeatenTeamId() const { return _beatenTeamId; }

 private:
  void OnGoalPersistentStarted(const match::MatchEvent& p_event);
  void OnGoalEventAppend(const match::MatchEvent& p_event);
  void OnGoalPersistentEnded();
  void OnScoreChanged(const int& p_previous, const int& p_current);
  void MarkScorer();
  void OnScorerStatsReceived(const Received<DataDocument>& p_statistics);
  Task<> StingerGoal();

  std::function<std::int64_t()> _getSynchroTimestamp;
  Ref<SynchroController> _synchroController;
  std::string _databaseId;
  bool _showStinger = false;
  Ref<TrackingPlayersController> _players;
  EventsFollowerController _goals;

  std::optional<std::int64_t> _scoreRoseAt;  // match time
  bool _isBroadcast = false;
  bool _isAnnounced = false;  // television's angle was there when it began to show
  bool _isRunning = false;
  GoalSelection _selection;
  std::string _beatenTeamId, _scorerId;
  Ref<TrackingPlayer> _currentScorerPlayer, _currentAssistPlayer;
  MarkedPlayer _scorer{PlayerViewState::Scorer};
  MarkedPlayer _assist{PlayerViewState::Assist};
  Listening _scorerStatistics;
  Task<> _stingerRoutine;
};

}  // namespace orlax
