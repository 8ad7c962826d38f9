#pragma once

#include <optional>
#include <string>

#include "engine/loop/Task.h"
#include "foundation/cache/Cache.h"

namespace orlax {

/// One chunk file as it came, or why it didn't.
struct ChunkFile {
  SharedText data;         // null when it can't be had
  bool isMissing = false;  // the server says that there is none
};

/// Where the files of recorded streams come from. Whatever can't be had is answered with nothing, never with an error.
class IStreamFiles {
 public:
  virtual ~IStreamFiles() = default;

  /// A manifest as it is now.
  virtual Task<std::optional<std::string>> ReadManifest(std::string p_url) = 0;
  /// A chunk, which may have been kept from before. Two who ask for the same one both get it. It is given up when the
  /// server sends nothing for so many seconds. The parts of a chunk are read once, as a live match goes by: who wants
  /// that time again asks for the whole chunk.
  virtual Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence, bool p_isPart) = 0;
  /// How much has come so far of a chunk that is being read with this patience.
  virtual std::size_t ReceivedBytes(const std::string&, int /*p_longestSilence*/) const { return 0; }
  /// What has come of it beyond so many bytes.
  virtual std::string ReceivedBeyond(const std::string&, int /*p_longestSilence*/, std::size_t /*p_bytes*/) const {
    return {};
  }
  /// The chunk that came from there is damaged: it mustn't be kept.
  virtual void ForgetChunk(const std::string& p_url) = 0;
  virtual Task<bool> Exists(std::string p_url) = 0;
};

/// The web, unless another source was given.
IStreamFiles& StreamFiles();
/// Whoever gives it keeps it alive until the process-wide state is reset.
void UseStreamFiles(IStreamFiles& p_files);

}  // namespace orlax
