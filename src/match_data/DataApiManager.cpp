/*
 * Carries calls on the match database to where they are answered: a call by info key becomes a
 * request to one `DatabaseApi`, a call by raw path goes straight to the backend behind
 * `DatabaseManager`. `Build` stores the options, makes the data APIs and the backend, and
 * `OnBackendAnswered` then sets `_isBuiltAndReady`. `Api` and `Backend` raise while that flag is
 * off; `Find` doesn't look at it and serves the calls that must work without it. `ResetData`
 * clears the flag, after which `Build` is accepted again.
 */
#include "match_data/DataApiManager.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "match_data/DatabaseManager.h"
#include "match_data/document_store/MongoDBManager.h"
#include "match_data/firestore/FirestoreManager.h"

namespace orlax {

namespace {

constexpr const char* MainApi = "main";

// The request gets its own copy of the match, so the caller's pointer need only be valid during
// the call. Null becomes an empty optional, which leaves the choice of match to the data API.
std::optional<MatchConfig> Copy(const MatchConfig* p_match) {
  return p_match ? std::optional(*p_match) : std::nullopt;
}

// Must run before `Build` uses `DatabaseManager::Instance()`, which stands for the backend made
// here.
void CreateBackend(DataSource p_source) {
  if (p_source == DataSource::MongoDB) {
    MongoDBManager::Create();
  } else {
    FirestoreManager::Create();
  }
}

}  // namespace

// Returning from here doesn't mean that the database can be used: only `OnBackendAnswered` sets
// the flag. Both checks come before anything is stored, so a refused call leaves the options and
// data APIs as they were.
void DataApiManager::Build(DataApiBuilderOptions p_options) {
  if (_isBuiltAndReady) throw InvalidOperation("Error in Data Api : trying to build api that is already built");
  if (p_options.version != Version::V1) throw ArgumentError("the only version supported at the moment is V1");
  _options = std::move(p_options);
  // The main data API survives both a failed build and `ResetData`, so it is made only when
  // absent.
  if (!_dataApis.contains(MainApi)) {
    _dataApis.emplace(MainApi, std::make_unique<DatabaseApi>(MainApi, _options.dataToRetrieve));
  }
  // The first entry with an id wins: a second one with the same id, or one called "main", is
  // skipped.
  for (const DataApiInfos& other : _options.OtherApis) {
    if (!_dataApis.contains(other.dataApiId)) {
      _dataApis.emplace(other.dataApiId, std::make_unique<DatabaseApi>(other.dataApiId, other.dataToRetrieve));
    }
  }
  CreateBackend(_options.dataSource);
  DatabaseManager::Instance()->Initialize(_options, {*this, &DataApiManager::OnBackendAnswered});
}

// The flag is set before anything else because `EnableLogs` raises without it. After a failure it
// stays false, which is what lets `Build` be tried again.
void DataApiManager::OnBackendAnswered(bool p_succeeded) {
  _isBuiltAndReady = p_succeeded;
  if (p_succeeded) {
    EnableLogs(false);
  } else {
    _lastInitError = DatabaseManager::Instance()->LastError;
  }
  // Taken out of the options before the call, so that it runs once and a callback that calls
  // `Build` again can replace `_options` without destroying the function that is still running.
  const auto callback = std::exchange(_options.callback, {});
  callback(p_succeeded);
}

void DataApiManager::OnDestroy() {
  QuillmarSingleton::OnDestroy();
  // A surplus instance leaves the shared database manager alone. There may also be none to
  // destroy, since the backend is first created in `Build`.
  if (!IsSurplus() && DatabaseManager::HasInstance()) DatabaseManager::Instance()->Destroy();
}

void DataApiManager::ExpectReady(const char* p_operation) const {
  if (!_isBuiltAndReady) {
    throw InvalidOperation("Error in Data Api : not ready when calling method : " + std::string(p_operation));
  }
}
// The check comes first because the instance is dereferenced without a null test.
DatabaseManager& DataApiManager::Backend(const char* p_operation) const {
  ExpectReady(p_operation);
  return *DatabaseManager::Instance();
}
// Raises before the build even for an unknown id; after it, an unknown id gives null, which
// callers must test.
DatabaseApi* DataApiManager::Api(const std::string& p_dataApiId, const char* p_operation) const {
  ExpectReady(p_operation);
  return Find(p_dataApiId);
}
// An empty id means the main data API. Readiness isn't checked here, so callers that need it test
// the flag themselves.
DatabaseApi* DataApiManager::Find(const std::string& p_dataApiId) const {
  const auto found = _dataApis.find(p_dataApiId.empty() ? MainApi : p_dataApiId);
  return found == _dataApis.end() ? nullptr : found->second.get();
}

// A successful build switches logs off through this method, so they have to be enabled after the
// build's callback, and again after each rebuild.
void DataApiManager::EnableLogs(bool p_enabled) {
  ExpectReady("EnableLogs");
  for (const auto& [id, api] : _dataApis) api->EnableLogs(p_enabled);
  DatabaseManager::EnableLogs(p_enabled);
}

// The order matters: both listener resets raise once the flag is off, so they come before it is
// cleared. From there on `Api` would raise too, hence `Find` for the last step, which relies on
// the main data API having been spared by the erase.
void DataApiManager::ResetData() {
  ExpectReady("ResetData");
  ResetListenersForCollections();
  ResetListenersForDocuments();
  _isBuiltAndReady = false;
  std::erase_if(_dataApis, [](const auto& p_api) { return p_api.first != MainApi; });
  Find(MainApi)->ResetData();
}

void DataApiManager::ResetListenersForCollections() {
  Backend("ResetListenersForCollections").ResetListenersForCollections();
  for (const auto& [id, api] : _dataApis) api->ResetListeners();
}
void DataApiManager::ResetListenersForDocuments() {
  Backend("ResetListenersForDocuments").ResetListenersForDocuments();
  for (const auto& [id, api] : _dataApis) api->ResetListeners();
}
void DataApiManager::ClearCache(bool p_terminate) {
  Backend("ClearCache").ClearCache(p_terminate);
}

// Reaches the data APIs that exist now. Those beside the main one are made anew by a build after
// `ResetData`, so they need the match again.
void DataApiManager::SetCurrentMatchConfig(const MatchConfig& p_match) {
  ExpectReady("SetCurrentMatchConfig");
  for (const auto& [id, api] : _dataApis) api->SetCurrentMatchConfig(p_match);
}

// A key that follows the replay clock is refused with a warning, not an exception, when its start
// is negative. With the default of -1, a `catchup` or `timestamped` key is dropped while a
// `noCatchup` key is added; 0 is accepted for all three.
void DataApiManager::AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, const std::string& p_dataApiId,
                                       std::int64_t p_timestamp) {
  DatabaseApi* api = Api(p_dataApiId, "AddDataToRetrieve");
  if (p_timestamp < 0 && p_data.infosType != DataType::noCatchup) {
    Log::Warning("Adding data to retrieve of type " + NameOf(p_data.infosType) + " requires a timestamp");
  } else if (api) {
    api->AddDataToRetrieve(p_infoId, p_data, p_timestamp);
  }
}
// Does nothing before the build or for an unknown data API, so it can be called during clean-up
// without a check.
void DataApiManager::RemoveDataToRetrieve(const std::string& p_infoId, const std::string& p_dataApiId) {
  DatabaseApi* api = Find(p_dataApiId);
  if (_isBuiltAndReady && api) api->RemoveDataToRetrieve(p_infoId);
}

