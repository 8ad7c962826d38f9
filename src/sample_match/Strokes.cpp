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
    case StrokeKind::Serve:
      pose = {.crouch = -0.05f, .hipTurn = 14, .chestTurn = 8, .lean = 14, .tilt = -24};
      pose.racket = Vector3{-0.05f, 0.97f, 0.2f}.Normalised();
      pose.face = {0, -0.2f, 1};
      pose.offHand = {-0.08f, -0.34f, 0.16f};
      pose.elbowOut = 0.7f;
      pose.stanceWidth = 0.34f;
      pose.stanceAhead = -0.34f;
      pose.hand = ShoulderFromNeck(pose, 1) + Vector3{0.05f, 0.97f, 0.2f}.Normalised() * 0.66f;
      return {pose, (NeckAboveRoot(pose) + pose.hand + pose.racket * Racket::Sweetspot + Vector3{0, ServeJump, 0}) *
                        p_athlete.Size()};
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
  return With({.crouch = 0.015f, .elbowOut = 0.35f}, {0.27f, -0.60f, 0.10f}, {0.05f, -0.62f, 0.78f});
}

Pose Walk() {
  Pose pose = Stand();
  pose.crouch = 0.02f;
  pose.lean = 4;
  pose.armSwing = 1;
  pose.stanceWidth = 0.16f;
  pose.gaze = 0.25f;
  return pose;
}

