/*
 * Finds the session for an id and passes the call on to it. Three kinds of lookup decide what
 * happens otherwise: Find answers an unknown id with null and perhaps a warning, FindReady also
 * throws for a session that isn't ready, and a few queries search the map directly and stay
 * silent. Build only creates a session; Initialize has to follow before it prepares anything, and
 * playback has to wait until it is ready. Starting or watching one session also asks all others to
 * make room.
 */
#include "tracking_api/TrackingApiManager.h"

#include "engine/core/Log.h"
#include "tracking_api/FreeSoon.h"
#include "tracking_api/TrackingApiChunk.h"
#include "tracking_api/TrackingApiMixed.h"
#include "tracking_api/TrackingApiSocket.h"

namespace orlax {

namespace {

// Whatever is neither Socket nor Chunk becomes a mixed session, values added to the enum later
// included.
std::unique_ptr<TrackingApi> MakeSession(TrackingType p_type) {
  switch (p_type) {
    case TrackingType::Socket:
      return std::make_unique<TrackingApiSocket>();
    case TrackingType::Chunk:
      return std::make_unique<TrackingApiChunk>();
    default:
      return std::make_unique<TrackingApiMixed>();
  }
}

}  // namespace

// Takes the first entry anew on each pass, because Delete removes it and listeners may remove
// others meanwhile; an iterator kept across the call could be invalid.
void TrackingApiManager::OnDestroy() {
  while (!_trackingApis.empty()) Delete(_trackingApis.begin()->first);
  QuillmarSingleton::OnDestroy();
}

// --- Sessions

TrackingApi* TrackingApiManager::Find(const std::string& p_id, bool p_warnAlways) const {
  const auto found = _trackingApis.find(p_id);
  if (found != _trackingApis.end()) return found->second.get();
  // Relies on None being the lowest level. The calls that concern logs ask for the warning at any
  // level.
  if (p_warnAlways || _trackingLogLevel > TrackingLogLevel::None) {
    Log::Warning("Error in Orlax Tracking Api : you are trying to use a tracking script thas was not build " + p_id);
  }
  return nullptr;
}

TrackingApi* TrackingApiManager::FindReady(const std::string& p_id, std::string_view p_operation) const {
  TrackingApi* session = Find(p_id);
  // Only a session that exists can throw. An unknown id gives null, so callers still have to check
  // the result.
  if (session && !session->IsApiReady()) {
    throw InvalidOperation("Error in Orlax Tracking Api : not ready when calling method : " + std::string(p_operation));
  }
  return session;
}

void TrackingApiManager::Build(const TrackingApiBuilderOptions& p_options) {
  // The session that is there stays as it is, even if another type was asked for. To change the
  // type, the id must be deleted first.
  if (TrackingIdExists(p_options.id)) {
    if (_trackingLogLevel > TrackingLogLevel::None) {
      Log::Warning(
          "Error in Orlax Tracking Api : you are trying to build a tracking script already existing, please use "
          "UpdateBuildOptions + id = " +
          p_options.id);
    }
    return;
  }
  _trackingApis.emplace(p_options.id, MakeSession(p_options.trackingType));
}

bool TrackingApiManager::TrackingIdExists(const std::string& p_id) const {
  return _trackingApis.contains(p_id);
}

bool TrackingApiManager::TrackingIdExistsAndIsReady(const std::string& p_id) const {
  // Searches the map itself, so that asking for an unknown id never warns, unlike Find.
  const auto found = _trackingApis.find(p_id);
  return found != _trackingApis.end() && found->second->IsApiReady();
}

void TrackingApiManager::Initialize(const std::string& p_id, const ConnectionInfos& p_infos) {
  if (TrackingApi* session = Find(p_id)) session->Initialize(p_id, p_infos);
}

void TrackingApiManager::UpdateBuildOptions(const std::string& p_id, const ConnectionInfos& p_infos) {
  if (TrackingApi* session = Find(p_id)) session->UpdateBuildOptions(p_infos);
}

void TrackingApiManager::Delete(const std::string& p_id) {
  // A second Delete of the same id, as from a listener during the first, ends here.
  if (!Find(p_id)) return;
  // Out of reach first: a listener that hears of its end may delete it too.
  auto session = _trackingApis.extract(p_id);
  // The extracted node keeps the session alive during this call, although the map no longer knows
  // it.
  session.mapped()->Delete();
  // The call may come from a listener that this very session is calling, so its destruction is
  // left to FreeSoon.
  FreeSoon(std::move(session.mapped()));
}

// --- Logs

void TrackingApiManager::EnableLogs(bool p_enabled, const std::string& p_id) {
  SetLogLevel(p_enabled ? TrackingLogLevel::GraphicAndLogs : TrackingLogLevel::None, p_id);
}

void TrackingApiManager::SetLogLevel(TrackingLogLevel p_level, const std::string& p_id) {
  // Sets the manager's own level even when an id is given: None for one session also silences the
  // warnings about unknown ids. Build doesn't pass the level on, so a session built later has to
  // be told separately.
  _trackingLogLevel = p_level;
  if (p_id.empty()) {
    for (const auto& [id, session] : _trackingApis) session->SetLogLevel(p_level);
  } else if (TrackingApi* session = Find(p_id, true)) {
    // An id that doesn't exist has still changed the manager's level by now, and is warned about
    // even at None.
    session->SetLogLevel(p_level);
  }
}

void TrackingApiManager::RegisterToLogs(const std::string& p_id, const Callback<const std::string&>& p_callback) {
  if (TrackingApi* session = Find(p_id, true)) session->RegisterToLogs(p_callback);
}

void TrackingApiManager::UnRegisterToLogs(const std::string& p_id, const Callback<const std::string&>& p_callback) {
  if (TrackingApi* session = Find(p_id, true)) session->UnRegisterToLogs(p_callback);
}

// --- Events

void TrackingApiManager::Register(const std::string& p_id, TrackingEventType p_event,
                                  const TrackingCallback& p_callback) {
  if (TrackingApi* session = Find(p_id)) session->Register(p_event, p_callback);
}

void TrackingApiManager::UnRegister(const std::string& p_id, TrackingEventType p_event,
                                    const TrackingCallback& p_callback) {
  if (TrackingApi* session = Find(p_id)) session->UnRegister(p_event, p_callback);
}

// --- Playback

void TrackingApiManager::StartTracking(const std::string& p_id, std::int64_t p_timestamp, float p_time,
                                       Callback<> p_endCallback, PlaybackMode p_mode) {
  if (TrackingApi* session = FindReady(p_id, "StartTracking")) {
    // The others are asked before the start, so that they have been told by the time this session
    // begins to load. If the session isn't ready, FindReady has thrown and they are left alone.
    MakeRoomFor(p_id);
    session->StartTracking(p_mode, p_timestamp, p_time, std::move(p_endCallback));
  }
}

void TrackingApiManager::StopTracking(const std::string& p_id) {
  if (TrackingApi* session = FindReady(p_id, "StopTracking")) session->StopTracking();
}

void TrackingApiManager::SetSpeed(const std::string& p_id, float p_speed) {
  if (TrackingApi* session = FindReady(p_id, "SetSpeed")) session->SetSpeed(p_speed);
}

float TrackingApiManager::GetSpeed(const std::string& p_id) {
  TrackingApi* session = FindReady(p_id, "GetSpeed");
  // An unknown id plays at normal speed, the same answer as from a chunk session without a
  // controller.
  return session ? session->GetSpeed() : 1;
}

void TrackingApiManager::PauseTracking(const std::string& p_id, std::int64_t p_timestamp) {
  if (TrackingApi* session = FindReady(p_id, "PauseTracking")) session->PauseTracking(p_timestamp);
}

void TrackingApiManager::ResumeTracking(const std::string& p_id, std::int64_t p_timestamp, PlaybackMode p_mode) {
  if (TrackingApi* session = FindReady(p_id, "ResumeTracking")) session->ResumeTracking(p_timestamp, p_mode);
}

void TrackingApiManager::SeekTracking(const std::string& p_id, std::int64_t p_timestamp, PlaybackMode p_mode) {
  if (TrackingApi* session = FindReady(p_id, "SeekTracking")) session->SeekTracking(p_timestamp, p_mode);
}

void TrackingApiManager::PreviousFrame(const std::string& p_id) {
  if (TrackingApi* session = FindReady(p_id, "PreviousFrame")) session->PreviousFrame();
}

void TrackingApiManager::NextFrame(const std::string& p_id) {
  if (TrackingApi* session = FindReady(p_id, "NextFrame")) session->NextFrame();
}

void TrackingApiManager::SetWatched(const std::string& p_id, bool p_isWatched) {
  // Works before the session is ready, since a chunk session keeps the value for its controller.
  // An unknown id is ignored without a warning.
  const auto session = _trackingApis.find(p_id);
  if (session == _trackingApis.end()) return;
  session->second->SetWatched(p_isWatched);
  // Only gaining a viewer asks the others to make room; losing one leaves them as they are.
  if (p_isWatched) MakeRoomFor(p_id);
}

void TrackingApiManager::MakeRoomFor(const std::string& p_id) const {
  for (const auto& [id, other] : _trackingApis) {
    // Whether a session is watched isn't known here, so each other one is asked and decides for
    // itself. Nothing that MakeRoom sets off may remove its entry from the map, or the loop would
    // go on from an invalid iterator.
    if (id != p_id) other->MakeRoom();
  }
}

void TrackingApiManager::ExpectSeek(const std::string& p_id, std::int64_t p_timestamp) {
  if (TrackingApi* session = FindReady(p_id, "ExpectSeek")) session->ExpectSeek(p_timestamp);
}

std::int64_t TrackingApiManager::GetCurrentTimestamp(const std::string& p_id) {
  TrackingApi* session = FindReady(p_id, "GetCurrntTimestamp");  // spelt as others know it
  return session ? session->GetCurrentTimestamp() : 0;
}

FrameWay TrackingApiManager::GetWay(const std::string& p_id) const {
  // Not through FindReady, which would throw before the session is ready; an unknown id gets a
  // default FrameWay.
  const auto session = _trackingApis.find(p_id);
  return session == _trackingApis.end() ? FrameWay() : session->second->GetWay();
}

std::optional<TimeRange> TrackingApiManager::GetTimeRange(const std::string& p_id) {
  TrackingApi* session = FindReady(p_id, "GetTimeRange");
  return session ? session->GetTimeRange() : std::nullopt;
}

RecordingPace TrackingApiManager::GetPace(const std::string& p_id) {
  TrackingApi* session = FindReady(p_id, "GetPace");
  return session ? session->GetPace() : RecordingPace();
}

std::optional<Vector2> TrackingApiManager::GetPitchSize(const std::string& p_id) {
  TrackingApi* session = FindReady(p_id, "GetPitchSize");
  return session ? session->GetPitchSize() : std::nullopt;
}

std::optional<Value> TrackingApiManager::GetManifestMetadata(const std::string& p_id, std::string_view p_key) {
  // Throws before the session is ready, and TryGetManifestMetadata lets that through: it catches
  // only a value that doesn't fit its type.
  TrackingApi* session = FindReady(p_id, "GetManifestMetadata");
  return session ? session->GetManifestMetadata(p_key) : std::nullopt;
}

}  // namespace orlax
