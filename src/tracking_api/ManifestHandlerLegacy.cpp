#include "tracking_api/ManifestHandlerLegacy.h"

#include <algorithm>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "tracking_api/ManifestDatabase.h"

namespace orlax {

namespace {

// A database that loses a question mustn't hold up playback.
constexpr double LongestQuerySeconds = 10;

Task<std::vector<Segment>> QuerySegments(std::string p_collectionId, std::int64_t p_after, std::int64_t p_before) {
  std::vector<Segment> segments;
  IManifestDatabase* database = ManifestDatabase();
  if (!database) co_return segments;
  const double start = Time::RealSinceStart();
  const Task<std::vector<Value>> query = database->GetSegments(std::move(p_collectionId), p_after, p_before);
  co_await Until([&] { return !query.IsRunning() || Time::RealSinceStart() - start > LongestQuerySeconds; });
  if (query.State() != TaskStatus::Done) co_return segments;

  for (const Value& document : query.Result()) {
    auto segment = ReadRecord<Segment>(document);
    if (segment.available && !segment.url.empty() && segment.IsPlausible()) segments.push_back(std::move(segment));
  }
  co_return segments;
}

}  // namespace

void ManifestHandlerLegacy::UpdateTimeRange() {
  const ManifestReader& manifest = Reader();
  if (manifest.GetSegments().empty() || !manifest.IsAvailable()) return;
  TimeRange range{manifest.GetSegments().front().start, manifest.GetSegments().back().end};
  _lastManifestAvailableTimestamp = range.endTimestamp;
  if (manifest.IsLive()) range.endTimestamp -= 3 * std::int64_t{manifest.GetChunkSize()};
  if (range != Range.Value()) Range.SetValue(range);
}

Task<std::vector<Segment>> StorageManifestHandlerLegacy::GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) {
  const std::vector<Segment>& all = Reader().GetSegments();
  const auto first = std::ranges::lower_bound(all, p_start, {}, &Segment::end);
  std::vector<Segment> found;
  for (auto i = first; i != all.end() && i->start <= p_end; ++i) {
    if (i->available) found.push_back(*i);
  }
  co_return found;
}

void StorageManifestHandlerLegacy::OnManifestUpdated() {
  UpdateTimeRange();
  if (Reader().IsLive() && !_manifestRoutine.IsRunning()) _manifestRoutine = ReadManifestAgainAndAgain();
}

Task<> StorageManifestHandlerLegacy::ReadManifestAgainAndAgain() {
  while (Reader().IsLive()) {
    co_await RealSeconds(Reader().GetChunkSize() / 2000.0 / CurrentSpeed());
    UpdateManifest();
  }
}

Task<std::vector<Segment>> DatabaseManifestHandlerLegacy::GetSegmentsInRange(std::int64_t p_start, std::int64_t p_end) {
  const ManifestReaderPtr manifest = Retriever().Reader();
  const std::vector<Segment>& all = manifest->GetSegments();
  std::vector<Segment> listed;
  std::ranges::copy_if(all, std::back_inserter(listed), [&](const Segment& p_segment) {
    return p_segment.available && p_segment.end > p_start && p_segment.start < p_end;
  });
  if (!all.empty() && all.front().start < p_end) {
    if (p_start > all.front().start) co_return listed;
    p_end = std::min(p_end, all.back().end);
  }
  const std::int64_t chunk = manifest->GetChunkSize();
  std::vector<Segment> found = co_await QuerySegments(_segmentsCollectionId, p_start - chunk, p_end + chunk);
  // What the manifest lists is newer, and may not be in the collection yet.
  std::erase_if(found, [&](const Segment& p_segment) { return !all.empty() && p_segment.start >= all.front().start; });
  std::ranges::copy(listed, std::back_inserter(found));
  co_return found;
}

void DatabaseManifestHandlerLegacy::OnManifestUpdated() {
  UpdateTimeRange();
  if (Reader().IsLive()) Retriever().StartListenToManifest();
}

}  // namespace orlax
