/*
 * Turns the script of one minute into a track of places, velocities and facings for each player,
 * and answers questions about moments in it. Finish sorts what the script wrote, then Walk moves
 * everybody frame by frame toward what TargetOf gives him, and Turn adds the facings. At reads
 * between the frames of these tracks, so Finish has to come before it. The minute is a loop:
 * Within folds times into it, and Walk and Turn go round twice so that the end leads into the
 * beginning.
 */
#include "sample_match/teams/TeamPlay.h"

#include <algorithm>
#include <cmath>

#include "sample_match/PointPlan.h"

namespace orlax::sample {

namespace {

constexpr int s_frames = static_cast<int>(TeamPlay::Length / FrameSeconds + 0.5);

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
  // Player 6 goes round 6 times along x and 5 times across; as both are whole numbers, his place
  // at 60 seconds is that at 0.
  return {std::sin(turn * static_cast<float>(4 + p_player % 4) + shift) * 1.1f,
          std::sin(turn * static_cast<float>(5 + p_player % 3) + shift * 1.7f) * 1.0f};
}

}  // namespace

double TeamPlay::Within(double p_time) {
  // fmod keeps the sign: -1 stays -1 and becomes 59, while 60 gives 0.
  const double time = std::fmod(p_time, Length);
  return time < 0 ? time + Length : time;
}

// Erasing comes before adding, since the new spans end after the time and would be erased as well.
// Stop(50) leaves a rest from 50, a line-up from 51 and a lost ball from 54 to 59. A span that
// began earlier but ends later goes as a whole.
void TeamPlay::Stop(double p_time) {
  std::erase_if(_ball, [&](const Leg& p_leg) { return p_leg.from >= p_time; });
  std::erase_if(actions, [&](const Action& p_action) { return p_action.until >= p_time; });
  for (Directed& run : _runs) std::erase_if(run.cues, [&](const Cue& p_cue) { return p_cue.time >= p_time; });
  // TargetOf reads the first and the last cue of a run, so none may stay without cues.
  std::erase_if(_runs, [](const Directed& p_run) { return p_run.cues.empty(); });
  for (auto* spans : {&_rests, &_clockStops, &_lineUps, &_losses}) {
    std::erase_if(*spans, [&](const Span& p_span) { return p_span.until > p_time; });
  }
  std::erase_if(_looks, [&](const Look& p_look) { return p_look.span.until > p_time; });
  _absences.clear();
  restStopsClock = true;
  Rest(p_time, Length);
  LineUp(p_time + 1, Length);
  Lose(p_time + 4, Length - 1);
}

// LegAt and TargetOf search by halves and PlayedUntil counts forward, so they need sorted lists,
// and Turn needs the places from Walk. The sorts are stable: of two legs with the same start, the
// one written later holds. Cues within a run aren't sorted here and have to be given in order of
// time.
void TeamPlay::Finish() {
  std::ranges::stable_sort(_ball, {}, &Leg::from);
  std::ranges::stable_sort(_spots, {}, &Cue::time);
  std::ranges::stable_sort(_clockStops, {}, &Span::from);
  Walk();
  Turn();
}

// --- Ways

const TeamPlay::Leg& TeamPlay::LegAt(double p_time) const {
  // Before the first leg of the minute the last one still holds. There has to be at least one leg.
  const auto next = std::ranges::upper_bound(_ball, Within(p_time), {}, &Leg::from);
  return next == _ball.begin() ? _ball.back() : *(next - 1);
}

// The leg has to be the element of _ball itself, not a copy, as its address tells its position.
const TeamPlay::Leg& TeamPlay::Before(const Leg& p_leg) const {
  return &p_leg == &_ball.front() ? _ball.back() : *(&p_leg - 1);
}

const TeamPlay::Leg& TeamPlay::After(const Leg& p_leg) const {
  return &p_leg == &_ball.back() ? _ball.front() : *(&p_leg + 1);
}

/// Between the ball and his goal.
Vector2 TeamPlay::GoalkeepersPlace(int p_side, Vector2 p_ball) const {
  const float way = p_side == 0 ? 1.0f : -1.0f;
  const Vector2 goal{-way * goalLine, 0};
  Vector2 toBall = p_ball - goal;
  toBall.x = way * std::max(toBall.x * way, 1.5f);  // he stays in front of his goal when it lies in there
  // He comes out a tenth of the ball's distance, within limits: with 1.5 and 10, a ball 40 metres
  // away draws him out 4 metres, one at 10 metres 1.5.
  return goal + toBall.Normalised() * std::clamp(toBall.Length() * 0.1f, keeps.x, keeps.y);
}

