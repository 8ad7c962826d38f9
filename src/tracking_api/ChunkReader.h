#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/EnumNames.h"
#include "tracking_api/ChunkParser.h"
#include "tracking_api/Segment.h"

namespace orlax {

enum class ChunkState { NotLoaded, Loading, Loaded, Parsing, Prepared, Playing };
ORLAX_ENUM_NAMES(ChunkState, NotLoaded, Loading, Loaded, Parsing, Prepared, Playing)

/// The value is also the step from one frame to the next.
enum class PlaybackDirection { Reverse = -1, Pause = 0, Forward = 1 };

/// One chunk of a recorded stream, and a place between its frames.
class ChunkReader {
 public:
  explicit ChunkReader(orlax::Segment p_segment) : Segment(std::move(p_segment)) {}

  const orlax::Segment Segment;
  ChunkState State = ChunkState::NotLoaded;

  /// Takes the frames over; it is prepared then.
  void SetFrames(ChunkFrames p_frames);
  int Count() const { return static_cast<int>(_frames.size()); }

  bool ContainsTimestamp(std::int64_t p_timestamp) const {
    return Segment.start <= p_timestamp && p_timestamp <= Segment.end;
  }

  /// Goes to a timestamp and gives back the frame that shows there: the last one up to it, or in reverse the first one
  /// from it on. Null outside the segment, on the side where playback comes from.
  ChunkFramePtr PlayChunkAt(std::int64_t p_timestamp, PlaybackDirection p_direction);
  /// Goes between two frames, so that the next one is the first beyond a timestamp.
  void PlaceAfter(std::int64_t p_timestamp, PlaybackDirection p_direction);
  /// The next frame, or null at the end. `ReadNextFrame` also goes there.
  const ChunkFrame* NextFrame(PlaybackDirection p_direction) const;
  ChunkFramePtr ReadNextFrame(PlaybackDirection p_direction);

 private:
  int CountUpTo(std::int64_t p_timestamp) const;
  int CountBefore(std::int64_t p_timestamp) const;

  ChunkFrames _frames;
  int _currentFrameIndex = -1;  // of the frame shown last; one outside the list before the first one
};

using ChunkReaderPtr = std::shared_ptr<ChunkReader>;

}  // namespace orlax
