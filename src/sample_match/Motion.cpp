#include "sample_match/Motion.h"

#include <algorithm>
#include <limits>

#include "sample_match/Joints.h"

namespace orlax::sample {

namespace {

float Ease(float p_share) {
  const float t = Clamp01(p_share);
  return t * t * t * (t * (t * 6 - 15) + 10);
}

/// Up and down again, without an edge at either end.
float Bump(double p_time, double p_from, double p_until) {
  if (p_time <= p_from || p_time >= p_until) return 0;
  const float s = std::sin(static_cast<float>((p_time - p_from) / (p_until - p_from)) * Pi);
  return s * s;
}

float YawOf(Vector3 p_ahead) {
  return std::atan2(p_ahead.z, p_ahead.x) * RadiansToDegrees;
}

constexpr double ServeLift = 0.11;      // the feet leave the ground so long before a serve's stroke
constexpr double ServeLand = 0.22;      // the front foot is back on it so long after
constexpr float LongestStride = 0.58f;  // from below the hip
constexpr float MostTurnedFoot = 45;    // degrees from where it would point by itself
constexpr double SplitLift = 0.14, SplitLand = 0.06;

}  // namespace

std::array<Foot, 2> Footwork::At(double p_time) const {
  std::array<Foot, 2> feet;
  for (int i : {0, 1}) {
    const auto& way = steps[i];
    const auto next = std::upper_bound(way.begin(), way.end(), p_time,
                                       [](double p_at, const Step& p_step) { return p_at < p_step.lift; });
    Foot& foot = feet[i];
    const bool hasStepped = next != way.begin();
    const Step* last = hasStepped ? &*(next - 1) : nullptr;
    foot.ball = last ? last->to : start[i].ball;
    foot.yaw = last ? last->yaw : start[i].yaw;
    if (last && p_time < last->land) {
      const Vector3 from = next - 1 == way.begin() ? start[i].ball : (next - 2)->to;
      const float yaw = next - 1 == way.begin() ? start[i].yaw : (next - 2)->yaw;
      const auto t = static_cast<float>((p_time - last->lift) / (last->land - last->lift));
      const float share = Ease(t);
      foot.ball = LerpUnclamped(from, last->to, share);
      foot.ball.y = last->height * std::pow(std::sin(t * Pi), 2.0f);
      foot.yaw = yaw + DeltaAngle(yaw, last->yaw) * share;
      foot.heel = last->heel * (1 - Ease(t / 0.8f)) - 10 * std::pow(std::sin(Clamp01((t - 0.45f) / 0.55f) * Pi), 2.0f) *
                                                          std::min(last->height / 0.06f, 1.0f);
      foot.weight = 1 - Ease(t / 0.25f) * Ease((1 - t) / 0.25f);
    } else if (next != way.end()) {
      // The heel comes up before the foot does.
      const double landed = last ? last->land : 0.0;
      const double roll = std::min(0.30, (next->lift - landed) * 0.6);
      foot.heel = next->heel * Ease(static_cast<float>((p_time - next->lift + roll) / roll));
    }
  }
  return feet;
}

float Footwork::RiseAt(double p_time) const {
  float rise = 0;
  for (int i : {0, 1}) {
    const auto& way = steps[i];
    auto next = std::upper_bound(way.begin(), way.end(), p_time,
                                 [](double p_at, const Step& p_step) { return p_at < p_step.lift; });
    // Runners sink into each step; the faster the steps, the deeper.
    if (next != way.begin() && next != way.end()) {
      const Step& last = *(next - 1);
      const double stands = next->lift - last.land;
      if (p_time > last.land && stands < 0.5)
        rise -= Bump(p_time, last.land, next->lift) * std::min(last.height * 0.25f, 0.04f);
    }
  }
  return rise;
}

PlayerMotion::PlayerMotion(const MatchPlan& p_match, std::size_t p_plan, int p_player, bool p_isPartner)
    : _athlete((p_isPartner ? p_match.partners : p_match.athletes)[p_player]),
      _plan((p_isPartner ? p_match.partnerPlans : p_match.plans)[p_plan]),
      _way(_plan, p_player),
      _player(p_player),
      _restless(static_cast<double>(p_match.origins[p_plan] - p_match.start) * 0.001 + p_player * 1.7) {
  PlanTurns();
  PlanPoses();
  PlanSteps();
  MeetBalls();
}

void PlayerMotion::PlanTurns() {
  const float net = _plan.halves[_player] < 0 ? 0.0f : 180.0f;
  _turns.Add(0, {net});
  const double walksFrom = _plan.walksFrom[_player];
  _turns.Add(walksFrom - 0.2, {net});

  // Walkers face where they go, and turn a little before they get there.
  float facing = net;
  const auto turnTo = [&](double p_time, float p_degrees) {
    facing += DeltaAngle(facing, p_degrees);
    _turns.Add(p_time, {facing});
  };
  const double end = _plan.length;
  const bool sits = _plan.sitsUntil[_player] > 0;
  for (double time = walksFrom + 0.35; time < end - 1.2; time += 0.3) {
    if (sits && time > _plan.sitsFrom[_player] - 0.9 && time < _plan.sitsUntil[_player] + 0.4) {
      turnTo(_plan.sitsFrom[_player] - 0.15, -90);
      time = _plan.sitsUntil[_player] + 0.4;
      turnTo(time, -90);
      continue;
    }
    const Vector3 velocity = _way.Velocity(time + 0.15);
    if (velocity.Length() > 0.5f) turnTo(time, YawOf(velocity));
  }
  const Vector3 place = _way.At(end);
  const float last = facing;
  turnTo(end - 0.9, place.x < 0 ? 0.0f : 180.0f);
  // A long way round takes a moment more.
  if (std::abs(facing - last) > 60) {
    const float rest = facing;
    facing = last;
    _turns.Add(end - 0.9, {rest});
  }
  _turns.Finish();
}

void PlayerMotion::PlanPoses() {
  PoseTrack& track = _poses;
  AddPose(track, 0, Poses::Stand());

  double struck = 0;  // the end of the last swing
  bool isAtNet = std::abs(_way.At(0).x) < 7;
  for (std::size_t i = 0; i < _plan.strokes.size(); ++i) {
    const PlannedStroke& stroke = _plan.strokes[i];
    if (stroke.player == _player) {
      const Contact contact = MakeContact(stroke.kind, _athlete, stroke.ball.y);
      if (stroke.kind == StrokeKind::Serve) {
        // From the last serve's end back to the line, then the ball's bounces.
        const double from = i == 0 ? 0.5 : stroke.time - 4.6;
        if (i > 0) {
          AddPose(track, struck + 0.35, Poses::Recover());
          AddPose(track, struck + 0.9, Poses::Stand());
          AddPose(track, from, Poses::Stand());
        }
        AddPose(track, from + 0.7, Poses::BounceBall());
        AddPose(track, stroke.time - 2.75, Poses::BounceBall());
      }
      const double earliest = i == 0 ? 0 : _plan.strokes[i - 1].time + 0.08;
      AddStroke(track, stroke.kind, _athlete, stroke.time, contact.pose, std::max(earliest, struck + 0.14));
      struck = track.LastTime();
      isAtNet = IsVolley(stroke.kind) || std::abs(stroke.root.x) < 7;
    } else {
      // Low and awake when the other one strikes.
      const bool receives = stroke.kind == StrokeKind::Serve && !isAtNet;
      const double from = receives ? std::max(stroke.time - 2.6, struck + 0.5) : struck + 0.3;
      Pose ready = receives ? Poses::Receive() : isAtNet ? Poses::NetReady() : Poses::Ready();
      if (from < stroke.time - 0.25) {
        if (receives && i > 0) AddPose(track, std::max(from - 1.2, struck + 0.3), Poses::Stand());
        AddPose(track, from, ready);
        ready.crouch -= 0.03f;
        AddPose(track, stroke.time - 0.16, ready);
      }
      ready.crouch += 0.08f;
      AddPose(track, std::max(stroke.time + 0.07, struck + 0.05), ready);
      struck = std::max(struck, track.LastTime());
    }
  }

  // --- After the rally.
  const double walksFrom = _plan.walksFrom[_player];
  const bool won = _plan.winner == _player;
  const bool isLong = _plan.strokes.size() > 6;
  if (_plan.strokes.back().player == _player) {
    // Back in front of the body the way it went, and not through it.
    AddPose(track, struck + 0.35, Poses::Recover());
    struck = track.LastTime();
  }
  const double felt = std::max(_plan.rallyEnd + 0.25, struck + 0.25);
  if (felt < walksFrom - 0.5) {
    if (won && (isLong || _plan.after != Break::None)) {
      AddPose(track, felt + 0.1, Poses::FistPump());
      Pose pump = Poses::FistPump();
      pump.offHand.y -= 0.14f;
      pump.crouch += 0.03f;
      AddPose(track, felt + 0.3, pump);
      AddPose(track, felt + 0.5, Poses::FistPump());
    } else {
      AddPose(track, felt + 0.4, won ? Poses::Stand() : Poses::Disappointed());
    }
  }
  AddPose(track, std::max(walksFrom + 0.3, track.LastTime() + 0.4), Poses::Walk());
  const double end = _plan.length;
  if (_plan.sitsUntil[_player] > 0) {
    const double from = _plan.sitsFrom[_player], until = _plan.sitsUntil[_player];
    AddPose(track, from - 0.3, Poses::Stand());
    AddPose(track, from + 0.8, Poses::Sit());
    // A drink now and then.
    for (double time = from + 5; time < until - 9; time += 14) {
      Pose drink = Poses::Sit();
      AddPose(track, time, drink);
      drink.offHand = {-0.06f, 0.06f, 0.26f};
      drink.lean = 2;
      AddPose(track, time + 1.0, drink);
      AddPose(track, time + 3.2, drink);
      AddPose(track, time + 4.2, Poses::Sit());
    }
    AddPose(track, until - 0.6, Poses::Sit());
    AddPose(track, until + 0.5, Poses::Stand());
    AddPose(track, until + 1.0, Poses::Walk());
  }
  AddPose(track, end - 1.6, Poses::Walk());
  AddPose(track, end - 0.8, Poses::Stand());
  AddPose(track, end, Poses::Stand());
  // Both ends of a plan show the racket from the same side, else it would jump there.
  if (Dot(track.Last().face, Poses::Stand().face) < 0) {
    Pose turned = Poses::Stand();
    turned.face = Cross(turned.racket, turned.face);
    track.Add(end - 0.4, turned);
    track.Add(end, Poses::Stand());
  }
  track.Finish();
}

std::pair<float, float> PlayerMotion::RunTurn(double p_time) const {
  const Vector3 velocity = _way.Velocity(p_time);
  const BodyAxes body = BodyAxes::Facing(_turns.At(p_time).degrees, _athlete.isLeftHanded);
  const float aside = Dot(velocity, body.side), ahead = Dot(velocity, body.ahead);
  const float turn = std::atan2(aside, std::abs(ahead) + 0.4f) * RadiansToDegrees;
  return {ahead < 0 ? turn * (1 - Clamp01(-ahead / 3) * 0.4f) : turn,
          SmoothStep(0, 0.85f, (velocity.Length() - 1.7f) / 2.3f)};
}

PlayerMotion::Wanted PlayerMotion::WantedFeet(double p_time) const {
  const Pose pose = _poses.At(p_time);
  const float size = _athlete.Size();
  const auto [run, share] = RunTurn(p_time);
  const BodyAxes body = BodyAxes::Facing(_turns.At(p_time).degrees, _athlete.isLeftHanded);
  const BodyAxes axes = body.Turned(run * share);
  const Vector3 root = _way.At(p_time);
  const float width = LerpUnclamped(pose.stanceWidth, 0.14f, share) * 0.5f * size;
  const float ahead = pose.stanceAhead * (1 - share) * 0.5f * size;
  const BodyAxes toes = body.Turned(LerpUnclamped(pose.hipTurn * 0.75f, run, share));
  const float outward = (_athlete.isLeftHanded ? 1.0f : -1.0f) * (4 + pose.stanceWidth * 14) * (1 - share);
  Wanted wanted;
  // The balls of the feet stand a little before the hips.
  const Vector3 middle = root + axes.ahead * ((0.05f + pose.feetAhead) * size);
  wanted.place = {middle + axes.side * width + axes.ahead * ahead, middle - axes.side * width - axes.ahead * ahead};
  // Who brakes or turns plants the outer foot where the body would fall to, and the other one stays nearer.
  constexpr float fall = 0.11f;  // metres for each metre a second squared, of a body whose weight is a metre up
  Vector3 brace = _way.Acceleration(p_time) * -fall;
  brace *= std::min(0.55f / std::max(brace.Length(), 0.01f), 1.0f) * size;
  const float outer = 0.5f + 0.5f * std::tanh(Dot(brace, body.side) / 0.08f);
  wanted.place[0] += brace * LerpUnclamped(0.35f, 1.0f, outer);
  wanted.place[1] += brace * LerpUnclamped(1.0f, 0.35f, outer);
  wanted.yaw = {YawOf(toes.ahead) + outward, YawOf(toes.ahead) - outward};
  return wanted;
}

void PlayerMotion::PlanSteps() {
  struct Forced {
    int foot;
    double lift, land;
    float height;
  };
  std::vector<Forced> forced;
  std::vector<std::pair<double, double>> holds;  // both feet stay, whatever the body does
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.player == _player) {
      if (stroke.kind == StrokeKind::Serve) {
        holds.emplace_back(stroke.time - 1.9, stroke.time - ServeLift - 0.01);
        forced.push_back({1, stroke.time - ServeLift, stroke.time + ServeLand, 0.10f});
        forced.push_back({0, stroke.time - ServeLift, stroke.time + ServeLand + 0.26, 0.26f});
      } else {
        const float speed = _way.Velocity(stroke.time).Length();
        if (speed < 0.8f) holds.emplace_back(stroke.time - 0.10, stroke.time + 0.10);
      }
    } else {
      forced.push_back({0, stroke.time - SplitLift, stroke.time + SplitLand, 0.06f});
      forced.push_back({1, stroke.time - SplitLift, stroke.time + SplitLand, 0.06f});
    }
  }

  // Who strikes on the brake or turns back plants the outer foot first.
  const double end = _plan.length;
  const double rallyFrom = _plan.strokes.front().time - 0.3, rallyUntil = _plan.rallyEnd + 0.6;
  const auto plantBefore = [&](double p_time) {
    const Vector3 push = _way.Acceleration(p_time);
    if (push.Length() < 2.5f) return;
    const BodyAxes body = BodyAxes::Facing(_turns.At(p_time).degrees, _athlete.isLeftHanded);
    const double land = OnFrame(p_time - 0.08), lift = land - 0.24;
    const bool isFree = std::none_of(forced.begin(), forced.end(), [&](const Forced& p_other) {
      return lift < p_other.land + 0.02 && land > p_other.lift - 0.02;
    });
    if (isFree) forced.push_back({Dot(push, body.side) < 0 ? 0 : 1, lift, land, 0.08f});
  };
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.player == _player && stroke.kind != StrokeKind::Serve) plantBefore(stroke.time);
  }
  for (double time = rallyFrom; time < rallyUntil; time += FrameSeconds) {
    const Vector3 push = _way.Acceleration(time);
    if (Dot(_way.Velocity(time), push) <= 0 && Dot(_way.Velocity(time + FrameSeconds), push) > 0) plantBefore(time);
  }
  std::stable_sort(forced.begin(), forced.end(), [](const Forced& a, const Forced& b) { return a.lift < b.lift; });

  std::array<Vector3, 2> place;
  std::array<float, 2> yaw;
  const Wanted first = WantedFeet(0);
  std::array<double, 2> landed{-1, -1};
  for (int i : {0, 1}) {
    place[i] = first.place[i];
    yaw[i] = first.yaw[i];
    _footwork.start[i].ball = place[i];
    _footwork.start[i].yaw = yaw[i];
  }
  int lastFoot = 0;
  std::size_t nextForced = 0;

  // A foot comes down where the body will be in the middle of its stand, the last steps to a ball where it strikes.
  const auto wantedAfter = [&](double p_land, double p_standsFor) {
    for (const auto& [from, until] : holds)
      if (p_land > from - 0.42 && p_land < from + 0.05) return WantedFeet(until - 0.10);
    return WantedFeet(std::min(p_land + p_standsFor, end));
  };
  // Seen from above.
  const auto hipAt = [&](int p_foot, double p_time) {
    const BodyAxes body = BodyAxes::Facing(_turns.At(p_time).degrees, _athlete.isLeftHanded);
    return _way.At(p_time) + body.side * ((p_foot == 0 ? Body::Hip : -Body::Hip) * _athlete.Size());
  };
  struct Spot {
    Vector3 place;
    float yaw;
  };
  const auto spotFor = [&](int p_foot, double p_land, double p_standsFor) {
    const Wanted wanted = wantedAfter(p_land, p_standsFor);
    // Legs are only so long.
    const Vector3 hip = hipAt(p_foot, p_land), stride = wanted.place[p_foot] - hip;
    const float longest = LongestStride * _athlete.Size();
    const float share = std::min(longest / std::max(stride.Length(), 0.01f), 1.0f);
    return Spot{hip + stride * share, wanted.yaw[p_foot]};
  };
  const auto step = [&](int p_foot, double p_lift, double p_land, double p_standsFor, float p_height, float p_heel) {
    const Spot spot = spotFor(p_foot, p_land, p_standsFor);
    place[p_foot] = spot.place;
    // No foot lands much further round than the hips are.
    const float ahead = WantedFeet(p_land).yaw[p_foot];
    yaw[p_foot] = ahead + std::clamp(DeltaAngle(ahead, spot.yaw), -MostTurnedFoot, MostTurnedFoot);
    landed[p_foot] = p_land;
    _footwork.steps[p_foot].push_back({p_lift, p_land, place[p_foot], yaw[p_foot], p_height, p_heel});
    lastFoot = p_foot;
  };

  for (double time = 0.3; time < end - 0.75; time += FrameSeconds) {
    while (nextForced < forced.size() && time >= forced[nextForced].lift - 0.001) {
      const Forced& jump = forced[nextForced++];
      if (landed[jump.foot] > jump.lift - 0.02) continue;  // in the air already
      step(jump.foot, jump.lift, jump.land, 0.05, jump.height, jump.height > 0.08f ? 46.0f : 18.0f);
    }
    // Feet are quick during a rally and calm between points.
    const bool isRally = time > rallyFrom && time < rallyUntil;
    const float speed = _way.Velocity(time + 0.1).Length();
    const double swing = isRally ? 0.27 - 0.012 * speed : 0.42 - 0.02 * speed;
    const double stands = std::clamp(0.72 / (speed + 0.35), 0.12, 0.62);
    double room = nextForced < forced.size() ? forced[nextForced].lift : end;
    bool isHeld = false;
    for (const auto& [from, until] : holds) {
      if (time + swing > from && time < until) isHeld = time + swing * 0.75 > from;
    }
    const std::array<float, 2> lag{Distance(place[0], hipAt(0, time + 0.04)),
                                   Distance(place[1], hipAt(1, time + 0.04))};
    const int late = lag[0] > lag[1] ? 0 : 1;
    const bool isLate = isRally && lag[late] > 1.02f * LongestStride * _athlete.Size() && landed[late] < time;
    if (time + swing * 0.8 > room - 0.02 && isLate && nextForced < forced.size()) {
      // The jump comes early for a foot that can't wait.
      step(late, time, forced[nextForced].land, 0.05, 0.08f, 40);
      continue;
    }
    if ((isHeld && !isLate) || time + swing * 0.8 > room - 0.02) continue;

    const double land = std::min(time + swing, room - 0.03);
    std::array<float, 2> miss;
    for (int i : {0, 1}) {
      const Spot spot = spotFor(i, land, stands * 0.42);
      miss[i] = Distance(spot.place, place[i]) + std::abs(DeltaAngle(yaw[i], spot.yaw)) * 0.004f;
    }
    const float least = speed < 0.3f ? 0.08f : 0.16f;
    const double flight = isRally ? std::clamp(speed * 0.035, 0.0, 0.14) : 0.0;
    int foot = miss[0] > miss[1] ? 0 : 1;
    if (speed > 0.8f) foot = 1 - lastFoot;  // left, right, left
    if (miss[foot] < least) {
      foot = 1 - foot;
      if (miss[foot] < least * 1.6f) continue;
    }
    // A foot left far behind comes along at once.
    if (isLate && landed[1 - late] < time + 0.2) {
      step(late, time, land, stands * 0.42, 0.12f, 46);
      continue;
    }
    if (landed[foot] > time - std::min(stands * 0.75, isRally ? 0.12 : 0.3) || landed[1 - foot] > time + flight)
      continue;
    const float height = 0.035f + std::min(miss[foot], 1.0f) * 0.05f + speed * 0.018f;
    step(foot, time, land, stands * 0.42, height, std::clamp(10.0f + miss[foot] * 16 + speed * 8, 8.0f, 62.0f));
  }
  // Home for the next plan, to the millimetre.
  const Wanted rest = WantedFeet(end);
  double time = end - 0.74;
  for (int foot : {1 - lastFoot, lastFoot}) {
    if (Distance(place[foot], rest.place[foot]) < 1e-4f && std::abs(DeltaAngle(yaw[foot], rest.yaw[foot])) < 0.01f)
      continue;
    const double lift = std::max({time, landed[0], landed[1]});
    step(foot, lift, lift + 0.3, 10, 0.03f, 10);
    time = lift + 0.3;
  }
}

