/*
 * Passes a live socket stream on to the listeners of a session. PrepareTracking builds the reader
 * and StartTracking starts it; from then on the reader calls back through the OnLive methods,
 * which turn its news into reports. _isStarted keeps a repeated Initialize from replacing a reader
 * in use, until StopTracking or a failure clears it. Calls that would move about in time only
 * write a log line.
 */
#include "tracking_api/TrackingApiSocket.h"

#include "engine/documents/Json.h"
#include "tracking_api/FreeSoon.h"

namespace orlax {

TrackingApiSocket::~TrackingApiSocket() = default;

void TrackingApiSocket::Initialize(const std::string&, const ConnectionInfos& p_infos) {
  // While a reader is in use, new settings are ignored here; UpdateBuildOptions is the way to
  // change them.
  if (!_isStarted) PrepareTracking(p_infos);
}

void TrackingApiSocket::UpdateBuildOptions(const ConnectionInfos& p_infos) {
  WriteLog("UpdateBuildOptions " + WriteJson(WriteValue(p_infos)));
  // Closes the old reader before it is replaced. The new one waits for another StartTracking.
  StopTracking();
  PrepareTracking(p_infos);
}

void TrackingApiSocket::PrepareTracking(const ConnectionInfos& p_infos) {
  WriteLog("PrepareTracking " + p_infos.socketPath + " " + p_infos.packetName + " " + p_infos.trackingFormatName);
  _isStarted = true;
  _connectionStatus = ConnectionStatus::Pending;
  FreeSoon(std::move(_trackingSocketIO));
  _trackingSocketIO = std::make_unique<TrackingSocketIO>(p_infos, *this);
}

void TrackingApiSocket::Delete() {
  WriteLog("Delete");
  StopTracking();
}

void TrackingApiSocket::StartTracking(PlaybackMode, std::int64_t p_timestamp, float p_time, Callback<>) {
  WriteLog("StartTracking " + std::to_string(p_timestamp) + " " + ConvertMetadata<std::string>(p_time));
  // Pending again, so that OnLiveFrame can report a success after a restart too.
  _connectionStatus = ConnectionStatus::Pending;
  if (_trackingSocketIO) _trackingSocketIO->Start();
}

void TrackingApiSocket::StopTracking() {
  WriteLog("StopTracking");
  _isStarted = false;
  _connectionStatus = ConnectionStatus::Stopped;
  ForgetFailure();
  // Closed but kept, so its manifest can still be asked for and StartTracking can start it again.
  if (_trackingSocketIO) _trackingSocketIO->Close();
}

void TrackingApiSocket::PauseTracking(std::int64_t) {
  if (_trackingSocketIO) _trackingSocketIO->Pause();
}

void TrackingApiSocket::ResumeTracking(std::int64_t, PlaybackMode) {
  if (_trackingSocketIO) _trackingSocketIO->Resume();
}

std::optional<Vector2> TrackingApiSocket::GetPitchSize() {
  return ReadPitchSize(GetManifestMetadata("pitch_size"));
}

std::optional<Value> TrackingApiSocket::GetManifestMetadata(std::string_view p_key) {
  return _trackingSocketIO ? _trackingSocketIO->TryGetManifestMetadata(p_key) : std::nullopt;
}

void TrackingApiSocket::SetSpeed(float) {
  WriteLog("Error in Orlax Tracking Api : you can't set speed in a socket");
}

void TrackingApiSocket::SeekTracking(std::int64_t, PlaybackMode) {
  WriteLog("Error in Orlax Tracking Api : you can't seek in a socket");
}

void TrackingApiSocket::PreviousFrame() {
  WriteLog("Error in Orlax Tracking Api : you can't go to previous frame in a socket");
}

void TrackingApiSocket::NextFrame() {
  WriteLog("Error in Orlax Tracking Api : you can't go to next frame in a socket");
}

std::int64_t TrackingApiSocket::GetCurrentTimestamp() {
  WriteLog("Error in Orlax Tracking Api : you can't yet return a current timestamp in socket");
  return 0;
}

std::optional<TimeRange> TrackingApiSocket::GetTimeRange() {
  WriteLog("Error in Orlax Tracking Api : there's no time range in a socket");
  return std::nullopt;
}

// An event not listed here is accepted, so a new one that makes no sense for a live stream needs a
// case of its own.
bool TrackingApiSocket::Accepts(TrackingEventType p_event) const {
  switch (p_event) {
    case TrackingEventType::BufferReady:
    case TrackingEventType::Jumped:
    case TrackingEventType::SpeedChanged:
    case TrackingEventType::TimeRangeUpdated:
    case TrackingEventType::DelayTooShort:
      return false;
    default:
      return true;
  }
}

void TrackingApiSocket::OnLiveFormat(const std::string& p_format, int p_version) {
  WriteLog("OnTrackingFormatReceived " + p_format + " " + std::to_string(p_version));
  // The format itself is only logged; its arrival is what makes the session ready.
  ReportReady();
}

void TrackingApiSocket::OnLiveFrame(const ChunkFramePtr& p_frame) {
  ReportFirstData();
  // A frame that comes while the status is Pending counts as a connection, without waiting for
  // OnLiveConnected.
  if (_connectionStatus == ConnectionStatus::Pending) ReportConnectionSuccess();
  ReportFrame(p_frame);
}

}  // namespace orlax
