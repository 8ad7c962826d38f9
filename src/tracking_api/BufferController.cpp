#include "tracking_api/BufferController.h"

#include <algorithm>
#include <cstdlib>
#include <span>

#include "engine/loop/Workers.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

namespace {

constexpr std::int64_t BatchMs = 6000;
constexpr std::int64_t LargestGapMs = 500;
constexpr int DownloadAttempts = 5;
constexpr double LongestWaitSeconds = 10;  // of somebody who wants to play

/// Takes segments from the front, until they last long enough and reach a second of playback beyond the position:
/// whoever starts at the end of a chunk needs the next one right away.
std::span<const Segment> TakeBatch(std::span<const Segment>& p_segments, std::int64_t p_timestamp, float p_speed) {
  std::int64_t duration = 0;
  std::int64_t ahead = 0;
  std::size_t count = 0;
  while (count < p_segments.size() && (duration < BatchMs || ahead < 1000 * std::abs(p_speed))) {
    const Segment& segment = p_segments[count++];
    duration += segment.Duration();
    ahead += p_speed >= 0 ? std::max<std::int64_t>(0, segment.end - std::max(segment.start, p_timestamp))
                          : std::max<std::int64_t>(0, std::min(segment.end, p_timestamp) - segment.start);
  }
  const auto batch = p_segments.first(count);
  p_segments = p_segments.subspan(count);
  return batch;
}

}  // namespace

void SortSegmentsByPriority(std::vector<Segment>& p_segments, std::int64_t p_timestamp, float p_speed) {
  constexpr std::int64_t behindAll = 10'000'000;
  const auto distance = [&](const Segment& p_segment) -> std::int64_t {
    if (p_segment.start <= p_timestamp && p_timestamp < p_segment.end) return -1;
    const bool isAhead = p_speed >= 0 ? p_segment.start > p_timestamp : p_segment.start < p_timestamp;
    return std::abs(p_segment.start - p_timestamp) + (isAhead ? 0 : behindAll);
  };
  std::ranges::stable_sort(p_segments, {}, distance);
}

BufferController::BufferController(const InitOptions& p_options, BaseManifestHandler& p_manifestHandler,
                                   std::shared_ptr<const IFrameParser> p_frameParser)
    : _manifestHandler(p_manifestHandler),
      _frameParser(std::move(p_frameParser)),
      _manifestFolderPath(FolderOf(p_options.Url)),
      _futurBufferMs(std::int64_t{p_options.FuturBufferSizeSeconds} * 1000),
      _pastBufferMs(std::int64_t{p_options.PastBufferSizeSeconds} * 1000) {}

BufferController::~BufferController() {
  _filling.Cancel();  // before what it waits for
  _patience.Cancel();
  EndReferences();
}

BufferController::Window BufferController::WindowAround(std::int64_t p_timestamp, float p_speed) const {
  const bool isForward = p_speed >= 0;
  return {std::max<std::int64_t>(0, p_timestamp - (isForward ? _pastBufferMs : _futurBufferMs)),
          p_timestamp + (isForward ? _futurBufferMs : _pastBufferMs)};
}

Task<> BufferController::RefreshBuffer(std::int64_t p_timestamp, float p_speed,
                                       Callback<const ChunkReaderPtr&> p_chunkReady) {
  _filling.Cancel();
  _patience.Cancel();
  _chunkReady = std::move(p_chunkReady);
  const Completion<> firstBatch;
  const Task<> ready = firstBatch.Task();
  _filling = Fill(p_timestamp, p_speed, firstBatch);
  if (ready.IsRunning()) _patience = LosePatience(firstBatch);
  return ready;
}

Task<> BufferController::LosePatience(Completion<> p_firstBatch) {
  co_await RealSeconds(LongestWaitSeconds);
  if (!p_firstBatch.IsRunning()) co_return;
  LoadingFailed.Raise({ErrorType::Timeout, "No chunk has come for a while"});
  p_firstBatch.Complete();
}

