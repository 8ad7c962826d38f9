#include "match_data/replay/DatabaseCatchupData.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {
constexpr double LongestWait = 15;            // seconds that a read waits for the list of times
constexpr std::int64_t LongestLead = 10'000;  // milliseconds

/// Seconds until a copy is asked for again. A single lost answer is hardly noticed then.
double PauseAfter(int p_failures) {
  return std::min(0.25 * std::exp2(p_failures), 2.0);
}

}  // namespace

void DatabaseCatchupData::SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) {
  const bool wasFollowing = _following.IsRunning();
  StopFollowing();
  _hasItems = p_data.hasItems;
  _hasUpdate = p_data.hasUpdate;
  _timestampsPath = _hasUpdate || p_path.empty() ? p_path : p_path + "/synchro";
  _dataPath =
      p_path + (_hasUpdate ? "/synchro/{timestamp}" : "/synchro/data/{timestamp}") + (_hasItems ? "/items" : "");
  _callbackId = "CatchupData" + p_dataApiId + (_hasItems ? "True" : "False");
  if (wasFollowing) Initialize();
}

void DatabaseCatchupData::Initialize() {
  if (_following.IsRunning() || _timestampsPath.empty()) return;
  DatabaseManager::Instance()->ListenToDataDocument(_timestampsPath, _callbackId,
                                                    {*this, &DatabaseCatchupData::OnTimestampsReceived});
  _following = Follow();
}

void DatabaseCatchupData::StopFollowing() {
  if (_following.IsRunning() && DatabaseManager::HasInstance()) {
    DatabaseManager::Instance()->StopListeningToDataDocument(_timestampsPath, _callbackId);
  }
  _following.Cancel();
  _timestamps.reset();
  _shownVersion.reset();
  _next = {};
  _error.clear();
}

void DatabaseCatchupData::OnTimestampsReceived(const DataDocument& p_document) {
  if (p_document.Exists) {
    const Value* list = p_document.Content().Find(_hasUpdate ? "synchro.timestamps" : "timestamps");
    if (!list || !list->IsList()) return;  // the list that we have stays
    _timestamps = ReadRecord<std::vector<std::int64_t>>(*list);
    std::ranges::sort(*_timestamps);
  } else if (_timestamps) {
    return;
  } else {
    _timestamps.emplace();  // there are no copies
    _error = p_document.Error;
  }
  for (const auto& read : std::exchange(_pendingReads, {})) read();
}

std::optional<std::int64_t> DatabaseCatchupData::CurrentVersion() const {
  if (!_timestamps) return std::nullopt;
  if (_timestamps->empty()) return NoCopies;
  const auto next = std::ranges::upper_bound(*_timestamps, _clock.Now());
  return next == _timestamps->begin() ? *next : next[-1];
}

std::string DatabaseCatchupData::PathOf(std::int64_t p_version, const std::string& p_id) const {
  std::string path = _dataPath;
  path.replace(path.find("{timestamp}"), 11, std::to_string(p_version));
  return p_id.empty() || !_hasItems ? path : path + "/" + p_id;
}

Task<> DatabaseCatchupData::Follow() {
  const double latest = Time::RealSinceStart() + LongestWait;
  for (;;) {
    if (!_timestamps && Time::RealSinceStart() > latest) {
      DataDocument silence;
      silence.Error = "the database didn't say in time which copies there are";
      OnTimestampsReceived(silence);
    }
    ShowCurrentVersion();
    ReadAhead();
    co_await EndOfFrame();
  }
}

void DatabaseCatchupData::ShowCurrentVersion() {
  const auto version = CurrentVersion();
  if (version == _shownVersion) return;
  _shownVersion = version;
  if (!version) return;
  std::vector<std::string> ids;  // their listeners may start and end others
  for (const auto& [id, listeners] : _documentListeners) {
    if (!listeners.IsEmpty()) ids.push_back(id);
  }
  if (version == NoCopies) {
    for (const std::string& id : ids) _documentListeners[id].Call(NothingToShow<DataDocument>());
    _collectionListeners.Call(NothingToShow<DataCollection>());
    return;
  }
  const auto ahead = std::exchange(_next, {});
  for (const std::string& id : ids) {
    const auto known = ahead.documents.find(id);
    if (ahead.version == *version && known != ahead.documents.end() && known->second) {
      _documentListeners[id].Call(*known->second);
      continue;
    }
    const auto give = [this, id](const DataDocument& p_document) { _documentListeners[id].Call(p_document); };
    DatabaseManager::Instance()->GetDataDocument(PathOf(*version, id), IfStillShown<DataDocument>(*version, give));
  }
  if (!_collectionListeners.IsEmpty()) {
    const auto give = [this](const DataCollection& p_collection) { _collectionListeners.Call(p_collection); };
    DatabaseManager::Instance()->GetDataCollection(PathOf(*version), IfStillShown<DataCollection>(*version, give));
  }
}

