/*
 * Keeps a scoreboard in step with two sources: the static match infos give names and seeds, the
 * live ones give sets, points and the state of play. Init draws what is known already and then
 * subscribes, so later changes arrive through the events. A live update fills the set columns
 * first, then the current points, then goes either to the end state or to the state of play, and
 * refreshes the layout last. Show and Hide only fade the whole board and have no part in its
 * contents.
 */
#include "tennis_experience/board/Scoreboard3DController.h"

#include <algorithm>
#include <charconv>

#include "engine/animation/Animated.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/PlayerLooks.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"

namespace orlax {

// --- One column of figures

void SetScoreboardController::UpdateTexts(const std::string& p_scoreA, const std::string& p_scoreB) {
  Player1Score->SetText(p_scoreA);
  Player2Score->SetText(p_scoreB);
}

void SetScoreboardController::ChangeTextColor(bool p_hasAWon) {
  constexpr float pale = 0.5f;
  (p_hasAWon ? Player2Score : Player1Score)->SetAlpha(pale);
}

void SetScoreboardController::ShowHideObject(bool p_show) {
  Object().SetActive(p_show);
}

// --- The board

namespace {

// The seed goes before the entry status, and either stands in brackets: seed "3" gives "[3]", no
// seed but status "Q" gives "[Q]". With neither, the group turns transparent and the old text
// stays behind it unseen.
void ShowPlayer(const match::Contestant& p_contestant, const Ref<Label>& p_name, const Ref<Label>& p_seed,
                const Ref<CanvasGroup>& p_seedGroup) {
  p_name->SetText(NamesOf(p_contestant));
  const std::string& rank = p_contestant.seed.empty() ? p_contestant.entryStatus : p_contestant.seed;
  p_seedGroup->SetAlpha(rank.empty() ? 0 : 1);
  if (!rank.empty()) p_seed->SetText("[" + rank + "]");
}

// Set ids are text in the model, so the number is converted before the search. The result points
// into the contestant's own list and is valid only as long as that model; null means there is no
// score for this set.
const match::SetScore* FindSet(const match::Contestant& p_contestant, int p_id) {
  const auto& sets = p_contestant.score.set;
  const auto set = std::ranges::find(sets, std::to_string(p_id), &match::SetScore::id);
  return set == sets.end() ? nullptr : &*set;
}

}  // namespace

// The events tell only of later changes, so whatever has arrived already is drawn by hand here.
void Scoreboard3DController::Init() {
  ShowPlayers();
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, &Scoreboard3DController::ShowPlayers);
  TennisStaticMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const Model&) { ShowPlayers(); });
  if (const Model* live = TennisMatchInfosController::TennisMatchInfos()) OnMatchInfosChanged(*live);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &Scoreboard3DController::OnMatchInfosChanged);
}

void Scoreboard3DController::ShowPlayers() {
  const Model* match = TennisStaticMatchInfosController::TennisMatchInfos();
  if (!match) return;
  ShowPlayer(match->contestantA, LeftPlayerName, PlayerASeed, PlayerASeedCanvasGroup);
  ShowPlayer(match->contestantB, RightPlayerName, PlayerBSeed, PlayerBSeedCanvasGroup);
}

void Scoreboard3DController::OnMatchInfosChanged(const Model& p_infos) {
  const match::Contestant& a = p_infos.contestantA;
  const match::Contestant& b = p_infos.contestantB;
  // An update that lacks a contestant or a score is dropped whole, and the board keeps its last
  // figures.
  if (!p_infos.contestantA || !p_infos.contestantB || !a.score || !b.score) return;
  ShowSets(p_infos);
  CurrentScoreObject->UpdateTexts(a.score.point, b.score.point);
  if (p_infos.IsMatchOver()) {
    ShowEnd(p_infos);
  } else {
    ShowPlay(p_infos);
  }
  LayoutGroupsHelper->Refresh();
}

void Scoreboard3DController::ShowSets(const Model& p_infos) const {
  const std::string current = p_infos.GetCurrentSetNumber();
  // Stays 0 when the set number isn't readable, as from_chars leaves its target alone then;
  // columns numbered from 1 are all hidden in that case. With "2", columns 1 and 2 can show and
  // column 3 can't.
  int last = 0;
  std::from_chars(current.data(), current.data() + current.size(), last);
  for (const Ref<SetScoreboardController>& cell : SetsObjects) {
    const match::SetScore* a = FindSet(p_infos.contestantA, cell->SetId);
    const match::SetScore* b = FindSet(p_infos.contestantB, cell->SetId);
    const bool isShown = cell->SetId <= last && a && b;
    cell->ShowHideObject(isShown);
    if (!isShown) continue;
    cell->UpdateTexts(a->games, b->games);
    const std::string winner = p_infos.WinnerOfSet(a->id);
    if (!winner.empty()) cell->ChangeTextColor(winner == "A");
  }
}

void Scoreboard3DController::ShowEnd(const Model& p_infos) const {
  CurrentScoreObject->ShowHideObject(false);
  LiveState->SetActive(false);
  SuspendedState->SetActive(false);
  EndState->SetActive(true);
  // A match can be over before its winner is named; the check marks then stay as they were until
  // an update brings the name.
  if (const std::string winner = p_infos.Winner(); !winner.empty()) {
    PlayerACheckMark->SetActive(winner == "A");
    PlayerBCheckMark->SetActive(winner == "B");
    PlayerCheckMarkRoot->SetActive(true);
  }
  LeftPlayerBall->SetActive(false);
  RightPlayerBall->SetActive(false);
}

void Scoreboard3DController::ShowPlay(const Model& p_infos) const {
  const bool isSuspended = p_infos.IsSuspended();
  CurrentScoreObject->ShowHideObject(p_infos.ArePointsTold());
  LiveState->SetActive(!isSuspended);
  EndState->SetActive(false);
  SuspendedState->SetActive(isSuspended);
  // A suspended match leaves the check marks alone; only running play clears them.
  if (!isSuspended) {
    for (const auto& mark : {PlayerACheckMark, PlayerBCheckMark, PlayerCheckMarkRoot}) mark->SetActive(false);
  }
  const bool isAServing = p_infos.contestantA.HasPlayer(p_infos.current.serverId);
  LeftPlayerBall->SetActive(isAServing);
  RightPlayerBall->SetActive(!isAServing);
}

void Scoreboard3DController::Show() {
  Object().SetActive(true);
  Fade(1);
}

void Scoreboard3DController::Hide() {
  Fade(0);
}

// Stops the running fade first, or a Hide soon after a Show would leave two tweens writing the
// same alpha.
void Scoreboard3DController::Fade(float p_alpha) {
  constexpr float seconds = 0.25f;
  _fade.Kill();
  _fade = Tween::To(*ScoreBoardCanvasGroup, Animated::Alpha, p_alpha, seconds);
}

}  // namespace orlax
