#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "multisport/Visualization.h"
#include "multisport/host/FilterRow.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class SportChoices;
class ThreeDStatsController;

/// Shows one statistic of one team at a time, as the menu says, and passes on what statistic and menu tell each other.
/// A statistic is made when it is chosen for the first time.
class SportStatistics final : public Component {
 public:
  // Set by the scene
  std::vector<VisualizationsTemplatesAsset::VisuTemplates> Templates;
  std::shared_ptr<SportChoices> Choices;
  Ref<ThreeDStatsController> Menu;
  Ref<FilterRow> Filters;

  /// True: the statistics take the place of the match.
  Event<bool> OpenedChanged;

  void Init(const std::string& p_instanceId);
  bool IsOpen() const { return _isOpen; }
  void Open();
  void Close();

 private:
  struct Filter {
    std::string name;
    std::any data;  // what the statistic gets when it is chosen
  };
  struct Group {
    std::vector<Filter> filters;
    int chosen = 0;
  };
  struct Statistic {
    Ref<VisualizationControllerTeam> visualization;
    std::vector<Group> groups;
    std::pair<std::string, std::string> persons;  // of whom it tells: the ids of one in each team; mostly empty
  };

  Statistic* Find(const std::string& p_id);
  Statistic Make(const VisualizationsTemplatesAsset::VisuTemplates& p_template);
  void ShowChosen();
  Task<> FollowMatch();
  void HideShown();
  void ResetAngle();
  void ChangeTeam();
  void OnFilterChosen(int p_group, int p_filter);
  void OnSentBack(const std::string& p_id, const std::any& p_data);
  void Send(const Statistic& p_statistic) const;
  void ShowFilters();

  std::string _instanceId;
  std::map<std::string, Statistic> _statistics;
  std::string _shown;  // the id of the statistic; empty while there is none
  bool _isOpen = false;
  Task<> _following;
};

}  // namespace orlax
