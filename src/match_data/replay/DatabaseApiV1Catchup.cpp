/*
 * Answers requests in catchup mode by passing them to the handler of their key. `Initialize` makes
 * the handlers from the table, `SetCurrentMatchConfig` gives them their paths, and `SetTimestamp`
 * brings the replay time to all of them. For a key without a handler, `Get` answers with nothing,
 * while `Listen` and `Stop` do nothing.
 */
#include "match_data/replay/DatabaseApiV1Catchup.h"

#include <utility>

#include "engine/core/Log.h"
#include "match_data/replay/DatabaseCatchupData.h"
#include "match_data/replay/DatabaseNoCatchupData.h"
#include "match_data/replay/DatabaseTimestampedData.h"

namespace orlax {

namespace {
constexpr const char* s_suffix = "_Catchup";  // keeps the callback ids of the two modes apart
}

DatabaseApiV1Catchup::DatabaseApiV1Catchup() = default;
DatabaseApiV1Catchup::~DatabaseApiV1Catchup() = default;

void DatabaseApiV1Catchup::Initialize(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve) {
  _dataApiId = p_dataApiId;
  _data = std::move(p_dataToRetrieve);
  for (const auto& [infoId, data] : *_data) AddHandler(infoId, data);
}

// The new handler has no path yet; `SetPathOf` gives it one. A handler that the key already had is
// destroyed.
void DatabaseApiV1Catchup::AddHandler(const std::string& p_infoId, const Data& p_data) {
  std::unique_ptr<DatabaseDataManager>& handler = _handlers[p_infoId];
  switch (p_data.infosType) {
    case DataType::catchup:
      handler = std::make_unique<DatabaseCatchupData>();
      break;
    case DataType::timestamped:
      handler = std::make_unique<DatabaseTimestampedData>();
      break;
    case DataType::noCatchup:
      handler = std::make_unique<DatabaseNoCatchupData>();
      break;
  }
}

void DatabaseApiV1Catchup::SetPathOf(const std::string& p_infoId, const Data& p_data) {
  // Needs the key's handler, as `at` throws without one. Before a match is set, the path is made
  // from null.
  _handlers.at(p_infoId)->SetPath(p_data.PathFor(_match ? &*_match : nullptr), p_data, _dataApiId);
}

void DatabaseApiV1Catchup::ResetData() {
  for (const auto& [infoId, handler] : _handlers) handler->ResetData();
}

void DatabaseApiV1Catchup::ResetListeners() {
  for (const auto& [infoId, handler] : _handlers) handler->ResetListeners();
}

void DatabaseApiV1Catchup::SetCurrentMatchConfig(const MatchConfig& p_match) {
  _match = p_match;
  for (const auto& [infoId, data] : *_data) SetPathOf(infoId, data);
}

void DatabaseApiV1Catchup::AddDataToRetrieve(const std::string& p_infoId, const Data& p_data,
                                             std::int64_t p_timestamp) {
  // The old handler is reset before `AddHandler` replaces it. The new one then gets its path first
  // and its time after that.
  if (_handlers.contains(p_infoId)) _handlers.at(p_infoId)->ResetData();  // its place changed
  AddHandler(p_infoId, p_data);
  SetPathOf(p_infoId, p_data);
  _handlers.at(p_infoId)->SetTimestamp({p_timestamp, p_timestamp, -1});
}

void DatabaseApiV1Catchup::RemoveDataToRetrieve(const std::string& p_infoId) {
  const auto found = _handlers.find(p_infoId);
  if (found == _handlers.end()) return;
  // Lets the handler end its listens before it is destroyed.
  found->second->ResetData();
  _handlers.erase(found);
}

void DatabaseApiV1Catchup::SetTimestamp(const ReplayTime& p_time) {
  for (const auto& [infoId, handler] : _handlers) handler->SetTimestamp(p_time);
}

DatabaseDataManager* DatabaseApiV1Catchup::HandlerOf(const DataRequest& p_request) const {
  // The warning doesn't end the request: it goes on to the handler of the current match.
  if (p_request.match && _logs) {
    Log::Warning("Warning in Orlax Database Api : gettings infos from another matchis not available in catchup mode " +
                 p_request.key);
  }
  const auto found = _handlers.find(p_request.key);
  if (found != _handlers.end()) return found->second.get();
  if (_logs) {
    Log::Warning(
        "Warning in Orlax Database Api : you're trying to retrieve data that has not be given in the Build method " +
        p_request.key);
  }
  return nullptr;
}

void DatabaseApiV1Catchup::Get(const DataRequest& p_request) {
  if (auto* handler = HandlerOf(p_request)) {
    handler->Get(p_request);
  } else {
    // The receiver gets an answer even without a handler, so nobody waits in vain.
    p_request.receiver.GiveNothing();
  }
}

void DatabaseApiV1Catchup::Listen(const DataRequest& p_request) {
  // `Stop` must add the same suffix, or the handler wouldn't find the listener again.
  if (auto* handler = HandlerOf(p_request)) handler->Listen(p_request.WithSuffix(s_suffix));
}

void DatabaseApiV1Catchup::Stop(const DataRequest& p_request) {
  if (auto* handler = HandlerOf(p_request)) handler->Stop(p_request.WithSuffix(s_suffix));
}

// Asks the table and not the handlers. Unlike in `Get`, another match is respected here: the given
// one goes first, then the current one, then null. An unknown key gives an empty path.
std::string DatabaseApiV1Catchup::GetPathForCollection(const std::string& p_infoId, const MatchConfig* p_match) const {
  const auto found = _data->find(p_infoId);
  if (found == _data->end()) return {};
  return found->second.PathFor(p_match ? p_match : _match ? &*_match : nullptr);
}

}  // namespace orlax
