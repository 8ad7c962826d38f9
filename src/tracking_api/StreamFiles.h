#pragma once

#include <optional>
#include <string>

#include "engine/loop/Task.h"

namespace orlax {

/// Where the files of recorded streams come from. Whatever can't be had is answered with nothing, never with an error.
class IStreamFiles {
 public:
  virtual ~IStreamFiles() = default;

  /// A manifest as it is now.
  virtual Task<std::optional<std::string>> ReadManifest(std::string p_url) = 0;
  /// A chunk, which may have been kept from before. Two who ask for the same one both get it.
  virtual Task<std::optional<std::string>> ReadChunk(std::string p_url) = 0;
  virtual Task<bool> Exists(std::string p_url) = 0;
};

/// The web, unless another source was given.
IStreamFiles& StreamFiles();
/// Whoever gives it keeps it alive until the process-wide state is reset.
void UseStreamFiles(IStreamFiles& p_files);

}  // namespace orlax
