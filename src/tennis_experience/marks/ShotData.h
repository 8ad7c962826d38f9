#pragma once

#include <optional>
#include <string_view>

#include "engine/maths/Vector.h"

namespace orlax {

struct TrackingFrame;

/// A number that travels with a frame; none when it is missing or of another kind.
std::optional<int> NumberOf(const TrackingFrame& p_frame, std::string_view p_key);

/// Where the frame's ball is on a court of that size, seen from above: along x, along z, from the centre. None without
/// a ball.
std::optional<Vector2> BallOnCourt(const TrackingFrame& p_frame, Vector2 p_pitchSize);

}  // namespace orlax
