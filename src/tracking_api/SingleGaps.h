#pragma once

#include "tracking_api/ChunkParser.h"

namespace orlax {

/// Puts who is missing in a single frame halfway between his places in those around it: he would stand for two
/// pictures, and then leap. Belongs on a worker.
void FillSingleGaps(ChunkFrames& p_frames);

}  // namespace orlax
