#pragma once

#include "sample_match/PointPlan.h"
#include "sample_match/SampleMatch.h"

namespace orlax::sample {

/// Everything that is settled when a match is made: who wins each point, every ball's flight, every player's way.
struct MatchPlan {
  std::uint32_t seed = 0;
  SampleMatch::Event event = {};
  std::int64_t start = 0, end = 0;
  std::array<Athlete, 2> athletes;
  std::array<Athlete, 2> partners;  // in doubles
  std::vector<PointPlan> plans;
  std::vector<PointPlan> netPlans;    // as many in doubles, of those who don't strike; else none
  std::vector<std::int64_t> origins;  // of each plan's times
  std::vector<SamplePoint> points;
  std::vector<SampleShot> shots;
  SampleScore finalScore;

  /// The plan under way at a time; the first one before the match, the last one after it.
  std::size_t PlanAt(std::int64_t p_time) const;
};

MatchPlan MakeMatchPlan(std::uint32_t p_seed, std::int64_t p_start, SampleMatch::Event p_event = {});

}  // namespace orlax::sample
