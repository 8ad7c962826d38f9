#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "tracked_players/TimestampController.h"
#include "tracked_players/offered/ShazamKit.h"

namespace orlax {

/// The kickoffs of the broadcast's sound, which has one for each catalogue that knows it. See Kickoffs.h.
struct ShazamKickoffsReceiver {
  using Kickoffs = std::map<std::string, std::int64_t>;  // by the catalogue's id

  std::string InstanceId;
  std::int64_t MatchKickoff = 0;
  Kickoffs Catalogs;
  bool KickoffReceived = false;
  Callback<const Kickoffs&> KickoffFirstReceptionEvent;
  Callback<const Kickoffs&> KickoffUpdatedEvent;
};

/// What a device's recognition of the sound needs to keep a match's clock with the broadcast. It follows the clock's
/// speed; what a recognised place does to the clock is up to whoever brings the recognition.
class ShazamSynchroManager final : public Referable {
 public:
  // Set by whoever brings it
  std::unique_ptr<ShazamKitManager> Recognition;
  ShazamKitConfig Config;
  ShazamKickoffsReceiver Kickoffs;
  int TimeoutInSeconds = 0;
  int RequiredMatches = 0;
  bool RefreshEventEnabled = false;
  bool IsReady = false;
  Callback<std::int64_t> ShazamMatch;  // the time in the match
  Callback<const std::string&> ShazamNoMatch;
  Callback<const std::string&> ShazamError;

  void OnTimestampControllerCreated(TimestampController& p_clock) {
    p_clock.RegisterToTimestampChanged({*this, &ShazamSynchroManager::OnTimestampRefreshed}, false);
  }
  float CurrentSpeed() const { return _currentSpeed; }

 private:
  void OnTimestampRefreshed(std::int64_t, float p_speed) {
    if (RefreshEventEnabled && IsReady) _currentSpeed = p_speed;
  }

  float _currentSpeed = 1;
};

}  // namespace orlax
