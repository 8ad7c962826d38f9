#pragma once

#include <cstdint>
#include <string>

#include "engine/documents/Record.h"

namespace orlax {

/// One chunk file, or one part of the chunk that is being written. Milliseconds.
struct Segment {
  std::int64_t start = 0;
  std::int64_t end = 0;
  bool available = false;  // only where a manifest lists its segments
  std::string url;         // absolute, or relative to the manifest's folder
  bool isPart = false;

  std::int64_t Duration() const { return end - start; }

  ORLAX_RECORD(Segment, start, end, available, url, isPart)
};

}  // namespace orlax
