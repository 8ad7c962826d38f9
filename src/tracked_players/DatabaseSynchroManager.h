#pragma once

#include <cstdint>
#include <string>

#include "tracked_players/Kickoffs.h"
#include "tracked_players/TimestampController.h"

namespace orlax {

/// Keeps a data API on the clock: everybody reads the match as it was at the time that is shown. Lets it go back to
/// live mode at its end.
///
/// In live mode the data API doesn't follow, and all times are the same.
class DatabaseSynchroManager final : public Referable {
 public:
  struct InitInfos {
    std::string InstanceId;  // whose dependant infos have the kickoffs
    std::string DatabaseId;  // the data API; empty for the main one
    bool IsLive = false;
    bool StaysAtEnd = false;  // the match is over, and all is told of it, wherever the clock stands
    std::int64_t MatchKickoffTimestamp = 0;
    orlax::Callback<> Callback;  // once, when both kickoffs are known
    orlax::Callback<const std::string&> LogCallback;
  };

  ~DatabaseSynchroManager() override;

  void Init(InitInfos p_infos);
  void OnTimestampControllerCreated(TimestampController& p_clock);
  /// Begins to follow the clock.
  void Activate();
  void Deactivate() { _isActivated = false; }
  /// Counts from the clock's next seek or change of speed on; not yet while that would lead into the future.
  void OnMatchKickoffUpdated(std::int64_t p_kickoff);

  std::int64_t FromTimestampedDataTimestampToMatchTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _matchKickoff - _timestampedDataKickoff;
  }
  std::int64_t FromMatchTimestampToTimestampedDataTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _timestampedDataKickoff - _matchKickoff;
  }
  std::int64_t FromCatchupDataTimestampToMatchTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _matchKickoff - _catchupDataKickoff;
  }
  std::int64_t FromMatchTimestampToCatchupDataTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _catchupDataKickoff - _matchKickoff;
  }

 private:
  void OnTimestampRefreshed(std::int64_t p_timestamp, float p_speed);

  InitInfos _infos;
  CatchupDataKickoff _catchupDataReceiver;
  TimestampedDataKickoff _timestampedDataReceiver;
  // In live mode these stay equal
  std::int64_t _matchKickoff = 0;
  std::int64_t _catchupDataKickoff = 0;
  std::int64_t _timestampedDataKickoff = 0;
  int _kickoffsReceived = 0;
  Ref<TimestampController> _clock;
  bool _isActivated = false;
  bool _isCorrected = false;  // the match's kickoff, since the data API was last told a time
};

}  // namespace orlax
