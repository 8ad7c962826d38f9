/*
 * Plans the footwork of one player: where and when each foot lifts and lands along the path of the
 * body. Steps that strokes and sharp turns demand are collected first and sorted by lift; a walk
 * through time then takes these when due and fills the gaps between them with steps for feet that
 * have strayed from their place. Both kinds go through Step, whose record of each foot's spot and
 * landing time decides what may step next. Two last steps bring the feet to the closing pose.
 */
#include "sample_match/StepPlanner.h"

#include <algorithm>

namespace orlax::sample {

namespace {

constexpr double ServeLift = 0.11;      // the feet leave the ground so long before a serve's stroke
constexpr double ServeLand = 0.22;      // the front foot is back on it so long after
constexpr float LongestStride = 0.58f;  // from below the hip
constexpr float MostTurnedFoot = 45;    // degrees from where it would point by itself

}  // namespace

// The plan needs at least one stroke, since front() of an empty list is undefined.
StepPlanner::StepPlanner(const BodyPlan& p_body)
    : _body(p_body), _rally{p_body.plan.strokes.front().time - 0.3, p_body.plan.rallyEnd + 0.6}, _feet(Wanted(0)) {}

Footwork StepPlanner::Plan() {
  ForceStepsOfStrokes();
  ForceStepsOfTurns();
  // StepAsForced and StepAsNeeded go through the list by one index, so it must be in order of
  // lift.
  std::ranges::stable_sort(_forced, {}, &Forced::lift);
  // Copied before the walk, because Step overwrites _feet.
  for (int i : {0, 1}) {
    _footwork.start[i].ball = _feet[i].place;
    _footwork.start[i].yaw = _feet[i].yaw;
  }
  // Stops 0.75 s early to leave time for StepHome. In each frame the forced steps go first, so
  // that StepAsNeeded sees only those still ahead.
  for (double time = 0.3; time < _body.plan.length - 0.75; time += FrameSeconds) {
    StepAsForced(time);
    StepAsNeeded(time);
  }
  StepHome();
  // Moves the result out, so a planner can plan only once.
  return std::move(_footwork);
}

// --- What is known before

void StepPlanner::ForceStepsOfStrokes() {
  for (const PlannedStroke& stroke : _body.plan.strokes) {
    if (stroke.player != _body.player) {
      _forced.push_back({0, stroke.time - SplitLift, stroke.time + SplitLand, 0.06f});
      _forced.push_back({1, stroke.time - SplitLift, stroke.time + SplitLand, 0.06f});
    } else if (stroke.kind == StrokeKind::Serve) {
      // A serve at 10 s holds the feet from 8.1 to 9.88; both lift at 9.89, foot 1 lands at 10.22
      // and foot 0 at 10.48.
      _holds.push_back({stroke.time - 1.9, stroke.time - ServeLift - 0.01});
      _forced.push_back({1, stroke.time - ServeLift, stroke.time + ServeLand, 0.10f});
      _forced.push_back({0, stroke.time - ServeLift, stroke.time + ServeLand + 0.26, 0.26f});
    } else if (_body.way.Velocity(stroke.time).Length() < 0.8f) {
      // Only a stroke hit nearly at rest holds the feet; one hit on the run lets them go on
      // stepping.
      _holds.push_back({stroke.time - 0.10, stroke.time + 0.10});
    }
  }
}

void StepPlanner::ForceStepsOfTurns() {
  for (const PlannedStroke& stroke : _body.plan.strokes) {
    if (stroke.player == _body.player && stroke.kind != StrokeKind::Serve) PlantBefore(stroke.time);
  }
  for (double time = _rally.from; time < _rally.until; time += FrameSeconds) {
    const Vector3 push = _body.way.Acceleration(time);
    const bool brakes = Dot(_body.way.Velocity(time), push) <= 0;
    // The push works against the movement in this frame and along with it in the next, so the body
    // reverses here.
    if (brakes && Dot(_body.way.Velocity(time + FrameSeconds), push) > 0) PlantBefore(time);
  }
}

void StepPlanner::PlantBefore(double p_time) {
  const Vector3 push = _body.way.Acceleration(p_time);
  if (push.Length() < 2.5f) return;
  const double land = OnFrame(p_time - 0.08), lift = land - 0.24;
  // A plant gives way to any forced step it would overlap, of either foot. Steps of strokes are
  // therefore forced first.
  const bool isFree = std::ranges::none_of(
      _forced, [&](const Forced& p_other) { return lift < p_other.land + 0.02 && land > p_other.lift - 0.02; });
  // The foot on the side away from the push takes it: foot 0 stands on the positive side.
  if (isFree) _forced.push_back({Dot(push, _body.AxesAt(p_time).side) < 0 ? 0 : 1, lift, land, 0.08f});
}

// --- Where the feet belong

StepPlanner::Spots StepPlanner::Wanted(double p_time) const {
  const Pose pose = _body.poses.At(p_time);
  const float size = _body.athlete.Size();
  const auto [run, share] = _body.RunTurn(p_time);
  const BodyAxes body = _body.AxesAt(p_time);
  const BodyAxes axes = body.Turned(run * share);
  const Vector3 root = _body.way.At(p_time);
  const float width = LerpUnclamped(pose.stanceWidth, 0.14f, share) * 0.5f * size;
  const float ahead = pose.stanceAhead * (1 - share) * 0.5f * size;
  const BodyAxes toes = body.Turned(LerpUnclamped(pose.hipTurn * 0.75f, run, share));
  // The toes' outward turn fades as the run takes over: a stance width of 0.5 gives 11 degrees at
  // rest and 5.5 at half share.
  const float outward = (_body.athlete.isLeftHanded ? 1.0f : -1.0f) * (4 + pose.stanceWidth * 14) * (1 - share);
  // The balls of the feet stand a little before the hips.
  const Vector3 middle = root + axes.ahead * ((0.05f + pose.feetAhead) * size);
  Spots wanted{Spot{middle + axes.side * width + axes.ahead * ahead, YawOf(toes.ahead) + outward},
               Spot{middle - axes.side * width - axes.ahead * ahead, YawOf(toes.ahead) - outward}};
  // Who brakes or turns plants the outer foot where the body would fall to, and the other one stays nearer.
  constexpr float fall = 0.11f;  // metres for each metre a second squared, of a body whose weight is a metre up
  Vector3 brace = _body.way.Acceleration(p_time) * -fall;
  // Capped at 0.55 m for size 1, which 5 metres a second squared reaches. The 0.01 avoids a
  // division by zero.
  brace *= std::min(0.55f / std::max(brace.Length(), 0.01f), 1.0f) * size;
  // Goes smoothly from 0 to 1, so that the spots don't jump when the push changes sides; at 0.5
  // both feet get 0.675 of the brace.
  const float outer = 0.5f + 0.5f * std::tanh(Dot(brace, body.side) / 0.08f);
  wanted[0].place += brace * LerpUnclamped(0.35f, 1.0f, outer);
  wanted[1].place += brace * LerpUnclamped(1.0f, 0.35f, outer);
  return wanted;
}

StepPlanner::Spots StepPlanner::WantedAfter(double p_land, double p_standsFor) const {
  // A step that lands shortly before a hold, or just within it, already takes the stance of the
  // hold's end, as the feet can't correct it meanwhile. For strokes other than serves that is the
  // moment of the stroke.
  const auto strikes = std::ranges::find_if(
      _holds, [&](const Times& p_hold) { return p_land > p_hold.from - 0.42 && p_land < p_hold.from + 0.05; });
  return strikes != _holds.end() ? Wanted(strikes->until - 0.10)
                                 : Wanted(std::min(p_land + p_standsFor, _body.plan.length));
}

/// Seen from above.
Vector3 StepPlanner::HipAt(int p_foot, double p_time) const {
  return _body.way.At(p_time) +
         _body.AxesAt(p_time).side * ((p_foot == 0 ? Body::Hip : -Body::Hip) * _body.athlete.Size());
}

StepPlanner::Spot StepPlanner::SpotFor(int p_foot, double p_land, double p_standsFor) const {
  const Spot wanted = WantedAfter(p_land, p_standsFor)[p_foot];
  // Legs are only so long.
  const Vector3 hip = HipAt(p_foot, p_land), stride = wanted.place - hip;
  const float longest = LongestStride * _body.athlete.Size();
  // A spot 0.87 m from the hip, at size 1, is drawn in to 0.58 m on the same line.
  const float share = std::min(longest / std::max(stride.Length(), 0.01f), 1.0f);
  return {hip + stride * share, wanted.yaw};
}

// --- The steps

StepPlanner::Pace StepPlanner::PaceAt(double p_time) const {
  const bool isRally = p_time > _rally.from && p_time < _rally.until;
  const float speed = _body.way.Velocity(p_time + 0.1).Length();
  // At 4 metres a second in the rally a foot swings for 0.222 s and stands for about 0.166 s.
  return {isRally, speed, isRally ? 0.27 - 0.012 * speed : 0.42 - 0.02 * speed,
          std::clamp(0.72 / (speed + 0.35), 0.12, 0.62)};
}

void StepPlanner::Step(int p_foot, double p_lift, double p_land, double p_standsFor, float p_height, float p_heel) {
  Spot spot = SpotFor(p_foot, p_land, p_standsFor);
  // No foot lands much further round than the hips are.
  const float ahead = Wanted(p_land)[p_foot].yaw;
  spot.yaw = ahead + std::clamp(DeltaAngle(ahead, spot.yaw), -MostTurnedFoot, MostTurnedFoot);
  _feet[p_foot] = spot;
  // Lies in the future while the foot is in the air, which the other methods test.
  _landed[p_foot] = p_land;
  _footwork.steps[p_foot].push_back({p_lift, p_land, spot.place, spot.yaw, p_height, p_heel});
  _lastFoot = p_foot;
}

void StepPlanner::StepAsForced(double p_time) {
  while (_nextForced < _forced.size() && p_time >= _forced[_nextForced].lift - 0.001) {
    const Forced& jump = _forced[_nextForced++];
    // The index has moved on already, so a step skipped here is dropped for good.
    if (_landed[jump.foot] > jump.lift - 0.02) continue;  // in the air already
    Step(jump.foot, jump.lift, jump.land, 0.05, jump.height, jump.height > 0.08f ? 46.0f : 18.0f);
  }
}

void StepPlanner::StepAsNeeded(double p_time) {
  const Pace pace = PaceAt(p_time);
  const bool isForcedSoon = _nextForced < _forced.size();
  const double room = isForcedSoon ? _forced[_nextForced].lift : _body.plan.length;
  // Four fifths of a swing must fit before the next forced lift, of whichever foot; the landing is
  // then moved forward to suit.
  const bool hasRoom = p_time + pace.swing * 0.8 <= room - 0.02;

  const std::array<float, 2> lag{Distance(_feet[0].place, HipAt(0, p_time + 0.04)),
                                 Distance(_feet[1].place, HipAt(1, p_time + 0.04))};
  const int late = lag[0] > lag[1] ? 0 : 1;
  const bool isLate =
      pace.isRally && lag[late] > 1.02f * LongestStride * _body.athlete.Size() && _landed[late] < p_time;
  if (!hasRoom) {
    // The jump comes early for a foot that can't wait.
    if (isLate && isForcedSoon) Step(late, p_time, _forced[_nextForced].land, 0.05, 0.08f, 40);
    return;
  }
  bool isHeld = false;
  for (const auto& [from, until] : _holds) {
    // A swing may reach into a hold with its last quarter only: one of 0.24 s may start 0.20 s
    // before the hold, but not 0.17 s.
    if (p_time + pace.swing > from && p_time < until) isHeld = p_time + pace.swing * 0.75 > from;
  }
  if (isHeld && !isLate) return;

  const double land = std::min(p_time + pace.swing, room - 0.03), standsFor = pace.stands * 0.42;
  std::array<float, 2> miss;
  for (int i : {0, 1}) {
    const Spot spot = SpotFor(i, land, standsFor);
    // Weighs turning against distance: 25 degrees count as much as 10 cm.
    miss[i] = Distance(spot.place, _feet[i].place) + std::abs(DeltaAngle(_feet[i].yaw, spot.yaw)) * 0.004f;
  }
  const std::optional<int> next = NextFoot(pace.speed, miss);
  if (!next) return;
  const int foot = *next;
  // A foot left far behind comes along at once.
  if (isLate && _landed[1 - late] < p_time + 0.2) {
    Step(late, p_time, land, standsFor, 0.12f, 46);
    return;
  }
  const bool hasStood = _landed[foot] <= p_time - std::min(pace.stands * 0.75, pace.isRally ? 0.12 : 0.3);
  // When running, a foot may lift before the other lands, by 0.07 s at 2 metres a second; outside
  // the rally one foot stays down.
  const double flight = pace.isRally ? std::clamp(pace.speed * 0.035, 0.0, 0.14) : 0.0;
  if (!hasStood || _landed[1 - foot] > p_time + flight) return;
  const float height = 0.035f + std::min(miss[foot], 1.0f) * 0.05f + pace.speed * 0.018f;
  Step(foot, p_time, land, standsFor, height, std::clamp(10.0f + miss[foot] * 16 + pace.speed * 8, 8.0f, 62.0f));
}

std::optional<int> StepPlanner::NextFoot(float p_speed, const std::array<float, 2>& p_miss) const {
  const float least = p_speed < 0.3f ? 0.08f : 0.16f;
  int foot = p_miss[0] > p_miss[1] ? 0 : 1;
  // At speed the feet alternate, even if the foot that stepped last is further off.
  if (p_speed > 0.8f) foot = 1 - _lastFoot;  // left, right, left
  if (p_miss[foot] >= least) return foot;
  foot = 1 - foot;
  // The second choice must be off by more: 0.256 m where the first needs 0.16.
  return p_miss[foot] < least * 1.6f ? std::nullopt : std::optional(foot);
}

void StepPlanner::StepHome() {
  const double end = _body.plan.length;
  const Spots rest = Wanted(end);
  double time = end - 0.74;
  for (int foot : {1 - _lastFoot, _lastFoot}) {
    const bool isThere = Distance(_feet[foot].place, rest[foot].place) < 1e-4f &&
                         std::abs(DeltaAngle(_feet[foot].yaw, rest[foot].yaw)) < 0.01f;
    if (isThere) continue;
    // Waits until both feet are down, so the last steps never overlap.
    const double lift = std::max({time, _landed[0], _landed[1]});
    // The 10 s of standing are cut to the plan's end by WantedAfter, so the foot aims at the
    // closing pose.
    Step(foot, lift, lift + 0.3, 10, 0.03f, 10);
    time = lift + 0.3;
  }
}

}  // namespace orlax::sample
