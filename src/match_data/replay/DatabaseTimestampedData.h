#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "match_data/DatabaseDataManager.h"
#include "match_data/replay/ReplayClock.h"
#include "match_data/replay/ReplayListeners.h"

namespace orlax {

/// Serves a collection whose documents carry a date-time "timestamp": listeners see those that are not after the replay
/// clock, in order of time, and again whenever the clock passes a further one.
class DatabaseTimestampedData final : public DatabaseDataManager {
 public:
  void ResetData() override;
  void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) override;
  void SetTimestamp(const ReplayTime& p_time) override;

  // Single documents are read live.
  void GetDataDocument(DocumentCallback p_callback, const std::string& p_id) override;
  void ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id) override;
  void StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) override;

  void GetDataCollection(CollectionCallback p_callback) override { GetDataCollectionWithFilters(p_callback, {}); }
  void GetDataCollectionWithFilters(CollectionCallback p_callback, const DataFilters& p_filters) override;
  void ListenToDataCollection(CollectionCallback p_callback, const std::string& p_callbackId) override {
    ListenToDataCollectionWithFilters({}, std::move(p_callback), p_callbackId, {});
  }
  void StopListeningToDataCollection(const std::string& p_callbackId) override {
    StopListeningToDataCollectionWithFilters({}, p_callbackId);
  }
  void ListenToDataCollectionWithFilters(const std::string& p_id, CollectionCallback p_callback,
                                         const std::string& p_callbackId, const DataFilters& p_filters) override;
  void StopListeningToDataCollectionWithFilters(const std::string& p_id, const std::string& p_callbackId) override;

  void ResetListenersForDocuments() override {}
  void ResetListenersForCollections() override;

 private:
  /// What one set of filters lets through. The set without filters has an empty id.
  struct Listing {
    struct Entry {
      std::int64_t timestamp;
      DataDocument document;
    };
    ReplayListeners<CollectionCallback> listeners;
    std::vector<Entry> entries;  // in order of time
    std::size_t shown = 0;       // how many the listeners have
    bool changed = false;

    void Take(const DataCollection& p_delivery);
    std::size_t CountUntil(std::int64_t p_time) const;
    DataCollection Until(std::int64_t p_time) const;
  };

  void StopBackendListener(const std::string& p_id);
  Task<> Follow();
  void Show(Listing& p_listing);

  std::string _path;
  std::string _callbackId;
  std::string _filterId;
  ReplayClock _clock;
  std::map<std::string, Listing> _listings;  // by filter-set id
  Task<> _following;
};

}  // namespace orlax
