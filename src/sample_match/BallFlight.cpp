/*
 * Flies a ball through air, bounces and the net, and finds the stroke that brings one down at a
 * chosen place. `Flight` steps the ball along and fills the path with nodes, contacts and spins;
 * then the contacts move to whole frames, and `At` interpolates between the finished nodes.
 * `SolveShot` needs no path: it flies trial balls with the same `Advance` and corrects their
 * direction until one lands close enough.
 */
#include "sample_match/BallFlight.h"

#include <algorithm>

#include "sample_match/Court.h"

namespace orlax::sample {

namespace {

constexpr float Gravity = 9.81f;
constexpr float Radius = Court::BallRadius;
constexpr float AirShare = 0.5f * 1.21f * Pi * Radius * Radius / 0.058f;  // air's force on a kilogram, for v = 1
constexpr float Drag = 0.55f;
constexpr float Restitution = 0.82f;  // of a ball that comes in flat; a dropped one keeps less
constexpr float Friction = 0.62f;
constexpr float Roundness = 0.55f;  // moment of inertia in shares of mass and squared radius
constexpr double Step = 0.01;
constexpr Vector3 Fence{18.3f, 0, 9.2f};

// Drag grows with the square of the speed; spin pushes at right angles to the flight, downward for
// topspin. Spin up to 1 radian a second is left out, which keeps the divisions by it away from
// zero.
Vector3 Acceleration(Vector3 v, Vector3 p_spin) {
  const float speed = v.Length();
  if (speed < 0.01f) return {0, -Gravity, 0};
  const float spin = p_spin.Length();
  Vector3 force = v * (-Drag * speed);
  if (spin > 1.0f) {
    const float lift = 1.0f / (2.0f + speed / (spin * Radius));
    force += Cross(p_spin, v) * (lift * speed / spin);
  }
  return force * AirShare - Vector3{0, Gravity, 0};
}

// The velocity takes the acceleration of half a step later, which follows changing drag better
// than that of the start. The spin stays as it is.
void Advance(BallState& p_ball, float p_seconds) {
  const Vector3 first = Acceleration(p_ball.velocity, p_ball.spin);
  const Vector3 middle = Acceleration(p_ball.velocity + first * (p_seconds * 0.5f), p_ball.spin);
  p_ball.position += p_ball.velocity * p_seconds + first * (0.5f * p_seconds * p_seconds);
  p_ball.velocity += middle * p_seconds;
}

/// The fence and its cloth take nearly all speed.
void StopAtFence(BallState& p_ball) {
  // Only a ball on its way out is turned back. It may still be beyond the fence a step later, and
  // would otherwise be turned outward again.
  if (std::abs(p_ball.position.x) > Fence.x && p_ball.position.x * p_ball.velocity.x > 0) {
    p_ball.velocity = {p_ball.velocity.x * -0.15f, p_ball.velocity.y * 0.5f, p_ball.velocity.z * 0.5f};
    p_ball.spin *= 0.2f;
  }
  if (std::abs(p_ball.position.z) > Fence.z && p_ball.position.z * p_ball.velocity.z > 0) {
    p_ball.velocity = {p_ball.velocity.x * 0.5f, p_ball.velocity.y * 0.5f, p_ball.velocity.z * -0.15f};
    p_ball.spin *= 0.2f;
  }
}

/// The court pushes up, and rubs against the ball's underside until it rolls.
void Bounce(BallState& p_ball) {
  // A ball with 10 m/s down keeps 0.82 - 0.04 = 0.78 of it; from 16 m/s on the share stays at
  // 0.72.
  const float down = -p_ball.velocity.y;
  // Fast balls lose more.
  const float restitution = Restitution - std::min(0.01f * std::max(down - 6.0f, 0.0f), 0.1f);
  const Vector3 underside{0, -Radius, 0};
  Vector3 slip = p_ball.velocity + Cross(p_ball.spin, underside);
  slip.y = 0;
  const float speed = slip.Length();
  if (speed > 1e-4f) {
    // Friction grows with the impact, but does no more than end the slip. As a push changes the
    // spin too, it takes 1 + 1 / 0.55 = 2.82 times itself from the slip: for 10 m/s of slip the
    // limit is 3.55 m/s.
    const float push = std::min(Friction * (1 + restitution) * down, speed / (1 + 1 / Roundness));
    const Vector3 change = slip * (-push / speed);
    p_ball.velocity += change;
    p_ball.spin += Cross(underside, change) / (Roundness * Radius * Radius);
  }
  p_ball.velocity.y = down * restitution;
}

}  // namespace

Vector3 MakeSpin(Vector3 p_velocity, float p_topspin, float p_sidespin) {
  const Vector3 level = Vector3{p_velocity.x, 0, p_velocity.z}.Normalised();
  return Cross(Vector3::Up(), level) * p_topspin + Vector3::Up() * p_sidespin;
}

/// Takes a ball along step by step, and notes its way.
class BallPath::Flight {
 public:
  Flight(BallPath& p_path, const BallState& p_start, double p_time) : _path(p_path), _ball(p_start), _time(p_time) {
    Leave();
  }

