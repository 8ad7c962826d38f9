/*
 * Plays out tennis points by chance until one goes to the player who is meant to win it, recording
 * strokes, ball flights and runs on the way. PlayPoint gives each attempt a fresh plan and a
 * Rally, whose Play serves first and then lets the two sides return in turn. For a return,
 * ArriveBy settles where the player stands, Meet finds where and when he can hit, and Strike aims
 * the shot and judges its flight. Each stroke starts from the positions and times that the one
 * before left behind, so these calls keep their order. CoverNet turns a finished plan into the
 * movements of two partners.
 */
#include <algorithm>
#include <limits>

#include "sample_match/Court.h"
#include "sample_match/PointPlan.h"
#include "sample_match/Random.h"

namespace orlax::sample {

namespace {

// Seconds that pass after the other's stroke before a player can start for the ball.
constexpr double Reaction = 0.17;
constexpr float TopSpeed = 6.8f, Push = 11.0f;

/// Seconds to get somewhere from a stand.
float RunTime(float p_distance) {
  // The stretch in which he still gains speed, about 2.1 m. Beyond it the rest is run at top
  // speed, so 5 m take 0.31 + 0.74 = 1.04 s.
  const float start = TopSpeed * TopSpeed / (2 * Push);
  return p_distance < start ? std::sqrt(2 * p_distance / Push) : start / TopSpeed + p_distance / TopSpeed;
}

/// The way covered in some seconds.
float RunDistance(float p_seconds) {
  // The inverse of RunTime: full speed is reached after 0.62 s, and one second covers 6.8 * (1 -
  // 0.31) = 4.7 m. Negative times, which callers can pass, cover nothing.
  const float start = TopSpeed / Push;
  if (p_seconds <= 0) return 0;
  return p_seconds < start ? 0.5f * Push * p_seconds * p_seconds : TopSpeed * (p_seconds - start * 0.5f);
}

/// What lies beyond the limits comes back inside, so that nothing piles up there.
float Within(float p_value, float p_low, float p_high) {
  // With limits of 0 and 4, a value of 4.3 becomes 3.7 and one of -0.2 becomes 0.2. Each limit
  // mirrors once, so the spread around a value has to stay small against the range.
  if (p_value > p_high) p_value = 2 * p_high - p_value;
  return std::max(p_value, 2 * p_low - p_value);
}

// One attempt at one point. It keeps references to all that it is given, writes into the plan as
// it goes, and leaves that plan half filled when Play returns false, so an object and its plan
// serve for a single call of Play.
class Rally {
 public:
  Rally(Random& p_random, const std::array<Athlete, 2>& p_athletes, const Places& p_places, PointPlan& p_plan)
      : _random(p_random), _athletes(p_athletes), _places(p_places), _plan(p_plan) {}

  /// False when a shot found no way, which ends the attempt.
  bool Play() {
    const int server = _places.server, receiver = 1 - server;
    _plan.server = server;
    _plan.halves = _places.halves;
    _plan.isDeuceSide = _places.isDeuceSide;
    // Both ways begin at time 0, at the places for the serve, before anything else is added to
    // them.
    for (int player : {0, 1}) {
      _position[player] = _places.Of(player, _athletes);
      _plan.ways[player].Add(0, _position[player]);
    }
    double time = 4.4 + _random.Between(0, 1.6f);
    int serve = 1;
    for (;;) {
      // Strokes fall on whole frames, and Meet steps through the flight on the same grid.
      time = OnFrame(time);
      if (!Serve(time, serve)) return false;
      PlannedStroke& stroke = _plan.strokes.back();
      // A let is played again with the same serve number, so a let on the second serve leaves the
      // server with his second serve.
      if (stroke.isLet) {
        time += 8;
        WaitForServe(time, serve);
        continue;
      }
      if (stroke.result == SampleShot::Result::Fault) {
        serve = 2;
        time += 7.5 + _random.Between(0, 1.5f);
        WaitForServe(time, serve);
        continue;
      }
      break;
    }
    // The receiver wins at the first bounce, since nobody has to play that ball.
    if (_plan.strokes.back().result == SampleShot::Result::DoubleFault) return End(receiver, 0);

    // An exchange that reaches 40 strokes, faults and lets included, is given up like a shot
    // without a way, and the caller tries again.
    for (int hitter = receiver; _plan.strokes.size() < 40; hitter = 1 - hitter) {
      // The one who has just struck gets his new home now. ArriveBy reads it a turn later, when it
      // is he who has to return.
      Recover(1 - hitter);
      // No return means that the last stroke won the point. It ends at the second bounce of that
      // ball, whereas an error ends at the first.
      if (!Return(hitter)) {
        PlannedStroke& last = _plan.strokes.back();
        last.result = last.kind == StrokeKind::Serve ? SampleShot::Result::Ace : SampleShot::Result::Winner;
        return End(1 - hitter, 1);
      }
      // This has to come before the look at the last stroke: a stuck Return has added none, so the
      // last one would still be the opponent's.
      if (_isStuck) return false;
      if (_plan.strokes.back().result == SampleShot::Result::Fault) return End(1 - hitter, 0);
    }
    return false;
  }

