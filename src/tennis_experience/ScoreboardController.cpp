/*
 * Shows the score of both sides, taken either from the live match or from the "replay" data API
 * that ReplayPointController keeps at the point's time. While _replayInfos listens, live updates
 * are ignored; FollowMatch stops it and writes the live score again. Both sources end in
 * UpdateScore, which fills the rows, the spoken text and the visibility. Where the replay only
 * knows the final result, the score is rebuilt from the timeline. Init must come first, as it
 * fills the rows and starts listening to the match.
 */
#include "tennis_experience/ScoreboardController.h"

#include <charconv>
#include <utility>

#include "engine/animation/Animated.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/ReplayPointController.h"
#include "tennis_experience/UIManager.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

std::string RankOf(const match::Contestant& p_contestant) {
  return p_contestant.seed.empty() ? p_contestant.entryStatus : p_contestant.seed;
}

int GamesOf(const match::Contestant& p_contestant) {
  int sum = 0;
  for (const match::SetScore& set : p_contestant.score.set) {
    int games = 0;
    // A text that doesn't begin with a number, such as an empty one, leaves games at 0.
    std::from_chars(set.games.data(), set.games.data() + set.games.size(), games);
    sum += games;
  }
  return sum;
}

/// What the match's infos said at a point, by what the timeline tells of it.
match::TennisMatchInfosModel AsOf(const PointInfos& p_point, const match::ScoreInSet& p_score,
                                  match::TennisMatchInfosModel p_infos) {
  // The infos are those of the finished match, so its status, period and end are cleared;
  // otherwise the rebuilt score would still carry the marks of a match that is over.
  p_infos.status = p_infos.period = {};
  p_infos.end = {};
  p_infos.current.set = p_point.SetId;
  p_infos.current.serverId = p_point.GamePoint.server.id;
  const auto goBack = [&](match::Score& p_side, const std::string& p_games, const std::string& p_points) {
    // Drops the point's set and all after it, then adds that set as it stood. For a match of 6-4
    // 3-6 7-5 and a point at 2-1 in set 2, side A keeps 6 and gets 2, side B keeps 4 and gets 1.
    std::erase_if(p_side.set, [&](const match::SetScore& p_set) { return p_set.id >= p_point.SetId; });
    p_side.set.push_back({.id = p_point.SetId, .games = p_games, .tiebreak = "", .isWinner = false});
    p_side.point = p_points;
  };
  goBack(p_infos.contestantA.score, p_score.games.contestantA, p_score.points.contestantA);
  goBack(p_infos.contestantB.score, p_score.games.contestantB, p_score.points.contestantB);
  return p_infos;
}

}  // namespace

void ScoreboardController::Init() {
  _ScoreBoardCanvasGroup->SetAlpha(0);
  if (const Model* match = TennisStaticMatchInfosController::TennisMatchInfos()) {
    const match::Contestant& a = match->contestantA;
    const match::Contestant& b = match->contestantB;
    _ContestantARow->Init(a, LooksOf(a), RankOf(a));
    _ContestantBRow->Init(b, LooksOf(b), RankOf(b));
  }
  // Names, looks and ranks may be corrected after the start. This rewrites them without touching
  // the score, and the spoken text with them, since it contains the names.
  const auto correct = [this](const Model& p_match) {
    const match::Contestant &a = p_match.contestantA, &b = p_match.contestantB;
    _ContestantARow->ShowPlayers(a, LooksOf(a), RankOf(a));
    _ContestantBRow->ShowPlayers(b, LooksOf(b), RankOf(b));
    WriteSpoken();
  };
  TennisStaticMatchInfosController::OnMatchInfoChanged().Add(*this, correct);
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, [correct] {
    if (const Model* match = TennisStaticMatchInfosController::TennisMatchInfos()) correct(*match);
  });
  const Model* live = TennisMatchInfosController::TennisMatchInfos();
  // A match that is already over shows no score until a replay is chosen. The flag must be set
  // before the next line, whose update would otherwise fade the board in.
  _waitingForFirstReplay = live && live->IsOver();
  if (live) OnMatchInfosChanged(*live);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &ScoreboardController::OnMatchInfosChanged);
}

// Shows one given score with given looks. Unlike the other Init it subscribes to nothing, so the
// board stays as written until it is called again or told to change.
void ScoreboardController::Init(const Model& p_infos, const std::vector<PlayerLook>& p_playersA,
                                const std::vector<PlayerLook>& p_playersB) {
  _ScoreBoardCanvasGroup->SetAlpha(0);
  const match::Contestant& a = p_infos.contestantA;
  const match::Contestant& b = p_infos.contestantB;
  _ContestantARow->Init(a, p_playersA, RankOf(a));
  _ContestantBRow->Init(b, p_playersB, RankOf(b));
  UpdateScore(p_infos);
}

// --- What it shows

void ScoreboardController::OnMatchInfosChanged(const Model& p_infos) {
  // Nothing is lost by skipping: FollowMatch reads the latest live infos when the replay is left.
  if (_replayInfos) return;
  UpdateScore(p_infos);
  ShowState(p_infos.IsSuspended() ? _SuspendedState : _LiveState);
}

void ScoreboardController::OnReplayInfosReceived(const Received<Model>& p_infos) {
  if (!p_infos) return;
  // The first ones are of the point's start. They only say that the match is over where no earlier ones are kept.
  if (p_infos->IsMatchOver() && (_setsAreNotVisibleYet || _infosOfEnd)) {
    _infosOfEnd = *p_infos;
    return ShowScoreOfPoint();
  }
  _infosOfEnd.reset();
  UpdateScore(*p_infos);
}

