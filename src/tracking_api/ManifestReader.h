#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/documents/Record.h"
#include "tracking_api/Segment.h"

namespace orlax {

/// What the manifests of recorded streams say, in any of their three layouts. Times in milliseconds.
struct ManifestData {
  std::int32_t version = 0;
  bool live = false;
  std::int32_t chunk = 0;  // duration of a chunk file

  // Versions 1 and 2 list their chunks.
  std::vector<Value> segments;
  bool available = false;

  // Version 1
  std::string tracking_format;
  std::int32_t tracking_format_version = 0;
  Value pitch_size;
  Value sport_id;

  // Versions 2 and 3
  std::string format;
  std::int32_t format_version = 0;
  Value metadata;

  // Version 3 makes its addresses from templates.
  std::string segment_path;
  std::int32_t chunk_part = 0;  // duration of a part; 0 without parts
  std::string segment_part_path;
  std::int64_t start = 0;  // of the first chunk
  std::int64_t end = 0;    // of the last complete chunk
};

/// One manifest as it was read; never changes.
class ManifestReader {
 public:
  /// The layout of a manifest: 1, 2 or 3. Anything else raises `FormatError`.
  static int GetVersion(const Value& p_manifest, Reading p_manner);

  /// Reads a manifest in a layout, whatever version it gives itself; fields of other layouts mean nothing in it. A
  /// listed chunk that can't be meant is left out. Raises `FormatError` when that is true of the rest: times and
  /// durations could stand for billions of chunks.
  ManifestReader(const Value& p_manifest, int p_layout, Reading p_manner);

  /// Whether it says enough to be played.
  bool IsValid() const;
  int GetManifestVersion() const { return _layout; }
  bool IsLive() const { return _data.live; }
  std::int32_t GetChunkSize() const { return _data.chunk; }
  const std::string& GetFormat() const { return _layout == 1 ? _data.tracking_format : _data.format; }
  int GetFormatVersion() const { return _layout == 1 ? _data.tracking_format_version : _data.format_version; }
  std::optional<Value> TryGetMetadata(std::string_view p_id) const;
  /// The end of the last complete chunk, in all layouts; 0 before there is one.
  std::int64_t GetRecordedUntil() const;

  // --- Versions 1 and 2

  const std::vector<Segment>& GetSegments() const { return _segments; }
  bool IsAvailable() const { return _data.available; }

  // --- Version 3

  std::int64_t GetStartTimestamp() const { return _data.start; }
  std::int64_t GetEndTimestamp() const { return _data.end; }
  std::int32_t GetChunkPartSize() const { return _data.chunk_part; }
  bool SegmentsContainsParts() const {
    return _data.chunk_part > 0 && _data.chunk_part <= _data.chunk && !_data.segment_part_path.empty();
  }
  std::string GetSegmentUrl(std::int64_t p_index) const;
  std::string GetSegmentPartUrl(std::int64_t p_index, std::int64_t p_part) const;

 private:
  void ReadSegments(Reading p_manner);

  ManifestData _data;
  std::vector<Segment> _segments;
  int _layout;
};

using ManifestReaderPtr = std::shared_ptr<const ManifestReader>;

/// The address of a file of a stream: as it is when it contains "http", else below the manifest's folder.
std::string ToAbsolutePath(std::string_view p_folder, std::string_view p_url);
/// An address up to its last "/", which is left out; empty when there is none.
std::string FolderOf(std::string_view p_url);

}  // namespace orlax
