/*
 * Serves a match's tracking files and their manifests, and rewrites the newest kind of manifest
 * into older kinds that list their segments one by one. The frames of a match are made once and
 * kept, and Newest reads the current manifest from them. Find answers requests by path, while
 * ManifestOf and OlderFiles share out one whole manifest of version 2: the latest ten segments go
 * to the former, the rest to the latter.
 */
#include "sample_match/odd/OddRecordings.h"

#include <algorithm>

#include "engine/documents/Json.h"
#include "engine/documents/Yaml.h"

namespace orlax::sample {

namespace {

constexpr const char* s_manifest = "manifest.yaml";
constexpr std::size_t s_newestFiles = 10;  // a minute

std::size_t CountOlder(const Value& p_manifest) {
  const std::size_t count = p_manifest["segments"].Items().size();
  // Taking the smaller of the two keeps the unsigned subtraction from wrapping: 12 segments give
  // 2, and 7 give 0.
  return count - std::min(count, s_newestFiles);
}

/// With a list of all files below a folder. Neither says of what size the court is, nor of what kind the skeletons.
Value OldManifest(const Value& p_newest, int p_version, const std::string& p_folder) {
  const std::int64_t start = p_newest["start"].AsInteger(), length = p_newest["chunk"].AsInteger();
  Value::ValueList segments;
  // Segments follow from the times alone: a start of 1000, a chunk of 500 and an end of 2000 give
  // files 0 and 1. An end that isn't after the start gives none. The chunk must be above zero for
  // the loop to end.
  for (std::int64_t time = start; time < p_newest["end"].AsInteger(); time += length) {
    segments.push_back(Value::Map({{"start", time},
                                   {"end", time + length},
                                   {"available", true},
                                   {"url", p_folder + "chunks/" + std::to_string((time - start) / length) + ".bin"}}));
  }
  Value manifest = Value::Map({{"version", p_version}, {"chunk", length}, {"available", true}});
  if (p_version == 1) {
    manifest.Set("tracking_format", "generic");
    manifest.Set("tracking_format_version", 2);
    // Version 1 tells this as text, while version 2 takes over the value as it is.
    manifest.Set("live", p_newest["live"].AsBool() ? "yes" : "no");
    manifest.Set("sport_id", "tennis");
  } else {
    manifest.Set("format", "generic");
    manifest.Set("format_version", 3);
    manifest.Set("live", p_newest["live"]);
    manifest.Set("metadata", Value::Map({{"skeleton_type", "None"}}));
  }
  manifest.Set("segments", std::move(segments));
  return manifest;
}

}  // namespace

const OddFrames& OddRecordings::FramesOf(const SampleDatabase::Stream& p_stream) {
  // The first call for a match finds an empty pointer here and fills it in place. Kickoff and
  // teams are read only then; later calls get the same frames.
  auto& frames = _frames[p_stream.match];
  if (!frames) frames = std::make_unique<const OddFrames>(*p_stream.match, p_stream.kickoff, _teams);
  return *frames;
}

Value OddRecordings::Newest(const SampleDatabase::Stream& p_stream) {
  Value manifest = ParseYaml(*_files.Find(FramesOf(p_stream), p_stream.isLive, s_manifest, p_stream.now)).front();
  // Until the cameras run, it ends where it will begin.
  if (manifest["end"] == Value(0)) manifest.Set("end", manifest["start"]);
  return manifest;
}

std::optional<std::string> OddRecordings::Find(std::string_view p_path, std::int64_t p_now) {
  const auto path = TrackingPath::Read(p_path);
  const auto stream = path ? _usual.FindStream(path->folder, p_now) : std::nullopt;
  const bool isTennis = stream && dynamic_cast<const SampleMatch*>(stream->match);
  // A path that can't be read ends here as well, because it leaves the stream empty.
  if (!stream || (!isTennis && !_teams)) return std::nullopt;
  if (path->file != s_manifest) return _files.Find(FramesOf(*stream), stream->isLive, path->file, stream->now);
  const Value newest = Newest(*stream);
  return WriteJson(isTennis ? OldManifest(newest, 1, "") : newest);  // which is YAML, too
}

Value OddRecordings::WholeManifestOf(const Value& p_stream, std::int64_t p_now) {
  constexpr std::string_view below = "/tracking/";
  const std::string& url = p_stream["url"].AsText();
  const auto path = TrackingPath::Read(std::string_view(url).substr(url.find(below) + below.size()));
  // The folder must lead to a stream, or value() throws. Segments keep the folder of the stream's
  // URL: "a/manifest.yaml" gives "a/chunks/0.bin".
  return OldManifest(Newest(_usual.FindStream(path->folder, p_now).value()), 2, url.substr(0, url.rfind('/') + 1));
}

Value OddRecordings::ManifestOf(const Value& p_stream, std::int64_t p_now) {
  Value manifest = WholeManifestOf(p_stream, p_now);
  Value::ValueList newest = manifest["segments"].Items();
  // With 12 segments the first 2 go, the same 2 that OlderFiles returns for the same time.
  newest.erase(newest.begin(), newest.begin() + static_cast<std::ptrdiff_t>(CountOlder(manifest)));
  manifest.Set("segments", std::move(newest));
  return manifest;
}

Value::ValueList OddRecordings::OlderFiles(const Value& p_stream, std::int64_t p_now) {
  const Value manifest = WholeManifestOf(p_stream, p_now);
  Value::ValueList older = manifest["segments"].Items();
  older.resize(CountOlder(manifest));
  // Up to ten segments there is nothing older, and front() needs an entry.
  if (!older.empty()) {  // the first one has been lost
    older.front().Set("available", false);
    older.front().Set("url", "");
  }
  return older;
}

}  // namespace orlax::sample
