#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "match_data/models/CommonModels.h"

namespace orlax::match {

/// One player of the match.
struct Lineup {
  static constexpr int Hero = 0;  // image types
  static constexpr int Head = 1;
  static constexpr int Flag = 2;
  static constexpr int Medium = 2;  // image size

  std::string birthDate, firstName, fullName, id;
  std::vector<Image> images;
  SkeletonModels skeletonAssets;
  std::string lastName, shirtName;
  int shirtNumber = -1;  // none
  std::string gender;
  bool HasBeenTranslated = false;
  ORLAX_RECORD(Lineup, birthDate, firstName, fullName, id, images, skeletonAssets, lastName, shirtName, shirtNumber,
               gender, HasBeenTranslated)

  virtual ~Lineup() = default;
  /// Services write "male", "F", "Woman" and the like. None where it isn't told.
  std::optional<bool> IsWoman() const {
    switch (gender.empty() ? ' ' : gender.front()) {
      case 'f':
      case 'F':
      case 'w':
      case 'W':
        return true;
      case 'm':
      case 'M':
        return false;
      default:
        return std::nullopt;
    }
  }
  /// As his sport writes it: "7", "#12", "00". Empty without a number.
  virtual std::string GetShirtNumber() const { return shirtNumber < 0 ? "" : std::to_string(shirtNumber); }
  /// The same with its sign in any sport.
  std::string SignedShirtNumber() const {
    const std::string number = GetShirtNumber();
    return number.empty() || number.starts_with('#') ? number : "#" + number;
  }
  /// "7 | Isbjørn", or the text alone.
  std::string ShirtNumberAnd(const std::string& p_text) const {
    const std::string number = GetShirtNumber();
    return number.empty() ? p_text : number + " | " + p_text;
  }
  /// As it is short: on the shirt, or else the family's.
  const std::string& ShortName() const { return shirtName.empty() ? lastName : shirtName; }
  /// See `FindImageUrl`.
  std::string GetImageUrl(int p_type, int p_size = -1, bool p_allowOtherSize = true) const {
    return FindImageUrl(images, p_type, p_size, p_allowOtherSize);
  }
};

struct TennisLineup final : Lineup {
  std::string skinColor;  // "#RRGGBB"
  ORLAX_RECORD_FROM(TennisLineup, Lineup, skinColor)
};

struct TwoTeamsLineup : Lineup {
  std::string club;
  bool starter = false;
  std::string teamId, size;
  ORLAX_RECORD_FROM(TwoTeamsLineup, Lineup, club, starter, teamId, size)
};

struct FootballLineup final : TwoTeamsLineup {
  IdName position{5, {}};  // unknown, until it is told: a goalkeeper's is 0
  ORLAX_RECORD_FROM(FootballLineup, TwoTeamsLineup, position)

  /// Translation key of the position.
  std::string PositionName() const {
    static constexpr const char* names[] = {"Position_Goalkeeper", "Position_Defender",   "Position_Midfielder",
                                            "Position_Attacker",   "Position_Substitute", "Position_Unknown"};
    return position.id >= 0 && position.id < 6 ? names[position.id] : "Unknown";
  }
};

struct HockeyLineup final : TwoTeamsLineup {
  IdName position{-1, {}};  // likewise
  ORLAX_RECORD_FROM(HockeyLineup, TwoTeamsLineup, position)

  /// Services count positions in their own way. Goaltender, goalie, gardien: no skater's position begins like that.
  bool IsGoalkeeper() const {
    return position.id == 0 || position.name.starts_with('G') || position.name.starts_with('g');
  }

  std::string GetShirtNumber() const override { return shirtNumber < 0 ? "" : "#" + std::to_string(shirtNumber); }
};

struct BasketballLineup final : TwoTeamsLineup {
  bool is00 = false;
  ORLAX_RECORD_FROM(BasketballLineup, TwoTeamsLineup, is00)

  std::string GetShirtNumber() const override { return is00 ? "00" : Lineup::GetShirtNumber(); }
};

struct USFootballLineup final : TwoTeamsLineup {};

using LineupPtr = std::shared_ptr<const Lineup>;
using LineupsById = std::map<std::string, LineupPtr>;

struct Lineups {
  LineupsById AllLineups;
};

struct TennisLineups : Lineups {
  TennisLineup PlayerA, PlayerB;  // empty until they are known
};

struct TwoTeamsLineups : Lineups {
  std::map<std::string, std::shared_ptr<const TwoTeamsLineup>> HomeLineups, AwayLineups, RefereesLineups;
};

}  // namespace orlax::match
