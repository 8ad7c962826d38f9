#include "tracking_api/ChunkPace.h"

#include <algorithm>

namespace orlax {

namespace {
constexpr double SecondsBetween = 0.5;
constexpr float NoticeablyMore = 1.25f;
}  // namespace

void ChunkPace::Note(std::int64_t p_front, double p_time) {
  latest = p_time;
  latestFront = p_front;
  const double seconds = p_time - since;
  if (since > 0 && seconds < SecondsBetween) return;
  if (since > 0) {
    // The best one counts: a network that rests for a moment goes on as before.
    const auto pace = static_cast<float>(static_cast<double>(p_front - frontThen) / 1000 / seconds);
    isGrowing = pace > NoticeablyMore * best;
    best = std::max(best, pace);
  }
  since = p_time;
  frontThen = p_front;
}

std::int64_t ChunkPace::FrontAt(double p_time) const {
  return latestFront + static_cast<std::int64_t>((p_time - latest) * 1000 * best);
}

}  // namespace orlax