void ScoreboardController::ShowScoreOfPoint() {
  const auto screen = UIManager::Instance();
  const auto& point = screen->ReplayPointController->CurrentPointInfos();
  // Without a final result, a current point or a timeline there is nothing to rebuild from, and
  // the board stays as it is.
  if (!_infosOfEnd || !point || !screen->TimelineController) return;
  UpdateScore(AsOf(*point, screen->TimelineController->GetScoreBefore(*point), *_infosOfEnd));
}

void ScoreboardController::UpdateScore(const Model& p_infos) {
  const match::Contestant& a = p_infos.contestantA;
  const match::Contestant& b = p_infos.contestantB;
  // Incomplete infos leave the last score standing.
  if (!p_infos.contestantA || !p_infos.contestantB || !a.score || !b.score) return;
  const int games = GamesOf(a) + GamesOf(b);
  // The total of games tells a new game from a new point: 6-4 3-2 makes 15, and 6-4 4-2 makes 16.
  // Any difference counts, so a jump back to an earlier game does as well.
  const bool isNewGame = std::exchange(_lastGamesPlayed, games) != games;
  _ContestantARow->UpdateInformations(p_infos, "A", isNewGame);
  _ContestantBRow->UpdateInformations(p_infos, "B", isNewGame);
  // Before the first set is in the data the board stays hidden; Fade below reads this.
  _setsAreNotVisibleYet = a.score.set.empty();
  WriteSpoken();
  Fade();
}

void ScoreboardController::WriteSpoken() {
  const PlayerRowScoreboardController &a = *_ContestantARow, &b = *_ContestantBRow;
  std::string text = a.Names() + " – " + b.Names();
  const auto add = [&text](const auto& p_a, const auto& p_b) {
    // Gives a line such as "A – B 6-4 3-2 40-15". Side A's boxes decide which numbers are read, so
    // the rows must be updated before this runs, and row B needs at least as many sets as row A.
    if (p_a.Box->IsActiveSelf()) text += " " + p_a.TextValue->Text() + "-" + p_b.TextValue->Text();
  };
  for (std::size_t i = 0; i < a._Sets.size(); ++i) add(a._Sets[i], b._Sets[i]);
  add(a._ScoreObj, b._ScoreObj);
  Write(*_Spoken, text);
}

// --- Whose score it is

void ScoreboardController::ChangeToLiveState() {
  if (!_LiveState) return;
  FollowMatch();
  ShowState(_LiveState);
}

void ScoreboardController::ShowLost(bool p_areLost) {
  if (_LiveState) _LiveState->GetComponent<Picture>()->SetColor(p_areLost ? Paint::Raised : Paint::Live);
}

void ScoreboardController::ChangeToSuspendedState() {
  if (!_SuspendedState) return;
  FollowMatch();
  ShowState(_SuspendedState);
}

void ScoreboardController::ChangeToReplayState() {
  if (!_ReplayState) return;
  FollowReplay();
  ShowState(_ReplayState);
}

void ScoreboardController::FollowMatch() {
  if (!_replayInfos) return;
  // Stopped before the live score is written, so that no late replay infos overwrite it and
  // OnMatchInfosChanged takes effect again.
  _replayInfos.Stop();
  if (const Model* live = TennisMatchInfosController::TennisMatchInfos()) UpdateScore(*live);
}

void ScoreboardController::FollowReplay() {
  _waitingForFirstReplay = false;
  // Going from one replayed point to another keeps the listener. Only a score rebuilt from the
  // final result has to be worked out again for the new point.
  if (_replayInfos) return ShowScoreOfPoint();
  _infosOfEnd.reset();
  // The present score isn't that of the replay: away until the other one comes.
  _setsAreNotVisibleYet = true;
  Fade();
  _replayInfos =
      Listen<Model>("matchInfos", {*this, &ScoreboardController::OnReplayInfosReceived}, {.dataApiId = "replay"});
}

void ScoreboardController::ShowState(const Ref<SceneObject>& p_state) {
  if (!p_state) return;
  const Model* match = TennisMatchInfosController::TennisMatchInfos();
  // Once the match is over, the replay sign takes the place of the live and suspended ones,
  // whichever was asked for. If the template has no replay sign, all of them are switched off.
  const Ref<SceneObject>& shown = match && match->IsMatchOver() ? _ReplayState : p_state;
  for (const auto& state : {_LiveState, _ReplayState, _SuspendedState}) {
    if (state) state->SetActive(state == shown);
  }
}

// --- Whether it is to be seen

void ScoreboardController::Show() {
  _isHidden = false;
  Fade();
}

void ScoreboardController::Hide() {
  _isHidden = true;
  Fade();
}

void ScoreboardController::Fade() {
  constexpr float Seconds = 0.25f;
  const bool isShown = !_isHidden && !_setsAreNotVisibleYet && !_waitingForFirstReplay;
  const float alpha = isShown ? 1 : 0;
  // Ended before the comparison: if a fade out has just begun and the alpha is still 1, a call to
  // Show must stop it, though no new tween is needed.
  _fade.Kill();
  if (_ScoreBoardCanvasGroup->Alpha() == alpha) return;
  _fade = Tween::To(*_ScoreBoardCanvasGroup, Animated::Alpha, alpha, Seconds);
}

}  // namespace orlax
