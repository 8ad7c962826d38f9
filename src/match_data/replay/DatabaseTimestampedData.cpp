/*
 * Holds back the documents of a collection until the replay clock reaches their "timestamp".
 * Listening opens one database listener for each set of filters, and Take merges its deliveries
 * into a listing sorted by time. Follow then looks at the listings in each frame, and Show sends
 * the visible part when the clock has passed a further document or something has changed. A single
 * read of the collection puts the clock's time into the query instead, and requests for one
 * document bypass the clock.
 */
#include "match_data/replay/DatabaseTimestampedData.h"

#include <algorithm>
#include <set>
#include <string_view>
#include <utility>

#include "engine/loop/Waits.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {

constexpr std::int64_t s_tolerance = 50;  // milliseconds that a document may be ahead of a clock that was set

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
  // A set that the clock takes for no real move leaves the listings alone. After a real one each
  // is sent again, even if the number of visible documents happens to be the same.
  if (!_clock.Set(p_time.timestampedData, p_time.speed)) return;
  for (auto& [id, listing] : _listings) listing.changed = true;
}

void DatabaseTimestampedData::Get(const DataRequest& p_request) {
  if (p_request.receiver.WantsDocument()) {
    return DatabaseManager::Instance()->Get(DocumentPath(p_request), p_request);
  }
  DataFilter untilNow;
  untilNow.Condition = DataFilter::LessThanOrEqualTo;
  untilNow.Name = "timestamp";
  untilNow.Value = Timestamp::FromMilliseconds(_clock.Now());
  DataRequest request = p_request;
  // The limit and the order by time go in front of the caller's own filters.
  request.filters.insert(request.filters.begin(), {untilNow, OrderByTime()});
  DatabaseManager::Instance()->Get(_path, request);
}

void DatabaseTimestampedData::Listen(const DataRequest& p_request) {
  if (p_request.receiver.WantsDocument()) {
    return DatabaseManager::Instance()->Listen(DocumentPath(p_request), p_request);
  }
  const std::string& id = p_request.filterId;
  // The first listener of a filter set creates the listing and its database listener. A later one
  // shares both, and is sent at once what has been gathered so far.
  const auto [entry, isNew] = _listings.try_emplace(id, _path);
  Subscribers& subscribers = entry->second.subscribers;
  subscribers.AddOnce(p_request.callbackId, p_request.receiver);
  if (!isNew) return subscribers.SendTo(p_request.receiver, entry->second.Until(_clock.Now()));

  DataFilters filters = p_request.filters;
  filters.insert(filters.begin(), OrderByTime());
  // Captures the id and not the listing, because Stop may have erased that by the time of a
  // delivery.
  const auto take = [this, id](const DataCollection& p_delivery) {
    const auto found = _listings.find(id);
    if (found != _listings.end()) found->second.Take(p_delivery);
  };
  // Changes are enough, since the listing remembers the rest.
  DatabaseManager::Instance()->Listen(_path, {.filterId = _filterId + id,
                                              .filters = filters,
                                              .callbackId = _callbackId + id,
                                              .onlyChanges = true,
                                              .receiver = CollectionCallback(*this, take)});
  if (!_following.IsRunning()) _following = Follow();
}

void DatabaseTimestampedData::Stop(const DataRequest& p_request) {
  if (p_request.receiver.WantsDocument()) {
    return DatabaseManager::Instance()->Stop(DocumentPath(p_request), p_request);
  }
  const auto found = _listings.find(p_request.filterId);
  if (found == _listings.end() || !found->second.subscribers.Remove(p_request.callbackId)) {
    return WarnOfUnset(p_request);
  }
  // The database listener lasts until the last subscriber of its filter set has gone.
  if (!found->second.subscribers.IsEmpty()) return;
  StopBackendListener(p_request.filterId);
  _listings.erase(found);
}

