/*
 * Turns what a session notices into calls to its listeners, and keeps the status that decides
 * which of it gets through. Success, first data and frames are raised at once, while a failure
 * waits in the task `_failure`, where ForgetFailure can still cancel it. Nothing here sets
 * `_firstDataReceived` back: the derived session does so when it stops.
 */
#include "tracking_api/TrackingApi.h"

#include "engine/core/Log.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

struct Size {
  float height = 0;
  float width = 0;
  ORLAX_RECORD(Size, height, width)
};

}  // namespace

void TrackingApi::Register(TrackingEventType p_event, const TrackingCallback& p_callback) {
  if (!Accepts(p_event) || !_callbacks.Add(p_event, p_callback)) return;
  if (p_event == TrackingEventType::TimeRangeUpdated) {
    // Add has refused a listener with another parameter by now; std::get would throw on one.
    std::get<Callback<const std::optional<TimeRange>&>>(p_callback)(GetTimeRange());
  }
}

void TrackingApi::WriteLog(const std::string& p_line) const {
  if (_logLevel == TrackingLogLevel::GraphicAndLogs) Log::Info(p_line);
  _logReceivedEvent.Raise(p_line);
}

void TrackingApi::ReportReady() {
  // Set before listeners hear of it, because they may start playback from within the call.
  _isApiReady = true;
  _callbacks.apiReadyCallback.Raise(true);
}

void TrackingApi::ReportConnectionSuccess() {
  WriteLog("OnConnectionSuccess");
  _connectionStatus = ConnectionStatus::Success;
  _callbacks.connectionSuccessCallback.Raise();
}

void TrackingApi::ReportFailure(const ConnectionError& p_error) {
  WriteLog("OnConnectionFailed " + NameOf(p_error.errorType) + " " + p_error.message);
  // A second failure in a row is only logged, and doesn't replace the task that still waits to
  // tell the first.
  if (_connectionStatus == ConnectionStatus::Fail) return;
  _connectionStatus = ConnectionStatus::Fail;
  _failure = TellFailure(p_error);
}

Task<> TrackingApi::TellFailure(ConnectionError p_error) {
  for (int i = 0; i < 3; ++i) co_await EndOfFrame();
  if (p_error.errorType == ErrorType::Format) {
    _callbacks.apiReadyCallback.Raise(false);
  } else {
    _callbacks.connectionFailedCallback.Raise(p_error);
  }
}

void TrackingApi::ReportFirstData() {
  if (std::exchange(_firstDataReceived, true)) return;
  WriteLog("FirstDataReceived");
  _callbacks.firstDataReceivedCallback.Raise();
}

void TrackingApi::ReportFrame(const ChunkFramePtr& p_frame) {
  WriteLog("PacketReceived");
  // Listeners get null when the frame isn't a TrackingFrame.
  _callbacks.packetReceivedCallback.Raise(std::dynamic_pointer_cast<const TrackingFrame>(p_frame));
}

std::optional<Vector2> TrackingApi::ReadPitchSize(const std::optional<Value>& p_value) {
  const Size size = p_value ? ReadRecord<Size>(*p_value) : Size();
  // A missing field stays 0, so a width of 105 without a height gives none.
  const bool isUsable = size.width > 0 && size.height > 0;
  return isUsable ? std::optional(Vector2{size.width, size.height}) : std::nullopt;
}

}  // namespace orlax