// The first reason that applies decides: a run in progress, one that begins within three seconds,
// keeping goal, pressing, marking, and at last the formation. Places are those of the walk so far,
// where players with lower numbers have already made this frame's step.
TeamPlay::Target TeamPlay::TargetOf(int p_player, double p_time, const std::vector<Vector2>& p_places, Vector2 p_ball,
                                    const std::array<int, 2>& p_nearest) const {
  constexpr double ahead = 3;  // seconds before his first cue that somebody sets off
  const Cue* awaited = nullptr;
  for (const Directed& run : _runs) {
    if (run.player != p_player) continue;
    const Cue &first = run.cues.front(), &last = run.cues.back();
    // Folded into the minute: at 59 a cue at 1 is 2 seconds away, so he sets off before the end.
    const double untilFirst = Within(first.time - p_time);
    if (untilFirst > 0 && untilFirst <= ahead) awaited = &first;
    if (p_time < first.time || p_time >= last.time) continue;
    // The check above leaves a cue on either side of the time, the next one truly later, so the
    // division doesn't meet zero.
    const auto next = std::ranges::upper_bound(run.cues, p_time, {}, &Cue::time);
    const Cue &from = *(next - 1), &to = *next;
    const Vector2 velocity = (to.place - from.place) / static_cast<float>(to.time - from.time);
    // He may be a little late, but doesn't fly.
    constexpr float sprint = 8.8f;
    const float fastest = std::clamp(velocity.Length() * 1.12f + 0.5f, 3.0f, sprint);
    return {from.place + velocity * static_cast<float>(p_time - from.time), velocity, fastest};
  }
  // Two who set off together would have the same speed written over them.
  if (awaited) return {awaited->place, {}, 6.9f + 0.28f * static_cast<float>(p_player % 5)};

  const Player& player = players[static_cast<std::size_t>(p_player)];
  const float way = player.side == 0 ? 1.0f : -1.0f;
  const Leg& leg = LegAt(p_time);
  // During a pass this is already the one who will get it, so opponents move toward him while the
  // ball flies.
  const int holder = leg.player;
  if (player.isGoalkeeper) {
    const Vector2 ball = holder >= 0 ? p_places[static_cast<std::size_t>(holder)] : Flat(leg.to);
    return {GoalkeepersPlace(player.side, ball), {}, calm, 2.5f};
  }
  if (holder >= 0 && p_nearest[static_cast<std::size_t>(player.side)] == p_player &&
      players[static_cast<std::size_t>(holder)].side != player.side && IsAlive(p_time)) {
    const Vector2 goal{-way * field.x / 2, 0}, ball = p_places[static_cast<std::size_t>(holder)];
    return {ball + (goal - ball).Normalised() * pressing, {}, calm * 1.15f};
  }
  if (marks && player.side != SideWithBall(p_time)) {
    // The list has to hold the home team first and as many of the other: with ten players, 2 and 7
    // belong together.
    const std::size_t half = players.size() / 2, index = static_cast<std::size_t>(p_player);
    const Vector2 opponent = p_places[player.side == 0 ? index + half : index - half];
    const Vector2 basket{-way * (field.x / 2 - 1.6f), 0};
    return {opponent + (basket - opponent).Normalised() * pressing, {}, calm * 1.2f};
  }
  Vector2 place = player.post * way;
  float fastest = calm;
  const auto spot = std::ranges::upper_bound(_spots, p_time, {}, &Cue::time);
  const Vector2 middle = _spots.empty() ? p_ball : spot == _spots.begin() ? _spots.back().place : (spot - 1)->place;
  place += Vector2{middle.x * follows.x, middle.y * follows.y} + Wander(p_player, p_time) * restless;
  if (blueLine > 0 && player.side == SideWithBall(p_time) && p_ball.x * way < blueLine) {
    place.x = way * std::min(place.x * way, blueLine - 1);
  }
  if (IsIn(_lineUps, p_time)) {
    place = player.post * way;
    // A post 30 metres behind the middle becomes 24, and one in the other half is drawn back to 2
    // metres behind it.
    place.x = way * std::min(place.x * way * 0.8f, -2.0f);
    constexpr float circle = 10;
    if (place.Length() < circle && p_player != holder) place.x = -way * circle;
    fastest *= 1.2f;  // nobody wants to wait for him
  }
  const Vector2 room = field * 0.5f - Vector2{1.5f, 1.5f};
  return {{std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)}, {}, fastest};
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
    // This ball lags a little under a second behind the aim, so formations don't jerk with a pass.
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
      const float haste = target.velocity == Vector2() ? target.haste : 2.2f;
      Vector2 wanted = target.velocity + (target.place - places[i]) * haste;
      if (target.velocity == Vector2()) {
        // Nobody runs into another one, but those who were sent somewhere.
        for (std::size_t other = 0; other < count; ++other) {
          const Vector2 apart = places[i] - places[other];
          const float distance = apart.Length();
          // The push grows from nothing at 1.3 metres to 1.95 metres per second at 0.65. The lower
          // bound avoids dividing by zero.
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
    // After the loop, places holds the last frame, so this is the jump that would show when the
    // minute starts again.
    const Vector3 gap = track.front().place - (Vector3{places[i].x, 0, places[i].y});
    for (int frame = 0; frame < seam; ++frame) {
      const float share = static_cast<float>(frame + 1) / static_cast<float>(seam);
      track[static_cast<std::size_t>(s_frames - seam + frame)].place += gap * (share * share * (3 - 2 * share));
    }
  }
}

