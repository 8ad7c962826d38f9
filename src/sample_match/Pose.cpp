#include "sample_match/Pose.h"

#include <algorithm>
#include <limits>

#include "engine/maths/Quaternion.h"
#include "sample_match/Figure.h"

namespace orlax::sample {

namespace {

/// How far something is beyond a limit, in its own measure.
float Beyond(float p_value, float p_limit, float p_measure) {
  const float excess = std::max(p_value - p_limit, 0.0f) / p_measure;
  return excess * excess;
}

/// A forearm turns only so far, and a hand that holds a racket has its thumb toward the strings. So the elbow goes
/// where that leaves the wrist at ease.
Vector3 EasyElbow(const Pose& p_pose, int p_arm, const Pose* p_last) {
  const float holds = p_arm == 0 ? 1.0f : p_pose.offOnRacket;
  const BodyAxes chest = BodyAxes{Vector3::Right(), Vector3::Up(), Vector3::Forward()}.Turned(p_pose.chestTurn);
  const float side = p_arm == 0 ? 1.0f : -1.0f;
  const Vector3 shoulder = chest.side * (Body::Shoulder * side) + Vector3::Up() * -Body::ShoulderDrop;
  const Vector3 fist = LerpUnclamped(p_arm == 0 ? p_pose.hand : p_pose.offHand,
                                     p_pose.hand + p_pose.racket * p_pose.offGrip, p_arm == 0 ? 0 : p_pose.offOnRacket);
  const Vector3 line = (fist - shoulder).Normalised();
  const auto across = [&](Vector3 p) { return (p - line * Dot(p, line)).Normalised(); };
  const Vector3 usual = across(UsualElbow(p_pose, p_arm));
  const Vector3 last = p_last ? across(p_last->elbows[static_cast<std::size_t>(p_arm)]) : usual;

  Vector3 best;
  float least = std::numeric_limits<float>::max();
  for (float degrees = -180; degrees < 180; degrees += 10) {
    const Vector3 toElbow = Quaternion::AngleAxis(degrees, line) * usual;
    const Vector3 elbow = Reach(shoulder, fist, Body::UpperArm, Body::Forearm + Body::Palm, toElbow).middle;
    const Vector3 forearm = (fist - elbow).Normalised();
    const Vector3 thumb = -(toElbow - forearm * Dot(toElbow, forearm)).Normalised();
    const Vector3 racket = p_pose.racket - forearm * Dot(p_pose.racket, forearm);
    const float turn = Angle(thumb, racket), bend = Angle(forearm, p_pose.racket);
    // The trunk, seen from above, is twice as wide as deep.
    const Vector3 fromTrunk = elbow + Vector3::Up() * 0.2f;
    const float aside = std::hypot(Dot(fromTrunk, chest.side) / 0.20f, Dot(fromTrunk, chest.ahead) / 0.15f);
    const float cost = holds * (Beyond(turn, 60, 40) * racket.SquaredLength() + Beyond(bend, 95, 20)) +
                       Beyond(1.3f, aside, 0.2f) + (1 - Dot(toElbow, usual)) * (1.5f - 1.2f * holds) +
                       (1 - Dot(toElbow, last)) * 0.4f;
    if (cost < least) {
      least = cost;
      best = toElbow;
    }
  }
  return best;
}

}  // namespace

void AddPose(PoseTrack& p_track, double p_time, Pose p_pose) {
  p_pose.racket = p_pose.racket.Normalised();
  p_pose.face = (p_pose.face - p_pose.racket * Dot(p_pose.face, p_pose.racket)).Normalised();
  // A hand that lets go of the racket sets out from there.
  p_pose.offHand = LerpUnclamped(p_pose.offHand, p_pose.hand + p_pose.racket * p_pose.offGrip, p_pose.offOnRacket);
  const Pose* last = p_track.IsEmpty() ? nullptr : &p_track.Last();
  // A racket looks the same from both sides. The one that the swing itself brings saves a turn in the hand.
  if (last && Dot(p_pose.face, Quaternion::FromTo(last->racket, p_pose.racket) * last->face) < 0) {
    p_pose.face = -p_pose.face;
  }
  p_pose.elbows = {EasyElbow(p_pose, 0, last), EasyElbow(p_pose, 1, last)};
  p_track.Add(p_time, p_pose);
}

}  // namespace orlax::sample
