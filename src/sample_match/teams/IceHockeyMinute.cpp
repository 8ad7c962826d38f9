/*
 * Scripts sixty seconds of ice hockey on one clock: a face-off, a home goal from a rebound, a
 * second face-off, and an away goal that is withdrawn again. It first sets how the game is played
 * and adds the players, then goes through the action in order of time. Two local helpers do the
 * parts that come back: one sets up a face-off, the other a shot, and both also write the matching
 * events. A shot starts as a plain shot event, which the caller turns into a goal where needed.
 * The times of passes, runs and saves are matched by hand.
 */
#include <algorithm>
#include <cmath>

#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

// Each team: goalkeeper, two defenders, centre, two wings
constexpr int Left = 1, Right = 2, Centre = 3, LeftWing = 4, RightWing = 5;
// Added to a role for the away player, so Away + Centre is 9; Away alone is the away goalkeeper.
constexpr int Away = 6;

// Used for both teams, each seen from its own goal at negative x. Runs use the rink itself, where
// the away goalkeeper is near x = 25.
constexpr Vector2 s_posts[] = {{-25, 0}, {-6.5f, 5.5f}, {-6.5f, -5.5f}, {1, 0}, {5, 9}, {5, -9}};

constexpr int s_shot = 4, s_goal = 5, s_drop = 10, s_faceOff = 11;

}  // namespace

