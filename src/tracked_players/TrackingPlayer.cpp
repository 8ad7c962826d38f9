/*
 * Shows and hides tracked people, and moves the simple figures among them. A packet renews a timer
 * and enables a hidden entity; the step disables it once the timer has run out. Being enabled and
 * being visible are kept apart: a jump hides the figure but leaves it enabled, so the next packet
 * can show it without another event. Classic figures add a target place that is set by packets and
 * by `MoveOn`, and approached in each step.
 */
#include "tracked_players/TrackingPlayer.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Layers.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

constexpr double s_timeBeforeHiding = 0.5;                 // seconds without a packet
constexpr double s_timeBeforeAllowingWithAnimAgain = 3.0;  // seconds after a seek

/// Share of the way to the newest place that classic figures go in each frame.
struct ClassicLerp {
  float share = 1;
};
// Shared by all classic figures, so the last `Init` that brings a share other than 0 decides for
// all of them.
ProcessWide<ClassicLerp> s_classicLerp;

}  // namespace

void TrackingPlayer::Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options) {
  const std::string& trackingId = p_options->TrackingInstanceId;
  _trackingPlayersController = Builder<TrackingPlayersController>::GetInstance(trackingId);
  if (!_trackingPlayersController) {
    Log::Error("[TRACKING_PLAYER_LOGS] Couldn't find trackingPlayersController instance: " + trackingId, *this);
    return;
  }
  _playerId = p_id;
  _entityType = p_entityType;
  // Set only once the controller is found; `OnPacketReceived` takes a missing value as a failed
  // `Init`.
  _buildInfos = std::move(p_options);
  auto& controller = *_trackingPlayersController;
  controller.TrackingJumpedEvent.Add(*this, &TrackingPlayer::OnTrackingJumped);
  controller.TrackingFinishedSeekingEvent.Add(*this, &TrackingPlayer::OnFinishedSeeking);
  controller.TrackingPlayPauseEvent.Add(*this, &TrackingPlayer::TrackingPlayPaused);

  _pitchController = Builder<IPitchController>::GetInstance(_buildInfos->PitchInstanceId);
  if (_pitchController) {
    // Without a known size this is zero, which `IsWithinLines` takes as a reason to let everybody
    // count.
    _pitchSize = _pitchController->GetFieldSizeScaled().value_or(Vector2()) * _pitchController->TrackedShare();
  }
  Object().SetLayerOfTree(Layers::Players);
  Disable(true);
}

void TrackingPlayer::OnPacketReceived(const TrackingPacket& p_packet) {
  if (!_buildInfos) return;  // never initialised
  _playerSpeed = p_packet.GetMetadata<float>("speed");
  const double now = Time::RealSinceStart();
  _timeLastPacketReceived = now;
  if (!_isEnabled) {
    // People come back all at once after a seek, and then without animation. If it ended at second
    // 100, a packet at 102 shows the figure at once and one at 104 fades it in, where the figure
    // has an animation.
    Enable(now - _timeWhenFinishedSeeking > s_timeBeforeAllowingWithAnimAgain);
  } else if (!_isVisible && _hiddenByJump) {
    ToggleVisibilityAsync(true, false);
  }
  _hiddenByJump = false;
  _isOnPitch = true;
}

void TrackingPlayer::OnStep() {
  // Once disabled, it must not start another `Disable` in each step; and in a pause no packets are
  // due.
  if (!_isEnabled || _trackingPaused) return;
  if (Time::RealSinceStart() - _timeLastPacketReceived > s_timeBeforeHiding) Disable(true);
}

bool TrackingPlayer::IsWithinLines() const {
  constexpr float beside = 0.5f;             // scene units, which are metres
  if (_pitchSize == Vector2()) return true;  // nobody knows where they are
  const Vector3 place = Object().LocalPosition();
  // Positions count from the middle of the pitch, hence the halves. With a size of 28 by 15, x may
  // be anything below 14.5 and z below 8, on either side.
  return std::abs(place.x) < _pitchSize.x / 2 + beside && std::abs(place.z) < _pitchSize.y / 2 + beside;
}

