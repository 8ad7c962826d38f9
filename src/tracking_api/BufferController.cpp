#include "tracking_api/BufferController.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <iterator>
#include <span>

#include "engine/loop/Clock.h"
#include "engine/loop/Workers.h"
#include "tracking_api/Gaps.h"
#include "tracking_api/LoadingOrder.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

namespace {

constexpr std::int64_t LargestGapMs = 500;
constexpr std::size_t MostSegments = 1000;  // of a window
constexpr double PatienceWithBatch = 2;     // seconds until the next batch begins all the same
constexpr double LongestWait = 10;          // seconds, of somebody who wants to play
constexpr double LongestWaitInTrouble = 1;  // likewise, while nothing comes
constexpr int FailuresOfTrouble = 4;
constexpr double TurnOfOthers = 0.05;        // seconds
constexpr std::int64_t FirstMoments = 1000;  // of what is played next
constexpr int MostSlowness = 3;              // 8 s, and 16 for what nobody waits for yet
constexpr double SecondsToJudge = 0.5;       // how fast the network is
constexpr float LargestLag = 1000;           // milliseconds
constexpr double LongestLag = 2;             // seconds
constexpr float LargestHeadStart = 2000;     // milliseconds that the next chunk may need before it is played

/// Seconds between requests to a server that fails. It mustn't take longer to notice that it is back.
double PauseAfter(int p_failures) {
  return std::min(0.1 * std::exp2(p_failures - 1), 0.5);
}

}  // namespace

BufferController::BufferController(const InitOptions& p_options, BaseManifestHandler& p_manifestHandler,
                                   std::shared_ptr<const IFrameParser> p_frameParser)
    : _manifestHandler(p_manifestHandler),
      _frameParser(std::move(p_frameParser)),
      _manifestFolderPath(FolderOf(p_options.Url)),
      _futurBufferMs(std::int64_t{p_options.FuturBufferSizeSeconds} * 1000),
      _pastBufferMs(std::int64_t{p_options.PastBufferSizeSeconds} * 1000) {}

BufferController::~BufferController() {
  _filling.Cancel();  // before what it waits for
  _firstBatch.Cancel();
  _listing.Cancel();
  EndReferences();
}

BufferController::Window BufferController::WindowAround(std::int64_t p_timestamp, float p_speed) const {
  const bool isForward = p_speed >= 0;
  Window window{std::max<std::int64_t>(0, p_timestamp - (isForward ? _pastBufferMs : _futurBufferMs)),
                p_timestamp + (isForward ? _futurBufferMs : _pastBufferMs)};
  if (_only) window = {std::max(window.start, _only->start), std::min(window.end, _only->end)};
  return window;
}

void BufferController::PlayOnly(std::int64_t p_start, std::int64_t p_duration) {
  _expected.reset();
  _givenUpTo = 0;
  _only.reset();
  // The chunk that a window ends in isn't one of its segments.
  if (p_duration > 0) _only = {p_start, p_start + p_duration + _manifestHandler.Reader().GetChunkSize()};
}

bool BufferController::IsExpected(const Segment& p_segment) const {
  return _expected && p_segment.start <= *_expected + FirstMoments && p_segment.end > *_expected;
}

Task<std::vector<Segment>> BufferController::ListSegments(Window p_window) {
  std::vector<Segment> segments = co_await _manifestHandler.GetSegmentsInRange(p_window.start, p_window.end);
  if (!_expected) co_return segments;
  const std::int64_t end = *_expected + FirstMoments + _manifestHandler.Reader().GetChunkSize();
  const std::vector<Segment> next = co_await _manifestHandler.GetSegmentsInRange(*_expected, end);
  std::ranges::copy_if(next, std::back_inserter(segments), [&](const Segment& p_segment) {
    return IsExpected(p_segment) && std::ranges::find(segments, p_segment.start, &Segment::start) == segments.end();
  });
  co_return segments;
}

