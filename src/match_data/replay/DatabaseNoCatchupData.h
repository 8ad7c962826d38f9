#pragma once

#include <string>
#include <utility>

#include "match_data/DatabaseDataManager.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

/// Serves a key that is read in the same way on the replay clock as live.
class DatabaseNoCatchupData final : public DatabaseDataManager {
 public:
  void ResetData() override { _path.clear(); }
  void SetPath(const std::string& p_path, const Data&, const std::string&) override { _path = p_path; }
  void SetTimestamp(const ReplayTime&) override {}

  void GetDataDocument(DocumentCallback p_callback, const std::string& p_id) override {
    DatabaseManager::Instance()->GetLastDocument(std::move(p_callback), DocumentPath(p_id));
  }
  void ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id) override {
    DatabaseManager::Instance()->ListenToDataDocument(DocumentPath(p_id), p_callbackId, std::move(p_callback));
  }
  void StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) override {
    DatabaseManager::Instance()->StopListeningToDataDocument(DocumentPath(p_id), p_callbackId);
  }

  void GetDataCollection(CollectionCallback p_callback) override {
    DatabaseManager::Instance()->GetDataCollection(_path, std::move(p_callback));
  }
  void GetDataCollectionWithFilters(CollectionCallback p_callback, const DataFilters& p_filters) override {
    DatabaseManager::Instance()->GetFilterDataCollection(_path, std::move(p_callback), p_filters);
  }
  void ListenToDataCollection(CollectionCallback p_callback, const std::string& p_callbackId) override {
    DatabaseManager::Instance()->ListenToDataCollection(_path, p_callbackId, std::move(p_callback), false);
  }
  void StopListeningToDataCollection(const std::string& p_callbackId) override {
    DatabaseManager::Instance()->StopListeningToDataCollection(_path, p_callbackId);
  }
  void ListenToDataCollectionWithFilters(const std::string& p_id, CollectionCallback p_callback,
                                         const std::string& p_callbackId, const DataFilters& p_filters) override {
    DatabaseManager::Instance()->ListenToDataCollectionWithFilters(_path, p_id, p_callbackId, std::move(p_callback),
                                                                   p_filters, false);
  }
  void StopListeningToDataCollectionWithFilters(const std::string& p_id, const std::string& p_callbackId) override {
    DatabaseManager::Instance()->StopListeningToDataCollectionWithFilters(_path, p_id, p_callbackId);
  }

  void ResetListenersForDocuments() override {}
  void ResetListenersForCollections() override {}

 private:
  std::string DocumentPath(const std::string& p_id) const { return p_id.empty() ? _path : _path + "/" + p_id; }

  std::string _path;
};

}  // namespace orlax
