/*
 * Works out a player's figure at any time of one plan. PoseAt tells how the body is held, StanceAt
 * where and how high it stands, and At joins both, with a height for the hips, into joints. The
 * constructor ends with MeetBalls, which itself calls At and therefore needs the body plan and the
 * footwork to be complete.
 */
#include "sample_match/Motion.h"

#include <algorithm>

#include "sample_match/SampleJoints.h"
#include "sample_match/StepPlanner.h"

namespace orlax::sample {

// The partner is meant if exactly one of two things holds: the player covers the net, or the
// pair's partner is the striker. The footwork is planned from `_body`, so that member has to be
// initialised first. `_restless` is the time since the match's start, shifted by 1.7 for the
// second player so that the two don't sway in step.
PlayerMotion::PlayerMotion(const MatchPlan& p_match, std::size_t p_plan, int p_player, bool p_coversNet)
    : _body(
          (p_coversNet != p_match.plans[p_plan].arePartners[p_player] ? p_match.partners : p_match.athletes)[p_player],
          (p_coversNet ? p_match.netPlans : p_match.plans)[p_plan], p_player),
      _restless(static_cast<double>(p_match.origins[p_plan] - p_match.start) * 0.001 + p_player * 1.7),
      _footwork(StepPlanner(_body).Plan()) {
  MeetBalls();
}

Pose PlayerMotion::PoseAt(double p_time) const {
  Pose pose = _body.poses.At(p_time);
  const auto [run, share] = _body.RunTurn(p_time);
  pose.hipTurn = LerpUnclamped(pose.hipTurn, run, share);
  // Runners lean into their start and against their stop.
  const BodyAxes body = _body.AxesAt(p_time);
  const Vector3 push = body.ToBody(_body.way.Acceleration(p_time));
  // tanh keeps the lean within 11 however hard the push: an acceleration of 9 gives about 8.4.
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
  stance.root = _body.way.At(p_time);
  stance.facing = _body.turns.At(p_time).degrees;
  stance.feet = _footwork.At(p_time);
  stance.rise = _footwork.RiseAt(p_time) * _body.athlete.Size();
  for (const PlannedStroke& stroke : _body.plan.strokes) {
    if (stroke.player != _body.player) {
      // A small hop around the opponent's stroke, in the air just before it and down again shortly
      // after.
      stance.rise += 0.05f * Bump(p_time, stroke.time - SplitLift - 0.06, stroke.time + SplitLand + 0.04);
      if (stroke.kind == StrokeKind::Serve) {
        // Who waits for a serve rocks from foot to foot.
        const auto clock = static_cast<float>(stroke.time - p_time);
        stance.root.z += 0.045f * std::sin(clock * 6.5f) * Bump(p_time, stroke.time - 2.8, stroke.time - 0.15);
      }
    } else if (stroke.kind == StrokeKind::Serve) {
      stance.rise += 2.2f * ServeJump * _body.athlete.Size() * Bump(p_time, stroke.time - 0.18, stroke.time + 0.30);
    }
  }
  return stance;
}

void PlayerMotion::MeetBalls() {
  const float size = _body.athlete.Size();
  for (const PlannedStroke& stroke : _body.plan.strokes) {
    if (stroke.player != _body.player) continue;
    Pose* key = _body.poses.Find(stroke.time);
    if (!key) continue;
    const SampleFrame::Person person = At(stroke.time, stroke.ball);
    const BodyAxes body = _body.AxesAt(stroke.time);
    // The hand has to be one length to the sweet spot behind the ball, against the direction of
    // the racket.
    const Vector3 hand = stroke.ball - body.ToWorld(key->racket) * Racket::Sweetspot;
    const Pose now = PoseAt(stroke.time);
    // The key is relative to the neck, in the body's axes and for a body of size 1. PoseAt adds
    // its small movements on top of the key, so they are taken off here: if it raises the hand by
    // 0.004, the key gets 0.004 less and the strings still meet the ball.
    key->hand = body.ToBody(hand - *person.Find(Joints::Neck)) / size - (now.hand - _body.poses.At(stroke.time).hand);
  }
  _body.poses.Finish();
}

SampleFrame::Person PlayerMotion::At(double p_time, Vector3 p_lookAt) const {
  Stance stance = StanceAt(p_time);
  stance.lookAt = p_lookAt;
  // Legs that must reach far pull the hips down at once. The lowest height nearby, smoothed, makes a soft dip of that,
  // which no leg finds too high.
  constexpr int Reach = 2;
  // Nine heights, from four frames before the time to four after it. The loop below averages the
  // lowest of five neighbours for each of five windows. Each window includes the middle one, the
  // present, so the mean can't be above the height that is right now.
  std::array<float, 4 * Reach + 1> heights;
  for (int i = 0; i < static_cast<int>(heights.size()); ++i) {
    // Near the ends of the plan the first or last time is used repeatedly instead of one outside
    // it.
    const double time = std::clamp(p_time + (i - 2 * Reach) * FrameSeconds, 0.0, _body.plan.length);
    heights[static_cast<std::size_t>(i)] = HipsHeight(_body.athlete, PoseAt(time), StanceAt(time));
  }
  float sum = 0;
  for (int i = 0; i <= 2 * Reach; ++i)
    sum += *std::min_element(heights.begin() + i, heights.begin() + i + 2 * Reach + 1);
  const Pose pose = PoseAt(p_time);
  // A foot that is left behind comes along rather than pull its owner to his knees.
  const float lowest = (Body::HipHeight - std::max(pose.crouch, 0.35f) - 0.03f) * _body.athlete.Size();
  stance.hipsHeight = std::max(sum / (2 * Reach + 1), lowest);
  return MakeFigure(_body.athlete, pose, stance);
}

Vector3 PlayerMotion::FreeHand(double p_time) const {
  const SampleFrame::Person person = At(p_time, {});
  const bool isLeft = !_body.athlete.isLeftHanded;
  return (*person.Find(isLeft ? Joints::LeftThumb : Joints::RightThumb) +
          *person.Find(isLeft ? Joints::LeftPinky : Joints::RightPinky)) *
         0.5f;
}

}  // namespace orlax::sample
