/*
 * Declares a session that is at once the API its callers use and the receiver its own reader
 * reports to. The receiver's methods are private here, so they are reached through
 * ISocketReceiver, which is how the reader is given this object.
 */
#pragma once

#include <memory>

#include "tracking_api/TrackingApi.h"
#include "tracking_api/TrackingSocketIO.h"

namespace orlax {

/// Shows a live stream as it comes. There is no going back and forth in it.
class TrackingApiSocket final : public TrackingApi, public ISocketReceiver {
 public:
  ~TrackingApiSocket() override;

  void Initialize(const std::string& p_id, const ConnectionInfos& p_infos) override;
  void UpdateBuildOptions(const ConnectionInfos& p_infos) override;
  void Delete() override;
  void SetLogLevel(TrackingLogLevel p_level) override { _logLevel = p_level; }

  void StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time, Callback<> p_endCallback) override;
  void StopTracking() override;
  void PauseTracking(std::int64_t p_timestamp) override;
  void ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  std::optional<Vector2> GetPitchSize() override;
  std::optional<Value> GetManifestMetadata(std::string_view p_key) override;

  // --- What a live stream can't do: a log line says so.

  void SetSpeed(float p_speed) override;
  // Stays 1 whatever SetSpeed was asked for, since that call changes nothing.
  float GetSpeed() override { return 1; }
  void SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  void PreviousFrame() override;
  void NextFrame() override;
  std::int64_t GetCurrentTimestamp() override;
  std::optional<TimeRange> GetTimeRange() override;

 private:
  bool Accepts(TrackingEventType p_event) const override;
  void PrepareTracking(const ConnectionInfos& p_infos);

  void OnLiveStarted() override { _callbacks.trackingStartedCallback.Raise(); }
  void OnLiveStopped() override { _callbacks.trackingStoppedCallback.Raise(); }
  void OnLiveConnected() override { ReportConnectionSuccess(); }
  void OnLiveFailed(const ConnectionError& p_error) override {
    // Cleared before the report, so a listener that calls Initialize in answer to the failure gets
    // a new reader instead of being ignored.
    _isStarted = false;  // it may be tried again
    ReportFailure(p_error);
  }
  void OnLiveFormat(const std::string& p_format, int p_version) override;
  void OnLiveFrame(const ChunkFramePtr& p_frame) override;

  // Null until the first PrepareTracking, hence the checks before each use.
  std::unique_ptr<TrackingSocketIO> _trackingSocketIO;
};

}  // namespace orlax