 private:
  struct Meeting {
    StrokeKind kind;
    double time;
    Vector3 ball, root;
    float slack;  // seconds to spare
  };

  float Half(int p_player) const { return static_cast<float>(_places.halves[p_player]); }
  BodyAxes Axes(int p_player) const {
    return BodyAxes::FacingNet(_places.halves[p_player], _athletes[p_player].isLeftHanded);
  }

  /// Both go back to their places when a serve is to be played again. For a second one the receiver comes forward.
  void WaitForServe(double p_time, int p_number) {
    for (int player : {0, 1}) {
      Vector3 place = _places.Of(player, _athletes);
      // Half is 1 or -1, the side of the net on which the player stands, so taking it away moves
      // him toward the net on either side.
      if (player != _places.server && p_number == 2) place.x -= Half(player) * (1.7f + _random.Spread() * 0.25f);
      Way& way = _plan.ways[player];
      const double last = way.LastTime();
      const float distance = Distance(place, way.Last());
      if (distance > 0.05f) {
        // The walk begins 6.5 s before the next serve, or later if his last movement ends later.
        // Until then he is held where he is; without that extra point he would drift over the
        // whole pause.
        const double from = std::max(last, p_time - 6.5);
        if (from > last) way.Add(from, way.Last());
        // A walk of 1.1 m/s with 0.6 s to get going: 2.2 m take 2.6 s.
        way.Add(from + 0.6 + distance / 1.1, place);
      }
      _position[player] = place;
    }
  }

  struct ServeAim {
    Aim aim;
    SampleShot::Spin spin;
    bool brushesCord = false;
  };
  /// To the half `p_far`, and there to the side `p_across` of the middle. Some aims miss.
  ServeAim AimServe(const Athlete& p_athlete, int p_number, float p_far, float p_across) {
    ServeAim serve;
    Aim& aim = serve.aim;
    const int zone = _random.Below(5);  // wide, wide, T, T, body
    float width = zone < 2 ? 3.3f : zone < 4 ? 0.75f : 2.0f;
    // The mirroring keeps a good serve at least 12 cm inside the middle line and the sideline,
    // however far the spread carries it.
    width = Within(width + _random.Spread() * 0.42f, 0.12f, Court::Sideline - 0.12f);
    aim.clearance = 0.06f;
    // Depth counts from the service line back toward the net, so a larger one is shorter and a
    // negative one is long.
    float depth = 0.4f + std::abs(_random.Spread()) * 0.6f;
    if (p_number == 1) {
      const bool slice = _random.Happens(0.4f);
      serve.spin = slice ? SampleShot::Spin::Slice : SampleShot::Spin::Flat;
      aim.speed = p_athlete.serveSpeed + _random.Spread() * 2.2f - (slice ? 4.0f : 0.0f);
      aim.topspin = slice ? 130 : 90;
      aim.sidespin = slice ? 230.0f : 60.0f;
    } else {
      const bool kick = _random.Happens(0.7f);
      serve.spin = kick ? SampleShot::Spin::Kick : SampleShot::Spin::Slice;
      aim.speed = p_athlete.serveSpeed * (kick ? 0.79f : 0.83f) + _random.Spread() * 1.4f;
      aim.topspin = kick ? 330 : 180;
      aim.sidespin = kick ? -90.0f : 240.0f;
      aim.clearance = 0.15f;
      depth += 0.2f;
    }
    // A right-hander's slice curves to his left.
    aim.sidespin *= p_athlete.isLeftHanded ? 1.0f : -1.0f;

    // A first serve is aimed to miss in 36.5 of 100 cases, a second in 5.5. Of these misses 45
    // percent go for the net, 35 percent long and 20 percent to the side. The cord is left to
    // serves that are aimed well.
    if (!_random.Happens(p_number == 1 ? 0.365f : 0.055f)) {
      serve.brushesCord = _random.Happens(0.025f);
    } else if (const float kind = _random.Share(); kind < 0.45f) {  // into the net
      // The target lies close behind the net and no clearance is asked for, so that the flight may
      // end in the net.
      depth = 5.6f + _random.Share();
      aim.clearance.reset();
    } else if (kind < 0.8f) {
      depth = -0.15f - _random.Share() * 0.8f;
    } else {
      // A wide serve misses beyond the sideline by 12 to 47 cm. The others get a negative width,
      // which puts them across the middle line in the wrong box.
      width = width > 2 ? Court::Sideline + 0.12f + _random.Share() * 0.35f : -0.12f - _random.Share() * 0.3f;
    }
    aim.target = {p_far * (Court::ServiceLine - depth), 0, p_across * width};
    return serve;
  }

