/*
 * Passes the calls for one recorded stream on to a playback controller, and what playback reports
 * back to the listeners. PrepareTracking starts a factory, which hands over the controller once
 * there is one; until then `_playbackController` is null, so playback calls do nothing and queries
 * answer with defaults. Being ready is never taken back, so after UpdateBuildOptions calls can
 * arrive while the new controller is still awaited, and the null checks are needed then too.
 * `_isStarted` decides whether Initialize prepares, and `_connectionStatus` which reports are
 * told.
 */
#include "tracking_api/TrackingApiChunk.h"

#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "tracking_api/FreeSoon.h"
#include "tracking_api/PlaybackControllerFactory.h"

namespace orlax {

// Defined here, where the controller and its factory are complete types: the unique_ptr members
// need that to destroy them.
TrackingApiChunk::TrackingApiChunk() = default;
TrackingApiChunk::~TrackingApiChunk() = default;

// --- Preparation

void TrackingApiChunk::Initialize(const std::string& p_id, const ConnectionInfos& p_infos) {
  _instanceId = p_id;
  _connectionInfos = p_infos;
  // While a preparation stands, the new settings are only stored; they take effect the next time
  // PrepareTracking runs.
  if (!_isStarted) PrepareTracking();
}

void TrackingApiChunk::UpdateBuildOptions(const ConnectionInfos& p_infos) {
  WriteLog("UpdateBuildOptions " + WriteJson(WriteValue(p_infos)));
  _connectionInfos = p_infos;
  // Must come first: it stops the old controller while that is still held, cancels a failure not
  // yet told, and clears `_firstDataReceived`, so that the new stream tells of its first data
  // again.
  StopTracking();
  PrepareTracking();
}

void TrackingApiChunk::PrepareTracking() {
  WriteLog("PrepareTracking " + _connectionInfos.chunkManifestPath);
  DropController();
  _isStarted = true;
  // Pending lets the first frame report the connection, and lets a failure through even if the
  // last attempt ended in Fail.
  _connectionStatus = ConnectionStatus::Pending;

  InitOptions options;
  options.InstanceId = _instanceId;
  options.Url = _connectionInfos.chunkManifestPath;
  options.ManifestDocumentId = _connectionInfos.manifestDocumentId;
  options.SegmentsCollectionId = _connectionInfos.segmentsCollectionId;
  options.TrackingMode = _connectionInfos.defaultMode;
  options.FuturBufferSizeSeconds = _connectionInfos.futurBufferSizeSeconds;
  options.PastBufferSizeSeconds = _connectionInfos.pastBufferSizeSeconds;
  // Assigning also destroys the factory of an earlier preparation. The callback keeps a bare
  // `this`, which holds because the session owns the factory.
  _factory = std::make_unique<PlaybackControllerFactory>(std::move(options), _logLevel, *this,
                                                         [this](std::unique_ptr<PlaybackController> p_controller) {
                                                           _playbackController = std::move(p_controller);
                                                           // Log level and watching may have been set while
                                                           // there was no controller to take them, so both are
                                                           // passed on now.
                                                           _playbackController->SetLogLevel(_logLevel);
                                                           _playbackController->SetWatched(_isWatched);
                                                         });
}

void TrackingApiChunk::Delete() {
  WriteLog("Delete");
  StopTracking();
  // The factory goes before the controller, because its callback is what fills
  // `_playbackController`.
  _factory.reset();
  DropController();
}

void TrackingApiChunk::DropController() {
  // The size belongs to the manifest of the old controller and would otherwise be answered for the
  // next stream.
  _pitchSize.reset();
  if (!_playbackController) return;
  _playbackController->Dispose();
  // A listener may delete the session from within a report of playback, so the controller isn't
  // destroyed on the spot but handed to FreeSoon.
  FreeSoon(std::move(_playbackController));
}

void TrackingApiChunk::SetLogLevel(TrackingLogLevel p_level) {
  _logLevel = p_level;
  if (_playbackController) _playbackController->SetLogLevel(p_level);
}

// --- Playback

void TrackingApiChunk::StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time,
                                     Callback<> p_endCallback) {
  WriteLog("StartTracking " + std::to_string(p_timestamp) + " " + ConvertMetadata<std::string>(p_time));
  // Without a controller the start isn't remembered for later, and `p_endCallback` is dropped
  // uncalled.
  if (_playbackController) _playbackController->Start(p_timestamp, p_mode, p_time, std::move(p_endCallback));
}

void TrackingApiChunk::StopTracking() {
  WriteLog("StopTracking");
  _isStarted = false;
  _firstDataReceived = false;
  // The status stays Stopped when playback starts again on the same controller. Frames then tell
  // of first data once more, but not of a new connection, which needs Pending.
  _connectionStatus = ConnectionStatus::Stopped;
  ForgetFailure();
  if (_playbackController) _playbackController->Stop();
}

void TrackingApiChunk::SetSpeed(float p_speed) {
  WriteLog("SetSpeed " + ConvertMetadata<std::string>(p_speed));
  if (_playbackController) _playbackController->SetPlaybackSpeed(p_speed);
}

float TrackingApiChunk::GetSpeed() {
  const float speed = _playbackController ? _playbackController->CurrentSpeed() : 1;
  WriteLog("GetSpeed " + ConvertMetadata<std::string>(speed));
  return speed;
}

