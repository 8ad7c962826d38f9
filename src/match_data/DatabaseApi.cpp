/*
 * Keeps the list of listens and passes requests to one of two managers, chosen by the mode. Both
 * managers share one key table and hear of each change of match or key, so either can take over.
 * When the match or a key's place changes, the listens concerned are stopped under the old state,
 * the state is changed, and Resume starts them again. A change of mode starts them in the new
 * manager first and then stops them in the old one.
 */
#include "match_data/DatabaseApi.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "match_data/DatabaseApiV1Live.h"
#include "match_data/replay/DatabaseApiV1Catchup.h"

namespace orlax {

namespace {

void StopAll(DatabaseApiV1Manager& p_manager, const std::vector<std::shared_ptr<const DataRequest>>& p_listens) {
  for (const auto& listen : p_listens) p_manager.Stop(*listen);
}

}  // namespace

// The order of the managers has to follow the values of RequestMode, since Current() uses the mode
// as index: Live is 0, Catchup is 1. A null table is replaced by an empty one.
DatabaseApi::DatabaseApi(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve)
    : _dataToRetrieve(p_dataToRetrieve ? std::move(p_dataToRetrieve) : std::make_shared<DataTable>()),
      _managers{std::make_unique<DatabaseApiV1Live>(), std::make_unique<DatabaseApiV1Catchup>()} {
  for (const auto& manager : _managers) manager->Initialize(p_dataApiId, _dataToRetrieve);
}

void DatabaseApi::EnableLogs(bool p_enabled) {
  for (const auto& manager : _managers) manager->EnableLogs(p_enabled);
}

void DatabaseApi::ResetData() {
  _listens.clear();
  _match.reset();
  _mode = RequestMode::Live;
  for (const auto& manager : _managers) manager->ResetData();
}

void DatabaseApi::ResetListeners() {
  _listens.clear();
  for (const auto& manager : _managers) manager->ResetListeners();
}

void DatabaseApi::SetCurrentMatchConfig(const MatchConfig& p_match) {
  if (_match == p_match) return;
  for (const auto& [infoId, data] : *_dataToRetrieve) data.PathFor(&p_match);  // may raise, before anything changes
  _match = p_match;
  const Listens moving = _listens;
  // Has to come before the managers learn of the new match. The live manager works out the path
  // again when it stops, so a listen made for match A would otherwise be looked up under match B
  // and go on at A.
  StopAll(Current(), moving);
  for (const auto& manager : _managers) manager->SetCurrentMatchConfig(p_match);
  Resume(moving);
}

void DatabaseApi::AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp) {
  const auto known = _dataToRetrieve->find(p_infoId);
  if (known != _dataToRetrieve->end() && known->second == p_data) return;
  // Found and stopped while the table still holds the old place, because the path to stop comes
  // from there. For a new key this finds listens that were made before it existed or that outlived
  // its removal.
  const Listens moving = ListensTo(p_infoId);
  StopAll(Current(), moving);
  (*_dataToRetrieve)[p_infoId] = p_data;
  for (const auto& manager : _managers) manager->AddDataToRetrieve(p_infoId, p_data, p_timestamp);
  Resume(moving);
}

void DatabaseApi::RemoveDataToRetrieve(const std::string& p_infoId) {
  if (!Find(p_infoId)) return;
  // Stops them at the manager but leaves them in _listens, which is how AddDataToRetrieve can
  // resume them when the key comes back. The table entry goes last, as the managers expect to find
  // it still there.
  StopAll(Current(), ListensTo(p_infoId));
  for (const auto& manager : _managers) manager->RemoveDataToRetrieve(p_infoId);
  _dataToRetrieve->erase(p_infoId);
}

const Data* DatabaseApi::Find(const std::string& p_infoId) const {
  const auto found = _dataToRetrieve->find(p_infoId);
  return found == _dataToRetrieve->end() ? nullptr : &found->second;
}

void DatabaseApi::SetToLiveMode() {
  if (_mode != RequestMode::Live) SetMode(RequestMode::Live, {});
}

void DatabaseApi::SetToCatchupMode(const ReplayTime& p_time) {
  if (_mode == RequestMode::Catchup) {
    Current().SetTimestamp(p_time);
  } else {
    SetMode(RequestMode::Catchup, p_time);
  }
}

void DatabaseApi::SetMode(RequestMode p_mode, const ReplayTime& p_time) {
  // Taken before the mode changes, since Current() means the other manager afterwards.
  DatabaseApiV1Manager& before = Current();
  _mode = p_mode;
  const Listens moving = _listens;
  Current().SetTimestamp(p_time);
  Resume(moving);
  // Uses the copy and not _listens: a callback during Resume may have stopped a listen, which
  // reached the new manager only, and the old one has to let go of it too.
  StopAll(before, moving);
}

// --- Listens

void DatabaseApi::Listen(const DataRequest& p_request) {
  if (p_request.match) GetPathForCollection(p_request.key, &*p_request.match);  // may raise, before anything changes
  const auto listen = std::make_shared<const DataRequest>(p_request);
  // Entered before the manager is asked, because the first answer may come within that call and
  // its callback may stop this listen. The local pointer keeps the request alive if that happens.
  _listens.push_back(listen);
  Current().Listen(*listen);
}

void DatabaseApi::Stop(const DataRequest& p_request) {
  const auto isMeant = [&](const auto& p_listen) { return p_listen->IsSameListen(p_request); };
  // Removes one entry at most, the oldest that matches. The manager is asked to stop even if none
  // was found.
  const auto found = std::ranges::find_if(_listens, isMeant);
  if (found != _listens.end()) _listens.erase(found);
  Current().Stop(p_request);
}

void DatabaseApi::StopListening(const std::string& p_callbackId) {
  Listens stopped;
  // Takes them off the list first and stops them afterwards, whatever their key, match or filters.
  std::erase_if(_listens, [&](const auto& p_listen) {
    if (p_listen->callbackId != p_callbackId) return false;
    stopped.push_back(p_listen);
    return true;
  });
  StopAll(Current(), stopped);
}

DatabaseApi::Listens DatabaseApi::ListensTo(const std::string& p_infoId) const {
  Listens found;
  std::ranges::copy_if(_listens, std::back_inserter(found),
                       [&](const auto& p_listen) { return p_listen->key == p_infoId; });
  return found;
}

void DatabaseApi::Resume(const Listens& p_listens) {
  // Each may be answered at once, and stop or start others.
  for (const auto& listen : p_listens) {
    // Compares addresses, not contents. If a callback stopped a listen and made an equal one, the
    // new one has its own address and has been started already, so the old one is passed over.
    if (std::ranges::find(_listens, listen) != _listens.end()) Current().Listen(*listen);
  }
}

}  // namespace orlax
