#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <optional>

#include "match_data/document_store/MongoDBManager.h"
#include "sample_match/SampleService.h"
#include "support/TestWorld.h"

using namespace orlax;

class SampleMatchTest : public TestWorld {};

TEST_F(SampleMatchTest, ListenersFollowItThoughTheConnectionIsCutAgainAndAgain) {
  std::atomic<std::int64_t> now = clock.WallMilliseconds();
  SampleService service({.face = SampleService::Face::Live, .now = [&] { return now.load(); }, .liveSeconds = 1});
  MongoDBManager::Create();
  DatabaseManager* database = DatabaseManager::Instance();
  DataApiBuilderOptions options;
  options.connectionOptions = {.DatabaseUrl = service.Url(), .ApiKey = "key"};
  database->Initialize(options, {});

  // What each listener heard last, by path; documents as collections of one.
  std::map<std::string, std::vector<DataDocument>> heard;
  int changes = 0;
  const std::string match = service.MatchPath();
  const std::string documents[] = {match, match + "/matchInfo/live", match + "/pointByPoint/sets/1/live",
                                   match + "/pointByPoint/sets/2/live", match + "/heatmaps/live"};
  const std::string collections[] = {match + "/points", match + "/shots", match + "/playerStats/live/items",
                                     match + "/heatmaps/live/items"};
  for (const std::string& path : documents) {
    database->ListenToDataDocument(path, "test", [&, path](const DataDocument& p_document) {
      heard[path] = {p_document};
      ++changes;
    });
  }
  for (const std::string& path : collections) {
    const auto note = [&, path](const DataCollection& p_all) {
      heard[path] = p_all.Documents;
      ++changes;
    };
    database->ListenToDataCollection(path, "test", note, false);
  }

  using SteadyClock = std::chrono::steady_clock;
  auto cut = SteadyClock::now();
  int cuts = 0;
  ASSERT_TRUE(AdvanceUntil(
      [&] {
        now += 600;
        if (SteadyClock::now() - cut > std::chrono::seconds(2)) {
          service.LoseConnections();
          cut = SteadyClock::now();
          ++cuts;
        }
        return changes >= 1000;
      },
      120));
  EXPECT_GE(cuts, 2);

  // The match stands still now: in the end everybody has what a new reader gets.
  const auto isSame = [](const std::vector<DataDocument>& p_a, const std::vector<DataDocument>& p_b) {
    return std::ranges::equal(p_a, p_b, [](const DataDocument& p_first, const DataDocument& p_second) {
      return p_first.Exists == p_second.Exists && p_first.Id == p_second.Id && p_first.Content() == p_second.Content();
    });
  };
  std::map<std::string, std::vector<DataDocument>> held;
  const auto readAll = [&] {
    held.clear();
    for (const std::string& path : documents) {
      database->GetDataDocument(path, [&, path](const DataDocument& p_document) { held[path] = {p_document}; });
    }
    for (const std::string& path : collections) {
      database->GetDataCollection(path, [&, path](const DataCollection& p_all) { held[path] = p_all.Documents; });
    }
    return AdvanceUntil([&] { return held.size() == std::size(documents) + std::size(collections); });
  };
  ASSERT_TRUE(AdvanceUntil([&] {
    return readAll() &&
           std::ranges::all_of(held, [&](const auto& p_entry) { return isSame(p_entry.second, heard[p_entry.first]); });
  }));
  EXPECT_GT(heard[match + "/points"].size(), 10u);
}
