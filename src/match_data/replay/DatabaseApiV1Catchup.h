#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

class DatabaseDataManager;

/// Serves a data API on its replay clock, by a handler for each info key. Only the current match can be replayed:
/// another one given with a request is ignored.
class DatabaseApiV1Catchup final : public DatabaseApiV1Manager {
 public:
  DatabaseApiV1Catchup();
  ~DatabaseApiV1Catchup() override;

  void Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) override;
  void EnableLogs(bool p_enabled) override { _logs = p_enabled; }
  void ResetData() override;
  void ResetListeners() override;
  void SetCurrentMatchConfig(const MatchConfig& p_match) override;
  void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp) override;
  void RemoveDataToRetrieve(const std::string& p_infoId) override;
  void SetTimestamp(const ReplayTime& p_time) override;

  void Get(const DataRequest& p_request) override;
  void Listen(const DataRequest& p_request) override;
  void Stop(const DataRequest& p_request) override;

  std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const override;

 private:
  void AddHandler(const std::string& p_infoId, const Data& p_data);
  void SetPathOf(const std::string& p_infoId, const Data& p_data);
  /// The key's handler, or null. Both warnings show only with logs on.
  DatabaseDataManager* HandlerOf(const DataRequest& p_request) const;

  std::string _dataApiId;
  DataTablePtr _data;
  std::optional<MatchConfig> _match;
  std::map<std::string, std::unique_ptr<DatabaseDataManager>> _handlers;
  bool _logs = false;
};

}  // namespace orlax
