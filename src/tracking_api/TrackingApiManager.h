#pragma once

#include <map>
#include <memory>

#include "foundation/QuillmarSingleton.h"
#include "tracking_api/TrackingApi.h"

namespace orlax {

struct TrackingApiBuilderOptions {
  TrackingType trackingType = TrackingType::Socket;
  std::string id;
};

/// The way to all tracking data. Owns sessions, each under an id: in this application "3D", the match, and "Rally",
/// from which single points are replayed.
///
///   const auto tracking = TrackingApiManager::Instance();
///   tracking->Build({TrackingType::Chunk, Instances::Match});
///   tracking->Register(Instances::Match, TrackingEventType::ApiReady, *this, &Court::OnTrackingReady);
///   tracking->Initialize(Instances::Match, infos);
///
/// Playback (everything below StartTracking) needs a session that is ready and raises `InvalidOperation` before that.
/// An unknown id is answered with nothing, and at a log level above None with a warning.
class TrackingApiManager final : public QuillmarSingleton<TrackingApiManager> {
 public:
  void OnDestroy() override;

  /// An id that exists keeps its session.
  void Build(const TrackingApiBuilderOptions& p_options);
  bool TrackingIdExists(const std::string& p_id) const;
  bool TrackingIdExistsAndIsReady(const std::string& p_id) const;

  void Initialize(const std::string& p_id, const ConnectionInfos& p_infos);
  /// Stops the session and prepares it again.
  void UpdateBuildOptions(const std::string& p_id, const ConnectionInfos& p_infos);
  void Delete(const std::string& p_id);

  /// An empty id means all sessions there are.
  void EnableLogs(bool p_enabled, const std::string& p_id = {});
  void SetLogLevel(TrackingLogLevel p_level, const std::string& p_id = {});
  void RegisterToLogs(const std::string& p_id, const Callback<const std::string&>& p_callback);
  void UnRegisterToLogs(const std::string& p_id, const Callback<const std::string&>& p_callback);

  /// `TimeRangeUpdated` calls a new listener at once. A listener whose parameter isn't the event's is ignored.
  void Register(const std::string& p_id, TrackingEventType p_event, const TrackingCallback& p_callback);
  void UnRegister(const std::string& p_id, TrackingEventType p_event, const TrackingCallback& p_callback);
  /// The same for an operation of an object.
  template <class T, class Owner, class... P>
  void Register(const std::string& p_id, TrackingEventType p_event, T& p_object, void (Owner::*p_operation)(P...)) {
    Register(p_id, p_event, TrackingCallback(Callback<P...>(p_object, p_operation)));
  }
  template <class T, class Owner, class... P>
  void UnRegister(const std::string& p_id, TrackingEventType p_event, T& p_object, void (Owner::*p_operation)(P...)) {
    UnRegister(p_id, p_event, TrackingCallback(Callback<P...>(p_object, p_operation)));
  }

  /// Plays from a timestamp. After `p_time` seconds of playback, unless 0, it calls back and stops.
  void StartTracking(const std::string& p_id, std::int64_t p_timestamp, float p_time = 0, Callback<> p_endCallback = {},
                     PlaybackMode p_mode = PlaybackMode::Unknown);
  void StopTracking(const std::string& p_id);
  /// Below 0 plays backwards; 0 pauses.
  void SetSpeed(const std::string& p_id, float p_speed);
  float GetSpeed(const std::string& p_id);
  /// A timestamp of 0 or less means "here", as for ResumeTracking.
  void PauseTracking(const std::string& p_id, std::int64_t p_timestamp = -1);
  void ResumeTracking(const std::string& p_id, std::int64_t p_timestamp = -1,
                      PlaybackMode p_mode = PlaybackMode::Unknown);
  void SeekTracking(const std::string& p_id, std::int64_t p_timestamp, PlaybackMode p_mode = PlaybackMode::Unknown);
  void PreviousFrame(const std::string& p_id);
  void NextFrame(const std::string& p_id);
  /// A session that nobody watches plays on, but soon stops loading. Watched again, it has data as after a seek.
  void SetWatched(const std::string& p_id, bool p_isWatched);
  /// Somebody will probably start there next: it gets ready while the present play goes on.
  void ExpectSeek(const std::string& p_id, std::int64_t p_timestamp);
  std::int64_t GetCurrentTimestamp(const std::string& p_id);
  /// Where a picture of this moment stands between two recorded frames. Also before the session is ready.
  FrameWay GetWay(const std::string& p_id) const;
  std::optional<TimeRange> GetTimeRange(const std::string& p_id);
  RecordingPace GetPace(const std::string& p_id);
  /// Width and height.
  std::optional<Vector2> GetPitchSize(const std::string& p_id);

  /// A value of the stream's description, such as "skeleton_type". No value when it is missing or doesn't fit `T`.
  template <class T>
  std::optional<T> TryGetManifestMetadata(const std::string& p_id, std::string_view p_key) {
    const std::optional<Value> value = GetManifestMetadata(p_id, p_key);
    if (!value) return std::nullopt;
    try {
      return ReadRecord<T>(*value, Reading::Strict);
    } catch (const FormatError&) {
      return std::nullopt;
    }
  }

 private:
  std::optional<Value> GetManifestMetadata(const std::string& p_id, std::string_view p_key);
  TrackingApi* Find(const std::string& p_id, bool p_warnAlways = false) const;
  /// The session, which must be ready, or null.
  TrackingApi* FindReady(const std::string& p_id, std::string_view p_operation) const;
  /// What nobody watches leaves the network to this session.
  void MakeRoomFor(const std::string& p_id) const;

  std::map<std::string, std::unique_ptr<TrackingApi>> _trackingApis;
  TrackingLogLevel _trackingLogLevel = TrackingLogLevel::None;
};

}  // namespace orlax
