#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app_shell/views/ITipsable.h"
#include "court/angles/BaseCameraAngle.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/football/PitchLines.h"

namespace orlax {

struct AngleVirtualCamera;
class DistanceToGoalPersistent;
class GoalPersistentFootball;
class PlayerPersistentFootball;
class TacticalSquare;
struct FootballPlayer;

struct FootballPersistentInitInfos final : VisualizationsController::PersistentInitInfos {
  bool arrowEnabled = true;  // of the players' markers
};

/// The live overlay of a football match: who has the ball and whom he can pass to, who runs fast, how the teams stand,
/// how far it is to the goal, and who has scored. Each frame it draws what holds at that moment, so that no seek leaves
/// anything behind.
class VisualizationControllerPersistentFootball final : public VisualizationControllerPersistent, public ITipsable {
 public:
  static constexpr float PASSES_DISTANCE = 15;  // metres to team-mates who can be passed to

  // Set by the template
  Ref<PlayerPersistentViewPoolController> _PlayerViewPoolController;
  Ref<PlayerPersistentFootball> _PlayerPersistent;
  Ref<GoalPersistentFootball> _GoalPersistentFootball;
  Ref<DistanceToGoalPersistent> _DistanceToGoalPersistent;
  Ref<TacticalSquare> _TacticalSquare;
  Ref<BallPersistent> _BallPersistent;
  Ref<PitchLines> _Lines;

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override;
  void Hide() override;
  void OnLateStep() override;

  void ShowTip(float p_duration) override;
  void HideTip(float p_duration) override;

  /// From where the match is seen. `None` only ends what the last angle alone has.
  void UpdateAngleId(AngleId p_angle);
  AngleId CurrentAngleId() const { return _currentAngleId; }

 protected:
  void OnBallControllerFound(TrackingBall& p_ball) override;
  void UpdatePersistentVisualization() override;

 private:
  using OnPitch = std::vector<FootballPlayer>;

  void OnCameraAngleChanged(const AngleVirtualCamera& p_angle);
  void OnTrackingStartedSeeking() { _isSeeking = true; }
  void OnTrackingFinishedSeeking();

  Vector2 PlaceOf(const TrackingPlayer& p_player) const;
  bool IsBallPlayed() const;
  bool IsOrderShown() const;
  void FollowTeamWithBall(const OnPitch& p_players);
  void LinkPlayers(const OnPitch& p_players, std::vector<PitchLines::Line>& p_lines);
  void AddPasses(const OnPitch& p_players, std::vector<PitchLines::Line>& p_lines) const;
  void ShowDistance(std::vector<PitchLines::Line>& p_lines);
  void ShowTacticalArea(const OnPitch& p_players);
  void MarkFastPlayers();
  void MarkPressingPlayers(const OnPitch& p_players);
  void ShowNames();

  VisualizationModelPersistent::PersistentInfos _infos;
  bool _arrowEnabled = true;
  AngleId _currentAngleId = AngleId::Broadcast;
  bool _isAngleLeft = false;  // for one of which nothing is known
  bool _isSeeking = false;
  /// They begin in television's angle, and go on in others until nobody has the ball.
  bool _arePassesShown = false;

  // The team whose order is shown from above
  std::string _lastTeamWithBall, _currentTeamLinked;
  double _firstTeamFrom = 0, _linksFrom = 0;  // seconds
  std::optional<double> _otherTeamHasBall;    // since when

  std::vector<Ref<TrackingPlayer>> _pressingPlayers;
  Ref<TrackingPlayer> _namedPlayer;  // whose selection brought the names back
  double _namesSince = 0;
  std::optional<bool> _areNamesShown;
};

}  // namespace orlax
