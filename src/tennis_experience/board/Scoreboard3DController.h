#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

class CanvasGroup;
class Label;
class LayoutGroupsHelper;

/// What both players have won: of a set, or of the game that is being played.
class SetScoreboardController final : public Component {
 public:
  // Set by the template
  Ref<Label> Player1Score, Player2Score;
  int SetId = 0;

  void UpdateTexts(const std::string& p_scoreA, const std::string& p_scoreB);
  /// Pales the loser's figure.
  void ChangeTextColor(bool p_hasAWon);
  void ShowHideObject(bool p_show);
};

/// The scoreboard that stands beside the court. It follows the live match from its `Init` on:
///
///   board.Init();
///   board.Show();
class Scoreboard3DController final : public Component {
 public:
  // Set by the template
  Ref<Label> LeftPlayerName, RightPlayerName;  // of player A and player B
  Ref<Label> PlayerASeed, PlayerBSeed;
  Ref<CanvasGroup> PlayerASeedCanvasGroup, PlayerBSeedCanvasGroup;
  Ref<SceneObject> LeftPlayerBall, RightPlayerBall;  // who serves
  Ref<SceneObject> LiveState, EndState, SuspendedState;
  Ref<SceneObject> PlayerCheckMarkRoot, PlayerACheckMark, PlayerBCheckMark;
  std::vector<Ref<SetScoreboardController>> SetsObjects;
  Ref<SetScoreboardController> CurrentScoreObject;
  Ref<orlax::LayoutGroupsHelper> LayoutGroupsHelper;
  Ref<CanvasGroup> ScoreBoardCanvasGroup;

  /// When the match is known.
  void Init();
  void Show();
  void Hide();

 private:
  using Model = match::TennisMatchInfosModel;

  void ShowPlayers();
  void OnMatchInfosChanged(const Model& p_infos);
  void ShowSets(const Model& p_infos) const;
  void ShowEnd(const Model& p_infos) const;
  void ShowPlay(const Model& p_infos) const;
  void Fade(float p_alpha);

  Tween _fade;
};

}  // namespace orlax
