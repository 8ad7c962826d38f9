/*
 * Makes up a player's figures for ice hockey, basketball and American football. The random numbers
 * depend on his shirt number and club, so the same player gets the same figures each time. A few
 * values are drawn and the others derived from them, which keeps a document consistent in itself:
 * goals fit the shots, points the baskets, yards the catches.
 */
#include "sample_match/teams/PlayerFigures.h"

#include <algorithm>
#include <cmath>

#include "sample_match/DocumentParts.h"
#include "sample_match/Random.h"

namespace orlax::sample {

std::optional<Value> PlayerFigures(const TeamSheet& p_sheet, std::string_view p_player, int p_minutes) {
  const TeamMember* member = p_sheet.Find(p_player);
  if (!member) return std::nullopt;
  // The last character of the club's id goes into the ones, below the shirt number: 12 in a club
  // ending in 2 gives 122. The id must not be empty.
  Random random(43, static_cast<std::uint64_t>(member->number) * 10 + (p_sheet.ClubOf(*member).id.back() - '0'));
  // Players without a tracking id get 40 percent of each count: count(1, 6) gives them 0 to 2
  // instead of 1 to 6.
  const bool isInTheMinute = !member->trackingId.empty();
  const auto count = [&](float p_from, float p_to) {
    const float share = isInTheMinute ? 1.0f : 0.4f;
    return static_cast<int>(std::lround(random.Between(p_from, p_to) * share));
  };
  // Shares of the match's length. Of 60 minutes, 0.25 to 0.42 gives 15 to 25, or 6 to 10 for those
  // without a tracking id.
  const auto played = [&](float p_from, float p_to) {
    const auto minutes = static_cast<float>(p_minutes);
    return count(minutes * p_from, minutes * p_to);
  };
  const auto tenths = [&](float p_from, float p_to) { return std::round(random.Between(p_from, p_to) * 10) / 10.0; };
  Value all = Value::Map();
  switch (p_sheet.sport) {
    case TeamSport::Football:
      return std::nullopt;  // FootballStatistics knows them
    case TeamSport::IceHockey: {
      const bool isGoalkeeper = member->position == 0;
      // Goals and shots on target both come from this number. Six shots give four on target and
      // one goal, so there are never more goals than shots on target.
      const int shots = count(1, 6);
      all = Value::Map({{"minutesPlayed", isGoalkeeper ? p_minutes : played(0.25f, 0.42f)},
                        {"goals", isGoalkeeper ? 0 : shots / 4},
                        {"assists", isGoalkeeper ? 0 : count(0, 2)},
                        {"shot", Ratio(shots - shots / 3, shots)},
                        {"topSpeed", tenths(29, 36)}});
      if (isGoalkeeper) all.Set("save", Ratio(22, 24));
      break;
    }
    case TeamSport::Basketball: {
      // Points follow from the baskets made. With 5 far and 8 near attempts, 2 and 4 go in: 14
      // points, 6 of 13 from the field and 2 of 5 from far.
      const int far = count(1, 6), farMade = far / 2, near = count(4, 10), nearMade = near * 3 / 5;
      all = Value::Map({{"minutesPlayed", played(0.70f, 0.95f)},
                        {"points", 3 * farMade + 2 * nearMade},
                        {"fieldGoal", Ratio(farMade + nearMade, far + near)},
                        {"threePoint", Ratio(farMade, far)},
                        {"rebounds", count(1, 9)},
                        {"assists", count(0, 7)}});
      break;
    }
    case TeamSport::AmericanFootball: {
      all = Value::Map(
          {{"minutesPlayed", played(0.45f, 0.90f)}, {"distance", tenths(1.1f, 3.2f)}, {"topSpeed", tenths(23, 33)}});
      // Numbers tell what somebody does, and most have no figures of their own.
      const int number = member->number;
      // Compares addresses, not contents: the tracked players of the second club count as the
      // defending side.
      const bool isDefender = isInTheMinute && &p_sheet.ClubOf(*member) == &p_sheet.clubs[1];
      // Runners also count as receivers below, so number 25 can have both rushing and receiving
      // figures. Number 10, 50 to 79 and 90 upwards get only the general ones.
      const bool isKicker = number < 10, isPasser = number == 12, isRunner = number >= 20 && number < 50;
      const bool isReceiver = isRunner || (number > 10 && number < 20 && !isPasser) || (number >= 80 && number < 90);
      if (isKicker && !isDefender) all.Set("kicking", Ratio(count(1, 4), 4));
      if (isPasser) {
        // Thirty passes give 20 complete ones and 210 yards.
        const int passes = count(14, 30);
        Value passing = Ratio(passes * 2 / 3, passes);
        passing.Set("yards", passes * 7);
        all.Set("passing", std::move(passing));
      }
      if (isRunner && !isDefender) all.Set("rushing", Value::Map({{"yards", count(18, 90)}}));
      if (isReceiver && !isDefender) {
        const int receptions = count(1, 7);
        all.Set("receiving", Value::Map({{"receptions", receptions}, {"yards", receptions * 11}}));
      }
      break;
    }
  }
  return Value::Map({{"global", std::move(all)}});
}

}  // namespace orlax::sample
