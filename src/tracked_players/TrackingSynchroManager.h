#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "engine/core/Event.h"
#include "tracked_players/Kickoffs.h"
#include "tracked_players/TimestampController.h"

namespace orlax {

/// Keeps one tracking session on the clock: the clock waits for it at each seek, and it follows each change of speed.
/// Stops the session at its end.
class TrackingSynchroManager final : public Referable, public ISeekable {
 public:
  struct InitInfos {
    std::string InstanceId;  // whose dependant infos have the kickoff; the session's own when empty
    std::string TrackingId;  // the session
    std::int64_t MatchKickoffTimestamp = 0;
    orlax::Callback<> Callback;  // once, when the kickoff is known
    orlax::Callback<const std::string&> LogCallback;
  };

  ~TrackingSynchroManager() override;

  void Init(InitInfos p_infos);
  /// Called with the old and the new kickoff, before the session goes to where the clock then stands in it.
  void RegisterToKickoffUpdated(Callback<std::int64_t, std::int64_t> p_callback) {
    _kickoffUpdated.Add(std::move(p_callback));
  }
  void OnTimestampControllerCreated(TimestampController& p_clock);
  /// Starts the session where the clock stands, and again whenever it was opened at another address. Once.
  void Activate();
  void Deactivate();
  /// Changes how times are converted, and nothing else.
  void OnMatchKickoffUpdated(std::int64_t p_kickoff) {
    _matchKickoff = p_kickoff;
    _trackingKickoff += _trackingReceiver.OnMatchKickoffUpdated(p_kickoff);
  }

  std::int64_t FromTrackingTimestampToMatchTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _matchKickoff - _trackingKickoff;
  }
  std::int64_t FromMatchTimestampToTrackingTimestamp(std::int64_t p_timestamp) const {
    return p_timestamp + _trackingKickoff - _matchKickoff;
  }

  Task<> RequestSeek(std::int64_t p_timestamp, SeekMode p_seekMode) override;
  void OnResume(std::int64_t p_timestamp, float p_speed) override;
  void OnSpeedChanged(float p_speed) override;

 private:
  void OnTrackingKickoffReceived(std::int64_t p_kickoff);
  void OnTrackingKickoffUpdated(std::int64_t p_kickoff);
  void OnFinishedSeeking(std::int64_t p_timestamp);
  void OnOpenedAnew(bool p_isReady);

  InitInfos _infos;
  TrackingKickoff _trackingReceiver;
  Event<std::int64_t, std::int64_t> _kickoffUpdated;
  std::int64_t _matchKickoff = 0;
  std::int64_t _trackingKickoff = 0;
  Ref<TimestampController> _clock;
  bool _isActivated = false;
  std::optional<Completion<>> _arrival;  // of the seek under way
};

}  // namespace orlax
