#pragma once

#include <vector>

#include "court/angles/BaseCameraAngle.h"
#include "engine/animation/Curve.h"
#include "engine/cameras/GroupFraming.h"

namespace orlax {

class BallIsOnAttack;
class InteractibleOrbitCamera;
class TrackingBall;
struct TrackingFrame;

/// Television's view of a team sport: frames the players, the ball and the goals, each as much as it matters now, and
/// for a moment the one who has scored. While no camera sees the ball, who has it in his hands takes its place.
class BroadcastCameraAngle : public BaseCameraAngle {
 public:
  // Set by the scene. `VirtualCameraBase` has a `GroupFraming`.
  Ref<TargetGroup> _TargetGroup;
  Ref<InteractibleOrbitCamera> _InteractibleCamera;  // may be missing
  bool _UseBallIsOnAttack = true;
  float _GroupFrameBase = 0.38f;
  float _GroupFrameMult = 0.22f;
  // By where the ball is: shares of the pitch's half length and half width
  Curve _BallIsOnAttackInfluenceOnGroupFrame;
  Curve _BallZInfluenceOnGroupFrame;
  Curve _BallXInfluenceOnOffset;
  Curve _BallZInfluenceOnOffset;
  // By how far away the ball is along the pitch
  Curve _XDistInfluenceOnPlayerWeight;
  Curve _XDistInfluenceOnGoals;
  float _GoalsMult = 1;
  float _GoalsMaxWeight = 1;
  float _ScorerFocusWeight = 1;
  float _ScorerFocusDuration = 2;    // seconds
  float _ScorerReleaseDuration = 2;  // seconds

  /// Goes to this player; none goes back to the game.
  void OnCurrentScorerChanged(const Ref<TrackingPlayer>& p_scorer);

  void Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) override;
  void DestroyAngle() override;
  bool ExitAngleWhenInteraction() const override { return false; }
  void Hide() override;
  void OnStep() override;

 protected:
  void OnPlayersOnPitchAdded(const Ref<TrackingPlayer>& p_newPlayer) override;
  void OnPlayersOnPitchRemoved(const Ref<TrackingPlayer>& p_oldPlayer) override;
  void MoveToBaseOrOfftimeCamera() override;
  void MoveToAngleCamera() override;
  /// Puts the ball into the group, as soon as there is one.
  const Ref<TrackingBall>& FindBall();

 private:
  void AddGoal(SceneObject& p_goal);
  void LookAtTargetGroup(bool p_look);
  void ResetParams();
  void ForgetScorer();
  void MoveScorerFocus();
  /// The ball, or who has it. None when nobody has known for a while where it is.
  Ref<SceneObject> FindGame();
  /// `p_x`: where along the pitch the game is.
  float WeightOf(const TargetGroup::Member& p_member, const Ref<SceneObject>& p_game, float p_x) const;

  std::string _instanceId;
  Ref<BallIsOnAttack> _ballIsOnAttack;
  Ref<GroupFraming> _framing;
  Ref<SceneObject> _centerPitch;
  Ref<TrackingBall> _ball;
  std::vector<Ref<SceneObject>> _goals;  // and points beside them
  Vector2 _pitchHalfSize{1, 1};
  Ref<SceneObject> _scorer;
  bool _isReleasingScorer = false;
  float _scorerBlend = 0;
};

/// Frames all players alike while the game goes on; while it rests, those in the middle of the pitch count more.
class WeightedBroadcastCameraAngle final : public BroadcastCameraAngle {
 public:
  void Init(const std::string& p_instanceId, Callback<bool> p_switchedToOffTime) override;
  void DestroyAngle() override;
  void OnStep() override;

 private:
  void OnFrame(const TrackingFrame& p_frame);

  float _halfHeight = 0;  // of the pitch, in its tracking's units
  bool _isPlaying = false;
};

}  // namespace orlax
