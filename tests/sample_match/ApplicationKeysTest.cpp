/*
 * Reads a finished sample match through DataApiManager by the keys in Keys(), first live and then
 * at a moment of the replay. The steps depend on each other: the manager is built and ready, the
 * configuration names the place of the matches, one match is made the current one, and only then
 * do the listeners start. Each listener takes its key out of a set of missing ones, so an empty
 * set means that all were answered. Score and number of points are then compared with the match
 * itself.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "foundation/RoutineManager.h"
#include "match_data/DataApiManager.h"
#include "match_data/Listening.h"
#include "match_data/MatchConfigController.h"
#include "match_data/MatchKeys.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/SampleService.h"
#include "support/TestWorld.h"

using namespace orlax;

/// The sample match, read by the application's own way to its database and by all the keys that the application has.
class ApplicationKeysTest : public TestWorld {
 public:
  /// One of the documents of a collection with many.
  static std::string DocumentOf(const std::string& p_key) {
    // The ids are those of the two players, so that a document of each is read. The other keys
    // need no name.
    if (p_key == "playerStats") return "1001";
    return p_key == "heatmap" ? "1002" : "";
  }
  /// What a tennis match has: the others are for sports with teams, or for sets that were not played.
  static std::vector<std::string> Keys() {
    return {"matchInfos",
            "matchInfosStatic",
            "playerLineup",
            "playerStats",
            "heatmap",
            "heatmapRoot",
            "broadcasters",
            "points",
            "shots",
            "internalData",
            "internalDataTest",
            "externalData",
            "set1",
            "set2",
            "matchDependantInfosKickoff",
            "firstServeVisu",
            "secondServeVisu",
            "matchDependantInfosChunk",
            "shotPlacementDepthVisu",
            "returnHitVisu",
            "matchDependantInfosDemo"};
  }
};

TEST_F(ApplicationKeysTest, AllAreAnsweredLiveAndReplayed) {
  const SampleService service({.face = SampleService::Face::Finished});
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<RoutineManager>();
  auto& data = services.AddComponent<DataApiManager>();
  DataApiBuilderOptions options;
  options.dataSource = DataSource::MongoDB;
  options.connectionOptions = {.DatabaseUrl = service.Url(), .ApiKey = "key"};
  options.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
  data.Build(std::move(options));
  // Build() only starts the work. The world has to advance until the manager is ready, and the
  // reads below need that.
  ASSERT_TRUE(AdvanceUntil([&] { return data.IsBuiltAndReady(); }));

  // The remote configuration tells where the match is named.
  MatchConfig current;
  // The coroutine works on references to current and to this closure, so both are kept as locals
  // until the task has ended.
  const auto choose = [&]() -> Task<> {
    const auto paths = co_await ReadPath<DataDocument>("orlaxConfig/tennis/config/paths");
    const std::string place = paths->Content()["matchConfigPath"].AsText();
    const auto selection = co_await MatchConfigController::GetMatchId("matchId", place);
    current = selection.matches.front();
  };
  const Task<> choosing = StartTask(choose);
  ASSERT_TRUE(AdvanceUntil([&] { return !choosing.IsRunning(); }));
  choosing.Result();
  data.SetCurrentMatchConfig(current);

  // A point well inside the match, so that the replay has points behind it and others still to
  // come.
  const SamplePoint& point = service.Match().Points()[120];
  for (const bool isReplayed : {false, true}) {
    // Live comes first, since nothing here leaves the catch-up mode again. The clock is set 100
    // milliseconds into the point, when its score is still the one before it.
    if (isReplayed) data.SetToCatchupMode(point.start + 100);
    std::set<std::string> missing;
    for (const std::string& key : Keys()) missing.insert(key);
    match::TennisMatchInfosModel infos;
    std::size_t points = 0;
    // Declared after the variables that the handlers write to, so it is destroyed before them at
    // the end of each round.
    std::vector<Listening> listenings;
    for (const std::string& key : Keys()) {
      const std::string document = DocumentOf(key);
      // The manager's own data table decides whether a key is read as one document or as a
      // collection.
      if (data.DataOf(key).IsDocument(document)) {
        // The key is captured by value because the handler may be called when the loop has long
        // moved on. The rest outlives the loop and is captured by reference.
        const auto take = [&, key](const Received<DataDocument>& p_document) {
          if (p_document) missing.erase(key);
          if (key == "matchInfos") infos = *p_document->ConvertTo<match::TennisMatchInfosModel>();
        };
        listenings.push_back(Listen<DataDocument>(key, take, {.documentId = document}));
      } else {
        const auto take = [&, key](const Received<DataCollection>& p_all) {
          // An empty collection is no answer yet: the key stays missing until something is in it.
          if (p_all && p_all->Count() > 0) missing.erase(key);
          if (key == "points") points = p_all->Documents.size();
        };
        listenings.push_back(Listen<DataCollection>(key, take));
      }
    }
    AdvanceUntil([&] { return missing.empty(); });
    // The message is only put together on failure, when the set has a first element to name.
    EXPECT_TRUE(missing.empty()) << *missing.begin() << (isReplayed ? " replayed" : " live");
    EXPECT_EQ(infos.IsMatchOver(), !isReplayed);
    if (isReplayed) {
      EXPECT_EQ(infos.contestantA.score.point, point.before.points[0]);
      EXPECT_EQ(infos.contestantB.score.point, point.before.points[1]);
      // Points that ended before the current one are there, and the current one isn't: for the
      // point with index n that makes n.
      EXPECT_EQ(points, static_cast<std::size_t>(point.index));
    } else {
      EXPECT_EQ(points, service.Match().Points().size());
    }
  }
}
