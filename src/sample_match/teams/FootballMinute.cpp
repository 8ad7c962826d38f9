/*
 * Writes down sixty seconds of a football match on one clock: a goal by the home team, the
 * restart, an own goal and the way back to the middle. The players are added first, since all
 * later calls name them by index. Passes, runs, strikes and actions then go into the same
 * TeamPlay, and they fit together only because their times and places agree: whoever kicks must
 * have received the ball and run to that place by then. The last pass gives the ball to the home
 * striker, who also holds it at second 0. Both goals are listed again as events.
 */
#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

// The home team
constexpr int HomeKeeper = 0, LeftBack = 1, Stopper = 2, Sweeper = 3, RightBack = 4, Anchor = 5, Playmaker = 6,
              Runner = 7, LeftWing = 8, Striker = 9, RightWing = 10;
// The away team
constexpr int Keeper = 11, Back = 13, Middle = 16, Wide = 18, Forward = 20, Second = 21;

// Both tables look from the team's own goal, which is at negative x. The runs further down use the
// pitch itself, where the away goal is at positive x: the away keeper is at (-49, 0) in his table
// but dives from (51, 0).
constexpr Vector2 s_home[] = {{-49, 0}, {-20, 23}, {-26, 8}, {-26, -8}, {-20, -23}, {-13, 0},
                              {-3, 11}, {-4, -12}, {13, 24}, {18, 1},   {13, -24}};
constexpr Vector2 s_away[] = {{-49, 0}, {-23, 21}, {-28, 7},  {-28, -7}, {-23, -21}, {-7, 23},
                              {-10, 7}, {-10, -7}, {-7, -23}, {9, 6},    {10, -7}};

}  // namespace

