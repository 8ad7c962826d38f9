#include <string>

#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

/// As it happens where people type: each game's second point stands there twice, and the umpire's correction of it is
/// one more, which took no time.
void IsTyped(Value& p_set, const OddOccasion&) {
  ChangeAt(p_set, "games", [](Value& p_games) {
    for (auto& [number, game] : p_games.ChangeMembers()) {
      Value points = Value::Map();
      int last = 0;
      const auto add = [&](Value p_point) {
        const std::string id = std::to_string(++last);
        p_point.Set("id", id);
        points.Set(id, std::move(p_point));
      };
      for (const auto& [id, point] : game["points"].Members()) {
        add(point);
        if (id != "2" || !point.Find("end")) continue;
        add(point);
        Value correction = point;
        correction.Set("start", point["end"]);
        correction.Set("isHotPoint", false);
        add(std::move(correction));
      }
      game.Set("points", std::move(points));
    }
  });
}

/// The games tell who has won a set, the scores who has won a point.
void NamesNoWinner(Value& p_set, const OddOccasion&) {
  p_set.Remove("winner");
  ChangeAt(p_set, "games", [](Value& p_games) {
    for (auto& [number, game] : p_games.ChangeMembers()) {
      ChangeAt(game, "points", [](Value& p_points) {
        for (auto& [id, point] : p_points.ChangeMembers()) point.Remove("winner");
      });
    }
  });
}

constexpr Oddity s_all[] = {
    {OddIn::Tennis, "pointByPoint/sets/*", IsTyped},
    {OddIn::Tennis, "pointByPoint/sets/*", NamesNoWinner},
};

}  // namespace

Oddities OddPoints() {
  return s_all;
}

}  // namespace orlax::sample
