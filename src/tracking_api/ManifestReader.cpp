/*
 * Turns a parsed manifest into typed data and answers questions about it. GetVersion tells which
 * of three layouts a manifest has, and the constructor reads the fields of that layout into a
 * common ManifestData, checks durations, times and address lengths, then converts the listed
 * chunks. A fault in the manifest's own fields raises FormatError, while a faulty chunk entry is
 * dropped with a warning. The getters branch on the layout given to the constructor, not on the
 * version field that was read.
 */
#include "tracking_api/ManifestReader.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace orlax {

namespace {

// The layouts add no members of their own, they just name the fields to read. Cutting one down to
// ManifestData on return therefore loses nothing.
struct Layout1 : ManifestData {
  ORLAX_RECORD(Layout1, version, live, chunk, segments, available, tracking_format, tracking_format_version, pitch_size,
               sport_id)
};
struct Layout2 : ManifestData {
  ORLAX_RECORD(Layout2, version, live, chunk, segments, available, format, format_version, metadata)
};
struct Layout3 : ManifestData {
  ORLAX_RECORD(Layout3, version, live, chunk, format, format_version, metadata, segment_path, chunk_part,
               segment_part_path, start, end)
};

// Whatever isn't 1 or 2 is read as layout 3, so the number should come from GetVersion, which lets
// nothing but 1 to 3 through.
ManifestData ReadData(const Value& p_manifest, int p_layout, Reading p_manner) {
  if (p_layout == 1) return ReadRecord<Layout1>(p_manifest, p_manner);
  if (p_layout == 2) return ReadRecord<Layout2>(p_manifest, p_manner);
  return ReadRecord<Layout3>(p_manifest, p_manner);
}

std::string Replace(std::string p_text, std::string_view p_what, const std::string& p_with) {
  // The search goes on behind the inserted text, so a replacement that contains the placeholder
  // itself can't keep the loop running for ever.
  for (auto at = p_text.find(p_what); at != std::string::npos; at = p_text.find(p_what, at + p_with.size())) {
    p_text.replace(at, p_what.size(), p_with);
  }
  return p_text;
}

std::optional<std::int32_t> ReadVersion(const Value& p_version, Reading p_manner) {
  // "3.0" in a file isn't a version, but some databases have only this kind of number.
  if (p_manner == Reading::Strict && p_version.GetKind() == Value::Kind::Double) return std::nullopt;
  try {
    // Strict whatever the caller's manner is: that one has already decided above whether a double
    // gets this far.
    return ReadRecord<std::int32_t>(p_version, Reading::Strict);
  } catch (const FormatError&) {
    // GetVersion turns this into a message that shows the value which was found.
    return std::nullopt;
  }
}

/// 0 stands for what isn't known yet.
void CheckDuration(const char* p_name, std::int32_t p_milliseconds) {
  constexpr std::int32_t shortest = 100, longest = 3'600'000;
  if (p_milliseconds == 0 || (p_milliseconds >= shortest && p_milliseconds <= longest)) return;
  throw FormatError("The field '" + std::string(p_name) + "' of a manifest has to be between " +
                    std::to_string(shortest) + " and " + std::to_string(longest) + " ms, not " +
                    std::to_string(p_milliseconds));
}

}  // namespace

int ManifestReader::GetVersion(const Value& p_manifest, Reading p_manner) {
  const Value& field = p_manifest["version"];
  if (field.IsNull()) throw FormatError("Le manifest ne contient pas de champ 'version'.");
  const auto version = ReadVersion(field, p_manner);
  if (!version) {
    throw FormatError("Le champ 'version' n'est pas un entier valide : " +
                      ReadRecord<std::string>(field, Reading::Lenient));
  }
  // The odd character is part of the message as others know it.
  if (*version < 1 || *version > 3) throw FormatError("Version " + std::to_string(*version) + " non support\uFFFDe.");
  return *version;
}

