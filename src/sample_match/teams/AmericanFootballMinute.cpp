#include "sample_match/teams/TeamMinutes.h"

namespace orlax::sample {

namespace {

using Act = TeamPlay::Act;

// The offence: quarterback, five in the line, running back, tight end, three receivers
constexpr int Quarterback = 0, Center = 3, Back = 6, End = 7, Wide = 8, Slot = 9, Split = 10;
constexpr int Away = 11;
constexpr Vector2 s_offence[] = {{-5, 0},        {-0.9f, 2.8f},  {-0.9f, 1.4f}, {-0.7f, 0},
                                 {-0.9f, -1.4f}, {-0.9f, -2.8f}, {-5.2f, 2.2f}, {-1.0f, -4.3f},
                                 {-1, 20},       {-1.6f, 9.5f},  {-1, -19}};
constexpr Vector2 s_defence[] = {{-14, 3},       {-0.9f, 3.4f},   {-0.9f, 1.1f}, {-0.9f, -1.1f},
                                 {-0.9f, -3.4f}, {-4.6f, 5.5f},   {-4.8f, 0},    {-4.6f, -5.5f},
                                 {-6, 19},       {-6.5f, -19.5f}, {-15, -8}};

}  // namespace

TeamMinute AmericanFootballMinute() {
  TeamMinute minute;
  TeamPlay& play = minute.play;
  play.field = {109.73f, 48.77f};
  play.carry = TeamPlay::Carry::Arm;
  play.follows = {1, 1};
  play.pressing = 0.8f;
  play.calm = 3.2f;
  for (const int side : {0, 1}) {
    for (const Vector2 post : side == 0 ? s_offence : s_defence) play.players.push_back({side, post});
  }

  // Two plays, from two lines
  const auto line = [&](double p_from, double p_snap, float p_x) {
    play.Spot(p_from, {p_x, 0});
    play.Rest(p_from, p_snap);
    play.Hold(p_from + 1, Center);
    play.Lose(p_from - 4, p_from + 2);
    play.Pass(p_snap, p_snap + 0.35, Quarterback, 0.2f);
  };
  const auto push = [&](double p_snap, float p_x) {
    // The lines lean on each other.
    for (int i = 1; i <= 5; ++i) {
      const float z = s_offence[i].y;
      play.Run(i, {{p_snap, {p_x - 0.9f, z}}, {p_snap + 0.8, {p_x - 0.7f, z}}, {p_snap + 3.4, {p_x - 1.8f, z * 1.3f}}});
    }
    for (int i = 1; i <= 4; ++i) {
      const float z = -s_defence[i].y;
      play.Run(Away + i,
               {{p_snap, {p_x + 0.9f, z}}, {p_snap + 0.8, {p_x + 0.5f, z}}, {p_snap + 3.4, {p_x - 0.7f, z * 1.2f}}});
    }
  };

  constexpr float first = -12, second = 16;
  play.Spot(43, {first, 0});  // they walk back to the first one
  line(56, 6, first);
  push(6, first);
  play.Run(Quarterback, {{6.2, {first - 5, 0}}, {7.6, {first - 8.5f, 0.4f}}, {9.2, {first - 7.8f, 0.6f}}});
  play.Run(Wide, {{6, {first - 1, 20}},
                  {8, {first + 13, 19.5f}},
                  {10.4, {first + 23, 11}},
                  {12.6, {first + 30, 5}},
                  {13.4, {first + 31, 4}}});
  play.Run(Slot, {{6, {first - 1.6f, 9.5f}}, {8, {first + 8, 8}}, {11, {first + 14, -4}}});
  play.Run(Split, {{6, {first - 1, -19}}, {8.4, {first + 16, -19}}, {11, {first + 30, -17}}});
  play.Run(End, {{6, {first - 1, -4.3f}}, {8.2, {first + 7, -7}}, {11, {first + 8, -11}}});
  play.Run(Away + 8, {{6.2, {first + 6, -19}}, {8.2, {first + 17, -18}}, {11, {first + 27, -15}}});
  play.Run(Away + 9, {{6.2, {first + 6.5f, 19.5f}},
                      {8.2, {first + 16, 19}},
                      {10.6, {first + 24.5f, 12}},
                      {13.2, {first + 31.6f, 4.4f}}});
  play.Run(Away, {{7, {first + 14, -3}}, {10, {first + 25, 3}}, {13.1, {first + 32, 3.6f}}});
  play.actions.push_back({Quarterback, 8.3, 9.2, Act::Throw});
  play.Pass(8.8, 10.4, Wide, 4.2f);
  play.Rest(13.4, 56);

  line(20, 36, second);
  push(36, second);
  play.Run(Quarterback, {{36.2, {second - 5, 0}}, {36.9, {second - 4.6f, 1}}, {38.5, {second - 7, 0}}});
  play.Run(Back, {{36.2, {second - 5.2f, 2.2f}},
                  {36.9, {second - 4.2f, 1.6f}},
                  {38, {second + 0.5f, 5.6f}},
                  {41.2, {second + 20, 13}},
                  {41.8, {second + 21, 13.4f}}});
  play.Run(Away + 6, {{36.4, {second + 4.8f, 0}}, {38.4, {second + 4, 4.5f}}, {41.2, {second + 18.6f, 12.6f}}});
  play.Run(Away + 10, {{36.6, {second + 15, 8}}, {41.3, {second + 21.4f, 13.8f}}});
  play.Pass(36.75, 36.95, Back);

  return minute;
}

}  // namespace orlax::sample
