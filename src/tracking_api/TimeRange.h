#pragma once

#include <cstdint>

namespace orlax {

/// What can be played, from the first to the last timestamp that can be sought. Milliseconds.
struct TimeRange {
  std::int64_t startTimestamp = 0;
  std::int64_t endTimestamp = 0;

  bool operator==(const TimeRange&) const = default;
};

/// How the recording of a live stream comes along.
struct RecordingPace {
  /// Milliseconds by which the end of the `TimeRange` is behind the present, while somebody records.
  std::int64_t usualAge = 0;
  /// Something new has been recorded lately. False in a pause, and as long as nobody has looked.
  bool isGrowing = false;
  /// Looked at again and again, and nothing new has come; or it counts as finished, or has a pause where playback is.
  bool isPaused = false;
};

}  // namespace orlax