Pose Ready() {
  Pose pose = With({.crouch = 0.13f, .lean = 16, .offOnRacket = 1, .offGrip = 0.24f, .elbowOut = 0.75f},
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

Pose BounceBall() {
  Pose pose = With({.crouch = 0.05f, .hipTurn = 50, .chestTurn = 48, .lean = 18, .tilt = 6, .elbowOut = 0.4f},
                   {0.40f, -0.48f, 0.12f}, {0.05f, -0.45f, 0.9f});
  pose.offHand = {0.06f, -0.52f, 0.42f};
  pose.stanceWidth = 0.26f;
  pose.stanceAhead = -0.42f;
  return pose;
}

Pose Sit() {
  Pose pose = With({.crouch = 0.40f, .lean = 12, .elbowOut = 0.5f}, {0.22f, -0.42f, 0.34f}, {-0.35f, -0.6f, 0.7f});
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
  Vector3 offHand;
  float offOnRacket = 0, offGrip = 0.24f;
  float lower = 0;  // more crouch than at the stroke
  float tilt = 0;
  float elbowOut = 0.5f;
};

using Swing = std::vector<SwingKey>;

const Swing& ForehandSwing() {
  static const Swing swing{
      {-0.72f, 30, 45, {0.22f, -0.20f, 0.30f}, {0.05f, 0.85f, 0.35f}, {}, 1, 0.24f, 0.02f, 0, 0.8f},
      {-0.42f,
       48,
       82,
       {0.52f, -0.04f, -0.22f},
       {0.1f, 0.85f, -0.35f},
       {0.28f, -0.16f, 0.46f},
       0,
       0.24f,
       0.07f,
       2,
       0.9f},
      {-0.19f,
       42,
       78,
       {0.52f, -0.38f, -0.44f},
       {0.25f, 0.05f, -0.95f},
       {0.08f, -0.20f, 0.50f},
       0,
       0.24f,
       0.06f,
       5,
       0.6f},
      {-0.08f,
       24,
       44,
       {0.56f, -0.50f, -0.06f},
       {0.62f, -0.42f, -0.66f},
       {-0.16f, -0.22f, 0.36f},
       0,
       0.24f,
       0.02f,
       5,
       0.5f},
      // the stroke
      {0.07f,
       -6,
       -16,
       {0.28f, -0.12f, 0.62f},
       {0.42f, 0.30f, 0.85f},
       {-0.26f, -0.22f, 0.16f},
       0,
       0.24f,
       -0.03f,
       2,
       0.6f},
      {0.15f,
       -14,
       -38,
       {-0.02f, 0.06f, 0.50f},
       {-0.65f, 0.45f, 0.60f},
       {-0.24f, -0.20f, 0.18f},
       0,
       0.24f,
       -0.04f,
       0,
       0.9f},
      {0.27f,
       -20,
       -52,
       {-0.22f, 0.06f, 0.30f},
       {-0.62f, -0.05f, -0.78f},
       {-0.20f, -0.16f, 0.22f},
       0,
       0.24f,
       -0.03f,
       0,
       1.0f},
      {0.42f,
       -16,
       -42,
       {-0.18f, -0.04f, 0.34f},
       {-0.70f, -0.20f, -0.62f},
       {-0.16f, -0.20f, 0.30f},
       0,
       0.24f,
       -0.01f,
       0,
       0.9f}};
  return swing;
}

const Swing& TwoHandedSwing() {
  static const Swing swing{
      {-0.70f, -28, -42, {-0.08f, -0.30f, 0.34f}, {-0.40f, 0.65f, 0.55f}, {}, 1, 0.16f, 0.02f, 0, 0.7f},
      {-0.40f, -48, -88, {-0.34f, -0.26f, 0.02f}, {-0.35f, 0.50f, -0.72f}, {}, 1, 0.11f, 0.06f, -2, 0.6f},
      {-0.18f, -42, -76, {-0.38f, -0.50f, 0.00f}, {-0.35f, -0.38f, -0.85f}, {}, 1, 0.11f, 0.05f, -4, 0.5f},
      {-0.07f, -30, -48, {-0.30f, -0.52f, 0.26f}, {-0.72f, -0.40f, -0.50f}, {}, 1, 0.11f, 0.02f, -3, 0.5f},
      // the stroke
      {0.07f, -8, 4, {0.06f, -0.16f, 0.54f}, {-0.40f, 0.35f, 0.84f}, {}, 1, 0.11f, -0.03f, 0, 0.7f},
      {0.16f, 2, 26, {0.24f, 0.02f, 0.40f}, {0.55f, 0.55f, 0.60f}, {}, 1, 0.11f, -0.04f, 0, 0.9f},
      {0.28f, 8, 42, {0.34f, 0.06f, 0.18f}, {0.62f, 0.15f, -0.72f}, {}, 1, 0.11f, -0.03f, 0, 1.0f},
      {0.42f, 6, 34, {0.32f, -0.04f, 0.20f}, {0.68f, 0.10f, -0.60f}, {}, 1, 0.11f, -0.01f, 0, 0.9f}};
  return swing;
}

const Swing& OneHandedSwing() {
  static const Swing swing{
      {-0.72f, -30, -48, {-0.12f, -0.22f, 0.30f}, {-0.25f, 0.85f, 0.30f}, {}, 1, 0.24f, 0.02f, 0, 0.6f},
      {-0.42f, -58, -104, {-0.40f, -0.10f, 0.00f}, {-0.10f, 0.80f, -0.55f}, {}, 1, 0.22f, 0.06f, -2, 0.5f},
      {-0.19f, -56, -98, {-0.42f, -0.48f, 0.02f}, {-0.25f, -0.15f, -0.95f}, {}, 1, 0.20f, 0.05f, -4, 0.3f},
      {-0.08f,
       -48,
       -78,
       {-0.30f, -0.54f, 0.30f},
       {-0.70f, -0.40f, -0.58f},
       {-0.40f, -0.42f, -0.10f},
       0,
       0.2f,
       0.02f,
       -3,
       0.3f},
      // the stroke
      {0.07f,
       -38,
       -54,
       {0.08f, -0.12f, 0.62f},
       {-0.45f, 0.35f, 0.80f},
       {-0.44f, -0.22f, -0.42f},
       0,
       0.2f,
       -0.02f,
       0,
       0.4f},
      {0.17f,
       -32,
       -40,
       {0.34f, 0.22f, 0.48f},
       {0.45f, 0.70f, 0.55f},
       {-0.46f, -0.18f, -0.46f},
       0,
       0.2f,
       -0.03f,
       0,
       0.6f},
      {0.30f,
       -28,
       -32,
       {0.50f, 0.34f, 0.22f},
       {0.72f, 0.68f, -0.15f},
       {-0.46f, -0.20f, -0.42f},
       0,
       0.2f,
       -0.03f,
       0,
       0.7f},
      {0.44f,
       -20,
       -24,
       {0.46f, 0.18f, 0.24f},
       {0.62f, 0.70f, 0.05f},
       {-0.40f, -0.26f, -0.20f},
       0,
       0.2f,
       -0.01f,
       0,
       0.7f}};
  return swing;
}

const Swing& SliceSwing() {
  static const Swing swing{
      {-0.68f, -30, -46, {-0.12f, -0.18f, 0.30f}, {-0.20f, 0.88f, 0.25f}, {}, 1, 0.24f, 0.02f, 0, 0.6f},
      {-0.38f, -52, -96, {-0.34f, 0.06f, 0.02f}, {0.05f, 0.75f, -0.62f}, {}, 1, 0.22f, 0.04f, 0, 0.7f},
      {-0.12f,
       -48,
       -80,
       {-0.32f, -0.12f, 0.24f},
       {-0.55f, 0.45f, -0.60f},
       {-0.40f, -0.30f, 0.00f},
       0,
       0.2f,
       0.03f,
       0,
       0.5f},
      // the stroke
      {0.12f,
       -40,
       -58,
       {0.06f, -0.52f, 0.58f},
       {-0.60f, 0.05f, 0.78f},
       {-0.46f, -0.26f, -0.36f},
       0,
       0.2f,
       0.03f,
       0,
       0.3f},
      {0.30f,
       -32,
       -46,
       {0.30f, -0.40f, 0.56f},
       {0.10f, 0.30f, 0.92f},
       {-0.46f, -0.28f, -0.38f},
       0,
       0.2f,
       0.02f,
       0,
       0.3f}};
  return swing;
}

const Swing& ForehandVolleySwing() {
  static const Swing swing{
      {-0.24f,
       26,
       42,
       {0.34f, -0.10f, 0.26f},
       {0.35f, 0.85f, 0.10f},
       {-0.02f, -0.14f, 0.44f},
       0,
       0.24f,
       0.02f,
       0,
       0.7f},
      // the stroke
      {0.10f, 8, 10, {0.26f, -0.34f, 0.60f}, {0.50f, 0.55f, 0.65f}, {-0.24f, -0.2f, 0.32f}, 0, 0.24f, 0.02f, 0, 0.6f}};
  return swing;
}

const Swing& BackhandVolleySwing() {
  static const Swing swing{
      {-0.24f, -34, -58, {-0.20f, -0.08f, 0.30f}, {-0.30f, 0.85f, 0.00f}, {}, 1, 0.22f, 0.02f, 0, 0.7f},
      // the stroke
      {0.10f,
       -26,
       -34,
       {0.02f, -0.34f, 0.62f},
       {-0.45f, 0.50f, 0.70f},
       {-0.42f, -0.22f, -0.22f},
       0,
       0.2f,
       0.02f,
       0,
       0.5f}};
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

Pose ServePose(float p_crouch, float p_hipTurn, float p_chestTurn, float p_lean, float p_tilt, Vector3 p_hand,
               Vector3 p_racket, Vector3 p_face, Vector3 p_offHand, float p_elbowOut) {
  Pose pose{.crouch = p_crouch, .hipTurn = p_hipTurn, .chestTurn = p_chestTurn, .lean = p_lean, .tilt = p_tilt};
  pose.hand = p_hand;
  pose.racket = p_racket;
  pose.face = p_face;
  pose.offHand = p_offHand;
  pose.elbowOut = p_elbowOut;
  pose.stanceWidth = 0.26f;
  pose.stanceAhead = -0.42f;
  return pose;
}

void AddServe(PoseTrack& p_track, double p_time, const Pose& p_contact) {
  // The hands meet in front, go down together, and part: one tosses, the other brings the racket up.
  AddPose(p_track, p_time - 2.35,
          ServePose(0.04f, 62, 62, 6, 0, {0.18f, -0.34f, 0.42f}, {-0.25f, 0.25f, 0.93f}, {1, 0, 0.2f},
                    {0.10f, -0.35f, 0.47f}, 0.5f));
  AddPose(p_track, p_time - 1.75,
          ServePose(0.04f, 62, 62, 6, 0, {0.18f, -0.33f, 0.42f}, {-0.25f, 0.30f, 0.92f}, {1, 0, 0.2f},
                    {0.10f, -0.34f, 0.47f}, 0.5f));
  AddPose(p_track, p_time - 1.30,
          ServePose(0.07f, 66, 72, 10, 2, {0.34f, -0.62f, 0.20f}, {0.15f, -0.60f, 0.70f}, {1, 0, 0},
                    {0.08f, -0.58f, 0.34f}, 0.3f));
  AddPose(p_track, p_time - TossSeconds,
          ServePose(0.10f, 72, 84, 2, 4, {0.48f, -0.46f, -0.30f}, {0.45f, -0.35f, -0.80f}, {0, 0, 1},
                    {0.02f, 0.36f, 0.82f}, 0.4f));
  // Trophy: the tossing arm up, knees bent, the racket above the head.
  AddPose(p_track, p_time - 0.50,
          ServePose(0.24f, 76, 94, -9, 12, {0.36f, 0.06f, -0.34f}, {-0.15f, 0.90f, 0.20f}, {0.9f, 0, 0.3f},
                    {0.00f, 0.72f, 0.36f}, 1.0f));
  AddPose(p_track, p_time - 0.26,
          ServePose(0.20f, 66, 82, -8, 4, {0.34f, 0.12f, -0.24f}, {-0.25f, 0.60f, -0.65f}, {0.9f, 0.2f, 0},
                    {-0.05f, 0.56f, 0.40f}, 1.1f));
  // The racket drops behind the back while the legs push.
  AddPose(p_track, p_time - 0.11,
          ServePose(0.02f, 34, 46, 2, -16, {0.30f, 0.20f, -0.16f}, {0.10f, -0.92f, -0.35f}, {0.8f, 0, 0.6f},
                    {-0.10f, 0.00f, 0.30f}, 1.1f));
  AddPose(p_track, p_time - 0.045,
          ServePose(-0.04f, 20, 20, 9, -23, {0.26f, 0.50f, 0.04f}, {0.42f, 0.30f, -0.85f}, {0.9f, 0, 0.4f},
                    {-0.09f, -0.22f, 0.22f}, 0.9f));
  AddPose(p_track, p_time, p_contact);
  Pose after = ServePose(0.00f, 0, -16, 26, -14, {0.06f, 0.30f, 0.58f}, {-0.20f, 0.05f, 0.97f}, {0, -1, 0},
                         {-0.10f, -0.36f, 0.12f}, 0.7f);
  AddPose(p_track, p_time + 0.08, after);
  after = ServePose(0.10f, -16, -42, 40, -4, {-0.24f, -0.30f, 0.46f}, {-0.55f, -0.72f, 0.10f}, {0.3f, 0, 1},
                    {-0.16f, -0.30f, 0.10f}, 0.6f);
  AddPose(p_track, p_time + 0.22, after);
  after = ServePose(0.14f, -14, -40, 36, 0, {-0.32f, -0.42f, 0.22f}, {-0.55f, -0.45f, -0.62f}, {0.6f, 0, 0.6f},
                    {-0.22f, -0.26f, 0.16f}, 0.6f);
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
    pose.crouch += key.lower;
    pose.tilt = key.tilt;
    pose.elbowOut = key.elbowOut;
    AddPose(p_track, p_time + time, pose);
  }
}

}  // namespace orlax::sample