  // Adds one serve to the plan and moves the server into the court. False means that no flight was
  // found or that it never bounced; nothing is added then.
  bool Serve(double p_time, int p_number) {
    const int server = _places.server;
    const Athlete& athlete = _athletes[server];
    const BodyAxes axes = Axes(server);
    const Vector3 place = _places.Of(server, _athletes);
    const Contact contact = MakeContact(StrokeKind::Serve, athlete, 0);

    PlannedStroke stroke;
    stroke.player = server;
    stroke.time = p_time;
    stroke.serve = p_number;
    // The body falls into the court behind the ball.
    stroke.root = place + axes.ahead * 0.42f;
    stroke.ball = stroke.root + axes.ToWorld(contact.ballFromRoot);

    // The ball flies to the other half, hence the turned sign. The division below gives 1 or -1
    // and needs a server who stands off the middle, as Places::Of puts him.
    const float far = -Half(server);
    // The box lies across: the servers stand to the right of the mark for the deuce court, the left for the other.
    const float across = -place.z / std::abs(place.z);
    const ServeAim serve = AimServe(athlete, p_number, far, across);
    stroke.spin = serve.spin;
    std::optional<BallState> start = SolveShot(stroke.ball, serve.aim);
    if (!start) return false;
    if (serve.brushesCord) start = Lowered(*start);
    stroke.path = BallPath(*start, p_time, 5);

    const auto* bounce = stroke.path.Find(BallPath::Touch::Bounce);
    const bool touchesNet = stroke.path.Find(BallPath::Touch::NetCord) != nullptr;
    // A stroke without a bounce never enters the plan. Meet and Return rely on that when they use
    // the first bounce without a check.
    if (!bounce) return false;
    const Vector3 spot = bounce->position;
    // The ball's radius widens each line, because a ball that touches the line is in. A serve that
    // brushes the cord and lands outside is a fault and not a let.
    const bool isIn = !stroke.path.Find(BallPath::Touch::Net) && spot.x * far > 0 &&
                      std::abs(spot.x) < Court::ServiceLine + Court::BallRadius &&
                      spot.z * across > -Court::BallRadius && std::abs(spot.z) < Court::Sideline + Court::BallRadius;
    if (!isIn) {
      stroke.result = p_number == 1 ? SampleShot::Result::Fault : SampleShot::Result::DoubleFault;
    } else {
      stroke.isLet = touchesNet;
    }

    Way& way = _plan.ways[server];
    // He stands still until a second before the stroke, goes through the contact at 1.3 m/s and
    // comes to rest 0.95 m inside his place half a second later. From then on he is free to
    // recover.
    way.Add(p_time - 1.0, place);
    way.Add(p_time, stroke.root, axes.ahead * 1.3f);
    _position[server] = place + axes.ahead * 0.95f;
    way.Add(p_time + 0.5, _position[server]);
    _freeFrom[server] = p_time + 0.5;
    _target[server] = spot.z;
    _plan.strokes.push_back(std::move(stroke));
    return true;
  }

