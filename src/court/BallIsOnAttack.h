#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Builder.h"

namespace orlax {

class TrackingPlayersController;

enum class TeamPossession { None, Home, Away };

/// Which team has the ball. Raised by those who know.
namespace BallTeamPossessionController {
Event<TeamPossession>& TeamPossessionChangedEvent();
}

struct BallIsOnAttackOptions final : Options {
  explicit BallIsOnAttackOptions(std::string p_trackingId) : TrackingId(std::move(p_trackingId)) {}
  std::string TrackingId;  // the instance of players and court

  bool Equals(const Options* p_other) const override;
};

/// How deep the ball is in the half that the team with the ball attacks: 0 at its own end, 1 at the other one. A change
/// of possession takes up to four seconds to tell, less near the goal.
class BallIsOnAttack final : public IBuildable {
 public:
  /// All is 0 again, since nobody is on the pitch any more.
  Event<> BallIsOnAttackResetEvent;

  float BallIsOnAttackCurrentValue() const { return _value; }
  bool HasPlayers() const { return _hasPlayers; }
  void ResetParams();

  void Init(const Options* p_options) override;

 private:
  Task<> Process();
  void Update();
  void CheckPlayers();
  void OnTeamPossessionChanged(TeamPossession p_possession);
  void OnTrackingJumped() { _possession = _possessionTarget; }
  float Target() const;

  Ref<TrackingPlayersController> _players;
  Ref<SceneObject> _game;  // the ball, or who has it
  float _pitchHalfLength = 1;
  // Of the home team: 1 while it has the ball, -1 while the others have it
  float _possession = 0;
  float _possessionTarget = 0;
  float _possessionBefore = 0;
  float _value = 0;
  float _valueBefore = 0;
  double _changedAt = 0;  // real time
  bool _hasPlayers = false;
};

}  // namespace orlax
