/*
 * Turns a named moment into a point of the match, and that into an offset from the match's start.
 * PointOf takes the first point that fits; LiveOffset then goes some seconds back from it, or to
 * the end of the point before if there is a break between them.
 */
#include "sample_match/Moments.h"

#include <algorithm>

#include "sample_match/MatchPlan.h"

namespace orlax::sample {

const SamplePoint& PointOf(const SampleMatch& p_match, SampleService::Moment p_moment) {
  using Moment = SampleService::Moment;
  const auto& points = p_match.Points();
  const auto isMeant = [&](const SamplePoint& p_point) {
    switch (p_moment) {
      case Moment::NewSet:
        return p_point.set == 2;
      case Moment::Tiebreak:
        return p_point.before.isTiebreak;
      case Moment::MatchPoint:
        return p_point.before.isMatchPoint;
      case Moment::End:
        return &p_point == &points.back();
      case Moment::Play:
        return p_point.set == 2 && p_point.game == 3;
      default:  // the players have sat down before this one
        return p_point.set == 2 && p_point.game == 4;
    }
  };
  // There has to be a point that fits. DrawWinners sees to that by accepting only matches that go
  // through all sets and have a tie-break in the first.
  return *std::ranges::find_if(points, isMeant);
}

std::int64_t LiveOffset(const SampleMatch& p_match, SampleService::Moment p_moment) {
  if (p_moment == SampleService::Moment::BeforeMatch) return -UntilMatch;
  const SamplePoint& point = PointOf(p_match, p_moment);
  // Looks at the plan before the point, so the point mustn't be the match's first.
  const bool isBreak =
      p_moment != SampleService::Moment::Play && p_match.Plan().plans[point.index - 1].after != Break::None;
  // In play, whoever follows the match with some seconds of delay sees a serve soon.
  const std::int64_t moment = p_moment == SampleService::Moment::Play ? point.start + 8'000
                              : isBreak                               ? p_match.Points()[point.index - 1].end - 5'000
                                                                      : point.start - 5'000;
  return moment - p_match.Start();
}

}  // namespace orlax::sample
