#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "tracked_players/TrackingPlayersOptions.h"
#include "tracking_api/FrameWay.h"

namespace orlax {

/// The ball of a tracking session. Shows itself while packets come, and hides half a second after the last one.
class TrackingBall : public Component {
 public:
  Event<const TrackingFrame&> TrackingFrameReceivedEvent;  // of the frame that moved it

  virtual void Init(const TrackingPlayersOptions& p_options);
  virtual void OnPacketReceived(const TrackingPacket& p_packet, const TrackingFrame& p_frame);
  /// Draws it between the packet that came last and the next one.
  void MoveOn(const PacketWay& p_way);
  /// Scene units for each unit of a packet's height.
  virtual float GetMultY() const = 0;

  void Show() { Object().SetActive(true); }
  void Hide();

  bool BallAlive() const { return _ballAlive; }
  bool IsOnPitch() const { return _isOnPitch; }
  /// Or it was a few seconds ago, and can't be far from its place: cameras lose it in hands.
  bool IsAbout() const;
  float BallSpeed() const { return _ballSpeed; }

  void OnStep() override;

 private:
  void TrackingPlayPaused(bool p_isPlayed);
  Vector3 PlaceOf(const TrackingPacket& p_packet) const;
  void GoTo(Vector3 p_place);

  Vector3 _pos;
  std::optional<Vector2> _pitchSize;
  double _timeLastPacketReceived = 0;
  float _ballSpeed = 0;
  bool _ballAlive = false;
  bool _isOnPitch = false;
  bool _trackingPaused = false;
};

/// Heights in metres.
class TrackingBallTennis final : public TrackingBall {
 public:
  float GetMultY() const override { return 1; }
};
class TrackingBallFootball final : public TrackingBall {
 public:
  float GetMultY() const override { return 1; }
};
class TrackingBallHockey final : public TrackingBall {
 public:
  float GetMultY() const override { return 1; }
};
class TrackingBallBasketball final : public TrackingBall {
 public:
  float GetMultY() const override { return 1; }
};
class TrackingBallFootUS final : public TrackingBall {
 public:
  float MULT_Y = 0.005f;
  float GetMultY() const override { return MULT_Y; }
};

/// Turns the ball as it travels.
class SpinningBall final : public Component {
 public:
  /// Values of 0 keep what the component has.
  void Init(const SpinningBallOptions& p_options);

  void OnEnable() override { _disableNextFrame = true; }
  void OnFixedStep() override;

 private:
  float _SpeedFactor = -30;  // degrees for each metre
  float _Lerp = 0.3f;
  float _MaxMagnitude = 0.0003f;
  Vector3 _previousPosition;
  bool _disableNextFrame = true;
};

}  // namespace orlax
