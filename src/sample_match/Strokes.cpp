#include "sample_match/Strokes.h"

#include <algorithm>

#include "sample_match/Figure.h"

namespace orlax::sample {

namespace {

/// The strings stand upright when the racket is carried around the body.
Vector3 UprightFace(Vector3 p_racket) {
  return {-p_racket.z, 0, p_racket.x};
}

Pose With(Pose p_pose, Vector3 p_hand, Vector3 p_racket) {
  p_pose.hand = p_hand;
  p_pose.racket = p_racket;
  p_pose.face = UprightFace(p_racket.Normalised());
  return p_pose;
}

/// From the neck to the shoulder of a turned chest; 1 for the side of the racket, -1 for the other.
Vector3 ShoulderFromNeck(const Pose& p_pose, float p_side) {
  const float turn = p_pose.chestTurn * DegreesToRadians;
  return {Body::Shoulder * std::cos(turn) * p_side,
          -Body::ShoulderDrop + Body::Shoulder * p_side * -std::sin(p_pose.tilt * DegreesToRadians),
          -Body::Shoulder * std::sin(turn) * p_side};
}

}  // namespace

Contact MakeContact(StrokeKind p_kind, const Athlete& p_athlete, float p_ballHeight) {
  const float height = p_ballHeight / p_athlete.Size();
  const float low = std::clamp(1.0f - height, -0.5f, 0.8f);
  Pose pose;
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
      pose.hand = ball - pose.racket * Racket::Sweetspot;
      return {pose, (NeckAboveRoot(pose) + ball + Vector3{0, ServeJump, 0}) * p_athlete.Size()};
    }
  }

  pose.racket = Vector3{side * std::cos(tip), std::sin(tip), 0.10f}.Normalised();
  pose.face = {0, 0, 1};
  const Vector3 neck = NeckAboveRoot(pose);
  const Vector3 shoulder = ShoulderFromNeck(pose, 1);
  const float up = height - pose.racket.y * Racket::Sweetspot - neck.y;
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

