#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/maths/Color.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

namespace match {
struct Lineup;
}

/// What the avatars of each side are dressed in, and known by on their cards.
inline constexpr Color SideAColor = Color::Hex(0xf2c21a), SideBColor = Color::Hex(0x2a7de1);

/// What somebody is called, and his flag and photo, for screens without lineups.
struct PlayerLook {
  std::string name;
  std::vector<match::Image> images;
  bool isInLineups = false;
};

/// Whether a side has two players, as in doubles.
inline bool IsPair(const match::Contestant& p_side) {
  return !p_side.player2.id.empty();
}

/// A side's player, or both in doubles. `p_find` gives what the lineups know of an id, or null.
std::vector<PlayerLook> LooksOf(const match::Contestant& p_side,
                                const std::function<const match::Lineup*(const std::string& p_id)>& p_find);
/// By the lineups of the current match.
std::vector<PlayerLook> LooksOf(const match::Contestant& p_side);

/// "Holmqvist", or "Holmqvist / van der Laan".
std::string NamesOf(const std::vector<PlayerLook>& p_players);
/// "Anders Holmqvist"; but "Holmqvist / van der Laan", since a pair has the room of one.
std::string NamesOf(const match::Contestant& p_side);

}  // namespace orlax
