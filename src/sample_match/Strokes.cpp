/*
 * Builds the body positions for the moment of a stroke and for waiting, walking, sitting and
 * reacting. MakeContact fits a pose to the height of a ball: the kind of stroke picks the turns,
 * stance and arm, then the hand is placed so that the sweet spot lies on the ball. It works in
 * units of a body of size 1 and scales only the ball's place by the athlete's size at the end. The
 * functions in Poses return fixed positions, some of them made by changing another one.
 */
#include "sample_match/Strokes.h"

#include <algorithm>

#include "sample_match/Figure.h"

namespace orlax::sample {

namespace {

// The racket is stored as given; only the face is worked out from its unit vector.
Pose With(Pose p_pose, Vector3 p_hand, Vector3 p_racket) {
  p_pose.hand = p_hand;
  p_pose.racket = p_racket;
  p_pose.face = UprightFace(p_racket.Normalised());
  return p_pose;
}

/// From the neck to the shoulder of a turned chest; 1 for the side of the racket, -1 for the other.
Vector3 ShoulderFromNeck(const Pose& p_pose, float p_side) {
  // A positive turn takes the racket's shoulder back, and a positive tilt lowers it. At the
  // serve's tilt of -24 the sine is about -0.41, so that shoulder rises by 0.41 of Body::Shoulder
  // and the other sinks as much.
  const float turn = p_pose.chestTurn * DegreesToRadians;
  return {Body::Shoulder * std::cos(turn) * p_side,
          -Body::ShoulderDrop + Body::Shoulder * p_side * -std::sin(p_pose.tilt * DegreesToRadians),
          -Body::Shoulder * std::sin(turn) * p_side};
}

}  // namespace

Contact MakeContact(StrokeKind p_kind, const Athlete& p_athlete, float p_ballHeight) {
  const float height = p_ballHeight / p_athlete.Size();
  // Positive for balls below 1.0. A height of 0.5 gives low 0.5, hence crouch 0.27 and lean 21; a
  // height of 1.0 gives 0.12 and 10.
  const float low = std::clamp(1.0f - height, -0.5f, 0.8f);
  Pose pose;
  // The racket is level for a ball at 1.05 and tips down below it: a height of 0.5 gives -24.75
  // degrees. The limits hold before the switch adds its 8 or 30 degrees.
  float tip = std::clamp((height - 1.05f) * 45.0f, -38.0f, 28.0f) * DegreesToRadians;
  Vector3 reach;        // level direction from the shoulder to the hand
  float length = 0.6f;  // of the arm then
  float side = 1;
  pose.crouch = std::clamp(0.12f + low * 0.3f, 0.04f, 0.34f);
  pose.lean = std::clamp(10.0f + low * 22.0f, 4.0f, 28.0f);
  pose.stanceWidth = 0.62f;
  pose.elbowOut = 0.5f;
  switch (p_kind) {
    case StrokeKind::Forehand:
      pose.chestTurn = 12;
      pose.hipTurn = 5;
      pose.tilt = 4;
      pose.stanceAhead = -0.28f;
      pose.offHand = {-0.28f, -0.25f, 0.18f};
      reach = {0.52f, 0, 0.85f};
      break;
    case StrokeKind::Backhand:
    case StrokeKind::Slice:
      side = -1;
      pose.stanceAhead = 0.32f;
      // A slice takes the other branch even for a player with a two-handed backhand, and SwingOf
      // chooses the same way.
      if (p_kind == StrokeKind::Backhand && p_athlete.hasTwoHandedBackhand) {
        pose.chestTurn = -22;
        pose.hipTurn = -18;
        pose.offOnRacket = 1;
        reach = {-0.62f, 0, 0.78f};
        length = 0.50f;
      } else {
        pose.chestTurn = -62;
        pose.hipTurn = -42;
        pose.offHand = {-0.42f, -0.28f, -0.32f};
        reach = {-0.30f, 0, 0.95f};
        length = 0.64f;
        if (p_kind == StrokeKind::Slice) tip += 8 * DegreesToRadians;
      }
      break;
    case StrokeKind::ForehandVolley:
      pose.chestTurn = 22;
      pose.hipTurn = 15;
      pose.stanceAhead = -0.4f;
      pose.offHand = {-0.22f, -0.2f, 0.35f};
      reach = {0.45f, 0, 0.9f};
      length = 0.56f;
      tip += 30 * DegreesToRadians;
      break;
    case StrokeKind::BackhandVolley:
      side = -1;
      pose.chestTurn = -40;
      pose.hipTurn = -30;
      pose.stanceAhead = 0.4f;
      pose.offHand = {-0.38f, -0.22f, -0.12f};
      reach = {-0.28f, 0, 0.95f};
      length = 0.58f;
      tip += 30 * DegreesToRadians;
      break;
    case StrokeKind::Serve: {
      // This replaces the whole pose, so p_ballHeight has no say in a serve.
      pose = {.crouch = -0.05f, .hipTurn = 14, .chestTurn = 8, .lean = 14, .tilt = -24};
      pose.racket = Vector3{-0.16f, 0.97f, 0.10f}.Normalised();
      pose.face = {0, -0.2f, 1};
      pose.offHand = {0.04f, -0.30f, 0.26f};
      pose.elbowOut = 0.7f;
      pose.stanceWidth = 0.34f;
      pose.stanceAhead = -0.34f;
      // The ball is right above the shoulder and a little ahead.
      const Vector3 ball = ShoulderFromNeck(pose, 1) + Vector3{0.05f, 0.97f, 0.2f}.Normalised() * 0.66f +
                           Vector3{-0.05f, 0.97f, 0.2f}.Normalised() * Racket::Sweetspot;
      // The racket does not point along the line on which the ball was laid out, so the hand is
      // worked back from the ball.
      pose.hand = ball - pose.racket * Racket::Sweetspot;
      // The jump is added before scaling, so a taller server also jumps higher.
      return {pose, (NeckAboveRoot(pose) + ball + Vector3{0, ServeJump, 0}) * p_athlete.Size()};
    }
  }

  pose.racket = Vector3{side * std::cos(tip), std::sin(tip), 0.10f}.Normalised();
  pose.face = {0, 0, 1};
  const Vector3 neck = NeckAboveRoot(pose);
  const Vector3 shoulder = ShoulderFromNeck(pose, 1);
  // The hand's height is solved first. No reach has a y part, so the ball comes out at exactly
  // p_ballHeight.
  const float up = height - pose.racket.y * Racket::Sweetspot - neck.y;
  // What the arm has left for the level way: 0.6 long and 0.3 up or down leaves about 0.52. For a
  // ball out of reach the floor of 0.03 keeps the root real and the hand some 0.17 out, and the
  // arm is stretched instead.
  const float level = std::sqrt(std::max(length * length - (up - shoulder.y) * (up - shoulder.y), 0.03f));
  pose.hand = Vector3{shoulder.x, up, shoulder.z} + reach.Normalised() * level;
  Vector3 ball = (neck + pose.hand + pose.racket * Racket::Sweetspot) * p_athlete.Size();
  return {pose, ball};
}

namespace Poses {

Pose Stand() {
  return With({.crouch = -0.012f, .elbowOut = 0.35f}, {0.26f, -0.65f, 0.05f}, {0.05f, -0.38f, 0.92f});
}

Pose Walk() {
  // Starts from Stand, so a change there also reaches the walk.
  Pose pose = Stand();
  pose.crouch = -0.002f;
  pose.lean = 4;
  pose.armSwing = 1;
  pose.stanceWidth = 0.20f;
  pose.gaze = 0.25f;
  return pose;
}

Pose Ready() {
  Pose pose = With({.crouch = 0.13f, .lean = 16, .offOnRacket = 1, .offGrip = 0.14f, .elbowOut = 0.75f},
                   {0.16f, -0.42f, 0.28f}, {-0.42f, 0.52f, 0.72f});
  pose.stanceWidth = 0.62f;
  return pose;
}

Pose Receive() {
  Pose pose = Ready();
  pose.crouch = 0.21f;
  pose.lean = 25;
  pose.hand = {0.16f, -0.44f, 0.32f};
  pose.stanceWidth = 0.78f;
  return pose;
}

Pose NetReady() {
  Pose pose = Ready();
  pose.hand = {0.15f, -0.32f, 0.36f};
  pose.racket = Vector3{-0.3f, 0.65f, 0.7f}.Normalised();
  return pose;
}

Pose Recover() {
  Pose pose = Ready();
  pose.crouch = 0.05f;
  pose.lean = 9;
  pose.stanceWidth = 0.45f;
  return pose;
}

Pose BounceBall() {
  Pose pose = With({.crouch = 0.05f, .hipTurn = 50, .chestTurn = 48, .lean = 18, .tilt = 6, .elbowOut = 0.4f},
                   {0.40f, -0.48f, 0.12f}, {0.05f, -0.45f, 0.9f});
  pose.offHand = {0.06f, -0.52f, 0.42f};
  pose.stanceWidth = 0.26f;
  pose.stanceAhead = -0.42f;
  return pose;
}

Pose Sit() {
  Pose pose = With({.crouch = 0.40f, .lean = 12, .elbowOut = 0.5f}, {0.22f, -0.42f, 0.34f}, {-0.75f, -0.10f, 0.65f});
  pose.offHand = {-0.2f, -0.44f, 0.36f};
  pose.stanceWidth = 0.36f;
  pose.feetAhead = 0.42f;
  pose.gaze = 0;
  return pose;
}

Pose FistPump() {
  Pose pose = With({.crouch = 0.08f, .lean = 10, .elbowOut = 0.4f}, {0.30f, -0.55f, 0.1f}, {0.2f, -0.5f, 0.8f});
  pose.offHand = {-0.20f, -0.12f, 0.30f};
  pose.stanceWidth = 0.5f;
  return pose;
}

Pose Disappointed() {
  Pose pose = With({.crouch = 0.03f, .lean = 16, .elbowOut = 0.2f}, {0.28f, -0.60f, 0.14f}, {0.0f, -0.85f, 0.5f});
  pose.offHand = {-0.30f, -0.42f, 0.02f};
  pose.gaze = 0;
  return pose;
}

}  // namespace Poses

}  // namespace orlax::sample
