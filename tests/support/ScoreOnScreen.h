#pragma once

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/core/Text.h"
#include "engine/scene/Scenes.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/SamplePeople.h"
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

/// The same as the sample match knows it.
inline std::string ScoreOf(const SampleScore& p_score) {
  std::string text;
  for (const std::size_t side : {0u, 1u}) {
    const sample::Person& player = sample::People[side];
    text += (side == 0 ? "" : ", ") + ToUpperCase(player.lastName) + " " + std::string(player.seed);
    for (int set = 0; set < p_score.set; ++set) {
      text += " " + std::to_string(p_score.games[static_cast<std::size_t>(set)][side]);
    }
    const bool isOver = p_score.winner >= 0;
    if (!isOver) text += " " + p_score.points[side];
    if (!isOver && p_score.server == static_cast<int>(side)) text += " *";
  }
  return text;
}

}  // namespace orlax
