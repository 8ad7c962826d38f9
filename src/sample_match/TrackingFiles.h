#pragma once

#include <list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "sample_match/ITrackedMatch.h"

namespace orlax::sample {

/// "<match>/<stream>/<file>"; both streams, "3D" and "Rally", show the same match.
struct TrackingPath {
  std::string_view folder, file;

  /// None when it leads nowhere.
  static std::optional<TrackingPath> Read(std::string_view p_path);
};

/// The manifest and the chunks of a match, as far as it has got. Used by one thread at a time.
class TrackingFiles {
 public:
  static constexpr std::int64_t ChunkLength = 6000, PartLength = 1000;
  /// The first chunk begins so long before the match, so that there is something to see when its doors open.
  static constexpr std::int64_t Lead = 100 * ChunkLength;

  /// By the path below the stream's folder: "manifest.yaml", "chunks/12.bin", "parts/12_3.bin".
  std::optional<std::string> Find(const ITrackedMatch& p_match, bool p_isLive, std::string_view p_path,
                                  std::int64_t p_now);

 private:
  std::shared_ptr<const std::string> Frames(const ITrackedMatch& p_match, std::int64_t p_from, std::int64_t p_to);

  struct Kept {
    const ITrackedMatch* match;
    std::int64_t from, to;
    std::shared_ptr<const std::string> bytes;
  };
  std::list<Kept> _kept;  // the last one asked for first
};

}  // namespace orlax::sample
