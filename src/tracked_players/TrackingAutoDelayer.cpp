#include "tracked_players/TrackingAutoDelayer.h"

#include <utility>

#include "engine/loop/Clock.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracked_players/SynchroController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

void TrackingAutoDelayer::Init(const std::string& p_trackingInstanceId) {
  if (StaticMatchInfosController::IsMatchOver()) return;
  _trackingInstanceId = p_trackingInstanceId;
  TrackingApiManager::Instance()->Register(p_trackingInstanceId, TrackingEventType::DelayTooShort, *this,
                                           &TrackingAutoDelayer::OnDelayTooShort);
}

void TrackingAutoDelayer::OnDelayTooShort() {
  constexpr double calm = 10;  // seconds, after which playback has come off well
  const double now = Time::RealSinceStart();
  if (now - std::exchange(_lastTime, now) > calm) _count = 0;
  if (_count > MAX_COUNT) return;
  ++_count;
  const auto synchro = Builder<SynchroController>::GetInstance(_trackingInstanceId);
  if (synchro) synchro->SetMainTimestamp(synchro->GetMainTimestamp() - 2000, -1);
}

}  // namespace orlax
