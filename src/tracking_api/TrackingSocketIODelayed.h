#pragma once

#include "tracking_api/TrackingSocketIO.h"

namespace orlax {

class TrackingMixedLog;

/// A live stream shown late, so that it meets a playback position. The first frame after a seek or a resume tells by
/// how much; all that follow are as late.
class TrackingSocketIODelayed final : public TrackingSocketIO {
 public:
  using TrackingSocketIO::TrackingSocketIO;

  /// 0 or less means "as it comes". Moves of less than a second are ignored.
  void Seek(std::int64_t p_timestamp);
  /// A timestamp of 0 or less means "here".
  void PauseAt(std::int64_t p_timestamp);
  void ResumeAt(std::int64_t p_timestamp);
  void Close() override;

  std::int64_t GetCurrentTimestamp() const;
  /// Where it notes which frames wait, or none.
  void SetLog(Ref<TrackingMixedLog> p_log) { _mixedLog = std::move(p_log); }

 private:
  void SetClock(std::int64_t p_timestamp, bool p_isRunning);
  void OnFrame(const ChunkFramePtr& p_frame) override;
  void Show(const ChunkFramePtr& p_frame);
  void DropWaitingFrames();
  Task<> Deliver(ChunkFramePtr p_frame, double p_delaySeconds);

  std::int64_t _startTimestamp = 0;  // what the clock showed at `_startRealTime`
  double _startRealTime = 0;
  bool _isRunning = true;
  std::optional<double> _delaySeconds = 0;  // none until the next frame tells it
  TaskGroup _deliveries;
  int _packetCount = 0;
  Ref<TrackingMixedLog> _mixedLog;
};

}  // namespace orlax