  void FollowUntil(double p_end) {
    while (_time < p_end) {
      const double step = std::min(Step, p_end - _time);
      if (step < 1e-9) break;
      if (!_rolls) {
        Fly(step);
      } else if (!Roll(step)) {
        // One more node without speed, so that the path lasts until the wanted end.
        _path._nodes.push_back({p_end, _ball.position, {}});
        break;
      }
    }
  }

 private:
  void Fly(double p_step) {
    const BallState before = _ball;
    Advance(_ball, static_cast<float>(p_step));
    if (MeetsNet(before, p_step) || MeetsGround(before, p_step)) {
      Leave();
      return;
    }
    _time += p_step;
    StopAtFence(_ball);
    Note();
  }

  /// Along the ground. False once it lies still.
  bool Roll(double p_step) {
    const float speed = _ball.velocity.Length();
    const float slower = std::max(speed - 1.1f * static_cast<float>(p_step), 0.0f);
    if (speed > 0) _ball.velocity *= slower / speed;
    const float before = _ball.position.x;
    _ball.position += _ball.velocity * static_cast<float>(p_step);
    StopAtFence(_ball);
    // A rolling ball can't get over the net: it keeps its side, and only its movement along the
    // net goes on.
    if (before * _ball.position.x < 0 || std::abs(_ball.position.x) < Radius) {  // the net
      _ball.position.x = before;
      _ball.velocity.x = 0;
    }
    _time += p_step;
    Note();
    return slower > 0;
  }

  bool MeetsNet(const BallState& p_before, double p_step) {
    // Sides are compared, not distances, as a ball at 50 m/s covers half a metre in a step and
    // could jump over the net.
    const bool isAcross = (p_before.position.x < 0) != (_ball.position.x < 0);
    if (!isAcross || std::abs(_ball.position.z) >= Court::SinglesStick + 0.9f) return false;
    const float share = p_before.position.x / (p_before.position.x - _ball.position.x);
    const float height = p_before.position.y + (_ball.position.y - p_before.position.y) * share;
    const float edge = Court::NetHeight(_ball.position.z);
    if (height >= edge + Radius) return false;

    const float side = p_before.position.x < 0 ? -1.0f : 1.0f;
    if (height > edge - 0.25f * Radius) {
      // Over the cord, which takes half the speed and most of the fall.
      Meet(p_before, share, p_step, Touch::NetCord);
      _ball.velocity = {_ball.velocity.x * 0.45f, _ball.velocity.y * 0.3f + 0.5f, _ball.velocity.z * 0.45f};
      // Just past the net, or the next step would count as another crossing.
      _ball.position.x = -side * 0.001f;
      _ball.spin *= 0.4f;
    } else {
      Meet(p_before, std::max(share - 0.05f, 0.0f), p_step, Touch::Net);
      // It stays on the side it came from and drops back slowly: 15 m/s become 0.9, and from 20
      // m/s on it is 1.2.
      _ball.position.x = side * std::max(std::abs(_ball.position.x), 0.02f);
      _ball.velocity = {side * std::min(std::abs(_ball.velocity.x) * 0.06f, 1.2f), _ball.velocity.y * 0.1f,
                        _ball.velocity.z * 0.12f};
      _ball.spin *= 0.1f;
    }
    return true;
  }

  bool MeetsGround(const BallState& p_before, double p_step) {
    // A rising ball is let go even when it is still lower than its radius, or one bounce would
    // count twice.
    if (_ball.position.y >= Radius || _ball.velocity.y >= 0) return false;
    const float fall = p_before.position.y - _ball.position.y;
    Meet(p_before, fall > 0 ? Clamp01((p_before.position.y - Radius) / fall) : 0.0f, p_step, Touch::Bounce);
    Bounce(_ball);
    // Such a bounce would rise only about 6 mm (0.35² / 19.62), with ever shorter ones to follow.
    // From here on `Roll` moves the ball for good.
    if (_ball.velocity.y < 0.35f) {
      _rolls = true;
      _ball.velocity.y = 0;
    }
    return true;
  }