// BallAt takes a held ball's place from the tracks, so Walk must have filled them. The first round
// only settles facing and rate; the second writes the facing, so the minute begins with the turn
// that its end leads to.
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
      // At 1 metre per second the ball weighs 1.4 against 1 for his way; from 2.4 on only his way
      // counts.
      Vector3 wanted = seen * std::max(2.4f - speed, 0.0f) + moment.velocity;
      const auto look = std::ranges::find_if(_looks, [&](const Look& p_look) {
        return p_look.player == static_cast<int>(i) && time >= p_look.span.from && time < p_look.span.until;
      });
      if (look != _looks.end()) {  // nobody runs backwards at full speed
        const Vector3 toward = Vector3{look->place.x, 0, look->place.y} - moment.place;
        wanted = toward.Normalised() * (std::max(4.5f - speed, 0.0f) * 3) + moment.velocity;
      }
      if (wanted.Length() > 0.2f) {
        const float aim = std::atan2(wanted.z, wanted.x) * RadiansToDegrees;
        const float turn = std::clamp(DeltaAngle(facing, aim) * 6, -fastest, fastest);
        rate += std::clamp(turn - rate, -2600 * step, 2600 * step);
      } else {
        rate *= 0.9f;
      }
      // This isn't folded into a circle; At finds the shorter way between two facings with
      // DeltaAngle.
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

bool TeamPlay::IsIn(const std::vector<Span>& p_spans, double p_time) {
  const double time = Within(p_time);
  // The start belongs to a span, its end doesn't. As time is within the minute, a span from 58 to
  // 62 counts only up to 60.
  return std::ranges::any_of(p_spans, [&](const Span& p_span) { return time >= p_span.from && time < p_span.until; });
}

bool TeamPlay::IsOnField(int p_player, double p_time) const {
  const double time = Within(p_time);
  return std::ranges::none_of(_absences, [&](const Absence& p_absence) {
    return p_absence.player == p_player && time >= p_absence.span.from && time < p_absence.span.until;
  });
}

double TeamPlay::PlayedUntil(double p_time) const {
  const double time = Within(p_time);
  double played = time, counted = 0;
  for (const Span& stop : _clockStops) {  // they may overlap
    // With stops from 10 to 20 and from 15 to 25, at 30 the first takes off 10 and the second only
    // the 5 not yet counted, which leaves 15. It needs the order by start from Finish.
    played -= std::max(std::min(time, stop.until) - std::max(stop.from, counted), 0.0);
    counted = std::max(counted, stop.until);
  }
  return played;
}

const TeamPlay::Action* TeamPlay::ActionAt(int p_player, double p_time) const {
  const double time = Within(p_time);
  // When actions of one player overlap, the first in the list counts, and the other is not seen.
  const auto found = std::ranges::find_if(actions, [&](const Action& p_action) {
    return p_action.player == p_player && time >= p_action.from && time < p_action.until;
  });
  return found == actions.end() ? nullptr : &*found;
}

float TeamPlay::Doing(int p_player, Act p_act, double p_time) const {
  const Action* action = ActionAt(p_player, p_time);
  if (!action || action->act != p_act) return 0;
  const double time = Within(p_time), length = action->until - action->from;
  const bool isFall = p_act == Act::Fall || p_act == Act::Dive;  // getting up takes longer
  // A kick of one second comes and goes within 0.2 seconds each; a fall takes 0.45 going down and
  // 1.1 getting up.
  const double begin = isFall ? 0.45 : std::min(0.35, length * 0.2), end = isFall ? 1.1 : begin;
  return SmoothStep(0, 1, static_cast<float>((time - action->from) / begin)) *
         SmoothStep(0, 1, static_cast<float>((action->until - time) / end));
}

}  // namespace orlax::sample
