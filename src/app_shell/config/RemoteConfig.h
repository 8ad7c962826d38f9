#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/documents/Record.h"
#include "match_data/models/AccessibilityModels.h"
#include "match_data/models/DependantInfosModels.h"

// What the operator can change without a new version of the application: a collection of documents in the match
// database, read at the start. Each document fills one member of `RemoteConfig`.
namespace orlax {

class DataDocument;

/// How the match is chosen.
struct ConfigPaths {
  std::string matchIdSource;    // the method: "matchId", "eventList", "parentApp", "parentAppUnsafe", else "Automatic"
  std::string matchConfigPath;  // of the document that names the matches
  ORLAX_RECORD(ConfigPaths, matchIdSource, matchConfigPath)
};

struct Modules {
  bool showSuccessMainScene = false;
  bool activateVideoOnAndroid = false;
  bool activateTrackingErrorPopup = false;
  bool hideToggleZorvik = false;
  ORLAX_RECORD(Modules, showSuccessMainScene, activateVideoOnAndroid, activateTrackingErrorPopup, hideToggleZorvik)
};

struct CacheOptions {
  int cacheMaxSize = 0, cacheAdmissibleSize = 0;  // megabytes
  int timeBetweenTwoCacheSizeCheck = 0;           // minutes
  int timeoutImageLoader = 0;                     // seconds
  int maxLoadCount = 0;                           // downloads at once
  ORLAX_RECORD(CacheOptions, cacheMaxSize, cacheAdmissibleSize, timeBetweenTwoCacheSizeCheck, timeoutImageLoader,
               maxLoadCount)
};

struct OtherOptions {
  std::string internalDataDocumentId;
  std::string mappingTracking;  // see PlayerIdsManager
  bool isDebugDevice = false;
  ORLAX_RECORD(OtherOptions, internalDataDocumentId, mappingTracking, isDebugDevice)
};

struct RemoteSpinningBallOptions {
  float speedFactor = 0, lerp = 0, maxMagnitude = 0;
  ORLAX_RECORD(RemoteSpinningBallOptions, speedFactor, lerp, maxMagnitude)
};

/// A value of 0 keeps what the tracked entity has by itself.
struct TrackingOptions {
  float lerpBall = 0, lerpPlayers = 0;
  int socketConnectionTimeout = 0;
  std::string playerPrefabId = "SkeletonPlayer", ballPrefabId;  // without a name, the ball is the sport's own
  bool onlyOnePacketPerFrame = false;
  bool activateSpinningBall = false;
  RemoteSpinningBallOptions spinningBallOptions;
  ORLAX_RECORD(TrackingOptions, lerpBall, lerpPlayers, socketConnectionTimeout, playerPrefabId, ballPrefabId,
               onlyOnePacketPerFrame, activateSpinningBall, spinningBallOptions)
};

/// Where the translations lie; an empty address means the client configuration's.
struct TranslationsOptions {
  std::string url;
  int version = 0;
  ORLAX_RECORD(TranslationsOptions, url, version)
};

struct LifeSaverOptions {
  CacheOptions cacheOptions;
  AppAccessOptions appAccess;
  OtherOptions otherOptions;
  TrackingOptions trackingOptions;
  TranslationsOptions translationsOptions;
  ORLAX_RECORD(LifeSaverOptions, cacheOptions, appAccess, otherOptions, trackingOptions, translationsOptions)
};

struct SynchroSettings {
  std::int64_t startTimestampWhenMatchOver = 0;  // Unix milliseconds
  float secondsBeforeMatchStartInLive = 0;
  ORLAX_RECORD(SynchroSettings, startTimestampWhenMatchOver, secondsBeforeMatchStartInLive)

  std::int64_t MatchStartOffsetInLiveInMilliseconds() const {
    return static_cast<std::int64_t>(static_cast<double>(secondsBeforeMatchStartInLive) * 1000);
  }
};

/// One mode of the experience.
struct ModeDetails {
  bool isActivated = false;
  /// Video, ShazamKit, Tracking_Chunk or Tracking_Socket.
  std::string synchroType;
  std::string socketManifestName, chunkManifestName, rallyManifestName;  // names of tracking streams
  ORLAX_RECORD(ModeDetails, isActivated, synchroType, socketManifestName, chunkManifestName, rallyManifestName)

  bool HasVideo() const { return synchroType == "Video" || synchroType == "ShazamKit"; }
  bool IsTrackingTypeChunk() const { return synchroType == "Tracking_Chunk" || synchroType == "Video"; }
  bool IsTrackingTypeSocket() const { return synchroType == "Tracking_Socket"; }
  bool IsDatabaseTypeCatchup() const { return IsTrackingTypeChunk(); }
};

struct ModeSettings {
  std::string defaultMode;  // the id of the one to start with
  std::string globalSynchroType;
  std::map<std::string, ModeDetails> modes;
  ORLAX_RECORD(ModeSettings, defaultMode, globalSynchroType, modes)

  /// How many are activated.
  int ModeToBuild() const;
  bool GlobalHasVideo() const { return globalSynchroType == "Video" || globalSynchroType == "ShazamKit"; }
};

/// The documents as they came. One that the collection lacks leaves its member at the defaults.
///
///   const ModeSettings& settings = RemoteConfig::Current().ModeSettings;
struct RemoteConfig {
  static RemoteConfig& Current();
  /// Forgets all of it.
  static void Clear() { Current() = {}; }

  std::optional<ConfigPaths> ConfigPath;  // without it there is no configuration
  orlax::Modules Modules;
  orlax::LifeSaverOptions LifeSaverOptions;
  orlax::SynchroSettings SynchroSettings;
  orlax::ModeSettings ModeSettings;
  // What stands in for documents of single matches and stadiums
  orlax::MatchDependantInfos MatchDependantInfos;
  std::optional<orlax::StadiumDependantInfos> StadiumDependantInfos;

  /// Reads a document into the member that its id names. Others are ignored.
  void Take(const DataDocument& p_document);
};

}  // namespace orlax