Pose PlayerMotion::PoseAt(double p_time) const {
  Pose pose = _poses.At(p_time);
  const auto [run, share] = RunTurn(p_time);
  pose.hipTurn = LerpUnclamped(pose.hipTurn, run, share);
  // Runners lean into their start and against their stop.
  const BodyAxes body = BodyAxes::Facing(_turns.At(p_time).degrees, _athlete.isLeftHanded);
  const Vector3 push = body.ToBody(_way.Acceleration(p_time));
  pose.lean += std::tanh(push.z / 9) * 11;
  pose.tilt += std::tanh(push.x / 9) * 11;
  // Nobody stands like a statue.
  const auto clock = static_cast<float>(_restless + p_time);
  pose.tilt += std::sin(clock * 1.1f) * 0.7f;
  pose.lean += std::sin(clock * 1.7f + 1) * 0.6f;
  pose.hand.y += std::sin(clock * 1.7f) * 0.006f;
  pose.offHand.y += std::sin(clock * 1.7f + 0.4f) * 0.006f;
  return pose;
}

Stance PlayerMotion::StanceAt(double p_time) const {
  Stance stance;
  stance.root = _way.At(p_time);
  stance.facing = _turns.At(p_time).degrees;
  stance.feet = _footwork.At(p_time);
  stance.rise = _footwork.RiseAt(p_time) * _athlete.Size();
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.player != _player) {
      stance.rise += 0.05f * Bump(p_time, stroke.time - SplitLift - 0.06, stroke.time + SplitLand + 0.04);
      if (stroke.kind == StrokeKind::Serve) {
        // Who waits for a serve rocks from foot to foot.
        const auto clock = static_cast<float>(stroke.time - p_time);
        stance.root.z += 0.045f * std::sin(clock * 6.5f) * Bump(p_time, stroke.time - 2.8, stroke.time - 0.15);
      }
    } else if (stroke.kind == StrokeKind::Serve) {
      stance.rise += 2.2f * ServeJump * _athlete.Size() * Bump(p_time, stroke.time - 0.18, stroke.time + 0.30);
    }
  }
  return stance;
}