std::vector<Segment> BufferController::WhatIsMissing(const std::vector<Segment>& p_segments,
                                                     const Window& p_window) const {
  const auto isPartHere = [this](const Segment& p_part) {
    const auto prepared = _preparedChunks.find(p_part.start);
    if (prepared != _preparedChunks.end()) return prepared->second->Segment.isPart;
    const auto loading = _soonPreparedChunks.find(p_part.start);
    return loading != _soonPreparedChunks.end() && loading->second.reader->Segment.isPart;
  };
  const auto isGone = [this](const Segment& p_part) {
    const auto refusal = _refusals.find(p_part.start);
    return refusal != _refusals.end() && refusal->second.times > 1;  // the first time it may have been too early
  };
  std::vector<Segment> missing;
  for (const Segment& segment : p_segments) {
    const auto loading = _soonPreparedChunks.find(segment.start);
    if (loading != _soonPreparedChunks.end() && !loading->second.reader->Segment.isPart) {
      missing.push_back(segment);  // though a part may stand in for it
      continue;
    }
    std::vector<Segment> parts = _manifestHandler.PartsOf(segment);
    std::erase_if(parts, [&](const Segment& p_part) { return !p_window.Overlaps(p_part); });
    const auto isPartMissing = [this](const Segment& p_part) { return IsMissing(p_part); };
    // In trouble a whole chunk comes sooner than all its parts.
    if (_failures >= FailuresOfTrouble && std::ranges::any_of(parts, isPartMissing)) parts.clear();
    const auto here = static_cast<std::size_t>(std::ranges::count_if(parts, isPartHere));
    if (here > 0 && (here == parts.size() || (!IsAwaited(segment) && std::ranges::none_of(parts, isGone)))) {
      std::ranges::copy_if(parts, std::back_inserter(missing), isPartMissing);
    } else if (IsMissing(segment)) {
      missing.push_back(segment);
    }
  }
  return missing;
}

Task<> BufferController::RefreshBuffer(std::int64_t p_timestamp, float p_speed,
                                       Callback<const ChunkReaderPtr&> p_chunkReady) {
  _filling.Cancel();
  _firstBatch.Cancel();
  _listing.Cancel();
  _chunkReady = std::move(p_chunkReady);
  _position = p_timestamp;
  _fillingSpeed = p_speed;
  const Completion<> firstBatch;
  const Task<> ready = firstBatch.Task();
  _isFilling = true;
  _startsOver = false;
  _filling = Fill(p_timestamp, p_speed, firstBatch);
  return ready;
}

Task<> BufferController::Fill(std::int64_t p_timestamp, float p_speed, Completion<> p_firstBatch) {
  const Window window = WindowAround(p_timestamp, p_speed);
  _listing = ListSegments(window);
  const std::vector<Segment> segments = co_await _listing;
  RemoveOldChunks(window);
  std::vector<Segment> wanted = WhatIsMissing(segments, window);
  SortSegmentsByPriority(wanted, p_timestamp, p_speed);
  if (wanted.size() > MostSegments) wanted.resize(MostSegments);
  if (wanted.empty()) p_firstBatch.Complete();

  // What doesn't come gets on by itself, and holds up nothing. What comes slowly has the network to itself.
  const auto holdsUp = [this](const Segment& p_segment) {
    const auto loading = _soonPreparedChunks.find(p_segment.start);
    if (loading == _soonPreparedChunks.end()) return false;
    const double lastSign = std::max(loading->second.since, loading->second.download->LastSign());
    return Time::RealSinceStart() < lastSign + PatienceWithBatch;
  };
  std::span<const Segment> rest = wanted;
  for (bool isFirst = true; !rest.empty() && (isFirst || _isFilling); isFirst = false) {
    const auto batch = TakeBatch(rest, p_timestamp, p_speed);
    for (const Segment& segment : batch) {
      if (IsMissing(segment)) StartLoading(segment);  // meanwhile it may have come
    }
    if (isFirst) _firstBatch = TellWhenReady({batch.begin(), batch.end()}, p_firstBatch);
    const bool holdsTwoBatches = batch.size() > 1 && batch.front().Duration() >= BatchMs;
    const auto hasRoomForOne = [&] { return holdsTwoBatches && _speed == 0 && ComesSlowly(batch.front()); };
    co_await Until([&] { return _startsOver || std::ranges::none_of(batch, holdsUp) || hasRoomForOne(); });
    if (!hasRoomForOne()) {
      if (std::exchange(_startsOver, false)) rest = wanted;
      continue;
    }
    // Whoever waits for the first one would wait twice as long.
    for (const Segment& segment : batch.subspan(1)) GiveUp(segment);
    rest = std::span(wanted).last(rest.size() + batch.size() - 1);
    co_await Until([&] { return !holdsUp(batch.front()); });
  }
}

