/*
 * Works out from the legs of the ball and the tracks of the players where the ball is, whose it is
 * and how hands and jumps go with it. BallAt asks Held for a ball that somebody has, and in flight
 * draws the way between two places. Held in turn follows the throw, the jump and the hands, so
 * that body and ball agree. Nothing is stored here, but Finish must have sorted the legs and
 * filled the tracks.
 */
#include <algorithm>
#include <cmath>

#include "sample_match/PointPlan.h"
#include "sample_match/teams/TeamPlay.h"

namespace orlax::sample {

namespace {

/// From 0 to 1 within some seconds.
float Ramp(double p_seconds, double p_whole) {
  return SmoothStep(0, 1, static_cast<float>(p_seconds / p_whole));
}

/// How high a ball is some time after it began to fall.
float Bounce(float p_height, float p_radius, float p_spring, float p_seconds) {
  constexpr float gravity = 9.81f;
  const float fall = std::max(p_height - p_radius, 0.0f);
  // From 2 metres, with a radius of 0.11 and a spring of 0.5, the ball lands after 0.62 seconds at
  // 6.1 metres per second, leaves at 3.0 and rises 0.47. The loop takes off one whole bounce at a
  // time until the ball is too slow and lies.
  float left = p_seconds - std::sqrt(2 * fall / gravity);
  if (left < 0) return p_height - gravity / 2 * p_seconds * p_seconds;
  for (float speed = std::sqrt(2 * fall * gravity) * p_spring; speed > 0.3f; speed *= p_spring) {
    const float whole = 2 * speed / gravity;
    if (left < whole) return p_radius + speed * left - gravity / 2 * left * left;
    left -= whole;
  }
  return p_radius;
}

}  // namespace

// --- Who has it

int TeamPlay::HolderAt(double p_time) const {
  if (!IsAlive(p_time)) return -1;
  const Leg& leg = LegAt(p_time);
  const double time = Within(p_time);
  // After a hold by 8 and a pass to 9 from 3.2 to 4.1, 3.5 gives 8 and 4.1 gives 9. A strike gives
  // -1 from its start.
  return time < leg.until && time >= leg.from && leg.player >= 0 ? Before(leg).player : leg.player;
}

int TeamPlay::SideWithBall(double p_time) const {
  const Leg* leg = &LegAt(p_time);
  // A struck ball still counts for the last who had it. The limit ends the search when no leg has
  // a player; the home team is given then.
  for (std::size_t i = 0; leg->player < 0 && i < _ball.size(); ++i) leg = &Before(*leg);
  return leg->player < 0 ? 0 : players[static_cast<std::size_t>(leg->player)].side;
}

// Goes back leg by leg until one belongs to the other team. A pass counts for its receiver from
// its start, so possession changes when the ball is played, not when it arrives.
double TeamPlay::PossessionAt(double p_time) const {
  const int side = SideWithBall(p_time);
  const Leg* leg = &LegAt(p_time);
  double since = leg->from;
  for (std::size_t i = 0; i < _ball.size(); ++i, leg = &Before(*leg)) {
    if (leg->player < 0) continue;  // on its way to the goal
    if (players[static_cast<std::size_t>(leg->player)].side != side) break;
    since = leg->from;
  }
  return Within(p_time - since);
}

TeamPlay::Hands TeamPlay::HandsAt(int p_player, double p_time) const {
  if (carry == Carry::Foot || carry == Carry::Stick || !HasBall(p_time)) return {};
  const double time = Within(p_time);
  const Leg& leg = LegAt(time);
  if (leg.player != p_player) {  // hands stay up for a moment after a throw
    const float share = Before(leg).player == p_player ? 1 - Ramp(Within(time - leg.from) - 0.15, 0.35) : 0.0f;
    const bool isOneHanded = Doing(p_player, Act::Throw, time) > 0 && carry == Carry::Arm;
    return {share, isOneHanded ? 0 : share, false};
  }
  // The script may say again that he has it.
  const auto isRepeated = [&](const Leg& p_leg) {
    return p_leg.from == p_leg.until && p_leg.player == p_player && Before(p_leg).player == p_player;
  };
  // Without this, a repeated hold would count as a new catch and the hands would go through it
  // again.
  const Leg& got = isRepeated(leg) ? Before(leg) : leg;
  const Leg& next = isRepeated(After(leg)) ? After(After(leg)) : After(leg);
  // Negative while the ball still flies to him; hands begin to reach 0.4 seconds before it
  // arrives.
  const double flight = got.until - got.from, since = Within(time - got.from) - flight;
  if (since < 0) {
    const float share = Ramp(since + 0.4, 0.35);
    return {share, share, false};
  }
  const double whole = Within(next.from - got.until), left = whole - since;
  if (carry == Carry::Dribble) {
    constexpr double tooShort = 2.3;  // to bounce the ball
    // A longer hold has both hands on the ball at its beginning and its end, with the bouncing
    // between.
    const float both = whole < tooShort ? 1.0f : std::max(1 - Ramp(since - 0.3, 0.25), 1 - Ramp(left - 0.6, 0.25));
    return {both, both, true};
  }
  // In full run it is in one arm, and one hand throws it.
  const Action* action = ActionAt(p_player, time);
  const float isThrown = action && action->act == Act::Throw ? Ramp(time - action->from, 0.25) : 0.0f;
  const float runs = SmoothStep(0, 1, (At(p_player, time).velocity.Length() - 3.0f) / 2.5f);
  const float right = flight > 0 ? 1 : Ramp(since, 0.4);  // it was there before him
  const float isPutDown = action && action->act == Act::Crouch ? Ramp(time - action->from, 0.4) : 0.0f;
  return {right, right * (1 - std::max({isThrown, runs, isPutDown})), false};
}

float TeamPlay::GuardsAt(int p_player, double p_time) const {
  if (!marks) return 0;
  // Nobody changes his mind at once when the other team gets the ball.
  constexpr int moments = 12;
  constexpr double apart = 0.05;
  int guards = 0;
  for (int i = 0; i < moments; ++i) {
    // Samples go from 0.3 seconds before to 0.25 after: at the moment the ball changes sides six
    // of twelve count, which gives a half.
    const double time = p_time + (i - moments / 2) * apart;
    if (SideWithBall(time) != players[static_cast<std::size_t>(p_player)].side) ++guards;
  }
  return SmoothStep(0, 1, static_cast<float>(guards) / moments);
}

float TeamPlay::JumpAt(int p_player, double p_time) const {
  const Action* action = ActionAt(p_player, p_time);
  if (!action || action->act != Act::Throw || carry != Carry::Dribble) return 0;
  const double share = (Within(p_time) - action->from) / (action->until - action->from);
  // He is off the ground from 35 to 85 percent of the throw, highest at 60. The square lets the
  // jump begin and end softly.
  const float swing = std::sin(Clamp01(static_cast<float>((share - 0.35) / 0.5)) * Pi);
  return 0.32f * swing * swing;
}

// --- Where it is

Vector3 TeamPlay::Held(int p_player, double p_time) const {
  const Moment moment = At(p_player, p_time);
  const BodyAxes body = BodyAxes::Facing(moment.facing, false);
  const float size = players[static_cast<std::size_t>(p_player)].body.Size();
  const auto at = [&](Vector3 p_place) { return moment.place + body.ToWorld(p_place); };
  const auto time = static_cast<float>(Within(p_time));
  const float speed = moment.velocity.Length();
  const Action* action = ActionAt(p_player, p_time);
  const auto share = [&] {
    return (time - static_cast<float>(action->from)) / static_cast<float>(action->until - action->from);
  };
  const bool isThrown = action && action->act == Act::Throw;
  const Vector3 chest{0, 1.22f * size, 0.36f};
  switch (carry) {
    case Carry::Foot: {  // a push every few steps, then he is with it again
      const Leg& leg = LegAt(p_time);
      // The ball comes back to the foot in the last half second. BallAt asks again at the start of
      // the next leg, which is no longer his, and the push is zero there too, so the ball doesn't
      // jump.
      const float isNear = leg.player == p_player ? Ramp(Within(After(leg).from - p_time), 0.5) : 0.0f;  // for a kick
      const float push = std::abs(std::sin(time * 2 * Pi * 0.9f)) * std::min(speed * 0.11f, 0.7f) * isNear;
      return at({0.12f, ballRadius, 0.42f + push});
    }
    case Carry::Stick:
      return at({0.35f + 0.22f * std::sin(time * 2 * Pi * 1.4f), ballRadius, 1.15f});
    case Carry::Dribble: {
      const Hands hands = HandsAt(p_player, p_time);
      const float bounce = std::abs(std::sin(time * Pi * 1.5f));
      const Vector3 dribbled{0.40f, ballRadius + 0.82f * bounce, 0.38f};
      Vector3 place = hands.isDribbling ? LerpUnclamped(dribbled, chest, hands.left) : chest;
      if (isThrown) place = LerpUnclamped(place, {0.03f, 2.06f * size, 0.22f}, SmoothStep(0, 1, share() / 0.42f));
      place.y += JumpAt(p_player, p_time);
      return at(place);
    }
    case Carry::Arm: {
      // The same bounds as in HandsAt, so the ball goes to one arm while the other lets go.
      const float runs = SmoothStep(0, 1, (speed - 3.0f) / 2.5f);
      Vector3 place = LerpUnclamped(chest, {0.21f, 1.10f * size, 0.17f}, runs);
      if (action && action->act == Act::Crouch) {  // it stays on the ground until it is played
        const float down = Ramp(time - action->from, 0.6);
        return at(LerpUnclamped(place, {0.08f, ballRadius, 0.62f}, down));
      }
      if (!isThrown) {
        return at(LerpUnclamped(place, {0.04f, ballRadius, 0.72f}, Doing(p_player, Act::Fall, p_time)));
      }
      // Behind the ear, then over the shoulder
      place = LerpUnclamped(place, {0.30f, 1.74f * size, -0.20f}, SmoothStep(0, 1, share() / 0.36f));
      place = LerpUnclamped(place, {0.16f, 1.98f * size, 0.44f}, SmoothStep(0, 1, (share() - 0.38f) / 0.18f));
      return at(LerpUnclamped(place, {-0.10f, 1.05f * size, 0.48f}, SmoothStep(0, 1, (share() - 0.58f) / 0.40f)));
    }
  }
  return moment.place;
}

Vector3 TeamPlay::BallAt(double p_time) const {
  const double time = Within(p_time);
  const Leg& leg = LegAt(time);
  const bool isNext = time < leg.from;  // the last one goes on over the minute's end
  if (leg.until <= time || isNext) {
    if (leg.player >= 0) return Held(leg.player, time);
    // It drops where it has been stopped.
    const auto fall = static_cast<float>(time - leg.until + (isNext ? Length : 0));
    return {leg.to.x, Bounce(leg.to.y, ballRadius, spring, fall), leg.to.z};
  }
  const Leg& before = Before(leg);
  // A frame earlier, because at the leg's own start LegAt would give this leg again and the call
  // would never end.
  const Vector3 from = before.player >= 0 ? Held(before.player, leg.from) : BallAt(leg.from - FrameSeconds);
  const Vector3 to = leg.player >= 0 ? Held(leg.player, leg.until) : leg.to;
  // Legs without length were answered above, so this doesn't divide by zero.
  const auto share = static_cast<float>((time - leg.from) / (leg.until - leg.from));
  const float way = leg.rise > 0 || leg.player < 0 ? share : share * (1.35f - 0.35f * share);  // the grass brakes
  return LerpUnclamped(from, to, way) + Vector3{0, 4 * leg.rise * share * (1 - share), 0};
}

float TeamPlay::TiltAt(double p_time) const {
  constexpr int seconds = 12;
  float sum = 0;
  for (int i = 0; i < seconds; ++i) sum += BallAt(p_time - i).x;
  // From -0.5 to 0.5 while the ball is between the ends of the field, as field.x is its whole
  // length.
  return sum / seconds / field.x;
}

}  // namespace orlax::sample
