#pragma once

#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <utility>

#include "match_data/DatabaseManager.h"
#include "sample_match/SampleDatabase.h"
#include "sample_match/SampleMatch.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

/// The services of the live sample match on the test's own clock, without a socket: every answer takes as long as the
/// test says.
///
/// Data, match document and tracking stream count time differently, as in the wild. The people in the stream have no
/// bodies, and stand at the x that is their frame's age in seconds since the start of the match.
class SampleNetwork final : public DatabaseManager, public IStreamFiles {
 public:
  static constexpr std::int64_t AnnouncedEarlier = 60'000;  // the match document's start, before the real one
  static constexpr std::int64_t StreamAhead = 347'000;      // the stream's time, compared to that of the data
  static constexpr std::int64_t FrameMilliseconds = 50;

  /// `p_liveSeconds` after the match has begun.
  explicit SampleNetwork(double p_liveSeconds, SampleService::Face p_face = SampleService::Face::Live);

  double answerSeconds = 0.02;
  int failsOneIn = 0;              // as many answers fail as one in this number; 0 for none
  int losesOneIn = 0;              // likewise, of the files that are never answered for
  bool isCut = false;              // all requests fail, and no news come
  std::string refusedOnce;         // the next read of a path that ends like this fails
  bool hasCopies = true;           // of earlier states of the documents
  std::string gone;                // no file whose address contains this can be had; empty for none
  std::int64_t recordingLate = 0;  // milliseconds that the stream's files come later than usual

  // Nothing of the match is recorded between these times, which are as of `Now`.
  std::int64_t pausedFrom = 0;
  std::int64_t pausedUntil = 0;
  bool countsOnInPause = false;  // the manifest has the first chunk after the pause from its start
  bool listsChunks = false;      // a manifest of version 2
  bool isWithheld = false;       // likewise, which says that nothing of it may be played

  const SampleMatch& Match() const { return _match; }
  /// The services keep their time when the device's clock is set.
  std::int64_t Now() const;
  /// A document of the match as it was at a time of the data.
  std::optional<Value> DocumentAt(const std::string& p_path, std::int64_t p_time) const;
  /// A document of the remote configuration.
  std::optional<Value> ConfigurationOf(const std::string& p_id) const;
  /// Changes a field of one of the match's documents from now on, and in the copies for the replay clock.
  void SetField(const std::string& p_path, const std::string& p_field, std::optional<Value> p_value);
  /// Announces another start of the match; listeners hear of it.
  void SetAnnouncedStart(std::int64_t p_start);
  /// Brings the news to the listeners. Once in each frame.
  void Publish();

  // --- The match database

  void Initialize(const DataApiBuilderOptions&, Callback<bool> p_callback) override { p_callback(true); }
  void Destroy() override {}
  void ClearCache(bool) override {}
  /// Filters are left out.
  void Get(const std::string& p_path, const DataRequest& p_request) override;
  void Listen(const std::string& p_path, const DataRequest& p_request) override;
  void Stop(const std::string& p_path, const DataRequest& p_request) override;
  void ResetListenersForDocuments() override { Reset(true); }
  void ResetListenersForCollections() override { Reset(false); }

 private:
  // --- Files

  Task<std::optional<std::string>> ReadManifest(std::string p_url) override { return Read(std::move(p_url)); }
  Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence, bool p_isPart) override;
  void ForgetChunk(const std::string&) override {}
  Task<bool> Exists(std::string p_url) override;
  Task<std::optional<std::string>> Read(std::string p_url);
  std::optional<std::string> Find(std::string_view p_url) const;
  std::string Manifest(const SampleMatch& p_match, std::int64_t p_now) const;
  /// In the time of the stream.
  bool IsPaused(std::int64_t p_from, std::int64_t p_to) const {
    return p_to > pausedFrom + StreamAhead && p_from < pausedUntil + StreamAhead;
  }

  bool IsUnlucky(int p_oneIn) { return p_oneIn > 0 && _random() % static_cast<unsigned>(p_oneIn) == 0; }
  bool Fails() { return isCut || IsUnlucky(failsOneIn); }
  Task<> Answer(std::function<void(bool p_fails)> p_answer);
  DataAnswer Find(const std::string& p_path, const DataReceiver& p_receiver) const;
  void Reset(bool p_ofDocuments);

  struct Listened {
    DataReceiver receiver;
    std::optional<DataAnswer> told;
  };
  using Key = std::pair<std::string, std::string>;  // path and ids

  std::int64_t _startedAt;  // Unix milliseconds
  SampleMatch _match;
  SampleMatch _stream;  // the same match in the stream's time
  sample::SampleDatabase _database;
  std::map<Key, Listened> _listeners;
  std::int64_t _published = 0;
  std::optional<double> _cutAt;  // in real seconds, while it is
  bool _hasNews = true;          // beside what the match brings
  std::minstd_rand _random;
};

}  // namespace orlax
