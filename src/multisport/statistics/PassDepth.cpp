#include "multisport/statistics/PassDepth.h"

#include "engine/render/Renderer.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/TagController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/StatisticsView.h"
#include "stats3d/CourtLabels.h"

namespace orlax {

void VisualizationControllerTeamPassDepth::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  VisualizationControllerTeam::Init(p_instanceId, p_infos);
  using Retriever = TwoTeamsTimestampedVisuInfosRetriever<PassingDepthData>;
  const Retriever::OneTeam answer(*this, &VisualizationControllerTeamPassDepth::OnInfosReceived);
  _infosRetriever.emplace("arVisus", answer, "passingDepth", Infos().databaseId);
}

void VisualizationControllerTeamPassDepth::Show() {
  if (Object().IsActive()) return;
  VisualizationControllerTeam::Show();
  _infosRetriever->Show();
  Ask(true);
  LaunchAnimation();
}

void VisualizationControllerTeamPassDepth::ChangeTeamSelected(const match::Team& p_team) {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  _isHomeTeam = teams.IsHomeTeam(p_team.id);
  _Field->SetLocalScale({_isHomeTeam ? 1.0f : -1.0f, 1, 1});
  _LineOfScrimmage->Values().SetColor("_Color", (_isHomeTeam ? teams.Home : teams.Away).team);
  for (const Class* depth : {&_BehindLos, &_Short, &_Intermediate, &_Deep}) {
    _Tags->Move(depth->Tag->Object(), Object().ToWorld(ForTeam(depth->TagPlace)));
  }
  _View->SetMirrored(!_isHomeTeam);
  Ask(false);
  if (Object().IsActive()) LaunchAnimation();
}

void VisualizationControllerTeamPassDepth::OnDataReceived(const std::any& p_data) {
  const auto* time = std::any_cast<std::int64_t>(&p_data);
  _timestamp = time ? std::optional(*time) : std::nullopt;
  Ask(false);
}

void VisualizationControllerTeamPassDepth::Ask(bool p_makeNewRequest) {
  _infosRetriever->GetVisuInfos(_timestamp.value_or(SynchroTimestamp()), _isHomeTeam, true, p_makeNewRequest);
}

void VisualizationControllerTeamPassDepth::OnInfosReceived(const std::string&, const PassingDepthData* p_data) {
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
      place.y += depth->Height * 4 * share * (1 - share);
      way.push_back(ForTeam(place));
    }
    depth->Flight->Grow(std::move(way), _animDuration);
  }
}

}  // namespace orlax