  /// A flight so much lower that it brushes the net's cord.
  static BallState Lowered(BallState p_start) {
    // Halves the range of downward speed 14 times, to less than a millimetre per second. The low
    // end still clears the net and the high end touches it; the last 3 cm/s make the touch certain
    // to be more than a graze.
    float low = 0, high = 6;
    for (int i = 0; i < 14; ++i) {
      const float middle = (low + high) * 0.5f;
      BallState lower = p_start;
      lower.velocity.y -= middle;
      const BallPath path(lower, 0, 1.2);
      const bool over = !path.Find(BallPath::Touch::Net) && !path.Find(BallPath::Touch::NetCord);
      (over ? low : high) = middle;
    }
    p_start.velocity.y -= high + 0.03f;
    return p_start;
  }

  /// After a stroke, toward the place from which the next ball is reached best.
  void Recover(int p_player) {
    // At the net he shifts to the side where his ball lands, at the baseline a little to the
    // other. A ball that lands at z = 3 gives 0.9 at the net and -0.39 at the back.
    const bool atNet = _atNet[p_player];
    const Vector3 home{Half(p_player) * (atNet ? 3.0f : Court::Baseline + 1.1f), 0,
                       _target[p_player] * (atNet ? 0.3f : -0.13f)};
    _home[p_player] = home;
  }

  /// Where somebody has got by a time, on the way home.
  void ArriveBy(int p_player, double p_time) {
    const Vector3 way = _home[p_player] - _position[p_player];
    // Counts from the end of his last stroke, less a tenth to turn. A player free at 10.0 whose
    // opponent strikes at 11.5 has 1.4 s, which at this easy pace are good for 4.8 m from the
    // back, so a home 2 m away is reached.
    const auto seconds = static_cast<float>(p_time - _freeFrom[p_player] - 0.1);
    const float distance = way.Length();
    const float covered = std::min(RunDistance(seconds * 0.85f) * (_atNet[p_player] ? 0.95f : 0.8f), distance);
    if (seconds > 0.15f) {
      // A home that is nearly where he stands would divide by a length close to zero.
      if (distance > 0.02f) _position[p_player] += way * (covered / distance);
      Way& course = _plan.ways[p_player];
      // With time to spare he walks back first and waits.
      const double arrival = std::min(p_time, _freeFrom[p_player] + 0.35 + RunTime(covered) * 1.7);
      course.Run(std::max(arrival, _freeFrom[p_player] + 0.2), _position[p_player]);
      if (p_time - arrival > 0.1) course.Add(p_time, _position[p_player]);
    }
  }

