#pragma once

#include "multisport/statistics/PeriodsVisualization.h"
#include "multisport/statistics/PitchLanes.h"

namespace orlax {

class Canvas3DStatsController;

/// How often a team came into the last third of the pitch through each lane, and the time that it spent there.
class VisualizationControllerTeamThirdEntries final : public VisualizationControllerTeamPeriods<std::vector<LaneData>> {
 public:
  static constexpr float MAX_INPUT_VALUE_FOR_MAX_SCALE = 6;
  static constexpr float MIN_SCALE_X = 9, MAX_SCALE_X = 40;  // metres

  // Set by the template
  Ref<Canvas3DStatsController> _CanvasStatsController;
  Ref<PitchLanes> _Lanes;
  Ref<SceneObject> _Third;  // the ground that counts; lies before the goal at +x

  void SetPitchInfos(const PitchInfos& p_infos) override;

 private:
  const char* DocumentId() const override { return "attackingZonePeriod"; }
  void OnTeamChanged(const match::Team& p_team) override;
  bool Draw(const Model* p_model, bool p_isHome) override;
  void ShowFigures(const ThirdEntryStats& p_stats, bool p_isHome) const;

  int _shownPeriod = 0;  // 0 for the whole match
};

}  // namespace orlax
