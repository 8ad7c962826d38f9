#include "sample_match/teams/TeamPlay.h"

#include <algorithm>
#include <cmath>

#include "sample_match/PointPlan.h"

namespace orlax::sample {

namespace {

constexpr int s_frames = static_cast<int>(TeamPlay::Length / FrameSeconds + 0.5);

double Within(double p_time) {
  const double time = std::fmod(p_time, TeamPlay::Length);
  return time < 0 ? time + TeamPlay::Length : time;
}

Vector2 Flat(Vector3 p_place) {
  return {p_place.x, p_place.z};
}

Vector2 Limited(Vector2 p_vector, float p_most) {
  const float length = p_vector.Length();
  return length > p_most ? p_vector * (p_most / length) : p_vector;
}

/// Nobody stands like a post: a small way around it, a whole number of times in the minute.
Vector2 Wander(int p_player, double p_time) {
  const auto turn = static_cast<float>(p_time / TeamPlay::Length) * 2 * Pi;
  const auto shift = static_cast<float>(p_player) * 2.4f;
  return {std::sin(turn * static_cast<float>(4 + p_player % 4) + shift) * 1.1f,
          std::sin(turn * static_cast<float>(5 + p_player % 3) + shift * 1.7f) * 1.0f};
}

}  // namespace

void TeamPlay::Stop(double p_time) {
  std::erase_if(_ball, [&](const Leg& p_leg) { return p_leg.from >= p_time; });
  std::erase_if(actions, [&](const Action& p_action) { return p_action.until >= p_time; });
  for (Directed& run : _runs) std::erase_if(run.cues, [&](const Cue& p_cue) { return p_cue.time >= p_time; });
  std::erase_if(_runs, [](const Directed& p_run) { return p_run.cues.empty(); });
  for (auto* spans : {&_rests, &_lineUps, &_losses}) {
    std::erase_if(*spans, [&](const Span& p_span) { return p_span.until > p_time; });
  }
  _absences.clear();
  Rest(p_time, Length);
  LineUp(p_time + 1, Length);
  Lose(p_time + 4, Length - 1);
}

void TeamPlay::Finish() {
  std::ranges::stable_sort(_ball, {}, &Leg::from);
  std::ranges::stable_sort(_spots, {}, &Cue::time);
  Walk();
  Turn();
}

// --- Ways

const TeamPlay::Leg& TeamPlay::LegAt(double p_time) const {
  const auto next = std::ranges::upper_bound(_ball, Within(p_time), {}, &Leg::from);
  return next == _ball.begin() ? _ball.back() : *(next - 1);
}

const TeamPlay::Leg& TeamPlay::Before(const Leg& p_leg) const {
  return &p_leg == &_ball.front() ? _ball.back() : *(&p_leg - 1);
}

TeamPlay::Target TeamPlay::TargetOf(int p_player, double p_time, const std::vector<Vector2>& p_places, Vector2 p_ball,
                                    const std::array<int, 2>& p_nearest) const {
  constexpr double ahead = 3;  // seconds before his first cue that somebody sets off
  const Cue* awaited = nullptr;
  for (const Directed& run : _runs) {
    if (run.player != p_player) continue;
    const Cue &first = run.cues.front(), &last = run.cues.back();
    const double untilFirst = Within(first.time - p_time);
    if (untilFirst > 0 && untilFirst <= ahead) awaited = &first;
    if (p_time < first.time || p_time >= last.time) continue;
    const auto next = std::ranges::upper_bound(run.cues, p_time, {}, &Cue::time);
    const Cue &from = *(next - 1), &to = *next;
    const Vector2 velocity = (to.place - from.place) / static_cast<float>(to.time - from.time);
    // He may be a little late, but doesn't fly.
    constexpr float sprint = 8.8f;
    const float fastest = std::clamp(velocity.Length() * 1.12f + 0.5f, 3.0f, sprint);
    return {from.place + velocity * static_cast<float>(p_time - from.time), velocity, fastest};
  }
  if (awaited) return {awaited->place, {}, 7.5f};

  const Player& player = players[static_cast<std::size_t>(p_player)];
  const float way = player.side == 0 ? 1.0f : -1.0f;
  const int holder = LegAt(p_time).player;
  if (holder >= 0 && p_nearest[static_cast<std::size_t>(player.side)] == p_player &&
      players[static_cast<std::size_t>(holder)].side != player.side && IsAlive(p_time)) {
    const Vector2 goal{-way * field.x / 2, 0}, ball = p_places[static_cast<std::size_t>(holder)];
    return {ball + (goal - ball).Normalised() * pressing, {}, calm * 1.15f};
  }
  if (marks && player.side != SideWithBall(p_time)) {
    const std::size_t half = players.size() / 2, index = static_cast<std::size_t>(p_player);
    const Vector2 opponent = p_places[player.side == 0 ? index + half : index - half];
    const Vector2 basket{-way * (field.x / 2 - 1.6f), 0};
    return {opponent + (basket - opponent).Normalised() * pressing, {}, calm * 1.2f};
  }
  const float share = player.isGoalkeeper ? 0.14f : 1.0f;
  Vector2 place{player.post.x * way, player.post.y * way};
  const auto spot = std::ranges::upper_bound(_spots, p_time, {}, &Cue::time);
  const Vector2 middle = _spots.empty() ? p_ball : spot == _spots.begin() ? _spots.back().place : (spot - 1)->place;
  place += Vector2{middle.x * follows.x, middle.y * follows.y} * share;
  place += Wander(p_player, p_time) * (player.isGoalkeeper ? 0.3f : 1.0f);
  if (IsIn(_lineUps, p_time)) {
    place = player.post * way;
    place.x = way * std::min(place.x * way * (player.isGoalkeeper ? 1.0f : 0.8f), -2.0f);
    constexpr float circle = 10;
    if (place.Length() < circle && p_player != holder) place.x = -way * circle;
  }
  const Vector2 room = field * 0.5f - Vector2{1.5f, 1.5f};
  return {{std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)}, {}, calm};
}