Task<> BufferController::TellWhenReady(std::vector<Segment> p_batch, Completion<> p_firstBatch) {
  const auto isWorthWaiting = [this](const Segment& p_segment) {
    const double seconds = SecondsOfLoading(p_segment);
    return seconds >= 0 && seconds < (_failures < FailuresOfTrouble ? LongestWait : LongestWaitInTrouble);
  };
  const bool isAwaited = !GetChunkAt(_position);
  co_await Until([&] { return std::ranges::none_of(p_batch, isWorthWaiting) || (isAwaited && CanBeginAt(_position)); });
  const auto isLate = [this](const Segment& p_segment) { return SecondsOfLoading(p_segment) >= LongestWait; };
  if (std::ranges::any_of(p_batch, isLate)) {
    LoadingFailed.Raise({ErrorType::Timeout, "No chunk has come for a while from " + _manifestFolderPath});
  }
  p_firstBatch.Complete();
}

bool BufferController::CanBeginAt(std::int64_t p_timestamp) const {
  const ChunkReaderPtr chunk = GetChunkAt(p_timestamp);
  if (!chunk || _fillingSpeed < 0) return false;
  const auto loading = _soonPreparedChunks.find(chunk->Segment.start);
  const bool hasBrokenOff = loading != _soonPreparedChunks.end() &&
                            Time::RealSinceStart() > loading->second.download->LastSign() + SecondsToJudge;
  if (hasBrokenOff) return false;
  std::int64_t end = p_timestamp;
  for (const auto& [start, reader] : _preparedChunks) {
    if (start <= end + LargestGapMs) end = std::max(end, reader->Segment.end);
  }
  return static_cast<float>(end - p_timestamp) >= FirstMoments * _fillingSpeed;
}

bool BufferController::ComesSlowly(const Segment& p_segment) const {
  const auto loading = _soonPreparedChunks.find(p_segment.start);
  if (loading == _soonPreparedChunks.end()) return false;
  const double firstSign = loading->second.download->FirstSign();
  return firstSign > 0 && Time::RealSinceStart() > firstSign + SecondsToJudge;
}

void BufferController::StopLoading() {
  _isFilling = false;
  for (const auto& [start, loading] : std::exchange(_soonPreparedChunks, {})) loading.task.Cancel();
}

void BufferController::GiveUp(const Segment& p_segment) {
  const auto loading = _soonPreparedChunks.find(p_segment.start);
  if (loading == _soonPreparedChunks.end()) return;
  loading->second.task.Cancel();
  _soonPreparedChunks.erase(loading);
  for (auto& [start, other] : _soonPreparedChunks) other.pace = {};  // they come faster now
}

void BufferController::LeaveRoomFor(const Loading& p_awaited) {
  const ChunkDownload& download = *p_awaited.download;
  if (download.LastSign() < download.ComesSince() + SecondsToJudge) return;
  const std::int64_t firstBatchEnd = p_awaited.reader->Segment.start + BatchMs;
  std::vector<Segment> later;
  for (const auto& [start, loading] : _soonPreparedChunks) {
    if (start >= firstBatchEnd && loading.since < download.ComesSince()) later.push_back(loading.reader->Segment);
  }
  const std::size_t kept = _speed > 0 ? 1 : 0;  // while the clock runs, the next one is soon wanted, too
  if (later.size() <= kept) return;
  for (const Segment& segment : std::span(later).subspan(kept)) GiveUp(segment);
  _startsOver = true;
}

