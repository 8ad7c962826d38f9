/*
 * Runs a database client against a live sample service over a connection that is cut again and
 * again, and checks that its listeners end up with the same data as a fresh read. Callbacks store
 * their latest content in `heard` and count real changes; that count moves the match clock on and
 * decides when to cut. When the clock no longer moves, `readAll` fetches all paths into `held`,
 * and the two maps are compared until they agree.
 */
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
  // The service asks for the time through the lambda below, so adding to `now` is what moves the
  // match on.
  std::atomic<std::int64_t> now = clock.WallMilliseconds();
  SampleService service({.face = SampleService::Face::Live, .now = [&] { return now.load(); }, .liveSeconds = 1});
  auto backend = std::make_unique<MongoDBManager>();
  backend->ReconnectionDelay = 0.05;
  // Taken before the move, because `backend` is null once the instance has been handed over.
  DatabaseManager* database = backend.get();
  DatabaseManager::SetInstance(std::move(backend));
  DataApiBuilderOptions options;
  options.connectionOptions = {.DatabaseUrl = service.Url(), .ApiKey = "key"};
  database->Initialize(options, {});

  const auto isSame = [](const std::vector<DataDocument>& p_a, const std::vector<DataDocument>& p_b) {
    return std::ranges::equal(p_a, p_b, [](const DataDocument& p_first, const DataDocument& p_second) {
      return p_first.Exists == p_second.Exists && p_first.Id == p_second.Id && p_first.Content() == p_second.Content();
    });
  };

  // What each listener heard last, by path; documents as collections of one.
  std::map<std::string, std::vector<DataDocument>> heard;
  int changes = 0;
  const auto hear = [&](const std::string& p_path, const std::vector<DataDocument>& p_documents) {
    // The lookup creates an empty entry for a new path, so a first answer without documents equals
    // it and isn't counted as a change.
    if (isSame(heard[p_path], p_documents)) return;  // again after a cut
    heard[p_path] = p_documents;
    ++changes;
  };
  std::vector<std::string> documents;
  std::vector<std::string> collections;
  const std::string final = service.MatchPath();
  // The second match is the first one's path with its last segment replaced by "womens". Two
  // matches with four documents and four collections each make 16 listeners.
  for (const std::string& match : {final, final.substr(0, final.rfind('/')) + "/womens"}) {
    for (const char* path : {"", "/matchInfo/live", "/pointByPoint/sets/1/live", "/pointByPoint/sets/2/live"}) {
      documents.push_back(match + path);
    }
    for (const char* path : {"/points", "/shots", "/playerStats/live/items", "/heatmaps/live/items"}) {
      collections.push_back(match + path);
    }
  }
  for (const std::string& path : documents) {
    // The callback keeps its own copy of the path, since it is called after the loop has gone on
    // to other paths.
    database->Listen(
        path, {.callbackId = "test",
               .receiver = DocumentCallback([&, path](const DataDocument& p_document) { hear(path, {p_document}); })});
  }
  for (const std::string& path : collections) {
    const auto note = [&, path](const DataCollection& p_all) { hear(path, p_all.Documents); };
    database->Listen(path, {.callbackId = "test", .receiver = CollectionCallback(note)});
  }

  // The match goes on as fast as it is heard, and also while it isn't. The connection is cut every few seconds.
  using SteadyClock = std::chrono::steady_clock;
  auto latest = SteadyClock::now();
  int heardBefore = 0;
  int nextCut = 150;
  ASSERT_TRUE(AdvanceUntil(
      [&] {
        // Ten seconds of match pass at a check that finds something new, or when 100 ms went by
        // without news. The second condition keeps the match going during a cut, when no change
        // can arrive.
        if (changes > heardBefore || SteadyClock::now() > latest) {
          now += 10'000;
          heardBefore = changes;
          latest = SteadyClock::now() + std::chrono::milliseconds(100);
        }
        if (changes >= nextCut) {
          service.LoseConnections();
          nextCut += 150;
        }
        return changes >= 1000 || now > service.Match().End();  // a busy machine hears fewer
      },
      300));
  // `nextCut` rises only together with a cut, so this proves that there was at least one, even if
  // the match ended before 1000 changes.
  EXPECT_GT(nextCut, 150);

  // The match stands still now: in the end everybody has what a new reader gets.
  std::map<std::string, std::vector<DataDocument>> held;
  // Clearing first makes the size a measure of this round: it is complete when all 16 paths have
  // answered again.
  const auto readAll = [&] {
    held.clear();
    for (const std::string& path : documents) {
      database->Get(
          path,
          {.receiver = DocumentCallback([&, path](const DataDocument& p_document) { held[path] = {p_document}; })});
    }
    for (const std::string& path : collections) {
      database->Get(
          path,
          {.receiver = CollectionCallback([&, path](const DataCollection& p_all) { held[path] = p_all.Documents; })});
    }
    return AdvanceUntil([&] { return held.size() == documents.size() + collections.size(); });
  };
  // A listener may still be catching up after the last cut, so a mismatch leads to another full
  // read instead of a failure.
  ASSERT_TRUE(AdvanceUntil([&] {
    return readAll() &&
           std::ranges::all_of(held, [&](const auto& p_entry) { return isSame(p_entry.second, heard[p_entry.first]); });
  }));
  // Two empty sides would be equal as well; this shows that there was something to compare.
  EXPECT_GT(heard[final + "/points"].size(), 10u);
}
