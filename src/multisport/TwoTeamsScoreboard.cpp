/*
 * Carries the live match to the scoreboard: the controller listens to the match infos, turns each
 * value into text and hands it to the view, which writes it and lays itself out again.
 * `Initialize` adds the listeners and passes on the present values once, and `DestroyView` takes
 * the listeners away. Teams, scores and the suspended badge go straight through, while the clock's
 * text is put together from time, period and shootout score. The view also keeps one spoken line
 * in step with the names and scores.
 */
#include "multisport/TwoTeamsScoreboard.h"

#include <utility>

#include "engine/animation/Animated.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

/// Whether play will go on. Services also tell in words that a match was postponed or given up, which the badge doesn't
/// say.
bool IsSuspension(const std::string& p_exceptionalStatus) {
  // Only the beginning counts, in any case: "Suspended" and "interruption" match, "Postponed" and
  // an empty status don't.
  const std::string status = ToUpperCase(p_exceptionalStatus);
  return status.starts_with("SUSPEN") || status.starts_with("INTERRUPT");
}

// Read anew at each call, so `OnTeamsChanged` gets the teams as they are by then.
TwoTeamsScoreboardView::Team HomeTeam() {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  return {teams.HomeTeamId(), teams.HomeTeamShortName(), teams.HomeTeamCode(), teams.Home.team};
}
TwoTeamsScoreboardView::Team AwayTeam() {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  return {teams.AwayTeamId(), teams.AwayTeamShortName(), teams.AwayTeamCode(), teams.Away.team};
}

}  // namespace

// --- What is seen

void TwoTeamsScoreboardView::Init(const Team& p_home, const Team& p_away) {
  // A fade that still ran would go on changing the alpha and undo the zero below.
  Tween::KillAllOf(*_ScoreBoardCanvasGroup);
  _ScoreBoardCanvasGroup->SetAlpha(0);
  ShowTeams(p_home, p_away);
}

// Touches neither the alpha nor the scores, so teams may change while the board is seen.
void TwoTeamsScoreboardView::ShowTeams(const Team& p_home, const Team& p_away) {
  InitSide(_Home, p_home);
  InitSide(_Away, p_away);
  _names = p_home.name + " – " + p_away.name;
  Speak();
}

void TwoTeamsScoreboardView::InitSide(Side& p_side, const Team& p_team) {
  // The helper stays on the logo's object, so later changes of team use the same one.
  p_side.TeamLogo->Object().GetOrAddComponent<ImageLoaderHelper>().ChangeClubImage(p_team.id);
  p_side.TeamColor->SetColor(p_team.color);
  Write(*p_side.TeamCode, p_team.code);
}

void TwoTeamsScoreboardView::SetScore(Side& p_side, const std::string& p_text) {
  p_side.ScoreText->SetText(p_text);
  Speak();
  // The new text may be wider or narrower, as from 9 to 10, so the layout has to follow.
  _LayoutGroupsHelper->Refresh();
}

void TwoTeamsScoreboardView::Speak() {
  // Puts together names and both scores as the labels have them, for example "Reds – Blues 2-1".
  // Whoever changes one of these has to call this afterwards.
  Write(*_Spoken, _names + " " + _Home.ScoreText->Text() + "-" + _Away.ScoreText->Text());
}

void TwoTeamsScoreboardView::SetTimer(const std::string& p_text) {
  _TimerText->SetText(p_text);
  _LayoutGroupTimer->Object().SetActive(!p_text.empty());  // some matches have no clock
  _LayoutGroupTimer->Refresh();
}

void TwoTeamsScoreboardView::Fade(float p_alpha, Ease p_ease, Callback<> p_done) {
  // Takes one second whatever alpha it starts from.
  Tween::To(*_ScoreBoardCanvasGroup, Animated::Alpha, p_alpha, 1).With(p_ease).OnDone(std::move(p_done));
}

// --- What it follows

void TwoTeamsScoreboardController::OnWake() {
  _scoreboardView = View.As<TwoTeamsScoreboardView>();
  // A wrong or missing view is reported on waking, as the other methods use `_scoreboardView`
  // unchecked.
  if (!_scoreboardView) throw InvalidOperation("ScoreboardView not set");
}

