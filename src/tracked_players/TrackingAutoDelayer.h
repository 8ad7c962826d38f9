#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

/// Falls back behind a live recording that comes late: two seconds each time that playback has caught up with it, or to
/// its beginning when that comes only now.
class TrackingAutoDelayer final : public Referable {
 public:
  /// For the session and the `SynchroController` of that id. Does nothing when the match is over.
  void Init(const std::string& p_trackingInstanceId);

 private:
  static constexpr int MAX_COUNT = 15;
  void OnDelayTooShort();
  void OnFrame(const TrackingFramePtr& p_frame);

  std::string _trackingInstanceId;
  bool _hasBegun = false;  // the recording
  int _count = 0;          // in one go
  double _lastTime = 0;    // in real seconds
};

}  // namespace orlax
