/*
 * Plays one session from two sources: a delayed socket reader owned here and the chunk playback
 * inherited from the base class. _currentTrackingType says which of them is in charge, and pause,
 * resume, seek and frame stepping branch on it. Seek and resume first let ChangesSource compare
 * the timestamp with the end of the recording; when the source changes, TakeOver pauses the old
 * one and sets the new one going. PrepareTracking has to come before StartTracking, which uses the
 * reader without a null check.
 */
#include "tracking_api/TrackingApiMixed.h"

#include "engine/scene/SceneObject.h"
#include "tracking_api/FreeSoon.h"
#include "tracking_api/PlaybackController.h"
#include "tracking_api/TrackingMixedLog.h"

namespace orlax {

namespace {
constexpr std::int64_t LiveMs = 15'000;  // before the end of the recording
}

TrackingApiMixed::~TrackingApiMixed() = default;

void TrackingApiMixed::Initialize(const std::string& p_id, const ConnectionInfos& p_infos) {
  const bool startsOnChunks = p_infos.startingTrackingType == TrackingType::Chunk;
  // Chosen before the base class initializes, so what that call reaches in this class already sees
  // the right source. A starting type other than Chunk counts as Socket.
  _currentTrackingType = startsOnChunks ? TrackingType::Chunk : TrackingType::Socket;
  TrackingApiChunk::Initialize(p_id, p_infos);
}

void TrackingApiMixed::PrepareTracking() {
  WriteLog("PrepareTracking Socket => " + _connectionInfos.socketPath + " " + _connectionInfos.packetName + " " +
           _connectionInfos.trackingFormatName);
  FreeSoon(std::move(_socketReaderDelayed));
  _socketReaderDelayed = std::make_unique<TrackingSocketIODelayed>(_connectionInfos, *this);
  // The log component can be older than this reader, so it is handed over again here.
  PassLogOn();
  // The settings' windows and mode are for sessions that play nothing but a recording.
  const InitOptions usual;
  // Replaced after the reader was built and before the base class prepares, so that the base class
  // works with the default windows and mode.
  _connectionInfos.futurBufferSizeSeconds = usual.FuturBufferSizeSeconds;
  _connectionInfos.pastBufferSizeSeconds = usual.PastBufferSizeSeconds;
  _connectionInfos.defaultMode = usual.TrackingMode;
  TrackingApiChunk::PrepareTracking();
}

void TrackingApiMixed::Delete() {
  TrackingApiChunk::Delete();
  FreeSoon(std::move(_socketReaderDelayed));
  if (_mixedLog) _mixedLog->Object().Destroy();
}

void TrackingApiMixed::SetLogLevel(TrackingLogLevel p_level) {
  TrackingApiChunk::SetLogLevel(p_level);
  if (p_level != TrackingLogLevel::None && !_mixedLog) {
    _mixedLog = SceneObject::Create("TrackingMixedDebug").AddComponent<TrackingMixedLog>();
  }
  PassLogOn();
}

void TrackingApiMixed::PassLogOn() {
  const bool isOn = _logLevel != TrackingLogLevel::None;
  // Back at None the reader gets an empty reference, but the component itself stays for the next
  // higher level.
  if (_socketReaderDelayed) _socketReaderDelayed->SetLog(isOn ? _mixedLog : Ref<TrackingMixedLog>());
  if (isOn && _mixedLog) _mixedLog->CurrentTrackingType = _currentTrackingType;
}

void TrackingApiMixed::StartTracking(PlaybackMode p_mode, std::int64_t p_timestamp, float p_time,
                                     Callback<> p_endCallback) {
  _connectionStatus = ConnectionStatus::Pending;
  // The socket starts even when the chunks play. It is then held at the timestamp, so a later
  // switch only has to resume it.
  _socketReaderDelayed->Start();
  if (IsOnChunks()) {
    _socketReaderDelayed->PauseAt(p_timestamp);
    TrackingApiChunk::StartTracking(p_mode, p_timestamp, p_time, std::move(p_endCallback));
  } else {
    WriteLog("StartTracking " + std::to_string(p_timestamp) + " " + ConvertMetadata<std::string>(p_time));
    _socketReaderDelayed->Seek(p_timestamp);
  }
}

void TrackingApiMixed::StopTracking() {
  if (_socketReaderDelayed) _socketReaderDelayed->Close();
  TrackingApiChunk::StopTracking();
}

void TrackingApiMixed::PauseTracking(std::int64_t p_timestamp) {
  if (IsOnChunks()) {
    TrackingApiChunk::PauseTracking(p_timestamp);
  } else {
    _connectionStatus = ConnectionStatus::Pause;
    _socketReaderDelayed->PauseAt(p_timestamp);
  }
}

// Not a plain query: it moves _currentTrackingType, so a true result has to be followed by
// TakeOver. True also means that there is a controller, which is why TakeOver uses it unchecked.
bool TrackingApiMixed::ChangesSource(std::int64_t p_timestamp) {
  const TrackingType before = _currentTrackingType;
  if (Controller()) {  // else there is no recording yet
    const std::int64_t end = Controller()->GetTimeRange().endTimestamp;
    WriteLog("Set timestamp " + std::to_string(p_timestamp) + ", CurrentEndChunkTimestamp is " + std::to_string(end));
    // With an end of 100'000 the line lies at 85'000: 85'001 goes to the socket, 84'999 to the
    // chunks, and exactly 85'000 keeps the source in use.
    if (p_timestamp > end - LiveMs) _currentTrackingType = TrackingType::Socket;
    if (p_timestamp < end - LiveMs) _currentTrackingType = TrackingType::Chunk;
  }
  WriteLog("[ORLAX_LOGS] Set timestamp " + std::to_string(p_timestamp) + " => " + NameOf(before) + " to " +
           NameOf(_currentTrackingType));
  return _currentTrackingType != before;
}

void TrackingApiMixed::TakeOver(std::int64_t p_timestamp, PlaybackMode p_mode) {
  // The log component holds its own copy of the source, which is out of date after a switch.
  PassLogOn();
  if (!IsOnChunks()) {
    Controller()->Pause(p_timestamp);
    _socketReaderDelayed->ResumeAt(p_timestamp);
    return;
  }
  _socketReaderDelayed->PauseAt(p_timestamp);
  // A session that began on the socket never started the controller in StartTracking, so its first
  // switch to the recording has to start it rather than resume it.
  if (Controller()->IsStarted()) {
    Controller()->Resume(p_timestamp, p_mode);
  } else {
    Controller()->Start(p_timestamp, p_mode);
  }
}

void TrackingApiMixed::ResumeTracking(std::int64_t p_timestamp, PlaybackMode p_mode) {
  // Zero or less means the place where playback stands. It has to be read before ChangesSource,
  // because GetCurrentTimestamp asks whichever source is in charge.
  const std::int64_t timestamp = p_timestamp > 0 ? p_timestamp : GetCurrentTimestamp();
  _connectionStatus = ConnectionStatus::Success;
  if (ChangesSource(timestamp)) {
    TakeOver(timestamp, p_mode);
  } else if (IsOnChunks()) {
    TrackingApiChunk::ResumeTracking(p_timestamp, p_mode);
  } else {
    _socketReaderDelayed->ResumeAt(p_timestamp);
  }
}

void TrackingApiMixed::SeekTracking(std::int64_t p_timestamp, PlaybackMode p_mode) {
  if (!Controller()) return;  // nobody knows yet which source has that time
  if (ChangesSource(p_timestamp)) {
    TakeOver(p_timestamp, p_mode);
  } else if (IsOnChunks()) {
    TrackingApiChunk::SeekTracking(p_timestamp, p_mode);
  } else {
    _socketReaderDelayed->Seek(p_timestamp);
  }
}

void TrackingApiMixed::PreviousFrame() {
  if (IsOnChunks()) {
    TrackingApiChunk::PreviousFrame();
  } else {
    WriteLog("Previous frame not available in socket mode");
  }
}

void TrackingApiMixed::NextFrame() {
  if (IsOnChunks()) {
    TrackingApiChunk::NextFrame();
  } else {
    WriteLog("Next frame not available in socket mode");
  }
}

std::int64_t TrackingApiMixed::GetCurrentTimestamp() {
  return IsOnChunks() ? TrackingApiChunk::GetCurrentTimestamp() : _socketReaderDelayed->GetCurrentTimestamp();
}

std::optional<Vector2> TrackingApiMixed::GetPitchSize() {
  return ReadPitchSize(GetManifestMetadata("pitch_size"));
}

std::optional<Value> TrackingApiMixed::GetManifestMetadata(std::string_view p_key) {
  return _socketReaderDelayed ? _socketReaderDelayed->TryGetManifestMetadata(p_key) : std::nullopt;
}

}  // namespace orlax
