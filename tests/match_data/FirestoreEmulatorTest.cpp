/*
 * Checks FirestoreManager against the real emulator, which is started once for the suite; where it
 * isn't installed, the tests are skipped. Documents are written over HTTP with Commit, without the
 * manager, and come back through its reads and listeners, whose callbacks note them in `heard`.
 * SetUp first waits until the emulator answers and only then connects.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <memory>
#include <optional>

#include "FirestoreEmulator.h"
#include "engine/documents/Json.h"
#include "engine/network/Http.h"
#include "match_data/firestore/FirestoreManager.h"
#include "support/TestWorld.h"

using namespace orlax;
using testing::ElementsAre;

namespace {

/// "id=number id=number", and "-" for a document that doesn't exist. In front of changes: "+", "~" or "!".
std::string Show(const DataDocument& p_document) {
  if (!p_document.Exists) return "-";
  // Picked by the number of the kind of change, so the order here must be that of the enumeration,
  // beginning with no change at all.
  constexpr const char* marks[] = {"", "+", "~", "!"};
  // A document without a number "n" is shown with 0, which is how "1=0" comes about in ReadsOnce.
  return marks[static_cast<int>(p_document.ChangeType)] + p_document.Id + "=" +
         std::to_string(p_document.GetValueOrSetDefault<int>("n"));
}
std::string Show(const DataCollection& p_collection) {
  std::string text;
  for (const DataDocument& document : p_collection.Documents) text += (text.empty() ? "" : " ") + Show(document);
  return text;
}

Value Number(int p_number) {
  return Value::Map({{"n", p_number}});
}

/// As the service's other protocol writes it.
Value ToRest(const Value& p_value) {
  // Maps nest through this: {"n": 1} becomes {"mapValue": {"fields": {"n": {"integerValue":
  // "1"}}}}.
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
      // As text, since JSON numbers don't hold all 64-bit integers exactly in every reader.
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
    default:
      return Value::Map({{"stringValue", p_value}});
  }
}

}  // namespace

class FirestoreEmulatorTest : public TestWorld {
 public:
  static void SetUpTestSuite() {
    if (FirestoreEmulator::IsInstalled()) s_emulator = std::make_unique<FirestoreEmulator>();
  }
  static void TearDownTestSuite() { s_emulator.reset(); }

  void SetUp() override {
    // Ends SetUp and keeps the body of the test from running, so `database` is never used while it
    // is null.
    if (!s_emulator) GTEST_SKIP() << "needs the Debian package google-cloud-cli-firestore-emulator";
    // The client learns from this variable where the emulator is, so it is set before the manager
    // is created.
    setenv("FIRESTORE_EMULATOR_HOST", s_emulator->Address().c_str(), 1);
    // The process may have only just been started: requests are repeated until one succeeds, for
    // up to 60 seconds.
    ASSERT_TRUE(AdvanceUntil([&] { return Send({"http://" + s_emulator->Address(), 5}); }, 60));

    FirestoreManager::Create();
    database = DatabaseManager::Instance();
    DataApiBuilderOptions options;
    options.connectionOptions.ProjectId = project;
    std::optional<bool> succeeded;
    database->Initialize(options, [&](bool p_succeeded) { succeeded = p_succeeded; });
    ASSERT_TRUE(AdvanceUntil([&] { return succeeded.has_value(); }) && *succeeded);
  }

  bool Send(HttpRequest p_request) {
    const HttpCall call = Http::Send(std::move(p_request));
    AdvanceUntil([&] { return call.IsDone(); });
    return call.Response().Succeeded();
  }
  // Writes one change and waits for the answer, so the document is in the database when this
  // returns. A failure ends only this function, and the test goes on with the failure noted.
  void Commit(const Value& p_write) {
    HttpRequest request("http://" + s_emulator->Address() + "/v1/projects/" + project +
                        "/databases/(default)/documents:commit");
    request.method = "POST";
    // The emulator takes the token "owner" for an administrator's, so no security rules apply to
    // these writes.
    request.headers = {{"Authorization", "Bearer owner"}, {"Content-Type", "application/json"}};
    request.body = WriteJson(Value::Map({{"writes", Value::List({p_write})}}));
    ASSERT_TRUE(Send(request));
  }
  std::string NameOf(const std::string& p_path) const {
    return "projects/" + project + "/databases/(default)/documents/" + p_path;
  }
  void Set(const std::string& p_path, const Value& p_content) {
    // ToRest wraps the content as a map value, while a document wants the bare fields, hence the
    // two steps inwards. Without a mask the update replaces the whole document.
    const Value document = Value::Map({{"name", NameOf(p_path)}, {"fields", ToRest(p_content)["mapValue"]["fields"]}});
    Commit(Value::Map({{"update", document}}));
  }
  void Remove(const std::string& p_path) { Commit(Value::Map({{"delete", NameOf(p_path)}})); }

  DocumentCallback NoteDocument(std::string p_who = {}) {
    return [this, who = std::move(p_who)](const DataDocument& p_document) { heard.push_back(who + Show(p_document)); };
  }
  CollectionCallback NoteCollection(std::string p_who = {}) {
    return [this, who = std::move(p_who)](const DataCollection& p_all) { heard.push_back(who + Show(p_all)); };
  }
  /// Waits until that many calls have come, and takes them.
  std::vector<std::string> Hear(std::size_t p_count) {
    // With 0 there is nothing to wait for, and only what has already been heard is returned.
    AdvanceUntil([&] { return heard.size() >= p_count; });
    return std::exchange(heard, {});
  }

  static std::unique_ptr<FirestoreEmulator> s_emulator;

  // The process id keeps runs apart and the line of the test keeps tests apart, as they share one
  // emulator and its documents would otherwise mix.
  const std::string project = "demo-" + std::to_string(getpid()) + "-" +
                              std::to_string(testing::UnitTest::GetInstance()->current_test_info()->line());
  DatabaseManager* database = nullptr;
  std::vector<std::string> heard;
};
std::unique_ptr<FirestoreEmulator> FirestoreEmulatorTest::s_emulator;

TEST_F(FirestoreEmulatorTest, ReadsOnce) {
  // One value of each kind, with a list and a map inside it. The time has whole microseconds, as
  // Firestore keeps nothing finer and the comparison would fail.
  const Value content = Value::Map({{"yes", true},
                                    {"whole", 7},
                                    {"half", 0.5},
                                    {"none", nullptr},
                                    {"text", "É"},
                                    {"time", Timestamp(1'700'000'000, 123'456'000)},
                                    {"list", Value::List({1, Value::Map({{"deep", "x"}})})}});
  Set("m/1", content);
  Set("m/2", Number(2));
  std::optional<DataDocument> read;
  database->GetDataDocument("m/1", [&](const DataDocument& p_document) { read = p_document; });
  ASSERT_TRUE(AdvanceUntil([&] { return read.has_value(); }));
  EXPECT_EQ(read->Id, "1");
  EXPECT_EQ(read->Content(), content);

  database->GetDataDocument("m/3", NoteDocument());
  EXPECT_THAT(Hear(1), ElementsAre("-"));
  database->GetDataCollection("m", NoteCollection());
  EXPECT_THAT(Hear(1), ElementsAre("1=0 2=2"));
  database->GetDataCollection("m/1/none", NoteCollection());
  // A collection that was never written is answered like an empty one, not with an error.
  EXPECT_THAT(Hear(1), ElementsAre(""));
}

TEST_F(FirestoreEmulatorTest, FollowsADocument) {
  database->ListenToDataDocument("m/info", "a", NoteDocument("a:"));
  database->ListenToDataDocument("m/info", "b", NoteDocument("b:"));
  EXPECT_THAT(Hear(2), ElementsAre("a:-", "b:-"));
  Set("m/info", Number(1));
  EXPECT_THAT(Hear(2), ElementsAre("a:info=1", "b:info=1"));
  database->ListenToDataDocument("m/info", "late", NoteDocument("late:"));
  // Asked for without waiting: the late listener is given the known state while
  // ListenToDataDocument still runs.
  EXPECT_THAT(Hear(0), ElementsAre("late:info=1"));
  Remove("m/info");
  EXPECT_THAT(Hear(3), ElementsAre("a:-", "b:-", "late:-"));
}