void DataApiManager::SetToLiveMode(const std::string& p_dataApiId) {
  if (auto* api = Api(p_dataApiId, "SetToLiveMode")) api->SetToLiveMode();
}
// One time fills the first two fields of `ReplayTime`; use the other overload when they should
// differ.
void DataApiManager::SetToCatchupMode(std::int64_t p_timestamp, const std::string& p_dataApiId, float p_speed) {
  SetToCatchupMode({p_timestamp, p_timestamp, p_speed}, p_dataApiId);
}
void DataApiManager::SetToCatchupMode(const ReplayTime& p_time, const std::string& p_dataApiId) {
  // An error raised before the build shows the operation name given here, not the method's name.
  if (auto* api = Api(p_dataApiId, "SetToSynchroMode")) api->SetToCatchupMode(p_time);
}

// The type of the receiver is what tells the data API to deliver a document; `GetDataCollection`
// fills the same request with a collection callback.
void DataApiManager::GetDataDocument(const std::string& p_infoId, DocumentCallback p_callback, const std::string& p_id,
                                     const std::string& p_dataApiId, const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "GetDataDocument")) {
    api->Get({.key = p_infoId, .documentId = p_id, .match = Copy(p_match), .receiver = std::move(p_callback)});
  }
}
void DataApiManager::ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback,
                                          const std::string& p_callbackId, const std::string& p_id,
                                          const std::string& p_dataApiId, const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "ListenToDataDocument")) {
    // Designated initializers must follow the order in which the request declares its fields, so a
    // new field has to be put in its place in each of these lists.
    api->Listen({.key = p_infoId,
                 .documentId = p_id,
                 .match = Copy(p_match),
                 .callbackId = p_callbackId,
                 .receiver = std::move(p_callback)});
  }
}
// Takes the callback id before the document id, while the stop for filtered collections takes the
// filter id first. All are strings, so the compiler won't notice a swap.
void DataApiManager::StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                                 const std::string& p_id, const std::string& p_dataApiId,
                                                 const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "StopListeningToDataDocument")) {
    // The empty receiver is passed for its type: it marks the request as one for a document.
    api->Stop({.key = p_infoId,
               .documentId = p_id,
               .match = Copy(p_match),
               .callbackId = p_callbackId,
               .receiver = DocumentCallback()});
  }
}

