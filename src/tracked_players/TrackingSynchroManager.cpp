/*
 * Ties the match clock to one tracking session whose times count from a kickoff of its own.
 * Activation reads the clock to find where the session starts, so the clock must have been handed
 * over by then. A seek leaves a completion in `_arrival`; the session's finished-seeking event
 * takes it out and completes it, or deactivation does if that comes first.
 */
#include "tracked_players/TrackingSynchroManager.h"

#include <utility>

#include "tracking_api/TrackingApiManager.h"

namespace orlax {

TrackingSynchroManager::~TrackingSynchroManager() {
  Deactivate();
  EndReferences();
}

void TrackingSynchroManager::Init(InitInfos p_infos) {
  _infos = std::move(p_infos);
  _matchKickoff = _infos.MatchKickoffTimestamp;
  _trackingReceiver.ListenToKickoff(_infos.InstanceId.empty() ? _infos.TrackingId : _infos.InstanceId, _matchKickoff,
                                    {*this, &TrackingSynchroManager::OnTrackingKickoffReceived},
                                    {*this, &TrackingSynchroManager::OnTrackingKickoffUpdated});
}

void TrackingSynchroManager::OnTrackingKickoffReceived(std::int64_t p_kickoff) {
  _trackingKickoff = p_kickoff;
  _infos.Callback();
}

void TrackingSynchroManager::OnTrackingKickoffUpdated(std::int64_t p_kickoff) {
  // Listeners get the old kickoff, but the new one is stored before they run, so times they
  // convert are already right.
  _kickoffUpdated.Raise(std::exchange(_trackingKickoff, p_kickoff), p_kickoff);
  // The match time stays while its place in the session moves: with a match kickoff of 1000 and a
  // tracking kickoff going from 200 to 250, match time 1500 moves from 700 to 750.
  if (_clock) _clock->SetTimestamp(_clock->CurrentTimestamp(), -1);
}

void TrackingSynchroManager::OnTimestampControllerCreated(TimestampController& p_clock) {
  _clock = p_clock;
  p_clock.RegisterSeekable(*this);
}

void TrackingSynchroManager::Activate() {
  if (std::exchange(_isActivated, true)) return;
  const auto tracking = TrackingApiManager::Instance();
  tracking->Register(_infos.TrackingId, TrackingEventType::FinishedSeeking, *this,
                     &TrackingSynchroManager::OnFinishedSeeking);
  tracking->Register(_infos.TrackingId, TrackingEventType::ApiReady, *this, &TrackingSynchroManager::OnOpenedAnew);
  tracking->StartTracking(_infos.TrackingId, FromMatchTimestampToTrackingTimestamp(_clock->CurrentTimestamp()));
}

void TrackingSynchroManager::Deactivate() {
  if (!std::exchange(_isActivated, false)) return;
  // The manager may be gone by the time the destructor gets here; the waiting seek below is
  // released either way.
  if (const auto tracking = TrackingApiManager::Instance()) {
    tracking->UnRegister(_infos.TrackingId, TrackingEventType::FinishedSeeking, *this,
                         &TrackingSynchroManager::OnFinishedSeeking);
    tracking->UnRegister(_infos.TrackingId, TrackingEventType::ApiReady, *this, &TrackingSynchroManager::OnOpenedAnew);
    tracking->StopTracking(_infos.TrackingId);
  }
  if (const auto arrival = std::exchange(_arrival, std::nullopt))
    arrival->Complete();  // or the clock would wait for ever
}

void TrackingSynchroManager::OnOpenedAnew(bool p_isReady) {
  if (!p_isReady) return;
  Deactivate();
  Activate();
  // The start carries no speed, so one other than 1 is told afterwards; 0 pauses the session.
  if (const float speed = _clock->CurrentSpeed(); speed != 1) OnSpeedChanged(speed);
}

// --- Called by the clock

Task<> TrackingSynchroManager::RequestSeek(std::int64_t p_timestamp, SeekMode p_seekMode) {
  if (!_isActivated) co_return;
  // Taken before the request: if the end were told within that call, `_arrival` would be empty
  // afterwards.
  const Task<> arrival = _arrival.emplace().Task();
  const std::int64_t target = FromMatchTimestampToTrackingTimestamp(p_timestamp);
  _infos.LogCallback("Requesting seek to " + std::to_string(target) + " (match ts : " + std::to_string(p_timestamp) +
                     ")");
  TrackingApiManager::Instance()->SeekTracking(
      _infos.TrackingId, target, p_seekMode == SeekMode::Main ? PlaybackMode::Main : PlaybackMode::Follower);
  co_await arrival;
}

void TrackingSynchroManager::OnFinishedSeeking(std::int64_t) {
  // Emptied before completing, so that whoever continues can seek again at once. An end nobody
  // waits for doesn't pause the session.
  const auto arrival = std::exchange(_arrival, std::nullopt);
  if (!arrival) return;
  TrackingApiManager::Instance()->PauseTracking(_infos.TrackingId);  // until the other sources are there
  arrival->Complete();
}

void TrackingSynchroManager::OnResume(std::int64_t, float p_speed) {
  if (p_speed != 0) OnSpeedChanged(p_speed);
}

void TrackingSynchroManager::OnSpeedChanged(float p_speed) {
  if (!_isActivated) return;
  const auto tracking = TrackingApiManager::Instance();
  if (p_speed == 0) {
    tracking->PauseTracking(_infos.TrackingId);
  } else {
    // Speed 0 is kept as a pause rather than as a speed, so any other value has to resume first.
    tracking->ResumeTracking(_infos.TrackingId);
    tracking->SetSpeed(_infos.TrackingId, p_speed);
  }
}

}  // namespace orlax