ManifestReader::ManifestReader(const Value& p_manifest, int p_layout, Reading p_manner)
    : _data(ReadData(p_manifest, p_layout, p_manner)), _layout(p_layout) {
  // Layouts 1 and 2 don't read chunk_part, so it keeps its 0 there and passes.
  CheckDuration("chunk", _data.chunk);
  CheckDuration("chunk_part", _data.chunk_part);
  // An end of 0 isn't compared with the start: 5000 to 0 passes as not known yet, 5000 to 4000 is
  // refused.
  if (_data.start < 0 || _data.end > LatestTimestamp || (_data.end != 0 && _data.end < _data.start)) {
    throw FormatError("A manifest can't last from " + std::to_string(_data.start) + " to " + std::to_string(_data.end));
  }
  constexpr std::size_t longestPath = 8000;  // no server takes more; ours is repeated for each chunk
  if (_data.segment_path.size() > longestPath || _data.segment_part_path.size() > longestPath) {
    throw FormatError("A manifest has an address of more than " + std::to_string(longestPath) + " letters");
  }
  ReadSegments(p_manner);
}

void ManifestReader::ReadSegments(Reading p_manner) {
  int failures = 0;
  std::string firstFailure;
  // The exchange leaves the raw list empty and keeps the old one alive until the loop ends.
  // Afterwards the chunks exist in _segments alone.
  for (const Value& entry : std::exchange(_data.segments, {})) {
    try {
      auto segment = ReadRecord<Segment>(entry, p_manner);
      if (!segment.IsPlausible()) {
        // Thrown inside the try, so that an implausible chunk is counted and left out just like an
        // unreadable one.
        throw FormatError("it can't last from " + std::to_string(segment.start) + " to " + std::to_string(segment.end));
      }
      _segments.push_back(std::move(segment));
    } catch (const FormatError& fault) {
      // One warning covers the whole list, with the count and the first reason, however many
      // entries fail.
      if (++failures == 1) firstFailure = fault.what();
    }
  }
  if (failures > 0) {
    Log::Warning("A manifest goes without " + std::to_string(failures) + " of its chunks, the first since " +
                 firstFailure);
  }
}

// Layout 1 needs no more than a chunk duration and may have an empty list. Layout 2 needs at least
// one chunk that survived ReadSegments, and layout 3 both of its times.
bool ManifestReader::IsValid() const {
  if (_data.chunk <= 0) return false;
  if (_layout == 2) return !_segments.empty();
  return _layout == 1 || (_data.start != 0 && _data.end != 0);
}

std::int64_t ManifestReader::GetRecordedUntil() const {
  if (_layout == 3) return _data.end;
  // Takes the entry listed last, so it relies on the order of the manifest; nothing here sorts the
  // chunks.
  return _segments.empty() ? 0 : _segments.back().end;
}

std::optional<Value> ManifestReader::TryGetMetadata(std::string_view p_id) const {
  // Layout 1 has fields of its own instead of a metadata object. Other ids find nothing there, and
  // without the warning below.
  if (_layout == 1) {
    const Value none;
    const Value& found = p_id == "pitch_size" ? _data.pitch_size : p_id == "sport_id" ? _data.sport_id : none;
    return found.IsNull() ? std::nullopt : std::optional(found);
  }
  const Value& found = _data.metadata[p_id];
  if (!found.IsNull()) return found;
  Log::Warning("metadata not found: " + std::string(p_id) + ". Default value assigned");
  return std::nullopt;
}

std::string ManifestReader::GetSegmentUrl(std::int64_t p_index) const {
  return Replace(_data.segment_path, "$Index$", std::to_string(p_index));
}

std::string ManifestReader::GetSegmentPartUrl(std::int64_t p_index, std::int64_t p_part) const {
  // The inner call can't damage the other placeholder, since "$PartIndex$" has no "$" right before
  // "Index". With index 12 and part 3, "$Index$/$PartIndex$" becomes first "12/$PartIndex$", then
  // "12/3".
  return Replace(Replace(_data.segment_part_path, "$Index$", std::to_string(p_index)), "$PartIndex$",
                 std::to_string(p_part));
}

std::string ToAbsolutePath(std::string_view p_folder, std::string_view p_url) {
  if (p_url.find("http") != std::string_view::npos) return std::string(p_url);
  return std::string(p_folder) + "/" + std::string(p_url);
}

std::string FolderOf(std::string_view p_url) {
  const auto slash = p_url.rfind('/');
  // "a/b/m.yaml" gives "a/b", without the slash that ToAbsolutePath puts back.
  return slash == std::string_view::npos ? std::string() : std::string(p_url.substr(0, slash));
}

}  // namespace orlax
