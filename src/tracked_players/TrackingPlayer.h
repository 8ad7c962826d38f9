#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "foundation/touch/IInteractable.h"
#include "tracked_players/TrackingPlayersOptions.h"
#include "tracked_players/skeleton/IPitchController.h"
#include "tracking_api/FrameWay.h"

namespace orlax {

class TrackingPlayersController;

/// A tracked person in the scene. Shows itself while packets come, and hides half a second after the last one.
class TrackingPlayer : public Component, public IInteractable {
 public:
  Event<TrackingPlayer&> PlayerClickedEvent;
  Event<TrackingPlayer&, bool> PlayerOutOfPitchEvent;  // true when it leaves

  bool ShowHighSpeed = false;  // for views

  void OnClickAction() override { PlayerClickedEvent.Raise(*this); }

  /// A new entity is hidden until its first packet.
  virtual void Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options);
  virtual void OnPacketReceived(const TrackingPacket& p_packet);
  /// Draws it between the packet that came last and the next one, which it doesn't hear of yet.
  virtual void MoveOn(const PacketWay&) {}
  virtual void Enable(bool p_withAnim);
  /// Ends when it is hidden. Cancelled, the entity stays active until the next packets decide.
  virtual Task<> Disable(bool p_withAnim);
  virtual Task<> ToggleVisibilityAsync(bool p_visible, bool p_withAnim);
  virtual void SetActiveHeadAndBody(bool) {}
  /// Only avatars have other models to put on; the others raise `InvalidOperation`.
  virtual void SetCustomizationId(const std::string& p_id);
  void ToggleVisibility(bool p_visible, bool p_withAnim) { ToggleVisibilityAsync(p_visible, p_withAnim); }

  const std::string& PlayerId() const { return _playerId; }
  EntityType GetEntityType() const { return _entityType; }
  float PlayerSpeed() const { return _playerSpeed; }
  bool IsOnPitch() const { return _isOnPitch; }
  /// Cameras may see people on the benches, too, who are no part of the game. A throw-in still is.
  bool IsWithinLines() const;
  bool IsVisible() const { return _isVisible; }
  /// Real seconds at the last packet that could be drawn. An avatar draws none without a skeleton.
  double LastDrawn() const { return _timeLastPacketReceived; }

  void OnStep() override;

 protected:
  virtual void OnTrackingJumped();

  const TrackingPlayersOptions& BuildInfos() const { return *_buildInfos; }
  const Ref<TrackingPlayersController>& PlayersController() const { return _trackingPlayersController; }
  const Ref<IPitchController>& Pitch() const { return _pitchController; }
  Vector2 PitchSize() const { return _pitchSize; }  // of which positions are shares, in scene units: along x, along z

  static constexpr float Fastest = 15;  // metres a second, of anybody on legs or skates

  TrackingPlayersOptionsPtr _buildInfos;

 private:
  void OnFinishedSeeking();
  void TrackingPlayPaused(bool p_isPlayed);

  std::string _playerId;
  EntityType _entityType = EntityType::Unknown;
  Ref<TrackingPlayersController> _trackingPlayersController;
  Ref<IPitchController> _pitchController;
  Vector2 _pitchSize;
  float _playerSpeed = 0;
  double _timeLastPacketReceived = 0;  // real time, in seconds
  double _timeWhenFinishedSeeking = 0;
  bool _isOnPitch = false;
  bool _isVisible = false;
  bool _isEnabled = false;
  bool _trackingPaused = false;
  bool _hiddenByJump = false;
};

/// A simple figure at the tracked place.
class TrackingPlayerClassic : public TrackingPlayer {
 public:
  void Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options) override;
  void OnPacketReceived(const TrackingPacket& p_packet) override;
  void MoveOn(const PacketWay& p_way) override;
  void OnEnable() override { _firstFrameAfterActivation = true; }
  void OnStep() override;

 protected:
  virtual void OnFirstPacketReceived(const TrackingPacket& p_packet) = 0;
  virtual float GetPosY() const = 0;

 private:
  Vector3 PlaceOf(const TrackingPacket& p_packet) const;

  Vector3 _pos;
  bool _isInit = false;
  bool _firstFrameAfterActivation = false;
};

}  // namespace orlax
