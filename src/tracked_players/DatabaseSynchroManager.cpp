/*
 * Turns the clock's match times into the times of two data sources and has the data API read as of
 * then. Init waits for both kickoffs before it calls back; OnTimestampControllerCreated has to
 * follow before Activate, which reads the clock even in live mode. After that, refreshes of the
 * clock pass through OnTimestampRefreshed, which drops them in live mode or while deactivated.
 */
#include "tracked_players/DatabaseSynchroManager.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "match_data/DataApiManager.h"

namespace orlax {

DatabaseSynchroManager::~DatabaseSynchroManager() {
  const auto database = DataApiManager::Instance();
  if (database && database->IsBuiltAndReady()) database->SetToLiveMode(_infos.DatabaseId);
}

void DatabaseSynchroManager::Init(InitInfos p_infos) {
  _infos = std::move(p_infos);
  if (_infos.IsLive) {
    DataApiManager::Instance()->SetToLiveMode(_infos.DatabaseId);
    // Runs before Init returns. The kickoffs all stay 0, so the conversions give back the time
    // they get.
    _infos.Callback();
    return;
  }
  _matchKickoff = _infos.MatchKickoffTimestamp;
  // The callbacks write through p_kickoff later on, so it has to refer to a member, not to a
  // local.
  const auto listen = [this](KickoffReceiver& p_receiver, std::int64_t& p_kickoff) {
    const auto receive = [this, &p_kickoff](std::int64_t p_received) {
      p_kickoff = p_received;
      if (++_kickoffsReceived == 2) _infos.Callback();
    };
    const auto update = [this, &p_kickoff](std::int64_t p_updated) {
      p_kickoff = p_updated;
      // Before there is a clock, the new kickoff is only stored.
      if (_clock) OnTimestampRefreshed(_clock->CurrentTimestamp(), _clock->CurrentSpeed());
    };
    p_receiver.ListenToKickoff(_infos.InstanceId, _matchKickoff, {*this, receive}, {*this, update});
  };
  listen(_catchupDataReceiver, _catchupDataKickoff);
  listen(_timestampedDataReceiver, _timestampedDataKickoff);
}

void DatabaseSynchroManager::OnMatchKickoffUpdated(std::int64_t p_kickoff) {
  if (_infos.IsLive) return;
  _matchKickoff = p_kickoff;
  // The receivers return a shift, which is added, not a new kickoff.
  _catchupDataKickoff += _catchupDataReceiver.OnMatchKickoffUpdated(p_kickoff);
  _timestampedDataKickoff += _timestampedDataReceiver.OnMatchKickoffUpdated(p_kickoff);
  _isCorrected = true;
}

void DatabaseSynchroManager::OnTimestampControllerCreated(TimestampController& p_clock) {
  _clock = p_clock;
  p_clock.RegisterToTimestampChanged({*this, &DatabaseSynchroManager::OnTimestampRefreshed}, false);
}

void DatabaseSynchroManager::Activate() {
  // A second call does nothing until Deactivate has been called.
  if (std::exchange(_isActivated, true)) return;
  OnTimestampRefreshed(_clock->CurrentTimestamp(), _clock->CurrentSpeed());
}

void DatabaseSynchroManager::OnTimestampRefreshed(std::int64_t p_timestamp, float p_speed) {
  if (!_isActivated || _infos.IsLive) return;
  if (_infos.StaysAtEnd) p_timestamp = std::max(p_timestamp, Time::UtcNow());
  // Where the start is corrected in one document after the other, this one would tell what is still to come.
  if (_isCorrected && FromMatchTimestampToCatchupDataTimestamp(p_timestamp) > Time::UtcNow()) return;
  // Reached only by a time that gets through. With the match's kickoff moved from 1000 to 900 and
  // the catchup one still at 1000, time 5000 becomes 5100; if it is 5050 now, nothing is sent and
  // the next refresh checks again.
  _isCorrected = false;
  _infos.LogCallback(" Set DatabaseSynchro to timestamp " + std::to_string(p_timestamp) + " at speed " +
                     std::to_string(p_speed));
  DataApiManager::Instance()->SetToCatchupMode({FromMatchTimestampToCatchupDataTimestamp(p_timestamp),
                                                FromMatchTimestampToTimestampedDataTimestamp(p_timestamp), p_speed},
                                               _infos.DatabaseId);
}

}  // namespace orlax
