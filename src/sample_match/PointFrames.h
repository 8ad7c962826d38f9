#pragma once

#include "sample_match/Motion.h"

namespace orlax::sample {

/// Frames of one plan: all players, the umpire and the ball.
class PointFrames {
 public:
  PointFrames(const MatchPlan& p_match, std::size_t p_plan);

  SampleFrame At(double p_time) const;

 private:
  struct Ball {
    Vector3 position;
    float speed = 0;
    bool isSeen = false, isAlive = false;
  };
  /// Before a serve the ball is bounced, held and tossed.
  struct BeforeServe {
    double time;
    int bounces;
    Vector3 tossedFrom, struckAt;
  };

  Ball BallAt(double p_time) const;
  /// What a player looks at, or the umpire for -1.
  Vector3 EyesOn(int p_player, double p_time, bool p_coversNet = false) const;

  const MatchPlan& _match;
  std::size_t _index;
  const PointPlan& _plan;
  std::array<PlayerMotion, 2> _players;
  std::vector<PlayerMotion> _atNet;  // both or none
  std::vector<BeforeServe> _serves;
};

}  // namespace orlax::sample