  // Tries each frame of the flight with a forehand and a backhand and keeps the cheapest that he
  // can reach in time. Empty when there is none, which wins the point for the other side.
  std::optional<Meeting> Meet(int p_player, const PlannedStroke& p_last) {
    const BodyAxes axes = Axes(p_player);
    const Athlete& athlete = _athletes[p_player];
    const auto* first = p_last.path.Find(BallPath::Touch::Bounce);
    const auto* second = p_last.path.Find(BallPath::Touch::Bounce, 1);
    const Vector3 from = _position[p_player];
    const bool atNet = std::abs(from.x) < 9;
    const bool returnsServe = p_last.kind == StrokeKind::Serve;
    // At the net the search begins before the bounce, which is what makes volleys possible.
    // Everyone else, and whoever returns a serve, waits for the bounce.
    const double start = atNet && !returnsServe ? p_last.time + 0.25 : first->time + 0.1;
    const double end = second ? second->time - 0.04 : first->time + 1.6;

    // Some returns are taken early, some late.
    const float returnX = from.x + (returnsServe ? _random.Spread() * 0.7f : 0.0f);

    std::optional<Meeting> best;
    float cost = std::numeric_limits<float>::max();
    for (double time = OnFrame(start); time < end; time += FrameSeconds) {
      const Vector3 ball = p_last.path.At(time).position;
      if (ball.x * Half(p_player) < 0.8f || std::abs(ball.x) > 16.8f) continue;
      const bool isVolley = time < first->time;
      // Heights are measured against the player's size, so a tall one may take a ball that is too
      // high for a short one.
      const float height = ball.y / athlete.Size();
      if (isVolley ? height < 0.45f || height > 2.05f || std::abs(ball.x) > 8.5f : height < 0.32f || height > 1.65f)
        continue;
      for (const bool forehand : {true, false}) {
        StrokeKind kind = isVolley ? (forehand ? StrokeKind::ForehandVolley : StrokeKind::BackhandVolley)
                                   : (forehand ? StrokeKind::Forehand : StrokeKind::Backhand);
        Contact contact = MakeContact(kind, athlete, ball.y);
        // Takes the contact by reference, so that a second call after the change to a slice gives
        // the root that belongs to the slice.
        const auto place = [&] {
          Vector3 root = ball - axes.ToWorld(contact.ballFromRoot);
          root.y = 0;
          return root;
        };
        Vector3 root = place();
        if (std::abs(root.x) < 1.2f || root.x * Half(p_player) < 0) continue;
        float distance = Distance(root, from);
        // A serve's direction shows before the stroke.
        const auto available = static_cast<float>(time - p_last.time - (returnsServe ? 0.12 : Reaction));
        // What remains after the run. A ball 0.8 s after the stroke leaves 0.63 s; 1.5 m at a pace
        // of 1 need 0.52 s, so 0.11 s are to spare. A faster player is one for whom the distance
        // is shorter.
        float slack = available - RunTime(distance / athlete.pace);
        if (slack < 0) continue;
        // Too late or too low for a full backhand. A slice meets the ball elsewhere, so root,
        // distance and slack are all worked out anew and may rule it out after all.
        if (kind == StrokeKind::Backhand && (slack < 0.08f || (height < 0.5f && !returnsServe))) {
          kind = StrokeKind::Slice;
          contact = MakeContact(kind, athlete, ball.y);
          root = place();
          distance = Distance(root, from);
          slack = available - RunTime(distance / athlete.pace);
          if (slack < 0) continue;
        }
        const float wanted = isVolley ? 1.35f : 1.0f;
        // A backhand at height 1.2 with 0.2 s to spare, 3 m away and 0.4 s into the search costs
        // 0.26 + 0.25 + 0.36 + 0.12 + 0.14 = 1.13. On equal cost the earlier one stays, and in the
        // same frame the forehand.
        const float here = std::abs(height - wanted) * 1.3f + std::max(0.3f - slack, 0.0f) * 2.5f + distance * 0.12f +
                           (forehand ? 0.0f : 0.12f) + static_cast<float>(time - start) * 0.35f +
                           (returnsServe ? std::abs(root.x - returnX) * 0.4f : 0.0f) +
                           std::max(std::abs(root.x) - 14.5f, 0.0f) * 0.4f;
        if (here < cost) {
          cost = here;
          best = Meeting{kind, time, ball, root, slack};
        }
      }
    }
    return best;
  }

