#pragma once

#include "match_data/Listening.h"
#include "multisport/Visualization.h"

namespace orlax {

/// Writes a team's passes into the log: to see whether a team's data arrives where visualisations are.
class VisualizationControllerTeamTestPasses final : public VisualizationControllerTeam {
 public:
  void ChangeTeamSelected(const match::Team& p_team) override;

 private:
  static void OnStatisticsReceived(const Received<DataDocument>& p_statistics);

  Listening _statistics;
};

}  // namespace orlax
