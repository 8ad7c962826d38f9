/*
 * Turns one point's plan into single frames: where the people are, where they look, where the ball
 * is and whether it was just struck or touched something. The constructor works out once how each
 * serve is prepared. After that a frame depends only on the time asked for, so frames can be drawn
 * in whatever order. The frame method first poses the people with the gaze found for them, then
 * places the ball, then marks strokes and contacts that fall on that moment.
 */
#include "sample_match/PointFrames.h"

#include <algorithm>
#include <utility>

#include "sample_match/Court.h"

namespace orlax::sample {

namespace {

// One bounce takes 0.20 s down and 0.27 s up, which leaves 0.09 s of the 0.56 in the hand.
constexpr double BounceLength = 0.56, FallLength = 0.20, RiseLength = 0.27;
constexpr double LastCatch = 2.80;  // before the serve
constexpr double Afterwards = 2.6;  // how long a dead ball is still followed

SampleFrame::Person MakeUmpire(Vector3 p_lookAt) {
  static const Athlete umpire{.id = "3001", .height = 1.76f};
  constexpr float Step = 1.56f;  // of the high chair beside the net, on which the feet rest
  Stance stance;
  stance.root = {0, 0, Court::ChairZ};
  stance.facing = -90;
  stance.rise = Step;
  for (int i : {0, 1}) {
    stance.feet[i].ball = stance.root + Vector3{i == 0 ? -0.16f : 0.16f, Step, -0.42f};
    stance.feet[i].yaw = -90;
  }
  stance.lookAt = p_lookAt;
  Pose pose = Poses::Sit();
  pose.lean = 2;
  pose.gaze = 1;
  SampleFrame::Person person = MakeFigure(umpire, pose, stance, false);
  person.isReferee = true;
  return person;
}

}  // namespace

// Match and plan are kept by reference, so both must outlive this object and stay where they are.
// The players must exist before the loop over the serves, which asks the server's free hand where
// each toss starts.
PointFrames::PointFrames(const MatchPlan& p_match, std::size_t p_plan)
    : _match(p_match),
      _index(p_plan),
      _plan(p_match.plans[p_plan]),
      _players{PlayerMotion(p_match, p_plan, 0), PlayerMotion(p_match, p_plan, 1)} {
  if (!p_match.netPlans.empty()) {
    for (const int player : {0, 1}) _atNet.emplace_back(p_match, p_plan, player, /*p_coversNet=*/true);
  }
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.kind != StrokeKind::Serve) continue;
    const double from = _serves.empty() ? 1.3 : stroke.time - 3.95;
    // A later serve has 3.95 - 2.80 = 1.15 s for this, and 1.15 / 0.56 gives 2 bounces. Only the
    // first serve's count depends on when it is struck.
    const int bounces = std::clamp(static_cast<int>((stroke.time - LastCatch - from) / BounceLength), 1, 4);
    _serves.push_back({stroke.time, bounces, _players[_plan.server].FreeHand(stroke.time - TossSeconds), stroke.ball});
  }
}

// Strokes must be in order of time, as the search stops at the first later one. A ball in play, or
// dead for less than 2.6 s, follows the last stroke's path; otherwise it is with the server, if
// another serve comes.
PointFrames::Ball PointFrames::BallAt(double p_time) const {
  const PlannedStroke* last = nullptr;
  const PlannedStroke* next = nullptr;
  for (const PlannedStroke& stroke : _plan.strokes) {
    if (stroke.time <= p_time + 1e-6) {
      last = &stroke;
    } else {
      next = &stroke;
      break;
    }
  }
  if (last) {
    const auto* bounce = last->path.Find(BallPath::Touch::Bounce);
    const double dead = next ? bounce->time : _plan.rallyEnd;
    const bool isOver = next == nullptr || next->kind == StrokeKind::Serve;
    if (!isOver || p_time < dead + Afterwards) {
      const BallState ball = last->path.At(p_time);
      return {ball.position, ball.velocity.Length(), true, !isOver || p_time <= dead};
    }
  }
  if (!next) return {};

  const auto serve = std::find_if(_serves.begin(), _serves.end(),
                                  [&](const BeforeServe& p_serve) { return p_serve.time >= next->time; });
  const PlayerMotion& server = _players[_plan.server];
  const double toss = serve->time - TossSeconds;
  if (p_time >= toss) {
    const auto t = static_cast<float>(p_time - toss);
    constexpr auto Whole = static_cast<float>(TossSeconds);
    Vector3 position = LerpUnclamped(serve->tossedFrom, next->ball, t / Whole);
    // The added height is zero at both ends of the toss, so the ball leaves the hand and meets the
    // strings exactly where planned, yet falls with gravity in between.
    position.y += 0.5f * 9.81f * t * (Whole - t);
    return {position, 0, true, true};
  }
  const double first = serve->time - LastCatch - serve->bounces * BounceLength;
  // The ball comes out of the pocket shortly before its first bounce.
  if (p_time < first - 0.4) return {};
  if (p_time > first && p_time < serve->time - LastCatch) {
    // With a serve at 10 s and 2 bounces, the first starts at 6.08. At 6.80 one whole bounce is
    // over, so this one began at 6.64 and the ball has fallen for 0.16 s.
    const double begin = first + std::floor((p_time - first) / BounceLength) * BounceLength;
    const double t = p_time - begin;
    if (t < FallLength + RiseLength) {
      const bool falls = t < FallLength;
      // The hand is taken at the moment of release or of the catch, so the ball moves straight up
      // and down even while the hand moves.
      const Vector3 hand = server.FreeHand(falls ? begin : begin + FallLength + RiseLength);
      const auto u = static_cast<float>(falls ? t / FallLength : 1 - (t - FallLength) / RiseLength);
      Vector3 position = hand;
      position.y =
          LerpUnclamped(hand.y - 0.04f, Court::BallRadius, falls ? 0.6f * u + 0.4f * u * u : 0.35f * u + 0.65f * u * u);
      return {position, 0, true, false};
    }
  }
  Vector3 hand = server.FreeHand(p_time);
  if (p_time < serve->time - LastCatch) hand.y -= 0.04f;
  return {hand, 0, true, false};
}