void DatabaseTimestampedData::StopBackendListener(const std::string& p_filterId) {
  if (!DatabaseManager::HasInstance()) return;
  DatabaseManager::Instance()->Stop(
      _path,
      {.filterId = _filterId + p_filterId, .callbackId = _callbackId + p_filterId, .receiver = CollectionCallback()});
}

void DatabaseTimestampedData::ResetData() {
  // Has to come before the path is cleared, since stopping the database listeners needs it.
  ResetListeners();
  _path.clear();
  _clock.Reset();
}

void DatabaseTimestampedData::ResetListeners() {
  for (const auto& [id, listing] : _listings) StopBackendListener(id);
  _listings.clear();
  _following.Cancel();
}

Task<> DatabaseTimestampedData::Follow() {
  const Ref<DatabaseTimestampedData> self(*this);
  for (;;) {
    // A listener may start and stop others, and end this object.
    std::vector<std::string> ids;
    // The ids are copied because a callback may change the map during the loop; each one is looked
    // up again before its use.
    for (const auto& [id, listing] : _listings) ids.push_back(id);
    for (const std::string& id : ids) {
      if (!self) co_return;
      const auto found = _listings.find(id);
      // Without filters nobody hears anything before the replay has begun.
      if (found != _listings.end() && (_clock.Now() != 0 || !id.empty())) Show(found->second);
    }
    co_await EndOfFrame();
  }
}

void DatabaseTimestampedData::Show(Listing& p_listing) {
  const std::int64_t now = _clock.Now();
  const std::size_t count = p_listing.CountUntil(now);
  // Looks for a difference and not for growth, so a lower count after the clock went back is sent
  // as well.
  if (count == p_listing.shown && !p_listing.changed) return;
  // Both marks are written before the sending, since a subscriber may stop listening in its
  // callback and so have this listing erased.
  p_listing.shown = count;
  p_listing.changed = false;
  p_listing.subscribers.Send(p_listing.Until(now));
}

// --- Listing

void DatabaseTimestampedData::Listing::Take(const DataCollection& p_delivery) {
  std::set<std::string_view> changedIds;  // none when it is the whole collection
  for (const DataDocument& document : p_delivery.Documents) {
    if (document.ChangeType != DataChangeType::Unknown) changedIds.insert(document.Id);
  }
  // A delivery that marks "a" and "b" as changed drops the old entries of these two and keeps the
  // others. One without any marks, even an empty one, replaces everything.
  std::erase_if(entries,
                [&](const Entry& p_entry) { return changedIds.empty() || changedIds.contains(p_entry.document.Id); });
  for (const DataDocument& document : p_delivery.Documents) {
    if (document.ChangeType == DataChangeType::Removed) continue;
    // A document without a readable time has no place on the clock and is left out, even if it had
    // an entry before.
    if (const auto time = document.TryGetTimestamp("timestamp")) entries.push_back({time->ToMilliseconds(), document});
  }
  // CountUntil searches by halves and relies on this order. Being stable, the sort keeps documents
  // of the same time in the order in which they were added.
  std::ranges::stable_sort(entries, {}, &Entry::timestamp);
  changed = true;
}

std::size_t DatabaseTimestampedData::Listing::CountUntil(std::int64_t p_time) const {
  // Includes documents at exactly this time: with 100, 200, 200 and 300, a time of 200 gives 3.
  const auto end = std::ranges::upper_bound(entries, p_time, {}, &Entry::timestamp);
  return static_cast<std::size_t>(end - entries.begin());
}

DataCollection DatabaseTimestampedData::Listing::Until(std::int64_t p_time) const {
  DataCollection collection;
  // Reaches further than the count in Show. With the clock at 10000 a document of 10030 is already
  // sent along, and its passing at 10030 still raises the count and causes another sending.
  const std::size_t count = CountUntil(p_time + s_tolerance);
  for (std::size_t i = 0; i < count; ++i) collection.Documents.push_back(entries[i].document);
  return collection;
}

}  // namespace orlax