void DataApiManager::GetDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                       const std::string& p_dataApiId, const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "GetDataCollection")) {
    api->Get({.key = p_infoId, .match = Copy(p_match), .receiver = std::move(p_callback)});
  }
}
// No filter id is needed for a single read, as there is nothing to stop later.
void DataApiManager::GetDataCollectionWithFilters(const std::string& p_infoId, CollectionCallback p_callback,
                                                  const DataFilters& p_filters, const std::string& p_dataApiId,
                                                  const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "GetDataCollectionWithFilters")) {
    api->Get({.key = p_infoId, .filters = p_filters, .match = Copy(p_match), .receiver = std::move(p_callback)});
  }
}
void DataApiManager::ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                            const std::string& p_callbackId, const std::string& p_dataApiId,
                                            const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "ListenToDataCollection")) {
    api->Listen(
        {.key = p_infoId, .match = Copy(p_match), .callbackId = p_callbackId, .receiver = std::move(p_callback)});
  }
}
void DataApiManager::StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                                   const std::string& p_dataApiId, const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "StopListeningToDataCollection")) {
    api->Stop({.key = p_infoId, .match = Copy(p_match), .callbackId = p_callbackId, .receiver = CollectionCallback()});
  }
}
void DataApiManager::ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                       CollectionCallback p_callback, const std::string& p_callbackId,
                                                       const DataFilters& p_filters, const std::string& p_dataApiId,
                                                       const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "ListenToDataCollectionWithFilters")) {
    api->Listen({.key = p_infoId,
                 .filterId = p_id,
                 .filters = p_filters,
                 .match = Copy(p_match),
                 .callbackId = p_callbackId,
                 .receiver = std::move(p_callback)});
  }
}
// Names the filters by id and doesn't repeat them, so `p_id` must be the one given when the listen
// began.
void DataApiManager::StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                              const std::string& p_callbackId,
                                                              const std::string& p_dataApiId,
                                                              const MatchConfig* p_match) {
  if (auto* api = Api(p_dataApiId, "StopListeningToDataCollectionWithFilters")) {
    api->Stop({.key = p_infoId,
               .filterId = p_id,
               .match = Copy(p_match),
               .callbackId = p_callbackId,
               .receiver = CollectionCallback()});
  }
}

