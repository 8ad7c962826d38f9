/*
 * Makes up the two clubs and their members for each team sport. `NamesOf` and the tables below
 * give the fixed parts, `PlayersOf` tells how many play, and `MakeTeamSheet` joins them by
 * arithmetic on the sport, the side and the member's place in the club. `TeamSheetOf` makes the
 * sheets of all sports at its first call and keeps them, so that what `Find` and `ClubOf` return
 * from them stays valid until the program ends.
 */
#include "sample_match/teams/TeamSheet.h"

#include <map>

#include "sample_match/Random.h"

namespace orlax::sample {

namespace {

// The lengths of these four tables, 24, 52, 7 and 7, stand as plain numbers in `MakeTeamSheet`.
// Whoever adds or removes an entry must change them there too.
constexpr std::string_view s_firstNames[] = {"Adam",  "Noah",  "Milan",  "Oskar", "Jonas", "Rafael", "Tariq", "Emil",
                                             "Kofi",  "Luca",  "Viktor", "Hugo",  "Mateo", "Sami",   "Anton", "Elias",
                                             "Yusuf", "Felix", "Dario",  "Ivo",   "Pavel", "Nils",   "Owen",  "Idris"};
constexpr std::string_view s_lastNames[] = {
    "Lindqvist", "Okafor",  "Marek",    "Ferrara",  "Novak",    "Hartmann", "Silva",   "Dahl",     "Moreau",
    "Petrov",    "Kessler", "Addo",     "Vasquez",  "Berg",     "Castell",  "Yilmaz",  "Fontaine", "Horvat",
    "Quist",     "Aldana",  "Brandt",   "Sorensen", "Rocha",    "Weiss",    "Traore",  "Keller",   "Jansen",
    "Bellini",   "Strand",  "Mbeki",    "Olsen",    "Carvalho", "Duval",    "Fischer", "Toure",    "Nordin",
    "Ricci",     "Haddad",  "Varga",    "Lund",     "Abara",    "Steiner",  "Pinto",   "Holt",     "Zelenka",
    "Moretti",   "Engel",   "Sandoval", "Kovacs",   "Bauer",    "Diallo",   "Winter"};
constexpr std::string_view s_skins[] = {"#E8B894", "#D9A066", "#F0C8A0", "#8A5A3A", "#6B4226", "#EBB894", "#B98256"};
constexpr std::string_view s_hairs[] = {"#3A2618", "#1D1A1E", "#8A4B2A", "#15100D", "#B5793A", "#2A2018", "#D9B25F"};

struct Side {
  std::string_view id, name, shortName, code, city, color, secondColor;
};
struct Names {
  Side home, away;
  std::vector<int> positions;  // of those who play; the last one also of those who wait
  /// On the shirts of both sides, as the sport gives them out; in American football they tell what somebody may do.
  std::array<std::vector<int>, 2> numbers;
};

// Each list of numbers needs an entry for everybody who plays or waits, since it is read without a
// check: 11 + 5 in football, 6 + 4 in ice hockey, 5 + 4 in basketball.
Names NamesOf(TeamSport p_sport) {
  switch (p_sport) {
    case TeamSport::Football:
      return {{"ft1", "Real Aventa", "Aventa", "AVE", "Aventa", "#E23B3B", "#FFFFFF"},
              {"ft2", "Nordhavn FK", "Nordhavn", "NOR", "Nordhavn", "#2F6FE0", "#F4F5F0"},
              {0, 1, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4},
              {{{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16},
                {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16}}}};
    case TeamSport::IceHockey:
      return {{"ih1", "Calder Bears", "Bears", "CAL", "Calder", "#C8202F", "#F4F5F0"},
              {"ih2", "Port Elm Owls", "Owls", "ELM", "Port Elm", "#1D4F91", "#F2C21A"},
              {0, 1, 1, 2, 2, 2, 2},
              {{{31, 44, 6, 19, 27, 88, 1, 24, 13, 71}, {35, 5, 58, 91, 16, 8, 30, 22, 47, 12}}}};
    case TeamSport::Basketball:
      return {{"bb1", "Harbor City Pilots", "Pilots", "HAR", "Harbor City", "#E8622A", "#1A2233"},
              {"bb2", "Mesa Comets", "Comets", "MES", "Mesa", "#5B3FA0", "#F2C21A"},
              {1, 1, 2, 2, 3, 2},
              {{{3, 11, 23, 32, 15, 7, 20, 41, 9}, {5, 12, 24, 33, 50, 2, 14, 30, 21}}}};
    case TeamSport::AmericanFootball:
      return {{"af1", "Granite Bay Rams", "Rams", "GRB", "Granite Bay", "#0F7B5A", "#F4F5F0"},
              {"af2", "Iron River Hawks", "Hawks", "IRO", "Iron River", "#B3282D", "#20242C"},
              {0, 1, 1, 1, 1, 1, 2, 2, 3, 3, 3, 4},
              {{{12, 72, 64, 55, 66, 78, 28, 87, 81, 17, 11, 3, 33, 45, 68, 83},
                {24, 95, 92, 98, 97, 54, 51, 58, 21, 23, 31, 4, 29, 49, 76, 90}}}};
  }
  return {};
}

}  // namespace

const TeamMember* TeamSheet::Find(std::string_view p_id) const {
  for (const Club& club : clubs)
    for (const TeamMember& member : club.members)
      if (member.id == p_id) return &member;
  return nullptr;
}

// Compares addresses, not ids: the member must be the one that lies in this sheet, as `Find`
// returns it. A copy would count as one of the second club.
const Club& TeamSheet::ClubOf(const TeamMember& p_member) const {
  const auto& home = clubs[0].members;
  return &p_member >= &home.front() && &p_member <= &home.back() ? clubs[0] : clubs[1];
}

namespace {

int PlayersOf(TeamSport p_sport) {
  return p_sport == TeamSport::Basketball ? 5 : p_sport == TeamSport::IceHockey ? 6 : 11;
}

TeamSheet MakeTeamSheet(TeamSport p_sport) {
  const Names names = NamesOf(p_sport);
  const int sport = static_cast<int>(p_sport), players = PlayersOf(p_sport), waiting = players > 6 ? 5 : 4;
  TeamSheet sheet{p_sport, {}};
  // Starts from the same two numbers in each run, so that a sport's people keep their looks. Each
  // member takes two draws, skin before hair, so one more member changes the looks of those who
  // follow.
  Random random(17, static_cast<std::uint64_t>(sport));
  for (const int side : {0, 1}) {
    const Side& from = side == 0 ? names.home : names.away;
    Club& club = sheet.clubs[static_cast<std::size_t>(side)];
    // The views point at string literals, so they outlive `names`, which ends with this call.
    club = {from.id, from.name, from.shortName, from.code, from.city, from.color, from.secondColor, {}};
    for (int i = 0; i < players + waiting; ++i) {
      const bool plays = i < players;
      // First all who play, as their documents come.
      const int order = plays ? side * players + i : 2 * players + side * waiting + i - players;
      // The sides are 26 apart and have at most 16 members, so no last name comes twice in a
      // sheet. First names go in steps of 5, which shares no factor with 24, so they differ within
      // a club.
      const int name = sport * 13 + side * 26 + i;
      const auto position = static_cast<std::size_t>(plays ? i : names.positions.size() - 1);
      // In football the home players have the orders 0 to 10, the away players 11 to 21, and those
      // who wait 22 to 31. The first away player thus gets the id 2012 and the tracking id 70177.
      club.members.push_back({.id = std::to_string(1000 * (sport + 2) + order + 1),
                              .trackingId = plays ? std::to_string(70100 + order * 7) : "",
                              .firstName = std::string(s_firstNames[static_cast<std::size_t>(name * 5 % 24)]),
                              .lastName = std::string(s_lastNames[static_cast<std::size_t>(name % 52)]),
                              .number = names.numbers[static_cast<std::size_t>(side)][static_cast<std::size_t>(i)],
                              .position = names.positions[std::min(position, names.positions.size() - 1)],
                              .skinColor = s_skins[static_cast<std::size_t>(random.Below(7))],
                              .hairColor = s_hairs[static_cast<std::size_t>(random.Below(7))]});
    }
  }
  return sheet;
}

}  // namespace

const TeamSheet& TeamSheetOf(TeamSport p_sport) {
  static const std::map<TeamSport, TeamSheet> s_sheets = [] {
    std::map<TeamSport, TeamSheet> sheets;
    for (const auto& [sport, match] : TeamSports) sheets.emplace(sport, MakeTeamSheet(sport));
    return sheets;
  }();
  // Throws for a sport that `TeamSports` doesn't list, since only those have a sheet.
  return s_sheets.at(p_sport);
}

}  // namespace orlax::sample
