#include "match_data/DatabaseApi.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "match_data/DatabaseApiV1Live.h"
#include "match_data/replay/DatabaseApiV1Catchup.h"

namespace orlax {

namespace {

std::optional<MatchConfig> Copy(const MatchConfig* p_match) {
  return p_match ? std::optional(*p_match) : std::nullopt;
}

}  // namespace

DatabaseApi::DatabaseApi(const std::string& p_dataApiId, DataTablePtr p_dataToRetrieve)
    : _dataToRetrieve(p_dataToRetrieve ? std::move(p_dataToRetrieve) : std::make_shared<DataTable>()),
      _managers{std::make_unique<DatabaseApiV1Live>(), std::make_unique<DatabaseApiV1Catchup>()} {
  for (const auto& manager : _managers) manager->Initialize(p_dataApiId, _dataToRetrieve);
}

void DatabaseApi::EnableLogs(bool p_enabled) {
  for (const auto& manager : _managers) manager->EnableLogs(p_enabled);
}

void DatabaseApi::ResetData() {
  _registrations.clear();
  _match.reset();
  _mode = RequestMode::Live;
  for (const auto& manager : _managers) manager->ResetData();
}

void DatabaseApi::SetCurrentMatchConfig(const MatchConfig& p_match) {
  if (_match == p_match) return;
  for (const auto& [infoId, data] : *_dataToRetrieve) data.PathFor(&p_match);  // may raise, before anything changes
  _match = p_match;
  const auto moving = _registrations;
  Current().Stop(moving);
  for (const auto& manager : _managers) manager->SetCurrentMatchConfig(p_match);
  Resume(moving);
}

void DatabaseApi::AddDataToRetrieve(const std::string& p_infoId, const Data& p_data, std::int64_t p_timestamp) {
  const auto known = _dataToRetrieve->find(p_infoId);
  if (known != _dataToRetrieve->end() && known->second == p_data) return;
  const auto moving = ListensTo(p_infoId);
  Current().Stop(moving);
  (*_dataToRetrieve)[p_infoId] = p_data;
  for (const auto& manager : _managers) manager->AddDataToRetrieve(p_infoId, p_data, p_timestamp);
  Resume(moving);
}

void DatabaseApi::RemoveDataToRetrieve(const std::string& p_infoId) {
  if (!Find(p_infoId)) return;
  Current().Stop(ListensTo(p_infoId));
  for (const auto& manager : _managers) manager->RemoveDataToRetrieve(p_infoId);
  _dataToRetrieve->erase(p_infoId);
}

std::vector<RegisterInfo> DatabaseApi::ListensTo(const std::string& p_infoId) const {
  std::vector<RegisterInfo> found;
  std::ranges::copy_if(_registrations, std::back_inserter(found),
                       [&](const RegisterInfo& p_info) { return p_info.InfoId == p_infoId; });
  return found;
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
  DatabaseApiV1Manager& before = Current();
  _mode = p_mode;
  const auto registrations = _registrations;
  Current().SetTimestamp(p_time);
  Resume(registrations);
  before.Stop(registrations);
}

void DatabaseApi::Resume(const std::vector<RegisterInfo>& p_registrations) {
  // Each may be answered at once, and stop or start others.
  for (const RegisterInfo& info : p_registrations) {
    if (std::ranges::find(_registrations, info.Number, &RegisterInfo::Number) != _registrations.end()) {
      Current().Replay({info});
    }
  }
}

void DatabaseApi::ListenToDataDocument(const std::string& p_infoId, DocumentCallback p_callback,
                                       const std::string& p_callbackId, const std::string& p_id,
                                       const MatchConfig* p_match) {
  Listen({.InfoId = p_infoId,
          .IsRegisteredToDocument = true,
          .CallbackDocument = std::move(p_callback),
          .CallbackId = p_callbackId,
          .ValueId = p_id,
          .MatchConfig = Copy(p_match)});
}
void DatabaseApi::StopListeningToDataDocument(const std::string& p_infoId, const std::string& p_callbackId,
                                              const std::string& p_id, const MatchConfig* p_match) {
  StopListening({.InfoId = p_infoId,
                 .IsRegisteredToDocument = true,
                 .CallbackId = p_callbackId,
                 .ValueId = p_id,
                 .MatchConfig = Copy(p_match)});
}

void DatabaseApi::ListenToDataCollection(const std::string& p_infoId, CollectionCallback p_callback,
                                         const std::string& p_callbackId, const MatchConfig* p_match) {
  Listen({.InfoId = p_infoId,
          .CallbackQuery = std::move(p_callback),
          .CallbackId = p_callbackId,
          .MatchConfig = Copy(p_match)});
}
void DatabaseApi::StopListeningToDataCollection(const std::string& p_infoId, const std::string& p_callbackId,
                                                const MatchConfig* p_match) {
  StopListening({.InfoId = p_infoId, .CallbackId = p_callbackId, .MatchConfig = Copy(p_match)});
}

void DatabaseApi::ListenToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                    CollectionCallback p_callback, const std::string& p_callbackId,
                                                    const DataFilters& p_filters, const MatchConfig* p_match) {
  Listen({.InfoId = p_infoId,
          .FilterName = p_id,
          .CallbackQuery = std::move(p_callback),
          .CallbackId = p_callbackId,
          .MatchConfig = Copy(p_match),
          .Filters = p_filters});
}
void DatabaseApi::StopListeningToDataCollectionWithFilters(const std::string& p_infoId, const std::string& p_id,
                                                           const std::string& p_callbackId,
                                                           const MatchConfig* p_match) {
  StopListening({.InfoId = p_infoId, .FilterName = p_id, .CallbackId = p_callbackId, .MatchConfig = Copy(p_match)});
}

void DatabaseApi::Listen(RegisterInfo p_info) {
  // May raise, before anything changes.
  if (p_info.MatchConfig) Current().GetPathForCollection(p_info.InfoId, &*p_info.MatchConfig);
  p_info.Number = ++_registrationCount;
  _registrations.push_back(p_info);
  Current().Replay({p_info});
}

void DatabaseApi::StopListening(const RegisterInfo& p_info) {
  const auto found = std::ranges::find_if(_registrations, [&](const RegisterInfo& p_other) {
    return p_other.InfoId == p_info.InfoId && p_other.FilterName == p_info.FilterName &&
           p_other.CallbackId == p_info.CallbackId && p_other.ValueId == p_info.ValueId &&
           p_other.MatchConfig == p_info.MatchConfig;
  });
  if (found != _registrations.end()) _registrations.erase(found);
  Current().Stop({p_info});
}

void DatabaseApi::StopListening(const std::string& p_callbackId) {
  const auto isMeant = [&](const RegisterInfo& p_info) { return p_info.CallbackId == p_callbackId; };
  std::vector<RegisterInfo> stopped;
  std::ranges::copy_if(_registrations, std::back_inserter(stopped), isMeant);
  std::erase_if(_registrations, isMeant);
  Current().Stop(stopped);
}

void DatabaseApi::ResetListenersForDocuments() {
  _registrations.clear();
  for (const auto& manager : _managers) manager->ResetListenersForDocuments();
}
void DatabaseApi::ResetListenersForCollections() {
  _registrations.clear();
  for (const auto& manager : _managers) manager->ResetListenersForCollections();
}

}  // namespace orlax
