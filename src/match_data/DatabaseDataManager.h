#pragma once

#include <string>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

/// Serves one info key on the replay clock.
class DatabaseDataManager : public IDataLayer {
 public:
  virtual void ResetData() = 0;
  virtual void ResetListeners() = 0;
  virtual void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) = 0;
  virtual void SetTimestamp(const ReplayTime& p_time) = 0;

 protected:
  static void WarnOfUnset(const DataRequest& p_request);
};

}  // namespace orlax
