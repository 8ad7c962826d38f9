#pragma once

#include <string>
#include <vector>

#include "sample_match/SampleMatch.h"

namespace orlax::sample {

/// One frame as the tracking schema's third version has it. Written by hand: frames are small and alike, and a message
/// tree for each would cost more than the match's movements.
std::string EncodeFrame(const SampleFrame& p_frame, const std::vector<SampleShot>& p_shots);

}  // namespace orlax::sample
