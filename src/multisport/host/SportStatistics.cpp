/*
 * Puts one statistic at a time in the place of the match and carries messages between it, the menu
 * and the row of filters. A choice in the menu leads to ShowChosen, which makes the statistic on
 * first use and keeps it in _statistics for the next time. What a statistic sends back arrives in
 * OnSentBack and can become groups of filters; a chosen filter goes the other way through
 * OnFilterChosen. _shown names the one on display and is empty while the statistics are closed.
 * Init has to come before Open, since it connects these events.
 */
#include "multisport/host/SportStatistics.h"

#include <algorithm>
#include <utility>

#include "court/PitchController.h"
#include "engine/loop/Waits.h"
#include "match_data/models/MatchEventModels.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/data/TimestampedDataRetriever.h"
#include "multisport/host/SportChoices.h"
#include "multisport/statistics/StatisticsView.h"
#include "multisport/statistics/VisualizationControllerTeamHeatMap.h"
#include "stats3d/ThreeDStatsController.h"
#include "tracked_players/SynchroController.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void SportStatistics::Init(const std::string& p_instanceId) {
  _instanceId = p_instanceId;
  Menu->Init();
  Choices->StatisticChanged().Add(*this, [this](const std::string&) { ShowChosen(); });
  Choices->PlayerChanged().Add(*this, [this](PlayerSelected, const std::string&) { ChangeTeam(); });
  Choices->LeaveWanted.Add(*this, &SportStatistics::Close);
  Choices->ResetAngleWanted.Add(*this, &SportStatistics::ResetAngle);
  Filters->Chosen.Add(*this, &SportStatistics::OnFilterChosen);
  LineupsCoreController::LineupPlayersChangedEvent().Add(*this, &SportStatistics::ShowFilters);  // with names
}

// --- In place of the match

void SportStatistics::Open() {
  // Opening twice does nothing, so no second FollowMatch is started.
  if (std::exchange(_isOpen, true)) return;
  OpenedChanged.Raise(true);
  Menu->ShowWayBack(!StaticMatchInfosController::IsMatchOver());
  Menu->ShowWithAnim({});
  ShowChosen();
  if (!StaticMatchInfosController::IsMatchOver()) _following = FollowMatch();
}

// Every five seconds asks the shown statistic to go on. The loop has no end of its own: Close
// cancels it through _following. The statistic is looked up anew after each pause, as another may
// have been chosen meanwhile.
Task<> SportStatistics::FollowMatch() {
  constexpr float pause = 5;
  while (true) {
    co_await Seconds(pause);
    if (const Statistic* shown = Find(_shown)) shown->visualization->GoOn();
  }
}

void SportStatistics::Close() {
  if (!std::exchange(_isOpen, false)) return;
  _following.Cancel();
  HideShown();
  Menu->HideWithAnim({});
  OpenedChanged.Raise(false);
}

void SportStatistics::ShowChosen() {
  if (!_isOpen) return;
  HideShown();
  const std::string id = Choices->Statistic();
  const auto known = std::ranges::find(Templates, id, &VisualizationsTemplatesAsset::VisuTemplates::VisuId);
  // An id without a template leaves nothing shown: the former statistic is already hidden.
  if (known == Templates.end()) return;
  _shown = id;
  if (!Find(id)) _statistics.emplace(id, Make(*known));
  // ChangeTeam finds the statistic by _shown, so it must be in the map by now. It gets its team
  // before it is shown, and its chosen filters after.
  ChangeTeam();
  Find(id)->visualization->Show();
  Send(*Find(id));
  ShowFilters();
}

void SportStatistics::HideShown() {
  if (const Statistic* shown = Find(std::exchange(_shown, {}))) shown->visualization->Hide();
}

void SportStatistics::ResetAngle() {
  const Statistic* shown = Find(_shown);
  if (!shown) return;
  for (const auto& view : shown->visualization->Object().GetComponentsInTree<StatisticsView>()) view->Return();
}

