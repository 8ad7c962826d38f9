#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/documents/Value.h"
#include "engine/loop/Task.h"
#include "engine/maths/Vector.h"
#include "tracking_api/ConnectionInfos.h"
#include "tracking_api/FrameWay.h"
#include "tracking_api/TrackingEvents.h"

namespace orlax {

enum class TrackingLogLevel {
  None,
  Graphic,        // debug objects in the scene
  GraphicAndLogs  // and every line of the session in the log
};
ORLAX_ENUM_NAMES(TrackingLogLevel, None, Graphic, GraphicAndLogs)

/// One tracking session. See TrackingApiManager, through which everybody else uses it.
class TrackingApi : public Referable {
 public:
  /// Whether the stream's format is known. Playback needs it; nothing takes it back.
  bool IsApiReady() const { return _isApiReady; }

  /// Starts to prepare. Does nothing more than take the settings while that is done already.
  virtual void Initialize(const std::string& p_id, const ConnectionInfos& p_infos) = 0;
  virtual void UpdateBuildOptions(const ConnectionInfos& p_infos) = 0;
  virtual void Delete() = 0;
  virtual void SetLogLevel(TrackingLogLevel p_level) = 0;

  void RegisterToLogs(Callback<const std::string&> p_callback) { _logReceivedEvent.Add(std::move(p_callback)); }
  void UnRegisterToLogs(const Callback<const std::string&>& p_callback) { _logReceivedEvent.Remove(p_callback); }

  /// A listener that the event can't call, and an event that this kind of session doesn't have, are ignored.
  void Register(TrackingEventType p_event, const TrackingCallback& p_callback);
  void UnRegister(TrackingEventType p_event, const TrackingCallback& p_callback) {
    _callbacks.Remove(p_event, p_callback);
  }

  virtual void StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time, Callback<> p_endCallback) = 0;
  virtual void StopTracking() = 0;
  virtual void SetSpeed(float p_speed) = 0;
  virtual float GetSpeed() = 0;
  virtual void PauseTracking(std::int64_t p_timestamp) = 0;
  virtual void ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) = 0;
  virtual void SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) = 0;
  virtual void PreviousFrame() = 0;
  virtual void NextFrame() = 0;
  virtual void SetWatched(bool) {}
  virtual void MakeRoom() {}
  virtual void ExpectSeek(std::int64_t) {}
  virtual std::int64_t GetCurrentTimestamp() = 0;
  /// Live streams don't know their next frame.
  virtual FrameWay GetWay() const { return {}; }
  virtual std::optional<TimeRange> GetTimeRange() = 0;
  virtual RecordingPace GetPace() const { return {}; }
  virtual std::optional<Vector2> GetPitchSize() = 0;
  /// As the stream's description gives it.
  virtual std::optional<Value> GetManifestMetadata(std::string_view p_key) = 0;

 protected:
  enum class ConnectionStatus { Pending, Success, Fail, Stopped, Pause };

  virtual bool Accepts(TrackingEventType) const { return true; }

  /// Goes to the log listeners, and at the highest level to the log.
  void WriteLog(const std::string& p_line) const;

  void ReportReady();
  void ReportConnectionSuccess();
  /// Told three frames later; a failure of format as "not ready". Others are dropped until the status has changed.
  void ReportFailure(const ConnectionError& p_error);
  /// The first frame since the last stop.
  void ReportFirstData();
  void ReportFrame(const ChunkFramePtr& p_frame);
  /// From a map with width and height; none when one is missing.
  static std::optional<Vector2> ReadPitchSize(const std::optional<Value>& p_value);
  /// Nobody hears of what went wrong any more.
  void ForgetFailure() { _failure.Cancel(); }

  TrackingApiCallbacks _callbacks;
  TrackingLogLevel _logLevel = TrackingLogLevel::None;
  ConnectionStatus _connectionStatus = ConnectionStatus::Stopped;
  bool _isStarted = false;  // prepared, and not stopped since
  bool _firstDataReceived = false;

 private:
  Task<> TellFailure(ConnectionError p_error);

  Event<const std::string&> _logReceivedEvent;
  Task<> _failure;
  bool _isApiReady = false;
};

}  // namespace orlax
