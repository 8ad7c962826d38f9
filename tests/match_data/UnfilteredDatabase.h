/*
 * Answers the filtered calls of a database through the plain ones and drops the filters, so a test
 * database derived from it needs no filter code of its own. Starting succeeds at once, and there
 * is nothing to destroy or to clear.
 */
#pragma once

#include <string>
#include <utility>

#include "match_data/DatabaseManager.h"

namespace orlax {

/// Base of databases for tests. It is always there, and gives whole collections to those who ask for a part.
class UnfilteredDatabase : public DatabaseManager {
 public:
  // The callback runs before this returns, so the caller must be ready for it by then.
  void Initialize(const DataApiBuilderOptions&, Callback<bool> p_callback) override { p_callback(true); }
  void Destroy() override {}
  void ClearCache(bool) override {}

  void GetFilterDataCollection(const std::string& p_path, CollectionCallback p_callback, const DataFilters&) override {
    GetDataCollection(p_path, std::move(p_callback));
  }
  void ListenToDataCollectionWithFilters(const std::string& p_path, const std::string& p_filterId,
                                         const std::string& p_callbackId, CollectionCallback p_callback,
                                         const DataFilters&, bool p_changes) override {
    // The filter id is part of the listener's id, so one callback id can listen under several
    // filters. Stopping has to join the two in the same order to find the listener again.
    ListenToDataCollection(p_path, p_filterId + p_callbackId, std::move(p_callback), p_changes);
  }
  void StopListeningToDataCollectionWithFilters(const std::string& p_path, const std::string& p_filterId,
                                                const std::string& p_callbackId) override {
    StopListeningToDataCollection(p_path, p_filterId + p_callbackId);
  }
};

}  // namespace orlax