void BufferController::Follow(std::int64_t p_timestamp, float p_speed) {
  const double now = Time::RealSinceStart();
  _position = p_timestamp;
  _speed = p_speed;
  const auto findCurrent = [&] {
    return std::ranges::find_if(_soonPreparedChunks, [&](const auto& p_entry) {
      return p_entry.second.reader->ContainsTimestamp(p_timestamp);
    });
  };
  const bool isAtHand = GetChunkAt(p_timestamp) != nullptr;
  if (const auto awaited = findCurrent(); awaited != _soonPreparedChunks.end() && !isAtHand && p_speed >= 0) {
    LeaveRoomFor(awaited->second);
  }
  if (p_speed <= 0 || isAtHand) _lastAtHand = now;
  if (p_speed <= 0) {
    _givenUpTo = 0;  // who stops there wants to see it
    return;
  }
  std::vector<Segment> passed;
  for (const auto& [start, loading] : _soonPreparedChunks) {
    const Segment& segment = loading.reader->Segment;
    const bool isPassed = loading.wantedFrom < segment.end && segment.end <= p_timestamp;
    if (isPassed && ComesSlowly(segment)) passed.push_back(segment);
  }
  for (const Segment& segment : passed) {
    GiveUp(segment);
    _givenUpTo = segment.end;
  }

  const auto current = findCurrent();
  if (current == _soonPreparedChunks.end() || isAtHand) return;
  const Segment segment = current->second.reader->Segment;
  const float pace = current->second.pace.best;
  if (pace == 0) return;
  const auto missing = static_cast<float>(p_timestamp - current->second.pace.FrontAt(now));
  const auto left = static_cast<float>(segment.end - p_timestamp);
  if (current->second.pace.isGrowing && left > LargestHeadStart * p_speed) return;
  // It may have been reached, and is only held up for a moment. Who goes on waiting would never see anything.
  if (missing < LargestLag * p_speed && now < _lastAtHand + LongestLag) return;
  if (pace > p_speed && missing / (pace - p_speed) < left / p_speed) return;
  GiveUp(segment);
  _givenUpTo = segment.end;
}

void BufferController::RemoveOldChunks(const Window& p_window) {
  std::erase_if(_refusals,
                [&](const auto& p_entry) { return p_entry.first < p_window.start || p_entry.first > p_window.end; });
  std::vector<ChunkReaderPtr> old;
  std::erase_if(_preparedChunks, [&](const auto& p_entry) {
    if (p_window.Overlaps(p_entry.second->Segment) || IsExpected(p_entry.second->Segment)) return false;
    old.push_back(p_entry.second);
    return true;
  });
  if (!old.empty()) Workers::Run([old = std::move(old)] {});  // to free thousands of frames would hold up this thread
  std::erase_if(_soonPreparedChunks, [&](const auto& p_entry) {
    const Segment& segment = p_entry.second.reader->Segment;
    if (p_window.Overlaps(segment) || IsExpected(segment)) return false;
    p_entry.second.task.Cancel();
    return true;
  });
}

bool BufferController::IsMissing(const Segment& p_segment) const {
  const auto refusal = _refusals.find(p_segment.start);
  if (refusal != _refusals.end() && Time::RealSinceStart() < refusal->second.until) return false;
  if (p_segment.end <= _givenUpTo) return false;
  const auto after = _preparedChunks.upper_bound(p_segment.start);
  if (after == _preparedChunks.begin()) return true;
  const Segment& loaded = std::prev(after)->second->Segment;
  // A part only stands in for the whole chunk until that can be had.
  return loaded.end < p_segment.end || (loaded.isPart && !p_segment.isPart);
}

double BufferController::SecondsOfLoading(const Segment& p_segment) const {
  const auto loading = _soonPreparedChunks.find(p_segment.start);
  return loading == _soonPreparedChunks.end() ? -1 : Time::RealSinceStart() - loading->second.since;
}

void BufferController::StartLoading(const Segment& p_segment) {
  const auto old = _soonPreparedChunks.find(p_segment.start);
  if (old != _soonPreparedChunks.end()) {
    if (old->second.reader->Segment.isPart == p_segment.isPart) return;
    old->second.task.Cancel();
  }
  const auto reader = std::make_shared<ChunkReader>(p_segment);
  const std::string url = ToAbsolutePath(_manifestFolderPath, p_segment.url);
  const auto download = std::make_shared<ChunkDownload>(url, p_segment.isPart);
  _soonPreparedChunks.insert_or_assign(p_segment.start,
                                       Loading{reader, Time::RealSinceStart(), _position, download, {}, {}});
  const Task<> task = Prepare(reader);
  const auto started = _soonPreparedChunks.find(p_segment.start);  // gone when it failed at once
  if (started != _soonPreparedChunks.end()) started->second.task = task;
}

