#pragma once

#include <cstdint>

namespace orlax {

/// How fast a chunk comes, so that it can be judged whether playback will still meet it.
struct ChunkPace {
  double since = 0, latest = 0;                 // real seconds
  std::int64_t frontThen = 0, latestFront = 0;  // the last moment of the match that was there at these times
  float best = 0;                               // seconds of the match in a second; 0 until it is known
  bool isGrowing = true;                        // answers from far away begin slowly

  /// Up to where the chunk has come, at a time.
  void Note(std::int64_t p_front, double p_time);
  /// What has come by now. Nobody has looked while a frame took long.
  std::int64_t FrontAt(double p_time) const;
};

}  // namespace orlax