  /// False when the ball is out of reach.
  bool Return(int p_player) {
    // The new stroke is added as the very last step, since a growing list may leave this reference
    // dangling.
    const PlannedStroke& last = _plan.strokes.back();
    const int other = 1 - p_player;
    if (last.kind == StrokeKind::Serve) {
      _plan.ways[p_player].Add(last.time, _position[p_player]);
    } else {
      ArriveBy(p_player, last.time);
    }

    const std::optional<Meeting> meeting = Meet(p_player, last);
    const Vector3 from = _position[p_player];
    Way& way = _plan.ways[p_player];
    // The moment at which he sets off. The way holds him in place until then.
    const double off = last.time + (last.kind == StrokeKind::Serve ? 0.05 : Reaction * 0.7);
    if (!meeting) {
      // He runs, sees that it's no use, and stops.
      const auto* second = last.path.Find(BallPath::Touch::Bounce, 1);
      const auto* bounce = last.path.Find(BallPath::Touch::Bounce);
      const double until = second ? std::min(second->time, last.time + 1.1) : last.time + 0.9;
      Vector3 to = last.path.At(std::min(until, bounce->time + 0.35)).position;
      to.y = 0;
      // Keeps the goal on his own half and between 2.5 and 15 m from the net, wherever the ball
      // flies.
      to.x = Half(p_player) * std::clamp(std::abs(to.x), 2.5f, 15.0f);
      const float reach = RunDistance(static_cast<float>(until - last.time - Reaction)) * 0.75f;
      const Vector3 run = to - from;
      const float length = run.Length();
      // He stops 1.2 m short of the ball at best, and earlier if the time does not suffice. With
      // less than 1.2 m to go he stays put.
      const float covered = std::min(std::max(length - 1.2f, 0.0f), reach);
      way.Add(off, from);
      way.Run(until + 0.25, length > 0.1f ? from + run * (covered / length) : from);
      _freeFrom[p_player] = until + 0.25;
      return false;
    }

    PlannedStroke stroke;
    stroke.kind = meeting->kind;
    stroke.player = p_player;
    stroke.time = meeting->time;
    stroke.ball = meeting->ball;
    stroke.root = meeting->root;
    // True although nothing was struck, because false would hand the point to the opponent. Play
    // looks at the flag next and drops the attempt.
    if (!Strike(stroke, *meeting, last, other)) {
      _isStuck = true;
      return true;
    }
    const Vector3 run = meeting->root - from;
    const auto seconds = static_cast<float>(meeting->time - off);
    const float distance = run.Length();
    // Who comes late hits on the run.
    const float hurry = Clamp01((0.35f - meeting->slack) / 0.3f);
    // From 0.35 s to spare upward he hits standing, at 0.05 s or less at the full running speed,
    // which is capped at 3.4 m/s. A slack of 0.2 s gives half of it.
    const Vector3 speed =
        distance > 0.3f ? run / distance * std::min(distance / seconds * 0.9f, 3.4f) * hurry : Vector3();
    way.Add(off, from);
    // Strike has just decided whether he is at the net, so it has to run before this. After a
    // ground stroke from deeper than 7 m that means he is approaching.
    if (_atNet[p_player] && !IsVolley(stroke.kind) && std::abs(meeting->root.x) > 7) {
      // On to the net without a stop.
      const Vector3 on = speed + Axes(p_player).ahead * 2.2f;
      way.Run(meeting->time, meeting->root, on);
      _position[p_player] = meeting->root + on * 0.1f;
      way.Add(meeting->time + 0.1, _position[p_player], on);
      _freeFrom[p_player] = meeting->time + 0.1;
      _plan.strokes.push_back(std::move(stroke));
      return true;
    }
    way.Run(meeting->time, meeting->root, speed);
    // A hurried player needs up to 0.2 s more to stop, and slides on by 0.22 s worth of his speed.
    const double stop = meeting->time + 0.34 + 0.2 * hurry;
    _position[p_player] = meeting->root + speed * 0.22f;
    way.Add(stop, _position[p_player]);
    _freeFrom[p_player] = stop;

    _plan.strokes.push_back(std::move(stroke));
    return true;
  }

