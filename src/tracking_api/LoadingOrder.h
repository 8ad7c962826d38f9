#pragma once

#include <cstdint>
#include <vector>

#include "tracking_api/Segment.h"

namespace orlax {

/// What is loaded first: the chunk of a moment, then what follows it in the direction of play, the nearest before the
/// rest, then what lies behind.
void SortSegmentsByPriority(std::vector<Segment>& p_segments, std::int64_t p_timestamp, float p_speed);

/// How much of it is yet to be played.
std::int64_t MillisecondsAhead(const Segment& p_segment, std::int64_t p_timestamp, float p_speed);

}  // namespace orlax
