#pragma once

#include <cstdint>

namespace orlax {

/// What can be played, from the first to the last timestamp that can be sought. Milliseconds.
struct TimeRange {
  std::int64_t startTimestamp = 0;
  std::int64_t endTimestamp = 0;

  bool operator==(const TimeRange&) const = default;
};

}  // namespace orlax