namespace {

/// A pose on the way of a swing: the legs and the stance of the stroke, another trunk and other hands.
struct SwingKey {
  float time;  // from the stroke
  float hipTurn, chestTurn;
  Vector3 hand, racket;
  Vector3 offHand = {};
  float offOnRacket = 0, offGrip = 0.14f;
  float lower = 0;  // more crouch than at the stroke
  float tilt = 0;
  float elbowOut = 0.5f;
};

using Swing = std::vector<SwingKey>;

const Swing& ForehandSwing() {
  static const Swing swing = {
      {.time = -0.72f,
       .hipTurn = 30,
       .chestTurn = 45,
       .hand = {0.22f, -0.20f, 0.30f},
       .racket = {0.05f, 0.85f, 0.35f},
       .offOnRacket = 1,
       .lower = 0.02f,
       .elbowOut = 0.8f},
      {.time = -0.42f,
       .hipTurn = 48,
       .chestTurn = 82,
       .hand = {0.52f, -0.04f, -0.22f},
       .racket = {0.1f, 0.85f, -0.35f},
       .offHand = {0.28f, -0.16f, 0.46f},
       .lower = 0.07f,
       .tilt = 2,
       .elbowOut = 0.9f},
      {.time = -0.19f,
       .hipTurn = 42,
       .chestTurn = 78,
       .hand = {0.52f, -0.38f, -0.44f},
       .racket = {0.25f, 0.05f, -0.95f},
       .offHand = {0.08f, -0.20f, 0.50f},
       .lower = 0.06f,
       .tilt = 5,
       .elbowOut = 0.6f},
      {.time = -0.08f,
       .hipTurn = 24,
       .chestTurn = 44,
       .hand = {0.56f, -0.50f, -0.06f},
       .racket = {0.62f, -0.42f, -0.66f},
       .offHand = {-0.16f, -0.22f, 0.36f},
       .lower = 0.02f,
       .tilt = 5},
      // the stroke
      {.time = 0.07f,
       .hipTurn = -6,
       .chestTurn = -16,
       .hand = {0.28f, -0.12f, 0.62f},
       .racket = {0.42f, 0.55f, 0.72f},
       .offHand = {-0.26f, -0.22f, 0.16f},
       .lower = -0.03f,
       .tilt = 2,
       .elbowOut = 0.6f},
      {.time = 0.15f,
       .hipTurn = -14,
       .chestTurn = -38,
       .hand = {-0.02f, 0.06f, 0.50f},
       .racket = {-0.55f, 0.70f, 0.45f},
       .offHand = {-0.24f, -0.20f, 0.18f},
       .lower = -0.04f,
       .elbowOut = 0.9f},
      {.time = 0.27f,
       .hipTurn = -20,
       .chestTurn = -52,
       .hand = {-0.22f, 0.06f, 0.30f},
       .racket = {-0.62f, -0.05f, -0.78f},
       .offHand = {-0.20f, -0.16f, 0.22f},
       .lower = -0.03f,
       .elbowOut = 1.0f},
      {.time = 0.42f,
       .hipTurn = -16,
       .chestTurn = -42,
       .hand = {-0.18f, -0.04f, 0.34f},
       .racket = {-0.70f, -0.20f, -0.62f},
       .offHand = {-0.16f, -0.20f, 0.30f},
       .lower = -0.01f,
       .elbowOut = 0.9f},
  };
  return swing;
}

const Swing& TwoHandedSwing() {
  static const Swing swing = {
      {.time = -0.70f,
       .hipTurn = -28,
       .chestTurn = -42,
       .hand = {-0.08f, -0.30f, 0.34f},
       .racket = {-0.40f, 0.65f, 0.55f},
       .offOnRacket = 1,
       .offGrip = 0.16f,
       .lower = 0.02f,
       .elbowOut = 0.7f},
      {.time = -0.40f,
       .hipTurn = -48,
       .chestTurn = -88,
       .hand = {-0.34f, -0.26f, 0.02f},
       .racket = {-0.35f, 0.50f, -0.72f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = 0.06f,
       .tilt = -2,
       .elbowOut = 0.6f},
      {.time = -0.18f,
       .hipTurn = -42,
       .chestTurn = -76,
       .hand = {-0.38f, -0.50f, 0.00f},
       .racket = {-0.35f, -0.38f, -0.85f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = 0.05f,
       .tilt = -4},
      {.time = -0.07f,
       .hipTurn = -30,
       .chestTurn = -48,
       .hand = {-0.28f, -0.48f, 0.22f},
       .racket = {-0.72f, -0.40f, -0.50f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = 0.02f,
       .tilt = -3},
      // the stroke
      {.time = 0.07f,
       .hipTurn = -8,
       .chestTurn = 4,
       .hand = {0.06f, -0.16f, 0.54f},
       .racket = {-0.40f, 0.35f, 0.84f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = -0.03f,
       .elbowOut = 0.7f},
      {.time = 0.16f,
       .hipTurn = 2,
       .chestTurn = 26,
       .hand = {0.22f, 0.00f, 0.42f},
       .racket = {0.20f, 0.86f, 0.45f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = -0.04f,
       .elbowOut = 0.9f},
      {.time = 0.28f,
       .hipTurn = 8,
       .chestTurn = 42,
       .hand = {0.30f, 0.02f, 0.24f},
       .racket = {0.35f, 0.72f, -0.60f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = -0.03f,
       .elbowOut = 1.0f},
      {.time = 0.42f,
       .hipTurn = 6,
       .chestTurn = 34,
       .hand = {0.28f, -0.08f, 0.26f},
       .racket = {0.38f, 0.72f, -0.50f},
       .offOnRacket = 1,
       .offGrip = 0.11f,
       .lower = -0.01f,
       .elbowOut = 0.9f},
  };
  return swing;
}

const Swing& OneHandedSwing() {
  static const Swing swing = {
      {.time = -0.72f,
       .hipTurn = -30,
       .chestTurn = -48,
       .hand = {-0.12f, -0.22f, 0.30f},
       .racket = {-0.25f, 0.85f, 0.30f},
       .offOnRacket = 1,
       .lower = 0.02f,
       .elbowOut = 0.6f},
      {.time = -0.42f,
       .hipTurn = -58,
       .chestTurn = -104,
       .hand = {-0.40f, -0.10f, 0.00f},
       .racket = {-0.10f, 0.80f, -0.55f},
       .offOnRacket = 1,
       .offGrip = 0.14f,
       .lower = 0.06f,
       .tilt = -2},
      {.time = -0.19f,
       .hipTurn = -56,
       .chestTurn = -98,
       .hand = {-0.42f, -0.48f, 0.02f},
       .racket = {-0.25f, -0.15f, -0.95f},
       .offOnRacket = 1,
       .offGrip = 0.14f,
       .lower = 0.05f,
       .tilt = -4,
       .elbowOut = 0.3f},
      {.time = -0.08f,
       .hipTurn = -48,
       .chestTurn = -78,
       .hand = {-0.30f, -0.54f, 0.30f},
       .racket = {-0.70f, -0.40f, -0.58f},
       .offHand = {-0.38f, -0.43f, -0.03f},
       .offGrip = 0.14f,
       .lower = 0.02f,
       .tilt = -3,
       .elbowOut = 0.3f},
      // the stroke
      {.time = 0.07f,
       .hipTurn = -38,
       .chestTurn = -54,
       .hand = {0.08f, -0.12f, 0.62f},
       .racket = {-0.45f, 0.35f, 0.80f},
       .offHand = {-0.44f, -0.22f, -0.42f},
       .offGrip = 0.14f,
       .lower = -0.02f,
       .elbowOut = 0.4f},
      {.time = 0.17f,
       .hipTurn = -32,
       .chestTurn = -40,
       .hand = {0.34f, 0.22f, 0.48f},
       .racket = {0.20f, 0.95f, 0.25f},
       .offHand = {-0.46f, -0.18f, -0.46f},
       .offGrip = 0.14f,
       .lower = -0.03f,
       .elbowOut = 0.6f},
      {.time = 0.30f,
       .hipTurn = -28,
       .chestTurn = -32,
       .hand = {0.50f, 0.34f, 0.22f},
       .racket = {0.35f, 0.85f, -0.40f},
       .offHand = {-0.46f, -0.20f, -0.42f},
       .offGrip = 0.14f,
       .lower = -0.03f,
       .elbowOut = 0.7f},
      {.time = 0.44f,
       .hipTurn = -20,
       .chestTurn = -24,
       .hand = {0.46f, 0.18f, 0.24f},
       .racket = {0.25f, 0.95f, -0.15f},
       .offHand = {-0.48f, -0.26f, 0.08f},
       .offGrip = 0.14f,
       .lower = -0.01f,
       .elbowOut = 0.7f},
  };
  return swing;
}

const Swing& SliceSwing() {
  static const Swing swing = {
      {.time = -0.68f,
       .hipTurn = -30,
       .chestTurn = -46,
       .hand = {-0.12f, -0.18f, 0.30f},
       .racket = {-0.20f, 0.88f, 0.25f},
       .offOnRacket = 1,
       .lower = 0.02f,
       .elbowOut = 0.6f},
      {.time = -0.38f,
       .hipTurn = -52,
       .chestTurn = -96,
       .hand = {-0.34f, 0.06f, 0.02f},
       .racket = {0.05f, 0.75f, -0.62f},
       .offOnRacket = 1,
       .offGrip = 0.14f,
       .lower = 0.04f,
       .elbowOut = 0.7f},
      {.time = -0.12f,
       .hipTurn = -48,
       .chestTurn = -80,
       .hand = {-0.32f, -0.12f, 0.24f},
       .racket = {-0.55f, 0.45f, -0.60f},
       .offHand = {-0.40f, -0.30f, 0.00f},
       .offGrip = 0.14f,
       .lower = 0.03f},
      // the stroke
      {.time = 0.12f,
       .hipTurn = -40,
       .chestTurn = -58,
       .hand = {0.06f, -0.52f, 0.58f},
       .racket = {-0.60f, 0.05f, 0.78f},
       .offHand = {-0.46f, -0.26f, -0.36f},
       .offGrip = 0.14f,
       .lower = 0.03f,
       .elbowOut = 0.3f},
      {.time = 0.30f,
       .hipTurn = -32,
       .chestTurn = -46,
       .hand = {0.30f, -0.40f, 0.56f},
       .racket = {0.10f, 0.30f, 0.92f},
       .offHand = {-0.50f, -0.28f, -0.02f},
       .offGrip = 0.14f,
       .lower = 0.02f,
       .elbowOut = 0.3f},
  };
  return swing;
}

const Swing& ForehandVolleySwing() {
  static const Swing swing = {
      {.time = -0.24f,
       .hipTurn = 26,
       .chestTurn = 42,
       .hand = {0.34f, -0.10f, 0.26f},
       .racket = {0.35f, 0.85f, 0.10f},
       .offHand = {-0.02f, -0.14f, 0.44f},
       .lower = 0.02f,
       .elbowOut = 0.7f},
      // the stroke
      {.time = 0.10f,
       .hipTurn = 8,
       .chestTurn = 10,
       .hand = {0.26f, -0.34f, 0.60f},
       .racket = {0.50f, 0.55f, 0.65f},
       .offHand = {-0.24f, -0.2f, 0.32f},
       .lower = 0.02f,
       .elbowOut = 0.6f},
  };
  return swing;
}

const Swing& BackhandVolleySwing() {
  static const Swing swing = {
      {.time = -0.24f,
       .hipTurn = -34,
       .chestTurn = -58,
       .hand = {-0.20f, -0.08f, 0.30f},
       .racket = {-0.30f, 0.85f, 0.00f},
       .offOnRacket = 1,
       .offGrip = 0.14f,
       .lower = 0.02f,
       .elbowOut = 0.7f},
      // the stroke
      {.time = 0.10f,
       .hipTurn = -26,
       .chestTurn = -34,
       .hand = {0.02f, -0.34f, 0.62f},
       .racket = {-0.45f, 0.50f, 0.70f},
       .offHand = {-0.42f, -0.22f, -0.22f},
       .offGrip = 0.14f,
       .lower = 0.02f},
  };
  return swing;
}

const Swing& SwingOf(StrokeKind p_kind, const Athlete& p_athlete) {
  switch (p_kind) {
    case StrokeKind::Backhand:
      return p_athlete.hasTwoHandedBackhand ? TwoHandedSwing() : OneHandedSwing();
    case StrokeKind::Slice:
      return SliceSwing();
    case StrokeKind::ForehandVolley:
      return ForehandVolleySwing();
    case StrokeKind::BackhandVolley:
      return BackhandVolleySwing();
    default:
      return ForehandSwing();
  }
}

/// With the feet as a server has them.
Pose ServePose(Pose p_pose) {
  p_pose.stanceWidth = 0.26f;
  p_pose.stanceAhead = -0.42f;
  return p_pose;
}

void AddServe(PoseTrack& p_track, double p_time, const Pose& p_contact) {
  // The hands meet in front, go down together, and part: one tosses, the other brings the racket up.
  Pose together = ServePose({.crouch = 0.04f,
                             .hipTurn = 62,
                             .chestTurn = 62,
                             .lean = 6,
                             .tilt = 0,
                             .hand = {0.18f, -0.34f, 0.42f},
                             .racket = {-0.25f, 0.25f, 0.93f},
                             .face = {1, 0, 0.2f},
                             .offHand = {0.10f, -0.35f, 0.47f},
                             .elbowOut = 0.5f});
  AddPose(p_track, p_time - 2.35, together);
  together.hand.y = -0.33f;
  together.racket = {-0.25f, 0.30f, 0.92f};
  together.offHand.y = -0.34f;
  AddPose(p_track, p_time - 1.75, together);
  AddPose(p_track, p_time - 1.30,
          ServePose({.crouch = 0.07f,
                     .hipTurn = 66,
                     .chestTurn = 72,
                     .lean = 10,
                     .tilt = 2,
                     .hand = {0.24f, -0.50f, 0.10f},
                     .racket = {0.15f, -0.60f, 0.70f},
                     .face = {1, 0, 0},
                     .offHand = {0.08f, -0.58f, 0.34f},
                     .elbowOut = 0.3f}));
  AddPose(p_track, p_time - 1.1,
          ServePose({.crouch = 0.085f,
                     .hipTurn = 69,
                     .chestTurn = 78,
                     .lean = 6,
                     .tilt = 3,
                     .hand = {0.36f, -0.48f, -0.08f},
                     .racket = {0.80f, 0.00f, 0.55f},
                     .face = {1, 0, 0},
                     .offHand = {0.05f, -0.16f, 0.62f},
                     .elbowOut = 0.35f}));
  AddPose(p_track, p_time - TossSeconds,
          ServePose({.crouch = 0.10f,
                     .hipTurn = 72,
                     .chestTurn = 84,
                     .lean = 2,
                     .tilt = 4,
                     .hand = {0.48f, -0.46f, -0.30f},
                     .racket = {0.45f, -0.35f, -0.80f},
                     .face = {0, 0, 1},
                     .offHand = {0.02f, 0.36f, 0.82f},
                     .elbowOut = 0.4f}));
  // Trophy: the tossing arm up, knees bent, the racket above the head.
  AddPose(p_track, p_time - 0.50,
          ServePose({.crouch = 0.24f,
                     .hipTurn = 76,
                     .chestTurn = 94,
                     .lean = -9,
                     .tilt = 12,
                     .hand = {0.36f, 0.06f, -0.34f},
                     .racket = {-0.15f, 0.90f, 0.20f},
                     .face = {0.9f, 0, 0.3f},
                     .offHand = {0.00f, 0.72f, 0.36f},
                     .elbowOut = 1.0f}));
  AddPose(p_track, p_time - 0.26,
          ServePose({.crouch = 0.20f,
                     .hipTurn = 66,
                     .chestTurn = 82,
                     .lean = -8,
                     .tilt = 4,
                     .hand = {0.40f, 0.16f, -0.32f},
                     .racket = {-0.70f, 0.60f, -0.15f},
                     .face = {0.6f, 0.7f, 0.3f},
                     .offHand = {-0.05f, 0.56f, 0.40f},
                     .elbowOut = 1.1f}));
  // The racket drops behind the back while the legs push.
  AddPose(p_track, p_time - 0.11,
          ServePose({.crouch = 0.02f,
                     .hipTurn = 34,
                     .chestTurn = 46,
                     .lean = 2,
                     .tilt = -16,
                     .hand = {0.36f, 0.27f, -0.28f},
                     .racket = {-0.45f, -0.80f, -0.40f},
                     .face = {-0.5f, 0.3f, 0.8f},
                     .offHand = {0.00f, 0.02f, 0.46f},
                     .elbowOut = 1.1f}));
  AddPose(p_track, p_time - 0.045,
          ServePose({.crouch = -0.04f,
                     .hipTurn = 20,
                     .chestTurn = 20,
                     .lean = 9,
                     .tilt = -23,
                     .hand = {0.26f, 0.50f, 0.04f},
                     .racket = {0.10f, 0.05f, -1.00f},
                     .face = {0, 1, 0},
                     .offHand = {0.03f, -0.18f, 0.36f},
                     .elbowOut = 0.9f}));
  AddPose(p_track, p_time, p_contact);
  Pose after = ServePose({.crouch = 0.00f,
                          .hipTurn = 0,
                          .chestTurn = -16,
                          .lean = 26,
                          .tilt = -14,
                          .hand = {0.06f, 0.30f, 0.58f},
                          .racket = {-0.45f, -0.15f, 0.88f},
                          .face = {0, -1, 0},
                          .offHand = {0.00f, -0.34f, 0.22f},
                          .elbowOut = 0.7f});
  AddPose(p_track, p_time + 0.08, after);
  after = ServePose({.crouch = 0.10f,
                     .hipTurn = -16,
                     .chestTurn = -42,
                     .lean = 40,
                     .tilt = -4,
                     .hand = {-0.24f, -0.30f, 0.46f},
                     .racket = {-0.55f, -0.72f, 0.10f},
                     .face = {0.3f, 0, 1},
                     .offHand = {-0.12f, -0.32f, 0.18f},
                     .elbowOut = 0.6f});
  AddPose(p_track, p_time + 0.22, after);
  after = ServePose({.crouch = 0.14f,
                     .hipTurn = -14,
                     .chestTurn = -40,
                     .lean = 36,
                     .tilt = 0,
                     .hand = {-0.32f, -0.42f, 0.22f},
                     .racket = {-0.55f, -0.45f, -0.62f},
                     .face = {0.6f, 0, 0.6f},
                     .offHand = {-0.22f, -0.26f, 0.16f},
                     .elbowOut = 0.6f});
  after.stanceWidth = 0.4f;
  after.stanceAhead = -0.1f;
  AddPose(p_track, p_time + 0.38, after);
}

}  // namespace

void AddStroke(PoseTrack& p_track, StrokeKind p_kind, const Athlete& p_athlete, double p_time, const Pose& p_contact,
               double p_earliest) {
  if (p_kind == StrokeKind::Serve) {
    AddServe(p_track, p_time, p_contact);
    return;
  }
  const Swing& swing = SwingOf(p_kind, p_athlete);
  // A hurried player shortens the way back, never the way to the ball.
  const auto room = static_cast<float>(p_time - p_earliest);
  const float first = -swing.front().time;
  bool isStruck = false;
  for (const SwingKey& key : swing) {
    if (key.time > 0 && !isStruck) {
      AddPose(p_track, p_time, p_contact);
      isStruck = true;
    }
    float time = key.time;
    if (time < -0.2f && room < first) time = -0.2f + (time + 0.2f) * std::max((room - 0.2f) / (first - 0.2f), 0.0f);
    if (time < 0 && -time > room) continue;
    Pose pose = p_contact;
    pose.hipTurn = key.hipTurn;
    pose.chestTurn = key.chestTurn;
    pose.hand = key.hand;
    pose.racket = key.racket;
    pose.face = UprightFace(key.racket.Normalised());
    pose.offHand = key.offHand;
    pose.offOnRacket = key.offOnRacket;
    pose.offGrip = key.offGrip;
    // Nobody runs in a squat: the knees bend right before a low ball, and straighten at once.
    const float low = key.time < 0 ? (key.time + 0.75f) / 0.6f : (0.55f - key.time) / 0.4f;
    pose.crouch = LerpUnclamped(std::min(pose.crouch, 0.14f), pose.crouch, SmoothStep(0, 1, low)) + key.lower;
    pose.crouch = std::min(pose.crouch, 0.33f);
    pose.tilt = key.tilt;
    pose.elbowOut = key.elbowOut;
    AddPose(p_track, p_time + time, pose);
  }
}

}  // namespace orlax::sample