TeamMinute IceHockeyMinute() {
  TeamMinute minute;
  TeamPlay& play = minute.play;
  play.field = {60, 30};
  play.gait = TeamPlay::Gait::Skate;
  play.carry = TeamPlay::Carry::Stick;
  play.follows = {0.72f, 0.3f};
  play.pressing = 2.0f;
  play.calm = 7;
  // The rink ends at 30, so there is ice behind the goals.
  play.goalLine = 26;
  play.keeps = {0.9f, 1.4f};
  play.blueLine = 7.14f;
  play.ballRadius = 0.02f;
  play.spring = 0;
  for (const int side : {0, 1}) {
    for (int i = 0; i < 6; ++i) play.players.push_back({side, s_posts[i], i == 0});
  }

  const auto faceOff = [&](double p_from, double p_drop) {
    play.LineUp(p_from, p_drop);
    play.Rest(p_from, p_drop);
    play.Run(Centre, {{p_drop - 2.5, {-1.35f, 0}}, {p_drop + 0.3, {-1.3f, 0}}});
    play.Run(Away + Centre, {{p_drop - 2.5, {1.35f, 0}}, {p_drop + 0.3, {1.3f, 0}}});
    // Five seconds before the drop, but not before 0.6: the first face-off, dropped at 3, is
    // announced at 0.6 and the second at 22.
    minute.events.push_back({.time = std::max(p_drop - 5, 0.6), .type = s_faceOff});
    minute.events.push_back({.time = p_drop, .type = s_drop});
  };
  /// Metres per second; the puck takes as long as that needs.
  const auto shoot = [&](double p_time, int p_player, Vector2 p_from, Vector3 p_to, float p_speed) -> TeamEvent& {
    // The puck starts this far from the player, so it is taken off the way. From (15.5, 1) to the
    // first target it is about 9.29 - 1.2 = 8.09 metres, which take 0.26 seconds at 31.
    constexpr float toPuck = 1.2f;
    // The sign of the target's x tells which goal is meant, so one helper serves both teams.
    const Vector2 goal{std::copysign(play.goalLine, p_to.x), 0};
    const double flight = (Distance(p_from, {p_to.x, p_to.z}) - toPuck) / p_speed;
    play.Face(p_player, p_time - 0.9, p_time + 0.5, goal);
    play.actions.push_back({p_player, p_time - 0.4, p_time + 0.4, Act::Shoot});
    play.Strike(p_time, p_time + flight, p_to);
    // The caller may still change the event through this reference, but must finish before another
    // one is added.
    return minute.events.emplace_back(
        TeamEvent{.time = p_time, .type = s_shot, .player = p_player, .place = p_from, .speed = p_speed});
  };

  // Face-off in the middle: the home centre wins it.
  faceOff(0, 3.0);
  // Written first, though it comes last: while the puck is lost, it is put on the middle spot,
  // ready for the face-off with which the minute starts.
  play.Lose(55.5, 59.5);
  play.Strike(58, 58.1, {0, 0.02f, 0});
  play.Pass(3.1, 3.7, Left);
  play.Pass(5.2, 5.9, RightWing);
  play.Pass(8.4, 9.0, Centre);
  // This ends at x = 24.75, in front of the goal line at 26, so the goalkeeper has it at about
  // 11.46. The rebound leaves at 11.55.
  shoot(11.2, Centre, {15.5f, 1}, {24.75f, 0.3f, 0.15f}, 31);
  // The goalkeeper is on his knees when the other wing gets the rebound.
  play.actions.push_back({Away, 11.2, 14.6, Act::Save});
  play.Run(Away, {{11.3, {25, 0.05f}}, {12.4, {25, -0.2f}}, {13.6, {25.1f, 0}}});
  play.Pass(11.55, 12.3, LeftWing);
  TeamEvent& goal = shoot(13.1, LeftWing, {22.6f, 3.4f}, {26.55f, 0.35f, -0.2f}, 24);
  // The shot left at 13.1 and is behind the line at about 13.27; the goal counts from then, not
  // from the shot.
  goal.time = 13.3;
  goal.type = s_goal;
  goal.assist = Centre;
  goal.secondAssist = RightWing;
  play.Run(RightWing, {{5.4, {-1, -9}}, {6, {1.5f, -10}}, {7.6, {12, -11}}, {8.6, {18, -9.5f}}, {13, {23, -5}}});
  play.Run(Centre, {{5.5, {-3, 1}}, {7, {3.5f, 2}}, {9, {13, 2}}, {11.2, {15.5f, 1}}, {13, {19, 1.5f}}});
  play.Run(LeftWing, {{5.8, {-1, 9}}, {7.2, {4.5f, 9}}, {10, {19, 7}}, {12.2, {21.6f, 5.6f}}, {13.4, {22.8f, 2.9f}}});
  for (const int player : {LeftWing, Centre, RightWing, Left}) {
    // Spreads them along x, 0.9 for each index, from 18.4 for Left to 22 for RightWing. Otherwise
    // all four would stand on one spot.
    const float around = static_cast<float>(player) * 0.9f;
    play.Run(player, {{15.2, {21, 8}}, {16.8, {17.5f + around, 10}}, {20, {17.5f + around, 10.2f}}});
    play.actions.push_back({player, 13.9 + player * 0.1, 19.6, Act::Cheer});
  }
  play.Rest(13.4, 21);

  // And again; this time the away team takes it.
  faceOff(21, 27);
  // As above: the puck gets back to the middle between the cheering and the face-off at 27.
  play.Lose(17, 22);
  play.Strike(20, 20.1, {0, 0.02f, 0});
  play.Pass(27.1, 27.7, Away + Right);
  play.Pass(30, 30.8, Away + LeftWing);
  play.Pass(34, 34.7, Away + Left);
  play.Pass(36.4, 37.2, Away + RightWing);
  shoot(38.6, Away + RightWing, {-18.5f, 5}, {-24.8f, 0.3f, 0.3f}, 28);
  play.actions.push_back({0, 38.6, 40.6, Act::Save});
  play.Pass(39.0, 40.2, Left);
  play.Pass(42, 42.9, Away + Centre);
  play.Pass(45, 45.8, Away + LeftWing);
  play.Pass(48.4, 49, Away + Centre);
  TeamEvent& withdrawn = shoot(51.2, Away + Centre, {-19, 5}, {-26.55f, 0.45f, 0.3f}, 33);
  withdrawn.time = 51.4;
  withdrawn.type = s_goal;
  withdrawn.assist = Away + LeftWing;
  withdrawn.secondAssist = -1;
  // The goal stands for about five seconds and is taken back half a second after the cheering ends
  // at 56.
  withdrawn.withdrawn = 56.5;
  play.actions.push_back({0, 51.2, 53.8, Act::Save});
  play.Run(0, {{49.4, {-25, -0.15f}}, {51.8, {-25, -0.1f}}});
  play.Run(Away + LeftWing, {{30.4, {0, -9}}, {31.6, {-5, -9}}, {33.6, {-18, -8}}, {36, {-21, -7}}});
  play.Run(Away + Left, {{33.4, {-8.6f, -4.5f}}, {36.8, {-8.8f, -3}}});
  play.Run(Away + Centre, {{42, {-13, 2}}, {45.4, {-12, 0}}, {49, {-17, 6}}, {51.3, {-19, 5}}});
  play.Run(Away + RightWing, {{35, {-12, 9}}, {37.2, {-18, 7}}, {38.8, {-18.5f, 5}}});
  for (const int player : {LeftWing, Centre, RightWing}) {
    play.actions.push_back({Away + player, 51.8 + player * 0.1, 56, Act::Cheer});
  }
  play.Rest(51.5, 60);

  return minute;
}

}  // namespace orlax::sample
