/*
 * Brings the match's tracking stream from its first mention in the documents to a start time, then
 * reports once whether it can be played. `Init` looks for the rally infos and, beside that, waits
 * for a stream. Once the rally is found, the tracking session is built and followed, and the first
 * stream found in the documents opens it. A ready session leads through its time range to one of
 * three ways to begin. `_callback` doubles as state: while it is set the answer is still due, and
 * afterwards the same handlers only keep the session on a stream that moves.
 */
#include "tennis_experience/TrackingConstructor.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "engine/loop/AskAgain.h"
#include "engine/loop/Clock.h"
#include "match_data/DataApiManager.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TrackingStreams.h"
#include "tracked_players/Kickoffs.h"
#include "tracking_api/StreamFiles.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

std::int64_t MatchKickoff() {
  const match::MatchInfosModel* match = TennisStaticMatchInfosController::TennisMatchInfos();
  return match ? match->GetKickoff() : 0;
}

/// As the match's documents tell it now.
std::int64_t KickoffOf(const KickoffReceiver& p_source) {
  const auto infos = Builder<DependantInfoManager>::GetInstance(Instances::Match);
  return p_source.KickoffIn(*infos->MatchDependantInfos(), MatchKickoff());
}

}  // namespace

// Without a manifest in the documents the path is all a session gets. Otherwise two database
// entries are requested, one for the stream's document and one for its segments, and the
// connection carries their keys. With the suffix "X" these are "manifestX" and "segmentsX".
ConnectionInfos ConnectionTo(const TrackingChunkInfos& p_stream, const std::string& p_documentId,
                             const std::string& p_suffix) {
  ConnectionInfos connection;
  connection.SetPath(p_stream.url);
  if (!p_stream.HasManifest()) return connection;
  const std::string document =
      "competitions/{competitionId}/calendars/{calendarId}/matches/{matchId}/externalData/config/trackingStreams/" +
      p_documentId;
  connection.manifestDocumentId = "manifest" + p_suffix;
  connection.segmentsCollectionId = "segments" + p_suffix;
  const auto database = DataApiManager::Instance();
  database->AddDataToRetrieve(connection.manifestDocumentId,
                              {.infosType = DataType::noCatchup, .path = document, .hasItems = false});
  database->AddDataToRetrieve(connection.segmentsCollectionId,
                              {.infosType = DataType::noCatchup, .path = document + "/segments"});
  return connection;
}

// The stream is taken by value because the coroutine goes on after its caller has returned. A
// stream whose manifest lies in the database has no manifest file to wait for and passes at once.
Task<> UntilServed(TrackingChunkInfos p_stream) {
  if (p_stream.HasManifest()) co_return;
  const auto read = [&] { return StreamFiles().ReadManifest(p_stream.url); };
  const auto isThere = [](const std::optional<std::string>& p_manifest) { return p_manifest.has_value(); };
  co_await AskUntil(isThere, read);
}

void TrackingConstructor::Init(const Options* p_options) {
  const auto& options = OptionsAs<TrackingConstructorOptions>(p_options);
  // Both callbacks are stored before the search and the wait begin, since each of those may end in
  // calling them.
  _callback = options.Callback;
  _awaited = options.Awaited;
  _rally = std::make_unique<ReplayPointInfosRetriever>(Callback<>(*this, &TrackingConstructor::OnRallyFound));
  _waiting = AwaitStream();
}

void TrackingConstructor::OnDestroy() {
  _rally.reset();
  if (const auto tracking = TrackingApiManager::Instance()) tracking->Delete(Instances::Match);
}

/// Some services have neither streams nor manifests before the cameras run, and those may start with the match.
bool TrackingConstructor::MayStillCome() {
  constexpr std::int64_t untilFirstChunk = 60'000;
  const match::TennisMatchInfosModel* match = TennisStaticMatchInfosController::TennisMatchInfos();
  const std::int64_t now = Time::UtcNow();
  // Each question asked while the match is ahead moves the deadline to a minute from now. If the
  // last such question came at 12:00:00, the answer stays yes until 12:01:00. For a match that was
  // never ahead the deadline remains 0, and the answer is no.
  if (match && match->IsAhead(now)) _awaitedUntil = now + untilFirstChunk;
  return now < _awaitedUntil;
}

Task<> TrackingConstructor::AwaitStream() {
  constexpr double pause = 5;
  co_await RealSeconds(pause);
  while (!_stream && MayStillCome()) {
    _awaited();
    co_await RealSeconds(pause);
  }
  // A deadline of 0 means that the match was never seen to be ahead. The answer is then left to
  // the path through `OnRallyFound`.
  const bool wasAwaited = _awaitedUntil != 0;
  if (!_stream && wasAwaited) Answer(false);
}

void TrackingConstructor::OnRallyFound() {
  const auto infos = Builder<DependantInfoManager>::GetInstance(Instances::Match);
  if (!infos->MatchDependantInfos()->trackingChunkInfos && !MayStillCome()) {
    Answer(false);
    return;
  }
  const auto tracking = TrackingApiManager::Instance();
  tracking->Build({TrackingType::Chunk, Instances::Match});
  tracking->Register(Instances::Match, TrackingEventType::ApiReady, *this, &TrackingConstructor::OnApiReady);
  tracking->Register(Instances::Match, TrackingEventType::RecordingAwaited, *this,
                     &TrackingConstructor::OnRecordingAwaited);
  // This comes last because the handler is called at once and may initialize the session, which
  // has to be built and listened to by then.
  infos->RegisterToMatchInfosChanged({*this, &TrackingConstructor::OnMatchInfosChanged});
}

