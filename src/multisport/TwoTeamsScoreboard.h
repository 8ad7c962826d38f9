#pragma once

#include <string>

#include "app_shell/views/ViewController.h"

namespace orlax {

namespace match {
struct TwoTeamsMatchInfosModel;
}

class Label;
class LayoutGroupsHelper;
class Picture;

/// Both teams on their colours, the score, and the match clock where there is room for one.
class TwoTeamsScoreboardView final : public UIView {
 public:
  struct Side {
    Ref<Picture> TeamColor, TeamLogo;
    Ref<Label> TeamCode, ScoreText;
  };

  // Set by the template
  Side _Home, _Away;
  Ref<LayoutGroupsHelper> _LayoutGroupsHelper;  // of the scores
  Ref<orlax::CanvasGroup> _ScoreBoardCanvasGroup;
  Ref<Label> _TimerText;  // may be missing
  Ref<Label> _Spoken;     // what a screen reader says of teams and score
  Ref<LayoutGroupsHelper> _LayoutGroupTimer;
  Ref<SceneObject> _SuspendedState;  // to be seen while the match is interrupted; may be missing

  struct Team {
    std::string id, name, code;
    Color color;
  };
  /// Invisible until it is shown.
  void Init(const Team& p_home, const Team& p_away);
  void ShowTeams(const Team& p_home, const Team& p_away);
  void SetHomeScore(const std::string& p_text) { SetScore(_Home, p_text); }
  void SetAwayScore(const std::string& p_text) { SetScore(_Away, p_text); }
  void SetTimer(const std::string& p_text);
  void Show(Callback<> p_done = {}) { Fade(1, Ease::OutSine, std::move(p_done)); }
  void Hide(Callback<> p_done = {}) { Fade(0, Ease::InSine, std::move(p_done)); }
  bool HasTimer() const { return _TimerText != nullptr; }

 private:
  static void InitSide(Side& p_side, const Team& p_team);
  void SetScore(Side& p_side, const std::string& p_text);
  void Speak();
  /// One that still runs goes on below it, to report its end.
  void Fade(float p_alpha, Ease p_ease, Callback<> p_done);

  std::string _names;  // of both teams
};

/// Follows the live match from `Initialize` to `DestroyView`, shown or not. `View` has to be a
/// `TwoTeamsScoreboardView`.
class TwoTeamsScoreboardController final : public ViewController {
 public:
  void Initialize(const IViewOptions& p_options) override;
  void DestroyView() override;
  void Show(bool p_anim, Callback<> p_callbackDone = {}) override;
  void Hide(bool p_anim, Callback<> p_callbackDone = {}) override;
  bool IsHiddenDuringClearMode() const override { return false; }

  void OnWake() override;

 private:
  void OnTeamsChanged();
  void OnHomeScoreChanged(const int& p_old, const int& p_new);
  void OnAwayScoreChanged(const int& p_old, const int& p_new);
  void OnFormattedTimeChanged(const std::string& p_old, const std::string& p_new);
  void OnPeriodChanged(const int& p_old, const int& p_new);
  void OnMatchInfoChanged(const match::TwoTeamsMatchInfosModel& p_infos);
  void OnExceptionalStatusChanged(const std::string& p_old, const std::string& p_new);

  Ref<TwoTeamsScoreboardView> _scoreboardView;
};

}  // namespace orlax