  /// Goes back to where the ball meets something, after a share of the step. The path has two nodes at that time: this
  /// one, and that of `Leave`.
  void Meet(const BallState& p_before, float p_share, double p_step, Touch p_kind) {
    // The full step went too far, so a share of it is flown again from its start. This overwrites
    // the ball, so callers change its speed and spin only afterwards.
    _ball = p_before;
    Advance(_ball, static_cast<float>(p_step) * p_share);
    _time += p_step * p_share;
    if (p_kind == Touch::Bounce) _ball.position.y = Radius;
    Note();
    _path._contacts.push_back({_time, p_kind, _ball.position});
  }
  void Leave() {
    Note();
    _path._spins.emplace_back(_time, _ball.spin);
  }
  void Note() { _path._nodes.push_back({_time, _ball.position, _ball.velocity}); }

  BallPath& _path;
  BallState _ball;
  double _time;
  bool _rolls = false;
};

BallPath::BallPath(const BallState& p_start, double p_time, double p_seconds) {
  Flight(*this, p_start, p_time).FollowUntil(p_time + p_seconds);
  AlignContacts();
}

void BallPath::AlignContacts() {
  constexpr double Frame = 0.02;
  double from = Start(), shifted = from;  // where the stretch before the next contact begins, before and after
  std::size_t node = 0, spin = 0;
  // Stretches the times since the last contact evenly. With a start at 0 and a contact that goes
  // from 0.513 to 0.52, a node at 0.25 goes to 0.2534. Both indices only run forward, so calls
  // have to come in order of time.
  const auto move = [&](double p_until, double p_aligned) {
    const double length = p_until - from;
    const double scale = length > 1e-9 ? (p_aligned - shifted) / length : 1;
    // Of the two nodes at a contact, both move with the stretch that ends there.
    for (; node < _nodes.size() && _nodes[node].time <= p_until + 1e-9; ++node)
      _nodes[node].time = shifted + (_nodes[node].time - from) * scale;
    for (; spin < _spins.size() && _spins[spin].first <= p_until + 1e-9; ++spin)
      _spins[spin].first = shifted + (_spins[spin].first - from) * scale;
    from = p_until;
    shifted = p_aligned;
  };
  for (Contact& contact : _contacts) {
    const double aligned = std::max(std::round(contact.time / Frame) * Frame, shifted + Frame);
    // Between two contacts on frames, a gap of 0.06 is still aligned; one of 0.04 ends the
    // aligning for all later contacts too.
    if (aligned - shifted < 0.05) break;  // a ball that nearly lies
    const double time = contact.time;
    contact.time = aligned;
    move(time, aligned);
  }
  const double end = End();
  const std::size_t moved = static_cast<std::size_t>(
      std::count_if(_contacts.begin(), _contacts.end(), [&](const Contact& c) { return c.time <= shifted + 1e-9; }));
  // What follows keeps its distances and moves along with the last aligned contact, by 0.007 if
  // that went from 0.513 to 0.52.
  const double rest = shifted - from;
  for (std::size_t i = moved; i < _contacts.size(); ++i) _contacts[i].time += rest;
  move(end, end + rest);
}

BallState BallPath::At(double p_time) const {
  if (_nodes.empty()) return {};
  // Finds the first node later than the time. At a contact the second of its two nodes thus begins
  // the stretch, so the ball has its new velocity there, and the length to divide by is never
  // zero.
  const auto after = std::upper_bound(_nodes.begin(), _nodes.end(), p_time,
                                      [](double p_at, const Node& p_node) { return p_at < p_node.time; });
  BallState ball;
  for (const auto& [from, spin] : _spins)
    if (from <= p_time) ball.spin = spin;
  if (after == _nodes.begin() || after == _nodes.end()) {
    const Node& end = after == _nodes.end() ? _nodes.back() : _nodes.front();
    ball.position = end.position;
    ball.velocity = end.velocity;
    return ball;
  }
  const Node& a = *(after - 1);
  const Node& b = *after;
  const auto length = static_cast<float>(b.time - a.time);
  const auto t = static_cast<float>((p_time - a.time) / (b.time - a.time));
  const float t2 = t * t, t3 = t2 * t;
  // A cubic curve through both places with both velocities. Halfway, it gives the mean of the
  // places plus an eighth of `length` times a's velocity less b's.
  ball.position = a.position * (2 * t3 - 3 * t2 + 1) + a.velocity * ((t3 - 2 * t2 + t) * length) +
                  b.position * (3 * t2 - 2 * t3) + b.velocity * ((t3 - t2) * length);
  ball.velocity = LerpUnclamped(a.velocity, b.velocity, t);
  return ball;
}

// Numbers start at 0 and count down only at contacts of the wanted kind. The pointer leads into
// the path's own list and lasts no longer than that.
const BallPath::Contact* BallPath::Find(Touch p_kind, int p_number) const {
  for (const Contact& contact : _contacts)
    if (contact.kind == p_kind && p_number-- == 0) return &contact;
  return nullptr;
}

// Tries up to 14 speeds, each 6 % lower than the last, so 30 m/s go down to 13.4 at the least. Ten
// flights without a hit, or a hit with too little room, lead to the next speed. `p_from` has to be
// higher than the ball's radius, as the landing is interpolated within the last stride.
std::optional<BallState> SolveShot(Vector3 p_from, const Aim& p_aim) {
  const Vector3 way{p_aim.target.x - p_from.x, 0, p_aim.target.z - p_from.z};
  const float distance = way.Length();
  const Vector3 ahead = way.Normalised();
  const Vector3 across = Cross(Vector3::Up(), ahead);

  float speed = p_aim.speed;
  for (int attempt = 0; attempt < 14; ++attempt, speed *= 0.94f) {
    // The angle that reaches the distance without air, less the one at which the target lies
    // below. For 20 m at 30 m/s from 1 m up, that is 0.110 - 0.050 = 0.060 radians. The limits
    // keep the arcsine defined when the ball is too slow for the distance.
    float rise = std::asin(std::clamp(Gravity * distance / (speed * speed), -0.95f, 0.95f)) * 0.5f -
                 std::atan2(p_from.y, distance);
    float turn = 0, lastRise = 0, lastMiss = 0;
    for (int round = 0; round < 10; ++round) {
      BallState start;
      start.position = p_from;
      start.velocity = (ahead * std::cos(turn) + across * std::sin(turn)) * (std::cos(rise) * speed);
      start.velocity.y = std::sin(rise) * speed;
      start.spin = MakeSpin(start.velocity, p_aim.topspin, p_aim.sidespin);

      BallState ball = start;
      // Stays this large when the ball doesn't cross the net, which then counts as enough room.
      float room = 100;
      constexpr float Stride = 0.02f;
      int steps = 0;
      BallState before = ball;
      while (ball.position.y > Radius && ++steps < 250) {
        before = ball;
        Advance(ball, Stride);
        // The trial goes through the net and only measures the room, so a ball meant to hit it has
        // a solution too.
        if ((before.position.x < 0) != (ball.position.x < 0)) {
          const float share = before.position.x / (before.position.x - ball.position.x);
          room = LerpUnclamped(before.position.y, ball.position.y, share) - Radius -
                 Court::NetHeight(LerpUnclamped(before.position.z, ball.position.z, share));
        }
      }
      const float share = (before.position.y - Radius) / (before.position.y - ball.position.y);
      const Vector3 end = LerpUnclamped(before.position, ball.position, share) - p_from;
      const float miss = Dot(end, ahead) - distance;
      const float aside = Dot(end, across);
      if (std::abs(miss) < 0.04f && std::abs(aside) < 0.04f) {
        if (p_aim.clearance && room < *p_aim.clearance) break;  // slower balls fly higher
        return start;
      }
      turn -= aside / std::max(distance, 1.0f);
      // The steepness from the last two flights; the first guess is that of a flat flight.
      float slope = speed * speed / Gravity * std::cos(2 * rise);
      if (round > 0 && std::abs(rise - lastRise) > 1e-5f) slope = (miss - lastMiss) / (rise - lastRise);
      // Near the steepness with the longest reach the slope nears zero, and beyond it turns
      // negative; the correction would be huge or go the wrong way.
      if (slope < 2.0f) slope = 2.0f;
      lastRise = rise;
      lastMiss = miss;
      rise = std::clamp(rise - std::clamp(miss / slope, -0.2f, 0.2f), -1.2f, 1.2f);
    }
  }
  return std::nullopt;
}

}  // namespace orlax::sample
