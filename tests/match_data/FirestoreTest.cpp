/*
 * Runs the Firestore client, reached through DatabaseManager, against two peers: the vendor's
 * emulator, written to over its REST protocol, and the FirestoreFake in this process. A fixture's
 * SetUp calls Connect, which names the peer in an environment variable, creates a new manager and
 * waits for its Initialize. A test then writes straight to the peer with Set and Remove and
 * compares what the client's callbacks noted, usually as the short texts of Show and Hear. The
 * typed tests run on both peers. Filters are tested on the emulator, since the fake ignores
 * conditions, and faults on the fake, since it can be told to stay silent or to refuse.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <map>
#include <memory>
#include <optional>

#include "FirestoreEmulator.h"
#include "FirestoreFake.h"
#include "HearingWorld.h"
#include "engine/documents/Json.h"
#include "engine/network/Http.h"
#include "match_data/firestore/FirestoreManager.h"
#include "support/HttpTestServer.h"
#include "support/PeerProcess.h"

using namespace orlax;
using testing::ElementsAre;

namespace {

/// As the service's other protocol writes it.
Value ToRest(const Value& p_value) {
  // Calls ToRest for the members, so nested maps are wrapped at each depth: {"n": 2} ends up as
  // {"mapValue": {"fields": {"n": {"integerValue": "2"}}}}.
  const auto fields = [](const Value& p_map) {
    Value written = Value::Map();
    for (const auto& [name, value] : p_map.Members()) written.Set(name, ToRest(value));
    return Value::Map({{"fields", written}});
  };
  switch (p_value.GetKind()) {
    case Value::Kind::Null:
      return Value::Map({{"nullValue", nullptr}});
    case Value::Kind::Bool:
      return Value::Map({{"booleanValue", p_value}});
    case Value::Kind::Integer:
      // The JSON form of protobuf writes 64-bit integers as strings, so 7 becomes {"integerValue":
      // "7"}.
      return Value::Map({{"integerValue", std::to_string(p_value.AsInteger())}});
    case Value::Kind::Double:
      return Value::Map({{"doubleValue", p_value}});
    case Value::Kind::Time:
      return Value::Map({{"timestampValue", p_value.AsTime().ToIso()}});
    case Value::Kind::List: {
      Value items = Value::List();
      for (const Value& item : p_value.Items()) items.Append(ToRest(item));
      return Value::Map({{"arrayValue", Value::Map({{"values", items}})}});
    }
    case Value::Kind::Map:
      return Value::Map({{"mapValue", fields(p_value)}});
    // Strings come here, and so would a kind without a case of its own, which would then be sent
    // under the wrong type name.
    default:
      return Value::Map({{"stringValue", p_value}});
  }
}

}  // namespace

/// A database, and its client under test.
class FirestoreTest : public HearingWorld {
 public:
  // The environment belongs to the whole process, so a later test would otherwise inherit these
  // addresses. The second variable is set by the sign-in tests only.
  ~FirestoreTest() override {
    unsetenv("FIRESTORE_EMULATOR_HOST");
    unsetenv("FIREBASE_AUTH_EMULATOR_HOST");
  }

  // Gives false both when Initialize reports a failure and when it doesn't call back in time. A
  // test may call it again: each call creates a manager and points "database" at it, so older
  // pointers must not be kept.
  bool Connect(const std::string& p_address) {
    setenv("FIRESTORE_EMULATOR_HOST", p_address.c_str(), 1);
    FirestoreManager::Create();
    database = DatabaseManager::Instance();
    DataApiBuilderOptions options;
    options.connectionOptions = {.ApiKey = "key", .ProjectId = project};
    std::optional<bool> succeeded;
    database->Initialize(options, [&](bool p_succeeded) { succeeded = p_succeeded; });
    return AdvanceUntil([&] { return succeeded.has_value(); }) && *succeeded;
  }

  // Read by Connect, so a fixture that wants another project has to set it before. The fake's
  // tests keep this one.
  std::string project = "demo";
  DatabaseManager* database = nullptr;
};

/// The vendor's emulator. Each test has a project of its own there.
class FirestoreEmulatorTest : public FirestoreTest {
 public:
  // A skip or a failed assertion in here keeps the test's body from running, so the tests
  // themselves need not check for the emulator.
  void SetUp() override {
    if (!FirestoreEmulator::IsInstalled()) {
      GTEST_SKIP() << "needs the Debian package google-cloud-cli-firestore-emulator";
    }
    // Started by the first test that gets here and shared by the others until the process ends.
    // Documents therefore outlive a test, which is why the project's name has to differ.
    static FirestoreEmulator emulator;
    address = emulator.Address();
    // The process id separates runs side by side, and the test's place in the source separates the
    // tests of one run.
    project = "demo-" + std::to_string(getpid()) + "-" +
              std::to_string(testing::UnitTest::GetInstance()->current_test_info()->line());
    // A process that has just started may not listen yet, so requests are repeated until one
    // succeeds.
    ASSERT_TRUE(AdvanceUntil([&] { return Send({"http://" + address, 5}).Succeeded(); }));
    ASSERT_TRUE(Connect(address));
  }

  // Blocks the test but not the world: AdvanceUntil keeps it going, so the client's own work goes
  // on while the request is under way.
  HttpResponse Send(HttpRequest p_request) {
    const HttpCall call = Http::Send(std::move(p_request));
    AdvanceUntil([&] { return call.IsDone(); });
    return call.Response();
  }
  // Sends a single write as a commit of its own, and up to five times more while the answer is
  // 499. The assertion leaves only this function: after a failed write the test is marked as
  // failed but goes on.
  void Commit(const Value& p_write) {
    HttpRequest request("http://" + address + "/v1/projects/" + project + "/databases/(default)/documents:commit");
    request.method = "POST";
    request.headers = {{"Authorization", "Bearer owner"}, {"Content-Type", "application/json"}};
    request.body = WriteJson(Value::Map({{"writes", Value::List({p_write})}}));
    HttpResponse answer = Send(request);
    // The emulator stumbles over a listener that is being cut off.
    for (int i = 0; i < 5 && answer.status == 499; ++i) answer = Send(request);
    ASSERT_TRUE(answer.Succeeded()) << answer.status << " " << answer.error << " " << answer.body;
  }
  // The full resource name: "m/1" in the project "demo-5-9" becomes
  // "projects/demo-5-9/databases/(default)/documents/m/1".
  std::string NameOf(const std::string& p_path) const {
    return "projects/" + project + "/databases/(default)/documents/" + p_path;
  }
  // The content has to be a map. ToRest wraps it as a mapValue, but a document takes the bare
  // fields, hence the two lookups. Without a field mask the update creates the document or
  // replaces it as a whole, so fields that the new content lacks are gone.
  void Set(const std::string& p_path, const Value& p_content) {
    const Value document = Value::Map({{"name", NameOf(p_path)}, {"fields", ToRest(p_content)["mapValue"]["fields"]}});
    Commit(Value::Map({{"update", document}}));
  }
  // The write has no precondition, so it also succeeds for a document that doesn't exist.
  void Remove(const std::string& p_path) { Commit(Value::Map({{"delete", NameOf(p_path)}})); }

  std::string address;
};

/// Our own one, which sends changes one by one.
class FirestoreFakeTest : public FirestoreTest {
 public:
  // The address is copied to a member of the same name as in the emulator's fixture, because the
  // typed tests use it on both.
  void SetUp() override {
    address = fake.Address();
    ASSERT_TRUE(Connect(address));
  }
  // These two have the signatures of the emulator's fixture, so that a typed test can call either
  // one.
  void Set(const std::string& p_path, const Value& p_content) { fake.Set(p_path, p_content); }
  void Remove(const std::string& p_path) { fake.Remove(p_path); }

  // A member, so each test starts with an empty database, and the server is there before SetUp
  // asks for its address.
  FirestoreFake fake;
  std::string address;
};

// --- What both have to show

template <class Peer>
class FirestorePeersTest : public Peer {};
// Puts "Fake" or "Emulator" into the names of the tests, where the position in the list of types
// would stand otherwise.
struct PeerNames {
  template <class Peer>
  static std::string GetName(int) {
    return std::is_same_v<Peer, FirestoreFakeTest> ? "Fake" : "Emulator";
  }
};
using Peers = testing::Types<FirestoreEmulatorTest, FirestoreFakeTest>;
// Has to come before the typed tests. They reach the fixture through "this->" because its base
// class depends on the type parameter.
TYPED_TEST_SUITE(FirestorePeersTest, Peers, PeerNames);

TYPED_TEST(FirestorePeersTest, ReadsOnce) {
  // One member for each kind that ToRest tells apart, with a map inside a list for the nesting.
  // The time is a whole number of microseconds, as Firestore keeps nothing finer and the
  // comparison below is exact.
  const Value content = Value::Map({{"yes", true},
                                    {"whole", 7},
                                    {"half", 0.5},
                                    {"none", nullptr},
                                    {"text", "É"},
                                    {"time", Timestamp(1'700'000'000, 123'456'000)},
                                    {"list", Value::List({1, Value::Map({{"deep", "x"}})})}});
  this->Set("m/1", content);
  this->Set("m/2", Number(2));
  std::optional<DataDocument> read;
  this->database->Get("m/1",
                      {.receiver = DocumentCallback([&](const DataDocument& p_document) { read = p_document; })});
  ASSERT_TRUE(this->AdvanceUntil([&] { return read.has_value(); }));
  EXPECT_EQ(read->Id, "1");
  EXPECT_EQ(read->Content(), content);

  this->database->Get("m/3", {.receiver = this->NoteDocument()});
  EXPECT_THAT(this->Hear(1), ElementsAre("-"));
  this->database->Get("m", {.receiver = this->NoteCollection()});
  // The first document has no "n", so Show falls back to 0 for it.
  EXPECT_THAT(this->Hear(1), ElementsAre("1=0 2=2"));
  // Three segments name a collection again, here one below a document. An empty collection still
  // has to call back: one empty text is expected, not silence.
  this->database->Get("m/1/none", {.receiver = this->NoteCollection()});
  EXPECT_THAT(this->Hear(1), ElementsAre(""));
}

TYPED_TEST(FirestorePeersTest, FollowsADocument) {
  this->database->Listen("m/info", {.callbackId = "a", .receiver = this->NoteDocument("a:")});
  this->database->Listen("m/info", {.callbackId = "b", .receiver = this->NoteDocument("b:")});
  EXPECT_THAT(this->Hear(2), ElementsAre("a:-", "b:-"));
  this->Set("m/info", Number(1));
  EXPECT_THAT(this->Hear(2), ElementsAre("a:info=1", "b:info=1"));
  // Hear(0) waits for no call, so a listener that joins a followed document has to be told at once
  // what is already known.
  this->database->Listen("m/info", {.callbackId = "late", .receiver = this->NoteDocument("late:")});
  EXPECT_THAT(this->Hear(0), ElementsAre("late:info=1"));
  // Listeners on one path are told apart by their callbackId: "a" hears nothing of the removal,
  // while the other two do.
  this->database->Stop("m/info", {.callbackId = "a"});
  this->Remove("m/info");
  EXPECT_THAT(this->Hear(2), ElementsAre("b:-", "late:-"));
}

TYPED_TEST(FirestorePeersTest, FollowsACollection) {
  this->Set("m/2", Number(2));
  this->database->Listen("m", {.callbackId = "all", .receiver = this->NoteCollection()});
  // The first call of such a listener gives what exists already as added, hence "+2=2" beside the
  // plain "2=2".
  this->database->Listen("m", {.callbackId = "changes", .onlyChanges = true, .receiver = this->NoteCollection()});
  EXPECT_THAT(this->Hear(2), ElementsAre("2=2", "+2=2"));
  this->Set("m/1", Number(1));
  EXPECT_THAT(this->Hear(2), ElementsAre("1=1 2=2", "+1=1"));
  this->Set("m/2", Number(3));
  EXPECT_THAT(this->Hear(2), ElementsAre("1=1 2=3", "~2=3"));
  // A removed document comes with its last content: "!1=1" still shows the number it had.
  this->Remove("m/1");
  EXPECT_THAT(this->Hear(2), ElementsAre("2=3", "!1=1"));
  this->Remove("m/2");
  EXPECT_THAT(this->Hear(2), ElementsAre("", "!2=3"));
}

TYPED_TEST(FirestorePeersTest, EndsWithWhatTheServiceHoldsThoughItIsCutOffAgainAndAgain) {
  // The proxy gets the peer's port only, that is "8080" from "host:8080".
  const std::string port = this->address.substr(this->address.find(':') + 1);
  PeerProcess proxy = PeerProcess::Node("cutting_proxy.js", {port, "300"});
  // The proxy tells its own port in its first line of output. This second Connect replaces the
  // manager from SetUp, so the client now speaks through the proxy, while Set and Remove still go
  // straight to the peer and are not cut off.
  ASSERT_TRUE(this->Connect("127.0.0.1:" + proxy.ReadLine()));
  std::map<std::string, std::string> shown;
  std::map<std::string, int> changed;  // what the changes add up to
  int calls = 0;
  for (const std::string path : {"points", "sets"}) {
    // The path is captured by value: the callback runs long after this round of the loop, when the
    // variable is gone.
    this->database->Listen(path,
                           {.callbackId = "all", .receiver = CollectionCallback([&, path](const DataCollection& p_all) {
                                                   shown[path] = Show(p_all), ++calls;
                                                 })});
  }
  this->database->Listen("points/3",
                         {.callbackId = "one", .receiver = DocumentCallback([&](const DataDocument& p_point) {
                                                 shown["points/3"] = Show(p_point);
                                               })});
  this->database->Listen("points", {.callbackId = "changes",
                                    .onlyChanges = true,
                                    .receiver = CollectionCallback([&](const DataCollection& p_changes) {
                                      for (const DataDocument& document : p_changes.Documents) {
                                        // A removal also carries a number, so the entry is written
                                        // first and then erased. Were a change lost or told
                                        // wrongly after a cut, this map would differ from what the
                                        // peer holds in the end.
                                        changed[document.Id] = document.GetValue<int>("n");
                                        if (document.ChangeType == DataChangeType::Removed) changed.erase(document.Id);
                                      }
                                    })});

  // The expected state, changed along with each write below.
  std::map<std::string, std::map<std::string, int>> held = {{"points", {}}, {"sets", {}}};
  const auto cuts = [&] { return this->CountLog("have to connect again"); };
  const auto hasFollowed = [&] { return cuts() >= 3 && calls > 20; };
  // Makes 100 changes at least, then goes on until there were three cuts and more than 20 calls.
  // It gives up after 2999, so a proxy that never cuts can't hang the test.
  for (int number = 1; number <= 100 || (!hasFollowed() && number < 3000); ++number) {
    auto& documents = held[number % 4 == 0 ? "sets" : "points"];
    const std::string path = number % 4 == 0 ? "sets" : "points";
    // Walks through the nine ids 0 to 8 in a scattered order: 1, 2, 3, 4 give 7, 5, 3, 1. Few ids
    // mean that documents are overwritten and come back after a removal.
    const std::string id = std::to_string(number * 7 % 9);
    // Each third change removes its document if there is one, and writes it otherwise. So points/3
    // is written at 3, removed at 21 and written again at 30, while 12 goes to the sets.
    if (number % 3 == 0 && documents.erase(id) > 0) {
      this->Remove(path + "/" + id);
    } else {
      this->Set(path + "/" + id, Number(documents[id] = number));
    }
    this->AdvanceReally(0.01);
  }
  // Has to give the same text as Show for a collection. The map sorts by id, as the service does
  // when no other order is asked for.
  const auto show = [](const std::map<std::string, int>& p_documents) {
    std::string text;
    for (const auto& [id, number] : p_documents) text += (text.empty() ? "" : " ") + id + "=" + std::to_string(number);
    return text;
  };
  // Worked out after the last write, so it is final: a text like "3=30", or "-" if the document
  // ended up removed.
  const std::string point = held["points"].contains("3") ? show({*held["points"].find("3")}) : "-";
  const auto isAllShown = [&] {
    return shown["points"] == show(held["points"]) && shown["sets"] == show(held["sets"]) &&
           shown["points/3"] == point && changed == held["points"];
  };
  EXPECT_TRUE(this->AdvanceUntil(isAllShown)) << shown["points"] << " instead of " << show(held["points"]);
  // Without this the test could pass although hardly anything was cut off or heard.
  EXPECT_TRUE(hasFollowed()) << cuts() << " cuts, " << calls << " calls";
  // Only the fake counts resumed targets. The branch has to be constexpr, because the emulator's
  // fixture has no "fake" and the line wouldn't compile there.
  if constexpr (std::is_same_v<TypeParam, FirestoreFakeTest>) {
    EXPECT_GT(this->fake.ResumedTargets(), 0);
  }
}

// --- Queries

TEST_F(FirestoreEmulatorTest, GivesWhatTheFiltersAskFor) {
  const auto time = [](int p_seconds) { return Timestamp(p_seconds, 0); };
  // The gaps matter: "c" and "e" have neither "tags" nor "at", and the team of "e" is null. The
  // times run against the ids, so that an order by time can be told from one by id.
  Set("m/a", Value::Map({{"n", 1}, {"team", "x"}, {"tags", Value::List({"u"})}, {"at", time(40)}}));
  Set("m/b", Value::Map({{"n", 2}, {"team", "y"}, {"tags", Value::List({"u", "v"})}, {"at", time(30)}}));
  Set("m/c", Value::Map({{"n", 3}, {"team", "x"}, {"2nd-set", Value::Map({{"won", true}})}}));
  Set("m/d", Value::Map({{"n", 4}, {"team", "z"}, {"tags", Value::List({"w"})}, {"at", time(20)}}));
  Set("m/e", Value::Map({{"n", 5}, {"team", nullptr}}));
  std::optional<DataDocument> c;
  // Serves as the cursor below. It has to be there before the table is built, as "at" dereferences
  // it.
  database->Get("m/c", {.receiver = DocumentCallback([&](const DataDocument& p_document) { c = p_document; })});
  ASSERT_TRUE(AdvanceUntil([&] { return c.has_value(); }));

  using Filter = DataFilter;
  const Filter byNumber{.Condition = Filter::OrderBy, .Name = "n"};
  const Filter backwards{.Condition = Filter::OrderByDescending, .Name = "n"};
  const auto limit = [](int p_count) { return Filter{.Condition = Filter::Limit, .Count = p_count}; };
  // Counts from the end but keeps the order: the last 2 by number are "d=4 e=5", not "e=5 d=4".
  const auto last = [](int p_count) { return Filter{.Condition = Filter::LimitToLast, .Count = p_count}; };
  const auto at = [&](Filter::FilterCondition p_condition) { return Filter{.Condition = p_condition, .Cursor = *c}; };
  struct Case {
    DataFilters filters;
    const char* expected;
  };
  // An inequality also sorts by its field, so times up to 30 give "d=4 b=2". NotEqualTo and NotIn
  // leave out "e", because Firestore never matches null there, while EqualTo with an empty value
  // finds it. The name "2nd-set.won" starts with a digit and has a hyphen, so that part needs
  // quoting in a field path. A cursor without an order goes by id.
  const Case cases[] = {
      {{{.Condition = Filter::EqualTo, .Name = "team", .Value = "x"}}, "a=1 c=3"},
      {{{.Condition = Filter::EqualTo, .Name = "team", .Value = {}}}, "e=5"},
      {{{.Condition = Filter::EqualTo, .Name = "2nd-set.won", .Value = true}}, "c=3"},
      {{{.Condition = Filter::NotEqualTo, .Name = "team", .Value = "x"}}, "b=2 d=4"},
      {{{.Condition = Filter::LessThan, .Name = "n", .Value = 3}}, "a=1 b=2"},
      {{{.Condition = Filter::LessThanOrEqualTo, .Name = "at", .Value = time(30)}}, "d=4 b=2"},
      {{{.Condition = Filter::GreaterThan, .Name = "n", .Value = 3}, backwards}, "e=5 d=4"},
      {{{.Condition = Filter::GreaterThanOrEqualTo, .Name = "n", .Value = 4.5}}, "e=5"},
      {{{.Condition = Filter::ArrayContains, .Name = "tags", .Value = "u"}}, "a=1 b=2"},
      {{{.Condition = Filter::ArrayContainsAny, .Name = "tags", .Values = {"v", "w"}}}, "b=2 d=4"},
      {{{.Condition = Filter::In, .Name = "team", .Values = {"x", "z"}}}, "a=1 c=3 d=4"},
      {{{.Condition = Filter::NotIn, .Name = "team", .Values = {"x"}}}, "b=2 d=4"},
      {{backwards, limit(2)}, "e=5 d=4"},
      {{byNumber, last(2)}, "d=4 e=5"},
      {{byNumber, at(Filter::StartAt)}, "c=3 d=4 e=5"},
      {{byNumber, at(Filter::StartAfter)}, "d=4 e=5"},
      {{byNumber, at(Filter::EndBefore)}, "a=1 b=2"},
      {{byNumber, at(Filter::EndAt)}, "a=1 b=2 c=3"},
      {{byNumber, at(Filter::StartAfter), last(1)}, "e=5"},
      {{at(Filter::StartAfter)}, "d=4 e=5"},
  };
  for (std::size_t i = 0; i < std::size(cases); ++i) {
    database->Get("m", {.filters = cases[i].filters, .receiver = NoteCollection()});
    EXPECT_THAT(Hear(1), ElementsAre(cases[i].expected)) << i;
    // The same filters have to give the same result when followed as when read once. Each case has
    // a filterId of its own, as the path and the callbackId are the same in all of them.
    database->Listen(
        "m",
        {.filterId = std::to_string(i), .filters = cases[i].filters, .callbackId = "me", .receiver = NoteCollection()});
    EXPECT_THAT(Hear(1), ElementsAre(cases[i].expected)) << i;
    // Needs the ids that Listen was given. A listener left over would also hear the change at the
    // end and spoil the count there.
    database->Stop("m", {.filterId = std::to_string(i), .callbackId = "me", .receiver = CollectionCallback()});
  }

  // Also once nothing is left, and for everybody.
  const DataFilters full{{.Condition = Filter::EqualTo, .Name = "team", .Value = "z"}};
  database->Listen("m",
                   {.filterId = "full", .filters = full, .callbackId = "first", .receiver = NoteCollection("first:")});
  database->Listen(
      "m", {.filterId = "full", .filters = full, .callbackId = "second", .receiver = NoteCollection("second:")});
  EXPECT_THAT(Hear(2), ElementsAre("first:d=4", "second:d=4"));
  // Replaces the whole document, so "team" is gone and the filter no longer matches. Both
  // listeners have to hear the empty result.
  Set("m/d", Number(4));
  EXPECT_THAT(Hear(2), ElementsAre("first:", "second:"));
}

// --- What goes wrong

TEST_F(FirestoreFakeTest, AnswersEveryRead) {
  fake.SetAnswers(false);
  std::string error;
  database->Get("m/info",
                {.receiver = DocumentCallback([&](const DataDocument& p_document) { error = p_document.Error; })});
  // Long enough for the client to give up by itself, as the fake still holds the read back.
  Advance(16);
  EXPECT_EQ(error, "no answer in time");
  fake.SetAnswers(true);
  // A receiver of the wrong kind for its path is answered all the same, with a missing document or
  // an empty collection, and the mistake is logged once for each.
  database->Get("m", {.receiver = NoteDocument()});
  database->Get("m/info", {.filters = {{.Name = "n", .Value = 1}}, .receiver = NoteCollection()});
  EXPECT_THAT(Hear(2), ElementsAre("-", ""));
  EXPECT_EQ(CountLog("the path refers to a collection  : get m", LogLevel::Error), 1);
  EXPECT_EQ(CountLog("the path refers to a document  : get with filter m/info", LogLevel::Error), 1);
  database->Get("m/info", {.receiver = NoteDocument()});
  // The read has just been sent. Ending the manager must not swallow it, so its receiver still
  // gets a document that doesn't exist.
  database->Destroy();
  EXPECT_THAT(Hear(1), ElementsAre("-"));
}

TEST_F(FirestoreFakeTest, AReadOutlivesALockedPhone) {
  Set("m/info", Number(1));
  fake.SetAnswers(false);
  database->Get("m/info", {.receiver = NoteDocument()});
  Advance(1);
  // Far more than the time after which a read is given up, but in one jump with a single frame
  // after it, as when the app was suspended. The read has to survive that and take the late
  // answer.
  clock.Advance(600);
  Frame();
  fake.SetAnswers(true);
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
}

TEST_F(FirestoreFakeTest, ItsSignInOutlivesALockedPhone) {
  HttpTestServer signIn;
  const std::string service = "/identitytoolkit.googleapis.com/v1/accounts:signUp";
  signIn.Answer(service, {.delaySeconds = HttpTestServer::Never});
  setenv("FIREBASE_AUTH_EMULATOR_HOST", signIn.Url("").substr(7).c_str(), 1);
  std::optional<bool> succeeded;
  DataApiBuilderOptions options;
  options.connectionOptions = {.ApiKey = "key", .ProjectId = project};
  database->Initialize(options, [&](bool p_succeeded) { succeeded = p_succeeded; });
  // The clock may only jump once the request is really under way, otherwise nothing would be
  // tested.
  ASSERT_TRUE(AdvanceUntil([&] { return signIn.Requests().size() == 1; }));
  signIn.Answer(service, {.body = R"({"idToken": "first", "refreshToken": "more", "expiresIn": "3600"})"});
  Frame();  // its time has begun
  clock.Advance(600);
  ASSERT_TRUE(AdvanceUntil([&] { return succeeded.has_value(); }));
  EXPECT_TRUE(*succeeded) << database->LastError;
}

TEST_F(FirestoreFakeTest, TakesItsSettingsAsTheCloudWritesThem) {
  Set("m/info", Number(1));
  DataApiBuilderOptions options;
  options.connectionOptionsSource = ConnectionOptionsSource::Json;
  std::string told;
  // Collects the outcomes in order. They are compared without a frame in between, so both calls
  // have to report before Initialize returns.
  const auto tell = [&](bool p_succeeded) { told += p_succeeded ? "ready " : "failed "; };
  database->Initialize(options, tell);
  // The first try had no text to read and failed. The same manager has to accept a second one,
  // here with the project's name and key nested as in the settings file for an app.
  options.connectionOptionsJson =
      R"({"project_info": {"project_id": "demo"}, "client": [{"api_key": [{"current_key": "key"}]}]})";
  database->Initialize(options, tell);
  EXPECT_EQ(told, "failed ready ");
  database->Get("m/info", {.receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
}

TEST_F(FirestoreFakeTest, ListensAgainWhenNothingComes) {
  fake.SetAnswers(false);
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  // Longer than the client waits for a first answer to a listen. It has to drop the connection and
  // try again, once.
  Advance(31);
  EXPECT_EQ(CountLog("have to connect again: no answer in time"), 1);
  fake.SetAnswers(true);
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  Advance(31);  // there is nothing to wait for
  database->Listen("m/more", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  // Still the one from before: a target that has been answered may stay silent for as long as
  // nothing changes.
  EXPECT_EQ(CountLog("have to connect again"), 1);
}

TEST_F(FirestoreFakeTest, ListensAgainAfterARefusal) {
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  fake.RefuseTargets();
  ASSERT_TRUE(AdvanceUntil([&] { return CountLog("refuses to follow m/info: not now") == 1; }));
  // Listen isn't called again, so this change can only be heard if the client has added the
  // refused target anew by itself.
  Set("m/info", Number(1));
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
}

TEST_F(FirestoreFakeTest, NeverSendsTheKeyInTheClear) {
  EXPECT_FALSE(Connect("192.0.2.1:80"));
  EXPECT_THAT(database->LastError, testing::HasSubstr("has to run on this machine"));
  setenv("FIREBASE_AUTH_EMULATOR_HOST", "example.com:80", 1);
  // The database's address is the fake's own here, so the failure can only come from where the
  // sign-in would go.
  EXPECT_FALSE(Connect(address));
}

TEST_F(FirestoreFakeTest, RenewsItsSignIn) {
  HttpTestServer signIn;
  const std::string service = "/identitytoolkit.googleapis.com/v1/accounts:signUp";
  // The service's own message has to end up in LastError, not just the status.
  signIn.Answer(service, {.status = 400, .body = R"({"error": {"message": "API key not valid"}})"});
  setenv("FIREBASE_AUTH_EMULATOR_HOST", signIn.Url("").substr(7).c_str(), 1);
  EXPECT_FALSE(Connect(address));
  EXPECT_EQ(database->LastError, "API key not valid");

  signIn.Answer(service, {.body = R"({"idToken": "first", "refreshToken": "more", "expiresIn": "3600"})"});
  // Renewing goes to another service than signing up, and its answer names the members
  // differently: "id_token" instead of "idToken".
  signIn.Answer("/securetoken.googleapis.com/v1/token",
                {.body = R"({"id_token": "second", "refresh_token": "more", "expires_in": "3600"})"});
  fake.ExpectToken("first");
  ASSERT_TRUE(Connect(address));
  database->Listen("m/info", {.callbackId = "a", .receiver = NoteDocument()});
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  // Ends the listen that came with "first" and refuses that token from now on. The clock hasn't
  // come near the 3600 seconds, so the client has to renew because of the refusal, not because of
  // the expiry.
  fake.ExpectToken("second");
  Set("m/info", Number(1));
  EXPECT_THAT(Hear(1), ElementsAre("info=1"));
  database->Get("m/info", {.receiver = NoteDocument("read:")});
  EXPECT_THAT(Hear(1), ElementsAre("read:info=1"));
  // The last request has to be a renewal with the token from the sign-up. Signing up once more
  // would make a new user.
  EXPECT_EQ(signIn.Requests().back().body, "grant_type=refresh_token&refresh_token=more");
}
