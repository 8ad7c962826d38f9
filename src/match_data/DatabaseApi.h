#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

enum class RequestMode { Live = 0, Catchup = 1 };

/// One data API: its keys, its mode, and all listens that were made through it. They go on when the mode changes.
class DatabaseApi final : public Referable {
 public:
  DatabaseApi(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve);

  void EnableLogs(bool p_enabled);
  /// Forgets the match and all listens, and goes back to live mode.
  void ResetData();
  /// Those who listen go over to the other match.
  void SetCurrentMatchConfig(const MatchConfig& p_match);
  /// A key that exists moves to its new place, with those who listen to it.
  void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp);
  /// Those who listen to it hear nothing until it is added again.
  void RemoveDataToRetrieve(const std::string& p_infoId);

  /// Where the key's data lies; null for an unknown key.
  const Data* Find(const std::string& p_infoId) const;

  RequestMode Mode() const { return _mode; }
  void SetToLiveMode();
  /// In catch-up mode already, it only moves the clock.
  void SetToCatchupMode(const ReplayTime& p_time);

  /// Serves reads in the present mode.
  DatabaseApiV1Manager& Current() const { return *_managers[static_cast<std::size_t>(_mode)]; }

  void ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id, const MatchConfig* p_match);
  void StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                   const std::string& p_id, const MatchConfig* p_match);
  void ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                              const std::string& p_callbackId, const MatchConfig* p_match);
  void StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                     const MatchConfig* p_match);
  void ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                         CollectionCallback p_callback, const std::string& p_callbackId,
                                         const DataFilters& p_filters, const MatchConfig* p_match);
  void StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                const std::string& p_callbackId, const MatchConfig* p_match);

  /// Ends all listens with this id; there may be none.
  void StopListening(const std::string& p_callbackId);

  /// Forget the listens of both kinds, as the backend is told by the caller.
  void ResetListenersForDocuments();
  void ResetListenersForCollections();

 private:
  void SetMode(RequestMode p_mode, const ReplayTime& p_time);
  std::vector<RegisterInfo> ListensTo(const std::string& p_infoId) const;
  void Listen(RegisterInfo p_info);
  /// Starts those of the listens again that nobody has stopped meanwhile.
  void Resume(const std::vector<RegisterInfo>& p_registrations);
  void StopListening(const RegisterInfo& p_info);

  DataTablePtr _dataToRetrieve;
  std::optional<MatchConfig> _match;
  std::vector<RegisterInfo> _registrations;  // in the order made
  std::uint64_t _registrationCount = 0;
  RequestMode _mode = RequestMode::Live;
  std::array<std::unique_ptr<DatabaseApiV1Manager>, 2> _managers;  // by mode
};

}  // namespace orlax
