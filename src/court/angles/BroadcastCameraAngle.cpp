/*
 * Keeps the play in the picture by weighting the members of a target group that the camera looks
 * at: players, the ball, and the goals with a point on either side. `Init` fills the group and
 * sets up the measure of attack; from then on `OnStep` works out the framing and all weights anew
 * from where the game is. A scorer is blended over these weights and later released. Without any
 * weight the camera looks at the centre of the pitch. The weighted variant replaces this step with
 * one that goes by the distance from the middle line between the touchlines, and only while play
 * is stopped.
 */
#include "court/angles/BroadcastCameraAngle.h"

#include <algorithm>
#include <cmath>

#include "court/BallIsOnAttack.h"
#include "court/PitchController.h"
#include "court/angles/InteractibleOrbitCamera.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

// --- Who is framed

void BroadcastCameraAngle::Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) {
  // With an off-time camera this already follows the players, so that the later `FollowPlayers`
  // returns at once; without one, that later call does the work.
  BaseCameraAngle::Init(p_instanceId, std::move(p_switchedToOffTime));
  _instanceId = p_instanceId;
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>(p_instanceId);
  if (!pitch) {
    Log::Error("MULTI_ANGLE=>Broadcast Angle : PitchController is null");
    return;
  }
  _centerPitch = pitch->PitchRoot();
  FollowPlayers(p_instanceId);
  const auto size = pitch->GetFieldSizeUnScaled();
  // Past this point the half sizes are divisors, so a side of 0 must not get through. If it ends
  // here, `_ballIsOnAttack` stays unset and `OnStep` does nothing.
  if (!PlayersController() || !_UseBallIsOnAttack || !size || size->x == 0 || size->y == 0) return;
  // A field of 105 by 68 gives 52.5 and 34, so an object at x 26.25 counts as 0.5, halfway from
  // the centre to the goal line.
  _pitchHalfSize = *size * 0.5f;
  _ballIsOnAttack = Builder<BallIsOnAttack>::Build(p_instanceId, std::make_shared<BallIsOnAttackOptions>(p_instanceId));
  _ballIsOnAttack->BallIsOnAttackResetEvent.Add(*this, &BroadcastCameraAngle::ResetParams);
  _framing = VirtualCameraBase->GetComponent<GroupFraming>();
  const auto [left, right] = pitch->GetPitchData()->GetGoalTransforms();
  if (left) AddGoal(*left);
  if (right) AddGoal(*right);
}

void BroadcastCameraAngle::DestroyAngle() {
  BaseCameraAngle::DestroyAngle();
  ForgetScorer();
  // Nothing was built if `Init` ended early, so there is nothing to give back.
  if (!_ballIsOnAttack) return;
  _ballIsOnAttack->BallIsOnAttackResetEvent.Remove(*this, &BroadcastCameraAngle::ResetParams);
  Builder<BallIsOnAttack>::Destroy(_instanceId);
}

// Adds three members for each goal: the goal itself and points 8 units to either side, so that the
// picture takes in the space around it. They start without weight and are also listed in `_goals`,
// by which `WeightOf` knows them.
void BroadcastCameraAngle::AddGoal(SceneObject& p_goal) {
  const auto add = [this](SceneObject& p_object) {
    _goals.emplace_back(p_object);
    _TargetGroup->Add(p_object, 0, 0);
  };
  add(p_goal);
  for (const auto& [name, z] :
       {std::pair("PointNextToGoal1_BroadcastCam", 8.0f), {"PointNextToGoal2_BroadcastCam", -8.0f}}) {
    // A point left by an earlier call is used again, so that the goal doesn't collect children of
    // the same name.
    SceneObject* beside = p_goal.FindChild(name);
    if (!beside) beside = &SceneObject::Create(name, &p_goal);
    beside->SetLocalPosition({0, 0, z});
    add(*beside);
  }
}

void BroadcastCameraAngle::OnPlayersOnPitchAdded(const Ref<TrackingPlayer>& p_newPlayer) {
  if (p_newPlayer->GetEntityType() == EntityType::Referee) return;
  // Weight 1 holds until the next `OnStep` works it out. The check keeps a player from being in
  // the group twice.
  if (!_TargetGroup->Contains(p_newPlayer->Object())) _TargetGroup->Add(p_newPlayer->Object(), 1, 0);
  BaseCameraAngle::OnPlayersOnPitchAdded(p_newPlayer);
}

