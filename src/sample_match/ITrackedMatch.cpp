/*
 * Joins the encoded frames of a time span, each after its length as four bytes, lowest first.
 */
#include "sample_match/ITrackedMatch.h"

namespace orlax {

std::string ITrackedMatch::Chunk(std::int64_t p_from, std::int64_t p_to) const {
  std::string chunk;
  // Rounds up to the frame grid: 1001 gives 1020, while 1000 stays.
  const std::int64_t first = (p_from + FrameMilliseconds - 1) / FrameMilliseconds * FrameMilliseconds;
  for (std::int64_t time = first; time < p_to; time += FrameMilliseconds) {
    const std::string frame = EncodedFrame(time);
    const auto length = static_cast<std::uint32_t>(frame.size());
    for (int shift = 0; shift < 32; shift += 8) chunk.push_back(static_cast<char>(length >> shift));
    chunk += frame;
  }
  return chunk;
}

}  // namespace orlax
