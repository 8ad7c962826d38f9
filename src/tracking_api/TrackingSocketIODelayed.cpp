/*
 * Holds decoded frames back so that they meet a clock that runs on from a set timestamp. Seeking
 * to a position or resuming clears the delay, and the next frame sets it anew from its distance to
 * the clock. OnFrame then shows frames at once or through a timed delivery. Seek, PauseAt and
 * Close cancel the deliveries that wait and empty the log's queue with them.
 */
#include "tracking_api/TrackingSocketIODelayed.h"

#include <algorithm>
#include <cstdlib>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "tracking_api/TrackingMixedLog.h"

namespace orlax {

void TrackingSocketIODelayed::SetClock(std::int64_t p_timestamp, bool p_isRunning) {
  _startTimestamp = p_timestamp;
  _startRealTime = Time::RealSinceStart();
  _isRunning = p_isRunning;
}

std::int64_t TrackingSocketIODelayed::GetCurrentTimestamp() const {
  const double passed = _isRunning ? Time::RealSinceStart() - _startRealTime : 0;
  // Real time is in seconds, timestamps in milliseconds: 1.5 seconds after a start at 10000 the
  // clock shows 11500.
  return _startTimestamp + static_cast<std::int64_t>(passed * 1000);
}

void TrackingSocketIODelayed::Seek(std::int64_t p_timestamp) {
  if (std::abs(p_timestamp - GetCurrentTimestamp()) < 1000) return;
  DropWaitingFrames();
  if (p_timestamp <= 0) {
    _delaySeconds = 0;
  } else {
    _delaySeconds.reset();
    SetClock(p_timestamp, _isRunning);
  }
}

void TrackingSocketIODelayed::PauseAt(std::int64_t p_timestamp) {
  Pause();
  DropWaitingFrames();
  // The current timestamp is read before SetClock replaces its start, so 0 freezes the clock where
  // it stands.
  SetClock(p_timestamp > 0 ? p_timestamp : GetCurrentTimestamp(), false);
}

void TrackingSocketIODelayed::ResumeAt(std::int64_t p_timestamp) {
  Resume();
  _delaySeconds.reset();
  SetClock(p_timestamp > 0 ? p_timestamp : GetCurrentTimestamp(), true);
}

void TrackingSocketIODelayed::Close() {
  DropWaitingFrames();
  TrackingSocketIO::Close();
}

void TrackingSocketIODelayed::OnFrame(const ChunkFramePtr& p_frame) {
  if (!_delaySeconds) {
    // A frame at 65000 against a clock at 60000 gives 5 seconds; one at or behind the clock gives
    // 0.
    _delaySeconds = std::max(0.0, static_cast<double>(p_frame->time - GetCurrentTimestamp()) / 1000);
  }
  ++_packetCount;
  if (_mixedLog) _mixedLog->AddSocketPacket(_packetCount, static_cast<int>(*_delaySeconds * 1000));
  if (*_delaySeconds == 0) {
    SetClock(p_frame->time, _isRunning);  // the frames lead
    Show(p_frame);
  } else {
    _deliveries.Add(Deliver(p_frame, *_delaySeconds));
  }
}

Task<> TrackingSocketIODelayed::Deliver(ChunkFramePtr p_frame, double p_delaySeconds) {
  co_await RealSeconds(p_delaySeconds);
  Show(p_frame);
}

void TrackingSocketIODelayed::Show(const ChunkFramePtr& p_frame) {
  if (_mixedLog) _mixedLog->RemoveSocketPacket();
  Receiver().OnLiveFrame(p_frame);
}

void TrackingSocketIODelayed::DropWaitingFrames() {
  _deliveries.CancelAll();
  if (_mixedLog) _mixedLog->CurrentSocketPacketToCompute.clear();
}

}  // namespace orlax