/// At once, and again when the stream goes on at another address.
void TrackingConstructor::OnMatchInfosChanged(const MatchDependantInfos& p_infos) {
  const auto& stream = p_infos.trackingChunkInfos;
  // The first stream is taken as it is. After that, an empty address or the one already in use
  // changes nothing, so other news in the documents doesn't disturb the session.
  if (!stream || (_stream && (stream->url.empty() || stream->url == _stream->url))) return;
  const bool isFirst = !_stream;
  _stream = stream;
  if (isFirst) {
    TrackingApiManager::Instance()->Initialize(Instances::Match, Connection());
  } else {
    // Drops the wait for an earlier address, so that it can't update the session as well.
    _moving.Cancel();
    _moving = Move(0);
  }
}

ConnectionInfos TrackingConstructor::Connection() const {
  const std::string& name = RemoteConfig::Current().ModeSettings.modes[Instances::Match].chunkManifestName;
  return ConnectionTo(*_stream, TrackingStreams::GetTrackingStream(name));
}

Task<> TrackingConstructor::Move(double p_pause) {
  co_await RealSeconds(p_pause);
  co_await UntilServed(*_stream);
  TrackingApiManager::Instance()->UpdateBuildOptions(Instances::Match, Connection());
}

// Repeats the connection as it is, without `UntilServed`, for a recording that may not have begun.
Task<> TrackingConstructor::AskAgain() {
  co_await RealSeconds(5);
  TrackingApiManager::Instance()->UpdateBuildOptions(Instances::Match, Connection());
}

void TrackingConstructor::OnRecordingAwaited() {
  // Nobody records a match that is over.
  if (_callback && !StaticMatchInfosController::IsMatchOver()) _awaited();
}

void TrackingConstructor::OnApiReady(bool p_isReady) {
  if (!_callback) {  // the match is on, and its stream has moved
    // The match has been answered for, so a failure here isn't reported. The address is tried
    // again after three seconds, once its files are there.
    if (!p_isReady) _moving = Move(3);
    return;
  }
  if (!p_isReady && MayStillCome()) {
    _awaited();
    _moving = AskAgain();
    return;
  }
  // A failure needs no start time, and with video none is worked out here: `_startTimestamp` stays
  // 0.
  if (!p_isReady || RemoteConfig::Current().ModeSettings.GlobalHasVideo()) {
    Answer(p_isReady);
    return;
  }
  // Answers at once with what is known.
  TrackingApiManager::Instance()->Register(Instances::Match, TrackingEventType::TimeRangeUpdated, *this,
                                           &TrackingConstructor::OnTimeRangeUpdated);
}

void TrackingConstructor::OnTimeRangeUpdated(const std::optional<TimeRange>& p_range) {
  // One range is enough. A later one would set the start again and call a callback that is already
  // spent.
  TrackingApiManager::Instance()->UnRegister(Instances::Match, TrackingEventType::TimeRangeUpdated, *this,
                                             &TrackingConstructor::OnTimeRangeUpdated);
  const TimeRange recorded = p_range.value_or(TimeRange());
  // A missing range becomes an empty one, and a 0 at either end counts as no recording.
  if (recorded.startTimestamp == 0 || recorded.endTimestamp == 0) {
    StartNow();
  } else if (StaticMatchInfosController::IsMatchOver()) {
    StartFinished(recorded);
  } else {
    StartLive(recorded);
  }
  Answer(true);
}

void TrackingConstructor::StartNow() {
  _startTimestamp = Time::UtcNow();
  _startTimestampSource = TimestampSource::Classic;
}

/// Of all matches, the setting means one.
void TrackingConstructor::StartFinished(const TimeRange& p_recorded) {
  constexpr std::int64_t around = 10 * 60'000;  // the match may be said to begin before its recording
  const std::int64_t start = RemoteConfig::Current().SynchroSettings.startTimestampWhenMatchOver;
  const std::int64_t kickoff = KickoffOf(TrackingKickoff());
  // Moves the setting from the match's time to that of the tracking by the distance between the
  // two kickoffs. With a setting of 14:05, a match kickoff of 14:00 and a tracking kickoff of
  // 14:02, it is looked for at 14:07.
  const std::int64_t inRecording = start + kickoff - MatchKickoff();
  // Some manifests list the newest files alone.
  const std::int64_t begin = std::min(kickoff, p_recorded.startTimestamp);
  const bool isOfThisMatch = inRecording > begin - around && inRecording < p_recorded.endTimestamp + around;
  StartNow();
  // Outside the recording and its ten minutes on either side, the start remains the current time.
  // The setting itself is stored, not the shifted value, and the source stays `Classic`.
  if (isOfThisMatch) _startTimestamp = start;
}

/// Live is where the recording ends.
void TrackingConstructor::StartLive(const TimeRange& p_recorded) {
  const std::int64_t offset = RemoteConfig::Current().SynchroSettings.MatchStartOffsetInLiveInMilliseconds();
  _startTimestamp = p_recorded.endTimestamp - offset;
  _startTimestampSource = TimestampSource::Tracking;
}

void TrackingConstructor::Answer(bool p_succeeded) {
  // Empties the member before the call, so whatever the callback sets off already finds the
  // question answered.
  std::exchange(_callback, {})(p_succeeded);
}

}  // namespace orlax
