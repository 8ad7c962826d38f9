/*
 * Plays the match's database and file server inside the test, with delays, failures and pauses
 * that a test can switch on. Requests wait on the real clock, then look up the state of the sample
 * match at `Now`, so the same question gets newer answers as time passes. Listeners are only noted
 * when they register; `Publish` has to run in each frame to bring them what has changed. The 3D
 * stream and the replay files come from two copies of the match, and the stream's copy runs ahead
 * by a fixed offset. Pauses concern the 3D stream alone.
 */
#include "tennis_experience/SampleNetwork.h"

#include <algorithm>
#include <charconv>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "sample_match/Court.h"
#include "sample_match/FrameEncoder.h"
#include "sample_match/TrackingFiles.h"

namespace orlax {

namespace {

// Rounds down to a whole frame, so that frame times fall on multiples of 50: 1,234,567 becomes
// 1,234,550.
std::int64_t StartOf(double p_liveSeconds) {
  const std::int64_t start = Time::UtcNow() - static_cast<std::int64_t>(p_liveSeconds * 1000);
  return start / SampleNetwork::FrameMilliseconds * SampleNetwork::FrameMilliseconds;
}

// Without a slash the whole text is the id, as `npos + 1` is 0.
std::string IdOf(const std::string& p_path) {
  return p_path.substr(p_path.rfind('/') + 1);
}

bool AreSame(const DataDocument& p_a, const DataDocument& p_b) {
  return p_a.Exists == p_b.Exists && p_a.Content() == p_b.Content();
}
// Both answers have to be of the same kind, since `std::get` throws on a mixture. `Publish` keeps
// to this by comparing answers for one receiver; a new `Listen` empties what was told.
bool AreSame(const DataAnswer& p_a, const DataAnswer& p_b) {
  const auto *a = std::get_if<DataCollection>(&p_a), *b = std::get_if<DataCollection>(&p_b);
  if (!a || !b) return AreSame(std::get<DataDocument>(p_a), std::get<DataDocument>(p_b));
  return std::ranges::equal(a->Documents, b->Documents, [](const DataDocument& p_first, const DataDocument& p_second) {
    return AreSame(p_first, p_second);
  });
}

/// Two people who stand at their frame's age.
std::string Chunk(const SampleMatch& p_match, std::int64_t p_from, std::int64_t p_to) {
  std::string chunk;
  // The end is left out, so neighbouring chunks share no frame.
  for (std::int64_t time = p_from; time < p_to; time += SampleNetwork::FrameMilliseconds) {
    SampleFrame frame;
    frame.time = time;
    for (const sample::Athlete& athlete : p_match.Plan().athletes) {
      SampleFrame::Person& person = frame.people.emplace_back();
      person.id = athlete.id;
      // A frame 12,500 ms after the start puts everybody at x = 12.5, so a test can read the
      // frame's time from where people stand.
      person.centroid.x = static_cast<float>(static_cast<double>(time - p_match.Start()) / 1000);
    }
    const std::string bytes = sample::EncodeFrame(frame, {});
    // The length goes before each frame in four bytes, the lowest first: 300 is written as 44, 1,
    // 0, 0.
    for (int shift = 0; shift < 32; shift += 8) chunk.push_back(static_cast<char>(bytes.size() >> shift));
    chunk += bytes;
  }
  return chunk;
}

}  // namespace

// The wall clock minus the real seconds so far gives the moment at which the real clock stood at
// zero. `Now` adds real seconds to that, so the wall clock doesn't matter after this.
SampleNetwork::SampleNetwork(double p_liveSeconds, SampleService::Face p_face)
    : _startedAt(Time::UtcNow() - static_cast<std::int64_t>(Time::RealSinceStart() * 1000)),
      _match(1, StartOf(p_liveSeconds)),
      _stream(1, StartOf(p_liveSeconds) + StreamAhead),
      _database(_match, {.face = p_face}, "http://127.0.0.1:1", _match.Start()) {
  const std::string match = sample::SampleDatabase::Matches + std::string("final/");
  const auto replace = [&](const std::string& p_path, const char* p_field, std::int64_t p_time) {
    Value document = *_database.Document(match + p_path, Now());
    document.Set(p_field, Timestamp::FromMilliseconds(p_time).ToIso());
    _database.Replace(match + p_path, document);
  };
  // The stream's own start goes into its document, `StreamAhead` later than the match's.
  replace("externalData/config/trackingStreams/stream3D", "kickoffDate", _stream.Start());
  SetAnnouncedStart(_match.Start() - AnnouncedEarlier);
}

std::int64_t SampleNetwork::Now() const {
  return _startedAt + static_cast<std::int64_t>(Time::RealSinceStart() * 1000);
}

void SampleNetwork::SetAnnouncedStart(std::int64_t p_start) {
  const std::string path = sample::SampleDatabase::Matches + std::string("final");
  Value document = *_database.Document(path, Now());
  document.Set("start", Value::Map({{"timestamp", Timestamp::FromMilliseconds(p_start)}}));
  _database.Replace(path, document);
  // Without this, `Publish` would wait for the next change that the match itself brings.
  _hasNews = true;
}

void SampleNetwork::SetField(const std::string& p_path, const std::string& p_field, std::optional<Value> p_value) {
  _database.Change(sample::SampleDatabase::Matches + ("final/" + p_path), p_field, std::move(p_value), Now());
  _hasNews = true;
}

std::optional<Value> SampleNetwork::DocumentAt(const std::string& p_path, std::int64_t p_time) const {
  return _database.Document(sample::SampleDatabase::Matches + std::string("final/") + p_path, p_time);
}

std::optional<Value> SampleNetwork::ConfigurationOf(const std::string& p_id) const {
  return _database.Document("orlaxConfig/tennis/config/" + p_id, Now());
}

// --- The match database

DataAnswer SampleNetwork::Find(const std::string& p_path, const DataReceiver& p_receiver) const {
  if (p_receiver.WantsDocument()) {
    // Without copies, any document with this in its path is answered as one that doesn't exist,
    // and not as a failure.
    if (!hasCopies && p_path.find("/synchro") != p_path.npos) return DataDocument();
    const auto content = _database.Document(p_path, Now());
    return content ? DataDocument(IdOf(p_path), *content) : DataDocument();
  }
  DataCollection collection;
  for (const Value& item : _database.Collection(p_path, Now())) {
    collection.Documents.emplace_back(item["_id"].AsText(), item["content"]);
  }
  return collection;
}

Task<> SampleNetwork::Answer(std::function<void(bool p_fails)> p_answer) {
  co_await RealSeconds(answerSeconds);
  // Whether it fails is decided after the wait, so a cut that begins meanwhile still hits requests
  // under way.
  p_answer(Fails());
}

void SampleNetwork::Get(const std::string& p_path, const DataRequest& p_request) {
  // Every path ends with an empty text, so without the first check all reads would be refused. The
  // text is cleared at once, and a second request for the same path goes through.
  const bool isRefused = !refusedOnce.empty() && p_path.ends_with(refusedOnce);
  if (isRefused) refusedOnce.clear();
  Answer([this, p_path, isRefused, receiver = p_request.receiver](bool p_fails) {
    receiver.Give(p_fails || isRefused ? receiver.Nothing("no connection") : Find(p_path, receiver));
  });
}

void SampleNetwork::Listen(const std::string& p_path, const DataRequest& p_request) {
  // Listening again under the same key empties `told`, so the next `Publish` gives the present
  // state even if nothing has changed.
  _listeners[{p_path, p_request.filterId + p_request.callbackId}] = {p_request.receiver, {}};
  _hasNews = true;
}

void SampleNetwork::Stop(const std::string& p_path, const DataRequest& p_request) {
  _listeners.erase({p_path, p_request.filterId + p_request.callbackId});
}

void SampleNetwork::Reset(bool p_ofDocuments) {
  std::erase_if(_listeners,
                [&](const auto& p_entry) { return p_entry.second.receiver.WantsDocument() == p_ofDocuments; });
}

void SampleNetwork::Publish() {
  const double now = Time::RealSinceStart();
  if (isCut) {
    if (!_cutAt) _cutAt = now;
    return;
  }
  // The time is cleared as it is handed over, so each cut is reported once, with the moment it
  // began.
  if (_cutAt) EndSilence(*std::exchange(_cutAt, std::nullopt));
  const auto next = _database.NextChange(_published);
  if (!_hasNews && (!next || *next > Now())) return;
  _hasNews = false;
  _published = Now();
  std::vector<Key> keys;
  // A receiver may add or remove listeners while it is called. The walk therefore goes over a copy
  // of the keys and looks each up again.
  for (const auto& [key, listened] : _listeners) keys.push_back(key);
  for (const Key& key : keys) {
    const auto found = _listeners.find(key);
    if (found == _listeners.end()) continue;
    const DataReceiver receiver = found->second.receiver;
    const DataAnswer news = Find(key.first, receiver);
    if (found->second.told && AreSame(*found->second.told, news)) continue;
    // This is noted before the call, because afterwards the entry may be gone or belong to a new
    // listener.
    found->second.told = news;
    receiver.Give(news);
  }
}

// --- Files

Task<std::optional<std::string>> SampleNetwork::Read(std::string p_url) {
  co_await RealSeconds(answerSeconds);
  if (Fails()) co_return std::nullopt;
  co_return Find(p_url);
}

Task<ChunkFile> SampleNetwork::ReadChunk(std::string p_url, int p_longestSilence, bool) {
  if (IsUnlucky(losesOneIn)) {
    // A lost file uses up the caller's whole patience before it comes back empty.
    co_await RealSeconds(p_longestSilence);
    co_return ChunkFile();
  }
  co_await RealSeconds(answerSeconds);
  if (Fails()) co_return ChunkFile();
  const auto file = Find(p_url);
  // Here an answer came, and it says that there is no such file; the failures above return a
  // default `ChunkFile` instead.
  if (!file) co_return ChunkFile{.data = {}, .isMissing = true};
  co_return ChunkFile{.data = std::make_shared<const std::string>(*file), .isMissing = false};
}

Task<bool> SampleNetwork::Exists(std::string p_url) {
  const std::optional<std::string> file = co_await Read(std::move(p_url));
  co_return file.has_value();
}

std::optional<std::string> SampleNetwork::Find(std::string_view p_url) const {
  if (!gone.empty() && p_url.find(gone) != std::string_view::npos) return std::nullopt;
  const auto stream = p_url.find("/3D/");
  const bool isMatch = stream != std::string_view::npos;
  const std::string_view path = p_url.substr(isMatch ? stream + 4 : p_url.find("/Rally/") + 7);
  const SampleMatch& match = isMatch ? _stream : _match;
  // A late recording is made by looking at the files as they were that much earlier.
  const std::int64_t now = Now() + (isMatch ? StreamAhead : 0) - recordingLate;
  if (path == "manifest.yaml")
    return isMatch ? Manifest(match, now) : sample::TrackingFiles().Find(match, true, path, now);

  // "chunks/12.bin" or "parts/12_3.bin"
  const bool isPart = path.starts_with("parts/");
  std::int64_t chunk = 0, part = 0;
  const char* end = path.data() + path.size();
  // The number ends at the first character that is no digit. "parts/12_3.bin" gives chunk 12 and,
  // after the underscore, part 3, which starts 3 s into that chunk.
  const char* after = std::from_chars(path.data() + path.find('/') + 1, end, chunk).ptr;
  if (isPart) std::from_chars(after + 1, end, part);
  using sample::TrackingFiles;
  const std::int64_t from = match.Start() - TrackingFiles::Lead + chunk * TrackingFiles::ChunkLength + part * 1000;
  const std::int64_t to = from + (isPart ? TrackingFiles::PartLength : TrackingFiles::ChunkLength);
  // A file can be had only once its last moment is over. One that touches the pause is missing as
  // a whole, never cut short.
  if (to > now || (isMatch && IsPaused(from, to))) return std::nullopt;
  return Chunk(match, from, to);
}

std::string SampleNetwork::Manifest(const SampleMatch& p_match, std::int64_t p_now) const {
  using sample::TrackingFiles;
  constexpr std::int64_t chunk = TrackingFiles::ChunkLength;
  const std::int64_t first = pausedUntil + StreamAhead + 2 * chunk;  // by then there is a whole new chunk
  // The pause counts until two chunks after its end, so the manifest doesn't move on before there
  // is something new to load.
  const bool isPaused = IsPaused(p_now, p_now) || IsPaused(p_now - 2 * chunk, p_now);
  // The manifest either stands still at the pause's beginning or already shows the state two
  // chunks after its end.
  if (isPaused) p_now = countsOnInPause ? first : pausedFrom + StreamAhead;
  std::string manifest = *TrackingFiles().Find(p_match, true, "manifest.yaml", p_now);
  if (!listsChunks) return manifest;

  // The first 3 in the text has to be the version's.
  manifest.replace(manifest.find('3'), 1, "2");
  manifest += std::string("available: ") + (isWithheld ? "false" : "true") + "\nsegments:\n";
  const std::int64_t start = p_match.Start() - TrackingFiles::Lead;
  for (std::int64_t i = 0; start + (i + 1) * chunk <= p_now; ++i) {
    const std::int64_t from = start + i * chunk, to = from + chunk;
    // Chunks of the pause are left out without renumbering the others, because `Find` works out a
    // chunk's time from its number. If 5 and 6 are paused, 4 is followed by 7.
    if (IsPaused(from, to)) continue;
    manifest += "  - { start: " + std::to_string(from) + ", end: " + std::to_string(to) +
                ", available: true, url: chunks/" + std::to_string(i) + ".bin }\n";
  }
  return manifest;
}

}  // namespace orlax
