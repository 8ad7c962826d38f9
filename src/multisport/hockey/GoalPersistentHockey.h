#pragma once

#include "engine/core/Event.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/GoalSelection.h"
#include "multisport/PlayerMarkers.h"

namespace orlax {

class HockeyPitchController;

/// Tells of a goal: marks who is about to score, then the scorer and those who gave him the puck, and lets the boards
/// say it too. A new goal takes the place of the last one.
class GoalPersistentHockey final : public Component {
 public:
  // Seconds: from the scorer to the first assist, from there to the second one, until both leave, and until he does
  static constexpr float SCORER_TO_ASSIST_DELAY = 2, ASSIST_SEQUENCE_DELAY = 0.5f, HOLD_DELAY = 3,
                         ASSIST_HIDE_TO_SCORER_HIDE_DELAY = 2;

  /// Who scores, while that is shown; then none.
  Event<const Ref<TrackingPlayer>&> ScorerChanged;

  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool,
            HockeyPitchController& p_pitchController);
  /// Each frame.
  void Update();

  /// Seconds before the goal. Who is selected for it stays so until the goal has been told.
  void ShowScorerPending(const match::HockeyMatchEvent& p_goal, bool p_isSelected);
  /// The goal doesn't fall. False when nobody was about to score.
  bool HideScorerPending();
  void ShowGoal(const match::HockeyMatchEvent& p_goal);
  void ShowShotSpeed(const match::HockeyMatchEvent& p_shot);
  void HideGoal();

 private:
  Task<> ScorerAssistSequence(std::string p_scorer, std::string p_assist, std::string p_secondAssist);
  void EndScorer();
  Ref<TrackingPlayer> Find(const std::string& p_playerId) const;

  Ref<HockeyPitchController> _pitchController;
  Ref<TrackingPlayersController> _players;
  MarkedPlayer _pending{PlayerViewState::ScorerPending};
  MarkedPlayer _scorer{PlayerViewState::Scorer};
  MarkedPlayer _assist{PlayerViewState::Assist};
  MarkedPlayer _secondAssist{PlayerViewState::Assist2};
  Task<> _scorerAssistSequenceRoutine;
  GoalSelection _selection;
};

}  // namespace orlax
