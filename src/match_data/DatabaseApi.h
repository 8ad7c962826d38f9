#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

/// Live gives what the database says now. Catch-up gives what it said at the time that the court shows, also of a match
/// under way: its picture is some seconds late, and the score changes with the ball.
enum class RequestMode { Live = 0, Catchup = 1 };

/// One data API: its keys, its mode, and all listens that were made through it. They go on when the mode changes.
class DatabaseApi final : public IDataLayer {
 public:
  DatabaseApi(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve);

  void EnableLogs(bool p_enabled);
  /// Forgets the match and all listens, and goes back to live mode.
  void ResetData();
  /// Forgets all listens; the caller tells the backend.
  void ResetListeners();
  /// Those who listen go over to the other match.
  void SetCurrentMatchConfig(const MatchConfig& p_match);
  /// A key that exists moves to its new place, with those who listen to it.
  void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp);
  /// Those who listen to it hear nothing until it is added again.
  void RemoveDataToRetrieve(const std::string& p_infoId);

  /// Where the key's data lies; null for an unknown key.
  const Data* Find(const std::string& p_infoId) const;
  std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const {
    return Current().GetPathForCollection(p_infoId, p_match);
  }

  void SetToLiveMode();
  /// In catch-up mode already, it only moves the clock.
  void SetToCatchupMode(const ReplayTime& p_time);

  void Get(const DataRequest& p_request) override { Current().Get(p_request); }
  void Listen(const DataRequest& p_request) override;
  void Stop(const DataRequest& p_request) override;
  /// Ends all listens with this id; there may be none.
  void StopListening(const std::string& p_callbackId);

 private:
  /// In the order made. Each is known by its address, since two may have the same ids.
  using Listens = std::vector<std::shared_ptr<const DataRequest>>;

  DatabaseApiV1Manager& Current() const { return *_managers[static_cast<std::size_t>(_mode)]; }
  void SetMode(RequestMode p_mode, const ReplayTime& p_time);
  Listens ListensTo(const std::string& p_infoId) const;
  /// Starts those again that nobody has stopped meanwhile.
  void Resume(const Listens& p_listens);

  DataTablePtr _dataToRetrieve;
  std::optional<MatchConfig> _match;
  Listens _listens;
  RequestMode _mode = RequestMode::Live;
  std::array<std::unique_ptr<DatabaseApiV1Manager>, 2> _managers;  // by mode
};

}  // namespace orlax
