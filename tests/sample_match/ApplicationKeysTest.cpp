#include <gtest/gtest.h>

#include <map>
#include <set>

#include "foundation/RoutineManager.h"
#include "foundation/ThreadManager.h"
#include "match_data/DataApiManager.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/SampleService.h"
#include "support/TestWorld.h"

using namespace orlax;

/// The sample match, read by the application's own way to its database and by all the keys that the application has.
class ApplicationKeysTest : public TestWorld {
 public:
  struct Key {
    std::string name;
    Data data;
    std::string document = "";  // one of its items; the whole collection, or the only document, without it
    bool isCollection = false;
  };

  static std::vector<Key> Keys() {
    const std::string match = "competitions/{competitionId}/calendars/{calendarId}/matches/{matchId}";
    const auto fixed = [&](const std::string& p_path) {
      return Data{.infosType = DataType::noCatchup, .path = match + p_path};
    };
    const auto replayed = [&](const std::string& p_path, bool p_hasItems) {
      return Data{.infosType = DataType::catchup, .path = match + p_path, .hasItems = p_hasItems};
    };
    const auto timed = [&](const std::string& p_path) {
      return Data{.infosType = DataType::timestamped, .path = match + p_path};
    };
    return {{"matchInfos", replayed("/matchInfo", false)},
            {"matchInfosStatic", fixed("")},
            {"playerLineup", fixed("/players"), "", true},
            {"playerStats", replayed("/playerStats", true), "1001"},
            {"heatmap", replayed("/heatmaps", true), "1002"},
            {"heatmapRoot", replayed("/heatmaps", false)},
            {"broadcasters", fixed("/broadcasters"), "", true},
            {"points", timed("/points"), "", true},
            {"shots", timed("/shots"), "", true},
            {"internalData", fixed("/internalData/config")},
            {"internalDataTest", fixed("/internalData/configTest")},
            {"externalData", fixed("/externalData/config")},
            {"matchDependantInfosChunk", fixed("/externalData/config/trackingStreams"), "", true},
            {"matchDependantInfosDemo", fixed("/externalData/config/demo/infos")},
            {"set1", replayed("/pointByPoint/sets/1", false)},
            {"set2", replayed("/pointByPoint/sets/2", false)},
            {"firstServeVisu", fixed("/3DVisus/firstServe")},
            {"secondServeVisu", fixed("/3DVisus/secondServe")},
            {"shotPlacementDepthVisu", fixed("/3DVisus/shotPlacement")},
            {"returnHitVisu", fixed("/3DVisus/returnHit")}};
  }
};

TEST_F(ApplicationKeysTest, AllAreAnsweredLiveAndReplayed) {
  const SampleService service({.face = SampleService::Face::Finished});
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<ThreadManager>();
  services.AddComponent<RoutineManager>();
  auto& data = services.AddComponent<DataApiManager>();
  DataTable table;
  for (const Key& key : Keys()) table.emplace(key.name, key.data);
  DataApiBuilderOptions options;
  options.dataSource = DataSource::MongoDB;
  options.connectionOptions = {.DatabaseUrl = service.Url(), .ApiKey = "key"};
  options.dataToRetrieve = std::make_shared<DataTable>(std::move(table));
  data.Build(std::move(options));
  ASSERT_TRUE(AdvanceUntil([&] { return data.IsBuiltAndReady(); }));

  // The remote configuration tells where the match is named.
  MatchConfig current;
  data.GetDataCollectionWithPath("orlaxConfig/tennis/config", [&](const DataCollection& p_configuration) {
    for (const DataDocument& document : p_configuration.Documents) {
      if (document.Id != "paths") continue;
      data.GetDataDocumentWithPath(document.Content()["matchConfigPath"].AsText(), [&](const DataDocument& p_match) {
        const Value& match = p_match.Content();
        current = {.competitionId = match["competitionId"].AsText(),
                   .calendarId = match["calendarId"].AsText(),
                   .matchId = match["matchId"].AsText()};
      });
    }
  });
  ASSERT_TRUE(AdvanceUntil([&] { return !current.matchId.empty(); }));
  data.SetCurrentMatchConfig(current);

  const SamplePoint& point = service.Match().Points()[120];
  for (const bool isReplayed : {false, true}) {
    if (isReplayed) data.SetToCatchupMode(point.start + 100);
    std::set<std::string> missing;
    for (const Key& key : Keys()) missing.insert(key.name);
    match::TennisMatchInfosModel infos;
    std::size_t points = 0;
    for (const Key& key : Keys()) {
      if (key.isCollection) {
        data.ListenToDataCollection(
            key.name,
            [&, name = key.name](const DataCollection& p_all) {
              if (!p_all.Documents.empty()) missing.erase(name);
              if (name == "points") points = p_all.Documents.size();
            },
            "test");
      } else {
        data.ListenToDataDocument(
            key.name,
            [&, name = key.name](const DataDocument& p_document) {
              if (p_document.Exists) missing.erase(name);
              if (name == "matchInfos") infos = ReadRecord<match::TennisMatchInfosModel>(p_document.Content());
            },
            "test", key.document);
      }
    }
    AdvanceUntil([&] { return missing.empty(); });
    EXPECT_TRUE(missing.empty()) << *missing.begin() << (isReplayed ? " replayed" : " live");
    EXPECT_EQ(infos.IsMatchOver(), !isReplayed);
    if (isReplayed) {
      EXPECT_EQ(infos.contestantA.score.point, point.before.points[0]);
      EXPECT_EQ(infos.contestantB.score.point, point.before.points[1]);
      EXPECT_EQ(points, static_cast<std::size_t>(point.index));
    } else {
      EXPECT_EQ(points, service.Match().Points().size());
    }
    for (const Key& key : Keys()) {
      if (key.isCollection) {
        data.StopListeningToDataCollection(key.name, "test");
      } else {
        data.StopListeningToDataDocument(key.name, "test", key.document);
      }
    }
  }
}