// Returns quietly where `Api` would raise. The flag alone isn't enough: `OnDestroy` ends the
// database manager without clearing it, so a late call must also ask whether an instance is left.
void DataApiManager::StopListening(const std::string& p_callbackId, const std::string& p_dataApiId) {
  DatabaseApi* api = Find(p_dataApiId);
  if (_isBuiltAndReady && api && DatabaseManager::HasInstance()) api->StopListening(p_callbackId);
}

// Gives a reference and not a copy; don't hold it beyond the removal of the key or a reset.
const Data& DataApiManager::DataOf(const std::string& p_infoId, const std::string& p_dataApiId) const {
  const auto* api = Api(p_dataApiId, "DataOf");
  if (!api) throw ArgumentError("there is no data API \"" + p_dataApiId + "\"");
  const Data* data = api->Find(p_infoId);
  if (!data) throw ArgumentError("the match database has no key \"" + p_infoId + "\"; see MatchKeys.cpp");
  return *data;
}

std::string DataApiManager::GetPathForCollection(const std::string& p_infoId, const std::string& p_dataApiId,
                                                 const MatchConfig* p_match) const {
  const auto* api = Api(p_dataApiId, "GetPathForCollection");
  return api ? api->GetPathForCollection(p_infoId, p_match) : std::string();
}

// Calls by path skip the data APIs, and with them the key table, the current match and the replay
// clock.
void DataApiManager::GetDataDocumentWithPath(const std::string& p_path, DocumentCallback p_callback) {
  Backend("GetDataResultWithPath").Get(p_path, {.receiver = std::move(p_callback)});
}
void DataApiManager::ListenToDataDocumentWithPath(const std::string& p_path, const std::string& p_callbackId,
                                                  DocumentCallback p_callback) {
  Backend("ListenToDataResultWithPath").Listen(p_path, {.callbackId = p_callbackId, .receiver = std::move(p_callback)});
}
// Sets no receiver, so the kind of listener rests on the request's default; the collection
// versions name theirs explicitly.
void DataApiManager::StopListeningToDataDocumentWithPath(const std::string& p_path, const std::string& p_callbackId) {
  Backend("StopListeningToDataResultWithPath").Stop(p_path, {.callbackId = p_callbackId});
}
void DataApiManager::GetDataCollectionWithPath(const std::string& p_path, CollectionCallback p_callback) {
  Backend("GetDataCollectionWithPath").Get(p_path, {.receiver = std::move(p_callback)});
}
void DataApiManager::ListenToDataCollectionWithPath(const std::string& p_path, const std::string& p_callbackId,
                                                    CollectionCallback p_callback) {
  Backend("ListenToDataCollectionWithPath")
      .Listen(p_path, {.callbackId = p_callbackId, .receiver = std::move(p_callback)});
}
void DataApiManager::StopListeningToDataCollectionWithPath(const std::string& p_path, const std::string& p_callbackId) {
  Backend("StopListeningToDataCollectionWithPath")
      .Stop(p_path, {.callbackId = p_callbackId, .receiver = CollectionCallback()});
}
// Path, filter id and callback id are adjacent strings, so a swapped pair compiles.
void DataApiManager::ListenToDataCollectionWithFiltersWithPath(const std::string& p_path, const std::string& p_id,
                                                               const std::string& p_callbackId,
                                                               CollectionCallback p_callback,
                                                               const DataFilters& p_filters) {
  Backend("ListenToDataCollectionWithFilters")
      .Listen(p_path,
              {.filterId = p_id, .filters = p_filters, .callbackId = p_callbackId, .receiver = std::move(p_callback)});
}
void DataApiManager::StopListeningToDataCollectionWithFiltersWithPath(const std::string& p_path,
                                                                      const std::string& p_id,
                                                                      const std::string& p_callbackId) {
  Backend("StopListeningToDataCollectionWithFilters")
      .Stop(p_path, {.filterId = p_id, .callbackId = p_callbackId, .receiver = CollectionCallback()});
}

}  // namespace orlax
