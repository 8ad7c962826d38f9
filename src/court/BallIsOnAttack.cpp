/*
 * Works out at the end of each frame how far the ball has come towards the goal under attack. A
 * change of possession sets a new target and notes where the values stand; `Update` then blends
 * from there to the target. Nothing listens or runs unless `Init` finds the players and a court
 * with a size.
 */
#include "court/BallIsOnAttack.h"

#include <cmath>

#include "court/PitchController.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/maths/Scalar.h"
#include "match_data/receivers/TeamSide.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

ProcessWide<Event<TeamPossession>> s_possessionChanged;

/// A change of possession is told faster the nearer the ball is to the goal.
float TransitionTime(float p_target) {
  constexpr float longest = 4;  // seconds
  // A target of 0.4 takes 4 seconds, 0.6 takes 2.2 and 0.8 takes 0.4.
  return longest * Lerp(1, 0.1f, InverseLerp(0.4f, 0.8f, p_target));
}

}  // namespace

Event<TeamPossession>& BallTeamPossessionController::TeamPossessionChangedEvent() {
  return *s_possessionChanged;
}

bool BallIsOnAttackOptions::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const BallIsOnAttackOptions*>(p_other);
  return other && other->TrackingId == TrackingId;
}

void BallIsOnAttack::Init(const Options* p_options) {
  const std::string& id = OptionsAs<BallIsOnAttackOptions>(p_options).TrackingId;
  _players = Builder<TrackingPlayersController>::GetInstance(id);
  const auto pitch = Builder<IPitchController>::GetInstance(id);
  if (!_players) return Log::Error("MULTI_ANGLE=>Player Angle : PlayerControllerManager is null");
  if (!pitch) return Log::Error("MULTI_ANGLE=>Broadcast Angle : PitchController is null");
  const auto size = pitch->GetFieldSizeUnScaled();
  if (!size || size->x == 0 || size->y == 0) return;
  _pitchHalfLength = size->x / 2;
  s_possessionChanged->Add(*this, &BallIsOnAttack::OnTeamPossessionChanged);
  _players->TrackingJumpedEvent.Add(*this, &BallIsOnAttack::OnTrackingJumped);
  _players->PlayersOnPitch.OnChanged.Add(*this, &BallIsOnAttack::CheckPlayers);
  // Players may be on the pitch already, and the event tells of later changes only.
  CheckPlayers();
  Process();
}

Task<> BallIsOnAttack::Process() {
  for (; _players; co_await EndOfFrame()) {
    _game = _players->FindGame();
    if (_game && _hasPlayers) Update();
  }
}

void BallIsOnAttack::CheckPlayers() {
  // Reset when the last player leaves, not at each check of an empty pitch.
  const bool had = std::exchange(_hasPlayers, _players->GetPlayersOnPitchCount() > 0);
  if (had && !_hasPlayers) ResetParams();
}

void BallIsOnAttack::ResetParams() {
  _value = _possession = _possessionTarget = 0;
  BallIsOnAttackResetEvent.Raise();
}

void BallIsOnAttack::OnTeamPossessionChanged(TeamPossession p_possession) {
  // Starting from what an unfinished blend has reached keeps the value from jumping.
  _possessionBefore = _possession;
  _valueBefore = _value;
  _changedAt = Time::RealSinceStart();
  _possessionTarget = p_possession == TeamPossession::Home ? 1.0f : p_possession == TeamPossession::Away ? -1.0f : 0.0f;
}

float BallIsOnAttack::Target() const {
  const float toRight = TeamSide::HomeTeamAttackOnLeftSide() ? -1.0f : 1.0f;
  // With the ball halfway into the right half and the home team attacking there, home gets (0.5 +
  // 1) / 2 = 0.75 and the others |0.5 - 1| / 2 = 0.25.
  return std::abs(_game->Position().x / _pitchHalfLength + toRight * _possessionTarget) / 2;
}

void BallIsOnAttack::Update() {
  const float target = Target();
  const bool isSettled = std::abs(_possession - _possessionTarget) <= 0.01f;
  const float progress = static_cast<float>(Time::RealSinceStart() - _changedAt) / TransitionTime(target);
  // Once settled, the value follows the ball without delay. A jump in the tracking ends a blend
  // this way, by setting `_possession` to its target.
  const float share = isSettled ? 1 : Clamp01(progress);
  _value = Lerp(_valueBefore, target, share);
  _possession = Lerp(_possessionBefore, _possessionTarget, share);
}

}  // namespace orlax
