/*
 * Writes the script of one minute of American football: a pass that wins nine metres, then a
 * quarterback brought down where the first play began. Times are seconds within the minute, and
 * places are metres from the middle of the field. For each play, snap lines up both teams, push
 * moves the two lines, single runs move the others, and tackle ends it. These helpers share the
 * player numbers, 0 to 10 for the offence and 11 to 21 for the defence, and the two tables of
 * posts. Preparations for the first snap lie at the end of the minute, so that it can be repeated.
 */
#include <cmath>

#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

// The offence: quarterback, five in the line, running back, tight end, three receivers
constexpr int Quarterback = 0, Center = 3, Back = 6, End = 7, Wide = 8, Slot = 9, Split = 10;
// Added to an index in s_defence, this gives the player's number. It has to equal the size of the
// offence's table.
constexpr int Away = 11;
// Seven stand on the line of scrimmage, at x = 0.
constexpr Vector2 s_offence[] = {{-5, 0},          {-0.95f, 2.9f},  {-0.95f, 1.45f}, {-0.85f, 0},
                                 {-0.95f, -1.45f}, {-0.95f, -2.9f}, {-5.2f, 1.8f},   {-0.97f, -4.5f},
                                 {-1, 20},         {-2.2f, 9.5f},   {-2.4f, -18}};
// The same, seen by a team that attacks the other way
constexpr Vector2 s_defence[] = {{-14, 3},        {-0.95f, 3.9f},  {-0.95f, 0.9f}, {-0.95f, -1.1f},
                                 {-0.95f, -3.6f}, {-4.6f, 5.5f},   {-4.8f, 0.4f},  {-4.6f, -5.5f},
                                 {-6, 18},        {-6.5f, -19.5f}, {-13, -8}};

}  // namespace

