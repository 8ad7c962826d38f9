/*
 * Checks how the data API turns keys into database paths and keeps its listeners in step with the
 * match, the mode and the key table. The API talks to a noting database that writes each read,
 * listen, stop and reset as a line of text into the fixture's list, and the tests compare those
 * lines with their order. Nothing works until the backend has answered, so tests call Build first,
 * which gives that answer and sets the match. TakeCalls empties the list, so that the next
 * comparison sees new calls only.
 */
#include <gmock/gmock.h>

#include <memory>

#include "engine/core/Error.h"
#include "match_data/DataApiManager.h"
#include "match_data/DatabaseManager.h"
#include "support/TestWorld.h"

using namespace orlax;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

/// Notes what is asked of it.
class NotingDatabase final : public DatabaseManager {
 public:
  explicit NotingDatabase(std::vector<std::string>& p_calls) : _calls(p_calls) {}

  // Only keeps the callback and notes nothing, so a test decides when the backend answers and
  // whether it succeeded.
  void Initialize(const DataApiBuilderOptions&, Callback<bool> p_callback) override { ready = std::move(p_callback); }
  void Destroy() override { _calls.push_back("destroy"); }
  void ClearCache(bool) override {}
  // Answers a document read at once with an empty document that has an id. A collection read is
  // noted but gets no answer.
  void Get(const std::string& p_path, const DataRequest& p_request) override {
    _calls.push_back((p_request.filters.empty() ? "get " : "get filtered ") + p_path);
    if (p_request.receiver.WantsDocument()) p_request.receiver.Give(DataDocument("id", Value::Map()));
  }
  void Listen(const std::string& p_path, const DataRequest& p_request) override { Note("listen", p_path, p_request); }
  void Stop(const std::string& p_path, const DataRequest& p_request) override { Note("stop", p_path, p_request); }
  void ResetListenersForDocuments() override { _calls.push_back("reset documents"); }
  void ResetListenersForCollections() override { _calls.push_back("reset collections"); }

  Callback<bool> ready;

 private:
  // Gives "listen m/points last me_Live" with a filter id and "listen m/points me_Live" without
  // one. Document and collection listens look alike here, apart from the path.
  void Note(const std::string& p_call, const std::string& p_path, const DataRequest& p_request) {
    const std::string filter = p_request.filterId.empty() ? "" : p_request.filterId + " ";
    _calls.push_back(p_call + " " + p_path + " " + filter + p_request.callbackId);
  }

  std::vector<std::string>& _calls;
};

const MatchConfig s_match{.competitionId = "c", .calendarId = "k", .matchId = "m"};
const MatchConfig s_otherMatch{.competitionId = "c", .calendarId = "k", .matchId = "other"};

}  // namespace

class DataApiTest : public TestWorld {
 public:
  DataApiTest() {
    auto fake = std::make_unique<NotingDatabase>(calls);
    // The pointer is taken before the move, because the manager owns the database from the next
    // line on.
    database = fake.get();
    DatabaseManager::SetInstance(std::move(fake));
    api = SceneObject::Create("Data").AddComponent<DataApiManager>();
    // One key for each way a path is built: a single document, items below a live document, and
    // three kinds whose path is used as it stands.
    options.dataToRetrieve = std::make_shared<DataTable>(DataTable{
        {"infos", {.path = "{competitionId}/{calendarId}/{matchId}/infos", .hasItems = false}},
        {"items", {.path = "{matchId}/items"}},
        {"updated", {.path = "{matchId}/updated", .hasUpdate = true}},
        {"plain", {.infosType = DataType::noCatchup, .path = "{matchId}/plain"}},
        {"points", {.infosType = DataType::timestamped, .path = "{matchId}/points"}},
    });
    // The same name stands here twice, so each successful Build also shows that a repeated name
    // doesn't stop it.
    options.OtherApis = {{std::make_shared<DataTable>(), "replay"}, {std::make_shared<DataTable>(), "replay"}};
  }

  void Build() {
    api->Build(options);
    database->ready(true);
    api->SetCurrentMatchConfig(s_match);
  }
  std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

  std::vector<std::string> calls;
  NotingDatabase* database;
  Ref<DataApiManager> api;
  DataApiBuilderOptions options;
};