void TeamPlay::Walk() {
  constexpr auto step = static_cast<float>(FrameSeconds);
  const std::size_t count = players.size();
  std::vector<Vector2> places(count), velocities(count);
  for (std::size_t i = 0; i < count; ++i) places[i] = players[i].post * (players[i].side == 0 ? 1.0f : -1.0f);
  _tracks.assign(count, std::vector<Moment>(static_cast<std::size_t>(s_frames)));
  Vector2 ball;
  // The first time round everybody only gets to where the minute finds him.
  for (int frame = -s_frames; frame < s_frames; ++frame) {
    const double time = Within(frame * FrameSeconds);
    const Leg& leg = LegAt(time);
    const Vector2 aim = leg.player >= 0 ? places[static_cast<std::size_t>(leg.player)] : Flat(leg.to);
    ball += (aim - ball) * (step * 1.2f);
    std::array<int, 2> nearest{-1, -1};
    for (const int side : {0, 1}) {
      float least = 1e9f;
      for (std::size_t i = 0; i < count; ++i) {
        const float distance = Distance(places[i], aim);
        if (players[i].side != side || players[i].isGoalkeeper || distance >= least) continue;
        least = distance;
        nearest[static_cast<std::size_t>(side)] = static_cast<int>(i);
      }
    }
    for (std::size_t i = 0; i < count; ++i) {
      const Target target = TargetOf(static_cast<int>(i), time, places, ball, nearest);
      Vector2 wanted = target.velocity + (target.place - places[i]) * (target.velocity == Vector2() ? 1.1f : 2.2f);
      if (target.velocity == Vector2()) {
        // Nobody runs into another one, but those who were sent somewhere.
        for (std::size_t other = 0; other < count; ++other) {
          const Vector2 apart = places[i] - places[other];
          const float distance = apart.Length();
          if (other != i && distance < 1.3f && distance > 0.01f) wanted += apart * ((1.3f - distance) * 3 / distance);
        }
      }
      wanted = Limited(wanted, target.fastest);
      velocities[i] += Limited(wanted - velocities[i], (gait == Gait::Skate ? 7.0f : 6.0f) * step);
      places[i] += velocities[i] * step;
      if (frame < 0) continue;
      Moment& moment = _tracks[i][static_cast<std::size_t>(frame)];
      moment.place = {places[i].x, 0, places[i].y};
      moment.velocity = {velocities[i].x, 0, velocities[i].y};
    }
  }
  // What is left between end and beginning goes into the last seconds.
  constexpr int seam = s_frames / 20;
  for (std::size_t i = 0; i < count; ++i) {
    auto& track = _tracks[i];
    const Vector3 gap = track.front().place - (Vector3{places[i].x, 0, places[i].y});
    for (int frame = 0; frame < seam; ++frame) {
      const float share = static_cast<float>(frame + 1) / static_cast<float>(seam);
      track[static_cast<std::size_t>(s_frames - seam + frame)].place += gap * (share * share * (3 - 2 * share));
    }
  }
}

void TeamPlay::Turn() {
  constexpr float step = static_cast<float>(FrameSeconds);
  constexpr float fastest = 260;  // degrees a second
  for (std::size_t i = 0; i < players.size(); ++i) {
    auto& track = _tracks[i];
    float facing = players[i].side == 0 ? 0.0f : 180.0f, rate = 0;
    for (int frame = -s_frames; frame < s_frames; ++frame) {
      const double time = Within(frame * FrameSeconds);
      Moment& moment = track[static_cast<std::size_t>((frame + s_frames) % s_frames)];
      const Vector3 toBall = BallAt(time) - moment.place;
      const float speed = moment.velocity.Length();
      // Who runs looks where he goes, who stands looks to the ball.
      const Vector3 seen = toBall.Length() > 0.8f ? toBall.Normalised() : Vector3();
      const Vector3 wanted = seen * std::max(2.4f - speed, 0.0f) + moment.velocity;
      if (wanted.Length() > 0.2f) {
        const float aim = std::atan2(wanted.z, wanted.x) * RadiansToDegrees;
        const float turn = std::clamp(DeltaAngle(facing, aim) * 6, -fastest, fastest);
        rate += std::clamp(turn - rate, -2600 * step, 2600 * step);
      } else {
        rate *= 0.9f;
      }
      facing += rate * step;
      if (frame >= 0) moment.facing = facing;
    }
  }
}

