/*
 * Works out how the players of a side are called and pictured, from the lineups where they are
 * known and from the match infos otherwise. The lookup is passed in, and the shorter overload
 * supplies the one of the current match.
 */
#include "tennis_experience/PlayerLooks.h"

#include "match_data/receivers/LineupsController.h"

namespace orlax {

std::vector<PlayerLook> LooksOf(const match::Contestant& p_side,
                                const std::function<const match::Lineup*(const std::string& p_id)>& p_find) {
  std::vector<PlayerLook> looks;
  for (const match::PlayerIdName* player : {&p_side.player1, &p_side.player2}) {
    // The first player is always added, even without an id, so the result is never empty. The
    // second follows only in doubles.
    if (!looks.empty() && !IsPair(p_side)) break;
    const match::Lineup* lineup = p_find(player->id);
    looks.push_back({lineup && !lineup->lastName.empty() ? lineup->lastName : player->name,
                     lineup ? lineup->images : std::vector<match::Image>(), lineup != nullptr});
  }
  return looks;
}

std::vector<PlayerLook> LooksOf(const match::Contestant& p_side) {
  return LooksOf(p_side, [](const std::string& p_id) -> const match::Lineup* {
    // The pointer is only borrowed from the lineups; LooksOf copies what it needs at once.
    const auto found = LineupsCoreController::Lineups().find(p_id);
    return found == LineupsCoreController::Lineups().end() ? nullptr : found->second.get();
  });
}

std::string NamesOf(const std::vector<PlayerLook>& p_players) {
  std::string names;
  for (const PlayerLook& player : p_players) names += (names.empty() ? "" : " / ") + player.name;
  return names;
}

std::string NamesOf(const match::Contestant& p_side) {
  // A single player keeps the name of the match infos, while a pair goes through the lineups for
  // its shorter last names.
  return IsPair(p_side) ? NamesOf(LooksOf(p_side)) : p_side.player1.name;
}

}  // namespace orlax
