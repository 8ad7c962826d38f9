/*
 * Places a tracked ball on the pitch and turns it as it moves. A packet sets the target place,
 * shows the ball and then passes its frame on to listeners; between packets, `MoveOn` shifts the
 * target along the way to the next one. The step draws the ball towards the target and hides it
 * when packets stay away. Jumps and seeks hide it as well, and the next packet brings it back.
 */
#include "tracked_players/TrackingBall.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/skeleton/IPitchController.h"

namespace orlax {

namespace {

constexpr double s_timeBeforeHidingBall = 0.5;  // seconds without a packet

/// Share of the way to the newest place that balls go in each frame.
struct BallLerp {
  float share = 1;
};
// One value for all balls: the last `Init` with a share other than 0 sets it for those that are
// there already, too.
ProcessWide<BallLerp> s_ballLerp;

}  // namespace

void TrackingBall::Init(const TrackingPlayersOptions& p_options) {
  const std::string& trackingId = p_options.TrackingInstanceId;
  const auto controller = Builder<TrackingPlayersController>::GetInstance(trackingId);
  // After this return no pitch size is set, so packets are ignored and the ball isn't shown by
  // them.
  if (!controller) {
    Log::Error("[TRACKING_PLAYER_LOGS] Couldn't find trackingPlayersController instance: " + trackingId, *this);
    return;
  }
  const GenericOptions generic = p_options.GenericOptions.value_or(GenericOptions());
  if (generic.ActivateSpinningBall) {
    auto& spin = Object().AddComponent<SpinningBall>();
    if (generic.SpinningBallOptions) spin.Init(*generic.SpinningBallOptions);
  }
  const auto pitch = Builder<IPitchController>::GetInstance(p_options.PitchInstanceId);
  if (pitch) _pitchSize = pitch->GetFieldSizeUnScaled();
  // A size can only have come from a pitch, so `pitch` isn't null here.
  if (_pitchSize) _pitchSize = *_pitchSize * pitch->TrackedShare();
  if (generic.LerpBall != 0) s_ballLerp->share = generic.LerpBall;

  controller->TrackingJumpedEvent.Add(*this, &TrackingBall::Hide);
  controller->TrackingSeekedEvent.Add(*this, &TrackingBall::Hide);  // or its trail would lead to where it is then
  controller->TrackingPlayPauseEvent.Add(*this, &TrackingBall::TrackingPlayPaused);
}

void TrackingBall::OnPacketReceived(const TrackingPacket& p_packet, const TrackingFrame& p_frame) {
  if (!_pitchSize) return;  // without a court there is no place for it
  _timeLastPacketReceived = Time::RealSinceStart();
  _ballAlive = p_frame.GetStructMetadata<bool>("ballAlive").value_or(true);
  _ballSpeed = p_packet.GetMetadata<float>("speed");
  // Has to come before `_isOnPitch` is set: `GoTo` reads it to put a hidden ball straight at its
  // place. Listeners come last, as they read the new speed and place.
  GoTo(PlaceOf(p_packet));
  Show();
  _isOnPitch = true;
  TrackingFrameReceivedEvent.Raise(p_frame);
}

void TrackingBall::MoveOn(const PacketWay& p_way) {
  constexpr float fastest = 100;  // metres a second
  // Also guards `PlaceOf`, which needs a pitch size: the flag is set only by a packet that has
  // passed that check.
  if (!_isOnPitch) return;
  const Vector3 from = PlaceOf(p_way.from), to = PlaceOf(p_way.to);
  if (!p_way.IsTooFar(Distance(from, to), fastest)) GoTo(LerpUnclamped(from, to, p_way.share));
}

// Ground positions are shares of the pitch, whose y is its size along z. On a length of 24, an x
// of 0.25 lies at 6. Height has its own factor.
Vector3 TrackingBall::PlaceOf(const TrackingPacket& p_packet) const {
  const TrackingPosition& position = p_packet.position;
  return {position.x * _pitchSize->x, position.y * GetMultY(), position.z * _pitchSize->y};
}

void TrackingBall::GoTo(Vector3 p_place) {
  _pos = p_place;
  // At once, so that it isn't a picture behind the racket, unless it shall glide. There is no streak from where it was
  // hidden in any case.
  if (!_isOnPitch || s_ballLerp->share >= 1) Object().SetLocalPosition(_pos);
}

void TrackingBall::OnStep() {
  // With a share of 0.25, a ball 4 units away covers 1 unit in this step and 0.75 in the next;
  // with 1 it is there at once.
  Object().SetLocalPosition(Lerp(Object().LocalPosition(), _pos, s_ballLerp->share));
  // In a pause no packets are due, so their absence says nothing.
  if (!_trackingPaused && Time::RealSinceStart() - _timeLastPacketReceived > s_timeBeforeHidingBall) Hide();
}

bool TrackingBall::IsAbout() const {
  constexpr double longest = 5;  // seconds
  return _isOnPitch || Time::RealSinceStart() - _timeLastPacketReceived < longest;
}

// Clearing `_isOnPitch` stops `MoveOn` and lets the next packet place the ball without a glide.
// The time of the last packet stays, as `IsAbout` counts from it.
void TrackingBall::Hide() {
  Object().SetActive(false);
  _ballAlive = false;
  _isOnPitch = false;
}

void TrackingBall::TrackingPlayPaused(bool p_isPlayed) {
  _trackingPaused = !p_isPlayed;
  // Starts the wait afresh; otherwise a pause of more than half a second would hide the ball
  // before its next packet.
  if (p_isPlayed) _timeLastPacketReceived = Time::RealSinceStart();
}

void SpinningBall::Init(const SpinningBallOptions& p_options) {
  if (p_options.speedFactor != 0) _SpeedFactor = p_options.speedFactor;
  if (p_options.lerp != 0) _Lerp = p_options.lerp;
  if (p_options.maxMagnitude != 0) _MaxMagnitude = p_options.maxMagnitude;
}

void SpinningBall::OnFixedStep() {
  const Vector3 position = Object().Position();
  // After activation the previous position is an old one, and the way from there would give a
  // false turn. That step only records the position.
  if (!_disableNextFrame) {
    const Vector3 way = position - _previousPosition;
    // Travel along z turns about x, and travel along x about z the other way round; height doesn't
    // count. At -30, 0.02 along z gives -0.6 degrees.
    const Quaternion turn = Quaternion::Euler(way.z * _SpeedFactor, 0, -way.x * _SpeedFactor);
    // Normalised in each step, or rounding errors would add up over many products and distort the
    // rotation.
    Object().SetRotation((turn * Object().Rotation()).Normalised());
  }
  _disableNextFrame = false;
  _previousPosition = position;
}

}  // namespace orlax
