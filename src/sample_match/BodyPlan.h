#pragma once

#include <utility>

#include "sample_match/CalmWay.h"
#include "sample_match/MatchPlan.h"
#include "sample_match/Pose.h"

namespace orlax::sample {

/// Where one player goes, faces and holds himself from one rest to the next: all that his feet have to follow.
struct BodyPlan {
  BodyPlan(const Athlete& p_athlete, const PointPlan& p_plan, int p_player);

  BodyAxes AxesAt(double p_time) const { return BodyAxes::Facing(turns.At(p_time).degrees, athlete.isLeftHanded); }
  /// Degrees that the hips turn toward the way of a runner, and how much they do.
  std::pair<float, float> RunTurn(double p_time) const;

  struct Turn {
    float degrees;
  };

  const Athlete& athlete;
  const PointPlan& plan;
  int player;
  CalmWay way;
  Track<Turn> turns;
  PoseTrack poses;

 private:
  void PlanTurns();
};

/// How somebody holds himself in a point and after it.
PoseTrack PlanPoses(const PointPlan& p_plan, int p_player, const Athlete& p_athlete, const CalmWay& p_way);

}  // namespace orlax::sample