Task<> BufferController::Prepare(ChunkReaderPtr p_reader) {
  const Segment& segment = p_reader->Segment;
  const std::string url = ToAbsolutePath(_manifestFolderPath, segment.url);
  const std::shared_ptr<ChunkDownload> download = _soonPreparedChunks.at(segment.start).download;
  TaskGroup keeping;  // ends with this task
  keeping.Add(KeepWhatComes(p_reader, download));
  ParsedChunk chunk;
  double askedAt = 0;
  // What was asked while the server was away will hardly be answered, unless something has come since.
  const auto isInVain = [&] { return std::max(askedAt, download->LastSign()) < _isBackSince; };
  for (int attempt = 0; chunk.frames.empty(); ++attempt) {
    p_reader->State = ChunkState::Loading;
    double notBefore = Time::RealSinceStart() + (attempt == 0 ? 0 : PauseAfter(attempt));
    // Now and then the others have their turn: the server may have trouble with this file alone.
    if (attempt % 4 == 3) notBefore = std::max(notBefore, _nextRequest + TurnOfOthers);
    co_await Until([&] { return download->IsAnswered() || TakeTurn(isInVain() ? 0 : notBefore); });
    if (!download->IsAnswered()) {
      if (isInVain()) {
        attempt = 0;
        download->Forget();
      }
      askedAt = Time::RealSinceStart();
      download->Ask();
    }
    // A lost request is soon made again, above all when playback stands still for it. A slow server is asked less
    // often, and not while something comes: a slow network would have to bring all of it twice.
    const int patience = (IsAwaited(segment) ? 1 : 2) << std::max(std::min(attempt, 2), _slowness);
    const auto isLost = [&] { return Time::RealSinceStart() > std::max(askedAt, download->LastSign()) + patience; };
    while (!download->IsAnswered() && !isInVain() && !isLost()) {
      co_await NextFrame();
      download->Look();
    }
    if (!download->IsAnswered()) {
      if (!isInVain()) CountFailure(url);
      continue;
    }
    const ChunkDownload::Request answered = download->TakeAnswer();
    const ChunkFile& file = answered.file.Result();

    if (file.data) {
      askedAt = answered.askedAt;
      const double answeredAt = download->FirstSign() > 0 ? download->FirstSign() : Time::RealSinceStart();
      const auto seconds = static_cast<unsigned>(std::max(0.0, answeredAt - askedAt));
      _slowness = std::clamp(static_cast<int>(std::bit_width(seconds)), _slowness - 1, MostSlowness);
      p_reader->State = ChunkState::Parsing;
      chunk = co_await Parse(segment, file.data);
      if (!chunk.isWhole || chunk.frames.empty()) StreamFiles().ForgetChunk(url);
    }
    if (!chunk.frames.empty()) break;
    CountFailure(url);
    if (file.data || file.isMissing) {
      LeaveAlone(segment, file.isMissing);
      _soonPreparedChunks.erase(segment.start);
      co_return;
    }
  }

  if (std::exchange(_failures, 0) > 1) _isBackSince = askedAt;
  _lastArrival = Time::RealSinceStart();
  _soonPreparedChunks.erase(segment.start);
  _refusals.erase(segment.start);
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
    if (whole.isPart || _speed < 0 || !IsAwaited(whole)) continue;
    const double now = Time::RealSinceStart();
    std::string news = p_download->ReceivedBeyond(read);
    news.resize(SizeOfWholeFrames(news, *_frameParser));
    if (news.empty()) continue;
    read += news.size();
    const ParsedChunk parsed = co_await Parse(whole, std::make_shared<const std::string>(std::move(news)));
    frames.insert(frames.end(), parsed.frames.begin(), parsed.frames.end());
    RemoveMisplacedFrames(frames, whole);  // each alone may have been in order
    Segment part = whole;
    part.end = frames.empty() ? whole.start : std::min(frames.back()->time, whole.end);
    part.isPart = true;
    _soonPreparedChunks.at(whole.start).pace.Note(part.end, now);
    const auto known = _preparedChunks.find(part.start);
    if (part.end <= (known == _preparedChunks.end() ? part.start : known->second->Segment.end)) continue;
    const auto reader = std::make_shared<ChunkReader>(part);
    reader->SetFrames(frames);
    _preparedChunks[part.start] = reader;
    _chunkReady(reader);
  }
}