Task<> BufferController::Fill(std::int64_t p_timestamp, float p_speed, Completion<> p_firstBatch) {
  const Window window = WindowAround(p_timestamp, p_speed);
  std::vector<Segment> wanted = co_await _manifestHandler.GetSegmentsInRange(window.start, window.end);
  RemoveOldChunks(window);
  std::erase_if(wanted, [&](const Segment& p_segment) { return !IsMissing(p_segment); });
  SortSegmentsByPriority(wanted, p_timestamp, p_speed);

  bool isAnythingThere = wanted.empty();
  std::span<const Segment> rest = wanted;
  while (!rest.empty()) {
    const auto batch = TakeBatch(rest, p_timestamp, p_speed);
    for (const Segment& segment : batch) StartLoading(segment);
    for (const Segment& segment : batch) {
      const auto loading = _soonPreparedChunks.find(segment.start);
      if (loading != _soonPreparedChunks.end()) {
        const Task<> task = loading->second.task;
        co_await task.Ended();
      }
      isAnythingThere = isAnythingThere || !IsMissing(segment);
    }
    if (rest.empty() && !isAnythingThere) {
      LoadingFailed.Raise({ErrorType::Error, "No chunk could be loaded, the first one from " + wanted.front().url});
    }
    p_firstBatch.Complete();
  }
  p_firstBatch.Complete();
}

void BufferController::RemoveOldChunks(const Window& p_window) {
  std::vector<ChunkReaderPtr> old;
  std::erase_if(_preparedChunks, [&](const auto& p_entry) {
    if (p_window.Overlaps(p_entry.second->Segment)) return false;
    old.push_back(p_entry.second);
    return true;
  });
  if (!old.empty()) Workers::Run([old = std::move(old)] {});  // to free thousands of frames would hold up this thread
  std::erase_if(_soonPreparedChunks, [&](const auto& p_entry) {
    if (p_window.Overlaps(p_entry.second.reader->Segment)) return false;
    p_entry.second.task.Cancel();
    return true;
  });
}

bool BufferController::IsMissing(const Segment& p_segment) const {
  const auto prepared = _preparedChunks.find(p_segment.start);
  // A part only stands in for the whole chunk until that can be had.
  return prepared == _preparedChunks.end() || (prepared->second->Segment.isPart && !p_segment.isPart);
}

void BufferController::StartLoading(const Segment& p_segment) {
  const auto old = _soonPreparedChunks.find(p_segment.start);
  if (old != _soonPreparedChunks.end()) {
    if (old->second.reader->Segment.isPart == p_segment.isPart) return;
    old->second.task.Cancel();
  }
  const auto reader = std::make_shared<ChunkReader>(p_segment);
  _soonPreparedChunks.insert_or_assign(p_segment.start, Loading{reader, {}});
  const Task<> task = Prepare(reader);
  const auto started = _soonPreparedChunks.find(p_segment.start);  // gone when it failed at once
  if (started != _soonPreparedChunks.end()) started->second.task = task;
}

Task<> BufferController::Prepare(ChunkReaderPtr p_reader) {
  const std::string url = ToAbsolutePath(_manifestFolderPath, p_reader->Segment.url);
  p_reader->State = ChunkState::Loading;
  std::optional<std::string> data;
  for (int i = 0; i < DownloadAttempts && !data; ++i) data = co_await StreamFiles().ReadChunk(url);

  ChunkFrames frames;
  if (data) {
    p_reader->State = ChunkState::Loaded;
    const auto permit = co_await _parseSemaphore.Acquire();
    p_reader->State = ChunkState::Parsing;
    auto parse = [data = std::move(*data), parser = _frameParser](const std::stop_token& p_stop) {
      return ParseChunk(data, *parser, p_stop);
    };
    frames = co_await OnWorker(std::move(parse));
  }

  _soonPreparedChunks.erase(p_reader->Segment.start);
  if (frames.empty()) co_return;  // the next refresh asks for it again
  p_reader->SetFrames(std::move(frames));
  Keep(p_reader);
  _chunkReady(p_reader);
}

void BufferController::Keep(const ChunkReaderPtr& p_reader) {
  const Segment& segment = p_reader->Segment;
  if (!segment.isPart) {
    std::erase_if(_preparedChunks, [&](const auto& p_entry) {
      return p_entry.second->Segment.isPart && segment.start <= p_entry.first && p_entry.first < segment.end;
    });
  }
  _preparedChunks[segment.start] = p_reader;
}

std::int64_t BufferController::GetBufferHealthMs(std::int64_t p_timestamp, float p_speed) const {
  std::map<std::int64_t, const Segment*> segments;
  for (const auto& [start, loading] : _soonPreparedChunks) segments[start] = &loading.reader->Segment;
  for (const auto& [start, reader] : _preparedChunks) segments[start] = &reader->Segment;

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
