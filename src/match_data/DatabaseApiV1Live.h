#pragma once

#include <optional>
#include <string>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

class DatabaseManager;

/// Serves a data API with what the database holds now: turns info keys into paths and asks the backend.
class DatabaseApiV1Live final : public DatabaseApiV1Manager {
 public:
  void Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) override;
  void EnableLogs(bool p_enabled) override { _areLogsEnabled = p_enabled; }
  void ResetData() override { _match.reset(); }
  void SetCurrentMatchConfig(const MatchConfig& p_match) override { _match = p_match; }
  void AddDataToRetrieve(const std::string&, const Data&, std::int64_t) override {}
  void RemoveDataToRetrieve(const std::string&) override {}

  void SetTimestamp(const ReplayTime&) override {}

  void GetDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_id,
                       const MatchConfig* p_match) override;
  void ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id, const MatchConfig* p_match) override;
  void StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                   const std::string& p_id, const MatchConfig* p_match) override;

  void GetDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                         const MatchConfig* p_match) override;
  void GetDataCollectionWithFilters(const std::string& p_infoId, CollectionCallback p_callback,
                                    const DataFilters& p_filters, const MatchConfig* p_match) override;
  void ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                              const std::string& p_callbackId, const MatchConfig* p_match) override;
  void StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                     const MatchConfig* p_match) override;
  void ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                         CollectionCallback p_callback, const std::string& p_callbackId,
                                         const DataFilters& p_filters, const MatchConfig* p_match) override;
  void StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                const std::string& p_callbackId, const MatchConfig* p_match) override;

  std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const override;

  void ResetListenersForDocuments() override {}
  void ResetListenersForCollections() override {}

 private:
  std::string GetPathForDocument(const std::string& p_infoId, const std::string& p_id,
                                 const MatchConfig* p_match) const;
  /// The backend, unless there is no path to ask it for.
  DatabaseManager* BackendFor(const std::string& p_path, const std::string& p_infoId) const;

  DataTablePtr _dataToRetrieve;
  std::optional<MatchConfig> _match;
  bool _areLogsEnabled = false;
};

}  // namespace orlax
