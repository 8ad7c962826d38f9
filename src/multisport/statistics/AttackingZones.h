#pragma once

#include "multisport/statistics/PeriodsVisualization.h"
#include "multisport/statistics/PitchLanes.h"
#include "multisport/statistics/TimedVisualization.h"

namespace orlax {

/// How much of a team's attacks came through each lane of the pitch. `SendBackData` gets the label of what is shown, as
/// `std::string`.
class VisualizationControllerTeamAttackingZones final : public VisualizationControllerTeamTimed<std::vector<LaneData>> {
 public:
  Ref<PitchLanes> _Lanes;  // set by the template

  void SetPitchInfos(const PitchInfos& p_infos) override;

 private:
  const char* DocumentId() const override { return "attackingZone"; }
  void OnInfosReceived(const std::string& p_label, const std::vector<LaneData>* p_zones) override;
};

/// The same for the whole match or one of its periods: how many attacks there were.
class VisualizationControllerTeamAttackingZonesV2 final
    : public VisualizationControllerTeamPeriods<std::vector<LaneData>> {
 public:
  // Set by the template
  Ref<PitchLanes> _Lanes;
  Color _BigestAttackingZoneColor;

  void SetPitchInfos(const PitchInfos& p_infos) override;

 private:
  const char* DocumentId() const override { return "attackingZonePeriod"; }
  bool Draw(const Model* p_model, bool p_isHome) override;
};

}  // namespace orlax
