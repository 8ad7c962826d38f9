/*
 * Turns a team's lane counts into lanes on the pitch, the longer the higher the count, and fills a
 * panel with its totals. Draw does both from one model: it decides whether there is enough to
 * show, scales the lanes, and then fills and shows the panel or hides it. The period drawn last is
 * kept between calls, so that lanes of different periods don't run into each other.
 */
#include "multisport/statistics/ThirdEntries.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/DocumentNumber.h"

namespace orlax {

void VisualizationControllerTeamThirdEntries::SetPitchInfos(const PitchInfos& p_infos) {
  VisualizationControllerTeam::SetPitchInfos(p_infos);
  _Lanes->SetPitchWidth(p_infos.PitchSize.y);
}

void VisualizationControllerTeamThirdEntries::OnTeamChanged(const match::Team& p_team) {
  _CanvasStatsController->UpdateTeamInfo(p_team);
}

bool VisualizationControllerTeamThirdEntries::Draw(const Model* p_model, bool p_isHome) {
  const std::vector<LaneData> entries = p_model ? p_model->Of(p_isHome) : std::vector<LaneData>();
  // A null model gives an empty list, so wherever this is true p_model can be read.
  const bool isSeen = entries.size() > 1;
  _Third->SetActive(isSeen);
  _Third->SetLocalEulerAngles({0, p_isHome ? 0.0f : 180.0f, 0});
  std::vector<PitchLanes::Lane> lanes;
  if (isSeen) {
    // Starting at 6 keeps small counts short and the divisor above 0: 3 entries give 24.5 m, but
    // 40 m would need 6. If the highest count is 12, that one gets 40 m and 6 entries get 24.5 m.
    float most = MAX_INPUT_VALUE_FOR_MAX_SCALE;
    const auto count = [](const LaneData& p_entry) { return DocumentNumber(p_entry.count).value_or(0); };
    for (const LaneData& entry : entries) most = std::max(most, count(entry));
    const auto& colors = TwoTeamsStaticMatchInfosController::Current();
    const Color team = (p_isHome ? colors.Home : colors.Away).team;
    for (const LaneData& entry : entries) {
      const float length = Lerp(MIN_SCALE_X, MAX_SCALE_X, count(entry) / most);
      lanes.push_back({entry.count, length, Color::White(), team});
    }
  }
  const int period = p_model ? p_model->period.id : 0;
  if (std::exchange(_shownPeriod, period) != period) _Lanes->Clear();  // those of another one come anew
  _Lanes->Show(lanes, p_isHome);
  if (isSeen) {
    ShowFigures(p_model->stats, p_isHome);
    _CanvasStatsController->Show();
  } else {
    _CanvasStatsController->Hide();
  }
  return isSeen;
}

void VisualizationControllerTeamThirdEntries::ShowFigures(const ThirdEntryStats& p_stats, bool p_isHome) const {
  const auto orZero = [](const std::string& p_text) { return p_text.empty() ? std::string("0") : p_text; };
  const ThirdEntryTeamDuration& time = p_stats.timeSpent.Of(p_isHome);
  // Text that is no number counts as 0; otherwise 100 becomes 2 minutes and 80 becomes 1.
  const float minutes = std::nearbyint(DocumentNumber(time.duration).value_or(0) / 60);
  _CanvasStatsController->UpdateCanvasStats("3DStats_ThirdEntries",
                                            {orZero(p_stats.totalEntries.Of(p_isHome)), "3DStats_TotalEntries"},
                                            {std::to_string(std::lround(minutes)), "3DStats_TotalTime", "'"},
                                            {orZero(time.pct), "3DStats_OfPossession", "%"});
}

}  // namespace orlax
