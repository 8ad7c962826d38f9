#include "match_data/DatabaseApiV1Live.h"

#include <utility>

#include "engine/core/Log.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {

/// Keeps the backend's listeners of this mode apart from those of the replay clock.
std::string InLiveMode(const std::string& p_callbackId) {
  return p_callbackId + "_Live";
}

}  // namespace

void DatabaseApiV1Live::Initialize(const std::string&, DataTablePtr p_dataToRetrieve) {
  _dataToRetrieve = std::move(p_dataToRetrieve);
}

std::string DatabaseApiV1Live::GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const {
  const auto found = _dataToRetrieve->find(p_infoId);
  if (found == _dataToRetrieve->end()) return {};
  const Data& data = found->second;
  if (!p_match && _match) p_match = &*_match;
  std::string path = data.PathFor(p_match);
  if (path.empty()) return path;
  if (data.infosType == DataType::catchup && !data.hasUpdate) path += data.hasItems ? "/live/items" : "/live";
  return path;
}

std::string DatabaseApiV1Live::GetPathForDocument(const std::string& p_infoId, const std::string& p_id,
                                                  const MatchConfig* p_match) const {
  std::string path = GetPathForCollection(p_infoId, p_match);
  if (!path.empty() && !p_id.empty() && _dataToRetrieve->at(p_infoId).hasItems) path += "/" + p_id;
  return path;
}

DatabaseManager* DatabaseApiV1Live::BackendFor(const std::string& p_path, const std::string& p_infoId) const {
  if (!p_path.empty()) return DatabaseManager::Instance();
  if (_areLogsEnabled) {
    Log::Warning(
        "Warning in Orlax Database Api : you're trying to retrieve data that has not be given in the Build "
        "method " +
        p_infoId);
  }
  return nullptr;
}

void DatabaseApiV1Live::GetDataDocument(const std::string& p_infoId, DocumentCallback p_callback,
                                        const std::string& p_id, const MatchConfig* p_match) {
  const std::string path = GetPathForDocument(p_infoId, p_id, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->GetDataDocument(path, std::move(p_callback));
  } else {
    p_callback(DataDocument());
  }
}

void DatabaseApiV1Live::ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback,
                                             const std::string& p_callbackId, const std::string& p_id,
                                             const MatchConfig* p_match) {
  const std::string path = GetPathForDocument(p_infoId, p_id, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->ListenToDataDocument(path, InLiveMode(p_callbackId), std::move(p_callback));
  }
}

void DatabaseApiV1Live::StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                                    const std::string& p_id, const MatchConfig* p_match) {
  const std::string path = GetPathForDocument(p_infoId, p_id, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) backend->StopListeningToDataDocument(path, InLiveMode(p_callbackId));
}

void DatabaseApiV1Live::GetDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                          const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->GetDataCollection(path, std::move(p_callback));
  } else {
    p_callback(DataCollection());
  }
}

void DatabaseApiV1Live::GetDataCollectionWithFilters(const std::string& p_infoId, CollectionCallback p_callback,
                                                     const DataFilters& p_filters, const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->GetFilterDataCollection(path, std::move(p_callback), p_filters);
  } else {
    p_callback(DataCollection());
  }
}

void DatabaseApiV1Live::ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                               const std::string& p_callbackId, const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->ListenToDataCollection(path, InLiveMode(p_callbackId), std::move(p_callback), false);
  }
}

void DatabaseApiV1Live::StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                                      const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->StopListeningToDataCollection(path, InLiveMode(p_callbackId));
  }
}

void DatabaseApiV1Live::ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                          CollectionCallback p_callback,
                                                          const std::string& p_callbackId, const DataFilters& p_filters,
                                                          const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->ListenToDataCollectionWithFilters(path, p_id, InLiveMode(p_callbackId), std::move(p_callback), p_filters,
                                               false);
  }
}

void DatabaseApiV1Live::StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                                 const std::string& p_callbackId,
                                                                 const MatchConfig* p_match) {
  const std::string path = GetPathForCollection(p_infoId, p_match);
  if (auto* backend = BackendFor(path, p_infoId)) {
    backend->StopListeningToDataCollectionWithFilters(path, p_id, InLiveMode(p_callbackId));
  }
}

}  // namespace orlax
