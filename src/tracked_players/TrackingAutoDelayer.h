#pragma once

#include <string>

#include "engine/core/Ref.h"

namespace orlax {

/// Falls back behind a live recording that comes late: two seconds each time that playback has caught up with it.
class TrackingAutoDelayer final : public Referable {
 public:
  /// For the session and the `SynchroController` of that id. Does nothing when the match is over.
  void Init(const std::string& p_trackingInstanceId);

 private:
  static constexpr int MAX_COUNT = 15;
  void OnDelayTooShort();

  std::string _trackingInstanceId;
  int _count = 0;        // in one go
  double _lastTime = 0;  // in real seconds
};

}  // namespace orlax
