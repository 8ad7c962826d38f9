#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "sample_match/SampleDatabase.h"
#include "sample_match/odd/OddFrames.h"

namespace orlax::sample {

/// The recordings as another service keeps them: what its cameras see, in files that older manifests list one by one.
/// Where the stream's own document holds the manifest, that lists the newest minute alone.
/// Used by one thread at a time.
class OddRecordings {
 public:
  /// The usual content must live on. The teams are those of the service's sport; none in tennis.
  OddRecordings(const SampleDatabase& p_usual, const TeamSheet* p_teams) : _usual(p_usual), _teams(p_teams) {}

  /// By the path below "/tracking/". Manifests are of version 1 in tennis, and of version 3 in other sports.
  std::optional<std::string> Find(std::string_view p_path, std::int64_t p_now);
  /// The manifest of a stream as its document may hold it, of version 2.
  Value ManifestOf(const Value& p_stream, std::int64_t p_now);
  /// What that no longer lists.
  Value::ValueList OlderFiles(const Value& p_stream, std::int64_t p_now);

 private:
  /// The newest kind of manifest there is.
  Value Newest(const SampleDatabase::Stream& p_stream);
  /// With all files.
  Value WholeManifestOf(const Value& p_stream, std::int64_t p_now);
  const OddFrames& FramesOf(const SampleDatabase::Stream& p_stream);

  const SampleDatabase& _usual;
  const TeamSheet* _teams;
  TrackingFiles _files;
  std::map<const ITrackedMatch*, std::unique_ptr<const OddFrames>> _frames;
};

}  // namespace orlax::sample
