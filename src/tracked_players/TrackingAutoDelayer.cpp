#include "tracked_players/TrackingAutoDelayer.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingSynchroManager.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

void TrackingAutoDelayer::Init(const std::string& p_trackingInstanceId, std::int64_t p_liveOffset) {
  if (StaticMatchInfosController::IsMatchOver()) return;
  _trackingInstanceId = p_trackingInstanceId;
  _liveOffset = p_liveOffset;
  const auto tracking = TrackingApiManager::Instance();
  tracking->Register(p_trackingInstanceId, TrackingEventType::DelayTooShort, *this,
                     &TrackingAutoDelayer::OnDelayTooShort);
  tracking->Register(p_trackingInstanceId, TrackingEventType::PacketReceived, *this, &TrackingAutoDelayer::OnFrame);
}

void TrackingAutoDelayer::OnFrame(const TrackingFramePtr& p_frame) {
  _lastFrameAt = Time::RealSinceStart();
  _lastFrame = p_frame->time;
}

void TrackingAutoDelayer::OnDelayTooShort() {
  const auto tracking = TrackingApiManager::Instance();
  const auto synchro = Builder<SynchroController>::GetInstance(_trackingInstanceId);
  if (!synchro || !synchro->Tracking() || !tracking->GetPace(_trackingInstanceId).isGrowing) return;

  constexpr double calm = 10;  // seconds, after which playback has come off well
  constexpr double dry = 5;    // likewise, after which nobody remembers where play was
  const double now = Time::RealSinceStart();
  if (now - std::exchange(_lastTime, now) > calm) _count = 0;
  std::int64_t target = synchro->GetMainTimestamp() - 2000;
  const auto range = tracking->GetTimeRange(_trackingInstanceId);
  if (now - _lastFrameAt > dry && range && range->endTimestamp != 0) {
    const std::int64_t live = std::max(range->endTimestamp - _liveOffset, _lastFrame);  // nobody sees anything twice
    target = std::min(target, synchro->Tracking()->FromTrackingTimestampToMatchTimestamp(live));
  } else if (_count++ > MAX_COUNT) {
    return;
  }
  synchro->SetMainTimestamp(target, -1);
}

}  // namespace orlax