TeamMinute AmericanFootballMinute() {
  TeamMinute minute;
  TeamPlay& play = minute.play;
  play.field = {109.73f, 48.77f};
  play.carry = TeamPlay::Carry::Arm;
  play.follows = {1, 1};
  play.pressing = 0.8f;
  play.calm = 3.4f;
  play.restless = 0.25f;
  play.ballRadius = 0.13f;
  play.restStopsClock = false;  // whoever has the ball goes down within the field
  // The order matters: players are addressed by their place in this list, the offence first.
  for (const int side : {0, 1}) {
    for (const Vector2 post : side == 0 ? s_offence : s_defence) play.players.push_back({side, post});
  }

  /// Two teams get ready at a line, and the ball comes back to the quarterback.
  const auto snap = [&](double p_time, float p_line) {
    constexpr double set = 2.6;  // seconds that everybody stands still before
    const auto before = [&](double p_seconds) {
      // Times before the minute's start move to its end. For the snap at 5, a Length of 60 would
      // put before(7) at 58.
      return p_time - p_seconds + (p_time < p_seconds ? TeamPlay::Length : 0);
    };
    play.Spot(before(22), {p_line, 0});
    // The offence hears what it is to play.
    for (int i = 0; i < Away; ++i) {
      const float turn = static_cast<float>(i) / Away * 2 * Pi;
      const Vector2 middle{p_line - 8, 0}, place = middle + Vector2{std::cos(turn), std::sin(turn)} * 1.7f;
      // Both times must fall on the same side of the minute's start, or the huddle would end
      // before it begins. Snaps at 5 and 36 keep to that; one at 8 would not.
      const double from = before(p_time < 22 ? 11.0 : 17.0), until = before(7);
      // Two points with the same place keep him standing there in between.
      play.Run(i, {{from, place}, {until, place}});
      play.Face(i, from - 1, until, middle);
    }
    play.Hold(before(8.5), Center);  // he gets it among the others and brings it along
    play.Pass(p_time, p_time + 0.4, Quarterback, 0.25f);
    for (int i = 0; i < 2 * Away; ++i) {
      // The defence's posts are turned by half a circle: {-14, 3} puts player 11 at 14 metres
      // beyond the line and at -3 across.
      const Vector2 post = i < Away ? s_offence[i] : -s_defence[i - Away];
      const Vector2 place{p_line + post.x, post.y};
      // These times aren't wrapped as in before(), so a snap needs at least 3.4 seconds of the
      // minute ahead of it, counting the turn of the head below.
      play.Run(i, {{p_time - set, place}, {p_time, place}});
      // A point far beyond the field makes them look almost straight ahead.
      const float end = i < Away ? 200.0f : -200.0f;
      play.Face(i, p_time - set - 0.8, p_time + 0.4, {end, place.y});
      // The limit picks the five in the line and the tight end at -0.97, but not the receiver at
      // -1, and four of the defence. Crouching ends at 0.25 seconds after the snap, just when push
      // begins to block.
      if (std::abs(post.x) < 0.99f) play.actions.push_back({i, p_time - set + 0.2, p_time + 0.25, Act::Crouch});
    }
  };
  /// The lines lean on each other; the offence's gives way by some metres, or drives the other one back.
  const auto push = [&](double p_snap, float p_line, float p_gives, float p_aside) {
    // Numbers run the other way in the turned defence: 1 at 2.9 across meets the defender 4 at
    // 3.6, and 5 at -2.9 meets 1 at -3.9.
    constexpr int against[] = {0, 4, 3, 3, 2, 1};  // by the number in the offence's line
    for (int i = 1; i <= 5; ++i) {
      const float z = s_offence[i].y;
      // With the line at -12 and 1.9 to give, they move from -13 to -14.8 and spread by an eighth
      // of their distance from the middle. A negative p_gives moves them forward.
      const Vector2 begin{p_line - 1.0f, z + p_aside * 0.2f}, end{p_line - 0.9f - p_gives, z * 1.12f + p_aside};
      const auto lean = [&](int p_player, float p_ahead, float p_beside, float p_end) {
        const Vector2 ahead{p_ahead, p_beside};
        play.Run(p_player, {{p_snap, {p_line + s_offence[i].x + p_ahead, z + p_beside}},
                            {p_snap + 0.7, begin + ahead},
                            {p_snap + 3.6, end + ahead},
                            {p_snap + 4.6, end + ahead}});
        play.Face(p_player, p_snap + 0.4, p_snap + 4.6, {p_end, z});
        play.actions.push_back({p_player, p_snap + 0.25, p_snap + 4.6, Act::Block});
      };
      lean(i, 0, 0, 200);
      // The center leans alone: his opponent, number 3, is already taken by player 2 and can't
      // follow two runs.
      if (i != Center) lean(Away + against[i], 0.95f, 0.1f, -200);
    }
  };
  /// Somebody brings the runner down. Both get up again, and an official takes the ball.
  const auto tackle = [&](double p_time, int p_runner, int p_other, Vector2 p_place) {
    play.actions.push_back({p_runner, p_time, p_time + 3.4, Act::Fall});
    // The tackler goes down a little earlier than the runner and is up before him.
    play.actions.push_back({p_other, p_time - 0.1, p_time + 3.0, Act::Fall});
    // The ball's centre comes to lie one radius above the ground.
    play.Strike(p_time + 4, p_time + 4.5, {p_place.x, play.ballRadius, p_place.y});
    // The second tackle, at 39.7, has this end at 56.9, still within the minute.
    play.Lose(p_time + 5.5, p_time + 17.2);
  };

  // What a pass wins is lost again behind the line, so that the minute ends where it begins.
  constexpr float first = -12, second = first + 9;
  play.Rest(0, 5);
  snap(5, first);
  push(5, first, 1.9f, 0);
  // Runs begin at the posts that snap has used, here and below. Whoever changes a post in the
  // tables has to change these points too, or the player jumps.
  play.Run(Quarterback, {{5.2, {first - 5, 0}}, {6.8, {first - 7.6f, 0.3f}}, {8.6, {first - 7.0f, 0.5f}}});
  play.Run(Back, {{5, {first - 5.2f, 1.8f}}, {6.2, {first - 4.6f, 2.4f}}, {8.6, {first - 4.2f, 2.6f}}});
  play.Run(Wide, {{5, {first - 1, 20}},
                  {7.2, {first + 8.5f, 19}},
                  {9.5, {first + 7.2f, 11.5f}},
                  {11.0, {first + 8.8f, 6.5f}},
                  {11.6, {first + 9.2f, 5.6f}}});
  play.Run(Slot, {{5, {first - 2.2f, 9.5f}}, {7.4, {first + 12, 10}}, {10, {first + 24, 8}}});
  play.Run(Split, {{5, {first - 2.4f, -18}}, {7.6, {first + 13, -18}}, {10.4, {first + 28, -17}}});
  play.Run(End, {{5, {first - 1, -4.5f}}, {7.4, {first + 7, -7}}, {10, {first + 8, -11}}});
  play.Run(Away + 8, {{5.2, {first + 6, -18}}, {7.6, {first + 16, -17.5f}}, {10.4, {first + 27, -16}}});
  play.Run(Away + 9, {{5.2, {first + 6.5f, 19.5f}},
                      {7.4, {first + 10, 18.5f}},
                      {9.6, {first + 9.2f, 12.8f}},
                      {11.2, {first + 9.6f, 7.2f}},
                      {11.7, {first + 9.9f, 6.4f}}});
  play.Run(Away, {{6, {first + 14, -3}}, {8, {first + 18, 5}}, {10.4, {first + 24, 6.5f}}});
  play.Run(
      Away + 5,
      {{5.5, {first + 4.6f, -5.5f}}, {7.4, {first + 9, -4.8f}}, {9.5, {first + 9, -3}}, {11.2, {first + 8.6f, 0}}});
  play.Run(
      Away + 6,
      {{5.5, {first + 4.8f, -0.4f}}, {7.4, {first + 8.6f, 0.6f}}, {9.5, {first + 9, 2}}, {11.2, {first + 8.4f, 3}}});
  play.Run(
      Away + 7,
      {{5.5, {first + 4.6f, 5.5f}}, {7.4, {first + 7.8f, 6}}, {9.5, {first + 5.6f, 7}}, {11.2, {first + 6.4f, 5.6f}}});
  play.Run(
      Away + 10,
      {{5.5, {first + 13, 8}}, {7.4, {first + 16, 6.6f}}, {9.5, {first + 15, 7.6f}}, {11.2, {first + 12.4f, 6.6f}}});
  // They watch the quarterback until just before the catch at 9.5.
  for (const int watching : {5, 6, 7, 10}) play.Face(Away + watching, 5.4, 9.2, {first - 7, 0.4f});
  play.Face(Quarterback, 5.4, 8.8, {first + 9, 12});
  play.actions.push_back({Quarterback, 7.3, 8.4, Act::Throw});
  // The ball leaves during the throwing movement and arrives at 9.5, for which the receiver's run
  // has a point of its own. Moving one means moving the other.
  play.Pass(7.95, 9.5, Wide, 2.2f);
  // The receiver is near this place at 11.2, with his defender beside him. The next line is at -3,
  // nine metres on.
  tackle(11.2, Wide, Away + 9, {second, 6});
  play.Rest(11.4, 36);

  snap(36, second);
  push(36, second, 1.9f, 0);
  // Nobody stops this one, who comes around the line.
  constexpr int linebacker = Away + 7;
  play.Run(Quarterback, {{36.2, {second - 5, 0}},
                         {37.8, {second - 7.6f, 0.3f}},
                         {38.8, {second - 8.2f, 0.9f}},
                         {39.7, {second - 9, 1.4f}},
                         {40.1, {second - 9.2f, 1.4f}}});
  // He stays beyond 5 metres across until he is behind the line, whose outer man gets to about
  // 3.2, and is a metre from the quarterback at the tackle.
  play.Run(linebacker, {{36.1, {second + 4.6f, 5.5f}},
                        {37.3, {second + 0.5f, 5.8f}},
                        {38.4, {second - 4.5f, 5.2f}},
                        {39.6, {second - 8.3f, 2.2f}},
                        {40.1, {second - 8.7f, 2.0f}}});
  play.Run(Back, {{36, {second - 5.2f, 1.8f}}, {37.5, {second - 3.6f, -2.5f}}, {39.8, {second + 2, -8}}});
  play.Run(Wide, {{36, {second - 1, 20}}, {38.4, {second + 10, 19.5f}}, {40, {second + 15, 19}}});
  play.Run(Slot, {{36, {second - 2.2f, 9.5f}}, {38.4, {second + 8, 8}}, {40, {second + 10, 3}}});
  play.Run(Split, {{36, {second - 2.4f, -18}}, {38.6, {second + 9, -18}}, {40, {second + 11, -14}}});
  play.Run(End, {{36, {second - 1, -4.5f}}, {38.4, {second + 6, -6}}, {40, {second + 7, -9}}});
  play.Run(Away + 8, {{36.2, {second + 6, -18}}, {38.6, {second + 11, -17.5f}}, {40, {second + 12.5f, -15}}});
  play.Run(Away + 9, {{36.2, {second + 6.5f, 19.5f}}, {38.4, {second + 12, 18.5f}}, {40, {second + 16.5f, 18}}});
  play.Run(Away + 5, {{36.5, {second + 4.6f, -5.5f}}, {38.4, {second + 8, -4}}, {40, {second + 8.4f, -5.5f}}});
  play.Run(Away + 6, {{36.5, {second + 4.8f, -0.4f}}, {38.4, {second + 8, 0.5f}}, {40, {second + 8, 1}}});
  play.Run(Away + 10, {{36.5, {second + 13, 8}}, {38.4, {second + 14.5f, 7.5f}}, {40, {second + 13, 5}}});
  // Number 7 is left out, as he is the one who runs at the quarterback.
  for (const int watching : {5, 6, 10}) play.Face(Away + watching, 36.4, 40, {second - 7, 0.4f});
  play.Face(Quarterback, 36.4, 39.4, {second + 20, 8});
  // This brings the ball back to -12, where the first snap of the next round needs it.
  tackle(39.7, Quarterback, linebacker, {first, 2});
  play.Rest(39.9, 60);

  return minute;
}

}  // namespace orlax::sample
