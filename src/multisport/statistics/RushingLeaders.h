#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/maths/Color.h"
#include "multisport/Visualization.h"
#include "multisport/statistics/TeamVisuDocuments.h"

namespace orlax {

class GrowingLine;
class Picture;
class StatisticsView;

/// Who ran the most metres with the ball.
struct RushDuoData {
  std::string rushing;  // a player's id
  ORLAX_RECORD(RushDuoData, rushing)
};

struct RushCoordinates {
  float x = 0, y = 0;  // metres from the middle of the field
  ORLAX_RECORD(RushCoordinates, x, y)
};
struct Rush {
  static constexpr int Scoring = 2;

  match::IdName outcome;
  std::vector<RushCoordinates> tracking;  // 60 a second
  ORLAX_RECORD(Rush, outcome, tracking)
};
struct RushingData {
  std::vector<Rush> actions;
  ORLAX_RECORD(RushingData, actions)
};

/// One run.
class RushController final : public Component {
 public:
  // Set by the template
  Ref<GrowingLine> _Trail;
  Ref<Picture> _Circle;
  Ref<SceneObject> _Ball;  // of runs that scored
  Color _scoringColor;

  void Show(const Rush& p_rush, const Color& p_mainColor);
};

/// All runs of the selected team's best runner, at once. `SendTeamSelectionsInfos` gets the ids of both best runners,
/// as `std::pair<std::string, std::string>`.
class VisualizationControllerTeamRushDuo final : public VisualizationControllerTeam {
 public:
  // Set by the template
  Template<RushController> _RushControllerTemplate;
  Ref<SceneObject> _RushTransform;
  Ref<StatisticsView> _View;

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override;
  void Show() override;
  void Hide() override;
  void ChangeTeamSelected(const match::Team& p_team) override;

 private:
  struct Side {
    std::optional<RushingData> runs;  // none while they aren't known
    Task<> reading;
  };

  void Ask();
  void OnInfosReceivedTwoTeams(const std::string& p_label, const TeamTimestampedVisuModel<RushDuoData>* p_leaders);
  Task<> ReadRuns(std::size_t p_side, std::string p_rusher);
  void DisplayRush();
  void ResetRushControllers();

  std::optional<TwoTeamsTimestampedVisuInfosRetriever<RushDuoData>> _infosRetriever;
  std::array<Side, 2> _sides;  // home, away
  bool _isHomeTeam = true;
  std::vector<Ref<RushController>> _rushControllers;  // grows as needed
};

}  // namespace orlax
