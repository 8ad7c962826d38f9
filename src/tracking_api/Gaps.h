#pragma once

#include "tracking_api/ChunkParser.h"

namespace orlax {

/// Puts who is missing for a moment on the way between his places before and after it: he would stand, and then leap.
/// Sensors in shirts may send less often than the ball's. Belongs on a worker.
void FillGaps(ChunkFrames& p_frames);

}  // namespace orlax
