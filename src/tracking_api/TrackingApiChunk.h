/*
 * Declares the session for recorded streams, which has two sides: the public one takes calls from
 * the manager, and the protected one takes reports from playback through IChunksReaderManager.
 * Between them stands a controller that the session owns but doesn't make itself; a factory
 * delivers it after PrepareTracking. Derived sessions can replace that step and reach the
 * controller, which may be null at any call.
 */
#pragma once

#include <memory>

#include "tracking_api/IChunksReaderManager.h"
#include "tracking_api/TrackingApi.h"

namespace orlax {

// Only declared, so code that includes this header can't use or destroy them; that is left to the
// source file.
class PlaybackController;
class PlaybackControllerFactory;

/// Plays a recorded stream, whose manifest lists chunk files.
class TrackingApiChunk : public TrackingApi, public IChunksReaderManager {
 public:
  TrackingApiChunk();
  ~TrackingApiChunk() override;

  void Initialize(const std::string& p_id, const ConnectionInfos& p_infos) override;
  void UpdateBuildOptions(const ConnectionInfos& p_infos) override;
  void Delete() override;
  void SetLogLevel(TrackingLogLevel p_level) override;

  void StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time, Callback<> p_endCallback) override;
  void StopTracking() override;
  void SetSpeed(float p_speed) override;
  float GetSpeed() override;
  void PauseTracking(std::int64_t p_timestamp) override;
  void ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  void SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  void PreviousFrame() override;
  void NextFrame() override;
  void SetWatched(bool p_isWatched) override;
  void MakeRoom() override;
  void ExpectSeek(std::int64_t p_timestamp) override;
  std::int64_t GetCurrentTimestamp() override;
  FrameWay GetWay() const override;
  std::optional<TimeRange> GetTimeRange() override;
  RecordingPace GetPace() const override;
  std::optional<Vector2> GetPitchSize() override;
  std::optional<Value> GetManifestMetadata(std::string_view p_key) override;

 protected:
  // Protected here, so they are reached through the interface that the factory is given, not
  // through the session.
  void OnStartedReceived() override;
  void OnStoppedReceived() override;
  void OnSeekedReceived() override;
  void OnJumpedReceived() override;
  void OnPausedReceived() override;
  void OnResumedReceived() override;
  void OnSetSpeedReceived(float p_speed) override;
  void OnRecordingAwaited() override { _callbacks.recordingAwaitedCallback.Raise(); }
  void OnConnectionFailed(const ConnectionError& p_error) override;
  void OnFormatReceived(const std::string& p_format, int p_version) override;
  void OnTrackingFrameReceived(const ChunkFramePtr& p_frame) override;
  void OnLastDataReceived() override;
  void OnTimeRangeUpdated(const TimeRange& p_range) override;
  void OnDelayTooShort() override;
  void OnBufferReady() override;
  void OnFinishedSeeking(std::int64_t p_timestamp) override;

  /// Stops everything and prepares for a manifest.
  virtual void PrepareTracking();
  /// Null until the manifest was read.
  PlaybackController* Controller() const { return _playbackController.get(); }

  // Read when preparing. A change made in between doesn't touch the controller that is already
  // playing.
  ConnectionInfos _connectionInfos;

 private:
  // Disposes of the controller and forgets the pitch size; harmless to call when there is none.
  void DropController();

  std::string _instanceId;
  // Replaced with each preparation and kept after it has delivered, until Delete.
  std::unique_ptr<PlaybackControllerFactory> _factory;
  std::unique_ptr<PlaybackController> _playbackController;
  // Outlives the controllers, so each new one starts with the last value set; a session counts as
  // watched until told otherwise.
  bool _isWatched = true;
  // Filled on the first successful GetPitchSize, emptied with the controller.
  std::optional<Vector2> _pitchSize;
};

}  // namespace orlax
