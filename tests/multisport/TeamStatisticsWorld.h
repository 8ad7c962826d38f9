/*
 * Sets up what a team's view needs to run without an app around it: screen, pictures, translations
 * and two teams with names and colours. A test writes documents with Put, opens a view with Open
 * and moves the public clock `now`, which the view reads through a callback. The ids "1" and "2"
 * link the teams to the events in the documents.
 */
#pragma once

#include <any>
#include <string>
#include <vector>

#include "engine/interface/Hand.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/Visualization.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {

/// Any of a team's statistics over an empty pitch, with documents that a test writes, and the test as its host.
class TeamStatisticsWorld : public DatabaseWorld {
 public:
  TeamStatisticsWorld() {
    database->tellsOfEmpty = true;
    Screen::Current().SetSize(1280, 720);
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    TranslationsTemplate.Make();
    TranslationsApiManager::SetTranslationsConfig({"English", {"English"}});
    TranslationsApiManager::BuildApi({TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets});
    // Translations are loaded over several frames, so time is advanced until they are ready; texts
    // compared by the tests depend on them.
    EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));

    const auto teams = std::make_shared<Teams>();
    teams->infos.home.id = "1";
    teams->infos.home.name = "Harbour City";
    teams->infos.home.code = "HAR";
    teams->infos.away.id = "2";
    teams->infos.away.name = "Corvale";
    teams->infos.away.code = "COR";
    TwoTeamsStaticMatchInfosController::Current().SetChildModelController(teams);
    TwoTeamsStaticMatchInfosController::Current().Home.team = Color::Hex(0x2f6df6);
    TwoTeamsStaticMatchInfosController::Current().Away.team = Color::Hex(0xff7f2a);
  }

  /// At the path "arVisus/attackingZonePeriod", for example.
  void Put(const std::string& p_path, const std::string& p_json) { database->Set(At("/" + p_path), Json(p_json)); }

  VisualizationControllerTeam& Open(const Template<VisualizationController>& p_template, Vector2 p_pitch = {105, 68}) {
    // The cast to a reference throws if the template holds a view of another kind.
    auto& visu = dynamic_cast<VisualizationControllerTeam&>(p_template.Make());
    VisualizationsController::TeamInitInfos infos;
    // Captures the fixture and not the value, so a test that changes `now` later moves the time of
    // views already open.
    infos.getSynchroTimestamp = [this] { return now; };
    infos.visuInfos.SendBackData = [this](const std::any& p_data) { sentBack = p_data; };
    visu.Init("3D", infos);
    visu.SetPitchInfos({p_pitch});
    return visu;
  }

  // Views tell the teams apart by id here, so the other fields stay empty.
  static match::Team Team(bool p_isHome) {
    match::Team team;
    team.id = p_isHome ? "1" : "2";
    return team;
  }

  std::int64_t now = 5000;
  std::any sentBack;

 private:
  struct Teams final : ITwoTeamsMatchInfosController {
    const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
    match::TwoTeamsMatchInfosModel infos;
  };
};

}  // namespace orlax
