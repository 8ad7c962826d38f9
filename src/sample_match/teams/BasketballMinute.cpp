/*
 * Writes the script of one minute of basketball in which the teams attack in turn, with two
 * baskets each and five points for either side. Each attack is a few passes and a call of shoot,
 * which also records the event and hands the ball to the other team's point guard. The last one
 * gives it to the home team's, who holds it at the start, so the minute can be repeated.
 */
#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

constexpr int Point = 0, Guard = 1, Forward = 2, Power = 3, Centre = 4;
// Must equal the number of posts, since the other team's players follow in the list.
constexpr int Away = 5;
constexpr Vector2 s_posts[] = {{5.2f, 0}, {7.2f, 5.6f}, {7.2f, -5.6f}, {10.6f, 3.4f}, {11.4f, -2.6f}};
constexpr float s_hoop = 12.43f;  // from the middle to the ring's centre
constexpr int s_attempt = 1;

}  // namespace

TeamMinute BasketballMinute() {
  TeamMinute minute;
  TeamPlay& play = minute.play;
  play.field = {28, 15};
  play.carry = TeamPlay::Carry::Dribble;
  play.follows = {0, 0};
  play.pressing = 1.2f;
  play.marks = true;
  play.calm = 5;
  play.ballRadius = 0.14f;
  play.spring = 0.75f;
  for (const int side : {0, 1}) {
    for (const Vector2 post : s_posts) play.players.push_back({side, post});
  }

  /// The ball comes down through the net. One of the other team takes it out of the court and throws it in.
  const auto shoot = [&](double p_time, int p_player, int p_points, Vector2 p_from) {
    const float way = p_player < Away ? 1.0f : -1.0f;
    const int others = p_player < Away ? Away : 0;
    // Places are given as for the home team and turned by half a circle for the other: {10.9, -1}
    // becomes {-10.9, 1}.
    const Vector2 from = p_from * way, hoop{way * s_hoop, 0};
    // He stands still from 1.2 seconds before the shot, so the last pass must have arrived by
    // then: at 7.5 for the shot at 9.2.
    play.Run(p_player, {{p_time - 1.2, from}, {p_time + 0.8, from}});
    play.Face(p_player, p_time - 1.3, p_time + 0.8, hoop);
    play.actions.push_back({p_player, p_time - 0.55, p_time + 0.5, Act::Throw});
    play.Strike(p_time, p_time + 1.0, {hoop.x, 3.05f, hoop.y}, p_points == 3 ? 2.0f : 1.3f);
    // The points count when the ball reaches the ring, not when it leaves the hand. They aren't
    // worked out from the place, so the caller has to match the two: {7, -5.4} is 7.7 metres from
    // the ring, {8.8, 3.2} only 4.8.
    minute.events.push_back(
        {.time = p_time + 1.0, .type = s_attempt, .player = p_player, .place = from, .points = p_points});
    const int thrower = others + Power, next = others + Point;
    play.Run(thrower, {{p_time + 2.2, {way * 12.5f, 0.45f}},
                       {p_time + 2.6, {way * 12.7f, 0.6f}},
                       {p_time + 4.0, {way * 14.5f, 1.8f}},
                       {p_time + 4.9, {way * 14.5f, 1.8f}}});
    play.Face(thrower, p_time + 3.7, p_time + 5.2, {0, 0});
    play.Run(next, {{p_time + 4.0, {way * 10.6f, -1.6f}}, {p_time + 5.1, {way * 9.8f, -1.8f}}});
    play.Pass(p_time + 2.2, p_time + 2.4, thrower);
    // The next attack's first pass has to come after this: a shot at 9.2 ends at 14.2, and the
    // pass follows at 18.6.
    play.Pass(p_time + 4.5, p_time + 5.0, next);
  };
  play.Hold(0, Point);
  play.Pass(4.6, 5.2, Guard);
  play.Pass(7.0, 7.5, Forward, 0.6f);
  shoot(9.2, Forward, 3, {7.0f, -5.4f});

  play.Pass(18.6, 19.2, Away + Power);
  play.Pass(20.6, 21.1, Away + Centre, 0.4f);
  shoot(22.6, Away + Centre, 2, {10.9f, -1.0f});

  play.Pass(31.2, 31.8, Power);
  play.Pass(33.2, 33.8, Guard);
  shoot(36.0, Guard, 2, {8.8f, 3.2f});

  play.Pass(45.0, 45.6, Away + Guard);
  play.Pass(47.6, 48.3, Away + Forward, 0.8f);
  shoot(50.4, Away + Forward, 3, {6.8f, -5.2f});

  return minute;
}

}  // namespace orlax::sample
