#pragma once

#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "match_data/DatabaseDataManager.h"
#include "match_data/Subscribers.h"
#include "match_data/replay/LiveStates.h"
#include "match_data/replay/ReplayClock.h"

namespace orlax {

/// Serves a key of which the database keeps one copy for each time of a list: everybody sees the latest copy that is
/// not after the replay clock. Before the first one they see the first. While there is none, the live state takes their
/// place, with each of its changes at the time at which it came. Copies are read whole: filters have no effect here.
///
/// The copy that comes next is read some seconds before its time, so that the score changes with the ball however slow
/// the database is. One that could not be read is asked for again. One that is still missing after some seconds may
/// never be written: who has seen none before it hears that there is nothing.
class DatabaseCatchupData final : public DatabaseDataManager {
 public:
  ~DatabaseCatchupData() override { ClearParts(); }

  void ResetData() override;
  void ResetListeners() override;
  void SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) override;
  void SetTimestamp(const ReplayTime& p_time) override { _clock.Set(p_time.catchupData, p_time.speed); }

  void Get(const DataRequest& p_request) override;
  void Listen(const DataRequest& p_request) override;
  void Stop(const DataRequest& p_request) override;

 private:
  /// What the database has for one time.
  struct Copy {
    std::optional<DataAnswer> content;
    bool isAskedFor = false;
    int failures = 0;        // in a row
    double notBefore = 0;    // real seconds, after a failure
    bool isGivenUp = false;  // though it may still come
  };
  /// What some of the listeners follow: one document, or the whole collection.
  struct Part {
    explicit Part(const DataRequest& p_request) : request(p_request), subscribers(p_request.key) {}
    /// Whether both copies are there, and no other one.
    bool IsSettled(std::int64_t p_time, std::optional<std::int64_t> p_next) const;
    void Send(const DataAnswer& p_answer);
    void Forget();

    DataRequest request;   // of the first of them
    bool isKnown = false;  // they have seen something of it
    Subscribers subscribers;
    std::map<std::int64_t, std::shared_ptr<Copy>> copies;  // by time: the one that is shown, and the next one
    // In place of copies
    std::shared_ptr<LiveStates> live;
    LiveStates::State liveState;  // that they have seen
  };

  void Initialize();
  void StopFollowing();
  void OnTimestampsReceived(const DataDocument& p_document);
  bool IsWaitingForTimestamps() const { return _following.IsRunning() && !_timestamps; }
  Task<> Follow();
  void ShowCurrentCopy();
  void ShowLiveStates();
  void Read(const std::shared_ptr<Part>& p_part, std::int64_t p_time);
  /// The time of the copy to show, or `NoCopies`; none while nobody knows.
  std::optional<std::int64_t> CurrentTime() const;
  /// The time of the copy after that, when it comes soon.
  std::optional<std::int64_t> NextTime() const;
  std::string PathOf(std::int64_t p_time, const std::string& p_documentId) const;
  /// Null when nobody follows it.
  std::shared_ptr<Part> FindPart(const DataRequest& p_request) const;
  void ClearParts();

  std::string _callbackId;
  std::string _timestampsPath;
  std::string _dataPath;  // of one copy, with "{timestamp}"
  std::string _livePath;
  bool _hasItems = false;
  bool _hasUpdate = false;

  ReplayClock _clock;
  static constexpr std::int64_t NoCopies = std::numeric_limits<std::int64_t>::min();
  std::optional<std::vector<std::int64_t>> _timestamps;  // ascending; none until the database has answered
  bool _hadNoCopies = false;                             // so that the live state tells what was before the first one
  std::string _error;                                    // why there are none, if the database is to blame
  std::optional<std::int64_t> _shownTime;
  Task<> _following;

  std::vector<std::shared_ptr<Part>> _parts;
  std::vector<DataRequest> _pendingReads;  // asked for before the times were known
};

}  // namespace orlax
