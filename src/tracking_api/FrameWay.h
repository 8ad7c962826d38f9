#pragma once

#include "tracking_api/TrackingFrame.h"

namespace orlax {

/// Where a picture stands between two recorded frames. It only says where to draw what is known already: events, sizes
/// and statistics hear of recorded frames alone.
///
///   const FrameWay way = TrackingApiManager::Instance()->GetWay(Instances::Match);
///   if (way.from) Draw(*way.from, *way.to, way.share);
///
/// Both frames live until playback goes on.
struct FrameWay {
  const TrackingFrame* from = nullptr;  // the one that was told last; null when the session doesn't know
  const TrackingFrame* to = nullptr;    // the same one where nobody knows the way on
  float share = 0;
};

/// The way of one entity.
struct PacketWay {
  const TrackingPacket& from;
  const TrackingPacket& to;
  float share;
  float seconds;  // from one packet to the other

  /// Whether nobody gets that far meanwhile: then the recording has changed its mind, and there is no way between.
  bool IsTooFar(float p_metres, float p_fastest) const { return p_metres > p_fastest * seconds; }
};

}  // namespace orlax
