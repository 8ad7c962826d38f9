#pragma once

#include <cstdint>
#include <string>

#include "engine/documents/Record.h"

namespace orlax {

inline constexpr std::int64_t LatestTimestamp = 4'102'444'800'000;  // the year 2100

/// One chunk file, or one part of the chunk that is being written. Milliseconds.
struct Segment {
  std::int64_t start = 0;
  std::int64_t end = 0;
  bool available = false;  // only where a manifest lists its segments
  std::string url;         // absolute, or relative to the manifest's folder
  bool isPart = false;

  std::int64_t Duration() const { return end - start; }
  /// Whether its times can be meant. What comes from outside may hold any number.
  bool IsPlausible() const {
    constexpr std::int64_t longest = 3'600'000;
    return start >= 0 && start < end && end <= LatestTimestamp && Duration() <= longest;
  }

  ORLAX_RECORD(Segment, start, end, available, url, isPart)
};

}  // namespace orlax
