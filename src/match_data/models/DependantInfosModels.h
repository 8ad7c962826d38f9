#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "match_data/models/CommonModels.h"

namespace orlax {

// What one match and its stadium bring along for the clock, the tracking and the videos. The same records come from the
// match's own documents and, as defaults, from the remote configuration. A part that nobody has given is none.

/// When the sources of a match begin, each on its own clock.
struct KickoffInfos {
  std::string dataKickoffDate;     // of data that carries a time of its own
  std::string synchroKickoffDate;  // of data that is kept in copies
  std::int64_t dataOffset = 0;     // milliseconds to add to each
  std::int64_t synchroOffset = 0;
  ORLAX_RECORD(KickoffInfos, dataKickoffDate, synchroKickoffDate, dataOffset, synchroOffset)

  /// None when the text is no date.
  std::optional<Timestamp> DataKickoffDateTime() const { return Timestamp::Parse(dataKickoffDate); }
  std::optional<Timestamp> SynchroKickoffDateTime() const { return Timestamp::Parse(synchroKickoffDate); }
};

/// Counts by being there: the tracking reads it from the same document.
struct Manifest {
  int version = 0;
  ORLAX_RECORD(Manifest, version)
};

/// A recorded tracking stream.
struct TrackingChunkInfos {
  std::string id, kickoffDate, url;
  std::int64_t offset = 0;  // milliseconds to add to the kickoff
  std::optional<orlax::Manifest> manifest;
  ORLAX_RECORD(TrackingChunkInfos, id, kickoffDate, url, offset, manifest)

  std::optional<Timestamp> KickoffDateTime() const { return Timestamp::Parse(kickoffDate); }
  bool HasManifest() const { return manifest.has_value(); }
};

/// A live tracking stream: the address, and the names of the events that bring packets and their format.
struct TrackingSocketInfos {
  std::string id, channel, configChannel, url;
  ORLAX_RECORD(TrackingSocketInfos, id, channel, configChannel, url)
};

struct MultiAngleVideoInfos {
  std::string title, thumbnail, url;
  ORLAX_RECORD(MultiAngleVideoInfos, title, thumbnail, url)
};

struct VideoInfos {
  enum class VideoFormat { Unknown, Video2D, Video180, Video360 };

  std::string id;
  std::optional<match::IdName> format;  // its id is a `VideoFormat`
  std::string kickoffDate, audioTrackId, url, catalogUrl;
  int duration = 0;
  std::string state, language;
  std::int64_t offset = 0;
  std::string videoDescription;
  bool isLive = false;
  std::vector<MultiAngleVideoInfos> cameras;
  ORLAX_RECORD(VideoInfos, id, format, kickoffDate, audioTrackId, url, catalogUrl, duration, state, language, offset,
               videoDescription, isLive, cameras)
};

struct VideosAvailable {
  std::map<std::string, VideoInfos> videos;
  ORLAX_RECORD(VideosAvailable, videos)
};

struct DemoInfos {
  float startVideoTime = 0;
  std::string startTrackingDate;
  ORLAX_RECORD(DemoInfos, startVideoTime, startTrackingDate)
};

struct PitchRecoInfos {
  std::string url;
  ORLAX_RECORD(PitchRecoInfos, url)
};

struct MatchDependantInfos {
  // In the remote configuration: use its values in place of the match's own documents.
  bool useRemoteConfigForKickoffs = false;
  bool useRemoteConfigForTrackingChunk = false;
  bool useRemoteConfigForTrackingSocket = false;
  bool useRemoteConfigForVideoInfos = false;
  bool useRemoteConfigForShazamCatalogsInfos = false;

