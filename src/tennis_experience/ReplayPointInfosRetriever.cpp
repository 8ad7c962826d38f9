/*
 * Follows the match's stream documents until one gives an address for replaying points, then
 * builds the rally tracking without opening it. The first request for a point opens the
 * connection, and OnApiReady answers that request. A later change of address is taken over by
 * Move, at once if an opening is under way, otherwise with the next request. The ready status
 * links these steps and decides whether a request opens, waits or is answered directly.
 */
#include "tennis_experience/ReplayPointInfosRetriever.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "engine/loop/Waits.h"
#include "foundation/Builder.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TrackingStreams.h"
#include "tennis_experience/TrackingConstructor.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

ReplayPointInfosRetriever::ReplayPointInfosRetriever(Callback<> p_found) : _found(std::move(p_found)) {
  _streams = Listen<DataCollection>("matchDependantInfosChunk", {*this, &ReplayPointInfosRetriever::OnStreamsReceived});
}

ReplayPointInfosRetriever::~ReplayPointInfosRetriever() {
  if (const auto tracking = TrackingApiManager::Instance()) tracking->Delete(Instances::Rally);
}

std::optional<TrackingChunkInfos> ReplayPointInfosRetriever::Find(const DataCollection& p_streams,
                                                                  const std::string& p_name) {
  // The id is stored even when the search fails, so after a second Find it belongs to the second
  // name. Connection() relies on it matching the stream that was found.
  _documentId = TrackingStreams::GetTrackingStream(p_name);
  if (_documentId.empty()) _documentId = "default";
  const auto document = std::ranges::find(p_streams.Documents, _documentId, &DataDocument::Id);
  auto stream = document == p_streams.Documents.end() ? std::nullopt : document->ConvertTo<TrackingChunkInfos>();
  return stream && !stream->url.empty() ? stream : std::nullopt;
}

void ReplayPointInfosRetriever::OnStreamsReceived(const Received<DataCollection>& p_streams) {
  if (!p_streams) return;
  const ModeDetails& mode = RemoteConfig::Current().ModeSettings.modes["3D"];
  const std::string& name = mode.rallyManifestName;
  const bool isOver = StaticMatchInfosController::IsMatchOver();
  auto stream = Find(*p_streams, name);
  // The recording of the whole match has them, too.
  if (!stream && isOver) stream = Find(*p_streams, mode.chunkManifestName);
  if (!stream) {
    // One that has a name may still come, though not for long once the match is over.
    if (name.empty() && !p_streams->Documents.empty()) {
      // The stored callback is emptied as it is called, here and below, so whichever outcome comes
      // first uses it up.
      std::exchange(_found, {})();
    } else if (isOver && !_givingUp.IsRunning()) {
      // Further updates don't restart a wait that is already running, so frequent ones can't put
      // off the answer.
      _givingUp = GiveUp();
    }
    return;
  }
  _givingUp.Cancel();
  // The stream was known already, so only its address matters. If it changes from one to another
  // and back before the second is served, the pending move is cancelled and the first stays in
  // use.
  if (_chunkInfos) {
    _moving.Cancel();
    if (stream->url != _chunkInfos->url) _moving = Move(*stream);
    return;
  }
  // Must be set before the recording is made, because Connection() reads it.
  _chunkInfos = stream;
  if (isOver) _recording = std::make_unique<FinishedRecording>(Connection());
  const auto tracking = TrackingApiManager::Instance();
  tracking->Build({TrackingType::Chunk, Instances::Rally});
  tracking->Register(Instances::Rally, TrackingEventType::ApiReady, *this, &ReplayPointInfosRetriever::OnApiReady);
  std::exchange(_found, {})();
}

Task<> ReplayPointInfosRetriever::GiveUp() {
  co_await RealSeconds(3);
  std::exchange(_found, {})();
}

Task<> ReplayPointInfosRetriever::Move(TrackingChunkInfos p_stream) {
  co_await UntilServed(p_stream);
  _chunkInfos = p_stream;
  // A request is waiting for its answer, so the new address is opened right away. Its callback
  // stays stored and is answered by the next OnApiReady.
  if (_readyStatus == ReadyStatus::Pending) {
    Open();
  } else {
    _readyStatus = ReadyStatus::NotReady;  // the next point opens it there
  }
}

void ReplayPointInfosRetriever::OnFirstRequestToReplayPoint(Callback<bool> p_callback) {
  // Only a known stream that isn't open goes further. Otherwise the answer is immediate: yes when
  // ready, no while pending or without a stream.
  if (_readyStatus != ReadyStatus::NotReady || !_chunkInfos) {
    p_callback(_readyStatus == ReadyStatus::Ready);
    return;
  }
  _readyToReplayPointEvent = std::move(p_callback);
  Open();
}

ConnectionInfos ReplayPointInfosRetriever::Connection() const {
  ConnectionInfos connection = ConnectionTo(*_chunkInfos, _documentId, Instances::Rally);
  connection.defaultMode = PlaybackMode::Main;
  return connection;
}

void ReplayPointInfosRetriever::Open() {
  _readyStatus = ReadyStatus::Pending;
  const auto tracking = TrackingApiManager::Instance();
  // The tracking is initialized once. Each later opening, after a failure or a move, only hands it
  // new options.
  if (std::exchange(_wasInitialized, true)) {
    tracking->UpdateBuildOptions(Instances::Rally, Connection());
  } else {
    tracking->Initialize(Instances::Rally, Connection());
  }
}

void ReplayPointInfosRetriever::OnApiReady(bool p_isReady) {
  _readyStatus = p_isReady ? ReadyStatus::Ready : ReadyStatus::NotReady;
  // The callback is taken out before it runs, so that a new request made inside it can store its
  // own without losing it.
  std::exchange(_readyToReplayPointEvent, {})(p_isReady);
}

}  // namespace orlax