void BroadcastCameraAngle::OnPlayersOnPitchRemoved(const Ref<TrackingPlayer>& p_oldPlayer) {
  if (p_oldPlayer->GetEntityType() == EntityType::Referee) return;
  // A scorer who is no longer in the group would still draw the weights of all others to 0,
  // leaving nothing to look at.
  if (_scorer == Ref(p_oldPlayer->Object())) ForgetScorer();
  _TargetGroup->Remove(p_oldPlayer->Object());
  BaseCameraAngle::OnPlayersOnPitchRemoved(p_oldPlayer);
}

// --- What the camera looks at

void BroadcastCameraAngle::LookAtTargetGroup(bool p_look) {
  VirtualCameraBase->lookAt = p_look ? Ref<SceneObject>(_TargetGroup->Object()) : _centerPitch;
  if (p_look || !_framing) return;
  // When the camera turns to the centre, size and offset from the last play would still apply, so
  // they go back to the base. For the group they are left to `OnStep`.
  _framing->framingSize = _GroupFrameBase;
  _framing->trackedOffset = {};
}

void BroadcastCameraAngle::MoveToAngleCamera() {
  // Aimed before the camera is turned on, so that it starts with the right target.
  LookAtTargetGroup(true);
  BaseCameraAngle::MoveToAngleCamera();
}

void BroadcastCameraAngle::MoveToBaseOrOfftimeCamera() {
  LookAtTargetGroup(false);
  BaseCameraAngle::MoveToBaseOrOfftimeCamera();
}

void BroadcastCameraAngle::Hide() {
  BaseCameraAngle::Hide();
  if (_InteractibleCamera) _InteractibleCamera->ResetCamera();
}

void BroadcastCameraAngle::ResetParams() {
  ForgetScorer();
  if (_framing) {
    _framing->framingSize = _GroupFrameBase;
    _framing->trackedOffset = {};
  }
  // With all weights 0, the next `OnStep` looks at the centre. If there are players, the same step
  // sets new weights, and the one after it turns back to the group.
  for (TargetGroup::Member& member : _TargetGroup->members) member.weight = 0;
}

// The ball may appear long after `Init`, so each call looks for it until it is found. It joins the
// group once, at that moment.
const Ref<TrackingBall>& BroadcastCameraAngle::FindBall() {
  constexpr float weight = 2;
  if (!_ball && PlayersController()) {
    _ball = PlayersController()->TryGetCurrentBall();
    if (_ball) _TargetGroup->Add(_ball->Object(), weight, 0);
  }
  return _ball;
}

Ref<SceneObject> BroadcastCameraAngle::FindGame() {
  const Ref<SceneObject> game = PlayersController()->FindGame();
  // A ball that isn't about doesn't count as the game, and the caller then frames without one. If
  // the game is some other object, it is returned as it is.
  const bool isLost = FindBall() && game == Ref(_ball->Object()) && !_ball->IsAbout();
  return isLost ? nullptr : game;
}

void BroadcastCameraAngle::OnStep() {
  if (!_ballIsOnAttack || !PlayersController()) return;  // the players may end first
  auto& members = _TargetGroup->members;
  // These are the weights of the previous step, or those that players and the ball joined with;
  // the new ones are set at the end.
  const bool hasWeight = std::ranges::any_of(members, [](const auto& p_member) { return p_member.weight > 0; });
  LookAtTargetGroup(hasWeight);
  if (!_ballIsOnAttack->HasPlayers()) return;
  // Moved before the weights are worked out, as `WeightOf` uses the blend.
  MoveScorerFocus();

  const Ref<SceneObject> game = FindGame();
  const Vector3 position = game ? game->Position() : Vector3();
  const float x = position.x / _pitchHalfSize.x;
  const float z = position.z / _pitchHalfSize.y;
  if (_framing) {
    const float influence = _BallIsOnAttackInfluenceOnGroupFrame.At(_ballIsOnAttack->BallIsOnAttackCurrentValue()) +
                            _BallZInfluenceOnGroupFrame.At(z);
    // A sum of the two influences below 0 counts as 0. With sums of 0.4 and 0.1 and a factor of
    // 10, the frame is 5 larger than its base.
    _framing->framingSize = _GroupFrameBase + (game ? std::max(influence, 0.0f) * _GroupFrameMult : 0);
    _framing->trackedOffset =
        game ? Vector3{_BallXInfluenceOnOffset.At(x), _BallZInfluenceOnOffset.At(z), 0} : Vector3();
  }
  for (TargetGroup::Member& member : members) member.weight = WeightOf(member, game, x);
}

