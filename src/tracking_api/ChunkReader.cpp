/*
 * Holds the frames of one chunk and moves an index through them in either direction. PlayChunkAt
 * and PlaceAfter set the index by binary search, so the frames have to be in order of time;
 * ReadNextFrame then goes on from there, one step at a time.
 */
#include "tracking_api/ChunkReader.h"

#include <algorithm>

namespace orlax {

void ChunkReader::SetFrames(ChunkFrames p_frames) {
  _frames = std::move(p_frames);
  State = ChunkState::Prepared;
}

// For frames at 10, 20, 20 and 30, this gives 3 at 20, and CountBefore gives 1.
int ChunkReader::CountUpTo(std::int64_t p_timestamp) const {
  const auto end =
      std::ranges::upper_bound(_frames, p_timestamp, {}, [](const auto& p_frame) { return p_frame->time; });
  return static_cast<int>(end - _frames.begin());
}

int ChunkReader::CountBefore(std::int64_t p_timestamp) const {
  const auto end =
      std::ranges::lower_bound(_frames, p_timestamp, {}, [](const auto& p_frame) { return p_frame->time; });
  return static_cast<int>(end - _frames.begin());
}

// A time inside the segment but before its first frame still gives that frame, and in reverse the
// last one likewise. Without frames both ways end outside the list and give null.
ChunkFramePtr ChunkReader::PlayChunkAt(std::int64_t p_timestamp, PlaybackDirection p_direction) {
  if (p_direction == PlaybackDirection::Reverse) {
    _currentFrameIndex = p_timestamp > Segment.end ? Count() : std::min(CountBefore(p_timestamp), Count() - 1);
  } else {
    _currentFrameIndex = p_timestamp < Segment.start ? -1 : std::max(CountUpTo(p_timestamp) - 1, 0);
  }
  const bool isOutside = _currentFrameIndex < 0 || _currentFrameIndex >= Count();
  return isOutside ? nullptr : _frames[_currentFrameIndex];
}

// Frames at the timestamp itself are passed over: with 10, 20, 30 and a timestamp of 20, the next
// is 30, or 10 in reverse.
void ChunkReader::PlaceAfter(std::int64_t p_timestamp, PlaybackDirection p_direction) {
  _currentFrameIndex =
      p_direction == PlaybackDirection::Reverse ? CountBefore(p_timestamp) : CountUpTo(p_timestamp) - 1;
}

const ChunkFrame* ChunkReader::NextFrame(PlaybackDirection p_direction) const {
  // With Pause the step is 0, so this is the current frame again.
  const int next = _currentFrameIndex + static_cast<int>(p_direction);
  return next >= 0 && next < Count() ? _frames[next].get() : nullptr;
}

ChunkFramePtr ChunkReader::ReadNextFrame(PlaybackDirection p_direction) {
  if (!NextFrame(p_direction)) return nullptr;
  _currentFrameIndex += static_cast<int>(p_direction);
  return _frames[_currentFrameIndex];
}

}  // namespace orlax