TeamPlay::Moment TeamPlay::At(int p_player, double p_time) const {
  const auto& track = _tracks[static_cast<std::size_t>(p_player)];
  const double frame = Within(p_time) / FrameSeconds;
  const auto first = static_cast<std::size_t>(frame) % track.size();
  const Moment &a = track[first], &b = track[(first + 1) % track.size()];
  const auto share = static_cast<float>(frame - std::floor(frame));
  return {LerpUnclamped(a.place, b.place, share), LerpUnclamped(a.velocity, b.velocity, share),
          a.facing + DeltaAngle(a.facing, b.facing) * share};
}

// --- The ball

int TeamPlay::HolderAt(double p_time) const {
  if (!IsAlive(p_time)) return -1;
  const Leg& leg = LegAt(p_time);
  const double time = Within(p_time);
  return time < leg.until && time >= leg.from && leg.player >= 0 ? Before(leg).player : leg.player;
}

bool TeamPlay::IsIn(const std::vector<Span>& p_spans, double p_time) {
  const double time = Within(p_time);
  return std::ranges::any_of(p_spans, [&](const Span& p_span) { return time >= p_span.from && time < p_span.until; });
}

bool TeamPlay::IsOnField(int p_player, double p_time) const {
  const double time = Within(p_time);
  return std::ranges::none_of(_absences, [&](const Absence& p_absence) {
    return p_absence.player == p_player && time >= p_absence.span.from && time < p_absence.span.until;
  });
}

int TeamPlay::SideWithBall(double p_time) const {
  const Leg* leg = &LegAt(p_time);
  for (std::size_t i = 0; leg->player < 0 && i < _ball.size(); ++i) leg = &Before(*leg);
  return leg->player < 0 ? 0 : players[static_cast<std::size_t>(leg->player)].side;
}

double TeamPlay::PlayedUntil(double p_time) const {
  const double time = Within(p_time);
  double played = time;
  for (const Span& rest : _rests) played -= std::max(std::min(time, rest.until) - std::min(time, rest.from), 0.0);
  return played;
}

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

Vector3 TeamPlay::Held(int p_player, double p_time) const {
  const Moment moment = At(p_player, p_time);
  const float angle = moment.facing * DegreesToRadians;
  const Vector3 ahead{std::cos(angle), 0, std::sin(angle)}, right{ahead.z, 0, -ahead.x};
  const auto time = static_cast<float>(Within(p_time));
  const float speed = moment.velocity.Length();
  switch (carry) {
    case Carry::Foot: {  // a push every few steps, then he is with it again
      const float push = std::abs(std::sin(time * 2 * Pi * 0.9f)) * std::min(speed * 0.11f, 0.7f);
      return moment.place + ahead * (0.42f + push) + right * 0.12f + Vector3{0, 0.11f, 0};
    }
    case Carry::Stick:
      return moment.place + ahead * 1.15f + right * (0.35f + 0.22f * std::sin(time * 2 * Pi * 1.4f)) +
             Vector3{0, 0.02f, 0};
    case Carry::Dribble: {
      const float share = std::abs(std::sin(time * Pi * 1.5f));
      return moment.place + ahead * 0.35f + right * 0.42f + Vector3{0, 0.13f + 0.85f * share, 0};
    }
    case Carry::Arm:
      return moment.place + ahead * 0.16f + right * 0.24f + Vector3{0, 1.12f, 0};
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
    constexpr float radius = 0.11f;
    return {leg.to.x, std::max(radius, leg.to.y - 4.9f * fall * fall), leg.to.z};
  }
  const Leg& before = Before(leg);
  const Vector3 from = before.player >= 0 ? Held(before.player, leg.from) : BallAt(leg.from - FrameSeconds);
  const Vector3 to = leg.player >= 0 ? Held(leg.player, leg.until) : leg.to;
  const auto share = static_cast<float>((time - leg.from) / (leg.until - leg.from));
  const float way = leg.rise > 0 || leg.player < 0 ? share : share * (1.35f - 0.35f * share);  // the grass brakes
  return LerpUnclamped(from, to, way) + Vector3{0, 4 * leg.rise * share * (1 - share), 0};
}

float TeamPlay::TiltAt(double p_time) const {
  constexpr int seconds = 12;
  float sum = 0;
  for (int i = 0; i < seconds; ++i) sum += BallAt(p_time - i).x;
  return sum / seconds / field.x;
}

const TeamPlay::Action* TeamPlay::ActionAt(int p_player, double p_time) const {
  const double time = Within(p_time);
  const auto found = std::ranges::find_if(actions, [&](const Action& p_action) {
    return p_action.player == p_player && time >= p_action.from && time < p_action.until;
  });
  return found == actions.end() ? nullptr : &*found;
}

}  // namespace orlax::sample
