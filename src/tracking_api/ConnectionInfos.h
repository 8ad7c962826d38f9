#pragma once

#include <cstdint>
#include <string>

#include "engine/documents/Record.h"
#include "tracking_api/PlaybackMode.h"

namespace orlax {

enum class TrackingType { Socket, Chunk, Mixed };
ORLAX_ENUM_NAMES(TrackingType, Socket, Chunk, Mixed)

/// Where a tracking session gets its data.
struct ConnectionInfos {
  // Recorded streams
  std::int32_t futurBufferSizeSeconds = 50;  // kept ready ahead of the playback position
  std::int32_t pastBufferSizeSeconds = 10;   // kept behind it
  std::string manifestDocumentId;            // info key of the manifest's document; empty when the manifest is a file
  std::string segmentsCollectionId;          // info key of its collection of older segments
  std::string chunkManifestPath;             // address of the manifest, which relative chunk addresses start from
  PlaybackMode defaultMode = PlaybackMode::Unknown;

  // Live streams
  std::string socketPath;
  std::string packetName;          // event of a frame
  std::string trackingFormatName;  // event that announces the format
  std::int32_t timeout = 0;        // seconds allowed for the format event

  // Both in one session
  TrackingType startingTrackingType = TrackingType::Socket;

  /// One address for both kinds.
  void SetPath(const std::string& p_path) { chunkManifestPath = socketPath = p_path; }

  ORLAX_RECORD(ConnectionInfos, futurBufferSizeSeconds, pastBufferSizeSeconds, manifestDocumentId, segmentsCollectionId,
               chunkManifestPath, defaultMode, socketPath, packetName, trackingFormatName, timeout,
               startingTrackingType)
};

}  // namespace orlax