void TrackingApiChunk::PauseTracking(std::int64_t p_timestamp) {
  WriteLog("PauseTracking " + std::to_string(p_timestamp));
  _connectionStatus = ConnectionStatus::Pause;
  if (_playbackController) _playbackController->Pause(p_timestamp);
}

void TrackingApiChunk::ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) {
  WriteLog("ResumeTracking " + std::to_string(p_timestamp));
  // This also leaves Fail behind, so a failure after resuming is told again.
  _connectionStatus = ConnectionStatus::Success;
  if (_playbackController) _playbackController->Resume(p_timestamp, p_mode);
}

void TrackingApiChunk::SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) {
  WriteLog("SeekTracking " + std::to_string(p_timestamp));
  if (_playbackController) _playbackController->Seek(p_timestamp, p_mode);
}

void TrackingApiChunk::PreviousFrame() {
  WriteLog("PreviousFrame");
  if (_playbackController) _playbackController->PreviousFrame();
}

void TrackingApiChunk::NextFrame() {
  WriteLog("NextFrame");
  if (_playbackController) _playbackController->NextFrame();
}

void TrackingApiChunk::SetWatched(bool p_isWatched) {
  // Kept even without a controller, for the one that comes later.
  _isWatched = p_isWatched;
  if (_playbackController) _playbackController->SetWatched(p_isWatched);
}

void TrackingApiChunk::MakeRoom() {
  if (_playbackController) _playbackController->MakeRoom();
}

void TrackingApiChunk::ExpectSeek(std::int64_t p_timestamp) {
  if (_playbackController) _playbackController->ExpectSeek(p_timestamp);
}

std::int64_t TrackingApiChunk::GetCurrentTimestamp() {
  return _playbackController ? _playbackController->GetCurrentTimestamp() : 0;
}

FrameWay TrackingApiChunk::GetWay() const {
  return _playbackController ? _playbackController->Way() : FrameWay();
}

std::optional<TimeRange> TrackingApiChunk::GetTimeRange() {
  if (!_playbackController) return std::nullopt;
  return _playbackController->GetTimeRange();
}

RecordingPace TrackingApiChunk::GetPace() const {
  return _playbackController ? _playbackController->GetPace() : RecordingPace();
}

std::optional<Vector2> TrackingApiChunk::GetPitchSize() {
  // Only a usable size is kept. As long as the manifest isn't there or has none, each call looks
  // again.
  if (!_pitchSize) _pitchSize = ReadPitchSize(GetManifestMetadata("pitch_size"));
  return _pitchSize;
}

std::optional<Value> TrackingApiChunk::GetManifestMetadata(std::string_view p_key) {
  return _playbackController ? _playbackController->TryGetMetadata(p_key) : std::nullopt;
}

// --- Reports of playback

void TrackingApiChunk::OnFormatReceived(const std::string& p_format, int p_version) {
  WriteLog("OnTrackingFormatReceived " + p_format + " " + std::to_string(p_version));
  ReportReady();
}

void TrackingApiChunk::OnConnectionFailed(const ConnectionError& p_error) {
  // With a controller `_isStarted` stays true, so a failure during playback doesn't make the next
  // Initialize prepare anew.
  if (!_playbackController) _isStarted = false;  // nothing has come of it: it may be tried again
  ReportFailure(p_error);
}

void TrackingApiChunk::OnTrackingFrameReceived(const ChunkFramePtr& p_frame) {
  // For the first frame after a preparation listeners hear of the connection, then of first data,
  // then of the frame itself. Later frames only raise the last of these.
  if (_connectionStatus == ConnectionStatus::Pending) ReportConnectionSuccess();
  // Data comes again: the next failure is a new one.
  if (_connectionStatus == ConnectionStatus::Fail) _connectionStatus = ConnectionStatus::Success;
  ReportFirstData();
  ReportFrame(p_frame);
}

void TrackingApiChunk::OnStartedReceived() {
  _callbacks.trackingStartedCallback.Raise();
}

void TrackingApiChunk::OnStoppedReceived() {
  _callbacks.trackingStoppedCallback.Raise();
}

void TrackingApiChunk::OnSeekedReceived() {
  _callbacks.trackingSeekedCallback.Raise();
}

void TrackingApiChunk::OnJumpedReceived() {
  _callbacks.trackingJumpedCallback.Raise();
}

void TrackingApiChunk::OnPausedReceived() {
  _callbacks.trackingPausedCallback.Raise();
}

void TrackingApiChunk::OnResumedReceived() {
  _callbacks.trackingResumedCallback.Raise();
}

void TrackingApiChunk::OnSetSpeedReceived(float p_speed) {
  _callbacks.trackingSpeedChangedCallback.Raise(p_speed);
}

void TrackingApiChunk::OnTimeRangeUpdated(const TimeRange& p_range) {
  _callbacks.timeRangeUpdatedCallback.Raise(p_range);
}

void TrackingApiChunk::OnBufferReady() {
  _callbacks.bufferReadyCallback.Raise();
}

void TrackingApiChunk::OnLastDataReceived() {
  WriteLog("OnLastDataReceived");
  _callbacks.lastDataReceivedCallback.Raise();
}

void TrackingApiChunk::OnFinishedSeeking(std::int64_t p_timestamp) {
  WriteLog("OnFinishedSeeking");
  _callbacks.finishedSeekingCallback.Raise(p_timestamp);
}

void TrackingApiChunk::OnDelayTooShort() {
  WriteLog("DelayTooShort");
  _callbacks.delayTooShortCallback.Raise();
}

}  // namespace orlax