TeamMinute FootballMinute() {
  TeamMinute minute;
  TeamPlay& play = minute.play;
  play.field = {105, 68};
  play.goalLine = 52.5f;
  for (const int side : {0, 1}) {
    // The order of adding makes the indices: entry i of the away team becomes player 11 + i, so
    // Forward, 20, starts from s_away[9].
    for (int i = 0; i < 11; ++i) play.players.push_back({side, side == 0 ? s_home[i] : s_away[i], i == 0});
  }

  // The ball leaves in the middle of the action: the kick at 13.3 lasts from 13.0 to 13.6.
  const auto kick = [&](int p_player, double p_time) {
    play.actions.push_back({p_player, p_time - 0.3, p_time + 0.3, Act::Kick});
  };
  const auto pass = [&](int p_from, double p_time, double p_until, int p_to, float p_rise = 0) {
    kick(p_from, p_time);
    play.Pass(p_time, p_until, p_to, p_rise);
  };

  // The home team kicks off and needs fifteen seconds.
  play.Hold(0, Striker);
  pass(Striker, 0.4, 1.2, Anchor);
  pass(Anchor, 2.5, 3.5, Playmaker);
  pass(Playmaker, 4.6, 5.9, LeftWing, 1.5f);
  pass(LeftWing, 11.6, 12.7, RightWing, 2.6f);
  kick(RightWing, 13.3);
  // The target is 1.2 behind the goal line at 52.5; y is the height and z the way across.
  play.Strike(13.3, 13.9, {53.7f, 1.5f, 2.4f});
  play.Run(Striker,
           {{0, {-0.5f, 0}}, {0.6, {-0.5f, 0}}, {3, {9, -2}}, {7, {26, -3}}, {10.5, {43, 3}}, {13.4, {46, 4}}});
  play.Run(Playmaker, {{2.4, {-4, 8}}, {4.6, {2, 10}}, {8, {20, 13}}, {11, {32, 13}}, {13.5, {37, 8}}});
  play.Run(LeftWing,
           {{4.2, {6, 25}}, {5.9, {15, 27}}, {8.6, {36, 26}}, {10.4, {43, 20}}, {11.4, {45, 17}}, {13, {44, 14}}});
  play.Run(RightWing, {{5.5, {4, -20}}, {7, {10, -18}}, {11, {39, -5}}, {12.1, {42, -2}}, {13.3, {43.5f, -0.5f}}});
  play.Run(LeftBack, {{6, {-6, 26}}, {10, {22, 26}}, {13, {31, 22}}});
  play.Run(Runner, {{6, {2, -8}}, {11, {30, 3}}, {13.5, {34, -2}}});

  // They run to the corner, and everybody walks back.
  play.Rest(13.9, 32.2);
  play.Run(RightWing, {{14.3, {44, -1}}, {17.6, {46, -22}}, {19, {46.5f, -26}}, {20.8, {46, -26}}});
  play.Run(Striker, {{14.5, {46, 3}}, {19.4, {45, -24.5f}}, {20.6, {45, -24.8f}}});
  play.Run(LeftWing, {{14.5, {43, 13}}, {19.4, {44, -19}}, {20.2, {44, -19.4f}}});
  play.Run(Runner, {{14.5, {34, -2}}, {19, {44, -26}}, {20.4, {44.2f, -26.4f}}});
  play.Run(Playmaker, {{14.5, {37, 7}}, {19.8, {44, -23}}, {20.8, {43.8f, -23.6f}}});
  for (const int player : {RightWing, Striker, LeftWing, Runner, Playmaker}) {
    // The scorer cheers first, and the others start a tenth of a second apart, from 17.1 for
    // Playmaker to 17.4 for Striker.
    const double from = player == RightWing ? 14.6 : 16.5 + player * 0.1;
    play.actions.push_back({player, from, from + 4.2, Act::Cheer});
  }
  play.LineUp(20.4, 32.2);

  play.Run(Keeper, {{13.35, {51, 0}}, {13.9, {51.4f, 1.4f}}, {15.6, {51.4f, 1.5f}}});
  // Both goals go to positive z, but the keepers face each other, so this one dives to side 1 and
  // the home keeper to side -1.
  play.actions.push_back({Keeper, 13.45, 15.9, Act::Dive, 1});
  play.Face(Keeper, 13.3, 15.2, {0, 0});
  // He steps behind the line to get the ball: he stands at x = 52.9 from 17.5 to 18.6, which must
  // include the moment he holds it, 18.
  play.Run(Keeper, {{16, {51, 1.5f}}, {17.5, {52.9f, 2.4f}}, {18.6, {52.9f, 2.4f}}, {21, {49, 1}}});
  play.Hold(18, Keeper);
  pass(Keeper, 21, 24.6, Forward, 7);

  // The away team kicks off and attacks; a defender turns the cross into his own goal.
  play.Run(Forward, {{28.5, {0.6f, 0.2f}}, {32.4, {0.6f, 0}}});
  pass(Forward, 32.2, 33.0, Middle);
  pass(Middle, 34.0, 35.1, Back);
  pass(Back, 36.0, 37.9, Wide, 3.5f);
  play.Run(Wide, {{36.4, {-6, 24}}, {37.9, {-16, 26}}, {41.2, {-39, 25}}, {42.6, {-44, 21}}, {44, {-43, 18}}});
  play.Run(Forward, {{37, {-10, -4}}, {41.5, {-38, -5}}, {44, {-44, -3}}});
  play.Run(Second, {{37, {-8, 6}}, {42, {-36, 4}}, {44, {-42, 3}}});
  play.Run(Sweeper, {{40.5, {-40, -2}}, {43.6, {-46.5f, -0.8f}}, {44.2, {-46.5f, -0.8f}}});
  // The cross is a pass to the home defender, who touches it 0.05 seconds after it arrives.
  pass(Wide, 42.6, 43.7, Sweeper, 1.8f);
  kick(Sweeper, 43.75);
  play.Strike(43.75, 44.2, {-53.6f, 0.9f, 1.6f});
  play.Rest(44.2, 60);
  play.Run(Second, {{44.6, {-42, 3}}, {47, {-41, 13}}, {50, {-41, 13}}});
  play.Run(Wide, {{44.6, {-42, 18}}, {47, {-40, 14.5f}}, {50, {-39, 14.5f}}});
  play.actions.push_back({Second, 45.0, 49.5, Act::Cheer});
  play.actions.push_back({Wide, 45.4, 49.8, Act::Cheer});
  play.LineUp(50.5, 60);
  play.Run(HomeKeeper, {{43.8, {-51, 0}}, {44.4, {-51.4f, 1.0f}}, {46, {-51.4f, 1.1f}}});
  play.actions.push_back({HomeKeeper, 43.95, 46.2, Act::Dive, -1});
  play.Face(HomeKeeper, 43.8, 45.5, {0, 0});
  play.Run(HomeKeeper, {{46.3, {-51, 1.1f}}, {47.5, {-52.9f, 1.6f}}, {48.4, {-52.9f, 1.6f}}, {50, {-49, 1}}});
  play.Hold(48, HomeKeeper);
  pass(HomeKeeper, 50.4, 54, Striker, 7);

  // One who is hurt leaves before the kick-off.
  play.Run(RightBack, {{45, {-30, -26}}, {49, {-27, -34.5f}}, {49.5, {-27, -35.2f}}});
  play.Leave(RightBack, 49.5, 57);

  // Each time is the end of the strike, when the ball is in, and each place is where the player
  // shot from.
  minute.events = {{13.9, 5, RightWing, LeftWing, -1, {43.5f, -0.5f}}, {44.2, 13, Sweeper, -1, -1, {-46.5f, -0.8f}}};
  return minute;
}

}  // namespace orlax::sample
