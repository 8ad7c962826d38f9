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
  std::vector<TeamMember> members;      // who plays in the minute, in that order; then those who wait
};

/// Who meets whom.
struct TeamSheet {
  TeamSport sport;
  std::array<Club, 2> clubs;

  const TeamMember* Find(std::string_view p_id) const;
  const Club& ClubOf(const TeamMember& p_member) const;
};

const TeamSheet& TeamSheetOf(TeamSport p_sport);

}  // namespace orlax::sample
