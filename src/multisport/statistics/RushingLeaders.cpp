/*
 * Draws the runs of the selected team's leading rusher as trails growing on the field. The
 * retriever names the leaders of both teams, ReadRuns fetches the runs of each into _sides, and
 * DisplayRush draws the side that _isHomeTeam picks. Both sides are kept, so changing the team
 * needs no new request. Init has to come before Show, which uses the retriever made there.
 */
#include "multisport/statistics/RushingLeaders.h"

#include "engine/interface/Picture.h"
#include "engine/loop/Waits.h"
#include "match_data/DatabaseManager.h"
#include "match_data/Listening.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/StatisticsView.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

void RushController::Show(const Rush& p_rush, const Color& p_mainColor) {
  constexpr float aboveGrass = 0.06f, placesPerSecond = 60;
  const bool isScoring = p_rush.outcome.id == Rush::Scoring;
  const Color color = isScoring ? _scoringColor : p_mainColor;
  _Circle->SetColor(color);
  _Ball->SetActive(isScoring);
  _Trail->SetColor(color);
  std::vector<Vector3> way;
  for (const RushCoordinates& place : p_rush.tracking) way.push_back({place.x, aboveGrass, place.y});
  // 120 places take 2 seconds, so the trail grows as fast as the player ran. Worked out before way
  // is moved from.
  const float seconds = static_cast<float>(way.size()) / placesPerSecond;
  Object().SetActive(true);
  _Trail->Grow(std::move(way), seconds);
}

void VisualizationControllerTeamRushDuo::Init(const std::string& p_instanceId, const InitInfos& p_infos) {
  VisualizationControllerTeam::Init(p_instanceId, p_infos);
  using Retriever = TwoTeamsTimestampedVisuInfosRetriever<RushDuoData>;
  const Retriever::TwoTeams answer(*this, &VisualizationControllerTeamRushDuo::OnInfosReceivedTwoTeams);
  _infosRetriever.emplace("arVisus", answer, "leaders", Infos().databaseId);
}

void VisualizationControllerTeamRushDuo::Release() {
  _infosRetriever.reset();
  for (const Side& side : _sides) side.reading.Cancel();
}

void VisualizationControllerTeamRushDuo::Show() {
  if (Object().IsActive()) return;
  VisualizationControllerTeam::Show();
  // Draws what an earlier showing left in _sides while the new answer is on its way.
  DisplayRush();
  // Has to come before Ask, which the retriever ignores until its own Show has run.
  _infosRetriever->Show({*this, &VisualizationControllerTeamRushDuo::Ask});
  Ask();
}

void VisualizationControllerTeamRushDuo::Ask() {
  _infosRetriever->GetVisuInfos(SynchroTimestamp(), _isHomeTeam, true, true);
}

void VisualizationControllerTeamRushDuo::Hide() {
  VisualizationControllerTeam::Hide();
  ResetRushControllers();
}

void VisualizationControllerTeamRushDuo::ChangeTeamSelected(const match::Team& p_team) {
  _isHomeTeam = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_team.id);
  _View->SetMirrored(!_isHomeTeam);
  DisplayRush();
}

void VisualizationControllerTeamRushDuo::OnInfosReceivedTwoTeams(
    const std::string&, const TeamTimestampedVisuModel<RushDuoData>* p_leaders) {
  if (!p_leaders) {
    // No leaders yet: the placeholder appears only if the selected side has no runs from before.
    _Placeholder->SetActive(!_sides[_isHomeTeam ? 0 : 1].runs);
    return;
  }
  Infos().SendTeamSelectionsInfos(std::pair(p_leaders->home.rushing, p_leaders->away.rushing));
  for (const std::size_t side : {0u, 1u}) {
    // A read still under way for the former leader must not store its runs after the new ones.
    _sides[side].reading.Cancel();
    _sides[side].reading = ReadRuns(side, p_leaders->Of(side == 0).rushing);
  }
}

// The id is taken by value because the coroutine may go on after the leaders' entry is gone. An
// invalid id, no answer or an unreadable document all end as an empty list, which counts as known.
Task<> VisualizationControllerTeamRushDuo::ReadRuns(std::size_t p_side, std::string p_rusher) {
  RushingData runs;
  if (DatabaseManager::IsIdValid(p_rusher)) {
    const ReadOptions options{.documentId = "leaders/rushing/" + p_rusher, .dataApiId = Infos().databaseId};
    const auto answer = co_await ReadUntilAnswered<DataDocument>("arVisus", options);
    if (answer) {
      const auto convert = [document = *answer] { return document.ConvertTo<RushingData>(); };
      runs = (co_await OnWorker(convert)).value_or(RushingData());
    }
  }
  // Equal runs would only make the trails grow from the start again.
  if (_sides[p_side].runs == runs) co_return;
  _sides[p_side].runs = std::move(runs);
  if ((p_side == 0) == _isHomeTeam) DisplayRush();
}

void VisualizationControllerTeamRushDuo::DisplayRush() {
  ResetRushControllers();
  const std::optional<RushingData>& runs = _sides[_isHomeTeam ? 0 : 1].runs;
  _Placeholder->SetActive(runs && runs->actions.empty());
  if (!runs || !Object().IsActive()) return;
  const Color color = Paint{StyleId("ColorMain")};
  // Controllers are kept for reuse: after 12 runs, a list of 5 leaves 7 switched off.
  while (_rushControllers.size() < runs->actions.size()) {
    _rushControllers.emplace_back(_RushControllerTemplate(_RushTransform));
  }
  for (std::size_t i = 0; i < runs->actions.size(); ++i) _rushControllers[i]->Show(runs->actions[i], color);
}

void VisualizationControllerTeamRushDuo::ResetRushControllers() {
  for (const Ref<RushController>& run : _rushControllers) {
    if (run) run->Object().SetActive(false);
  }
}

}  // namespace orlax