void DatabaseCatchupData::ReadAhead() {
  if (!_shownVersion || _shownVersion == NoCopies || !_clock.IsRunning()) return;
  const std::int64_t now = _clock.Now();
  const auto next = std::ranges::upper_bound(*_timestamps, std::max(now, *_shownVersion));
  if (next == _timestamps->end() || *next > now + LongestLead) return;
  if (_next.version != *next) _next = {*next, {}};
  if (Time::RealSinceStart() < _next.notBefore) return;
  for (const auto& [id, listeners] : _documentListeners) {
    if (listeners.IsEmpty() || !_next.documents.try_emplace(id).second) continue;
    const auto keep = [this, version = *next, documentId = id](const DataDocument& p_document) {
      if (_next.version != version) return;
      if (p_document.Exists) {
        _next.documents[documentId] = p_document;
      } else {
        _next.documents.erase(documentId);
        _next.notBefore = Time::RealSinceStart() + PauseAfter(++_next.failures);
      }
    };
    DatabaseManager::Instance()->GetDataDocument(PathOf(*next, id), {*this, keep});
  }
}

template <class Answer>
Answer DatabaseCatchupData::NothingToShow() const {
  Answer nothing;
  nothing.Error = _error;
  return nothing;
}

template <class Answer, class Give>
Callback<const Answer&> DatabaseCatchupData::IfStillShown(std::int64_t p_version, Give p_give) {
  const auto answer = [this, p_give, p_version](const Answer& p_answer) {
    if (_shownVersion != p_version) return;
    if (p_answer.Error.empty()) {
      _failures = 0;
      p_give(p_answer);
    } else if (!_showingAgain.IsRunning()) {
      _showingAgain = ShowAgainLater();
    }
  };
  return Callback<const Answer&>(*this, answer);
}

Task<> DatabaseCatchupData::ShowAgainLater() {
  co_await RealSeconds(PauseAfter(++_failures));
  _shownVersion.reset();
}

// --- Documents

void DatabaseCatchupData::GetDataDocument(DocumentCallback p_callback, const std::string& p_id) {
  Initialize();
  if (IsWaitingForTimestamps()) {
    _pendingReads.push_back([this, p_callback, p_id] { GetDataDocument(p_callback, p_id); });
  } else if (const auto version = CurrentVersion(); version && version != NoCopies) {
    DatabaseManager::Instance()->GetDataDocument(PathOf(*version, p_id), std::move(p_callback));
  } else {
    p_callback(NothingToShow<DataDocument>());
  }
}

void DatabaseCatchupData::ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                                               const std::string& p_id) {
  Initialize();
  _documentListeners[p_id].Add(p_callbackId, std::move(p_callback));
  if (!_shownVersion) return;
  // The others have this version already.
  const auto give = [this, p_callbackId, p_id](const DataDocument& p_document) {
    _documentListeners[p_id].CallOne(p_callbackId, p_document);
  };
  if (_shownVersion == NoCopies) {
    give(NothingToShow<DataDocument>());
  } else {
    DatabaseManager::Instance()->GetLastDocument(IfStillShown<DataDocument>(*_shownVersion, give),
                                                 PathOf(*_shownVersion, p_id));
  }
}

void DatabaseCatchupData::StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) {
  _documentListeners[p_id].Remove(p_callbackId);
}

// --- Collections

void DatabaseCatchupData::GetDataCollection(CollectionCallback p_callback) {
  Initialize();
  if (IsWaitingForTimestamps()) {
    _pendingReads.push_back([this, p_callback] { GetDataCollection(p_callback); });
  } else if (const auto version = CurrentVersion(); version && version != NoCopies) {
    DatabaseManager::Instance()->GetDataCollection(PathOf(*version), std::move(p_callback));
  } else {
    p_callback(NothingToShow<DataCollection>());
  }
}

void DatabaseCatchupData::ListenToDataCollection(CollectionCallback p_callback, const std::string& p_callbackId) {
  Initialize();
  _collectionListeners.Add(p_callbackId, std::move(p_callback));
  if (!_shownVersion) return;
  const auto give = [this, p_callbackId](const DataCollection& p_collection) {
    _collectionListeners.CallOne(p_callbackId, p_collection);
  };
  if (_shownVersion == NoCopies) {
    give(NothingToShow<DataCollection>());
  } else {
    DatabaseManager::Instance()->GetDataCollection(PathOf(*_shownVersion),
                                                   IfStillShown<DataCollection>(*_shownVersion, give));
  }
}

void DatabaseCatchupData::StopListeningToDataCollection(const std::string& p_callbackId) {
  _collectionListeners.Remove(p_callbackId);
}

// --- Resets

void DatabaseCatchupData::ResetData() {
  _clock.Reset();
  _pendingReads.clear();
  ResetListenersForDocuments();
  ResetListenersForCollections();
  _timestampsPath.clear();
}

void DatabaseCatchupData::ResetListenersForDocuments() {
  StopFollowing();
  _documentListeners.clear();
}

void DatabaseCatchupData::ResetListenersForCollections() {
  _collectionListeners.Clear();
}

}  // namespace orlax
