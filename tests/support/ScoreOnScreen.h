#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "engine/core/Text.h"
#include "engine/scene/Scenes.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/odd/OddPeople.h"
#include "support/Eye.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/ScoreboardController.h"

namespace orlax {

/// The score on the screen: each side's name and seed, his games in each set, his points, and a star for the ball of
/// service. Empty while there is none to be seen.
///
///   EXPECT_EQ(ReadScore(), ScoreOf(match.ScoreAt(time)));  // "HOLMQVIST 3 6 2 40 *, RINALDI 6 4 1 15"
inline std::string ReadScore() {
  const auto board = Scenes::Current().Find<ScoreboardController>();
  if (!board) return {};
  auto lines = Eye::Lines(board->Object());
  // The badge that says whose score it is has no figures.
  std::erase_if(lines, [](const auto& p_line) { return p_line.text.find_first_of("0123456789") == std::string::npos; });
  for (const auto& row : board->Object().GetComponentsInTree<PlayerRowScoreboardController>()) {
    if (lines.empty() || !Eye::IsSeen(*row->_ServerIcon)) continue;
    const float height = row->_ServerIcon->Object().Position().y;
    const auto distance = [&](const auto& p_line) { return std::abs(p_line.place.y - height); };
    std::ranges::min_element(lines, {}, distance)->text += " *";
  }
  std::string score;
  for (const auto& line : lines) score += (score.empty() ? "" : ", ") + line.text;
  return score;
}

/// How the score names both sides, with their seeds: usually, and with the odd service.
inline const std::array<std::string, 2> SamplePlayers{"HOLMQVIST 3", "RINALDI 6"};
inline const std::array<std::string, 2> OddPlayers{ToUpperCase(sample::OddPeople::All[0].lastName),
                                                   ToUpperCase(sample::OddPeople::All[1].lastName) + " 6"};

/// The same as the sample match knows it.
inline std::string ScoreOf(const SampleScore& p_score, const std::array<std::string, 2>& p_players = SamplePlayers) {
  std::string text;
  for (const std::size_t side : {0u, 1u}) {
    text += (side == 0 ? "" : ", ") + p_players[side];
    for (int set = 0; set < p_score.set; ++set)
      text += " " + std::to_string(p_score.games.at(static_cast<std::size_t>(set))[side]);
    if (p_score.winner >= 0) continue;
    text += " " + p_score.points[side];
    if (p_score.server == static_cast<int>(side)) text += " *";
  }
  return text;
}

}  // namespace orlax
