#pragma once

#include <vector>

#include "sample_match/Figure.h"
#include "sample_match/Motion.h"
#include "sample_match/teams/TeamPlay.h"

namespace orlax::sample {

/// One player's body throughout the minute: steps that stand where they come down, or strides on ice. Made once, so
/// that a frame costs no more than its figure.
class TeamBody {
 public:
  TeamBody(const TeamPlay& p_play, int p_player);

  SampleFrame::Person At(double p_time, Vector3 p_lookAt) const;

 private:
  void PlanSteps();
  void PlanHeights();
  std::array<Foot, 2> SkatesAt(double p_time) const;
  /// What he does beside going (TeamActs.cpp).
  void Act(Pose& p_pose, double p_time) const;
  void Act(Stance& p_stance, double p_time) const;
  /// Without what the hands hold.
  Pose PoseAt(double p_time) const;
  Stance StanceAt(double p_time) const;

  // --- Hands (TeamHands.cpp)

  struct Stick {
    Vector3 hand, heel;  // of the hand that leads it, and where the blade begins
    Vector3 blade;       // the blade's way
  };
  void TakeBall(Pose& p_pose, const Stance& p_stance, double p_time) const;
  void TakeStick(Pose& p_pose, const Stance& p_stance, double p_time) const;
  Stick StickAt(double p_time) const;
  void AddStick(SampleFrame::Person& p_person, double p_time) const;
  /// A place on the field as poses count it for hands.
  Vector3 FromNeck(const Pose& p_pose, const Stance& p_stance, Vector3 p_place) const;

  const TeamPlay& _play;
  const TeamPlay::Player& _player;
  int _index;
  Footwork _footwork;
  bool _keepsGoal;              // on ice
  std::vector<float> _strides;  // on ice: how many he has made, for each frame
  std::vector<float> _heights;  // of the hips, for each frame
};

}  // namespace orlax::sample
