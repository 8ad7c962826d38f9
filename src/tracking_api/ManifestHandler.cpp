#include "tracking_api/ManifestHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

void ManifestHandler::LiveClock::Set(std::int64_t p_timestamp) {
  timestamp = p_timestamp;
  receivedAt = Time::RealSinceStart();
}

std::int64_t ManifestHandler::LiveClock::Now() const {
  return timestamp + static_cast<std::int64_t>((Time::RealSinceStart() - receivedAt) * 1000);
}

ManifestHandler::ManifestHandler(const InitOptions& p_options, std::unique_ptr<ManifestRetriever> p_retriever)
    : BaseManifestHandler(std::move(p_retriever)), _manifestFolderPath(FolderOf(p_options.Url)) {}

double ManifestHandler::GetUpdateRefreshRate() const {
  const ManifestReader& manifest = Reader();
  if (manifest.IsLive() && manifest.SegmentsContainsParts()) return manifest.GetChunkPartSize() / 1000.0;
  return manifest.GetChunkSize() / 2000.0;
}

void ManifestHandler::OnManifestUpdated() {
  _calibration.Cancel();  // it goes by the manifest before
  if (Reader().IsLive()) UpdateClockValues();
  UpdateTimeRange();
  if (Reader().IsLive() && !_liveClock.IsRunning()) _liveClock = RunLiveClock();
}

void ManifestHandler::UpdateTimeRange() {
  const ManifestReader& manifest = Reader();
  std::int64_t end = manifest.GetEndTimestamp();
  _lastManifestAvailableTimestamp = end;
  if (manifest.IsLive()) {
    _lastManifestAvailableTimestamp = manifest.SegmentsContainsParts() ? _partsEnd.Now() : _chunksEnd.Now();
    end = _lastManifestAvailableTimestamp - 2 * ShortestFile();
  }
  const TimeRange range{manifest.GetStartTimestamp(), end};
  if (range != Range.Value()) Range.SetValue(range);
}

Task<std::vector<Segment>> ManifestHandler::GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) {
  co_return Segments(p_start, p_end);
}

std::vector<Segment> ManifestHandler::Segments(std::int64_t p_start, std::int64_t p_end) const {
  const ManifestReader& manifest = Reader();
  const std::int64_t start = manifest.GetStartTimestamp();
  const std::int64_t duration = manifest.GetChunkSize();
  const std::int64_t limit = manifest.IsLive() ? _chunksEnd.Now() : _lastManifestAvailableTimestamp;
  std::vector<Segment> segments;
  if (p_end < start || _lastManifestAvailableTimestamp < p_start) return segments;

  const std::int64_t first = (std::max(p_start, start) - start) / duration;
  const std::int64_t last = (std::min(p_end, limit) - start) / duration;
  for (std::int64_t i = first; i < last; ++i) {
    const std::int64_t begin = start + i * duration;
    segments.push_back({begin, begin + duration, false, manifest.GetSegmentUrl(i), false});
  }

  if (manifest.IsLive() && manifest.SegmentsContainsParts() && p_end > limit) {
    // Parts cover what has no whole chunk yet, be it the start of a further one.
    const std::int64_t part = manifest.GetChunkPartSize();
    const std::int64_t newest = std::min(p_end, _partsEnd.Now());
    for (std::int64_t i = last * (duration / part);; ++i) {
      const std::int64_t chunk = i / (duration / part);
      const std::int64_t index = i % (duration / part);
      const std::int64_t begin = start + chunk * duration + index * part;
      if (begin > newest) break;
      segments.push_back({begin, begin + part, false, manifest.GetSegmentPartUrl(chunk, index), true});
    }
  }
  return segments;
}

std::vector<Segment> ManifestHandler::PartsOf(const Segment& p_chunk) const {
  const ManifestReader& manifest = Reader();
  std::vector<Segment> parts;
  if (!manifest.IsLive() || !manifest.SegmentsContainsParts() || p_chunk.isPart) return parts;
  const std::int64_t chunk = (p_chunk.start - manifest.GetStartTimestamp()) / manifest.GetChunkSize();
  const std::int64_t part = manifest.GetChunkPartSize();
  for (std::int64_t i = 0; (i + 1) * part <= manifest.GetChunkSize(); ++i) {
    const std::int64_t begin = p_chunk.start + i * part;
    parts.push_back({begin, begin + part, false, manifest.GetSegmentPartUrl(chunk, i), true});
  }
  return parts;
}

void ManifestHandler::UpdateClockValues() {
  _chunksEnd.Set(Reader().GetEndTimestamp());
  if (!Reader().SegmentsContainsParts()) return;
  // After a pause of the recording the parts of before are far behind.
  if (_partsEnd.Now() < _chunksEnd.Now()) _partsEnd = _chunksEnd;
  _calibration = CalibrateParts();
}

Task<> ManifestHandler::RunLiveClock() {
  while (Reader().IsLive()) {
    co_await RealSeconds(GetUpdateRefreshRate() / CurrentSpeed());
    UpdateTimeRange();
  }
}

Task<> ManifestHandler::CalibrateParts() {
  constexpr int attempts = 3;
  const ManifestReaderPtr manifest = Retriever().Reader();
  const std::int64_t part = manifest->GetChunkPartSize();
  const std::int64_t end = manifest->GetEndTimestamp();
  const std::int64_t chunkIndex = (end - manifest->GetStartTimestamp()) / manifest->GetChunkSize();

  for (int attempt = 1; attempt <= attempts; ++attempt) {
    WriteLog("[Calibration] Attempt " + std::to_string(attempt) + "/" + std::to_string(attempts));
    const std::int64_t liveEnd = _chunksEnd.Now();
    const std::int64_t lastPart = co_await FindLastPart(chunkIndex);
    const std::int64_t candidate = end + lastPart * part;
    if (lastPart < 0) {
      WriteLog("[Calibration] No parts found, retrying...");
    } else if (candidate >= liveEnd) {
      WriteLog("[Calibration] Success. Recalibrated endTimestamp = " + std::to_string(candidate) +
               " as manifest end is " + std::to_string(liveEnd));
      _partsEnd.Set(candidate);
      co_return;
    }
    co_await Seconds(static_cast<double>(part) / 1000);
  }
  WriteLog("[Calibration] Failed after all retries.");
}

Task<std::int64_t> ManifestHandler::FindLastPart(std::int64_t p_chunkIndex) {
  const std::int64_t count = Reader().GetChunkSize() / Reader().GetChunkPartSize();
  const auto step = static_cast<std::int64_t>(std::ceil(std::sqrt(static_cast<double>(count))));
  std::int64_t last = -1;

  // Parts appear in order: jump ahead as long as there are any, then look closer behind the last jump.
  for (std::int64_t part = 0; part < count; part += step) {
    const bool exists = co_await CheckPartExists(p_chunkIndex, part);
    if (!exists) break;
    last = part;
  }
  if (last < 0) co_return last;
  const std::int64_t end = std::min(last + step, count);
  for (std::int64_t part = last + 1; part < end; ++part) {
    const bool exists = co_await CheckPartExists(p_chunkIndex, part);
    if (!exists) break;
    last = part;
  }
  co_return last;
}

Task<bool> ManifestHandler::CheckPartExists(std::int64_t p_chunkIndex, std::int64_t p_part) {
  co_return co_await StreamFiles().Exists(
      ToAbsolutePath(_manifestFolderPath, Reader().GetSegmentPartUrl(p_chunkIndex, p_part)));
}

void ManifestHandler::WriteLog(const std::string& p_line) const {
  if (LogsEnabled()) Log::Info(p_line);
}

}  // namespace orlax
