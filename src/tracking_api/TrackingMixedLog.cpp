/*
 * Keeps a first-in, first-out list of the live frames that wait to be shown. New packets join at
 * the back and the oldest leaves at the front, so entries match frames shown in order of arrival.
 */
#include "tracking_api/TrackingMixedLog.h"

#include "engine/scene/Scenes.h"

namespace orlax {

void TrackingMixedLog::OnWake() {
  Scenes::Current().KeepAlive(Object());
}

void TrackingMixedLog::AddSocketPacket(int p_count, int p_delay) {
  LatestPacketInfos = {p_count, p_delay};
  CurrentSocketPacketToCompute.push_back(LatestPacketInfos);
}

TrackingMixedLog::SocketPacketInfos TrackingMixedLog::RemoveSocketPacket() {
  if (CurrentSocketPacketToCompute.empty()) return {};
  const SocketPacketInfos oldest = CurrentSocketPacketToCompute.front();
  CurrentSocketPacketToCompute.pop_front();
  return oldest;
}

}  // namespace orlax
