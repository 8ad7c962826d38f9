#pragma once

#include "sample_match/BodyPlan.h"
#include "sample_match/Footwork.h"

namespace orlax::sample {

/// One player from one rest to the next: everything that a frame needs, for any time in any order.
class PlayerMotion {
 public:
  /// In doubles either of those who strike or of those who cover the net.
  PlayerMotion(const MatchPlan& p_match, std::size_t p_plan, int p_player, bool p_coversNet = false);

  SampleFrame::Person At(double p_time, Vector3 p_lookAt) const;
  /// The middle of the fist that has no racket; it holds the ball before a serve.
  Vector3 FreeHand(double p_time) const;

 private:
  /// Brings the strings to the ball, now that the feet are known.
  void MeetBalls();
  Pose PoseAt(double p_time) const;
  Stance StanceAt(double p_time) const;

  BodyPlan _body;
  double _restless;  // makes small movements go on from one plan to the next
  Footwork _footwork;
};

}  // namespace orlax::sample