Task<ParsedChunk> BufferController::Parse(Segment p_segment, SharedText p_data) {
  const auto permit = co_await _parseSemaphore.Acquire();
  auto parse = [data = std::move(p_data), parser = _frameParser, segment = p_segment](const std::stop_token& p_stop) {
    // Two teams at 200 frames a second have fewer parts in a millisecond. A file has no room for more than a minute.
    const std::int64_t most = 200 * std::min<std::int64_t>(segment.Duration(), 60'000);
    ParsedChunk chunk = ParseChunk(*data, *parser, p_stop, static_cast<std::size_t>(most));
    RemoveMisplacedFrames(chunk.frames, segment);
    FillGaps(chunk.frames);
    return chunk;
  };
  co_return co_await OnWorker(parse);
}

bool BufferController::IsAwaited(const Segment& p_segment) const {
  constexpr std::int64_t sinceTheLastCall = 1000;
  return p_segment.start <= _position + sinceTheLastCall && _position <= p_segment.end;
}

bool BufferController::TakeTurn(double p_notBefore) {
  const double now = Time::RealSinceStart();
  if (now < p_notBefore || (_failures > 0 && now < _nextRequest)) return false;
  _nextRequest = now + PauseAfter(_failures);
  return true;
}

void BufferController::CountFailure(const std::string& p_url) {
  _nextRequest = Time::RealSinceStart() + PauseAfter(++_failures);
  if (_failures >= FailuresOfTrouble) {
    LoadingFailed.Raise({ErrorType::Error, "No chunk could be loaded, the last one from " + p_url});
  }
}

void BufferController::LeaveAlone(const Segment& p_segment, bool p_isMissing) {
  // While a match is recorded, a chunk may only be a little late.
  const double longest = _manifestHandler.Reader().IsLive() ? 1 : 30;
  Refusal& refusal = _refusals[p_segment.start];
  refusal.until = Time::RealSinceStart() + std::min(0.5 * std::exp2(refusal.times++), longest);
  refusal.missingUpTo = p_isMissing ? p_segment.end : 0;
}

bool BufferController::IsHeldUp(std::int64_t p_timestamp) const {
  const auto loading = std::ranges::find_if(
      _soonPreparedChunks, [&](const auto& p_entry) { return p_entry.second.reader->ContainsTimestamp(p_timestamp); });
  if (loading == _soonPreparedChunks.end() || CanBeginAt(p_timestamp)) return false;
  return _lastArrival < loading->second.since || Time::RealSinceStart() < _lastArrival + PatienceWithBatch;
}

bool BufferController::IsNotThereYet(std::int64_t p_timestamp) const {
  const auto next = _refusals.upper_bound(p_timestamp);
  const bool isMissing = next != _refusals.begin() && p_timestamp < std::prev(next)->second.missingUpTo;
  const bool isLost = _preparedChunks.upper_bound(p_timestamp) != _preparedChunks.end();  // or later ones weren't there
  return isMissing && !isLost && !GetChunkAt(p_timestamp);
}

void BufferController::Keep(const ChunkReaderPtr& p_reader) {
  const Segment& segment = p_reader->Segment;
  if (!segment.isPart) {
    const auto isCovered = [&](const ChunkReader& p_other) {
      return p_other.Segment.isPart && segment.start <= p_other.Segment.start && p_other.Segment.start < segment.end;
    };
    std::erase_if(_preparedChunks, [&](const auto& p_entry) { return isCovered(*p_entry.second); });
    std::erase_if(_soonPreparedChunks, [&](const auto& p_entry) {
      if (!isCovered(*p_entry.second.reader)) return false;
      p_entry.second.task.Cancel();
      return true;
    });
  }
  _preparedChunks[segment.start] = p_reader;
}

std::int64_t BufferController::GetBufferHealthMs(std::int64_t p_timestamp, float p_speed) const {
  std::map<std::int64_t, const Segment*> segments;
  for (const auto& [start, reader] : _preparedChunks) segments[start] = &reader->Segment;
  for (const auto& [start, loading] : _soonPreparedChunks) segments[start] = &loading.reader->Segment;

  std::int64_t sum = 0;
  if (p_speed >= 0) {
    for (const auto& [start, segment] : segments) {
      if (segment->end > p_timestamp && start <= p_timestamp + sum + LargestGapMs) sum += segment->Duration();
    }
  } else {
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

std::vector<ChunkReaderPtr> BufferController::SoonPreparedChunks() const {
  std::vector<ChunkReaderPtr> readers;
  for (const auto& [start, loading] : _soonPreparedChunks) readers.push_back(loading.reader);
  return readers;
}

}  // namespace orlax
