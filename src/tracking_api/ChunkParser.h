#pragma once

#include <stop_token>
#include <string_view>
#include <vector>

#include "tracking_api/IFrameParser.h"
#include "tracking_api/Segment.h"

namespace orlax {

/// The frames of one chunk file, in its order, which is that of time.
using ChunkFrames = std::vector<ChunkFramePtr>;

struct ParsedChunk {
  ChunkFrames frames;
  bool isWhole = true;    // false when the file was cut off, or isn't a chunk at all
  std::size_t parts = 0;  // of all frames, and these themselves
};

/// Reads a whole chunk file in the form that the frame parser takes. Belongs on a worker. Frames that can't be decoded
/// are left out, with one warning that counts them.
/// Reading ends after so many parts, frames included: files of a few bytes can stand for any number of them.
///
/// A binary chunk is a row of records: the length as a signed 32-bit little-endian number, then one frame. In a text
/// chunk each line is a frame.
ParsedChunk ParseChunk(std::string_view p_data, const IFrameParser& p_frameParser, const std::stop_token& p_stop = {},
                       std::size_t p_mostParts = 3'000'000);

/// How much of the beginning of a chunk file is whole frames. The rest has yet to come.
std::size_t SizeOfWholeFrames(std::string_view p_beginning, const IFrameParser& p_frameParser);

/// Leaves out the frames whose time can't be meant: those far outside of their chunk, and those that break the order of
/// the others. A single one could hold up all that come after it.
void RemoveMisplacedFrames(ChunkFrames& p_frames, const Segment& p_segment);

}  // namespace orlax
