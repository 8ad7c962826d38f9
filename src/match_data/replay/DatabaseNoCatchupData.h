/*
 * Hands each request for one key straight to the shared database manager, under the key's path or
 * that of one document below it. Nothing is kept here but the path, so the replay clock and a
 * reset of the listeners have no effect, and SetPath has to come before the first request.
 */
#pragma once

#include <string>

#include "match_data/DatabaseDataManager.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

/// Serves a key that is read in the same way on the replay clock as live.
class DatabaseNoCatchupData final : public DatabaseDataManager {
 public:
  void ResetData() override { _path.clear(); }
  void ResetListeners() override {}
  void SetPath(const std::string& p_path, const Data&, const std::string&) override { _path = p_path; }
  void SetTimestamp(const ReplayTime&) override {}

  void Get(const DataRequest& p_request) override {
    // A receiver of a document is served by GetLastDocument, one of a collection by a plain read.
    if (p_request.receiver.WantsDocument()) {
      DatabaseManager::Instance()->GetLastDocument(p_request.receiver.ForDocument(), PathOf(p_request));
    } else {
      DatabaseManager::Instance()->Get(PathOf(p_request), p_request);
    }
  }
  void Listen(const DataRequest& p_request) override {
    DatabaseManager::Instance()->Listen(PathOf(p_request), p_request);
  }
  void Stop(const DataRequest& p_request) override { DatabaseManager::Instance()->Stop(PathOf(p_request), p_request); }

 private:
  std::string PathOf(const DataRequest& p_request) const {
    // Path "a/b" with document id "7" gives "a/b/7"; with an empty id it stays "a/b".
    return p_request.documentId.empty() ? _path : _path + "/" + p_request.documentId;
  }

  std::string _path;
};

}  // namespace orlax