// The first case that fits decides: the game gets 2 even if it is a player, then goals and players
// go by their distance along the pitch, as a share of its half length. Players outside the lines
// get 0. Without a game, players within the lines all get 1 and the goals 0.
float BroadcastCameraAngle::WeightOf(const TargetGroup::Member& p_member, const Ref<SceneObject>& p_game,
                                     float p_x) const {
  if (!p_member.target) return 0;
  const float distance = std::abs(p_x - p_member.target->Position().x / _pitchHalfSize.x);
  float weight = 0;
  if (p_member.target == p_game) {
    weight = 2;
  } else if (std::ranges::find(_goals, p_member.target) != _goals.end()) {
    weight = p_game ? std::clamp(_XDistInfluenceOnGoals.At(distance) * _GoalsMult, 0.0f, _GoalsMaxWeight) : 0;
  } else if (const auto player = p_member.target->GetComponent<TrackingPlayer>(); player && player->IsWithinLines()) {
    weight = p_game ? Clamp01(_XDistInfluenceOnPlayerWeight.At(distance)) : 1;
  }
  if (!_scorer) return weight;
  // At blend 0 the usual weight holds; at 1 the scorer has his focus weight and everyone else 0.
  // Halfway, another player's weight of 1 has come down to 0.5.
  return SmoothStep(weight, p_member.target == _scorer ? _ScorerFocusWeight : 0, _scorerBlend);
}

// --- Who has scored

void BroadcastCameraAngle::OnCurrentScorerChanged(const Ref<TrackingPlayer>& p_scorer) {
  _isReleasingScorer = !p_scorer;
  // No scorer only begins the release, while `_scorer` stays for the way back. If the same player
  // is named again meanwhile, the blend rises from where it is; another player starts from 0.
  if (!p_scorer || _scorer == Ref(p_scorer->Object())) return;
  _scorer = p_scorer->Object();
  _scorerBlend = 0;
}

void BroadcastCameraAngle::ForgetScorer() {
  _scorer = nullptr;
  _scorerBlend = 0;
}

void BroadcastCameraAngle::MoveScorerFocus() {
  if (!_scorer) return;
  const float duration = _isReleasingScorer ? _ScorerReleaseDuration : _ScorerFocusDuration;
  // With a duration of 2 seconds, a frame of 0.02 moves the blend by 0.01. A duration of 0 gets
  // there in one step, without a division by zero.
  const float step = duration > 0 ? Time::Delta() / duration : 1;
  _scorerBlend = Clamp01(_scorerBlend + (_isReleasingScorer ? -step : step));
  // The clamp makes the end exactly 0, so the comparison is reliable.
  if (_isReleasingScorer && _scorerBlend == 0) ForgetScorer();
}

// --- Weighted by where the players are

void WeightedBroadcastCameraAngle::Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) {
  BroadcastCameraAngle::Init(p_instanceId, std::move(p_switchedToOffTime));
  if (!PlayersController()) return;
  const auto size = TrackingApiManager::Instance()->GetPitchSize(PlayersController()->TrackingInstanceId());
  // `OnStep` divides by this, and does nothing while it is 0.
  if (size) _halfHeight = size->y / 2;
  PlayersController()->TrackingFrameReceivedEvent.Add(*this, &WeightedBroadcastCameraAngle::OnFrame);
}

void WeightedBroadcastCameraAngle::DestroyAngle() {
  if (PlayersController()) {
    PlayersController()->TrackingFrameReceivedEvent.Remove(*this, &WeightedBroadcastCameraAngle::OnFrame);
  }
  BroadcastCameraAngle::DestroyAngle();
}

void WeightedBroadcastCameraAngle::OnFrame(const TrackingFrame& p_frame) {
  // A frame without this entry leaves the last known state as it is.
  if (const auto isPlaying = p_frame.GetStructMetadata<bool>("playPlaying")) _isPlaying = *isPlaying;
}

void WeightedBroadcastCameraAngle::OnStep() {
  const Ref<TrackingBall>& ball = FindBall();
  // During play the weights stay as they last were.
  if (_isPlaying || _halfHeight == 0 || !ball) return;
  for (TargetGroup::Member& member : _TargetGroup->members) {
    // The ball keeps the weight it joined with.
    if (!member.target || member.target == Ref(ball->Object())) continue;
    // With a half height of 34, a member at z 0 gets 1, one at 17 gets 0.5, and one on the
    // touchline or beyond it gets 0.
    member.weight = Clamp01((_halfHeight - std::abs(member.target->LocalPosition().z)) / _halfHeight);
  }
}

}  // namespace orlax
