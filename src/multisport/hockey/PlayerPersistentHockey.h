#pragma once

#include <vector>

#include "multisport/PlayerMarkers.h"

namespace orlax {

class SoftPart;
struct TrackingFrame;

/// Keeps the markers of an ice-hockey match. Who has the puck stands in the tracking.
class PlayerPersistentHockey final : public PlayerPersistent {
 public:
  // Set by the template
  std::vector<Ref<SoftPart>> _Markers;  // all of them: on the ground, and over the players

  void Init(const std::string& p_instanceId, const Ref<PlayerPersistentViewPoolController>& p_pool) override;
  void Release();
  /// Whether the match goes on, so that somebody can have the puck.
  void SetClockRunning(bool p_isRunning);
  /// Who sees with a player's eyes sees no markers.
  void ToggleFirstPerson(bool p_isOn);

 private:
  void OnFrame(const TrackingFrame& p_frame);

  Ref<TrackingPlayersController> _trackingPlayersController;
  bool _isClockRunning = false;
};

}  // namespace orlax
