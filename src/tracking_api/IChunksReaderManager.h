#pragma once

#include "tracking_api/ConnectionError.h"
#include "tracking_api/TimeRange.h"
#include "tracking_api/TrackingFrame.h"

namespace orlax {

/// Hears everything that the playback of a recorded stream has to tell.
class IChunksReaderManager {
 public:
  virtual ~IChunksReaderManager() = default;

  virtual void OnStartedReceived() = 0;
  virtual void OnStoppedReceived() = 0;
  virtual void OnSeekedReceived() = 0;
  /// A seek had to load data; the frame at its target comes next.
  virtual void OnJumpedReceived() = 0;
  virtual void OnPausedReceived() = 0;
  virtual void OnResumedReceived() = 0;
  /// 0 while playback stands still.
  virtual void OnSetSpeedReceived(float p_speed) = 0;
  /// The stream is there, but nothing of it yet.
  virtual void OnRecordingAwaited() = 0;
  virtual void OnConnectionFailed(const ConnectionError& p_error) = 0;
  virtual void OnFormatReceived(const std::string& p_format, int p_version) = 0;
  virtual void OnTrackingFrameReceived(const ChunkFramePtr& p_frame) = 0;
  /// A finished recording was played past its end. Again at every look at the buffer, until a seek.
  virtual void OnLastDataReceived() = 0;
  virtual void OnTimeRangeUpdated(const TimeRange& p_range) = 0;
  /// Live playback has caught up with the newest data, or stands where play had a pause.
  virtual void OnDelayTooShort() = 0;
  virtual void OnBufferReady() = 0;
  virtual void OnFinishedSeeking(std::int64_t p_timestamp) = 0;
};

}  // namespace orlax
