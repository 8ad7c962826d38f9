#pragma once

#include "sample_match/Bodies.h"
#include "sample_match/Pose.h"

namespace orlax::sample {

enum class StrokeKind { Serve, Forehand, Backhand, Slice, ForehandVolley, BackhandVolley };

constexpr bool IsForehand(StrokeKind p_kind) {
  return p_kind == StrokeKind::Forehand || p_kind == StrokeKind::ForehandVolley;
}
constexpr bool IsVolley(StrokeKind p_kind) {
  return p_kind == StrokeKind::ForehandVolley || p_kind == StrokeKind::BackhandVolley;
}

/// How the strings meet a ball at some height.
struct Contact {
  Pose pose;
  Vector3 ballFromRoot;  // in body axes and metres; where a player has to stand
};
Contact MakeContact(StrokeKind p_kind, const Athlete& p_athlete, float p_ballHeight);

/// How high a server's feet leave the ground at the stroke, in metres for 1.85 m.
inline constexpr float ServeJump = 0.095f;
/// Seconds from the toss out of the hand to the stroke, and where the ball is then, from the neck.
inline constexpr double TossSeconds = 0.92;

namespace Poses {

Pose Stand();
Pose Walk();
/// Waits for the other's stroke.
Pose Ready();
/// Waits for a serve, lower.
Pose Receive();
Pose NetReady();
/// Carries the racket before the body after a swing.
Pose Recover();
/// Bounces the ball before a serve.
Pose BounceBall();
Pose Sit();
Pose FistPump();
Pose Disappointed();

}  // namespace Poses

}  // namespace orlax::sample
