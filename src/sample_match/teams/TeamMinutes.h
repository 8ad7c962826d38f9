#pragma once

#include <vector>

#include "sample_match/teams/TeamPlay.h"

namespace orlax::sample {

/// What the documents tell of the minute. Players by their index in the play; -1 for nobody.
struct TeamEvent {
  double time;  // seconds into the minute
  int type;     // as the sport's documents count them
  int player = -1, assist = -1, secondAssist = -1;
  Vector2 place = {};
  float speed = 0;       // of a shot, in metres per second
  int points = 0;        // of a basket
  double withdrawn = 0;  // when the referee takes a goal back, before anything else happens; 0 if he doesn't
};

/// Its play still has to be finished.
struct TeamMinute {
  TeamPlay play;
  std::vector<TeamEvent> events;
};

/// An attack with a goal, the kick-off, and an own goal.
TeamMinute FootballMinute();
/// A face-off, a goal from a rebound, another face-off and the other team's answer, which the referee takes back.
TeamMinute IceHockeyMinute();
/// Four attacks from basket to basket.
TeamMinute BasketballMinute();
/// A pass and a run, each from a new line.
TeamMinute AmericanFootballMinute();

}  // namespace orlax::sample
