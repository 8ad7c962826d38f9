#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "match_data/Listening.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

class Label;
class PlayerRowScoreboardController;
struct PlayerLook;

/// The score in a corner of the screen: of the match, or of the time from which a point is replayed. The court manager
/// says which:
///
///   score.Init();
///   score.ChangeToReplayState();
///
/// It appears by itself once there is a set to show, unless somebody has hidden it.
class ScoreboardController final : public Component {
 public:
  // Set by the template
  Ref<PlayerRowScoreboardController> _ContestantARow, _ContestantBRow;
  Ref<SceneObject> _LiveState, _ReplayState, _SuspendedState;  // one at most is to be seen; any may be missing
  Ref<CanvasGroup> _ScoreBoardCanvasGroup;
  Ref<Label> _Spoken;  // what a screen reader says of it; never to be seen

  /// Follows the match. One that is over is shown from its first replay on.
  void Init();
  /// Shows this score for good.
  void Init(const match::TennisMatchInfosModel& p_infos, const std::vector<PlayerLook>& p_playersA,
            const std::vector<PlayerLook>& p_playersB);

  void Show();
  void Hide();

  void ChangeToLiveState();
  /// Without players the mark of the live match is grey.
  void ShowLost(bool p_areLost);
  void ChangeToSuspendedState();
  /// The score of the replay's time. Once more for each point.
  void ChangeToReplayState();

 private:
  using Model = match::TennisMatchInfosModel;

  void OnMatchInfosChanged(const Model& p_infos);
  void OnReplayInfosReceived(const Received<Model>& p_infos);
  void ShowScoreOfPoint();
  void UpdateScore(const Model& p_infos);
  /// "HOLMQVIST – RINALDI 7-6 1-1 40-30": box by box nobody would understand it.
  void WriteSpoken();
  void FollowMatch();
  void FollowReplay();
  /// A match that is over can only be replayed.
  void ShowState(const Ref<SceneObject>& p_state);
  void Fade();

  int _lastGamesPlayed = -1;
  bool _isHidden = false;
  bool _setsAreNotVisibleYet = true;
  bool _waitingForFirstReplay = false;
  Listening _replayInfos;            // of the replayed point's time; none while the match is followed
  std::optional<Model> _infosOfEnd;  // during a replay, where nobody knows earlier ones
  Tween _fade;
};

}  // namespace orlax
