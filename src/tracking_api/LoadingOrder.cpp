#include "tracking_api/LoadingOrder.h"

#include <algorithm>
#include <cstdlib>

namespace orlax {

void SortSegmentsByPriority(std::vector<Segment>& p_segments, std::int64_t p_timestamp, float p_speed) {
  constexpr std::int64_t behindAll = 10'000'000;
  const auto distance = [&](const Segment& p_segment) -> std::int64_t {
    if (p_segment.start <= p_timestamp && p_timestamp < p_segment.end) return -1;
    const bool isAhead = p_speed >= 0 ? p_segment.start > p_timestamp : p_segment.start < p_timestamp;
    return std::abs(p_segment.start - p_timestamp) + (isAhead ? 0 : behindAll);
  };
  std::ranges::stable_sort(p_segments, {}, distance);
}

std::int64_t MillisecondsAhead(const Segment& p_segment, std::int64_t p_timestamp, float p_speed) {
  return p_speed >= 0 ? std::max<std::int64_t>(0, p_segment.end - std::max(p_segment.start, p_timestamp))
                      : std::max<std::int64_t>(0, std::min(p_segment.end, p_timestamp) - p_segment.start);
}

}  // namespace orlax
