/*
 * Collects the parts a mode waits for and reports once when all of them are in. StartReception
 * awaits the tracking streams, then StartReceptionDependantInfos settles each part: not needed,
 * taken from the remote configuration, or followed in the database. Followed parts come back
 * through the On...Received methods, which update `_match` or `_stadium` and count the part with
 * AddInfoRetrieved. These go on updating after the ready event, and for `_match` they tell the
 * registered listeners each time.
 */
#include "match_data/receivers/DependantInfoManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "foundation/SequenceLogger.h"
#include "match_data/receivers/MatchAccessibilityReceiverController.h"
#include "match_data/receivers/TrackingStreams.h"
#include "match_data/receivers/VideoChoice.h"

namespace orlax {

namespace {

/// The last existing document of an id; null when there is none.
const DataDocument* Find(const DataCollection& p_collection, const std::string& p_id) {
  // An empty id stands for "default", so a stream without a name of its own still finds a
  // document.
  const std::string& id = p_id.empty() ? "default" : p_id;
  const DataDocument* found = nullptr;
  for (const DataDocument& document : p_collection.Documents) {
    if (document.Exists && document.Id == id) found = &document;
  }
  return found;
}

template <class T>
std::optional<T> RecordOf(const DataCollection& p_collection, const std::string& p_id) {
  const DataDocument* document = Find(p_collection, p_id);
  return document ? document->ConvertTo<T>() : std::nullopt;
}

}  // namespace

void DependantInfoManager::Init(const Options* p_options) {
  const auto& options = OptionsAs<DependantInfoManagerOptions>(p_options);
  _instanceId = options.InstanceId;
  _readyEvent = options.CallbackReadyEvent;
  _needs = options.AdditionalInfos;
  _remoteMatch = options.ConfigMatchDependantInfos;
  _remoteStadium = options.ConfigStadiumDependantInfos;
}

void DependantInfoManager::OnDestroy() {
  _starting.Cancel();
  _listenings.clear();
  _readyEvent = {};
  _isReceiving = false;
  _stadium.reset();
  // The tracking streams are shared by the managers, so they end only when the Builder lists none
  // any more.
  if (Builder<DependantInfoManager>::GetAllInstances().empty()) TrackingStreams::Destroy();
}

void DependantInfoManager::StartReception() {
  // Without the cancel, a second start during the wait for the streams would run the reception
  // twice. Until that wait is over, the former data, listenings and ready state stay as they are.
  _starting.Cancel();
  _starting = Start();
}

Task<> DependantInfoManager::Start() {
  // Must come first: the handlers for chunks and sockets ask TrackingStreams for the name of the
  // document to pick.
  co_await TrackingStreams::Init();
  StartReceptionDependantInfos();
}

template <class T>
void DependantInfoManager::Follow(const char* p_key, InfosToRetrieve p_info,
                                  void (DependantInfoManager::*p_take)(const T&)) {
  // An answer without a record is passed on as an empty T, so each handler must cope with a
  // document or collection that holds nothing.
  const auto take = [this, p_take](const Received<T>& p_data) {
    // Without an answer, what we know stays.
    if (p_data.error.empty()) (this->*p_take)(p_data.record.value_or(T()));
  };
  try {
    _listenings.push_back(Listen<T>(p_key, take));
  } catch (const ArgumentError& error) {
    Log::Warning("The mode " + _instanceId + " starts without its " + NameOf(p_info) + ": " + error.what());
    AddInfoRetrieved(p_info);
  }
}

void DependantInfoManager::StartReceptionDependantInfos() {
  // The former listenings go before the state is reset, so that they can't write into the new one.
  _listenings.clear();
  _isReady = false;
  _retrieved.clear();
  _match = {};
  _isReceiving = true;
  // An empty record, not null: without a remote stadium this is what readers get, and
  // GetInvXZOptions then falls back to its defaults.
  _stadium.emplace();

  if (!_remoteStadium) {
    AddInfoRetrieved(InfosToRetrieve::StadiumInfos);
  } else if (_remoteStadium->useRemoteConfig) {
    _stadium = _remoteStadium;
    AddInfoRetrieved(InfosToRetrieve::StadiumInfos);
  } else {
    Follow("stadiumDependantInfos", InfosToRetrieve::StadiumInfos, &DependantInfoManager::OnStadiumReceived);
  }

  // What isn't needed counts as there.
  const auto gather = [&](InfosToRetrieve p_info, bool p_isNeeded, bool p_fromRemote, auto p_takeRemote,
                          auto p_follow) {
    if (p_isNeeded && !p_fromRemote) return p_follow();
    if (p_isNeeded) p_takeRemote();
    AddInfoRetrieved(p_info);
  };
  gather(
      InfosToRetrieve::KickoffInfos, _needs.NeedsKickoffs, _remoteMatch.useRemoteConfigForKickoffs,
      [&] { _match.kickoffInfos = _remoteMatch.kickoffInfos; },
      [&] {
        Follow("matchDependantInfosKickoff", InfosToRetrieve::KickoffInfos, &DependantInfoManager::OnKickoffReceived);
      });
  gather(
      InfosToRetrieve::TrackingSocket, _needs.NeedsTrackingSocket, _remoteMatch.useRemoteConfigForTrackingSocket,
      [&] { _match.trackingSocketInfos = _remoteMatch.trackingSocketInfos; },
      [&] {
        Follow("matchDependantInfosSocket", InfosToRetrieve::TrackingSocket, &DependantInfoManager::OnSocketsReceived);
      });
  gather(
      InfosToRetrieve::TrackingChunk, _needs.NeedsTrackingChunk, _remoteMatch.useRemoteConfigForTrackingChunk,
      [&] { _match.trackingChunkInfos = _remoteMatch.trackingChunkInfos; },
      [&] {
        Follow("matchDependantInfosChunk", InfosToRetrieve::TrackingChunk, &DependantInfoManager::OnChunksReceived);
      });
  gather(
      InfosToRetrieve::Video, _needs.NeedsVideo, _remoteMatch.useRemoteConfigForVideoInfos,
      [&] { _match.videoInfos = _remoteMatch.videoInfos; },
      [&] { Follow("matchDependantInfosVideo", InfosToRetrieve::Video, &DependantInfoManager::OnVideosReceived); });
  gather(
      InfosToRetrieve::Shazam, _needs.NeedsShazam, _remoteMatch.useRemoteConfigForShazamCatalogsInfos,
      [&] {
        // Reads the remote video directly, not `_match.videoInfos`, which is empty when the mode
        // needs Shazam but no video.
        if (_remoteMatch.videoInfos) _match.shazamCatalogsInfos = {*_remoteMatch.videoInfos};
        _match.shazamCatalogUrl = _remoteMatch.shazamCatalogUrl;
      },
      [&] { Follow("matchDependantInfosVideo", InfosToRetrieve::Shazam, &DependantInfoManager::OnShazamReceived); });
  // No source delivers this part, yet AddInfoRetrieved waits for every enumerator, so it is
  // counted here.
  AddInfoRetrieved(InfosToRetrieve::Demo);
  gather(
      InfosToRetrieve::PitchReco, _needs.NeedsPitchReco, false, [] {},
      [&] {
        // The remote value is only a fallback. It stays when the key is unknown or the document
        // can't be converted, and a document that converts replaces it.
        _match.pitchReco = _remoteMatch.pitchReco;
        Follow("matchDependantInfosPitchReco", InfosToRetrieve::PitchReco, &DependantInfoManager::OnPitchRecoReceived);
      });
}

void DependantInfoManager::AddInfoRetrieved(InfosToRetrieve p_info) {
  if (_isReady) return;
  // The set makes repeated updates of one part count once. With eight names, seven different parts
  // still return below and the eighth raises the event. A new enumerator needs its name in
  // ORLAX_ENUM_NAMES and a place that counts it.
  if (_retrieved.insert(p_info).second) {
    SequenceLogger::LogInformation("DependantInfos: infoReceived => " + _instanceId + " " + NameOf(p_info),
                                   NameOf(p_info));
  }
  if (_retrieved.size() < EnumNamesOf(p_info).size()) return;
  // Set before the call, so that the listener sees IsReady() as true and later updates can't raise
  // the event again.
  _isReady = true;
  _readyEvent(_instanceId);
}

// --- What the match's documents say

void DependantInfoManager::OnStadiumReceived(const DataDocument& p_document) {
  _stadium = p_document.ConvertTo<orlax::StadiumDependantInfos>();
  // A document that can't be converted leaves `_stadium` null and the part open, so the mode waits
  // for a later one. Kickoffs, chunks and sockets count even when nothing was found.
  if (_stadium) AddInfoRetrieved(InfosToRetrieve::StadiumInfos);
}

void DependantInfoManager::OnKickoffReceived(const DataDocument& p_document) {
  _match.kickoffInfos = p_document.ConvertTo<KickoffInfos>();
  // Listeners get the data before the part is counted, so they have it when the ready event comes.
  // The other handlers of `_match` keep this order too.
  RaiseMatchInfosChanged();
  AddInfoRetrieved(InfosToRetrieve::KickoffInfos);
}

void DependantInfoManager::OnChunksReceived(const DataCollection& p_streams) {
  // An empty collection keeps the former default stream, while the chosen stream below is looked
  // up anew and becomes empty.
  if (!p_streams.Documents.empty()) {
    _match.trackingChunkInfosDefault = RecordOf<TrackingChunkInfos>(p_streams, "default");
  }
  _match.trackingChunkInfos =
      RecordOf<TrackingChunkInfos>(p_streams, TrackingStreams::GetTrackingStream(_needs.ChunkManifestName));
  RaiseMatchInfosChanged();
  AddInfoRetrieved(InfosToRetrieve::TrackingChunk);
}

void DependantInfoManager::OnSocketsReceived(const DataCollection& p_streams) {
  _match.trackingSocketInfos =
      RecordOf<TrackingSocketInfos>(p_streams, TrackingStreams::GetTrackingStream(_needs.SocketName));
  RaiseMatchInfosChanged();
  AddInfoRetrieved(InfosToRetrieve::TrackingSocket);
}

void DependantInfoManager::OnVideosReceived(const DataCollection& p_videos) {
  // Decided once, with the first videos that arrive while the accessibility is known. Later
  // changes of the accessibility don't switch between "live" and "catchup".
  if (_videoToLookFor.empty() && !p_videos.Documents.empty()) {
    const auto accessibility = MatchAccessibilityReceiverController::GetAccessibility();
    if (accessibility) _videoToLookFor = accessibility->IsCatchupVideoOn() ? "catchup" : "live";
  }
  const auto choose = [&](VideoInfos::VideoFormat p_format) {
    return ChooseVideo(p_videos, p_format, _videoToLookFor, _needs.GetVideoFromCountryCode);
  };
  _match.videoInfos = choose(VideoInfos::VideoFormat::Video2D);
  _match.videoInfos180 = choose(VideoInfos::VideoFormat::Video180);
  _match.videoInfos360 = choose(VideoInfos::VideoFormat::Video360);
  RaiseMatchInfosChanged();
  // Only the 2D video holds up the start; the 180 and 360 formats may be missing.
  if (_match.videoInfos) AddInfoRetrieved(InfosToRetrieve::Video);
}

void DependantInfoManager::OnShazamReceived(const DataCollection&) {
  _match.shazamCatalogsInfos.clear();
  RaiseMatchInfosChanged();
  AddInfoRetrieved(InfosToRetrieve::Shazam);
}

void DependantInfoManager::OnPitchRecoReceived(const DataDocument& p_document) {
  if (const auto pitchReco = p_document.ConvertTo<PitchRecoInfos>()) _match.pitchReco = pitchReco;
  RaiseMatchInfosChanged();
  if (_match.pitchReco) AddInfoRetrieved(InfosToRetrieve::PitchReco);
}

// --- For those who read it

void DependantInfoManager::RaiseMatchInfosChanged() {
  const orlax::MatchDependantInfos infos = _match;  // a listener may end this manager
  _matchInfosChanged.Raise(infos);
}

void DependantInfoManager::RegisterToMatchInfosChanged(Callback<const orlax::MatchDependantInfos&> p_callback) {
  _matchInfosChanged.Add(p_callback);
  // Who registers late gets the present state at once, even if few parts have come in so far.
  if (_isReceiving) p_callback(_match);
}
void DependantInfoManager::UnregisterToMatchInfosChanged(
    const Callback<const orlax::MatchDependantInfos&>& p_callback) {
  _matchInfosChanged.Remove(p_callback);
}

InvXZOptions DependantInfoManager::GetInvXZOptions(const std::string& p_id) const {
  const InvXZOptions* options = _stadium ? _stadium->TryGetInvXZOptions(p_id) : nullptr;
  return options ? *options : InvXZOptions{.invId = p_id};
}

bool DependantInfoManagerOptions::Equals(const Options* p_other) const {
  // Only the instance id counts: options with other needs or another remote configuration are
  // equal under the same id.
  return OptionsAs<DependantInfoManagerOptions>(p_other).InstanceId == InstanceId;
}

}  // namespace orlax
