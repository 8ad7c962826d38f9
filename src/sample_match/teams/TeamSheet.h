#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace orlax::sample {

enum class TeamSport { Football, IceHockey, Basketball, AmericanFootball };

/// The sport of one of the sample's matches between teams: "football", "ice-hockey", "basketball",
/// "american-football".
struct TeamSportName {
  TeamSport sport;
  std::string_view match;
};
inline constexpr TeamSportName TeamSports[] = {{TeamSport::Football, "football"},
                                               {TeamSport::IceHockey, "ice-hockey"},
                                               {TeamSport::Basketball, "basketball"},
                                               {TeamSport::AmericanFootball, "american-football"}};

/// Somebody of a team. Nobody of them exists.
struct TeamMember {
  std::string id;          // of the statistics
  std::string trackingId;  // empty for who doesn't play in the minute
  std::string firstName, lastName;
  int number;
  int position;  // as the sport's lineups count them
  std::string_view skinColor, hairColor;
};

struct Club {
  std::string_view id, name, shortName, code, city;
  std::string_view color, secondColor;  // "#RRGGBB"
  std::vector<TeamMember> members;      // the players of the minute first, in their order
};

/// Who meets whom.
struct TeamSheet {
  TeamSport sport;
  std::array<Club, 2> clubs;

  const TeamMember* Find(std::string_view p_id) const;
};

/// `p_players` of each team play in the minute. Those who may take their place follow.
TeamSheet MakeTeamSheet(TeamSport p_sport, int p_players);

}  // namespace orlax::sample
