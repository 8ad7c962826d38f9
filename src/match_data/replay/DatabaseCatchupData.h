#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "match_data/DatabaseDataManager.h"
#include "match_data/replay/ReplayClock.h"
#include "match_data/replay/ReplayListeners.h"

namespace orlax {

/// Serves a key of which the database keeps one copy for each time of a list: everybody sees the latest copy that is
/// not after the replay clock. Before the first one they see the first; when there is none, they hear so once.
///
/// The copy that comes next is read some seconds before its time, so that the score changes with the ball however slow
/// the database is.
class DatabaseCatchupData final : public DatabaseDataManager {
 public:
  void ResetData() override;
  void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) override;
  void SetTimestamp(const ReplayTime& p_time) override { _clock.Set(p_time.catchupData, p_time.speed); }

  void GetDataDocument(DocumentCallback p_callback, const std::string& p_id) override;
  void ListenToDataDocument(DocumentCallback p_callback, const std::string& p_callbackId,
                            const std::string& p_id) override;
  void StopListeningToDataDocument(const std::string& p_callbackId, const std::string& p_id) override;

  void GetDataCollection(CollectionCallback p_callback) override;
  /// Copies are read whole: filters have no effect here.
  void GetDataCollectionWithFilters(CollectionCallback p_callback, const DataFilters&) override {
    GetDataCollection(std::move(p_callback));
  }
  void ListenToDataCollection(CollectionCallback p_callback, const std::string& p_callbackId) override;
  void StopListeningToDataCollection(const std::string& p_callbackId) override;
  void ListenToDataCollectionWithFilters(const std::string& p_id, CollectionCallback p_callback,
                                         const std::string& p_callbackId, const DataFilters&) override {
    ListenToDataCollection(std::move(p_callback), p_callbackId + p_id);
  }
  void StopListeningToDataCollectionWithFilters(const std::string& p_id, const std::string& p_callbackId) override {
    StopListeningToDataCollection(p_callbackId + p_id);
  }

  void ResetListenersForDocuments() override;
  void ResetListenersForCollections() override;

 private:
  void Initialize();
  void StopFollowing();
  void OnTimestampsReceived(const DataDocument& p_document);
  bool IsWaitingForTimestamps() const { return _following.IsRunning() && !_timestamps; }
  Task<> Follow();
  void ShowCurrentVersion();
  void ReadAhead();
  Task<> ShowAgainLater();
  /// Gives the answer for a version on, unless a newer one is shown by now. One that failed is asked for again.
  template <class Answer, class Give>
  Callback<const Answer&> IfStillShown(std::int64_t p_version, Give p_give);
  /// The time of the copy to show, or `NoCopies`; none while nobody knows.
  std::optional<std::int64_t> CurrentVersion() const;
  template <class Answer>
  Answer NothingToShow() const;
  std::string PathOf(std::int64_t p_version, const std::string& p_id = {}) const;

  std::string _callbackId;
  std::string _timestampsPath;
  std::string _dataPath;  // of one copy, with "{timestamp}"
  bool _hasItems = false;
  bool _hasUpdate = false;

  ReplayClock _clock;
  static constexpr std::int64_t NoCopies = std::numeric_limits<std::int64_t>::min();
  std::optional<std::vector<std::int64_t>> _timestamps;  // ascending; none until the database has answered
  std::string _error;                                    // why there are none, if the database is to blame
  std::optional<std::int64_t> _shownVersion;
  struct {
    std::int64_t version = NoCopies;
    std::map<std::string, std::optional<DataDocument>> documents;  // by id; none while they are read
    int failures = 0;
    double notBefore = 0;  // real seconds, after a failure
  } _next;
  Task<> _following;
  Task<> _showingAgain;
  int _failures = 0;  // since the last answer for the copy that is shown

  std::map<std::string, ReplayListeners<DocumentCallback>> _documentListeners;  // by document id, which may be empty
  ReplayListeners<CollectionCallback> _collectionListeners;
  std::vector<std::function<void()>> _pendingReads;  // asked for before the times were known
};

}  // namespace orlax
