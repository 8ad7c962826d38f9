#pragma once

#include <string>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

/// Serves one info key on the replay clock.
class DatabaseDataManager : public Referable {
 public:
  virtual void ResetData() = 0;
  virtual void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) = 0;
  virtual void SetTimestamp(const ReplayTime& p_time) = 0;

  virtual void GetDataDocument(DocumentCallback p_callback, const std::string& p_id) = 0;
  virtual void ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                                    const std::string& p_id) = 0;
  virtual void StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) = 0;

  virtual void GetDataCollection(CollectionCallback p_callback) = 0;
  virtual void GetDataCollectionWithFilters(CollectionCallback p_callback, const DataFilters& p_filters) = 0;
  virtual void ListenToDataCollection(CollectionCallback p_callback, const std::string& p_callbackId) = 0;
  virtual void StopListeningToDataCollection(const std::string& p_callbackId) = 0;
  virtual void ListenToDataCollectionWithFilters(const std::string& p_id, CollectionCallback p_callback,
                                                 const std::string& p_callbackId, const DataFilters& p_filters) = 0;
  virtual void StopListeningToDataCollectionWithFilters(const std::string& p_id, const std::string& p_callbackId) = 0;

  virtual void ResetListenersForDocuments() = 0;
  virtual void ResetListenersForCollections() = 0;
};

}  // namespace orlax