// Takes the away team for PlayerB and the home team otherwise. The filters are shown anew because
// the person named with them depends on the team.
void SportStatistics::ChangeTeam() {
  const auto* infos = TwoTeamsStaticMatchInfosController::Current().MatchInfos();
  const Statistic* shown = Find(_shown);
  if (!infos || !shown) return;
  shown->visualization->ChangeTeamSelected(Choices->Player() == PlayerSelected::PlayerB ? infos->away : infos->home);
  ShowFilters();
}

// --- Single statistics

SportStatistics::Statistic* SportStatistics::Find(const std::string& p_id) {
  const auto found = _statistics.find(p_id);
  return found == _statistics.end() ? nullptr : &found->second;
}

// Builds the template on the pitch, which must exist by now. The callbacks hold the id and not a
// pointer, since the statistic enters the map only after Make returns: until then Find gives null,
// and what is sent back during Init is dropped.
SportStatistics::Statistic SportStatistics::Make(const VisualizationsTemplatesAsset::VisuTemplates& p_template) {
  const auto pitch = Builder<IPitchController>::GetInstance<PitchController>(_instanceId);
  auto& made = p_template.VisuTemplate.Make(pitch->VisualizationsRoot().Get());
  auto& visualization = dynamic_cast<VisualizationControllerTeam&>(made);
  Builder<VisualizationsController>::GetInstance(_instanceId)->Add(p_template.VisuId, visualization);

  VisualizationsController::TeamInitInfos infos;
  infos.id = p_template.VisuId;
  infos.getSynchroTimestamp = [id = _instanceId] {
    // Their documents go by the clock of the data.
    const auto synchro = Builder<SynchroController>::GetInstance(id);
    // With a main timestamp of 90000 and a conversion of 2000 this gives 88000.
    return synchro ? synchro->GetMainTimestamp() - TimestampedDataToMatchTime(synchro) : 0;
  };
  infos.visuInfos.id = p_template.VisuId;
  infos.visuInfos.SendBackData = {*this,
                                  [this, id = p_template.VisuId](const std::any& p_data) { OnSentBack(id, p_data); }};
  infos.visuInfos.SendTeamSelectionsInfos = {*this, [this, id = p_template.VisuId](const std::any& p_data) {
                                               const auto* persons =
                                                   std::any_cast<std::pair<std::string, std::string>>(&p_data);
                                               if (!persons || !Find(id)) return;
                                               Find(id)->persons = *persons;
                                               ShowFilters();
                                             }};
  std::tie(infos.visuInfos.LeftGoalPos, infos.visuInfos.RightGoalPos) = pitch->GetPitchData()->GetGoalTransforms();
  visualization.Init(_instanceId, infos);
  visualization.SetPitchInfos({pitch->GetFieldSizeScaled().value_or(Vector2())});

  Statistic statistic{visualization, {}, {}};
  // The first filter of a group counts as chosen from the start, and ShowChosen sends it.
  if (p_template.VisuId == "teamFormation") {
    using Switch = Stats3DSelectionTypeHeatMapData;
    statistic.groups = {{{{Translate("SportStats_WithBall"), Switch{false, true}},
                          {Translate("SportStats_WithoutBall"), Switch{false, false}}}}};
  } else if (p_template.VisuId == "shotmap") {
    statistic.groups = {{{{Translate("ThreeDStats_Filter_All"), std::string("All")},
                          {Translate("SportStats_TwoPoints"), std::string("TwoPoints")},
                          {Translate("SportStats_ThreePoints"), std::string("ThreePoints")}}}};
  }
  return statistic;
}

// --- What statistic and menu tell each other

