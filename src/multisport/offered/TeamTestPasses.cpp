/*
 * Listens to the statistics of the selected team and writes its total of passes to the log
 * whenever a document arrives.
 */
#include "multisport/offered/TeamTestPasses.h"

#include "engine/core/Log.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

void VisualizationControllerTeamTestPasses::ChangeTeamSelected(const match::Team& p_team) {
  // The former team's stream ends first, so a team without an id leaves nothing running.
  _statistics.Stop();
  if (p_team.id.empty()) return;
  _statistics = Listen<DataDocument>("teamStats", {*this, &OnStatisticsReceived},
                                     {.documentId = p_team.id, .dataApiId = Infos().databaseId});
}

void VisualizationControllerTeamTestPasses::OnStatisticsReceived(const Received<DataDocument>& p_statistics) {
  if (!p_statistics) return;
  Log::Info("TOTAAAAAL" + std::to_string(p_statistics->GetValueOrSetDefault<std::int64_t>("global.pass.total")));
}

}  // namespace orlax
