/*
 * Turns a playback position and a speed into chunk downloads, and hands out the readers that come
 * of them. Its methods share three maps keyed by the start of a segment: what is loading, what is
 * loaded, and what was refused and has to rest. `RefreshBuffer` sets the callback and begins the
 * downloads; `Follow` then moves the position and speed by which they are weighed. A download that
 * ends leaves the first map, and goes on into the second if it brought frames, else into the
 * third. The queries at the end read this state without changing it.
 */
#include "tracking_api/BufferController.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <ranges>

#include "engine/loop/Clock.h"
#include "engine/loop/Workers.h"
#include "tracking_api/Gaps.h"
#include "tracking_api/LoadingOrder.h"
#include "tracking_api/StreamFiles.h"

// The clock of playback decides what is worth loading. `Fill` finds out what is missing around it, and begins one chunk
// after the other, as soon as there is room. `Prepare` brings a chunk, and `KeepWhatComes` lets it be played meanwhile.
// `Follow` gives up what the clock has passed, or can't meet any more, while it runs forward.

namespace orlax {

namespace {

// Between neighbouring chunks; a larger one ends the count in `GetBufferHealthMs`.
constexpr std::int64_t LargestGapMs = 500;
constexpr std::size_t MostSegments = 1000;   // of a window
constexpr std::int64_t MostAtOnceMs = 6000;  // of the match; a chunk that is longer comes alone
constexpr double Patience = 2;               // seconds without a sign of a chunk, until others needn't wait for it
constexpr double LongestWait = 10;           // seconds, of somebody who wants to play
constexpr double LongestWaitInTrouble = 1;   // likewise, while nothing comes
constexpr std::int64_t FirstMoments = 1000;  // of what is played next
constexpr double SecondsToJudge = 0.5;       // how fast a chunk comes
constexpr float NoticeablyMore = 1.1f;
constexpr std::int64_t HeadStart = 3000;  // milliseconds that the next chunk may need to be there in time

}  // namespace

// The seconds are widened to 64 bits before they are multiplied, so that a large setting can't
// overflow on its way to milliseconds.
BufferController::BufferController(const InitOptions& p_options, BaseManifestHandler& p_manifestHandler,
                                   std::shared_ptr<const IFrameParser> p_frameParser)
    : _manifestHandler(p_manifestHandler),
      _frameParser(std::move(p_frameParser)),
      _manifestFolderPath(FolderOf(p_options.Url)),
      _futurBufferMs(std::int64_t{p_options.FuturBufferSizeSeconds} * 1000),
      _pastBufferMs(std::int64_t{p_options.PastBufferSizeSeconds} * 1000) {}

BufferController::~BufferController() {
  _filling.Cancel();  // before what it waits for
  _readiness.Cancel();
  _listing.Cancel();
  EndReferences();
}

// --- What is wanted

void BufferController::PlayOnly(std::int64_t p_start, std::int64_t p_duration) {
  // An expected seek and the mark of what was given up belong to the play before, and would keep
  // chunks out of the new one or bring needless ones in.
  _expected.reset();
  _givenUpTo = 0;
  _only.reset();
  // The chunk that a window ends in isn't one of its segments.
  if (p_duration > 0) _only = {p_start, p_start + p_duration + _manifestHandler.Reader().GetChunkSize()};
}

// Standing still counts as forward. With 30 s of future and 10 s of past, position 5000 gives 0 to
// 35000 forward, and 0 to 15000 in reverse: the two lengths change sides, and the start is held at
// 0.
BufferController::Window BufferController::WindowAround(std::int64_t p_timestamp, float p_speed) const {
  const bool isForward = p_speed >= 0;
  Window window{std::max<std::int64_t>(0, p_timestamp - (isForward ? _pastBufferMs : _futurBufferMs)),
                p_timestamp + (isForward ? _futurBufferMs : _pastBufferMs)};
  if (_only) window = {std::max(window.start, _only->start), std::min(window.end, _only->end)};
  return window;
}

// Takes what touches the first second after the expected position. For 50000 a segment from 48000
// to 50000 is out, as its end is exclusive, while one that starts at 51000 is still in.
bool BufferController::IsExpected(const Segment& p_segment) const {
  return _expected && p_segment.start <= *_expected + FirstMoments && p_segment.end > *_expected;
}

// The window is taken by value, because a reference might not outlive the waits in here.
Task<std::vector<Segment>> BufferController::ListSegments(Window p_window) {
  std::vector<Segment> segments = co_await _manifestHandler.GetSegmentsInRange(p_window.start, p_window.end);
  if (!_expected) co_return segments;
  // Longer by a chunk, so that the one in which the first moments end is listed too; `IsExpected`
  // then drops what lies beyond.
  const std::int64_t end = *_expected + FirstMoments + _manifestHandler.Reader().GetChunkSize();
  const std::vector<Segment> next = co_await _manifestHandler.GetSegmentsInRange(*_expected, end);
  // The expected segments are put at the end, without those whose start is listed already. Their
  // place doesn't matter, since `Fill` sorts the list afterwards.
  std::ranges::copy_if(next, std::back_inserter(segments), [&](const Segment& p_segment) {
    return IsExpected(p_segment) && std::ranges::find(segments, p_segment.start, &Segment::start) == segments.end();
  });
  co_return segments;
}

std::vector<Segment> BufferController::WhatIsMissing(const std::vector<Segment>& p_segments,
                                                     const Window& p_window) const {
  // The start alone can't tell a published part from the whole chunk, as the first part begins
  // where the chunk does. What `KeepWhatComes` stores carries the address of the whole, so it
  // isn't mistaken for a published part here.
  const auto isHere = [this](const Segment& p_part) {
    const auto prepared = _preparedChunks.find(p_part.start);
    if (prepared != _preparedChunks.end() && prepared->second->Segment.url == p_part.url) return true;
    const auto loading = _soonPreparedChunks.find(p_part.start);
    return loading != _soonPreparedChunks.end() && loading->second.reader->Segment.url == p_part.url;
  };
  // A part that was refused twice is given up, unless it is here or on its way after all.
  const auto isGone = [&](const Segment& p_part) {
    const auto refusal = _refusals.find(p_part.start);
    const bool isRefused = refusal != _refusals.end() && refusal->second.times > 1;  // at first it may be too early
    return isRefused && !isHere(p_part);
  };
  std::vector<Segment> missing;
  for (const Segment& segment : p_segments) {
    std::vector<Segment> parts = _manifestHandler.PartsOf(segment);
    std::erase_if(parts, [&](const Segment& p_part) { return !p_window.Overlaps(p_part); });
    // Parts are completed if one of them is here and none is gone; otherwise the whole chunk is
    // asked for. Of a chunk in four parts with the first one loaded, the other three are wanted,
    // but once the third has been refused twice, the whole is. Parts outside the window were
    // dropped before, so they have no say in this.
    const bool comesInParts = std::ranges::any_of(parts, isHere) && std::ranges::none_of(parts, isGone);
    std::ranges::copy_if(comesInParts ? parts : std::vector{segment}, std::back_inserter(missing),
                         [this](const Segment& p_segment) { return IsMissing(p_segment); });
  }
  return missing;
}

// Says nothing of downloads that are under way: a chunk that is loading is still missing, which is
// why `BeginWhatHasRoom` asks `IsLoading` as well.
bool BufferController::IsMissing(const Segment& p_segment) const {
  const auto refusal = _refusals.find(p_segment.start);
  if (refusal != _refusals.end() && Time::RealSinceStart() < refusal->second.until) return false;
  if (p_segment.end <= _givenUpTo) return false;
  // The step back from `upper_bound` gives the last loaded chunk that starts at or before the
  // segment. If 10000 to 10800 has come of a chunk that ends at 12000, the chunk is still missing;
  // a whole one from 10000 to 12000 also covers a part from 10500 to 11000.
  const auto after = _preparedChunks.upper_bound(p_segment.start);
  if (after == _preparedChunks.begin()) return true;
  const Segment& loaded = std::prev(after)->second->Segment;
  // A part only stands in for the whole chunk until that can be had.
  return loaded.end < p_segment.end || (loaded.isPart && !p_segment.isPart);
}

void BufferController::RemoveOldChunks(const Window& p_window) {
  // With its entry goes the count of failed tries, so a chunk that comes into the window again
  // later starts with the shortest pause.
  std::erase_if(_refusals,
                [&](const auto& p_entry) { return p_entry.first < p_window.start || p_entry.first > p_window.end; });
  std::vector<ChunkReaderPtr> old;
  std::erase_if(_preparedChunks, [&](const auto& p_entry) {
    if (p_window.Overlaps(p_entry.second->Segment) || IsExpected(p_entry.second->Segment)) return false;
    old.push_back(p_entry.second);
    return true;
  });
  if (!old.empty()) Workers::Run([old = std::move(old)] {});  // to free thousands of frames would hold up this thread
  CancelLoading([&](const Loading& p_loading) {
    const Segment& segment = p_loading.reader->Segment;
    return !p_window.Overlaps(segment) && !IsExpected(segment);
  });
}

// --- In which order it comes

Task<> BufferController::RefreshBuffer(std::int64_t p_timestamp, float p_speed,
                                       Callback<const ChunkReaderPtr&> p_chunkReady) {
  // The old filling and its waits end here, but not the downloads: their tasks are held in
  // `_soonPreparedChunks`. Those that go on report to the new callback.
  _filling.Cancel();
  _readiness.Cancel();
  _listing.Cancel();
  _chunkReady = std::move(p_chunkReady);
  // Position and speed have to be set before `Fill`, since `HasRoomFor` and `CanBeginAt` read them
  // from the members.
  _position = p_timestamp;
  _fillingSpeed = p_speed;
  const Completion<> ready;
  _filling = Fill(p_timestamp, p_speed, ready);
  return ready.Task();
}

Task<> BufferController::Fill(std::int64_t p_timestamp, float p_speed, Completion<> p_ready) {
  const Window window = WindowAround(p_timestamp, p_speed);
  // Kept in a member, so that `IsLookingForChunks` can tell and a newer call can cancel it.
  _listing = ListSegments(window);
  const std::vector<Segment> segments = co_await _listing;
  RemoveOldChunks(window);
  std::vector<Segment> wanted = WhatIsMissing(segments, window);
  // Sorted before it is cut, so that the thousand that stay are the most urgent ones.
  SortSegmentsByPriority(wanted, p_timestamp, p_speed);
  if (wanted.size() > MostSegments) wanted.resize(MostSegments);
  // Running downloads would still be in the list. Empty means that each segment is loaded, resting
  // after a refusal, or given up, so there is nothing to wait for.
  if (wanted.empty()) {
    p_ready.Complete();
    co_return;
  }
  // Has to come before `TellWhenReady`, which looks up when the download of the first chunk began.
  BeginWhatHasRoom(wanted);
  const auto first = wanted | std::views::take(p_speed < 0 ? 2 : 1);  // in reverse a chunk may be over at once
  // Not awaited here: the caller may begin to play while the line below goes on starting chunks.
  _readiness = TellWhenReady({first.begin(), first.end()}, p_ready);
  co_await Until([&] { return BeginWhatHasRoom(wanted); });
}

// Looks at the whole list anew each time, as chunks arrive, fail or are given up in between. True
// means that nothing is left to begin, not that all has come: a refused chunk that still rests is
// passed over too.
bool BufferController::BeginWhatHasRoom(const std::vector<Segment>& p_wanted) {
  for (const Segment& segment : p_wanted) {
    if (!IsMissing(segment) || IsLoading(segment)) continue;
    // Stops at the first one without room instead of trying the next, or a less urgent chunk could
    // slip in before it.
    if (!HasRoomFor(segment)) return false;
    StartLoading(segment);
  }
  return true;
}

bool BufferController::HasRoomFor(const Segment& p_segment) const {
  if (p_segment.start <= _position && _position < p_segment.end) return true;  // a seek may have led there
  if (HasToWait(p_segment)) return false;
  // `ahead` counts each download, also the silent ones, while the other two leave out those that
  // have been silent for more than 2 s. So a stalled chunk doesn't block others at once, but
  // stalled ones can't pile up beyond 12 s of the match either.
  std::int64_t ahead = 0, coming = 0, comingAhead = 0;
  for (const auto& [start, loading] : _soonPreparedChunks) {
    const Segment& segment = loading.reader->Segment;
    const std::int64_t toBePlayed = MillisecondsAhead(segment, _position, _fillingSpeed);
    ahead += toBePlayed;
    if (loading.download->Silence() > Patience) continue;  // it gets on by itself
    coming += segment.Duration();
    comingAhead += toBePlayed;
  }
  if (ahead >= 2 * MostAtOnceMs) return false;  // after an outage all of it would come at once
  if (MillisecondsAhead(p_segment, _position, _fillingSpeed) == 0) return coming == 0;  // nobody waits for it
  // There is room below 6 s of lively downloads, or while those ahead last for less than a second
  // of play. At speed 8 that second takes 8000 ms of the match, so with 7000 ms coming ahead one
  // more may still begin.
  return coming < MostAtOnceMs || static_cast<float>(comingAhead) < FirstMoments * std::abs(_speed);
}

// Needs at least one segment in `p_first`. They are taken by value, because the task outlives the
// list in `Fill`.
Task<> BufferController::TellWhenReady(std::vector<Segment> p_first, Completion<> p_ready) {
  // The wait counts from the start of a download that an earlier call began, so repeated calls
  // can't put off the time limit.
  const auto loading = _soonPreparedChunks.find(p_first.front().start);
  const double since = loading == _soonPreparedChunks.end() ? Time::RealSinceStart() : loading->second.since;
  // Settled once, before the wait. Where the position was loaded from the start, a playable
  // beginning doesn't end the wait early.
  const bool isAwaited = !GetChunkAt(_position);
  const auto isMissing = [this](const Segment& p_segment) { return IsMissing(p_segment); };
  const auto isLate = [&] {
    return Time::RealSinceStart() >= since + (_server.IsInTrouble() ? LongestWaitInTrouble : LongestWait);
  };
  // A first chunk that is refused isn't missing for the moment, so a refusal ends the wait as an
  // arrival does.
  co_await Until(
      [&] { return std::ranges::none_of(p_first, isMissing) || (isAwaited && CanBeginAt(_position)) || isLate(); });
  // Reached after the full 10 s. A wait that was cut short after 1 s in trouble raises nothing
  // here, and either way the caller is let go.
  if (Time::RealSinceStart() >= since + LongestWait) {
    LoadingFailed.Raise({ErrorType::Timeout, "No chunk has come for a while from " + _manifestFolderPath});
  }
  p_ready.Complete();
}

bool BufferController::CanBeginAt(std::int64_t p_timestamp) const {
  // A second of real time, measured in the match: at speed 2 there must be a chunk at the position
  // and one 2000 ms later. At speed 0 both are the same moment, so one chunk is enough.
  const auto moment = static_cast<std::int64_t>(FirstMoments * _fillingSpeed);
  return _fillingSpeed >= 0 && GetChunkAt(p_timestamp) && GetChunkAt(p_timestamp + moment);
}

void BufferController::StopLoading() {
  // The filling goes first, as it would begin the cancelled chunks again. What is loaded stays.
  _filling.Cancel();
  _readiness.Cancel();
  CancelLoading([](const Loading&) { return true; });
}

// --- What is given up

void BufferController::Follow(std::int64_t p_timestamp, float p_speed) {
  // Set before anything is cancelled, since `HasToWait` and `IsTooLate` judge by these two.
  _position = p_timestamp;
  _speed = p_speed;
  if (p_speed <= 0) {
    _givenUpTo = 0;  // who stops there wants to see it
    CancelLoading([this](const Loading& p_loading) { return HasToWait(p_loading.reader->Segment); });
    return;
  }
  CancelLoading([this](const Loading& p_loading) {
    if (!IsTooLate(p_loading)) return false;
    // Without this mark the chunk would be missing again, and a filling that still runs would
    // begin it anew.
    _givenUpTo = std::max(_givenUpTo, p_loading.reader->Segment.end);
    if (p_loading.download->FirstSign() > 0) _server.NoteArrival();  // it answers
    return true;
  });
}

// The test runs while the map is being walked through, so it must not add or remove entries
// itself.
void BufferController::CancelLoading(const std::function<bool(const Loading&)>& p_isUnwanted) {
  std::erase_if(_soonPreparedChunks, [&](const auto& p_entry) {
    const bool isUnwanted = p_isUnwanted(p_entry.second);
    if (isUnwanted) p_entry.second.task.Cancel();
    return isUnwanted;
  });
}

bool BufferController::IsTooLate(const Loading& p_loading) const {
  const std::int64_t end = p_loading.reader->Segment.end;
  if (end <= _position) {
    const bool hasBegun = p_loading.download->FirstSign() > 0;
    // A chunk that was asked for when the clock had already passed it belongs to the past buffer,
    // and is left to come. One that hasn't answered yet is given 2 s before it is dropped.
    return p_loading.wantedFrom < end && (hasBegun || p_loading.download->Silence() > Patience);
  }
  // Nobody has looked while a frame took long.
  const double unseen = (Time::RealSinceStart() - p_loading.lookedAt) * 1000 * p_loading.pace;
  // How far the clock is beyond what has come, less what probably came since the last look. With
  // the position at 12000, the front at 10000, and a look 0.2 s ago at pace 1.5, that is 2000 -
  // 300 = 1700.
  const auto behind = static_cast<float>(static_cast<double>(_position - p_loading.front) - unseen);
  const auto left = static_cast<float>(end - _position);
  // No verdict without a measured pace, nor while the front is ahead of the clock, nor while the
  // download still speeds up and more than 3 s of play are left.
  if (p_loading.pace == 0 || behind <= 0 || (p_loading.isGrowing && left > HeadStart * _speed)) return false;
  // The clock would meet it after `behind / (pace - speed)`. By then the chunk mustn't be over.
  return behind * _speed >= left * (p_loading.pace - _speed);
}

bool BufferController::HasToWait(const Segment& p_segment) const {
  if (_speed > 0 || GetChunkAt(_position)) return false;
  // The download that holds the position has the right of way as long as it shows signs of life.
  // If it starts at 60000, a chunk from 66000 on waits, and one at 64000 doesn't.
  const auto current = std::ranges::find_if(
      _soonPreparedChunks, [this](const auto& p_entry) { return p_entry.second.reader->ContainsTimestamp(_position); });
  return current != _soonPreparedChunks.end() && p_segment.start >= current->first + MostAtOnceMs &&
         current->second.download->Silence() <= Patience;
}

// --- How one chunk comes

bool BufferController::IsLoading(const Segment& p_segment) const {
  const auto loading = _soonPreparedChunks.find(p_segment.start);
  // A part and the whole may share a start. Since the kinds are compared, a whole can still be
  // begun while its first part is loading.
  return loading != _soonPreparedChunks.end() && loading->second.reader->Segment.isPart == p_segment.isPart;
}

void BufferController::StartLoading(const Segment& p_segment) {
  const auto old = _soonPreparedChunks.find(p_segment.start);  // a part of it, or the whole
  // Both would use the same entry, so the old task is cancelled before its entry is overwritten.
  if (old != _soonPreparedChunks.end()) old->second.task.Cancel();
  const auto reader = std::make_shared<ChunkReader>(p_segment);
  const std::string url = ToAbsolutePath(_manifestFolderPath, p_segment.url);
  const auto download = std::make_shared<ChunkDownload>(_server, url, p_segment.isPart);
  // The entry must be there before `Prepare` is called, which looks its download up in the map.
  _soonPreparedChunks.insert_or_assign(p_segment.start,
                                       Loading{reader, download, Time::RealSinceStart(), _position, p_segment.start});
  const Task<> task = Prepare(reader);
  const auto started = _soonPreparedChunks.find(p_segment.start);  // gone when it failed at once
  if (started != _soonPreparedChunks.end()) started->second.task = task;
}

Task<> BufferController::Prepare(ChunkReaderPtr p_reader) {
  // Refers into the reader, which this task holds, so it stays valid when the map entry is erased
  // below.
  const Segment& segment = p_reader->Segment;
  const std::shared_ptr<ChunkDownload> download = _soonPreparedChunks.at(segment.start).download;
  TaskGroup keeping;  // ends with this task
  keeping.Add(KeepWhatComes(p_reader, download));
  p_reader->State = ChunkState::Loading;
  const ChunkFile file = co_await download->Load(_refusals.contains(segment.start));
  ParsedChunk chunk;
  if (file.data) {
    p_reader->State = ChunkState::Parsing;
    chunk = co_await Parse(segment, file.data);
  }
  const std::string url = ToAbsolutePath(_manifestFolderPath, segment.url);
  if (file.data && (!chunk.isWhole || chunk.frames.empty())) StreamFiles().ForgetChunk(url);
  // Erased before success or failure is dealt with. No wait follows from here to the end, so
  // `KeepWhatComes` can't wake up and miss the entry.
  _soonPreparedChunks.erase(segment.start);
  // Covers a file that didn't come as well as one without a readable frame. A file that was cut
  // off but has frames goes on as a success.
  if (chunk.frames.empty()) {
    LeaveAlone(segment, file.isMissing);
    _server.CountFailure(url, Time::RealSinceStart());
    co_return;
  }
  _server.NoteArrival();
  _lastArrival = Time::RealSinceStart();
  _refusals.erase(segment.start);
  // The frames are set before the reader gets into the map, so nobody finds a loaded chunk without
  // them.
  p_reader->SetFrames(std::move(chunk.frames));
  Keep(p_reader);
  _chunkReady(p_reader);
}

Task<> BufferController::KeepWhatComes(ChunkReaderPtr p_reader, std::shared_ptr<const ChunkDownload> p_download) {
  constexpr double secondsBetween = 0.2;
  const Segment& whole = p_reader->Segment;
  ChunkFrames frames;
  std::size_t read = 0;
  while (true) {
    co_await RealSeconds(secondsBetween);
    // Bytes aren't lost by skipping: `read` stays where it is, and the next look takes all that
    // has come since.
    if (_speed < 0 || !IsAwaited(whole)) continue;
    // Taken before the parsing, or the time that takes would make the network look slower.
    const double now = Time::RealSinceStart();
    std::string news = p_download->ReceivedBeyond(read);
    // A frame that is cut off stays behind. If 900 of 1000 new bytes are whole frames, `read`
    // grows by 900 and the other 100 are fetched again next time.
    news.resize(SizeOfWholeFrames(news, *_frameParser));
    if (news.empty()) continue;
    read += news.size();
    const ParsedChunk parsed = co_await Parse(whole, std::make_shared<const std::string>(std::move(news)), false);
    frames.insert(frames.end(), parsed.frames.begin(), parsed.frames.end());
    RemoveMisplacedFrames(frames, whole);  // each alone may have been in order
    Segment part = whole;
    part.end = frames.empty() ? whole.start : std::min(frames.back()->time, whole.end);
    part.isPart = true;
    _soonPreparedChunks.at(whole.start).NoteFront(part.end, now);
    const auto known = _preparedChunks.find(part.start);
    // Replaces what is loaded under this start only if it reaches further, so that the playable
    // part doesn't shrink.
    if (part.end <= (known == _preparedChunks.end() ? part.start : known->second->Segment.end)) continue;
    // Gaps are filled in a copy. `frames` stays as it came, because later pieces are added to it.
    auto fill = [shown = frames]() mutable {
      FillGaps(shown);
      return std::move(shown);
    };
    const auto reader = std::make_shared<ChunkReader>(part);
    reader->SetFrames(co_await OnWorker(fill));
    _preparedChunks[part.start] = reader;
    _chunkReady(reader);
  }
}

void BufferController::Loading::NoteFront(std::int64_t p_front, double p_time) {
  front = p_front;
  lookedAt = p_time;
  // Measured from the first sign, not from the request, so the wait for an answer doesn't lower
  // the pace. Under half a second the pace stays as it was, at first 0, which `IsTooLate` takes as
  // unknown.
  const double seconds = p_time - download->FirstSign();
  if (seconds < SecondsToJudge) return;
  // With 3000 ms of the match after 2 s the pace is 1.5. It has to be compared before the old one
  // is overwritten: 1.6 afterwards isn't above 1.65, so the download no longer counts as growing.
  const auto latest = static_cast<float>(static_cast<double>(front - reader->Segment.start) / 1000 / seconds);
  isGrowing = latest > NoticeablyMore * pace;
  pace = latest;
}

bool BufferController::IsAwaited(const Segment& p_segment) const {
  constexpr std::int64_t sinceTheLastCall = 1000;
  // A chunk from 10000 to 12000 is awaited while the position is between 9000 and 12000.
  return p_segment.start <= _position + sinceTheLastCall && _position <= p_segment.end;
}

Task<ParsedChunk> BufferController::Parse(Segment p_segment, SharedText p_data, bool p_isAll) {
  // Held until the worker is done, so at most four chunks are parsed at a time.
  const auto permit = co_await _parseSemaphore.Acquire();
  auto parse = [data = std::move(p_data), parser = _frameParser, segment = p_segment,
                p_isAll](const std::stop_token& p_stop) {
    // Two teams at 200 frames a second have fewer parts in a millisecond. A file has no room for more than a minute.
    const std::int64_t most = 200 * std::min<std::int64_t>(segment.Duration(), 60'000);
    ParsedChunk chunk = ParseChunk(*data, *parser, p_stop, static_cast<std::size_t>(most));
    // Goes before `FillGaps`, which then works on just the frames that are kept.
    RemoveMisplacedFrames(chunk.frames, segment);
    if (p_isAll) FillGaps(chunk.frames);
    return chunk;
  };
  co_return co_await OnWorker(parse);
}

void BufferController::LeaveAlone(const Segment& p_segment, bool p_isMissing) {
  // While a match is recorded, a chunk may only be a little late.
  const double longest = _manifestHandler.Reader().IsLive() ? 1 : 30;
  Refusal& refusal = _refusals[p_segment.start];
  // The pause doubles with each failure: 0.5, 1, 2, 4, 8, 16, then 30 s; while live it is 0.5 and
  // then 1 s. The count goes up in the same line, and `WhatIsMissing` gives up a part from the
  // second on.
  refusal.until = Time::RealSinceStart() + std::min(0.5 * std::exp2(refusal.times++), longest);
  // Stays 0 for other failures, so that `IsNotThereYet` doesn't take a broken connection for an
  // answer.
  refusal.missingUpTo = p_isMissing ? p_segment.end : 0;
}

void BufferController::Keep(const ChunkReaderPtr& p_reader) {
  const Segment& segment = p_reader->Segment;
  if (!segment.isPart) {
    const auto isCovered = [&](const ChunkReader& p_other) {
      return p_other.Segment.isPart && segment.start <= p_other.Segment.start && p_other.Segment.start < segment.end;
    };
    // The whole makes its parts needless, loaded or on their way. One from 10000 to 12000 removes
    // a part at 11500, but not one at 12000, which belongs to the next chunk.
    std::erase_if(_preparedChunks, [&](const auto& p_entry) { return isCovered(*p_entry.second); });
    CancelLoading([&](const Loading& p_loading) { return isCovered(*p_loading.reader); });
  }
  _preparedChunks[segment.start] = p_reader;
}

// --- What is there

bool BufferController::IsHeldUp(std::int64_t p_timestamp) const {
  const auto loading = std::ranges::find_if(
      _soonPreparedChunks, [&](const auto& p_entry) { return p_entry.second.reader->ContainsTimestamp(p_timestamp); });
  if (loading == _soonPreparedChunks.end() || CanBeginAt(p_timestamp)) return false;
  // If other chunks have come since this one was begun, and the last of them 2 s ago or more, the
  // network isn't to blame for this one.
  return _lastArrival < loading->second.since || Time::RealSinceStart() < _lastArrival + Patience;
}

bool BufferController::IsNotThereYet(std::int64_t p_timestamp) const {
  const auto next = _refusals.upper_bound(p_timestamp);
  // The last refusal at or before the timestamp counts, and only up to the end of what was
  // missing, exclusive.
  const bool isMissing = next != _refusals.begin() && p_timestamp < std::prev(next)->second.missingUpTo;
  const bool isLost = _preparedChunks.upper_bound(p_timestamp) != _preparedChunks.end();  // or later ones weren't there
  return isMissing && !isLost && !GetChunkAt(p_timestamp);
}

bool BufferController::IsInPause(std::int64_t p_timestamp) const {
  const ManifestReader& manifest = _manifestHandler.Reader();
  const std::int64_t soon = p_timestamp + 30'000;
  if (_manifestHandler.Range.Value().endTimestamp <= soon) return false;  // who watches live comes to what follows
  if (manifest.GetManifestVersion() >= 3) {
    // A single file may be lost.
    return manifest.GetEndTimestamp() > soon && IsNotThereYet(p_timestamp) &&
           IsNotThereYet(p_timestamp + manifest.GetChunkSize());
  }
  const std::vector<Segment>& listed = manifest.GetSegments();
  const auto next = std::ranges::find_if(
      listed, [&](const Segment& p_segment) { return p_segment.available && p_segment.end > p_timestamp; });
  // The first available segment that ends later must start more than 30 s on. This relies on an
  // ascending list, and a time before its first segment is no pause.
  return next != listed.end() && next->start > soon && listed.front().start <= p_timestamp;
}

std::int64_t BufferController::GetBufferHealthMs(std::int64_t p_timestamp, float p_speed) const {
  std::map<std::int64_t, const Segment*> segments;
  for (const auto& [start, reader] : _preparedChunks) segments[start] = &reader->Segment;
  // Entered second, so a chunk that is loading replaces its own played part and counts in full.
  for (const auto& [start, loading] : _soonPreparedChunks) segments[start] = &loading.reader->Segment;

  std::int64_t sum = 0;
  if (p_speed >= 0) {
    for (const auto& [start, segment] : segments) {
      // The sum extends the reach as it grows, hence the ascending walk. From 10500, a chunk from
      // 10000 to 12000 adds 2000, and the next may then start as late as 13000. Each counts with
      // its whole length, also the one that holds the position.
      if (segment->end > p_timestamp && start <= p_timestamp + sum + LargestGapMs) sum += segment->Duration();
    }
  } else {
    // The same in mirror image: backwards, as the sum grows towards earlier times.
    for (auto i = segments.rbegin(); i != segments.rend(); ++i) {
      const Segment& segment = *i->second;
      if (segment.start < p_timestamp && segment.end >= p_timestamp - sum - LargestGapMs) sum += segment.Duration();
    }
  }
  return sum;
}

ChunkReaderPtr BufferController::GetChunkAt(std::int64_t p_timestamp) const {
  const auto after = _preparedChunks.upper_bound(p_timestamp);
  if (after == _preparedChunks.begin()) return nullptr;
  const ChunkReaderPtr& reader = std::prev(after)->second;
  return reader->ContainsTimestamp(p_timestamp) ? reader : nullptr;
}

ChunkReaderPtr BufferController::GetClosestChunk(std::int64_t p_timestamp, PlaybackDirection p_direction,
                                                 const ChunkReader* p_exclude) const {
  ChunkReaderPtr before, after;
  // The map is in order of time, so `before` ends up as the last one that starts by then, and
  // `after` is the first one beyond. An excluded chunk is treated as if it weren't loaded.
  for (const auto& [start, reader] : _preparedChunks) {
    if (reader.get() == p_exclude) continue;
    if (start <= p_timestamp) {
      before = reader;
    } else {
      after = reader;
      break;
    }
  }
  if (before && before->ContainsTimestamp(p_timestamp)) return before;

  const std::int64_t chunkSize = _manifestHandler.Reader().GetChunkSize();
  // A neighbour that doesn't exist is put a whole chunk away, which the tests below turn down, so
  // the result is none. Paused, with 600 ms before and 400 ms after, the later one is taken; a tie
  // goes to the earlier one.
  const std::int64_t gapBefore = before ? p_timestamp - before->Segment.end : chunkSize;
  const std::int64_t gapAfter = after ? after->Segment.start - p_timestamp : chunkSize;
  const bool takesAfter =
      p_direction == PlaybackDirection::Forward || (p_direction == PlaybackDirection::Pause && gapAfter < gapBefore);
  if (takesAfter) return gapAfter < chunkSize ? after : nullptr;
  return gapBefore < chunkSize ? before : nullptr;
}

std::vector<ChunkReaderPtr> BufferController::PreparedChunks() const {
  std::vector<ChunkReaderPtr> readers;
  for (const auto& [start, reader] : _preparedChunks) readers.push_back(reader);
  return readers;
}

// These readers have no frames yet: `Prepare` sets them after it has taken the entry out of this
// map.
std::vector<ChunkReaderPtr> BufferController::SoonPreparedChunks() const {
  std::vector<ChunkReaderPtr> readers;
  for (const auto& [start, loading] : _soonPreparedChunks) readers.push_back(loading.reader);
  return readers;
}

}  // namespace orlax
