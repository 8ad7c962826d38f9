#pragma once

#include <optional>

#include "multisport/statistics/PeriodsVisualization.h"
#include "multisport/statistics/PitchLanes.h"

namespace orlax {

/// How much of a team's attacks came through each lane of the pitch, up to a time of the match. `OnDataReceived` takes
/// that time, as `std::int64_t`; `SendBackData` gets the label of what is shown, as `std::string`.
class VisualizationControllerTeamAttackingZones final : public VisualizationControllerTeam {
 public:
  Ref<PitchLanes> _Lanes;  // set by the template

  void Init(const std::string& p_instanceId, const InitInfos& p_infos) override;
  void Release() override { _infosRetriever.reset(); }
  void Show() override;
  void SetPitchInfos(const PitchInfos& p_infos) override;
  void ChangeTeamSelected(const match::Team& p_team) override;
  void OnDataReceived(const std::any& p_data) override;

 private:
  void Ask(bool p_makeNewRequest);
  void OnInfosReceived(const std::string& p_label, const std::vector<LaneData>* p_zones);

  std::optional<TwoTeamsTimestampedVisuInfosRetriever<std::vector<LaneData>>> _infosRetriever;
  std::optional<std::int64_t> _timestamp;  // none for now
  bool _isHomeTeam = false;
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
