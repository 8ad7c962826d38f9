/*
 * Fills one side's row of the scoreboard: names with flags, rank, games of each set, points and
 * the mark of the server. Init sets the players once, and UpdateInformations then brings in each
 * new state of the match. The texts on screen serve as the memory of the last state: a new value
 * is compared with them before it is written, and a difference makes the box pulse.
 */
#include "tennis_experience/PlayerRowScoreboardController.h"

#include <algorithm>

#include "engine/animation/Animated.h"
#include "engine/core/Text.h"
#include "match_data/receivers/LineupsController.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

void PlayerRowScoreboardController::ShowName(const PlayerName& p_place, const std::string& p_playerId,
                                             const PlayerLook& p_look) {
  p_place.FlagImg->Object().SetActive(p_look.isInLineups);
  // The loader finds the flag by id when the current lineups know the player. Otherwise the images
  // that came with the look are used, and a player in neither has his flag hidden above.
  if (LineupsCoreController::Lineups().contains(p_playerId)) {
    ImageLoaderHelper::CreateFlagImage(*p_place.FlagImg, p_playerId);
  } else if (p_look.isInLineups) {
    ImageLoaderHelper::CreateImage(*p_place.FlagImg, p_look.images, match::Lineup::Flag,
                                   ImageLoaderHelper::GetFlagPlaceholder());
  }
  p_place.Text->SetText(ToUpperCase(p_look.name));
}

std::string PlayerRowScoreboardController::Names() const {
  // The row's layout tells whether it shows a pair. The names are read back from the texts, so
  // they come in capitals.
  const bool isPair = !_Player.Root->IsActiveSelf();
  return isPair ? _Pair[0].Text->Text() + " / " + _Pair[1].Text->Text() : _Player.Text->Text();
}

void PlayerRowScoreboardController::ShowPlayers(const match::Contestant& p_contestant,
                                                const std::vector<PlayerLook>& p_players, const std::string& p_rank) {
  // At least one player is required, since front() of an empty vector is undefined. A pair is
  // recognised by as many players as there are places for one.
  const bool isPair = p_players.size() == _Pair.size();
  _Player.Root->SetActive(!isPair);
  for (const PlayerName& place : _Pair) place.Root->SetActive(isPair);
  ShowName(isPair ? _Pair[0] : _Player, p_contestant.player1.id, p_players.front());
  if (isPair) ShowName(_Pair[1], p_contestant.player2.id, p_players.back());
  _RankTxt->SetText(p_rank);
  _RankTxt->Object().SetActive(!p_rank.empty());
}

void PlayerRowScoreboardController::Init(const match::Contestant& p_contestant,
                                         const std::vector<PlayerLook>& p_players, const std::string& p_rank) {
  ShowPlayers(p_contestant, p_players, p_rank);
  _ServerIcon->SetAlpha(0);  // keeps its place, so that nothing moves when the service changes
}

void PlayerRowScoreboardController::UpdateInformations(const match::TennisMatchInfosModel& p_infos,
                                                       std::string_view p_side, bool p_isNewGame) {
  for (std::size_t i = 0; i < _Sets.size(); ++i) UpdateSet(i, p_infos, p_side);
  const match::Contestant& side = p_side == "A" ? p_infos.contestantA : p_infos.contestantB;
  const bool isOver = p_infos.IsMatchOver();
  _ScoreObj.Box->SetActive(!isOver && p_infos.ArePointsTold());
  // After the match the points box is hidden and nobody serves, so only the sets are kept up to
  // date.
  if (isOver) {
    _ServerIcon->SetAlpha(0);
    return;
  }
  // Has to be compared before the text is overwritten.
  const bool isNew = _ScoreObj.TextValue->Text() != side.score.point;
  _ScoreObj.TextValue->SetText(side.score.point);
  // A new game pulses even if the text is the same, as for a player who had 0 and starts the next
  // game with 0 again.
  if (isNew || p_isNewGame) PlayPulse(_ScoreObj, _LiveScoreFlashEffect);
  const std::string& server = p_infos.current.serverId;
  // Without a known server the mark stays as it was instead of vanishing for a moment.
  if (!server.empty()) _ServerIcon->SetAlpha(side.HasPlayer(server) ? 1 : 0);
}

void PlayerRowScoreboardController::UpdateSet(std::size_t p_index, const match::TennisMatchInfosModel& p_infos,
                                              std::string_view p_side) {
  ScoreboardSetObject& box = _Sets[p_index];
  const std::string id = std::to_string(p_index + 1);
  const std::string current = p_infos.GetCurrentSetNumber();
  const auto& sets = (p_side == "A" ? p_infos.contestantA : p_infos.contestantB).score.set;
  const auto set = std::ranges::find(sets, id, &match::SetScore::id);
  // With "2" as the current set, index 1 is set "2" and shown, while index 2 is set "3" and hidden
  // even if the data already lists it.
  const bool isShown = set != sets.end() && id <= current;  // of one digit each
  box.Box->SetActive(isShown);
  const std::string games = isShown ? set->games : "";
  const bool isNew = isShown && box.TextValue->Text() != games;
  // A hidden box is emptied, so a set that comes into view with "0" differs from it and pulses.
  box.TextValue->SetText(games);
  if (!isShown) return;
  const std::string winner = p_infos.WinnerOfSet(id);
  // Ink for a set that is undecided or won by this side, soft for one that it lost.
  box.TextValue->SetColor(winner.empty() || winner == p_side ? Paint::Ink : Paint::Soft);
  if (isNew) PlayPulse(box);
}

void PlayerRowScoreboardController::PlayPulse(ScoreboardSetObject& p_box, const Ref<Picture>& p_flash) {
  constexpr float Scale = 1.15f;
  constexpr float HalfDuration = 0.15f;
  constexpr float FlashAlpha = 0.6f;
  // The pulse before is ended first, or two sequences would write the scale of the same box.
  p_box.Pulse.Finish();
  SceneObject& box = *p_box.Box;
  Sequence pulse;
  // Grows to 1.15 in 0.15 seconds and returns to 1 in another 0.15, so 0.3 in all. The flash,
  // where there is one, rises to 0.6 and fades to 0 in the same two halves.
  pulse.Append(Tween::To(box, Animated::LocalScale, Vector3(Scale, Scale, 1), HalfDuration).With(Ease::OutQuad));
  if (p_flash) pulse.Join(Tween::To(*p_flash, Animated::Alpha, FlashAlpha, HalfDuration).With(Ease::OutQuad));
  pulse.Append(Tween::To(box, Animated::LocalScale, Vector3::One(), HalfDuration).With(Ease::InQuad));
  if (p_flash) pulse.Join(Tween::To(*p_flash, Animated::Alpha, 0, HalfDuration).With(Ease::InQuad));
  p_box.Pulse = pulse;
}

}  // namespace orlax
