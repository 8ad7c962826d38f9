/*
 * Bends a player's body to the action he is doing, such as a kick, a dive or a cheer. One method
 * changes the pose of trunk and arms, the other the stance of the feet; both ask the play for the
 * same action and the same strength, so that the halves of the body agree. Both work on what they
 * are given and blend it towards the action, so the ordinary movement must be filled in before.
 * Without an action they change nothing.
 */
#include <algorithm>
#include <cmath>

#include "sample_match/teams/TeamBody.h"

namespace orlax::sample {

namespace {

using enum TeamPlay::Act;

/// Up and down again within an action.
float Swell(float p_share) {
  // The squared sine is 0 at both ends and 1 in the middle, and it starts and stops without a
  // jerk. At a quarter it is 0.5.
  const float s = std::sin(Clamp01(p_share) * Pi);
  return s * s;
}

// From 0 at the start to 1 at the end; an action must last longer than nothing, as its length is
// divided by. A kick from 0.1 to 0.7 is at 0.5 when the ball leaves at 0.4.
float ShareOf(const TeamPlay::Action& p_action, double p_time) {
  return static_cast<float>((TeamPlay::Within(p_time) - p_action.from) / (p_action.until - p_action.from));
}

}  // namespace

void TeamBody::Act(Pose& p_pose, double p_time) const {
  const TeamPlay::Action* action = _play.ActionAt(_index, p_time);
  if (!action) return;
  const float share = ShareOf(*action, p_time), much = _play.Doing(_index, action->act, p_time);
  // Blends towards fixed values. At much = 0 the pose stays as it was, at 1 it is all the
  // action's.
  const auto bend = [&](float p_crouch, float p_lean) {
    p_pose.crouch = LerpUnclamped(p_pose.crouch, p_crouch, much);
    p_pose.lean = LerpUnclamped(p_pose.lean, p_lean, much);
  };
  const auto reach = [&](Vector3 p_right, Vector3 p_left) {
    p_pose.hand = LerpUnclamped(p_pose.hand, p_right, much);
    p_pose.offHand = LerpUnclamped(p_pose.offHand, p_left, much);
    // The swing of running fades as the hands take their place, or it would shake them.
    p_pose.armSwing *= 1 - much;
  };
  switch (action->act) {
    case Cheer: {
      // The index shifts the wave, so that players who cheer together don't move in step.
      const float wave = std::sin(static_cast<float>(p_time + _index * 1.7) * 9) * 0.06f;
      bend(p_pose.crouch, 0);
      reach({0.34f, 0.46f + wave, 0.12f}, {-0.34f, 0.46f - wave, 0.12f});
      break;
    }
    case Throw:
      if (_play.carry == TeamPlay::Carry::Dribble) {
        // The dip fills the first half of the action, deepest at a quarter. The jump itself is
        // added to the stance.
        p_pose.crouch += 0.12f * Swell(std::min(share * 2, 1.0f));  // before the jump
        break;
      }
      // The right hand aims at where it already is and so stays; only the left one goes forward.
      // The turn of the chest follows from the next case.
      reach(p_pose.hand, {-0.26f, -0.16f, 0.36f});
      [[fallthrough]];
    case Shoot:  // the shoulder goes back and comes through
      // 28 degrees one way at a quarter, none in the middle, 28 the other way at three quarters.
      p_pose.chestTurn += 28 * std::sin(share * 2 * Pi);
      break;
    case Kick:
      // The trunk goes back and over the ball, the arms out.
      p_pose.lean -= 14 * Swell(share);
      p_pose.tilt += 8 * Swell(share);
      p_pose.offHand += Vector3{-0.25f, 0.25f, 0.05f} * Swell(share);
      break;
    case Save:
      bend(0.46f, 14);
      break;
    case Crouch:
      bend(0.40f, 76);
      reach({0.10f, -0.60f, 0.17f}, {-0.17f, -0.26f, 0.06f});
      break;
    case Block:
      bend(0.13f, 24);
      reach({0.15f, -0.10f, 0.50f}, {-0.15f, -0.10f, 0.50f});
      break;
    case Fall:
      bend(0.72f, 80);
      reach({0.20f, 0.02f, 0.40f}, {-0.24f, 0.0f, 0.42f});
      break;
    case Dive: {
      // He comes down from 0.35 to 0.65 seconds after the start, and the crouch deepens from 0.40
      // to 0.74 with it.
      const float landing = SmoothStep(0, 1, static_cast<float>(TeamPlay::Within(p_time) - action->from - 0.35) / 0.3f);
      bend(LerpUnclamped(0.40f, 0.74f, landing), 0);
      p_pose.tilt = LerpUnclamped(p_pose.tilt, action->side * 74, much);
      const Vector3 first{action->side * 0.62f, 0.16f, 0.08f}, second{action->side * 0.54f, 0.30f, 0.14f};
      // The hand on the side of the dive reaches farthest. reach takes the right hand first, so a
      // dive to the left swaps the two.
      action->side > 0 ? reach(first, second) : reach(second, first);
      break;
    }
  }
}

void TeamBody::Act(Stance& p_stance, double p_time) const {
  const TeamPlay::Action* action = _play.ActionAt(_index, p_time);
  if (!action) return;
  const float size = _player.body.Size(), much = _play.Doing(_index, action->act, p_time);
  const BodyAxes body = BodyAxes::Facing(p_stance.facing, false);
  /// The legs lie on the ground, in the body's axes.
  const auto lie = [&](Vector3 p_right, Vector3 p_left, float p_heel) {
    // The places are offsets from the root for a body of size 1. The feet also lose their weight,
    // since they no longer carry him.
    for (const auto& [foot, place] : {std::pair{&p_stance.feet[0], p_right}, {&p_stance.feet[1], p_left}}) {
      foot->ball = LerpUnclamped(foot->ball, p_stance.root + body.ToWorld(place * size), much);
      foot->heel = LerpUnclamped(foot->heel, p_heel, much);
      foot->weight *= 1 - much;
    }
  };
  if (action->act == Kick) {
    // The foot goes far back, then through the ball.
    const float share = ShareOf(*action, p_time), kicks = SmoothStep(0, 1, std::min(share, 1 - share) * 6);
    // How far the foot is in front of the body: about -0.48 at a sixth of the action, 0.36 in the
    // middle, when the ball leaves. The blend is full between a sixth and five sixths, so the jump
    // back to the ordinary step isn't seen.
    const float swing = -std::cos(share * 2 * Pi) * 0.25f + (share - 0.42f) * 1.4f;
    Foot& foot = p_stance.feet[0];
    foot.ball =
        LerpUnclamped(foot.ball, p_stance.root + body.ToWorld({0.12f, 0.06f + std::abs(swing) * 0.45f, swing}), kicks);
    foot.heel = LerpUnclamped(foot.heel, swing < 0 ? 70.0f : 10.0f, kicks);
    foot.weight *= 1 - kicks;
  } else if (action->act == Throw) {
    const float jump = _play.JumpAt(_index, p_time);
    // Body and feet rise by the same amount; lifting only one would stretch or fold the legs.
    p_stance.rise += jump;
    for (Foot& foot : p_stance.feet) {
      foot.ball.y += jump;
      foot.heel += jump * 150;
    }
  } else if (action->act == Dive) {
    // The legs trail on the side away from the dive: for side 1 both lie at x = -0.84.
    const float behind = -0.84f * action->side;
    lie({behind, 0.10f, 0.12f}, {behind, 0.10f, -0.08f}, 40);
  } else if (action->act == Fall) {
    // Stretched out behind him, to fit the forward lean that the pose gets for a fall.
    lie({0.16f, 0, -0.86f}, {-0.12f, 0, -0.86f}, 85);
  }
}

}  // namespace orlax::sample
