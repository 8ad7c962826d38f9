#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "match_data/DatabaseDataManager.h"
#include "match_data/Subscribers.h"
#include "match_data/replay/ReplayClock.h"

namespace orlax {

/// Serves a collection whose documents carry a date-time "timestamp": listeners see those that are not after the replay
/// clock, in order of time, and again whenever the clock passes a further one. Single documents are read live.
class DatabaseTimestampedData final : public DatabaseDataManager {
 public:
  void ResetData() override;
  void ResetListeners() override;
  void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) override;
  void SetTimestamp(const ReplayTime& p_time) override;

  void Get(const DataRequest& p_request) override;
  void Listen(const DataRequest& p_request) override;
  void Stop(const DataRequest& p_request) override;

 private:
  /// What one set of filters lets through. The set without filters has an empty id.
  struct Listing {
    struct Entry {
      std::int64_t timestamp;
      DataDocument document;
    };
    explicit Listing(const std::string& p_path) : subscribers(p_path) {}

    Subscribers subscribers;
    std::vector<Entry> entries = {};  // in order of time
    std::size_t shown = 0;            // how many of them the clock had passed
    bool changed = false;

    void Take(const DataCollection& p_delivery);
    std::size_t CountUntil(std::int64_t p_time) const;
    DataCollection Until(std::int64_t p_time) const;
  };

  std::string DocumentPath(const DataRequest& p_request) const { return _path + "/" + p_request.documentId; }
  void StopBackendListener(const std::string& p_filterId);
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
