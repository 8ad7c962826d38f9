#pragma once

#include <array>

#include "sample_match/Bodies.h"
#include "sample_match/Pose.h"
#include "sample_match/SampleMatch.h"

namespace orlax::sample {

/// A foot stands on its ball, about which the heel rises.
struct Foot {
  Vector3 ball;      // on the ground while it stands
  float yaw = 0;     // where it points, as in BodyAxes
  float heel = 0;    // degrees that the heel is up; below 0 the toes are
  float weight = 1;  // 1 while it stands, 0 in the air
};

/// Everything that a pose needs to become a body at a place. The first foot is that on the racket's side.
struct Stance {
  Vector3 root;      // below the hips, on the ground
  float facing = 0;  // as in BodyAxes
  float rise = 0;    // the hips above their usual height: steps and jumps
  std::array<Foot, 2> feet;
  Vector3 lookAt;        // what the eyes follow
  float hipsHeight = 0;  // in place of what pose and legs give, when above 0
};

struct Bend {
  Vector3 middle, end;
};
/// Two bones from a start to an end, bent toward a side. Stretches out when the end is too far.
Bend Reach(Vector3 p_start, Vector3 p_end, float p_first, float p_second, Vector3 p_toward);

/// Where an elbow hangs, in body axes: arm 0 is that with the racket.
Vector3 UsualElbow(const Pose& p_pose, int p_arm);

/// From the point below the hips to the neck, in body axes, for a body of 1.85 m.
Vector3 NeckAboveRoot(const Pose& p_pose);

/// How high pose and legs let the hips be, in metres.
float HipsHeight(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance);

/// The joints of a body. Bones keep their length, whatever the pose asks for.
SampleFrame::Person MakeFigure(const Athlete& p_athlete, const Pose& p_pose, const Stance& p_stance,
                               bool p_hasRacket = true);

}  // namespace orlax::sample