Vector3 PointFrames::EyesOn(int p_player, double p_time, bool p_coversNet) const {
  // Heads follow a ball more calmly than it flies.
  Vector3 sum;
  float weight = 0;
  // Seven moments within 0.15 s either way are averaged with weights 1, 2, 3, 4, 3, 2, 1.
  for (int i = -3; i <= 3; ++i) {
    const double time = p_time + i * 0.05;
    const PlannedStroke* last = nullptr;
    for (const PlannedStroke& stroke : _plan.strokes)
      if (stroke.time <= time) last = &stroke;
    const float share = 4.0f - static_cast<float>(std::abs(i));
    // Each plan begins and ends with a look at the net. Then all watch the server, who watches the receiver, and the
    // ball that he tosses.
    constexpr Vector3 Net{0, 1.2f, 0};
    const bool serves = p_player == _plan.server;
    const Vector3 opposite = _plan.ways[serves ? 1 - _plan.server : _plan.server].At(time) + Vector3{0, 1.3f, 0};
    Vector3 server = LerpUnclamped(Net, opposite, SmoothStep(0, 1, static_cast<float>(time - 0.3)));
    for (const BeforeServe& serve : _serves) {
      const float toss = SmoothStep(0, 1, static_cast<float>((time - serve.time + TossSeconds + 0.2) / 0.4));
      // The server's partner at the net keeps his eyes on the receiver and does not turn to the
      // toss.
      if (serves && !p_coversNet && toss > 0 && time < serve.time)
        server = LerpUnclamped(server, serve.struckAt + Vector3{0, 0.3f, 0}, toss);
    }
    Vector3 seen = server;
    if (last) {
      // From a dead ball the eyes go back to the net, and to the server before the next serve.
      const auto* bounce = last->path.Find(BallPath::Touch::Bounce);
      const bool isLast = last == &_plan.strokes.back();
      const bool isDead = isLast || (last + 1)->kind == StrokeKind::Serve;
      const double dead = isLast ? _plan.rallyEnd : bounce->time;
      // The gaze starts to leave 0.4 s after the ball is dead and has left it after 1.8 s, the
      // moment at which the path below is held.
      const float lost = isDead ? SmoothStep(0, 1, static_cast<float>((time - dead - 0.4) / 1.4)) : 0.0f;
      seen = LerpUnclamped(last->path.At(std::min(time, dead + 1.8)).position, isLast ? Vector3{0, 1.2f, 0} : server,
                           lost);
    }
    sum += seen * share;
    weight += share;
  }
  return sum / weight;
}

SampleFrame PointFrames::At(double p_time) const {
  SampleFrame frame;
  frame.time = _match.origins[_index] + std::llround(p_time * 1000);
  frame.people = {_players[0].At(p_time, EyesOn(0, p_time)), _players[1].At(p_time, EyesOn(1, p_time)),
                  MakeUmpire(EyesOn(-1, p_time))};
  for (std::size_t i = 0; i < _atNet.size(); ++i) {
    frame.people.push_back(_atNet[i].At(p_time, EyesOn(static_cast<int>(i), p_time, /*p_coversNet=*/true)));
    // The newcomer is last in the list, behind the umpire. If the second player of the side
    // strikes in this plan, the two change places, so an index means the same person in every
    // plan.
    if (_plan.arePartners[i]) std::swap(frame.people[i], frame.people.back());  // all keep their place
  }
  const Ball ball = BallAt(p_time);
  frame.hasBall = ball.isSeen;
  frame.ball = ball.position;
  frame.ballSpeed = ball.speed;
  frame.ballAlive = ball.isAlive;
  const SamplePoint& point = _match.points[_index];
  for (std::size_t i = 0; i < _plan.strokes.size(); ++i) {
    const PlannedStroke& stroke = _plan.strokes[i];
    if (std::abs(stroke.time - p_time) < 1e-4) {
      frame.ballEvent = SampleFrame::BallEvent::Shot;
      frame.shot = point.firstShot + static_cast<int>(i);
    }
    // A path may go on beyond the next stroke or the end of the rally, and contacts there must not
    // be reported. Where a stroke and a contact share a frame, the stroke wins.
    const double until = i + 1 < _plan.strokes.size() ? _plan.strokes[i + 1].time : _plan.rallyEnd + 0.001;
    for (const auto& contact : stroke.path.Contacts()) {
      if (!frame.hasBall) break;  // nobody follows it any more
      if (std::abs(contact.time - p_time) > 1e-4 || p_time > until || frame.shot >= 0) continue;
      frame.ballEvent =
          contact.kind == BallPath::Touch::Bounce ? SampleFrame::BallEvent::Bounce : SampleFrame::BallEvent::Net;
    }
  }
  return frame;
}

}  // namespace orlax::sample
