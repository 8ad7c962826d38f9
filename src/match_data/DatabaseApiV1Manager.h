#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "match_data/Data.h"
#include "match_data/DataDocument.h"
#include "match_data/DataFilter.h"

namespace orlax {

/// One listen that a data API remembers, so that it can go on in the other mode.
struct RegisterInfo {
  std::uint64_t Number = 0;  // tells it from a later one with the same ids
  std::string InfoId = {};
  std::string FilterName = {};  // the filter-set id of a filtered listen
  bool IsRegisteredToDocument = false;
  DocumentCallback CallbackDocument = {};
  CollectionCallback CallbackQuery = {};
  std::string CallbackId = {};
  std::string ValueId = {};  // the document id
  std::optional<orlax::MatchConfig> MatchConfig = {};
  DataFilters Filters = {};
};

/// Two clocks that a replay runs on: Unix milliseconds for the keys with stored copies, and for the timestamped ones. A
/// negative speed keeps the old one.
struct ReplayTime {
  std::int64_t catchupData = 0;
  std::int64_t timestampedData = 0;
  float speed = 1;
};

/// Serves the calls of a data API in one of its modes: live or on the replay clock.
class DatabaseApiV1Manager : public Referable {
 public:
  virtual void Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) = 0;
  virtual void EnableLogs(bool p_enabled) = 0;
  virtual void ResetData() = 0;
  virtual void SetCurrentMatchConfig(const MatchConfig& p_match) = 0;
  /// The key is in the table already. May come again, with a new place.
  virtual void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp) = 0;
  /// The key is still in the table.
  virtual void RemoveDataToRetrieve(const std::string& p_infoId) = 0;

  virtual void SetTimestamp(const ReplayTime& p_time) = 0;

  // `p_match` replaces the current match for the call; null for none.
  virtual void GetDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_id,
                               const MatchConfig* p_match) = 0;
  virtual void ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback,
                                    const std::string& p_callbackId, const std::string& p_id,
                                    const MatchConfig* p_match) = 0;
  virtual void StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                           const std::string& p_id, const MatchConfig* p_match) = 0;

  virtual void GetDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                 const MatchConfig* p_match) = 0;
  virtual void GetDataCollectionWithFilters(const std::string& p_infoId, CollectionCallback p_callback,
                                            const DataFilters& p_filters, const MatchConfig* p_match) = 0;
  virtual void ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                      const std::string& p_callbackId, const MatchConfig* p_match) = 0;
  virtual void StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                             const MatchConfig* p_match) = 0;
  virtual void ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                 CollectionCallback p_callback, const std::string& p_callbackId,
                                                 const DataFilters& p_filters, const MatchConfig* p_match) = 0;
  virtual void StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                        const std::string& p_callbackId,
                                                        const MatchConfig* p_match) = 0;

  virtual std::string GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const = 0;

  virtual void ResetListenersForDocuments() = 0;
  virtual void ResetListenersForCollections() = 0;

  /// Starts or ends each listen with the operations above, in order.
  void Replay(const std::vector<RegisterInfo>& p_registrations);
  void Stop(const std::vector<RegisterInfo>& p_registrations);
};

}  // namespace orlax
