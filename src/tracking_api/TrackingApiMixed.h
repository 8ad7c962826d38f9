#pragma once

#include <memory>

#include "tracking_api/TrackingApiChunk.h"
#include "tracking_api/TrackingSocketIODelayed.h"

namespace orlax {

class TrackingMixedLog;

/// A match still in play, from two sources: the live stream near its end, and the recording further back. A seek or a
/// resume changes the source when it crosses the line between them.
class TrackingApiMixed final : public TrackingApiChunk, public ISocketReceiver {
 public:
  ~TrackingApiMixed() override;

  void Initialize(const std::string& p_id, const ConnectionInfos& p_infos) override;
  void Delete() override;
  void SetLogLevel(TrackingLogLevel p_level) override;

  void StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time, Callback<> p_endCallback) override;
  void StopTracking() override;
  void PauseTracking(std::int64_t p_timestamp) override;
  void ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  void SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) override;
  void PreviousFrame() override;
  void NextFrame() override;
  std::int64_t GetCurrentTimestamp() override;
  /// These two speak of the live stream.
  std::optional<Vector2> GetPitchSize() override;
  std::optional<Value> GetManifestMetadata(std::string_view p_key) override;

 private:
  void PrepareTracking() override;
  void PassLogOn();
  bool IsOnChunks() const { return _currentTrackingType == TrackingType::Chunk; }
  /// Chooses the source for a timestamp. False when it stays the one before.
  bool ChangesSource(std::int64_t p_timestamp);
  /// Goes on there with the new source.
  void TakeOver(std::int64_t p_timestamp, PlaybackMode p_mode);

  void OnLiveStarted() override { OnStartedReceived(); }
  void OnLiveStopped() override { OnStoppedReceived(); }
  void OnLiveConnected() override { ReportConnectionSuccess(); }
  void OnLiveFailed(const ConnectionError& p_error) override { ReportFailure(p_error); }
  void OnLiveFormat(const std::string& p_format, int p_version) override { OnFormatReceived(p_format, p_version); }
  void OnLiveFrame(const ChunkFramePtr& p_frame) override { OnTrackingFrameReceived(p_frame); }

  std::unique_ptr<TrackingSocketIODelayed> _socketReaderDelayed;
  TrackingType _currentTrackingType = TrackingType::Socket;
  Ref<TrackingMixedLog> _mixedLog;  // from the first level above None on
};

}  // namespace orlax