void TwoTeamsScoreboardController::Initialize(const IViewOptions& p_options) {
  ViewController::Initialize(p_options);
  _scoreboardView->Init(HomeTeam(), AwayTeam());
  // From here on the order is to listen first and then hand in the present value, so the board is
  // right before anything changes. The handlers ignore the old value, so 0 or an empty one will do
  // for it.
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Add(*this, &TwoTeamsScoreboardController::OnTeamsChanged);
  auto& match = TwoTeamsMatchInfosController::Current();
  match.ScoreHome.OnValueChanged.AddListener(*this, &TwoTeamsScoreboardController::OnHomeScoreChanged);
  match.ScoreAway.OnValueChanged.AddListener(*this, &TwoTeamsScoreboardController::OnAwayScoreChanged);
  OnHomeScoreChanged(0, match.ScoreHome.Value());
  OnAwayScoreChanged(0, match.ScoreAway.Value());
  match.ExceptionalStatus.OnValueChanged.AddListener(*this, &TwoTeamsScoreboardController::OnExceptionalStatusChanged);
  OnExceptionalStatusChanged({}, match.ExceptionalStatus.Value());
  // A board without a clock follows neither time nor period; whatever it needs too has to be set
  // up above this line.
  if (!_scoreboardView->HasTimer()) return;
  match.FormattedTime.OnValueChanged.AddListener(*this, &TwoTeamsScoreboardController::OnFormattedTimeChanged);
  match.PeriodId.OnValueChanged.AddListener(*this, &TwoTeamsScoreboardController::OnPeriodChanged);
  match.OnMatchInfoChanged.Add(*this, &TwoTeamsScoreboardController::OnMatchInfoChanged);
  OnFormattedTimeChanged({}, match.FormattedTime.Value());
}

void TwoTeamsScoreboardController::DestroyView() {
  ViewController::DestroyView();
  TwoTeamsStaticMatchInfosController::Current().TeamsChanged.Remove(*this,
                                                                    &TwoTeamsScoreboardController::OnTeamsChanged);
  auto& match = TwoTeamsMatchInfosController::Current();
  match.ScoreHome.OnValueChanged.RemoveListener(*this, &TwoTeamsScoreboardController::OnHomeScoreChanged);
  match.ScoreAway.OnValueChanged.RemoveListener(*this, &TwoTeamsScoreboardController::OnAwayScoreChanged);
  match.ExceptionalStatus.OnValueChanged.RemoveListener(*this,
                                                        &TwoTeamsScoreboardController::OnExceptionalStatusChanged);
  // These three are removed without asking for a timer, although `Initialize` adds them only when
  // there is one.
  match.FormattedTime.OnValueChanged.RemoveListener(*this, &TwoTeamsScoreboardController::OnFormattedTimeChanged);
  match.PeriodId.OnValueChanged.RemoveListener(*this, &TwoTeamsScoreboardController::OnPeriodChanged);
  match.OnMatchInfoChanged.Remove(*this, &TwoTeamsScoreboardController::OnMatchInfoChanged);
}

// The wish for no animation isn't heeded: the board fades either way, and the callback is passed
// on to that fade.
void TwoTeamsScoreboardController::Show(bool, Callback<> p_callbackDone) {
  _scoreboardView->Show(std::move(p_callbackDone));
}
void TwoTeamsScoreboardController::Hide(bool, Callback<> p_callbackDone) {
  _scoreboardView->Hide(std::move(p_callbackDone));
}

void TwoTeamsScoreboardController::OnTeamsChanged() {
  _scoreboardView->ShowTeams(HomeTeam(), AwayTeam());
}
void TwoTeamsScoreboardController::OnHomeScoreChanged(const int&, const int& p_new) {
  _scoreboardView->SetHomeScore(std::to_string(p_new));
}
void TwoTeamsScoreboardController::OnAwayScoreChanged(const int&, const int& p_new) {
  _scoreboardView->SetAwayScore(std::to_string(p_new));
}
void TwoTeamsScoreboardController::OnFormattedTimeChanged(const std::string&, const std::string& p_new) {
  using Period = match::MatchInfosModel;
  // The period is taken from the match, not from an argument, since a change of time, period or
  // match infos can each lead here.
  const int period = TwoTeamsMatchInfosController::Current().PeriodId.Value();
  // Some services don't tell it, and in breaks and shootouts there may be none.
  std::string time = p_new;
  // The first text that isn't empty wins: the clock, then in a shootout its score, then the
  // period's name. Before the game the name is left out, so without a clock the text stays empty
  // and `SetTimer` hides the timer.
  if (time.empty() && period == Period::PERIOD_ID_PENALTY_SHOOTOUT) time = ShootoutScore();
  if (time.empty() && period != Period::PERIOD_ID_PRE_GAME) time = PeriodName(period);
  _scoreboardView->SetTimer(time);
}
void TwoTeamsScoreboardController::OnMatchInfoChanged(const match::TwoTeamsMatchInfosModel&) {
  OnPeriodChanged({}, {});  // a shootout has its score there
}
// Hands in the present time again, since the same empty time reads differently in another period.
void TwoTeamsScoreboardController::OnPeriodChanged(const int&, const int&) {
  OnFormattedTimeChanged({}, TwoTeamsMatchInfosController::Current().FormattedTime.Value());
}
void TwoTeamsScoreboardController::OnExceptionalStatusChanged(const std::string&, const std::string& p_new) {
  if (_scoreboardView->_SuspendedState) _scoreboardView->_SuspendedState->SetActive(IsSuspension(p_new));
}

}  // namespace orlax
