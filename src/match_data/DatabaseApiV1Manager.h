#pragma once

#include <cstdint>
#include <string>

#include "match_data/Data.h"
#include "match_data/DataRequest.h"

namespace orlax {

/// Two clocks that a replay runs on: Unix milliseconds for the keys with stored copies, and for the timestamped ones. A
/// negative speed keeps the old one.
struct ReplayTime {
  std::int64_t catchupData = 0;
  std::int64_t timestampedData = 0;
  float speed = 1;
};

/// Serves the requests of a data API in one of its modes: live or on the replay clock.
class DatabaseApiV1Manager : public IDataLayer {
 public:
  virtual void Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) = 0;
  virtual void EnableLogs(bool p_enabled) = 0;
  virtual void ResetData() = 0;
  /// Ends all listens.
  virtual void ResetListeners() = 0;
  virtual void SetCurrentMatchConfig(const MatchConfig& p_match) = 0;
  /// The key is in the table already. May come again, with a new place.
  virtual void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp) = 0;
  /// The key is still in the table.
  virtual void RemoveDataToRetrieve(const std::string& p_infoId) = 0;

  virtual void SetTimestamp(const ReplayTime& p_time) = 0;

  /// Null for the current match.
  virtual std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const = 0;
};

}  // namespace orlax
