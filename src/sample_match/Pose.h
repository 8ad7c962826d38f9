#pragma once

#include "engine/maths/Vector.h"
#include "sample_match/Track.h"

namespace orlax::sample {

/// How somebody holds himself, whatever his size and hand. Vectors are in body axes: x toward the side of the racket,
/// y up, z ahead. Lengths fit a body of 1.85 m. Turns are degrees toward the racket's side.
struct Pose {
  float crouch = 0.01f;  // the hips' way down
  float hipTurn = 0;
  float chestTurn = 0;
  float lean = 3;                      // degrees ahead
  float tilt = 0;                      // degrees toward the racket's side
  Vector3 hand{0.25f, -0.65f, 0.06f};  // the fist with the racket, from the neck
  Vector3 racket{0.1f, -0.55f, 0.8f};  // from the grip to the tip
  Vector3 face{1, 0, 0};               // out of the strings
  Vector3 offHand{-0.25f, -0.655f, 0.04f};
  float offOnRacket = 0;            // 1: the other hand holds the racket, too,
  float offGrip = 0.11f;            // so far from the first one
  float armSwing = 0;               // how much the arms go with the steps
  float elbowOut = 0.3f;            // elbows: 0 down, 1 out to the side
  std::array<Vector3, 2> elbows{};  // from the line between shoulder and fist to the elbow; zero: as elbowOut says
  float stanceWidth = 0.30f;
  float stanceAhead = 0;  // how far the foot on the racket's side stands before the other one
  float feetAhead = 0;    // how far both stand before the hips
  float gaze = 1;         // 1: eyes on the ball, 0: ahead
};

/// Out of strings that stand upright, as when the racket is carried around the body.
inline Vector3 UprightFace(Vector3 p_racket) {
  return {-p_racket.z, 0, p_racket.x};
}

using PoseTrack = Track<Pose>;

/// Adds a pose with its racket's directions made sound, and its elbows where the hands are at ease.
void AddPose(PoseTrack& p_track, double p_time, Pose p_pose);

}  // namespace orlax::sample
