/*
 * Sets up match data from a fake database, so that code which looks up players by their id finds
 * exactly one.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>

#include "match_data/DataApiManager.h"
#include "match_data/FakeDatabase.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"

namespace orlax {

/// A match database whose lineups hold one player.
inline void KnowPlayer(const std::string& p_id, Value p_document) {
  // The database has to be in place before the api is built and the match is chosen.
  auto database = std::make_unique<FakeDatabase>();
  DataCollection players;
  players.Documents.emplace_back(p_id, std::move(p_document));
  // This is what the path "m/{matchId}/players" below becomes for the match id "match"; the three
  // have to change together.
  database->collections["m/match/players"] = players;
  DatabaseManager::SetInstance(std::move(database));
  DataApiBuilderOptions options;
  options.dataSource = DataSource::MongoDB;
  options.dataToRetrieve = std::make_shared<DataTable>();
  *options.dataToRetrieve = {{"matchInfosStatic", {DataType::noCatchup, "m/{matchId}", false}},
                             {"playerLineup", {DataType::noCatchup, "m/{matchId}/players"}}};
  auto& api = SceneObject::Create("Data").AddComponent<DataApiManager>();
  api.Build(options);
  MatchConfig config;
  config.matchId = "match";
  api.SetCurrentMatchConfig(config);
  // The lineups and the ids come last, when the match they belong to has been set.
  LineupsCoreController::Init({});
  PlayerIdsManager::Init("StatsId");
}

}  // namespace orlax
