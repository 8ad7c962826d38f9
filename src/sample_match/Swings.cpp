/*
 * Turns a stroke into timed poses on a player's track. Each kind of swing is a table of keys whose
 * times count from the stroke; the moment of the stroke itself is missing from the tables, because
 * the contact pose from MakeContact is put there. AddStroke picks the table, squeezes the early
 * keys when time is short, and lays each key over a copy of the contact pose, so legs and stance
 * fit the ball. Serves go through AddServe instead, whose keys are whole poses at fixed times.
 * Both walk their table once from front to back, so the keys must stand in order of time.
 */
#include "sample_match/Swings.h"

#include <algorithm>

namespace orlax::sample {

namespace {

/// A pose on the way of a swing: the legs and the stance of the stroke, another trunk and other hands.
struct SwingKey {
  // Negative before the stroke and positive after it. No key may stand at 0, which belongs to the
  // contact pose.
  float time;  // from the stroke
  // In degrees, and positive turns take the racket's side back. They replace the turns of the
  // contact pose instead of adding to them.
  float hipTurn, chestTurn;
  // The hand is measured from the neck, as in MakeContact. The racket is a direction and need not
  // have unit length.
  Vector3 hand, racket;
  // Keys that hold the racket with both hands leave this at its default.
  Vector3 offHand = {};
  // A key that leaves these out gets the values here, not those of the contact pose. The same goes
  // for tilt and elbowOut.
  float offOnRacket = 0, offGrip = 0.14f;
  // Added to the crouch that AddStroke works out from the contact pose; negative values straighten
  // the legs as the swing goes through the ball.
  float lower = 0;  // more crouch than at the stroke
  float tilt = 0;
  float elbowOut = 0.5f;
};

using Swing = std::vector<SwingKey>;

const Swing& ForehandSwing() {
  // Built at the first call and kept until the program ends, so the reference that is returned
  // stays valid. The other tables work the same way.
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

// Both hands stay on the racket in each key, as they do in the contact pose for this stroke. The
// chest swings from -88 through -22 at the stroke to 42, much further round than with one hand.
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

// The other hand guides the racket back and lets go between the keys at -0.19 and -0.08; from then
// on it stays behind as a counterweight to the arm. The chest remains sideways: -62 at the stroke
// and still -54 right after it, where the two-handed swing is already at 4.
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

// Here the hand goes down through the ball, from 0.06 above the neck at the end of the way back to
// -0.52 after the stroke, while it rises in the other backhands. The knees stay bent to the end,
// as no key has a negative lower. Its contact pose has the turns of the one-handed backhand, and
// the keys on both sides are set around them.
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

// A short punch with one key before the stroke and one after it. The first lies only 0.24 seconds
// ahead, so it is moved just when a player has less time than that.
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

// Like the volley on the other side, with the free hand still on the racket at the first key and
// off it at the stroke. The chest moves little: -58, then -40 at contact, then -34.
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

// The choice must match the one in MakeContact, or the contact pose would sit between keys of
// another swing. A slice therefore does not ask about two hands.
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
    // Serves would land here too, but AddStroke hands them to AddServe before it asks.
    default:
      return ForehandSwing();
  }
}

/// A pose on the way of a serve, where all of the body moves by itself.
struct ServeKey {
  // A double like TossSeconds, which one of the keys uses.
  double time;  // from the stroke
  Pose pose;
  // Kept beside the pose so that keys can share one stance, the same as in Poses::BounceBall.
  // AddServe writes these over whatever the pose holds; only the last key opens the feet.
  float stanceWidth = 0.26f, stanceAhead = -0.42f;
};

// Times run from -2.35 to 0.38 seconds. The key at -TossSeconds is the moment at which the ball
// leaves the hand, so it moves with that constant, which has to stay between 0.50 and 1.1 to keep
// the order. Power comes from the ground up: the crouch goes from 0.24 at the trophy to -0.04 just
// before the stroke, while the chest unwinds from 94 to 20 degrees. Each key gives its own face,
// because the racket rolls about its length on the way.
const std::vector<ServeKey>& ServeSwing() {
  static const std::vector<ServeKey> swing = {
      // The hands meet in front, go down together, and part: one tosses, the other brings the racket up.
      {.time = -2.35,
       .pose = {.crouch = 0.04f,
                .hipTurn = 62,
                .chestTurn = 62,
                .lean = 6,
                .tilt = 0,
                .hand = {0.18f, -0.34f, 0.42f},
                .racket = {-0.25f, 0.25f, 0.93f},
                .face = {1, 0, 0.2f},
                .offHand = {0.10f, -0.35f, 0.47f},
                .elbowOut = 0.5f}},
      {.time = -1.75,
       .pose = {.crouch = 0.04f,
                .hipTurn = 62,
                .chestTurn = 62,
                .lean = 6,
                .tilt = 0,
                .hand = {0.18f, -0.33f, 0.42f},
                .racket = {-0.25f, 0.30f, 0.92f},
                .face = {1, 0, 0.2f},
                .offHand = {0.10f, -0.34f, 0.47f},
                .elbowOut = 0.5f}},
      {.time = -1.30,
       .pose = {.crouch = 0.07f,
                .hipTurn = 66,
                .chestTurn = 72,
                .lean = 10,
                .tilt = 2,
                .hand = {0.24f, -0.50f, 0.10f},
                .racket = {0.15f, -0.60f, 0.70f},
                .face = {1, 0, 0},
                .offHand = {0.08f, -0.58f, 0.34f},
                .elbowOut = 0.3f}},
      {.time = -1.1,
       .pose = {.crouch = 0.085f,
                .hipTurn = 69,
                .chestTurn = 78,
                .lean = 6,
                .tilt = 3,
                .hand = {0.36f, -0.48f, -0.08f},
                .racket = {0.80f, 0.00f, 0.55f},
                .face = {1, 0, 0},
                .offHand = {0.05f, -0.16f, 0.62f},
                .elbowOut = 0.35f}},
      {.time = -TossSeconds,
       .pose = {.crouch = 0.10f,
                .hipTurn = 72,
                .chestTurn = 84,
                .lean = 2,
                .tilt = 4,
                .hand = {0.48f, -0.46f, -0.30f},
                .racket = {0.45f, -0.35f, -0.80f},
                .face = {0, 0, 1},
                .offHand = {0.02f, 0.36f, 0.82f},
                .elbowOut = 0.4f}},
      // Trophy: the tossing arm up, knees bent, the racket above the head.
      {.time = -0.50,
       .pose = {.crouch = 0.24f,
                .hipTurn = 76,
                .chestTurn = 94,
                .lean = -9,
                .tilt = 12,
                .hand = {0.36f, 0.06f, -0.34f},
                .racket = {-0.15f, 0.90f, 0.20f},
                .face = {0.9f, 0, 0.3f},
                .offHand = {0.00f, 0.72f, 0.36f},
                .elbowOut = 1.0f}},
      {.time = -0.26,
       .pose = {.crouch = 0.20f,
                .hipTurn = 66,
                .chestTurn = 82,
                .lean = -8,
                .tilt = 4,
                .hand = {0.40f, 0.16f, -0.32f},
                .racket = {-0.70f, 0.60f, -0.15f},
                .face = {0.6f, 0.7f, 0.3f},
                .offHand = {-0.05f, 0.56f, 0.40f},
                .elbowOut = 1.1f}},
      // The racket drops behind the back while the legs push.
      {.time = -0.11,
       .pose = {.crouch = 0.02f,
                .hipTurn = 34,
                .chestTurn = 46,
                .lean = 2,
                .tilt = -16,
                .hand = {0.36f, 0.27f, -0.28f},
                .racket = {-0.45f, -0.80f, -0.40f},
                .face = {-0.5f, 0.3f, 0.8f},
                .offHand = {0.00f, 0.02f, 0.46f},
                .elbowOut = 1.1f}},
      {.time = -0.045,
       .pose = {.crouch = -0.04f,
                .hipTurn = 20,
                .chestTurn = 20,
                .lean = 9,
                .tilt = -23,
                .hand = {0.26f, 0.50f, 0.04f},
                .racket = {0.10f, 0.05f, -1.00f},
                .face = {0, 1, 0},
                .offHand = {0.03f, -0.18f, 0.36f},
                .elbowOut = 0.9f}},
      // the stroke
      {.time = 0.08,
       .pose = {.crouch = 0.00f,
                .hipTurn = 0,
                .chestTurn = -16,
                .lean = 26,
                .tilt = -14,
                .hand = {0.06f, 0.30f, 0.58f},
                .racket = {-0.45f, -0.15f, 0.88f},
                .face = {0, -1, 0},
                .offHand = {0.00f, -0.34f, 0.22f},
                .elbowOut = 0.7f}},
      {.time = 0.22,
       .pose = {.crouch = 0.10f,
                .hipTurn = -16,
                .chestTurn = -42,
                .lean = 40,
                .tilt = -4,
                .hand = {-0.24f, -0.30f, 0.46f},
                .racket = {-0.55f, -0.72f, 0.10f},
                .face = {0.3f, 0, 1},
                .offHand = {-0.12f, -0.32f, 0.18f},
                .elbowOut = 0.6f}},
      {.time = 0.38,
       .pose = {.crouch = 0.14f,
                .hipTurn = -14,
                .chestTurn = -40,
                .lean = 36,
                .tilt = 0,
                .hand = {-0.32f, -0.42f, 0.22f},
                .racket = {-0.55f, -0.45f, -0.62f},
                .face = {0.6f, 0, 0.6f},
                .offHand = {-0.22f, -0.26f, 0.16f},
                .elbowOut = 0.6f},
       .stanceWidth = 0.4f,
       .stanceAhead = -0.1f},
  };
  return swing;
}

// Takes nothing from the contact pose for the other keys, since each brings a full pose. The first
// pose lies 2.35 seconds before p_time, however little time the player has.
void AddServe(PoseTrack& p_track, double p_time, const Pose& p_contact) {
  bool isStruck = false;
  for (const ServeKey& key : ServeSwing()) {
    // The contact goes in right before the first key after the stroke, which keeps the track in
    // order of time. A table without a key after 0 would lose the contact pose.
    if (key.time > 0 && !isStruck) {
      AddPose(p_track, p_time, p_contact);
      isStruck = true;
    }
    Pose pose = key.pose;
    pose.stanceWidth = key.stanceWidth;
    pose.stanceAhead = key.stanceAhead;
    AddPose(p_track, p_time + key.time, pose);
  }
}

}  // namespace