  // Fills in spin, path and result of the stroke, whose player, kind, time and ball must be set.
  // False when no flight is found or it has no bounce.
  bool Strike(PlannedStroke& p_stroke, const Meeting& p_meeting, const PlannedStroke& p_last, int p_other) {
    const int player = p_stroke.player;
    const Athlete& athlete = _athletes[player];
    const float far = -Half(player);
    const bool returnsServe = p_last.kind == StrokeKind::Serve;
    const float hurry = Clamp01((0.3f - p_meeting.slack) / 0.3f);
    const bool isVolley = IsVolley(p_stroke.kind);
    // The chance is drawn last, after the conditions. A change to them also changes how many
    // numbers are used up, and with that all that follows in the point.
    const bool attacks =
        !returnsServe && hurry < 0.3f && p_meeting.ball.y > 0.75f && _random.Happens(isVolley ? 0.7f : 0.3f);
    const float place = std::abs(p_meeting.root.x);
    // Short balls invite him forward. With a netPlay of 0.2 he follows a ball taken 11 m from the
    // net in 80 of 100 cases, one taken at 12 m in 30.
    const bool approaches = !isVolley && !returnsServe && hurry < 0.5f && place < 12.7f &&
                            _random.Happens(place < 11.2f ? 0.6f + athlete.netPlay : 0.12f + 0.9f * athlete.netPlay);
    const float otherZ = _position[p_other].z;
    const bool otherAtNet = std::abs(_position[p_other].x) < 7;

    Aim aim;
    const bool slices = p_stroke.kind == StrokeKind::Slice;
    aim.speed = slices ? 26.0f : (IsForehand(p_stroke.kind) ? 32.0f : 29.0f) * athlete.power;
    aim.topspin = slices ? -140.0f : IsForehand(p_stroke.kind) ? 290.0f : 230.0f;
    if (isVolley) {
      aim.speed = attacks ? 24.0f : 19.0f;
      aim.topspin = -90;
    }
    if (returnsServe) {
      aim.speed *= 0.92f;
      aim.topspin *= 0.7f;
    }
    if (!slices && !isVolley) aim.speed += (attacks ? 6.0f : 0.0f) + (otherAtNet ? 4.0f : 0.0f);
    // Someone fully hurried loses 16 percent: a forehand of 32 m/s comes down to 26.9 before the
    // spread.
    aim.speed *= 1.0f - hurry * 0.16f;
    aim.speed += _random.Spread() * 1.3f;
    // Volleys have backspin as well and so count as slices here.
    p_stroke.spin = aim.topspin < 0 ? SampleShot::Spin::Slice : SampleShot::Spin::None;

    // Mostly across the court; into the open part when attacking.
    const float crossSide = p_meeting.ball.z > 0 ? -1.0f : 1.0f;
    float side = _random.Happens(0.68f) ? crossSide : -crossSide;
    // Later lines overrule earlier ones: away from the opponent beats the usual choice, and down
    // the line beats both when approaching.
    if (attacks || otherAtNet) side = otherZ > 0 ? -1.0f : 1.0f;
    if (approaches) side = -crossSide;
    float width = attacks || otherAtNet ? 3.2f : 2.4f;
    if (!attacks && !otherAtNet && _random.Happens(returnsServe ? 0.5f : 0.3f)) width = 0.5f;  // safely down the middle
    // The low limit is below zero, so a ball meant for the middle may end up on the other side of
    // it.
    width = Within(width + _random.Spread() * 0.8f, -3.0f, Court::Sideline - 0.2f);
    float depth = attacks ? 0.7f : 0.9f;
    depth += std::abs(_random.Spread()) * 2.6f;
    if (isVolley && attacks) depth += 2.5f;
    aim.clearance = slices || isVolley ? 0.15f : 0.22f;

    // A return of a first serve with 0.15 s to spare has a hurry of 0.5 and misses with 0.05 +
    // 0.225 + 0.20 = 0.475 if the server stays back.
    float miss = 0.05f + hurry * 0.45f + (attacks ? 0.07f : 0.0f) + (otherAtNet ? 0.06f : 0.0f);
    if (returnsServe) miss += p_last.serve == 1 ? 0.20f : 0.03f;
    if (_random.Happens(miss)) {
      const float kind = _random.Share();
      if (kind < 0.42f) {
        // Depth counts from the baseline, so this aims 1 to 3 m behind the net, faster and flatter
        // and with no clearance asked for.
        depth = Court::Baseline - 1.0f - _random.Share() * 2.0f;
        width *= 0.4f;
        aim.clearance.reset();
        aim.speed = std::max(aim.speed, 26.0f);
        aim.topspin *= 0.5f;
      } else if (kind < 0.75f) {
        depth = -0.2f - std::abs(_random.Spread()) * 0.9f;
      } else {
        width = Court::Sideline + 0.15f + std::abs(_random.Spread()) * 0.5f;
      }
    }
    aim.target = {far * (Court::Baseline - depth), 0, side * width};
    std::optional<BallState> start = SolveShot(p_stroke.ball, aim);
    if (!start) return false;
    if (_random.Happens(0.012f)) start = Lowered(*start);
    p_stroke.path = BallPath(*start, p_stroke.time, 5);

    const auto* bounce = p_stroke.path.Find(BallPath::Touch::Bounce);
    if (!bounce) return false;
    // The flight decides and not the intention: a shot aimed to miss that still lands in is played
    // on.
    if (!Court::IsIn(bounce->position, static_cast<int>(far))) p_stroke.result = SampleShot::Result::Fault;
    _target[player] = bounce->position.z;
    // A volley or an approach brings him to the net. A ground stroke from 7 m or farther takes him
    // back to the baseline unless he approaches.
    _atNet[player] = isVolley || approaches || (_atNet[player] && std::abs(p_meeting.root.x) < 7);
    return true;
  }