void PlayerMotion::MeetBalls() {
  const float size = _athlete.Size();
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.player != _player) continue;
    Pose* key = _poses.Find(stroke.time);
    if (!key) continue;
    const SampleFrame::Person person = At(stroke.time, stroke.ball);
    const BodyAxes body = BodyAxes::Facing(_turns.At(stroke.time).degrees, _athlete.isLeftHanded);
    const Vector3 hand = stroke.ball - body.ToWorld(key->racket) * Racket::Sweetspot;
    const Pose now = PoseAt(stroke.time);
    key->hand = body.ToBody(hand - *person.Find(Joints::Neck)) / size - (now.hand - _poses.At(stroke.time).hand);
  }
  _poses.Finish();
}

SampleFrame::Person PlayerMotion::At(double p_time, Vector3 p_lookAt) const {
  Stance stance = StanceAt(p_time);
  stance.lookAt = p_lookAt;
  // Legs that must reach far pull the hips down at once. The lowest height nearby, smoothed, makes a soft dip of that,
  // which no leg finds too high.
  constexpr int Reach = 2;
  std::array<float, 4 * Reach + 1> heights;
  for (int i = 0; i < static_cast<int>(heights.size()); ++i) {
    const double time = std::clamp(p_time + (i - 2 * Reach) * FrameSeconds, 0.0, _plan.length);
    heights[static_cast<std::size_t>(i)] = HipsHeight(_athlete, PoseAt(time), StanceAt(time));
  }
  float sum = 0;
  for (int i = 0; i <= 2 * Reach; ++i)
    sum += *std::min_element(heights.begin() + i, heights.begin() + i + 2 * Reach + 1);
  const Pose pose = PoseAt(p_time);
  // A foot that is left behind comes along rather than pull its owner to his knees.
  const float lowest = (Body::HipHeight - std::max(pose.crouch, 0.35f) - 0.03f) * _athlete.Size();
  stance.hipsHeight = std::max(sum / (2 * Reach + 1), lowest);
  return MakeFigure(_athlete, pose, stance);
}

Vector3 PlayerMotion::FreeHand(double p_time) const {
  const SampleFrame::Person person = At(p_time, {});
  const int thumb = _athlete.isLeftHanded ? 27 : 25;
  return (*person.Find(thumb) + *person.Find(thumb + 1)) * 0.5f;
}

}  // namespace orlax::sample
