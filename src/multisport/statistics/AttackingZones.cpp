/*
 * Turns a team's figures for each lane into lanes on the pitch and highlights the strongest. Both
 * controllers share `CompareLanes`: one has it compare percentages, the other counts. An empty
 * result is how each of them tells that there is nothing to show.
 */
#include "multisport/statistics/AttackingZones.h"

#include <algorithm>

#include "multisport/statistics/DocumentNumber.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

namespace {

/// The lanes of one team; none when there are fewer than two, which can't be compared.
std::vector<PitchLanes::Lane> CompareLanes(const std::vector<LaneData>& p_zones, std::string LaneData::*p_value,
                                           const Color& p_highest) {
  constexpr float length = 83, empty = 0.5f;
  std::vector<PitchLanes::Lane> lanes;
  if (p_zones.size() < 2) return lanes;
  float highest = 0;
  // A value that can't be read as a number counts as 0, here and below.
  for (const LaneData& zone : p_zones) highest = std::max(highest, DocumentNumber(zone.*p_value).value_or(0));
  for (const LaneData& zone : p_zones) {
    const std::string& value = zone.*p_value;
    const float number = DocumentNumber(value).value_or(0);
    // Equal lanes share the highlight: 40, 40 and 20 give two in `p_highest` and a white one.
    // Without the test for more than 0, a team with only zeros would have all its lanes
    // highlighted.
    const Color color = number > 0 && number >= highest ? p_highest : Color::White();
    const bool isCounted = NumberFromText<int>(value).value_or(0) > 0;
    lanes.push_back({value, length, color, color.WithAlpha(isCounted ? 1 : empty)});
  }
  return lanes;
}

}  // namespace

void VisualizationControllerTeamAttackingZones::SetPitchInfos(const PitchInfos& p_infos) {
  VisualizationControllerTeam::SetPitchInfos(p_infos);
  _Lanes->SetPitchWidth(p_infos.PitchSize.y);
}

void VisualizationControllerTeamAttackingZones::OnInfosReceived(const std::string& p_label,
                                                                const std::vector<LaneData>* p_zones) {
  Infos().SendBackData(p_label);
  // Null zones become an empty list, so that the placeholder appears instead of the lanes.
  const auto lanes =
      CompareLanes(p_zones ? *p_zones : std::vector<LaneData>(), &LaneData::pct, Paint{StyleId("ColorMain")});
  _Lanes->Show(lanes, IsHomeTeam());
  _Placeholder->SetActive(lanes.empty());
}

void VisualizationControllerTeamAttackingZonesV2::SetPitchInfos(const PitchInfos& p_infos) {
  VisualizationControllerTeam::SetPitchInfos(p_infos);
  _Lanes->SetPitchWidth(p_infos.PitchSize.y);
}

bool VisualizationControllerTeamAttackingZonesV2::Draw(const Model* p_model, bool p_isHome) {
  const auto lanes = CompareLanes(p_model ? p_model->Of(p_isHome) : std::vector<LaneData>(), &LaneData::count,
                                  _BigestAttackingZoneColor);
  _Lanes->Show(lanes, p_isHome);
  // False when there is no model or the team has fewer than two zones.
  return !lanes.empty();
}

}  // namespace orlax
