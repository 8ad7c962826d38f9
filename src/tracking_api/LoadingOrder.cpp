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

std::span<const Segment> TakeBatch(std::span<const Segment>& p_segments, std::int64_t p_timestamp, float p_speed) {
  std::int64_t duration = 0;
  std::int64_t ahead = 0;
  std::size_t count = 0;
  while (count < p_segments.size() && (duration < BatchMs || ahead < 1000 * std::abs(p_speed))) {
    const Segment& segment = p_segments[count++];
    duration += segment.Duration();
    ahead += p_speed >= 0 ? std::max<std::int64_t>(0, segment.end - std::max(segment.start, p_timestamp))
                          : std::max<std::int64_t>(0, std::min(segment.end, p_timestamp) - segment.start);
  }
  const auto batch = p_segments.first(count);
  p_segments = p_segments.subspan(count);
  return batch;
}

}  // namespace orlax