TEST_F(DataApiTest, IsUsableOnceTheBackendIsReady) {
  const auto expectNotReady = [&](const char* p_name, const std::function<void()>& p_call) {
    try {
      // Reaching the line after the call means that nothing was thrown, which has to fail the
      // test. The whole message is compared, with the name it reports.
      p_call();
      ADD_FAILURE() << p_name;
    } catch (const InvalidOperation& error) {
      EXPECT_EQ(error.what(), "Error in Data Api : not ready when calling method : " + std::string(p_name));
    }
  };
  std::vector<std::string> told;
  options.callback = [&](bool p_succeeded) {
    told.push_back(p_succeeded ? "ready" : "failed");
    if (p_succeeded) api->SetCurrentMatchConfig(s_match);  // may use it at once
  };
  api->Build(options);
  expectNotReady("GetDataDocument", [&] { api->GetDataDocument("infos", {}); });
  expectNotReady("SetToSynchroMode", [&] { api->SetToCatchupMode(5, "replay"); });
  // Unlike the calls above, this one is allowed before the backend is ready; an exception would
  // fail the test.
  api->RemoveDataToRetrieve("infos");

  // The error has to be in place before the callback runs, as the API passes it on as
  // LastInitError.
  database->LastError = "no network";
  database->ready(false);
  EXPECT_EQ(api->LastInitError(), "no network");
  EXPECT_FALSE(api->IsBuiltAndReady());

  // A failed start may be repeated with the same options; after a successful one Build throws.
  api->Build(options);
  database->ready(true);
  EXPECT_THAT(told, ElementsAre("failed", "ready"));
  EXPECT_THROW(api->Build(options), InvalidOperation);
}

TEST_F(DataApiTest, TurnsKeysIntoPaths) {
  Build();
  struct Case {
    const char* key;
    const char* collection;
    const char* document;
  };
  // "infos" has no items, so the document id "x" is left out and both paths are equal. "items"
  // puts live/items between its path and the id.
  const Case cases[] = {
      {"infos", "c/k/m/infos/live", "c/k/m/infos/live"},
      {"items", "m/items/live/items", "m/items/live/items/x"},
      {"updated", "m/updated", "m/updated/x"},
      {"plain", "m/plain", "m/plain/x"},
      {"points", "m/points", "m/points/x"},
  };
  for (const Case& test : cases) {
    EXPECT_EQ(api->GetPathForCollection(test.key), test.collection);
    api->GetDataDocument(test.key, {}, "x");
    EXPECT_THAT(TakeCalls(), ElementsAre("get " + std::string(test.document)));
  }
  // A match given with the call counts for that call only; the next line is back at the current
  // one.
  EXPECT_EQ(api->GetPathForCollection("plain", {}, &s_otherMatch), "other/plain");
  EXPECT_EQ(api->GetPathForCollection("plain"), "m/plain");
  EXPECT_EQ(api->GetPathForCollection("unknown"), "");
  EXPECT_EQ(api->GetPathForCollection("plain", "no such api"), "");
  const MatchConfig foreign{.matchId = "m/../secret"};
  EXPECT_THROW(api->GetPathForCollection("plain", {}, &foreign), ArgumentError);
  EXPECT_THROW(api->SetCurrentMatchConfig(foreign), ArgumentError);
  // The refused match above must not have replaced the current one.
  EXPECT_EQ(api->GetPathForCollection("plain"), "m/plain");
}

TEST_F(DataApiTest, AnswersReadsThatLeadNowhere) {
  Build();
  int missing = 0;
  // The callback runs before the call returns, with a document that doesn't exist or an empty
  // collection, so no caller waits forever for an unknown key.
  api->GetDataDocument("unknown", [&](const DataDocument& p_document) { missing += !p_document.Exists; });
  api->GetDataCollection("unknown", [&](const DataCollection& p_all) { missing += p_all.Count() == 0; });
  EXPECT_EQ(missing, 2);
  EXPECT_THAT(calls, IsEmpty());
}

