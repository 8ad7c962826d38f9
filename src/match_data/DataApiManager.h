#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "foundation/QuillmarSingleton.h"
#include "match_data/DataApiBuilderOptions.h"
#include "match_data/DatabaseApi.h"

namespace orlax {

class DatabaseManager;

/// Through which all reads of the match database go. `Listen` and `Read` in Listening.h are the simple way to use it.
/// Data is named by an info key ("matchInfos", "points") or by a raw path; an answer or a change reaches the callback
/// on the main thread.
///
/// - `p_dataApiId` selects one of the data APIs, each with its own keys, match and mode; empty for the main one. Calls
///   for one that doesn't exist do nothing.
/// - `p_id` is a document id within the key's collection, or the name of a set of filters.
/// - `p_callbackId` names a listener, so that it can be stopped.
/// - `p_match` replaces the current match for the call, in live mode only.
/// - Everything but `Build` and `RemoveDataToRetrieve` raises `InvalidOperation` until the build has succeeded.
class DataApiManager final : public QuillmarSingleton<DataApiManager> {
 public:
  /// Connects to the database and makes the data APIs. The options' callback tells whether that worked; it may be tried
  /// again when it did not.
  void Build(DataApiBuilderOptions p_options);
  bool IsBuiltAndReady() const { return _isBuiltAndReady; }
  /// Why the last build failed.
  const std::string& LastInitError() const { return _lastInitError; }
  const DataApiBuilderOptions& Options() const { return _options; }

  void EnableLogs(bool p_enabled);
  /// Ends all listeners and forgets all but the main data API; a new build makes it ready again.
  void ResetData();
  void ResetListenersForCollections();
  void ResetListenersForDocuments();
  void ClearCache(bool p_terminate);

  /// For all data APIs.
  void SetCurrentMatchConfig(const MatchConfig& p_match);
  /// `p_timestamp` is where the replay clock of the key starts; keys that don't need one take -1.
  void AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, const std::string& p_dataApiId = {},
                         std::int64_t p_timestamp = -1);
  void RemoveDataToRetrieve(const std::string& p_infoId, const std::string& p_dataApiId = {});

  void SetToLiveMode(const std::string& p_dataApiId = {});
  /// Unix milliseconds; a negative speed keeps the old one.
  void SetToCatchupMode(std::int64_t p_timestamp, const std::string& p_dataApiId = {}, float p_speed = 1);
  void SetToCatchupMode(const ReplayTime& p_time, const std::string& p_dataApiId = {});

  void GetDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_id = {},
                       const std::string& p_dataApiId = {}, const MatchConfig* p_match = nullptr);
  void ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id = {}, const std::string& p_dataApiId = {},
                            const MatchConfig* p_match = nullptr);
  void StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                   const std::string& p_id = {}, const std::string& p_dataApiId = {},
                                   const MatchConfig* p_match = nullptr);

  void GetDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                         const std::string& p_dataApiId = {}, const MatchConfig* p_match = nullptr);
  void GetDataCollectionWithFilters(const std::string& p_infoId, CollectionCallback p_callback,
                                    const DataFilters& p_filters, const std::string& p_dataApiId = {},
                                    const MatchConfig* p_match = nullptr);
  void ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                              const std::string& p_callbackId, const std::string& p_dataApiId = {},
                              const MatchConfig* p_match = nullptr);
  void StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                     const std::string& p_dataApiId = {}, const MatchConfig* p_match = nullptr);
  void ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                         CollectionCallback p_callback, const std::string& p_callbackId,
                                         const DataFilters& p_filters, const std::string& p_dataApiId = {},
                                         const MatchConfig* p_match = nullptr);
  void StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                const std::string& p_callbackId, const std::string& p_dataApiId = {},
                                                const MatchConfig* p_match = nullptr);

  /// Ends all listens with this id. Harmless when there are none, or no database any more.
  void StopListening(const std::string& p_callbackId, const std::string& p_dataApiId = {});
  /// Where the key's data lies. Raises `ArgumentError` for a key or a data API that doesn't exist.
  const Data& DataOf(const std::string& p_infoId, const std::string& p_dataApiId = {}) const;

  /// Empty when the key or the data API doesn't exist.
  std::string GetPathForCollection(const std::string& p_infoId, const std::string& p_dataApiId = {},
                                   const MatchConfig* p_match = nullptr) const;

  // --- By raw path, whatever the mode

  void GetDataDocumentWithPath(const std::string& p_path, DocumentCallback p_callback);
  void ListenToDataDocumentWithPath(const std::string& p_path, const std::string& p_callbackId,
                                    DocumentCallback p_callback);
  void StopListeningToDataDocumentWithPath(const std::string& p_path, const std::string& p_callbackId);
  void GetDataCollectionWithPath(const std::string& p_path, CollectionCallback p_callback);
  void ListenToDataCollectionWithPath(const std::string& p_path, const std::string& p_callbackId,
                                      CollectionCallback p_callback);
  void StopListeningToDataCollectionWithPath(const std::string& p_path, const std::string& p_callbackId);
  void ListenToDataCollectionWithFiltersWithPath(const std::string& p_path, const std::string& p_id,
                                                 const std::string& p_callbackId, CollectionCallback p_callback,
                                                 const DataFilters& p_filters);
  void StopListeningToDataCollectionWithFiltersWithPath(const std::string& p_path, const std::string& p_id,
                                                        const std::string& p_callbackId);

  void OnDestroy() override;

 private:
  void OnBackendAnswered(bool p_succeeded);
  /// Raises `InvalidOperation` with the operation's name until the build has succeeded.
  void ExpectReady(const char* p_operation) const;
  DatabaseManager& Backend(const char* p_operation) const;
  /// Null when it doesn't exist.
  DatabaseApi* Api(const std::string& p_dataApiId, const char* p_operation) const;
  DatabaseApi* Find(const std::string& p_dataApiId) const;

  std::map<std::string, std::unique_ptr<DatabaseApi>> _dataApis;
  DataApiBuilderOptions _options;
  std::string _lastInitError;
  bool _isBuiltAndReady = false;
};

}  // namespace orlax