  /// The point is over with that bounce of the last ball.
  bool End(int p_winner, int p_bounce) {
    const PlannedStroke& last = _plan.strokes.back();
    // The path covers 5 s and may lack that bounce. The point then ends 2 s after the stroke.
    const auto* bounce = last.path.Find(BallPath::Touch::Bounce, p_bounce);
    _plan.rallyEnd = bounce ? bounce->time : last.time + 2;
    _plan.winner = p_winner;
    return true;
  }

  Random& _random;
  const std::array<Athlete, 2>& _athletes;
  const Places& _places;
  PointPlan& _plan;
  // Where each player stands once his last movement is done, and where he heads after it. Homes
  // are unset until Recover has run for that player.
  std::array<Vector3, 2> _position, _home;
  // When each player's last stroke lets go of him, in seconds of the point.
  std::array<double, 2> _freeFrom{};
  // The z at which each player's own last ball lands, from which Recover takes his side.
  std::array<float, 2> _target{};
  std::array<bool, 2> _atNet{};
  bool _isStuck = false;
};

}  // namespace

// Half is the sign of his end and right follows it, so server and receiver stand diagonally. For
// the deuce court a server at the positive end gets z = 0.75 and the receiver -3.35.
Vector3 Places::Of(int p_player, const std::array<Athlete, 2>& p_athletes) const {
  const auto half = static_cast<float>(halves[p_player]);
  // Right of the mark as seen from behind the baseline.
  const float right = half * (isDeuceSide ? 1.0f : -1.0f);
  if (areAtNet[p_player]) return {half * (p_player == server ? 2.9f : 5.6f), 0, right * -2.9f};
  if (p_player == server) return {half * (Court::Baseline + 0.36f * p_athletes[p_player].Size()), 0, right * 0.75f};
  return {half * (Court::Baseline + 2.1f), 0, right * 3.35f};
}

PointPlan PlayPoint(std::uint64_t p_seed, int p_index, const std::array<Athlete, 2>& p_athletes, const Places& p_places,
                    int p_winner) {
  // Point 3 draws its first attempt from place 3000 and the next from 3001, so the same arguments
  // give the same plan. The loop ends when the wanted player wins, so p_winner has to be 0 or 1.
  for (int attempt = 0;; ++attempt) {
    Random random(p_seed, static_cast<std::uint64_t>(p_index) * 1000 + static_cast<std::uint64_t>(attempt));
    PointPlan plan;
    if (Rally(random, p_athletes, p_places, plan).Play() && plan.winner == p_winner) return plan;
  }
}

// Ball and strokes stay as they were played, while the ways are replaced by those of the partners.
// They start from p_places, which are their own and not those of the main players.
PointPlan CoverNet(const PointPlan& p_plan, const std::array<Athlete, 2>& p_partners, const Places& p_places) {
  PointPlan plan = p_plan;
  for (const int player : {0, 1}) {
    const Vector3 home = p_places.Of(player, p_partners);
    Way way;
    way.Add(0, home);
    for (const PlannedStroke& stroke : p_plan.strokes) {
      // A step to the side from which the ball comes
      if (stroke.kind != StrokeKind::Serve) {
        // A quarter of the ball's offset, at most 0.8 m: a ball struck at z = 2 moves him 0.5 m,
        // one at z = 4 stops at the limit. He is there 0.3 s after the stroke.
        way.Run(stroke.time + 0.3, home + Vector3{0, 0, std::clamp(stroke.ball.z * 0.25f, -0.8f, 0.8f)});
      }
    }
    plan.ways[player] = way;
  }
  for (PlannedStroke& stroke : plan.strokes) stroke.player = -1;  // none is his own
  plan.sitsFrom = plan.sitsUntil = {};
  return plan;
}

}  // namespace orlax::sample
