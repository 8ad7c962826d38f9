/*
 * Fills two court cards with the players of a match and plays their reveal or hide animation as
 * the break status changes. Match updates refresh photos and names through ShowPlayers, while
 * SetCardState decides separately whether a card looks beaten. The last status acted on is kept,
 * so that a repeated PreMatch or a repeated Hide does nothing.
 */
#include "tennis_experience/breaks/PrePostMatchBreakController.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/PlayerLooks.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/ImageLoaderHelper.h"

namespace orlax {

// --- One card

void PlayerCardBreakController::Init(const match::Contestant& p_side) {
  ShowPlayers(p_side);
  SetCardState(PlayerCardState::Default);
}

// Has to run before SetCardState, which compares the id stored here with contestant A to pick the
// border colour. In doubles the first player's id stands for the pair.
void PlayerCardBreakController::ShowPlayers(const match::Contestant& p_side) {
  _contestantId = p_side.player1.id;
  ImageLoaderHelper::CreatePlayerImage(*_PlayerImage, _contestantId);
  if (IsPair(p_side)) ImageLoaderHelper::CreatePlayerImage(*_PartnerImage, p_side.player2.id);
  // The parent is switched, not the picture, so that the window around the partner's photo goes
  // away in singles too.
  _PartnerImage->Object().Parent()->SetActive(IsPair(p_side));
  _PlayerNameText->SetText(p_side.player1.name + (IsPair(p_side) ? "\n" + p_side.player2.name : ""));
}

void PlayerCardBreakController::SetCardState(PlayerCardState p_state) {
  // None is refused with a warning, and the card keeps its present look.
  if (p_state == PlayerCardState::None) {
    Log::Warning("Unknown PlayerCardState: " + std::string(NameOf(p_state)), *this);
    return;
  }
  const bool hasLost = p_state == PlayerCardState::Loser;
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  // Without match data this is false, and a card that has not lost takes contestant B's colour.
  const bool isA = match && match->IsContestantA(_contestantId);
  _CardBackgroundMesh->SetMaterial(hasLost ? _LoserCardMaterial : _DefaultCardMaterial);
  _PlayerColorImage->SetColor(hasLost ? _LoserBorderColor : isA ? _ContestantA_Color : _ContestantB_Color);
  _CardBorder->SetActive(!hasLost);
}

// --- Both

void PrePostMatchBreakController::Init() {
  if (const auto* match = TennisStaticMatchInfosController::TennisMatchInfos()) {
    _PlayerACard->Init(match->contestantA);
    _PlayerBCard->Init(match->contestantB);
  }
  TennisStaticMatchInfosController::OnMatchInfoChanged().Add(*this,
                                                             [this](const match::TennisMatchInfosModel& p_match) {
                                                               // Calling Init here would turn a loser's card back
                                                               // to the default look at the next match update.
                                                               _PlayerACard->ShowPlayers(p_match.contestantA);
                                                               _PlayerBCard->ShowPlayers(p_match.contestantB);
                                                             });
  _AnimatorHelper->SetAnimatorBehaviourOnDisable(true);
}

void PrePostMatchBreakController::BreakAnimationHandle(BreakStatus p_status,
                                                       const match::TennisMatchInfosModel& p_infos) {
  if (p_status == BreakStatus::PreMatch) {
    ShowPreMatch();
  } else if (p_status == BreakStatus::PostMatch) {
    ShowPostMatch(p_infos);
  } else {
    Hide();
  }
}

void PrePostMatchBreakController::ShowPreMatch() {
  if (std::exchange(_currentBreakState, BreakStatus::PreMatch) == BreakStatus::PreMatch) return;
  _PlayerACard->SetCardState(PlayerCardState::Default);
  _PlayerBCard->SetCardState(PlayerCardState::Default);
  _AnimatorHelper->Play(_RevealAnimationName, true);
}

void PrePostMatchBreakController::ShowPostMatch(const match::TennisMatchInfosModel& p_infos) {
  // Stored before the winner is checked, so a later Hide plays its animation even if no winner was
  // known. Unlike ShowPreMatch, a repeated call with a winner plays the reveal again.
  _currentBreakState = BreakStatus::PostMatch;
  const std::string winner = p_infos.Winner();
  if (winner.empty()) return;
  // Any winner other than "A" counts as B.
  const bool hasAWon = winner == "A";
  _PlayerACard->SetCardState(hasAWon ? PlayerCardState::Default : PlayerCardState::Loser);
  _PlayerBCard->SetCardState(hasAWon ? PlayerCardState::Loser : PlayerCardState::Default);
  _AnimatorHelper->Play(_RevealAnimationName, true);
}

void PrePostMatchBreakController::Hide() {
  if (std::exchange(_currentBreakState, BreakStatus::None) == BreakStatus::None) return;
  _AnimatorHelper->Play(_HideAnimationName, true);
}

}  // namespace orlax