void SportStatistics::Send(const Statistic& p_statistic) const {
  const auto visualization = p_statistic.visualization;
  // Walks over a copy: if the statistic answers at once, OnSentBack may replace or resize the
  // groups, which would break a loop over the original.
  for (const Group& group : std::vector(p_statistic.groups)) {
    visualization->OnDataReceived(group.filters[static_cast<std::size_t>(group.chosen)].data);
  }
}

void SportStatistics::OnFilterChosen(int p_group, int p_filter) {
  Statistic* shown = Find(_shown);
  // A group can have gone since the row was drawn, for example when the substitutes were taken
  // away.
  if (!shown || p_group >= static_cast<int>(shown->groups.size())) return;
  Group& group = shown->groups[static_cast<std::size_t>(p_group)];
  if (std::exchange(group.chosen, p_filter) == p_filter) return;
  ShowFilters();
  shown->visualization->OnDataReceived(group.filters[static_cast<std::size_t>(p_filter)].data);
}

// Tells messages apart by the type in the std::any. A statistic that isn't shown still has its
// groups updated; they appear when it is chosen again.
void SportStatistics::OnSentBack(const std::string& p_id, const std::any& p_data) {
  Statistic* sender = Find(p_id);
  if (!sender) return;
  if (const auto* periods = std::any_cast<std::vector<match::IdName>>(&p_data)) {
    Group group{{{Translate("ThreeDStats_Filter_All"), {}}}, 0};
    for (const match::IdName& period : *periods) group.filters.push_back({period.name, period});
    const auto periodOf = [](const Filter& p_filter) {
      const auto* period = std::any_cast<match::IdName>(&p_filter.data);
      return period ? period->id : 0;
    };
    if (!sender->groups.empty()) {  // in a live match the next period comes while somebody looks at another one
      const Group& before = sender->groups.front();
      const int chosen = periodOf(before.filters[static_cast<std::size_t>(before.chosen)]);
      // The choice is kept by id, not by place: whoever looks at the period with id 2 stays on it
      // when the list grows. If the id is gone, the choice falls back to the first filter, which
      // stands for all periods and counts as id 0.
      const auto same = std::ranges::find(group.filters, chosen, periodOf);
      if (same != group.filters.end()) group.chosen = static_cast<int>(same - group.filters.begin());
    }
    sender->groups = {std::move(group)};
    Send(*sender);
  } else if (const auto* hasSubstitutes = std::any_cast<bool>(&p_data)) {
    using Switch = Stats3DSelectionTypeHeatMapData;
    if (!*hasSubstitutes) {
      sender->groups.resize(1);
    } else if (sender->groups.size() == 1) {
      // Added just to a lone group, so hearing true again neither doubles the pair nor resets its
      // choice.
      sender->groups.push_back({{{Translate("SportStats_Starters"), Switch{true, false}},
                                 {Translate("SportStats_Substitutes"), Switch{true, true}}}});
    }
  } else if (const auto* shot = std::any_cast<match::FootBallMatchEvent>(&p_data)) {
    sender->visualization->OnDataReceived(*shot);
  }
  if (p_id == _shown) ShowFilters();
}

// Rebuilds the whole row from the current state; with no statistic shown it passes no offers and
// no name. An id that isn't in the lineups yet gives no name until their event calls this again.
void SportStatistics::ShowFilters() {
  std::vector<FilterRow::Offer> offers;
  std::string name;
  if (const Statistic* shown = Find(_shown)) {
    for (const Group& group : shown->groups) {
      FilterRow::Offer& offer = offers.emplace_back();
      offer.chosen = group.chosen;
      for (const Filter& filter : group.filters) offer.names.push_back(filter.name);
    }
    const auto& [home, away] = shown->persons;
    const bool isAway = Choices->Player() == PlayerSelected::PlayerB;
    const auto person = TwoTeamsLineupsCoreController::TryGetLineupPlayer(isAway ? away : home);
    if (person) name = person->ShirtNumberAnd(person->ShortName());
  }
  Filters->Show(offers, name);
}

}  // namespace orlax
