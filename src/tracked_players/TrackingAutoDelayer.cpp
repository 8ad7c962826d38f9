/*
 * Moves playback back when a tracking session reports that its delay is too short. Packets only
 * leave a note of when the last one came and which time it bore. The report then decides between
 * three ways: catch up after a pause of the recording, go to live when no packet has come for a
 * while, or fall back a little.
 */
#include "tracked_players/TrackingAutoDelayer.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingSynchroManager.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

void TrackingAutoDelayer::Init(const std::string& p_trackingInstanceId, std::int64_t p_liveOffset) {
  // Without the registrations below, neither handler is ever called.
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
  if (!synchro || !synchro->Tracking()) return;
  const RecordingPace pace = tracking->GetPace(_trackingInstanceId);
  if (pace.isPaused) CatchUp(*synchro, pace.usualAge);
  if (!pace.isGrowing) return;

  constexpr double calm = 10;  // seconds, after which playback has come off well
  constexpr double dry = 5;    // likewise, after which nobody remembers where play was
  const double now = Time::RealSinceStart();
  // The time is exchanged on refused reports too, so the count starts again only after more than
  // ten seconds without a report from a growing recording.
  if (now - std::exchange(_lastTime, now) > calm) _count = 0;
  std::int64_t target = synchro->GetMainTimestamp() - 2000;
  const auto range = tracking->GetTimeRange(_trackingInstanceId);
  // Before the first packet `_lastFrameAt` is minus infinity, so the wait counts as long enough
  // from the start.
  if (now - _lastFrameAt > dry && range && range->endTimestamp != 0) {
    // In the tracking's own time, hence the conversion below. An end of 600000 with an offset of
    // 5000 gives 595000, unless a later frame has been played.
    const std::int64_t live = std::max(range->endTimestamp - _liveOffset, _lastFrame);  // nobody sees anything twice
    target = std::min(target, synchro->Tracking()->FromTrackingTimestampToMatchTimestamp(live));
  } else if (_count++ > MAX_COUNT) {
    return;
  }
  synchro->SetMainTimestamp(target, -1);
}

// Compares where live should be by the wall clock with where playback is. If now is 3600000, the
// usual age 2000 and the offset 5000, live is 3593000; playback at 3500000 is 93000 behind and is
// moved. At 20000 behind it stays, and so does playback that is ahead.
void TrackingAutoDelayer::CatchUp(SynchroController& p_synchro, std::int64_t p_usualAge) const {
  if (!p_synchro.Database()) return;
  constexpr std::int64_t patience = 30'000;              // with a recording that comes late
  constexpr std::int64_t longestPause = 12 * 3'600'000;  // else it has another day's time, as a rehearsal may
  const std::int64_t now = p_synchro.Database()->FromCatchupDataTimestampToMatchTimestamp(Time::UtcNow());
  const std::int64_t live = now - p_usualAge - _liveOffset;
  const std::int64_t behind = live - p_synchro.GetMainTimestamp();
  if (behind > patience && behind < longestPause) p_synchro.SetMainTimestamp(live, -1);
}

}  // namespace orlax
