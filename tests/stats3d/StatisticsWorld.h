/*
 * Sets up a scene in which the court statistics and their menu can be tested against the sample
 * match. The constructor builds the surroundings first (screen, camera, translations, court), then
 * fills the database, starts the receivers, and creates and initialises the two controllers last.
 * Both controllers hold the same `choices`, so what one of them chooses reaches the other through
 * its events, and a test can choose or look there too. Nothing is shown until `Open()` is called.
 */
#pragma once

#include <string>

#include "court/TennisPitch.h"
#include "engine/render/Camera.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "sample_match/MatchDocuments.h"
#include "screens/StatisticsTemplates.h"
#include "screens/View.h"
#include "stats3d/KrondoVisusController.h"
#include "stats3d/ThreeDStatsController.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {

/// Choices that nobody else knows of.
struct PlainChoices final : IStatisticsChoices {
  std::string Statistic() const override { return statistic; }
  FilterSetId Filter() const override { return filter; }
  PlayerSelected Player() const override { return player; }
  Event<const std::string&>& StatisticChanged() override { return statisticChanged; }
  Event<const std::string&>& SameStatisticChosen() override { return sameStatistic; }
  Event<FilterSetId>& FilterChanged() override { return filterChanged; }
  Event<PlayerSelected, const std::string&>& PlayerChanged() override { return playerChanged; }
  // The new id is stored before the event is raised, so a listener that asks `Statistic()` gets
  // the new one. From the start, choosing "Stat1" raises `sameStatistic`; choosing "Stat2" then
  // raises `statisticChanged`.
  void ChooseStatistic(const std::string& p_id) override {
    const bool isSame = std::exchange(statistic, p_id) == p_id;
    (isSame ? sameStatistic : statisticChanged).Raise(statistic);
  }
  // Choosing the filter that is already set raises nothing, unlike a repeated statistic, which has
  // an event of its own.
  void ChooseFilter(FilterSetId p_filter) override {
    if (std::exchange(filter, p_filter) != p_filter) filterChanged.Raise(p_filter);
  }
  // Listeners also get the current statistic, so they needn't ask for it.
  void ChoosePlayer(PlayerSelected p_player) override {
    if (std::exchange(player, p_player) != p_player) playerChanged.Raise(p_player, statistic);
  }
  void ResetAngle() override {}
  // Only notes the wish, for a test to check; nothing is closed.
  void Leave() override { hasLeft = true; }

  std::string statistic = "Stat1";
  FilterSetId filter = FilterSetId::All;
  PlayerSelected player = PlayerSelected::VS;
  bool hasLeft = false;
  Event<const std::string&> statisticChanged, sameStatistic;
  Event<FilterSetId> filterChanged;
  Event<PlayerSelected, const std::string&> playerChanged;
};

/// The statistics of the sample match, as it stands after its last point, on their court and with their menu.
class StatisticsWorld : public DatabaseWorld {
 public:
  StatisticsWorld() {
    Screen::Current().SetSize(812, 375);
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    Look(camera.AddComponent<Camera>(), {{0, 27, -23}, {}, 34});  // from beside the net
    TranslationsTemplate.Make();
    TranslationsApiManager::SetTranslationsConfig({"English", {"English"}});
    TranslationsApiManager::BuildApi({TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets});
    // The controllers further down are built only after this wait. If it fails, the test is marked
    // as failed, but the constructor goes on.
    EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));
    const auto court = std::make_shared<PitchOptions>();
    court->PitchSize = {23.77f, 10.97f};
    court->Templates = TennisPitchTemplates();
    // `Open()` finds the court again by this same "3D".
    Builder<IPitchController>::Build<TennisPitchController>("3D", court)->SetActive(true);

    const std::int64_t end = played.End();
    // The empty path stands for the root document. All documents are taken at the end of the
    // match.
    for (const char* path : {"", "matchInfo/live", "heatmaps/live", "3DVisus/firstServe", "3DVisus/secondServe",
                             "3DVisus/shotPlacement", "3DVisus/returnHit"}) {
      Put(path, end);
    }
    // The same two ids that `documents` is made with.
    for (const char* player : {"1001", "1002"}) {
      Put(std::string("heatmaps/live/items/") + player, end);
      Put(std::string("playerStats/live/items/") + player, end);
    }
    // The players go in as a collection rather than through `Put()`: each one's "_id" becomes the
    // document's name and its "content" the document.
    DataCollection players;
    const auto lineups = documents.Collection("players", end);
    for (const Value& player : *lineups) {
      players.Documents.emplace_back(player["_id"].AsText(), player["content"]);
    }
    database->SetCollection(At("/players"), players);
    // The receivers start once the database is filled.
    MatchInfosController::StartReception({});
    StaticMatchInfosController::StartReception({});
    LineupsCoreController::Init({});
    SceneObject& object = SceneObject::Create("Statistics");
    visus = AddCourtStatistics(object, choices);
    menu = AddStatisticsMenu(Kit::ScreenOn(SceneObject::Create("Screen"), 30), choices);
    // Initialised only when both exist, since they share the choices.
    visus->Init();
    menu->Init();
  }

  // Writes nothing if the match has no such document at that time. "heatmaps/live" goes to
  // "/heatmaps/live", but the empty path stays empty instead of becoming "/".
  void Put(const std::string& p_path, std::int64_t p_time) {
    const auto document = documents.Document(p_path, p_time);
    if (document) database->Set(At(p_path.empty() ? "" : "/" + p_path), *document);
  }
  // Swaps what stands on the court, the usual objects and the point-by-point sponsor for the
  // sponsor of the statistics, before the statistics and the menu appear.
  void Open() {
    const auto court = Builder<IPitchController>::GetInstance<TennisPitchController>("3D");
    court->TennisData()->ObjectsRoot->SetActive(false);
    court->SponsorPointByPointRoot()->SetActive(false);
    court->Sponsor3DStatsRoot()->SetActive(true);
    visus->Show();
    menu->ShowWithAnim({});
  }

  // The order of these members matters: `documents` is made from `played`, and the constructor's
  // body uses both, as well as `choices`.
  const SampleMatch played;
  const sample::MatchDocuments documents{played.Plan(), {{"7", "", ""}, {"1001", "1002"}}};
  const std::shared_ptr<PlainChoices> choices = std::make_shared<PlainChoices>();
  Ref<KrondoVisusController> visus;
  Ref<ThreeDStatsController> menu;
};

}  // namespace orlax