  std::optional<KickoffInfos> kickoffInfos;
  std::optional<TrackingChunkInfos> trackingChunkInfosDefault;  // the stream "default"
  std::optional<TrackingChunkInfos> trackingChunkInfos;         // the mode's own
  std::optional<TrackingSocketInfos> trackingSocketInfos;
  std::optional<VideoInfos> videoInfos, videoInfos180, videoInfos360;
  std::optional<DemoInfos> demoInfos;
  std::optional<PitchRecoInfos> pitchReco;
  std::string shazamCatalogUrl;
  std::vector<VideoInfos> shazamCatalogsInfos;
  ORLAX_RECORD(MatchDependantInfos, useRemoteConfigForKickoffs, useRemoteConfigForTrackingChunk,
               useRemoteConfigForTrackingSocket, useRemoteConfigForVideoInfos, useRemoteConfigForShazamCatalogsInfos,
               kickoffInfos, trackingChunkInfosDefault, trackingChunkInfos, trackingSocketInfos, videoInfos,
               videoInfos180, videoInfos360, demoInfos, pitchReco, shazamCatalogUrl, shazamCatalogsInfos)
};

// --- The stadium

struct StadiumInfos {
  float pitchRecoWidth = 0, pitchWidth = 0, pitchRecoHeight = 0, pitchHeight = 0;
  float latCenter = 0, longCenter = 0, latDefault = 0, longDefault = 0;
  ORLAX_RECORD(StadiumInfos, pitchRecoWidth, pitchWidth, pitchRecoHeight, pitchHeight, latCenter, longCenter,
               latDefault, longDefault)
};

struct OffsetPerDevice {
  std::string device;
  float xOffset = 0, yOffset = 0, zOffset = 0, xRotationOffset = 0, yRotationOffset = 0, zRotationOffset = 0;
  ORLAX_RECORD(OffsetPerDevice, device, xOffset, yOffset, zOffset, xRotationOffset, yRotationOffset, zRotationOffset)
};

struct CustomFakePosition {
  bool isActive = false;
  float posX = 0, posY = 0, posZ = 0, rotX = 0, rotY = 0, rotZ = 0;
  ORLAX_RECORD(CustomFakePosition, isActive, posX, posY, posZ, rotX, rotY, rotZ)
};

struct PrHugeDiffThreshold {
  int distMax = 0, distMin = 0, rotXThreshold = 0, rotZThreshold = 0;
  ORLAX_RECORD(PrHugeDiffThreshold, distMax, distMin, rotXThreshold, rotZThreshold)
};

struct PitchRecoOptions {
  float xOffset = 0, yOffset = 0, zOffset = 0, xOffsetIOS = 0, yOffsetIOS = 0, zOffsetIOS = 0;
  float xRotationOffset = 0, yRotationOffset = 0, zRotationOffset = 0;
  float xRotationOffsetIOS = 0, yRotationOffsetIOS = 0, zRotationOffsetIOS = 0;
  std::vector<OffsetPerDevice> offsetPerDevice;
  bool resizeImages = false;
  std::optional<CustomFakePosition> customFakePosition;
  bool pitchInBackground = false;
  float pitchInBackgroundTime = 0;
  bool checkHugeDifference = false;
  std::optional<PrHugeDiffThreshold> pitchRecoHugeDifferenceThreshold;
  ORLAX_RECORD(PitchRecoOptions, xOffset, yOffset, zOffset, xOffsetIOS, yOffsetIOS, zOffsetIOS, xRotationOffset,
               yRotationOffset, zRotationOffset, xRotationOffsetIOS, yRotationOffsetIOS, zRotationOffsetIOS,
               offsetPerDevice, resizeImages, customFakePosition, pitchInBackground, pitchInBackgroundTime,
               checkHugeDifference, pitchRecoHugeDifferenceThreshold)
};

/// Which axes of the court to turn round, for either side.
struct InvXZOptions {
  std::string invId;
  bool invXHome = false, invXAway = false, invZHome = false, invZAway = false;
  ORLAX_RECORD(InvXZOptions, invId, invXHome, invXAway, invZHome, invZAway)
};

struct InvXZOptionsList {
  std::vector<InvXZOptions> invOptions;
  ORLAX_RECORD(InvXZOptionsList, invOptions)
};

struct StadiumDependantInfos {
  bool useRemoteConfig = false;
  std::optional<orlax::StadiumInfos> stadiumInfos;
  std::optional<PitchRecoOptions> pitchRecoOptions;
  std::optional<InvXZOptionsList> invOptionsList;
  ORLAX_RECORD(StadiumDependantInfos, useRemoteConfig, stadiumInfos, pitchRecoOptions, invOptionsList)

  /// The first entry with this id; null when there is none.
  const InvXZOptions* TryGetInvXZOptions(std::string_view p_id) const;
};

}  // namespace orlax
