/*
 * Sets up a football match in a database for the tests that derive from it: a screen, an image
 * loader, ids, short names and colours of two teams, and 28 players. The players are stored before
 * the lineups and the player ids are initialised, so a test starts with data that is already
 * there.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

/// A football match between "home" and "away". Both have 14 players: "Galdor 1" of the home team has the id "home1",
/// "Ekholt 1" the id "away1".
class FootballWorld : public DatabaseWorld {
 public:
  static constexpr int Players = 14;

  FootballWorld() {
    Screen::Current().SetSize(812, 375);
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    struct Infos final : ITwoTeamsMatchInfosController {
      // Points into this object, so the result is valid only as long as the infos live.
      const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &model; }
      match::TwoTeamsMatchInfosModel model;
    };
    const auto infos = std::make_shared<Infos>();
    infos->model.home.id = "home";
    infos->model.home.shortName = "OST";
    infos->model.away.id = "away";
    infos->model.away.shortName = "LIN";
    auto& teams = TwoTeamsStaticMatchInfosController::Current();
    teams.SetChildModelController(infos);
    teams.Home.team = Color::Hex(0x2f6bff);
    teams.Away.team = Color::Hex(0xff7a2a);

    DataCollection players;
    for (const std::string team : {"home", "away"}) {
      for (int i = 0; i < Players; ++i) {
        match::FootballLineup player;
        player.id = team + std::to_string(i + 1);
        player.firstName = "Emil";
        player.lastName = player.shirtName = (team == "home" ? "Galdor " : "Ekholt ") + std::to_string(i + 1);
        player.shirtNumber = i + 1;
        player.teamId = team;
        // Number 1 gives 0, 2 to 5 give 1, 6 to 8 give 2, and all from 9 on give 3. The last three
        // are included, so the position doesn't tell them from number 9.
        player.position.id = i == 0 ? 0 : i < 5 ? 1 : i < 8 ? 2 : 3;
        players.Documents.emplace_back(player.id, WriteValue(player));
      }
    }
    database->SetCollection(At("/players"), players);
    LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
    PlayerIdsManager::Init("StatsId");
  }
};

}  // namespace orlax
