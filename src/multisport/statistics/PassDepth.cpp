/*
 * Shows a team's passes by depth: a tag with figures for each class, and a curved flight for all
 * but those behind the line. Figures arrive through OnInfosReceived and only fill the tags, while
 * the flights are drawn from places set in the template. They start again when the view is shown
 * or the team changes while it is visible.
 */
#include "multisport/statistics/PassDepth.h"

#include "multisport/breaks/TagController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/StatisticsView.h"
#include "stats3d/CourtLabels.h"

namespace orlax {

void VisualizationControllerTeamPassDepth::Show() {
  // Showing it again while it is visible must not restart the flights.
  if (Object().IsActive()) return;
  VisualizationControllerTeamTimed::Show();
  LaunchAnimation();
}

void VisualizationControllerTeamPassDepth::ChangeTeamSelected(const match::Team& p_team) {
  VisualizationControllerTeamTimed::ChangeTeamSelected(p_team);
  // Places are set for the home team, so the away team gets them with x negated, here by the scale
  // and elsewhere by ForTeam.
  _Field->SetLocalScale({IsHomeTeam() ? 1.0f : -1.0f, 1, 1});
  for (const Class* depth : {&_BehindLos, &_Short, &_Intermediate, &_Deep}) {
    _Tags->Move(depth->Tag->Object(), Object().ToWorld(ForTeam(depth->TagPlace)));
  }
  _View->SetMirrored(!IsHomeTeam());
  if (Object().IsActive()) LaunchAnimation();
}

void VisualizationControllerTeamPassDepth::OnInfosReceived(const std::string&, const PassingDepthData* p_data) {
  // Tags and placeholder take turns: without figures the tags go, so no old numbers stay in sight.
  _Tags->Object().SetActive(p_data != nullptr);
  _Placeholder->SetActive(!p_data);
  if (!p_data) return;
  const auto write = [](const Class& p_class, const Depth& p_depth) {
    const std::string& percent = p_depth.success.pct;
    p_class.Tag->SetText(percent.empty() ? "0" : percent, p_depth.success.count, p_depth.total);
  };
  write(_BehindLos, p_data->passBehindLOS);
  write(_Short, p_data->passShort);
  write(_Intermediate, p_data->passIntermediate);
  write(_Deep, p_data->passDeep);
}

void VisualizationControllerTeamPassDepth::LaunchAnimation() {
  for (const Class* depth : {&_Short, &_Intermediate, &_Deep}) {
    constexpr int parts = 30;
    std::vector<Vector3> way;
    for (int i = 0; i <= parts; ++i) {
      const float share = static_cast<float>(i) / parts;
      Vector3 place = Lerp(_AnimStartPoint, depth->Target, share);
      // A parabola that is 0 at both ends and reaches the full height in the middle: 4 * 0.5 * 0.5
      // = 1. At a quarter of the way it is at 0.75 of the height.
      place.y += depth->Height * 4 * share * (1 - share);
      way.push_back(ForTeam(place));
    }
    depth->Flight->Grow(std::move(way), _animDuration);
  }
}

}  // namespace orlax
