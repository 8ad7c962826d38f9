#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

// Each team: goalkeeper, two defenders, centre, two wings
constexpr int Left = 1, Right = 2, Centre = 3, LeftWing = 4, RightWing = 5;
constexpr int Away = 6;

constexpr Vector2 s_posts[] = {{-25.2f, 0}, {-9, 5.5f}, {-9, -5.5f}, {1, 0}, {5, 9}, {5, -9}};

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
  for (const int side : {0, 1}) {
    for (int i = 0; i < 6; ++i) play.players.push_back({side, s_posts[i], i == 0});
  }

  // Face-off in the middle: the home centre wins it.
  const auto faceOff = [&](double p_from, double p_drop) {
    play.LineUp(p_from, p_drop);
    play.Rest(p_from, p_drop);
    play.Run(Centre, {{p_drop - 2.5, {-0.9f, 0}}, {p_drop + 0.3, {-0.8f, 0}}});
    play.Run(Away + Centre, {{p_drop - 2.5, {0.9f, 0}}, {p_drop + 0.3, {0.8f, 0}}});
  };
  faceOff(0, 3.0);
  play.Lose(55.5, 59.5);
  play.Strike(58, 58.1, {0, 0.02f, 0});
  play.Pass(3.1, 3.7, Left);
  play.Pass(5.2, 5.9, RightWing);
  play.Pass(8.6, 9.2, Centre);
  play.Strike(11.2, 11.55, {24.9f, 0.3f, 0.2f});
  play.Pass(11.6, 12.3, LeftWing);
  play.Strike(13.1, 13.4, {26.5f, 0.5f, -0.5f});
  play.Run(RightWing, {{5.4, {2, -8}}, {6.4, {8, -10}}, {8.6, {19, -9}}, {13, {24, -5}}});
  play.Run(Centre, {{5.5, {-2, 1}}, {9.2, {17, 1.5f}}, {11.2, {20, 0}}, {13, {22, 2}}});
  play.Run(LeftWing, {{6, {4, 9}}, {10, {20, 7}}, {12.3, {24, 3.2f}}, {13.2, {24, 2.6f}}});
  for (const int player : {LeftWing, Centre, RightWing, Left}) {
    const float around = static_cast<float>(player) * 0.9f;
    play.Run(player, {{15.2, {21, 8}}, {16.8, {17.5f + around, 10}}, {20, {17.5f + around, 10.2f}}});
    play.actions.push_back({player, 13.9 + player * 0.1, 19.6, Act::Cheer});
  }
  play.Rest(13.4, 21);

  // And again; this time the away team takes it.
  faceOff(21, 27);
  play.Lose(17, 22);
  play.Strike(20, 20.1, {0, 0.02f, 0});
  play.Pass(27.1, 27.7, Away + Right);
  play.Pass(30, 30.8, Away + LeftWing);
  play.Pass(34, 34.7, Away + Left);
  play.Pass(36.4, 37.2, Away + RightWing);
  play.Strike(38.6, 39, {-24.9f, 0.3f, -0.2f});
  play.Pass(39.1, 40.2, Left);
  play.Pass(42, 42.9, Away + Centre);
  play.Pass(45, 45.8, Away + LeftWing);
  play.Pass(48.4, 49, Away + Centre);
  play.Strike(51.2, 51.5, {-26.5f, 0.5f, 0.4f});
  play.Run(Away + LeftWing, {{30.4, {-2, -9}}, {33.6, {-20, -8}}, {36, {-21, -7}}});
  play.Run(Away + Centre, {{45.5, {-8, 0}}, {49, {-18, 3}}, {51.3, {-21, 1}}});
  play.Run(Away + RightWing, {{35, {-12, 9}}, {37.2, {-19, 7}}, {38.8, {-20, 5}}});
  for (const int player : {LeftWing, Centre, RightWing}) {
    play.actions.push_back({Away + player, 51.8 + player * 0.1, 56, Act::Cheer});
  }
  play.Rest(51.5, 60);

  minute.events = {{.time = 0.6, .type = s_faceOff},
                   {.time = 3.0, .type = s_drop},
                   {.time = 11.2, .type = s_shot, .player = Centre, .place = {20, 0}, .speed = 38},
                   {.time = 13.3,
                    .type = s_goal,
                    .player = LeftWing,
                    .assist = Centre,
                    .secondAssist = RightWing,
                    .place = {24, 2.6f},
                    .speed = 41},
                   {.time = 22, .type = s_faceOff},
                   {.time = 27, .type = s_drop},
                   {.time = 38.6, .type = s_shot, .player = Away + RightWing, .place = {-20, 5}, .speed = 33},
                   {.time = 51.4,
                    .type = s_goal,
                    .player = Away + Centre,
                    .assist = Away + LeftWing,
                    .place = {-21, 1},
                    .speed = 39,
                    .withdrawn = 56.5}};
  return minute;
}

}  // namespace orlax::sample
