/*
 * Turns each request into a path and hands it to the backend. It keeps no record of listens: Stop
 * works out the path anew from the key, the table and the match. These must therefore be the same
 * as when Listen was called, and DatabaseApi sees to that by stopping before it changes them.
 */
#include "match_data/DatabaseApiV1Live.h"

#include <utility>

#include "engine/core/Log.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {
constexpr const char* s_suffix = "_Live";  // keeps the callback ids of the two modes apart
}

void DatabaseApiV1Live::Initialize(const std::string&, DataTablePtr p_dataToRetrieve) {
  _dataToRetrieve = std::move(p_dataToRetrieve);
}

std::string DatabaseApiV1Live::GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const {
  const auto found = _dataToRetrieve->find(p_infoId);
  if (found == _dataToRetrieve->end()) return {};
  const Data& data = found->second;
  // A match given by the caller wins; the current one only fills in for null. With neither,
  // PathFor gets null.
  if (!p_match && _match) p_match = &*_match;
  const std::string path = data.PathFor(p_match);
  return path.empty() ? path : path + data.LivePart();
}

std::string DatabaseApiV1Live::PathOf(const DataRequest& p_request) const {
  std::string path = GetPathForCollection(p_request.key, p_request.match ? &*p_request.match : nullptr);
  if (path.empty()) {
    if (_areLogsEnabled) {
      Log::Warning(
          "Warning in Orlax Database Api : you're trying to retrieve data that has not be given in the Build method " +
          p_request.key);
    }
  } else if (!p_request.documentId.empty() && _dataToRetrieve->at(p_request.key).hasItems) {
    path += "/" + p_request.documentId;
  }
  return path;
}

void DatabaseApiV1Live::Get(const DataRequest& p_request) {
  const std::string path = PathOf(p_request);
  if (path.empty()) {
    // A read has to be answered even when it leads nowhere, or the caller would wait forever.
    // Listen drops such a request silently.
    p_request.receiver.GiveNothing();
  } else {
    DatabaseManager::Instance()->Get(path, p_request);
  }
}

void DatabaseApiV1Live::Listen(const DataRequest& p_request) {
  const std::string path = PathOf(p_request);
  if (!path.empty()) DatabaseManager::Instance()->Listen(path, p_request.WithSuffix(s_suffix));
}

void DatabaseApiV1Live::Stop(const DataRequest& p_request) {
  const std::string path = PathOf(p_request);
  // Needs the same suffix as in Listen: "Board" was registered as "Board_Live" and is known to the
  // backend only by that id.
  if (!path.empty()) DatabaseManager::Instance()->Stop(path, p_request.WithSuffix(s_suffix));
}

}  // namespace orlax