TEST_F(DataApiTest, ListensAndStopsUnderTheSamePath) {
  Build();
  api->ListenToDataDocument("plain", {}, "me", "x");
  api->StopListeningToDataDocument("plain", "me", "x");
  api->ListenToDataCollection("points", {}, "me");
  api->StopListeningToDataCollection("points", "me");
  api->ListenToDataCollectionWithFilters("points", "last", {}, "me", {{.Name = "a"}}, {}, &s_otherMatch);
  api->StopListeningToDataCollectionWithFilters("points", "last", "me", {}, &s_otherMatch);
  // The callback id gets the mode as its ending. Stop has to give the same path, filter id and
  // ending as its listen.
  EXPECT_THAT(calls, ElementsAre("listen m/plain/x me_Live", "stop m/plain/x me_Live", "listen m/points me_Live",
                                 "stop m/points me_Live", "listen other/points last me_Live",
                                 "stop other/points last me_Live"));

  // A listen that was refused isn't made in the other mode either.
  const MatchConfig foreign{.matchId = "m/../secret"};
  EXPECT_THROW(api->ListenToDataDocument("plain", {}, "me", {}, {}, &foreign), ArgumentError);
  TakeCalls();
  // A mode change moves the listeners that are remembered. The earlier ones were stopped, so a
  // call here could only come from the refused one.
  api->SetToCatchupMode(5'000);
  EXPECT_THAT(calls, IsEmpty());
}

TEST_F(DataApiTest, ListenersFollowAKeyToItsNewPlace) {
  Build();
  const Data stream{.infosType = DataType::noCatchup, .path = "{matchId}/streams/1"};
  api->AddDataToRetrieve("manifest", stream);
  api->ListenToDataDocument("manifest", {}, "me");
  // Adding the same data again leaves the listener alone; only a different path makes it stop at
  // the old place and listen at the new one.
  api->AddDataToRetrieve("manifest", stream);
  EXPECT_THAT(TakeCalls(), ElementsAre("listen m/streams/1 me_Live"));
  api->AddDataToRetrieve("manifest", {.infosType = DataType::noCatchup, .path = "{matchId}/streams/2"});
  EXPECT_THAT(TakeCalls(), ElementsAre("stop m/streams/1 me_Live", "listen m/streams/2 me_Live"));

  // The options may bring a timestamped key, but adding one this way is turned down with a
  // warning, and the key stays unknown.
  api->AddDataToRetrieve("more points", {.infosType = DataType::timestamped, .path = "more"});
  EXPECT_EQ(CountLog("Adding data to retrieve of type timestamped requires a timestamp", LogLevel::Warning), 1);
  EXPECT_EQ(api->GetPathForCollection("more points"), "");
}

TEST_F(DataApiTest, StartsAgainAfterAReset) {
  Build();
  api->ListenToDataDocument("plain", {}, "me");
  TakeCalls();
  api->ResetData();
  EXPECT_THAT(TakeCalls(), ElementsAre("reset collections", "reset documents"));
  EXPECT_FALSE(api->IsBuiltAndReady());
  // The list was emptied before this, and at the end it holds "destroy" alone: building again
  // doesn't bring back the listener from before the reset.
  Build();
  EXPECT_EQ(api->GetPathForCollection("plain"), "m/plain");
  api->Object().Destroy();
  // The component's end is expected only once a frame has passed after Destroy.
  Frame();
  EXPECT_THAT(TakeCalls(), ElementsAre("destroy"));
}

TEST_F(DataApiTest, ListenersGoOverToAnotherMatch) {
  Build();
  api->ListenToDataDocument("plain", {}, "me");
  api->SetCurrentMatchConfig(s_match);
  EXPECT_THAT(TakeCalls(), ElementsAre("listen m/plain me_Live"));
  // For another match the old listener stops before the new one starts; setting the same match
  // again, as above, does nothing.
  api->SetCurrentMatchConfig(s_otherMatch);
  EXPECT_THAT(TakeCalls(), ElementsAre("stop m/plain me_Live", "listen other/plain me_Live"));
  api->SetToCatchupMode(5'000);
  TakeCalls();
  api->SetCurrentMatchConfig(s_match);
  EXPECT_THAT(TakeCalls(), ElementsAre("stop other/plain me_Catchup", "listen m/plain me_Catchup"));
}

TEST_F(DataApiTest, ListensGoOnInTheOtherMode) {
  Build();
  api->ListenToDataDocument("plain", {}, "a");
  api->ListenToDataCollection("plain", {}, "b");
  TakeCalls();
  api->SetToCatchupMode(5'000);
  // Here the new listens come before the stops, the reverse of a change of match.
  EXPECT_THAT(TakeCalls(), ElementsAre("listen m/plain a_Catchup", "listen m/plain b_Catchup", "stop m/plain a_Live",
                                       "stop m/plain b_Live"));
  // A new delay within catchup makes no calls, so the next comparison shows the stop alone. A
  // listener stopped in one mode isn't brought back by the other.
  api->SetToCatchupMode(9'000);
  api->StopListeningToDataDocument("plain", "a");
  EXPECT_THAT(TakeCalls(), ElementsAre("stop m/plain a_Catchup"));
  api->SetToLiveMode();
  api->SetToLiveMode();
  EXPECT_THAT(TakeCalls(), ElementsAre("listen m/plain b_Live", "stop m/plain b_Catchup"));
}
