#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "foundation/Builder.h"
#include "match_data/Listening.h"
#include "match_data/models/DependantInfosModels.h"

namespace orlax {

/// Gathers what a mode needs to know of the match and its stadium before it can start: kickoffs, tracking streams,
/// videos. Each part comes from the remote configuration or from the match's documents, which it goes on following.
///
///   const auto infos = Builder<DependantInfoManager>::Build(Instances::Match, options);
///   infos->StartReception();  // `CallbackReadyEvent` tells when all is there
class DependantInfoManager final : public IBuildable {
 public:
  enum class InfosToRetrieve {
    StadiumInfos,
    KickoffInfos,
    TrackingChunk,
    TrackingSocket,
    Video,
    Shazam,
    Demo,
    PitchReco
  };

  /// What the mode needs.
  struct AdditionalInfos {
    bool NeedsKickoffs = false, NeedsVideo = false, NeedsShazam = false, NeedsPitchReco = false,
         NeedsTrackingChunk = false, NeedsTrackingSocket = false;
    std::string SocketName = {}, ChunkManifestName = {};  // tracking streams; see `TrackingStreams`
    bool GetVideoFromCountryCode = false;                 // the viewer's country chooses, not the language
  };

  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// Forgets what is known and starts over.
  void StartReception();
  /// Stays true until the next start.
  bool IsReady() const { return _isReady; }

  /// What is known by now; null before the first start.
  const orlax::MatchDependantInfos* MatchDependantInfos() const { return _isReceiving ? &_match : nullptr; }
  /// Null when the match has no such document.
  const orlax::StadiumDependantInfos* StadiumDependantInfos() const { return _stadium ? &*_stadium : nullptr; }
  /// All axes as they are when nothing is known under this id.
  InvXZOptions GetInvXZOptions(const std::string& p_id) const;

  /// After each change, and at once when something is known.
  void RegisterToMatchInfosChanged(Callback<const orlax::MatchDependantInfos&> p_callback);
  void UnregisterToMatchInfosChanged(const Callback<const orlax::MatchDependantInfos&>& p_callback);

  /// One more part is there.
  void AddInfoRetrieved(InfosToRetrieve p_info);

 private:
  Task<> Start();
  void StartReceptionDependantInfos();
  /// Follows a key; a key that the database doesn't have holds nobody up.
  template <class T>
  void Follow(const char* p_key, InfosToRetrieve p_info, void (DependantInfoManager::*p_take)(const T&));

  void OnStadiumReceived(const DataDocument& p_document);
  void OnKickoffReceived(const DataDocument& p_document);
  void OnChunksReceived(const DataCollection& p_streams);
  void OnSocketsReceived(const DataCollection& p_streams);
  void OnVideosReceived(const DataCollection& p_videos);
  void OnShazamReceived(const DataCollection& p_videos);
  void OnPitchRecoReceived(const DataDocument& p_document);
  void RaiseMatchInfosChanged();

  std::string _instanceId;
  Callback<const std::string&> _readyEvent;
  AdditionalInfos _needs;
  orlax::MatchDependantInfos _remoteMatch;
  std::optional<orlax::StadiumDependantInfos> _remoteStadium;

  bool _isReceiving = false;
  orlax::MatchDependantInfos _match;
  std::optional<orlax::StadiumDependantInfos> _stadium;
  std::set<InfosToRetrieve> _retrieved;
  bool _isReady = false;
  std::string _videoToLookFor;  // "live" or "catchup", once the first videos came
  Event<const orlax::MatchDependantInfos&> _matchInfosChanged;
  std::vector<Listening> _listenings;
  Task<> _starting;
};
ORLAX_ENUM_NAMES(DependantInfoManager::InfosToRetrieve, StadiumInfos, KickoffInfos, TrackingChunk, TrackingSocket,
                 Video, Shazam, Demo, PitchReco)

class DependantInfoManagerOptions final : public Options {
 public:
  std::string InstanceId;
  Callback<const std::string&> CallbackReadyEvent;  // once, with the instance id
  MatchDependantInfos ConfigMatchDependantInfos;    // these two are the remote configuration's
  std::optional<StadiumDependantInfos> ConfigStadiumDependantInfos;
  DependantInfoManager::AdditionalInfos AdditionalInfos;

  bool Equals(const Options* p_other) const override;
};

}  // namespace orlax
