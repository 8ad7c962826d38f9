/*
 * Turns the "playerHasPuck" entry of the tracking frames into the puck's holder, which the base
 * class keeps, and shows or hides the markers as a whole. Frames count while the clock runs;
 * stopping it takes the puck from whoever had it, and a later frame has to name him again.
 */
#include "multisport/hockey/PlayerPersistentHockey.h"

#include "multisport/SoftPart.h"
#include "multisport/TeamPlayers.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void PlayerPersistentHockey::Init(const std::string& p_instanceId,
                                  const Ref<PlayerPersistentViewPoolController>& p_pool) {
  PlayerPersistent::Init(p_instanceId, p_pool);
  _trackingPlayersController = Builder<TrackingPlayersController>::GetInstance(p_instanceId);
  _trackingPlayersController->TrackingFrameReceivedEvent.Add(*this, &PlayerPersistentHockey::OnFrame);
  ToggleFirstPerson(false);
}

void PlayerPersistentHockey::Release() {
  if (!_trackingPlayersController) return;
  _trackingPlayersController->TrackingFrameReceivedEvent.Remove(*this, &PlayerPersistentHockey::OnFrame);
}

void PlayerPersistentHockey::ToggleFirstPerson(bool p_isOn) {
  for (const auto& markers : _Markers) markers->SetShown(!p_isOn);
}

void PlayerPersistentHockey::SetClockRunning(bool p_isRunning) {
  _isClockRunning = p_isRunning;
  if (!p_isRunning) ChangePlayerOwningBall({});
}

void PlayerPersistentHockey::OnFrame(const TrackingFrame& p_frame) {
  if (!_isClockRunning) return;
  const MetadataValue* value = p_frame.metadata.Find("playerHasPuck");
  if (!value) {
    if (_holder.Player()) ChangePlayerOwningBall({});
    return;
  }
  // An entry that isn't a string, or names somebody who isn't tracked, gives null here and leaves
  // the last holder in place. A missing entry is the one that takes the puck away.
  const auto* id = std::get_if<std::string>(value);
  const auto player = id ? TeamPlayers::TryGetTracked(*_trackingPlayersController, *id) : nullptr;
  if (player && player != _holder.Player()) ChangePlayerOwningBall(player);
}

}  // namespace orlax
