#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "tracking_api/Segment.h"

namespace orlax {

constexpr std::int64_t BatchMs = 6000;  // at least

/// What is loaded first: the chunk of a moment, then what follows it in the direction of play, the nearest before the
/// rest, then what lies behind.
void SortSegmentsByPriority(std::vector<Segment>& p_segments, std::int64_t p_timestamp, float p_speed);

/// Takes segments from the front, until they last long enough and reach a second of playback beyond the position:
/// whoever starts at the end of a chunk needs the next one right away.
std::span<const Segment> TakeBatch(std::span<const Segment>& p_segments, std::int64_t p_timestamp, float p_speed);

}  // namespace orlax