// The object is active before listeners hear of it, and they hear of it before it becomes visible.
void TrackingPlayer::Enable(bool p_withAnim) {
  _isEnabled = true;
  Object().SetActive(true);
  PlayerOutOfPitchEvent.Raise(*this, false);
  ToggleVisibilityAsync(true, p_withAnim);
}

Task<> TrackingPlayer::Disable(bool p_withAnim) {
  // Cleared before the wait, so a packet that comes while the figure is still being hidden enables
  // it again. `IsOnPitch` and the active state change only after the wait, and not at all if that
  // is cancelled.
  _isEnabled = false;
  PlayerOutOfPitchEvent.Raise(*this, true);
  co_await ToggleVisibilityAsync(false, p_withAnim);
  _isOnPitch = false;
  Object().SetActive(false);
}

// Has no animation and ends at once. An override still has to call it, since `_isVisible` is
// private and is written only here.
Task<> TrackingPlayer::ToggleVisibilityAsync(bool p_visible, bool) {
  _isVisible = p_visible;
  co_return;
}

void TrackingPlayer::SetCustomizationId(const std::string&) {
  throw InvalidOperation("SetCustomizationId is not implemented for this kind of player");
}

void TrackingPlayer::OnTrackingJumped() {
  if (!_isEnabled) return;
  // `_isEnabled` stays true, so no `PlayerOutOfPitchEvent` is raised for somebody who is merely
  // elsewhere now.
  ToggleVisibilityAsync(false, false);
  _hiddenByJump = true;  // the next packet shows it at the new place
}

void TrackingPlayer::OnFinishedSeeking() {
  _timeWhenFinishedSeeking = Time::RealSinceStart();
}

void TrackingPlayer::TrackingPlayPaused(bool p_isPlayed) {
  _trackingPaused = !p_isPlayed;
  // The time spent paused must not count as silence, or everybody would be hidden on resuming.
  if (p_isPlayed) _timeLastPacketReceived = Time::RealSinceStart();
}

// --- Classic figures

void TrackingPlayerClassic::Init(const std::string& p_id, EntityType p_entityType,
                                 TrackingPlayersOptionsPtr p_options) {
  // Read before the move below, which leaves `p_options` empty.
  const auto centerOfMass = p_options->CenterOfMassOptions;
  TrackingPlayer::Init(p_id, p_entityType, std::move(p_options));
  if (centerOfMass && centerOfMass->LerpPlayers != 0) s_classicLerp->share = centerOfMass->LerpPlayers;
}

void TrackingPlayerClassic::OnPacketReceived(const TrackingPacket& p_packet) {
  // Runs before the base class can enable the figure, so a subclass has its preparations done when
  // it is first shown.
  if (!_isInit) OnFirstPacketReceived(p_packet);
  _isInit = true;
  _pos = PlaceOf(p_packet);
  TrackingPlayer::OnPacketReceived(p_packet);  // may activate it
  // The flag is set by `OnEnable`, so it is read only after the base call. Without this line a
  // figure that reappears would glide in from where it was last seen.
  if (_firstFrameAfterActivation) Object().SetLocalPosition(_pos);
  _firstFrameAfterActivation = false;
}

void TrackingPlayerClassic::MoveOn(const PacketWay& p_way) {
  const Vector3 from = PlaceOf(p_way.from), to = PlaceOf(p_way.to);
  // Two places further apart than anybody can run aren't joined; the figure keeps its place until
  // the next packet.
  if (p_way.IsTooFar(Distance(from, to), Fastest)) return;
  _pos = LerpUnclamped(from, to, p_way.share);
  if (s_classicLerp->share >= 1) Object().SetLocalPosition(_pos);  // the next step would be a picture late
}

Vector3 TrackingPlayerClassic::PlaceOf(const TrackingPacket& p_packet) const {
  // The height comes from the subclass and not from the packet, so these figures don't follow a
  // jump into the air.
  return {p_packet.position.x * PitchSize().x, GetPosY(), p_packet.position.z * PitchSize().y};
}

void TrackingPlayerClassic::OnStep() {
  // Runs in a pause as well, so a glide that has begun still comes to its end. With a share of
  // 0.5, a gap of 2 shrinks to 1 and then to 0.5.
  Object().SetLocalPosition(Lerp(Object().LocalPosition(), _pos, s_classicLerp->share));
  TrackingPlayer::OnStep();
}

}  // namespace orlax
