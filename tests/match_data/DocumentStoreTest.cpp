/*
 * Checks a MongoDBManager through the DatabaseManager interface against a local TestStore: what
 * the callbacks are given, which requests reach the store and what is logged. A test usually
 * connects first, then changes the store's documents or the way it answers, and lets the clock run
 * until the expected calls have come. What the callbacks got gathers as short texts in `heard`,
 * where "-" is a missing document; Hear waits for a number of them and takes them away. Some tests
 * put a proxy or a service in a process of its own between or in place of the store, to freeze or
 * cut the line.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <optional>

#include "HearingWorld.h"
#include "TestStore.h"
#include "engine/documents/Json.h"
#include "match_data/document_store/MongoDBManager.h"
#include "match_data/document_store/StoreMessages.h"
#include "support/PeerProcess.h"

using namespace orlax;
using testing::ElementsAre;

namespace {

// Compares ids and contents in order and leaves the kind of change aside, so a collection built up
// from many changes can equal one that was read in a single go.
bool AreSame(const DataCollection& p_a, const DataCollection& p_b) {
  return std::ranges::equal(p_a.Documents, p_b.Documents,
                            [](const DataDocument& p_first, const DataDocument& p_second) {
                              return p_first.Id == p_second.Id && p_first.Content() == p_second.Content();
                            });
}

}  // namespace

class DocumentStoreTest : public HearingWorld {
 public:
  DocumentStoreTest() {
    auto backend = std::make_unique<MongoDBManager>();
    // Small, so that tests which cut the connection needn't wait long for the next attempt.
    backend->ReconnectionDelay = 0.05;
    // Taken before the move, which hands the ownership to DatabaseManager. The pointer is good
    // only as long as this backend stays the instance.
    database = backend.get();
    DatabaseManager::SetInstance(std::move(backend));
  }

  /// `p_seconds` pass on the test's clock before the connection is looked at.
  bool Connect(const std::string& p_url, const std::string& p_key = "key", double p_seconds = 0) {
    // Empty until the callback has come. A refusal ends the wait below at once, silence lets it
    // run out, and both make Connect return false.
    std::optional<bool> succeeded;
    DataApiBuilderOptions options;
    options.connectionOptions = {.DatabaseUrl = p_url, .ApiKey = p_key};
    database->Initialize(options, [&](bool p_succeeded) { succeeded = p_succeeded; });
    Advance(p_seconds);
    return AdvanceUntil([&] { return succeeded.has_value(); }) && *succeeded;
  }
  /// Asks for a document that is there, over a line that has just gone silent.
  PeerProcess ReadOverFrozenLine() {
    const std::string port = store.Url().substr(store.Url().rfind(':') + 1);
    PeerProcess line = PeerProcess::Node("cutting_proxy.js", {port, "1000000"});
    store.Set("m/info", Number(1));
    EXPECT_TRUE(Connect("http://127.0.0.1:" + line.ReadLine()));
    // Only now, as the connection has to stand before the read is sent into the silence. The
    // caller gets the proxy and decides when it thaws.
    line.Freeze();
    database->Get("m/info", {.receiver = NoteDocument()});
    return line;
  }

  TestStore store;
  DatabaseManager* database;
};

TEST_F(DocumentStoreTest, ReadsOnce) {
  store.Set("m/sets/1", Number(1));
  store.Set("m/sets/2", Number(2));
  ASSERT_TRUE(Connect(store.Url()));
  database->Get("m/sets/2", {.receiver = NoteDocument()});
  database->Get("m/sets/3", {.receiver = NoteDocument()});
  database->Get("m/sets", {.receiver = NoteCollection()});
  database->Get("m/none", {.receiver = NoteCollection()});
  // The answers come in the order of the questions. A collection without documents gives an empty
  // text, not the "-" of a missing document.
  EXPECT_THAT(Hear(4), ElementsAre("2=2", "-", "1=1 2=2", ""));
}

TEST_F(DocumentStoreTest, AsksInTheServicesOwnWords) {
  ASSERT_TRUE(Connect(store.Url()));
  const DataFilters filters = {{.Condition = DataFilter::GreaterThan, .Name = "t", .Value = Timestamp(5, 0)},
                               {.Condition = DataFilter::In, .Name = "id", .Values = {1, "b"}},
                               {.Condition = DataFilter::OrderByDescending, .Name = "t"},
                               {.Condition = DataFilter::Limit, .Count = 3}};
  database->Get("a/b/c", {.receiver = DocumentCallback()});
  database->Get("alone", {.receiver = DocumentCallback()});
  database->Get("a/b", {.filters = filters, .receiver = CollectionCallback()});
  ASSERT_TRUE(AdvanceUntil([&] { return store.requests.size() == 3; }));
  // The request is in the second element of a message, so only that part is compared.
  const auto sent = [&](std::size_t p_index) { return WriteExtendedJson(store.requests[p_index].At(1)["request"]); };
  // The path is split at its last slash: "a/b/c" becomes table "a/b" and id "c". Without a slash,
  // as in "alone", the table stays empty.
  EXPECT_EQ(sent(0), R"({"type":"doc","table":"a/b","query":null,"id":"c"})");
  EXPECT_EQ(sent(1), R"({"type":"doc","table":"","query":null,"id":"alone"})");
  // Conditions go to "filters" and the order to "sort". The limit can't be expressed, so it is
  // left out and logged once, while the rest of the query is still sent.
  EXPECT_EQ(sent(2),
            R"({"type":"collection","table":"a/b","query":{"filters":[)"
            R"({"field":"t","operator":"gt","value":{"$date":"1970-01-01T00:00:05Z"}},)"
            R"({"field":"id","operator":"in","value":[1,"b"]}],"sort":[{"field":"t","direction":"desc"}]},"id":null})");
  EXPECT_EQ(CountLog("filter Limit is not supported"), 1);
}

TEST_F(DocumentStoreTest, FollowsADocument) {
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument("a:")});
  database->Listen("m/info", {.callbackId = "b", .receiver = NoteDocument("b:")});
  EXPECT_THAT(Hear(2), ElementsAre("a:-", "b:-"));
  // Both listeners share one subscription.
  EXPECT_EQ(store.Count("subscribe"), 1);
  store.Set("m/info", Number(1));
  // Here the document comes as a change and so with a "+". Where it comes with the answer to a
  // subscription, as in TriesARefusedSubscriptionAgain, it has no mark.
  EXPECT_THAT(Hear(2), ElementsAre("a:+info=1", "b:+info=1"));

  database->Listen("m/info", {.callbackId = "late", .receiver = NoteDocument("late:")});
  // Looked at without letting time pass: a listener that joins later is given what is known before
  // Listen returns.
  EXPECT_THAT(heard, ElementsAre("late:+info=1"));
  // The second receiver under a used id is told the present state once, but the first one keeps
  // the place: after the removal below "late:" hears of it and "twice:" doesn't.
  database->Listen("m/info", {.callbackId = "late", .receiver = NoteDocument("twice:")});
  EXPECT_THAT(Hear(2), ElementsAre("late:+info=1", "twice:+info=1"));
  EXPECT_EQ(CountLog("callback id already used"), 1);

  database->Stop("m/info", {.callbackId = "a"});
  store.Remove("m/info");
  EXPECT_THAT(Hear(2), ElementsAre("b:-", "late:-"));
  database->Stop("m/info", {.callbackId = "b"});
  database->Stop("m/info", {.callbackId = "late"});
  // Sent only when the last of the three listeners has gone.
  EXPECT_TRUE(AdvanceUntil([&] { return store.Count("unsubscribe") == 1; }));
}

TEST_F(DocumentStoreTest, FollowsACollection) {
  store.Set("m/points/1", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/points", {.callbackId = "a", .receiver = NoteCollection()});
  EXPECT_THAT(Hear(1), ElementsAre("1=1"));
  store.Set("m/points/2", Number(2));
  store.Set("m/points/3", Number(3));
  store.Set("m/points/1", Number(4));
  store.Remove("m/points/2");
  // Each change brings a call with the whole collection, four changes four calls. A changed
  // document keeps its place, as 1=4 does.
  EXPECT_THAT(Hear(4), ElementsAre("1=1 2=2", "1=1 2=2 3=3", "1=4 2=2 3=3", "1=4 3=3"));
}

TEST_F(DocumentStoreTest, ListenersMayStopWhileTheyAreCalled) {
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/info", {.callbackId = "a", .receiver = DocumentCallback([&](const DataDocument&) {
                                                   heard.push_back("a");
                                                   // All three listen when the answer comes. The first
                                                   // ends itself and the next one during the round, so
                                                   // "b" must not be called any more, though it was
                                                   // there when the round began.
                                                   database->Stop("m/info", {.callbackId = "a"});
                                                   database->Stop("m/info", {.callbackId = "b"});
                                                   // A listener that throws must not keep the others
                                                   // from their call: the error is logged and "c" still
                                                   // hears.
                                                   throw std::runtime_error("and fail");
                                                 })});
  database->Listen("m/info", {.callbackId = "b", .receiver = NoteDocument("b:")});
  database->Listen("m/info", {.callbackId = "c", .receiver = NoteDocument("c:")});
  EXPECT_THAT(Hear(2), ElementsAre("a", "c:-"));
  EXPECT_EQ(CountLog("A listener of m/info failed: and fail", LogLevel::Error), 1);
}

TEST_F(DocumentStoreTest, ListenersKeepWhatTheyWereGiven) {
  store.Set("m/points/1", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  std::vector<DataCollection> kept;
  database->Listen(
      "m/points",
      {.callbackId = "a", .receiver = CollectionCallback([&](const DataCollection& p_all) { kept.push_back(p_all); })});
  ASSERT_TRUE(AdvanceUntil([&] { return kept.size() == 1; }));
  store.Set("m/points/1", Number(2));
  ASSERT_TRUE(AdvanceUntil([&] { return kept.size() == 2; }));
  // Looked at after the second call, so a later change may not reach into a collection that was
  // handed out before.
  EXPECT_EQ(Show(kept[0]), "1=1");
  EXPECT_EQ(Show(kept[1]), "1=2");
}

TEST_F(DocumentStoreTest, TriesARefusedSubscriptionAgain) {
  ASSERT_TRUE(Connect(store.Url()));
  store.error = "busy";
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  // A refused listener isn't left waiting: it is told of a missing document at once, and the
  // subscription is tried again later without its doing.
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  EXPECT_EQ(CountLog("Document subscribe failed busy"), 1);
  store.error.clear();
  store.Set("m/info", Number(1));
  Advance(2);
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));

  // Whoever comes next asks at once.
  store.error = "busy";
  database->Listen("m/more", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  store.error.clear();
  store.Set("m/more", Number(1));
  // No time is advanced by hand here. The second listener sets off the new attempt, and its answer
  // serves the first one as well.
  database->Listen("m/more", {.callbackId = "b", .receiver = NoteDocument("b ")});
  EXPECT_THAT(Hear(2), ElementsAre("more=1", "b more=1"));
  // Without these, m/more would be refused too after the cut and spoil the count below.
  database->Stop("m/more", {.callbackId = "a"});
  database->Stop("m/more", {.callbackId = "b"});

  // A refusal after a broken connection doesn't take away what is known.
  store.error = "busy";
  store.CutConnections();
  // The count runs through the whole test: one refusal of m/info, one of m/more, and one of m/info
  // after the cut make 3.
  ASSERT_TRUE(AdvanceUntil([&] { return CountLog("Document subscribe failed busy") == 3; }));
  store.Set("m/info", Number(2));
  store.error.clear();
  Advance(2);
  // Just one call: had the refusal been passed on, a "-" would stand in front.
  EXPECT_THAT(Hear(1), ElementsAre("info=2"));
}

TEST_F(DocumentStoreTest, SubscribesAnewWithTheSameRequestAfterABrokenConnection) {
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  store.CutConnections();
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  // Asserted, since the next line reads both elements.
  ASSERT_EQ(store.requests.size(), 2u);
  // The whole messages are compared, so whatever goes with the request has to be the same the
  // second time too.
  EXPECT_EQ(store.requests[0], store.requests[1]);
}

TEST_F(DocumentStoreTest, ListensAgainWhenNothingComes) {
  store.Set("m/info", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  store.answers = false;
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  // The store must have got the request while it was still silent, otherwise it would answer this
  // first one and nothing would be left to repeat.
  ASSERT_TRUE(AdvanceUntil([&] { return store.Count("subscribe") == 1; }));
  store.answers = true;
  Advance(31);
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
  Advance(31);
  // The first request and its one repetition. Once an answer has come, another 31 seconds bring no
  // third.
  EXPECT_EQ(store.Count("subscribe"), 2) << "it is answered now";
}

TEST_F(DocumentStoreTest, AListenGoesOnWhenTheAnswerToAFormerOneComesLate) {
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument("a:")});
  // Listening, stopping and listening again follow each other with no time between, so the answer
  // to the first request can still be under way when "b" already waits.
  database->Stop("m/info", {.callbackId = "a"});
  database->Listen("m/info", {.callbackId = "b", .receiver = NoteDocument("b:")});
  EXPECT_THAT(Hear(1), ElementsAre("b:-"));
  database->Get("m/info", {.receiver = NoteDocument()});  // all that was sent before has arrived with it
  // Takes the answer to the read away, so that the next Hear shows only what the listener gets.
  Hear(1);
  store.Set("m/info", Number(1));
  EXPECT_THAT(Hear(1), ElementsAre("b:+info=1"));
}

TEST_F(DocumentStoreTest, IgnoresTheAnswerToAListenThatEndedBefore) {
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument("a:")});
  database->Stop("m/info", {.callbackId = "a"});
  for (int i = 0; i < 2; ++i) {  // the second question is sent after that answer has come
    database->Get("m/info", {.receiver = NoteDocument()});
    EXPECT_THAT(Hear(1), ElementsAre("-"));
  }
  // The listen was stopped before its answer came, and nothing is unsubscribed for it, neither at
  // the stop nor when the answer arrives.
  EXPECT_EQ(store.Count("unsubscribe"), 0);
}

TEST_F(DocumentStoreTest, ConnectsAnewWhenNothingComesAnyMore) {
  PeerProcess line = ReadOverFrozenLine();
  Advance(8);
  EXPECT_TRUE(AdvanceUntil([&] { return database->LastError == "given up"; }));
  line.Thaw();
  // The test doesn't ask again: the read that was open when the connection was given up is carried
  // over to the new one.
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));

  line.Freeze();
  database->Get("m/info", {.receiver = NoteDocument()});
  // ASlowServiceMayTakeItsTime keeps a read open for about 25 seconds; on a line that is silent
  // altogether it has to end with "-" within 22.
  Advance(22);  // a slow service would get more time
  EXPECT_THAT(heard, ElementsAre("-"));
}

TEST_F(DocumentStoreTest, AReadOutlivesALockedPhone) {
  PeerProcess line = ReadOverFrozenLine();
  Advance(1);
  // Ten minutes pass at once, far more than a read is otherwise given. That it is still answered
  // shows that such a leap isn't taken for waiting.
  clock.Advance(600);
  Advance(10);  // until its network is back
  line.Thaw();
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
}

TEST_F(DocumentStoreTest, ASlowServiceMayTakeItsTime) {
  store.Set("m/info", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  // May be run more than once with another `p_times`, so it clears what a former run left and
  // stops its listener at the end, which frees the id "a" again.
  const auto isKept = [this](double p_times) {
    store.answers = false;
    store.requests.clear();
    heard.clear();
    database->Get("m/info", {.receiver = NoteDocument("read:")});
    database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument("a:")});
    // 250 steps of 0.1 make 25 seconds on the test's clock, with about 1.25 real seconds, times
    // `p_times`, for the network to work in.
    for (int i = 0; i < 250; ++i) {
      Advance(0.1);
      AdvanceReally(0.005 * p_times);  // the network keeps up
    }
    // A second fetch would mean that the read was sent again over a new connection.
    const bool isAskedOnce = store.Count("fetch") == 1;
    store.AnswerLate();
    const bool hasHeard = Hear(2) == std::vector<std::string>{"read:info=1", "a:info=1"};
    database->Stop("m/info", {.callbackId = "a"});
    return isAskedOnce && hasHeard;
  };
  EXPECT_TRUE(HoldsGivenTime(isKept)) << "the connection was given up";
}

TEST_F(DocumentStoreTest, AnswersEveryRead) {
  ASSERT_TRUE(Connect(store.Url()));
  store.error = "out of order";
  database->Get("m/info", {.receiver = NoteDocument()});
  database->Get("m/sets", {.receiver = NoteCollection("all:")});
  // An error ends a read with nothing rather than with silence: a missing document, or a
  // collection without documents.
  EXPECT_THAT(Hear(2), ElementsAre("-", "all:"));

  store.error.clear();
  store.answers = false;
  store.Set("m/info", Number(1));
  database->Get("m/info", {.receiver = NoteDocument()});
  // The two refused reads above count as well, so this is the third fetch.
  ASSERT_TRUE(AdvanceUntil([&] { return store.Count("fetch") == 3; }));
  // Before the cut, so that the read is answered when it is repeated over the new connection.
  store.answers = true;
  store.CutConnections();
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));

  store.answers = false;
  database->Get("m/info", {.receiver = NoteDocument()});
  Advance(29);
  // The document is there, but a read that gets no answer ends as if it weren't, within 29
  // seconds.
  EXPECT_THAT(heard, ElementsAre("-"));
}

TEST_F(DocumentStoreTest, ReadsACollectionAgainWhenAChangeDoesNotFit) {
  store.Set("m/points/1", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  database->Listen("m/points", {.callbackId = "a", .receiver = NoteCollection()});
  Hear(1);
  // The change removes "other" at offset 0, where document "1" lies. It can't be applied to what
  // is known, so the collection is unsubscribed and subscribed anew.
  store.Tell("m/points", Value::Map({{"type", "remove"}, {"_id", "other"}, {"oldOffset", 0}}));
  ASSERT_TRUE(AdvanceUntil([&] { return store.Count("unsubscribe") == 1; }));
  // Nobody is told of the change that didn't fit.
  EXPECT_TRUE(heard.empty());
  Advance(1.1);
  EXPECT_THAT(Hear(1), ElementsAre("1=1"));
}

TEST_F(DocumentStoreTest, GathersTheReadsOfAFrame) {
  store.Set("m/info", Number(1));
  ASSERT_TRUE(Connect(store.Url()));
  for (const char* who : {"a:", "b:", "c:"}) database->GetLastDocument(NoteDocument(who), "m/info");
  EXPECT_THAT(Hear(3), ElementsAre("a:info=1", "b:info=1", "c:info=1"));
  // Three reads of one path without a frame between them become one question, whose answer goes to
  // all three.
  EXPECT_EQ(store.Count("fetch"), 1);
}

TEST_F(DocumentStoreTest, TellsWhenItCanNotConnect) {
  EXPECT_FALSE(Connect(store.Url(), "bad key"));
  EXPECT_THAT(database->LastError, testing::HasSubstr("wrong key"));
  // The 21 seconds let an attempt that nobody answers come to its end.
  EXPECT_FALSE(Connect("http://127.0.0.1:9", "key", 21));
  store.Set("m/info", Number(1));
  // Listening without a connection is allowed: the listener is kept and served once the next
  // attempt succeeds.
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_TRUE(Connect(store.Url()));  // and may be tried again
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
}

TEST_F(DocumentStoreTest, NeverSendsTheKeyInTheClear) {
  // The last host only begins like the local address. Comparing just the start of the text would
  // take it for this machine.
  for (const char* url : {"http://example.com", "ws://192.0.2.1:80", "http://127.0.0.1.example.com"}) {
    EXPECT_FALSE(Connect(url)) << url;
    EXPECT_THAT(database->LastError, testing::HasSubstr("only be sent encrypted")) << url;
  }
}

TEST_F(DocumentStoreTest, EndsWithWhatTheServiceHoldsThoughItIsCutOffAgainAndAgain) {
  PeerProcess service = PeerProcess::Node("document_store.js", {"1000", "3", "500"});
  ASSERT_TRUE(Connect("http://127.0.0.1:" + service.ReadLine()));
  DataCollection points;
  DataCollection sets;
  DataDocument firstSet;
  int calls = 0;
  database->Listen("points", {.callbackId = "a", .receiver = CollectionCallback([&](const DataCollection& p_all) {
                                                   points = p_all, ++calls;
                                                 })});
  database->Listen(
      "sets", {.callbackId = "b", .receiver = CollectionCallback([&](const DataCollection& p_all) { sets = p_all; })});
  std::string final;
  ASSERT_TRUE(AdvanceUntil(
      [&] {
        // Once the first set shows up, it is also followed as a single document, so both kinds of
        // listener are measured against the same truth.
        if (!firstSet.Exists && sets.Count() == 1) {
          firstSet = sets.Documents[0];
          database->Listen(
              "sets/" + firstSet.Id,
              {.callbackId = "c", .receiver = DocumentCallback([&](const DataDocument& p_set) { firstSet = p_set; })});
        }
        // Waits only a moment for a line, so that the clock and the connection go on between the
        // looks. An empty text means that the service hasn't finished.
        return !(final = service.ReadLine(0.001)).empty();
      },
      60));

  const Value truth = ParseExtendedJson(final);
  const DataCollection truePoints = document_store::ReadCollection(truth["points"]);
  const DataCollection trueSets = document_store::ReadCollection(truth["sets"]);
  EXPECT_GT(truePoints.Count(), 20);
  // Reading everything anew after each cut could also end at the truth; so many calls show that
  // single changes were followed.
  EXPECT_GT(calls, 300);  // it did follow
  // The final line comes by another way than the changes, so the last of them may still be on the
  // line.
  EXPECT_TRUE(AdvanceUntil([&] {
    return AreSame(points, truePoints) && AreSame(sets, trueSets) &&
           firstSet.Content() == trueSets.Documents[0].Content();
  }));
}
