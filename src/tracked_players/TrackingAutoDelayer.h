#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "engine/core/Ref.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

class SynchroController;

/// Keeps playback behind a live recording that comes late: it falls back two seconds each time that it has caught up.
/// Who has seen nothing for a while goes back to where live is, and so sees a recording from its beginning.
///
/// While nothing is recorded, time goes on: it would be lost to what comes after a break.
class TrackingAutoDelayer final : public Referable {
 public:
  /// For the session and the `SynchroController` of that id. Live is so many milliseconds before the end of what can be
  /// played. Does nothing when the match is over.
  void Init(const std::string& p_trackingInstanceId, std::int64_t p_liveOffset);

 private:
  static constexpr int MAX_COUNT = 15;
  void OnDelayTooShort();
  /// Who came in a pause is behind by as long as that has lasted.
  void CatchUp(SynchroController& p_synchro, std::int64_t p_usualAge) const;
  void OnFrame(const TrackingFramePtr& p_frame);

  std::string _trackingInstanceId;
  std::int64_t _liveOffset = 0;
  int _count = 0;                                                  // in one go
  double _lastTime = 0;                                            // in real seconds
  double _lastFrameAt = -std::numeric_limits<double>::infinity();  // likewise
  std::int64_t _lastFrame = 0;
};

}  // namespace orlax
