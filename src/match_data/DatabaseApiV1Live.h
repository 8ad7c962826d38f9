#pragma once

#include <optional>
#include <string>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

/// Serves a data API with what the database holds now: turns info keys into paths and asks the backend.
class DatabaseApiV1Live final : public DatabaseApiV1Manager {
 public:
  void Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) override;
  void EnableLogs(bool p_enabled) override { _areLogsEnabled = p_enabled; }
  void ResetData() override { _match.reset(); }
  void ResetListeners() override {}
  void SetCurrentMatchConfig(const MatchConfig& p_match) override { _match = p_match; }
  void AddDataToRetrieve(const std::string&, const Data&, std::int64_t) override {}
  void RemoveDataToRetrieve(const std::string&) override {}
  void SetTimestamp(const ReplayTime&) override {}

  void Get(const DataRequest& p_request) override;
  void Listen(const DataRequest& p_request) override;
  void Stop(const DataRequest& p_request) override;

  std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const override;

 private:
  /// Empty for a request that leads nowhere.
  std::string PathOf(const DataRequest& p_request) const;

  DataTablePtr _dataToRetrieve;
  std::optional<MatchConfig> _match;
  bool _areLogsEnabled = false;
};

}  // namespace orlax