// Of the times given, p_time is the stroke and p_earliest the moment before which no pose of a
// rally stroke may lie. The contact pose goes in unchanged, while the keys around it borrow its
// lean, stance and whatever else a SwingKey does not name.
void AddStroke(PoseTrack& p_track, StrokeKind p_kind, const Athlete& p_athlete, double p_time, const Pose& p_contact,
               double p_earliest) {
  if (p_kind == StrokeKind::Serve) {
    AddServe(p_track, p_time, p_contact);
    return;
  }
  const Swing& swing = SwingOf(p_kind, p_athlete);
  // A hurried player shortens the way back, never the way to the ball.
  const auto room = static_cast<float>(p_time - p_earliest);
  // How long the swing takes before the stroke at full length; this relies on the earliest key
  // standing first.
  const float first = -swing.front().time;
  bool isStruck = false;
  for (const SwingKey& key : swing) {
    if (key.time > 0 && !isStruck) {
      AddPose(p_track, p_time, p_contact);
      isStruck = true;
    }
    float time = key.time;
    // Only keys more than 0.2 seconds ahead move, so the swing to the ball keeps its speed. With a
    // forehand's first of 0.72 and a room of 0.46 the factor is 0.26 / 0.52 = 0.5: the key at
    // -0.72 comes to -0.46 and the one at -0.42 to -0.31. The divisor is above zero, because a key
    // before -0.2 means that the first one is too.
    if (time < -0.2f && room < first) time = -0.2f + (time + 0.2f) * std::max((room - 0.2f) / (first - 0.2f), 0.0f);
    // With less than 0.2 seconds the factor is 0, the early keys gather at -0.2 and are dropped
    // here, along with later ones that do not fit. A room of 0.1 leaves a forehand just its key at
    // -0.08 before the stroke. The contact and the keys after it are added in any case.
    if (time < 0 && -time > room) continue;
    // A fresh copy for each key, so that nothing carries over from the key before.
    Pose pose = p_contact;
    pose.hipTurn = key.hipTurn;
    pose.chestTurn = key.chestTurn;
    pose.hand = key.hand;
    pose.racket = key.racket;
    // The vectors in the tables are not of unit length, hence the step to normalise.
    pose.face = UprightFace(key.racket.Normalised());
    pose.offHand = key.offHand;
    pose.offOnRacket = key.offOnRacket;
    pose.offGrip = key.offGrip;
    // Nobody runs in a squat: the knees bend right before a low ball, and straighten at once.
    const float low = key.time < 0 ? (key.time + 0.75f) / 0.6f : (0.55f - key.time) / 0.4f;
    // The blend runs from at most 0.14 up to the crouch at contact. It grows from 0.75 to 0.15
    // seconds before the stroke and fades from 0.15 to 0.55 after it. For a contact crouch of
    // 0.30, a forehand starts near 0.14 + 0.02 and has about 0.30 + 0.02 at -0.08. For a high ball
    // with a crouch under 0.14 both ends are equal and only lower counts. It goes by key.time, not
    // the squeezed time, so a hurried swing bends at the same keys.
    pose.crouch = LerpUnclamped(std::min(pose.crouch, 0.14f), pose.crouch, SmoothStep(0, 1, low)) + key.lower;
    // A low ball can ask for up to 0.34 in MakeContact, and lower may add 0.07 to that.
    pose.crouch = std::min(pose.crouch, 0.33f);
    pose.tilt = key.tilt;
    pose.elbowOut = key.elbowOut;
    // Here the squeezed time counts.
    AddPose(p_track, p_time + time, pose);
  }
}

}  // namespace orlax::sample
