#include "match_data/replay/DatabaseTimestampedData.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Waits.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {

constexpr std::int64_t s_tolerance = 50;  // milliseconds that a document may be ahead of the clock

DataFilter OrderByTime() {
  DataFilter filter;
  filter.Condition = DataFilter::OrderBy;
  filter.Name = "timestamp";
  return filter;
}

}  // namespace

void DatabaseTimestampedData::SetPath(const std::string& p_path, const Data&, const std::string& p_dataApiId) {
  _path = p_path;
  _callbackId = "TimestampedData" + p_dataApiId;
  _filterId = "TimestampedDataOrderBy" + p_dataApiId;
}

void DatabaseTimestampedData::SetTimestamp(const ReplayTime& p_time) {
  if (!_clock.Set(p_time.timestampedData, p_time.speed)) return;
  for (auto& [id, listing] : _listings) listing.changed = true;
}

void DatabaseTimestampedData::GetDataDocument(DocumentCallback p_callback, const std::string& p_id) {
  DatabaseManager::Instance()->GetDataDocument(_path + "/" + p_id, std::move(p_callback));
}

void DatabaseTimestampedData::ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                                                   const std::string& p_id) {
  DatabaseManager::Instance()->ListenToDataDocument(_path + "/" + p_id, p_callbackId, std::move(p_callback));
}

void DatabaseTimestampedData::StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) {
  DatabaseManager::Instance()->StopListeningToDataDocument(_path + "/" + p_id, p_callbackId);
}

void DatabaseTimestampedData::GetDataCollectionWithFilters(CollectionCallback p_callback,
                                                           const DataFilters& p_filters) {
  DataFilter untilNow;
  untilNow.Condition = DataFilter::LessThanOrEqualTo;
  untilNow.Name = "timestamp";
  untilNow.Value = Timestamp::FromMilliseconds(_clock.Now());
  DataFilters filters{untilNow, OrderByTime()};
  filters.insert(filters.end(), p_filters.begin(), p_filters.end());
  DatabaseManager::Instance()->GetFilterDataCollection(_path, std::move(p_callback), filters);
}

void DatabaseTimestampedData::ListenToDataCollectionWithFilters(const std::string& p_id, CollectionCallback p_callback,
                                                                const std::string& p_callbackId,
                                                                const DataFilters& p_filters) {
  const bool isNew = !_listings.contains(p_id);
  Listing& listing = _listings[p_id];
  listing.listeners.Add(p_callbackId, p_callback);
  if (!isNew) {
    p_callback(listing.Until(_clock.Now()));
    return;
  }
  DataFilters filters{OrderByTime()};
  filters.insert(filters.end(), p_filters.begin(), p_filters.end());
  const auto take = [this, p_id](const DataCollection& p_delivery) {
    const auto found = _listings.find(p_id);
    if (found != _listings.end()) found->second.Take(p_delivery);
  };
  DatabaseManager::Instance()->ListenToDataCollectionWithFilters(_path, _filterId + p_id, _callbackId + p_id,
                                                                 CollectionCallback(*this, take), filters, true);
  if (!_following.IsRunning()) _following = Follow();
}

void DatabaseTimestampedData::StopListeningToDataCollectionWithFilters(const std::string& p_id,
                                                                       const std::string& p_callbackId) {
  const auto found = _listings.find(p_id);
  if (found == _listings.end()) {
    ReplayListeners<CollectionCallback>::WarnUnset(p_callbackId + p_id);
    return;
  }
  found->second.listeners.Remove(p_callbackId, p_id);
  if (!found->second.listeners.IsEmpty()) return;
  StopBackendListener(p_id);
  _listings.erase(found);
}

void DatabaseTimestampedData::StopBackendListener(const std::string& p_id) {
  if (!DatabaseManager::HasInstance()) return;
  DatabaseManager::Instance()->StopListeningToDataCollectionWithFilters(_path, _filterId + p_id, _callbackId + p_id);
}

void DatabaseTimestampedData::ResetData() {
  for (const auto& [id, listing] : _listings) StopBackendListener(id);
  _path.clear();
  _clock.Reset();
  ResetListenersForCollections();
}

void DatabaseTimestampedData::ResetListenersForCollections() {
  _listings.clear();
  _following.Cancel();
}

Task<> DatabaseTimestampedData::Follow() {
  for (;;) {
    // A listener may start and stop others.
    std::vector<std::string> ids;
    for (const auto& [id, listing] : _listings) ids.push_back(id);
    for (const std::string& id : ids) {
      const auto found = _listings.find(id);
      if (found != _listings.end()) Show(found->second);
    }
    co_await EndOfFrame();
  }
}

void DatabaseTimestampedData::Show(Listing& p_listing) {
  const std::int64_t now = _clock.Now();
  if (now == 0) return;  // the replay hasn't begun
  const std::size_t count = p_listing.CountUntil(now);
  if (count == p_listing.shown && !p_listing.changed) return;
  p_listing.shown = count;
  p_listing.changed = false;
  p_listing.listeners.Call(p_listing.Until(now));
}

// --- Listing

void DatabaseTimestampedData::Listing::Take(const DataCollection& p_delivery) {
  const auto remove = [&](const std::string& p_id) {
    std::erase_if(entries, [&](const Entry& p_entry) { return p_entry.document.Id == p_id; });
  };
  const auto isChange = [](const DataDocument& p_document) { return p_document.ChangeType != DataChangeType::Unknown; };
  if (std::ranges::none_of(p_delivery.Documents, isChange)) entries.clear();  // it is the whole collection
  for (const DataDocument& document : p_delivery.Documents) {
    if (isChange(document)) remove(document.Id);
    if (document.ChangeType == DataChangeType::Removed) continue;
    if (const auto time = document.TryGetTimestamp("timestamp")) entries.push_back({time->ToMilliseconds(), document});
  }
  std::ranges::stable_sort(entries, {}, &Entry::timestamp);
  changed = true;
}

std::size_t DatabaseTimestampedData::Listing::CountUntil(std::int64_t p_time) const {
  const auto end = std::ranges::upper_bound(entries, p_time + s_tolerance, {}, &Entry::timestamp);
  return static_cast<std::size_t>(end - entries.begin());
}

DataCollection DatabaseTimestampedData::Listing::Until(std::int64_t p_time) const {
  DataCollection collection;
  const std::size_t count = CountUntil(p_time);
  for (std::size_t i = 0; i < count; ++i) collection.Documents.push_back(entries[i].document);
  return collection;
}

}  // namespace orlax
