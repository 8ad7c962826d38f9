/*
 * Turns the bytes of a chunk file into frames, in binary or text form as the frame parser asks.
 * Both forms share one loop: cut off the next record or line, let Keep parse it, move on, and log
 * the failures once at the end. SizeOfWholeFrames finds how far a file that is still arriving can
 * be cut into whole frames. RemoveMisplacedFrames works on the finished list and leaves it in
 * order of time.
 */
#include "tracking_api/ChunkParser.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Log.h"

namespace orlax {

namespace {

constexpr std::size_t LengthBytes = 4;

// Needs at least four bytes. Each goes through an unsigned type first, since a negative char would
// set all the higher bits. The bytes 44, 1, 0, 0 give 44 + 256 = 300.
std::int32_t ReadLength(std::string_view p_data) {
  std::uint32_t length = 0;
  for (std::size_t i = 0; i < LengthBytes; ++i) length |= std::uint32_t{static_cast<std::uint8_t>(p_data[i])} << 8 * i;
  return static_cast<std::int32_t>(length);
}

struct Failures {
  int count = 0;
  std::string first;  // what it was

  void Add(const char* p_what) {
    if (++count == 1) first = p_what;
  }
};

/// Keeps what a parse gives.
template <class Parse>
void Keep(ParsedChunk& p_chunk, Failures& p_failures, Parse p_parse) {
  try {
    // A null frame is left out without counting as a failure. An exception costs only this one
    // frame, because the caller moves on by the record's length whatever happens here.
    if (ChunkFramePtr frame = p_parse()) {
      p_chunk.parts += 1 + frame->parts;
      p_chunk.frames.push_back(std::move(frame));
    }
  } catch (const std::exception& failure) {
    p_failures.Add(failure.what());
  }
}

ParsedChunk ParseBinaryChunk(std::string_view p_data, const IFrameParser& p_frameParser, const std::stop_token& p_stop,
                             std::size_t p_mostParts) {
  ParsedChunk chunk;
  Failures failures;
  // The limit is checked between records, so the last frame may go beyond it. A stop or a reached
  // limit leaves isWhole true; only a broken record clears it.
  while (!p_data.empty() && chunk.parts <= p_mostParts && !p_stop.stop_requested()) {
    // Fewer than four bytes left count as a negative length. That also keeps the subtraction below
    // from wrapping round, as it is reached only with four or more. With 10 bytes left, a length
    // of 6 fits and 7 doesn't.
    const std::int64_t length = p_data.size() < LengthBytes ? -1 : ReadLength(p_data);
    if (length < 0 || static_cast<std::uint64_t>(length) > p_data.size() - LengthBytes) {
      failures.Add("a record ends beyond the file");  // nothing tells where the next one begins
      chunk.isWhole = false;
      break;
    }
    const std::string_view record = p_data.substr(LengthBytes, static_cast<std::size_t>(length));
    Keep(chunk, failures, [&] { return p_frameParser.ParseFrameFromBinary(record); });
    p_data.remove_prefix(LengthBytes + record.size());
  }
  if (failures.count > 0) {
    Log::Warning("[BinaryChunkParser] Couldn't parse " + std::to_string(failures.count) +
                 " frames (Threaded). Mode: " + p_frameParser.GetMode());
    Log::Info("The first of them: " + failures.first);
  }
  return chunk;
}

ParsedChunk ParseTextChunk(std::string_view p_data, const IFrameParser& p_frameParser, const std::stop_token& p_stop,
                           std::size_t p_mostParts) {
  ParsedChunk chunk;
  Failures failures;
  while (!p_data.empty() && chunk.parts <= p_mostParts && !p_stop.stop_requested()) {
    // Without a line break find gives the largest number there is, and the rest becomes the last
    // line. For the same reason the step at the end of the loop is limited to what is left.
    const std::size_t end = std::min(p_data.find('\n'), p_data.size());
    std::string_view line = p_data.substr(0, end);
    if (line.ends_with('\r')) line.remove_suffix(1);
    Keep(chunk, failures, [&] { return p_frameParser.ParseFrameFromString(line); });
    p_data.remove_prefix(std::min(end + 1, p_data.size()));
  }
  if (failures.count > 0) {
    Log::Warning("ORLAX_LOGS couldn't parse " + std::to_string(failures.count) + ", parsing mode is " +
                 p_frameParser.GetMode());
    Log::Info("The first of them: " + failures.first);
  }
  return chunk;
}

}  // namespace

ParsedChunk ParseChunk(std::string_view p_data, const IFrameParser& p_frameParser, const std::stop_token& p_stop,
                       std::size_t p_mostParts) {
  if (p_data.size() < LengthBytes) return {{}, false};
  return p_frameParser.IsBinary() ? ParseBinaryChunk(p_data, p_frameParser, p_stop, p_mostParts)
                                  : ParseTextChunk(p_data, p_frameParser, p_stop, p_mostParts);
}

std::size_t SizeOfWholeFrames(std::string_view p_beginning, const IFrameParser& p_frameParser) {
  // When there is no line break, rfind gives npos, and adding 1 wraps it to 0: nothing is whole
  // yet. "abc\nde" gives 4.
  if (!p_frameParser.IsBinary()) return p_beginning.rfind('\n') + 1;
  std::size_t size = 0;
  while (p_beginning.size() - size >= LengthBytes) {
    const std::int32_t length = ReadLength(p_beginning.substr(size));
    // The same test as in ParseBinaryChunk, but here a record that ends too late is merely
    // unfinished.
    if (length < 0 || static_cast<std::uint64_t>(length) > p_beginning.size() - size - LengthBytes) break;
    size += LengthBytes + static_cast<std::size_t>(length);
  }
  return size;
}

void RemoveMisplacedFrames(ChunkFrames& p_frames, const Segment& p_segment) {
  constexpr std::int64_t farMs = 2000;  // the clocks of a recorder may differ a little
  const auto time = [](const ChunkFramePtr& p_frame) { return p_frame->time; };
  std::erase_if(p_frames, [&](const ChunkFramePtr& p_frame) {
    return time(p_frame) < p_segment.start - farMs || time(p_frame) > p_segment.end + farMs;
  });
  // Nothing films more than a frame in a millisecond, and all that are due are shown.
  p_frames.resize(std::min(p_frames.size(), static_cast<std::size_t>(p_segment.Duration())));
  // An empty list counts as sorted too, so below there is at least one frame and one row.
  if (std::ranges::is_sorted(p_frames, {}, time)) return;

  // What stays is the longest row in order, found by patience sorting.
  std::vector<std::size_t> ends;                          // of the best row of each length
  std::vector<std::size_t> previous(p_frames.size(), 0);  // the frame before, in its row
  for (std::size_t i = 0; i < p_frames.size(); ++i) {
    // Frames of equal time may follow each other, hence the upper bound. For the times 10, 500,
    // 20, 30 the frame at 20 takes the place of 500 as the end of the rows of two, and 30 then
    // makes a row of three: 10, 20, 30 stay.
    const auto row =
        std::ranges::upper_bound(ends, time(p_frames[i]), {}, [&](std::size_t p_end) { return time(p_frames[p_end]); });
    // Has to come before the push_back, which may make the iterator invalid.
    if (row != ends.begin()) previous[i] = *std::prev(row);
    if (row == ends.end()) {
      ends.push_back(i);
    } else {
      *row = i;
    }
  }
  ChunkFrames ordered(ends.size());
  std::size_t place = ends.back();
  // Only the links backwards are known, so the row is filled from its end.
  for (std::size_t left = ordered.size(); left-- > 0; place = previous[place]) ordered[left] = p_frames[place];
  p_frames = std::move(ordered);
}

}  // namespace orlax
