#pragma once

#include "sample_match/CalmWay.h"
#include "sample_match/Figure.h"
#include "sample_match/MatchPlan.h"

namespace orlax::sample {

/// The planned steps of two feet. A foot that stands doesn't move.
class Footwork {
 public:
  struct Step {
    double lift, land;
    Vector3 to;
    float yaw;
    float height;  // of the foot on its way
    float heel;    // degrees that it leaves the ground with
  };
  using Steps = std::array<std::vector<Step>, 2>;

  std::array<Foot, 2> At(double p_time) const;
  /// How far the steps lift or lower the hips.
  float RiseAt(double p_time) const;

  std::array<Foot, 2> start;
  Steps steps;
};

/// One player from one rest to the next: everything that a frame needs, for any time in any order.
class PlayerMotion {
 public:
  PlayerMotion(const MatchPlan& p_match, std::size_t p_plan, int p_player, bool p_isPartner = false);

  SampleFrame::Person At(double p_time, Vector3 p_lookAt) const;
  /// The middle of the fist that has no racket; it holds the ball before a serve.
  Vector3 FreeHand(double p_time) const;

 private:
  struct Turn {
    float degrees;
  };
  struct Wanted {
    std::array<Vector3, 2> place;
    std::array<float, 2> yaw;
  };

  void PlanTurns();
  void PlanPoses();
  void PlanSteps();
  /// Brings the strings to the ball, now that the feet are known.
  void MeetBalls();

  Pose PoseAt(double p_time) const;
  Stance StanceAt(double p_time) const;
  /// Degrees that the hips turn toward the way of a runner, and how much they do.
  std::pair<float, float> RunTurn(double p_time) const;
  Wanted WantedFeet(double p_time) const;

  const Athlete& _athlete;
  const PointPlan& _plan;
  CalmWay _way;
  int _player;
  double _restless;  // makes small movements go on from one plan to the next
  Track<Turn> _turns;
  PoseTrack _poses;
  Footwork _footwork;
};

}  // namespace orlax::sample
