#include "tracked_players/TrackingAutoDelayer.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingSynchroManager.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

void TrackingAutoDelayer::Init(const std::string& p_trackingInstanceId) {
  if (StaticMatchInfosController::IsMatchOver()) return;
  _trackingInstanceId = p_trackingInstanceId;
  const auto tracking = TrackingApiManager::Instance();
  tracking->Register(p_trackingInstanceId, TrackingEventType::DelayTooShort, *this,
                     &TrackingAutoDelayer::OnDelayTooShort);
  tracking->Register(p_trackingInstanceId, TrackingEventType::PacketReceived, *this, &TrackingAutoDelayer::OnFrame);
}

void TrackingAutoDelayer::OnFrame(const TrackingFramePtr&) {
  _hasBegun = true;
  TrackingApiManager::Instance()->UnRegister(_trackingInstanceId, TrackingEventType::PacketReceived, *this,
                                             &TrackingAutoDelayer::OnFrame);
}

void TrackingAutoDelayer::OnDelayTooShort() {
  constexpr double calm = 10;  // seconds, after which playback has come off well
  const double now = Time::RealSinceStart();
  if (now - std::exchange(_lastTime, now) > calm) _count = 0;
  const auto synchro = Builder<SynchroController>::GetInstance(_trackingInstanceId);
  if (!synchro || (_hasBegun && _count > MAX_COUNT)) return;
  ++_count;
  std::int64_t target = synchro->GetMainTimestamp() - 2000;
  // Who came before the recording began may be ahead of it by as long as he has waited.
  const auto range = TrackingApiManager::Instance()->GetTimeRange(_trackingInstanceId);
  if (!_hasBegun && range && range->endTimestamp != 0 && synchro->Tracking()) {
    target = std::min(target, synchro->Tracking()->FromTrackingTimestampToMatchTimestamp(range->endTimestamp));
  }
  synchro->SetMainTimestamp(target, -1);
}

}  // namespace orlax
