#pragma once

#include <deque>

#include "engine/scene/Component.h"
#include "tracking_api/ConnectionInfos.h"

namespace orlax {

/// What a mixed session does at the moment, for whoever looks into the scene: the source that it plays, and the live
/// frames that wait for their time.
class TrackingMixedLog final : public Component {
 public:
  struct SocketPacketInfos {
    int Count = 0;         // the frame's number
    int CurrentDelay = 0;  // milliseconds
  };

  TrackingType CurrentTrackingType = TrackingType::Socket;
  SocketPacketInfos LatestPacketInfos;
  std::deque<SocketPacketInfos> CurrentSocketPacketToCompute;  // oldest first

  void AddSocketPacket(int p_count, int p_delay);
  /// The oldest one; an empty entry when none waits.
  SocketPacketInfos RemoveSocketPacket();

  void OnWake() override;
};

}  // namespace orlax
