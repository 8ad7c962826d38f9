#pragma once

#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "tracking_api/ConnectionError.h"
#include "tracking_api/ManifestReader.h"
#include "tracking_api/PlaybackMode.h"

namespace orlax {

/// What a recorded stream is made from.
struct InitOptions {
  std::string InstanceId;          // of the session
  std::string Url;                 // the manifest's address, whose folder relative chunk addresses start from
  std::string ManifestDocumentId;  // the manifest is a document of the match database when this is set
  std::string SegmentsCollectionId;
  PlaybackMode TrackingMode = PlaybackMode::Follower;
  int FuturBufferSizeSeconds = 0;  // without either window, the usual ones
  int PastBufferSizeSeconds = 0;

  bool IsInDatabase() const { return !ManifestDocumentId.empty(); }
};

/// Fetches a stream's manifest, once or again and again. One that isn't complete yet is asked for again by itself.
class ManifestRetriever : public Referable {
 public:
  static std::unique_ptr<ManifestRetriever> Create(const InitOptions& p_options);

  /// A valid manifest was read.
  Event<> ManifestUpdatedEvent;
  /// There is a manifest, which says too little to be played: the recording hasn't begun. Again with each such answer.
  Event<> RecordingAwaitedEvent;
  /// The error is one of format as long as no valid manifest was read.
  Event<const ConnectionError&> ReadManifestFailEvent;

  /// Starts to fetch, unless that is under way.
  void GetManifest();
  /// The last manifest that was valid; null before the first.
  const ManifestReaderPtr& Reader() const { return _reader; }

  /// Follows the manifest from now on, where its source can tell of changes; otherwise does nothing.
  virtual void StartListenToManifest() {}

 protected:
  /// The manifest as it is now. Raises what stands in the way.
  virtual Task<ManifestReaderPtr> Fetch() = 0;
  /// The layout that the first manifest had, or 0. Later ones are read in it too.
  int Layout() const { return _layout; }
  /// Fetches with that, and tells how it went.
  Task<> Read(Task<ManifestReaderPtr> p_fetch);

 private:
  Task<> FetchSoon();

  ManifestReaderPtr _reader;
  int _layout = 0;
  Task<> _reading;
  Task<> _retry;
};

}  // namespace orlax
