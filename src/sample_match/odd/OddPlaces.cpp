#include <cmath>
#include <string>

#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

/// Calls for each of the statistics that are drawn of a player: of the match, and of its sets.
template <class Change>
void ChangeDrawings(Value& p_visualisation, const Change& p_change) {
  for (const std::string side : {"contestantA", "contestantB"}) {
    for (const char* part : {"global", "set.1", "set.2", "set.3"}) {
      ChangeAt(p_visualisation, side + ".player1." + part, p_change);
    }
  }
}

void Turn(Value& p_place) {
  for (const char* axis : {"x", "y"}) ChangeAt(p_place, axis, [](Value& p_share) { p_share = -p_share.AsDouble(); });
}

/// Beyond the net, as in play.
void ShotsComeDown(Value& p_visualisation, const OddOccasion&) {
  ChangeDrawings(p_visualisation, [](Value& p_drawn) {
    ChangeAt(p_drawn, "shots", [](Value& p_shots) {
      for (Value& shot : p_shots.ChangeItems()) ChangeAt(shot, "coordinates.bounce", Turn);
    });
  });
}

/// How far from the net, whichever half it is.
void AveragesAreDistances(Value& p_visualisation, const OddOccasion&) {
  ChangeDrawings(p_visualisation, [](Value& p_drawn) {
    for (const std::string serve : {"first", "second"}) {
      ChangeAt(p_drawn, "stats.return." + serve + ".hitPositionAvg.x.pos",
               [](Value& p_place) { p_place = std::abs(p_place.AsDouble()); });
    }
  });
}

/// The visitors' at the end where they were taken in the first half.
void ShotsAreTakenAtBothEnds(Value& p_event, const OddOccasion&) {
  const Value& team = p_event["teamId"];  // a break has none
  if (!team.IsText() || !team.AsText().ends_with('2')) return;
  for (const char* axis : {"x", "y"}) {
    ChangeAt(p_event, std::string("coordinates.") + axis, [](Value& p_share) { p_share = 1 - p_share.AsDouble(); });
  }
}

/// In the team's own direction, as heat maps are.
void StandsInOwnDirection(Value& p_formation, const OddOccasion& p_occasion) {
  if (!p_occasion.path.ends_with('2')) return;
  for (const std::string lineup : {"starter", "withSubs"}) {
    for (const char* ball : {".inPossession.players", ".outOfPossession.players"}) {
      ChangeAt(p_formation, lineup + ball, [](Value& p_players) {
        for (Value& player : p_players.ChangeItems()) {
          for (const char* axis : {"coordinates.x", "coordinates.y"}) {
            ChangeAt(player, axis, [](Value& p_share) { p_share = 1 - p_share.AsDouble(); });
          }
        }
      });
    }
  }
}

constexpr Oddity s_all[] = {
    {OddIn::All, "3DVisus/*", ComesLate<20'000>},
    {OddIn::Tennis, "3DVisus/*", ShotsComeDown},
    {OddIn::Tennis, "3DVisus/*", AveragesAreDistances},
    {OddIn::Football, "events/*", ShotsAreTakenAtBothEnds},
    {OddIn::Football, "teamFormation/*", StandsInOwnDirection},
};

}  // namespace

Oddities OddPlaces() {
  return s_all;
}

}  // namespace orlax::sample
