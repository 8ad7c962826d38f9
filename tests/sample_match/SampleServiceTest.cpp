/*
 * Runs the sample service and talks to it from outside, by plain HTTP and through a client in a
 * Node process that reports each message as a line of text. A test calls Start first, then Get for
 * files or Connect and Next for documents and frames. The service reads its time from the
 * fixture's clock, so a test makes a match go on by assigning to it. Faults and replaced documents
 * are set on the service directly, and their effects are then observed from the client's side. The
 * last test runs the service in a process of its own instead.
 */
#include "engine/core/Hash.h"
#include "engine/documents/Json.h"
#include "engine/network/Http.h"
#include "foundation/cache/TextLoader.h"
#include "sample_match/SampleService.h"
#include "sample_match/ServiceProgram.h"
#include "sample_match/TrackingFiles.h"
#include "support/PeerProcess.h"
#include "support/TestWorld.h"
#include "tracking_api/TrackingApiManager.h"
#include "tracking_api/TrackingFrameParser.h"

using namespace orlax;

/// The service against the public client and plain HTTP. Its matches go by the test's clock.
class SampleServiceTest : public TestWorld {
 public:
  using Face = SampleService::Face;

  // Replaces any service from before. The clock is read anew at each call, so later changes to it
  // reach the running service.
  void Start(Face p_face) {
    service =
        std::make_unique<SampleService>(SampleService::Options{.face = p_face, .now = [this] { return now.load(); }});
  }
  // Takes a path on the service or a whole address. With p_tag the request is conditional. The
  // world is advanced until the answer is there, and if none comes the empty response makes the
  // caller's check fail.
  HttpResponse Get(const std::string& p_url, const std::string& p_tag = "", const std::string& p_method = "GET") {
    HttpRequest request(p_url.starts_with("http") ? p_url : service->Url() + p_url);
    request.method = p_method;
    if (!p_tag.empty()) request.headers.emplace_back("If-None-Match", p_tag);
    const HttpCall call = Http::Send(std::move(request));
    return AdvanceUntil([&] { return call.IsDone(); }) ? call.Response() : HttpResponse();
  }
  // Writes a request in the client's form. A null document asks for the whole collection, to which
  // the query applies, and any other value for the one document with that id.
  static std::string Request(const std::string& p_id, const std::string& p_table, Value p_document,
                             Value p_query = {}) {
    return WriteJson(Value::Map({{"requestId", p_id},
                                 {"request", Value::Map({{"type", p_document.IsNull() ? "collection" : "doc"},
                                                         {"table", p_table},
                                                         {"query", std::move(p_query)},
                                                         {"id", std::move(p_document)}})}}));
  }
  // The arguments are pairs of a command and its request, all sent over one connection. A client
  // from before is replaced. Waiting for the greeting here means that the next line read is
  // already an answer.
  void Connect(std::vector<std::string> p_arguments, const std::string& p_url = "") {
    p_arguments.insert(p_arguments.begin(), p_url.empty() ? service->Url() : p_url);
    client.emplace(PeerProcess::Node("document_store_client.js", std::move(p_arguments)));
    EXPECT_EQ(client->ReadLine(), "connected");
  }
  /// The next message, and the event that it came with.
  Value Next(std::string* p_event = nullptr) {
    // A line is the event, a space and the JSON. Without a space the whole line is the event, and
    // the value is null.
    const std::string line = client->ReadLine();
    const auto space = line.find(' ');
    if (p_event) *p_event = line.substr(0, space);
    return space == std::string::npos ? Value() : ParseExtendedJson(line.substr(space + 1));
  }

  // Declared before the service, which reads it, and so destroyed after it. It is atomic because
  // the service may ask for the time from another thread.
  std::atomic<std::int64_t> now{1'760'000'000'000};
  std::unique_ptr<SampleService> service;
  std::optional<PeerProcess> client;
};

TEST_F(SampleServiceTest, OffersFiles) {
  Start(Face::Finished);
  const std::string stream = service->StreamUrl("3D");
  const HttpResponse manifest = Get(stream + "/manifest.yaml");
  EXPECT_EQ(manifest.Header("Cache-Control"), "no-cache");
  // The stream begins some time before the match does, and its chunks count from there.
  const std::int64_t first = service->Match().Start() - sample::TrackingFiles::Lead;
  EXPECT_NE(manifest.body.find("start: " + std::to_string(first)), std::string::npos);
  EXPECT_NE(manifest.body.find("live: false"), std::string::npos);

  const HttpResponse chunk = Get(stream + "/chunks/3.bin");
  // Chunks are 6 seconds long, so number 3 runs from 18 to 24 seconds.
  EXPECT_TRUE(chunk.body == service->Match().Chunk(first + 18'000, first + 24'000));
  // A client that already holds this chunk is told so, and gets no body again.
  EXPECT_EQ(Get(stream + "/chunks/3.bin", std::string(chunk.Header("ETag"))).status, 304);
  // A number past the end, a negative one, none at all, a part beyond the six seconds of its
  // chunk, and an unknown name.
  for (const char* missing : {"/chunks/100000.bin", "/chunks/-1.bin", "/chunks/x.bin", "/parts/1_9.bin", "/other.yaml"})
    EXPECT_EQ(Get(stream + missing).status, 404) << missing;
  EXPECT_EQ(Get("/region/authorized.json").status, 200);
  for (const char* language : {"English", "French", "Arabic"}) {
    const HttpResponse texts = Get("/Translations/" + std::string(language) + "Translations.txt");
    EXPECT_TRUE(ParseJson(texts.body)["Language_" + std::string(language)].IsText());
  }
  // A path must not climb out of the folder of translations.
  EXPECT_EQ(Get("/Translations/../shaders/Lit.glsl").status, 404);
  EXPECT_TRUE(Get("/pictures/players/1001-head-small.png").body.starts_with("\x89PNG"));

  // With a number of times the fault wears off by itself, so the third request succeeds. Without
  // one it lasts until the next call, which replaces it.
  service->SetFaults({.path = "manifest", .status = 503, .times = 2});
  for (const int status : {503, 503, 200}) EXPECT_EQ(Get(stream + "/manifest.yaml").status, status);
  service->SetFaults({.path = "authorized", .status = 451});
  EXPECT_EQ(Get("/region/authorized.json").status, 451);
  // Status 0 stands for no answer at all: the connection breaks.
  service->SetFaults({.path = "chunks", .status = 0});
  EXPECT_EQ(Get(stream + "/chunks/3.bin").outcome, HttpOutcome::ConnectionError);
  // Built by hand, because Get has no way to send a body.
  HttpRequest report(service->Url() + "/analytics");
  report.method = "POST";
  report.body = "{}";
  const HttpCall sent = Http::Send(std::move(report));
  EXPECT_TRUE(AdvanceUntil([&] { return sent.IsDone(); }));
  EXPECT_EQ(service->Reports(), std::vector<std::string>{"{}"});
  service->SetFaults({.delaySeconds = 0.2});
  const auto since = std::chrono::steady_clock::now();
  EXPECT_EQ(Get(stream + "/chunks/3.bin").status, 200);
  // Only the lower bound is checked, since a busy machine may take longer.
  EXPECT_GT(std::chrono::steady_clock::now() - since, std::chrono::milliseconds(200));
}

TEST_F(SampleServiceTest, PublishesALiveStreamAsItGoesOn) {
  Start(Face::Live);
  const std::string stream = service->StreamUrl("3D");
  const std::int64_t start = service->Match().Start() - sample::TrackingFiles::Lead;
  // 600.5 seconds in, a hundred chunks of 6 seconds are complete. Number 99 ends at 600 seconds
  // and is there, and number 100 has only begun.
  now = start + 600'500;
  EXPECT_NE(Get(stream + "/manifest.yaml").body.find("end: " + std::to_string(start + 600'000)), std::string::npos);
  EXPECT_EQ(Get(stream + "/chunks/99.bin", "", "HEAD").status, 200);
  EXPECT_EQ(Get(stream + "/chunks/100.bin", "", "HEAD").status, 404);
  // Parts are one second long. The first of chunk 100 ends at 601 seconds, half a second from now.
  EXPECT_EQ(Get(stream + "/parts/100_0.bin", "", "HEAD").status, 404);
  now += 500;
  EXPECT_EQ(Get(stream + "/parts/100_0.bin", "", "HEAD").status, 200);
  EXPECT_EQ(Get(stream + "/parts/100_1.bin", "", "HEAD").status, 404);
  EXPECT_TRUE(Get(stream + "/parts/100_0.bin").body == service->Match().Chunk(start + 600'000, start + 601'000));
}

TEST_F(SampleServiceTest, ShowsEachFaceOfItsMatch) {
  auto& tracking = SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
  SceneObject::Create("Loader").AddComponent<TextLoader>();
  constexpr std::int64_t Minute = 60'000;
  struct Case {
    Face face;
    std::int64_t later;  // than the service's start
    const char* access;
    int status;
    bool hasFrames;
  };
  // The last four cases differ in time alone: the same kind of service goes from upcoming to open,
  // to playing and to finished as its clock moves. At 26 minutes frames already flow although the
  // status is still 1.
  const Case cases[] = {{Face::Finished, 0, "replay-open-no-audio", 4, true},
                        {Face::Live, 0, "live-open-no-audio", 3, true},
                        {Face::NotStarted, 0, "live-upcoming", 1, false},
                        {Face::NotStarted, 26 * Minute, "live-open-no-audio", 1, true},
                        {Face::NotStarted, 31 * Minute, "live-open-no-audio", 3, true},
                        {Face::NotStarted, 300 * Minute, "replay-open-no-audio", 4, true}};
  for (const Case& test : cases) {
    SCOPED_TRACE(std::to_string(static_cast<int>(test.face)) + " after " + std::to_string(test.later / Minute));
    // The service has to be started at the present time before the clock jumps, because the delay
    // of each case counts from its start.
    const std::int64_t started = clock.WallMilliseconds();
    now = started;
    Start(test.face);
    clock.SetWall(started + test.later);
    // The tracking side goes by the world's clock and the service by the fixture's. Copying the
    // one into the other at each step keeps them together while frames are awaited.
    const auto until = [&](auto p_condition) {
      return AdvanceUntil([&] {
        now = clock.WallMilliseconds();
        return p_condition();
      });
    };
    const std::string match = service->MatchPath();
    now = clock.WallMilliseconds();
    // The match's path is split at its last slash into the table and the document's id, which is
    // final.
    Connect({"fetch", Request("a", match.substr(0, match.rfind('/')), "final")});
    const Value infos = Next()["data"]["content"];
    EXPECT_EQ(infos["accessibility"]["status"]["default"], Value(test.access));
    EXPECT_EQ(infos["status"]["id"], Value(test.status));

    if (!test.hasFrames) continue;

    std::vector<TrackingFramePtr> frames;
    tracking.Build({TrackingType::Chunk, "3D"});
    tracking.Register("3D", TrackingEventType::PacketReceived,
                      Callback<const TrackingFramePtr&>([&](auto& p_frame) { frames.push_back(p_frame); }));
    ConnectionInfos stream;
    stream.SetPath(service->StreamUrl("3D") + "/manifest.yaml");
    tracking.Initialize("3D", stream);
    ASSERT_TRUE(until([&] { return tracking.TrackingIdExistsAndIsReady("3D"); }));
    // A running match is joined 12 seconds behind the present. Once it is long over, the second
    // value is the smaller, and playback starts 20 seconds before its end.
    const std::int64_t from = std::min(now.load() - 12'000, service->Match().End() - 20'000);
    tracking.StartTracking("3D", from, 0, {}, PlaybackMode::Main);
    ASSERT_TRUE(until([&] { return frames.size() >= 10; }));
    // Up to two frames of difference are allowed.
    EXPECT_NEAR(static_cast<double>(frames.front()->time), static_cast<double>(from), 40);
    EXPECT_GE(frames.front()->items.size(), 3u);
    // The callback refers to the list of this round, so the tracking must be gone before the list
    // is. It also frees the name for the next case.
    tracking.Delete("3D");
  }
}

TEST_F(SampleServiceTest, AnswersThePublicClient) {
  Start(Face::Finished);
  const std::string match = service->MatchPath();
  // Asks for the points of set 2 that ended in an ace or a double fault, which are results 1 and
  // 5, the latest first.
  const Value query = Value::Map(
      {{"filters",
        Value::List({Value::Map({{"field", "set"}, {"operator", "eq"}, {"value", 2}}),
                     Value::Map({{"field", "result.id"}, {"operator", "in"}, {"value", Value::List({1, 5})}})})},
       {"sort", Value::List({Value::Map({{"field", "timestamp"}, {"direction", "desc"}})})}});
  Connect({"fetch", Request("a", match.substr(0, match.rfind('/')), "final"), "fetch",
           Request("b", match + "/players", "9999"), "fetch", Request("c", match + "/points", {}, query), "fetch",
           Request("d", "nowhere/at/all", {})});
  std::string event;
  const Value infos = Next(&event);
  EXPECT_EQ(event, "fetch");
  EXPECT_EQ(infos["requestId"], Value("a"));
  EXPECT_EQ(infos["status"], Value("success"));
  EXPECT_EQ(infos["data"]["_id"], Value("final"));
  EXPECT_EQ(infos["data"]["content"]["winner"], Value("A"));
  EXPECT_EQ(infos["data"]["content"]["start"]["timestamp"].AsTime().ToMilliseconds(), service->Match().Start());
  // A document that does not exist is no error: the answer is a success without data. A collection
  // that does not exist is likewise an empty list, as the last line checks.
  const Value missing = Next();
  EXPECT_EQ(missing["status"], Value("success"));
  EXPECT_TRUE(missing["data"].IsNull());

  // The same selection made from the match itself. Inserting at the front turns the order around,
  // to match the descending sort.
  std::vector<std::int64_t> expected;
  for (const SamplePoint& point : service->Match().Points()) {
    const auto result = service->Match().Shots()[point.firstShot + point.shotCount - 1].result;
    if (point.set == 2 && (result == SampleShot::Result::Ace || result == SampleShot::Result::DoubleFault))
      expected.insert(expected.begin(), point.end);
  }
  std::vector<std::int64_t> found;
  const Value points = Next();
  for (const Value& point : points["data"].Items())
    found.push_back(point["content"]["timestamp"].AsTime().ToMilliseconds());
  // Two empty lists would be equal too, so there has to be something to compare.
  EXPECT_FALSE(found.empty());
  EXPECT_EQ(found, expected);
  EXPECT_EQ(Next()["data"].Size(), 0u);
}

TEST_F(SampleServiceTest, TellsWatchersWhatChanges) {
  Start(Face::Live);
  const auto& points = service->Match().Points();
  // The first point still to come. The clock is then put 100 ms into it, so that its end is the
  // next thing to happen.
  const auto next = std::find_if(points.begin(), points.end(), [&](const SamplePoint& p) { return p.start > now; });
  now = next->start + 100;
  const std::string match = service->MatchPath();
  Connect({"subscribe", Request("infos", match + "/matchInfo", "live"), "subscribe",
           Request("points", match + "/points", {})});
  const Value infos = Next(), list = Next();
  EXPECT_EQ(infos["requestId"], Value("infos"));
  // A point is listed only once it is over. While the point with index 12 is played, the list
  // holds the 12 before it.
  EXPECT_EQ(list["data"].Size(), static_cast<std::size_t>(next->index));
  const int winner = next->winner;
  const std::string before =
      infos["data"]["content"][winner == 0 ? "contestantA" : "contestantB"]["score"]["point"].AsText();

  // Moves the clock just past the end of the point and collects the messages by channel, so the
  // two subscriptions may report in either order.
  const auto finish = [&](int p_messages) {
    now = next->end + 10;
    std::map<std::string, Value> changes;
    for (int i = 0; i < p_messages; ++i) {
      std::string channel;
      const Value change = Next(&channel);
      changes[channel] = change;
    }
    return changes;
  };
  auto changes = finish(2);
  const Value& score = changes[infos["watchChannel"].AsText()];
  EXPECT_EQ(score["type"], Value("change"));
  EXPECT_EQ(score["_id"], Value("live"));
  EXPECT_NE(score["newVal"][winner == 0 ? "contestantA" : "contestantB"]["score"]["point"], Value(before));
  const Value& added = changes[list["watchChannel"].AsText()];
  EXPECT_EQ(added["type"], Value("add"));
  // Offsets count from 0, so the new point goes to the end of the list.
  EXPECT_EQ(added["newOffset"], Value(next->index));
  EXPECT_EQ(added["newVal"]["winner"], Value(winner == 0 ? "A" : "B"));

  // Lost connections: the client comes back, and asks with the same ids.
  service->LoseConnections();
  // Nothing is asked again here: the client repeats its own subscriptions after reconnecting. The
  // list it gets is one longer than at first, as the point has ended since.
  EXPECT_EQ(client->ReadLine(), "disconnected transport close");
  EXPECT_EQ(client->ReadLine(), "connected");
  EXPECT_EQ(Next()["requestId"], Value("infos"));
  EXPECT_EQ(Next()["data"].Size(), static_cast<std::size_t>(next->index + 1));
}

TEST_F(SampleServiceTest, TakesDocumentsOfATest) {
  Start(Face::Finished);
  const std::string internal = service->MatchPath() + "/internalData", players = service->MatchPath() + "/players";
  // The last subscription ends at once, and hears of nothing.
  Connect({"subscribe", Request("a", internal, "config"), "subscribe", Request("b", players, {}), "subscribe",
           Request("c", internal, "config"), "unsubscribe", R"({"watchChannel": "watch-3"})"});
  EXPECT_EQ(Next()["data"]["content"]["disabledFeatures"].Size(), 0u);
  EXPECT_EQ(Next()["data"].Size(), 2u);
  EXPECT_EQ(Next()["watchChannel"], Value("watch-3"));
  // SetDocument with a value replaces a document, with nullopt removes it, and RestoreDocuments
  // brings back what the service had. Watchers hear of each.
  const Value off = Value::Map({{"disabledFeatures", Value::List({"TimelineSet1"})}});
  service->SetDocument(internal + "/config", off);
  EXPECT_TRUE(Next()["newVal"] == off);
  service->SetDocument(players + "/1001", std::nullopt);
  const Value removed = Next();
  EXPECT_EQ(removed["type"], Value("remove"));
  // Player 1001 was first in the list, so the place given for the removal is 0.
  EXPECT_EQ(removed["oldOffset"], Value(0));
  service->RestoreDocuments();
  EXPECT_EQ(Next()["_id"], Value("1001"));
  EXPECT_TRUE(Next()["newVal"]["disabledFeatures"] == Value::List());
}

TEST_F(SampleServiceTest, ABadRequestHoldsUpNobodyElse) {
  Start(Face::Finished);
  // An operator that the service does not know, so this query cannot be carried out.
  const Value filters = Value::List({Value::Map({{"field", "a"}, {"operator", "like"}, {"value", 1}})});
  Connect({"subscribe", Request("bad", "a", {}, Value::Map({{"filters", filters}})), "subscribe",
           Request("good", "b", {})});
  EXPECT_EQ(Next()["status"], Value("bad request: unknown operator like"));
  EXPECT_EQ(Next()["status"], Value("success"));
  // The change that the refused subscription would have heard of comes first. If it were still
  // being watched, its message would be read below in place of the other.
  service->SetDocument("a/1", Value::Map({{"a", 1}}));
  service->SetDocument("b/1", Value::Map({{"b", 1}}));
  EXPECT_EQ(Next()["newVal"]["b"], Value(1));
}

TEST_F(SampleServiceTest, MisbehavesOnCommand) {
  Start(Face::Live);
  const auto& points = service->Match().Points();
  const auto next = std::find_if(points.begin(), points.end(), [&](const SamplePoint& p) { return p.start > now; });
  now = next->start + 100;
  Connect({"subscribe", Request("points", service->MatchPath() + "/points", {}), "subscribe",
           Request("shots", service->MatchPath() + "/shots", {})});
  const Value listed = Next(), shots = Next();
  // Strokes already listed at the start. Taking this off makes the offsets of new ones count from
  // 0.
  const std::int64_t known = static_cast<std::int64_t>(shots["data"].Size());
  service->SetFaults({.delaySeconds = 0.2, .repeatMessages = true, .reorderMessages = true});
  const auto since = std::chrono::steady_clock::now();
  // One jump over the ends of two points makes many messages fall due together, so there is
  // something to put out of order.
  now = points[next->index + 1].end + 10;  // two points later
  const int strokes = next->shotCount + points[next->index + 1].shotCount;
  std::vector<std::int64_t> offsets;
  // Each stroke and each of the two points brings a message, and every message comes twice. With 3
  // and 5 strokes that is 2 * (8 + 2) = 20, of which 16 are strokes.
  for (int i = 0; i < 2 * (strokes + 2); ++i) {
    std::string channel;
    const Value change = Next(&channel);
    if (channel == shots["watchChannel"].AsText()) offsets.push_back(change["newOffset"].AsInteger() - known);
  }
  EXPECT_GT(std::chrono::steady_clock::now() - since, std::chrono::milliseconds(200));
  ASSERT_EQ(offsets.size(), static_cast<std::size_t>(2 * strokes));
  EXPECT_FALSE(std::ranges::is_sorted(offsets));
  std::ranges::sort(offsets);
  // Sorted, the offsets must read 0, 0, 1, 1, 2, 2 and so on: nothing lost, and nothing sent more
  // than twice.
  for (std::size_t i = 0; i < offsets.size(); ++i) EXPECT_EQ(offsets[i], static_cast<std::int64_t>(i / 2));
}

TEST_F(SampleServiceTest, WithholdsOneDocumentAndSpoilsAnother) {
  Start(Face::Finished);
  service->SetFaults({.silentDocument = "players", .failingDocument = "broadcasters"});
  const std::string match = service->MatchPath();
  Connect({"fetch", Request("silent", match + "/players", {}), "fetch", Request("failing", match + "/broadcasters", {}),
           "fetch", Request("fine", match.substr(0, match.rfind('/')), "final")});
  // The silent request was sent first but is never answered, so the first message belongs to the
  // second. The third shows that neither of them blocks the connection.
  const Value failing = Next(), fine = Next();
  EXPECT_EQ(failing["requestId"], Value("failing"));
  EXPECT_NE(failing["status"], Value("success"));
  EXPECT_EQ(fine["requestId"], Value("fine"));
  EXPECT_EQ(fine["status"], Value("success"));
}

TEST_F(SampleServiceTest, StreamsFrames) {
  Start(Face::Live);
  Connect({});
  std::string event;
  // The message is a text that itself holds JSON, so it is parsed a second time.
  const Value format = ParseJson(Next(&event).AsText());
  EXPECT_EQ(event, "format");
  EXPECT_EQ(format["tracking_format_version"], Value(3));
  std::int64_t last = 0;
  for (int i = 0; i < 3; ++i) {
    // The first packet comes for the present time. After that the clock has to move by a frame
    // before another is sent.
    if (i > 0) now += 20;
    const std::string line = client->ReadLine();
    ASSERT_TRUE(line.starts_with("packet "));
    const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
    // The seven characters skipped are the word packet and its space. What follows is a frame in
    // Base64.
    const std::int64_t time = parser.ParseFrameFromBinary(FromBase64(line.substr(7)))->time;
    EXPECT_EQ(time, now / 20 * 20);
    EXPECT_GT(time, last);
    last = time;
  }
}

/// What the next test starts as another process.
TEST(SampleServiceProcess, DISABLED_RunsUntilItIsEnded) {
  // Being disabled keeps this out of ordinary runs, where it would hold up the others. Exiting at
  // once hands on the service's result instead of that of the test run.
  std::exit(RunSampleService({.face = SampleService::Face::Live}));
}

TEST_F(SampleServiceTest, RunsAloneForOtherProcesses) {
  // The path leads to the running program itself, so no second executable is needed. The filter
  // picks out the one disabled test.
  PeerProcess process({"/proc/self/exe", "--gtest_also_run_disabled_tests",
                       "--gtest_filter=SampleServiceProcess.DISABLED_RunsUntilItIsEnded"});
  std::string configuration;
  while (!configuration.ends_with("\n}")) {
    const std::string line = process.ReadLine();
    ASSERT_FALSE(line.empty());
    // Skips what the test framework prints until a lone opening brace, then gathers lines up to a
    // closing brace without indentation. Nested objects do not end it, because their braces are
    // indented.
    if (line == "{" || !configuration.empty()) configuration += "\n" + line;
  }
  const std::string url = ParseJson(configuration)["DataApiConfig"]["DatabaseUrl"].AsText();

  // The path is written out, as there is no service object here to ask for it. Only the printed
  // address connects the two processes.
  Connect({"fetch", Request("a", "competitions/orlax-open/calendars/2025/matches/final/matchInfo", "live")}, url);
  EXPECT_EQ(Next()["data"]["content"]["status"]["id"], Value(3));
  // Without arguments the client just listens for frames. The fixture's clock is not moved here,
  // because the other process does not use it.
  Connect({}, url);
  EXPECT_TRUE(client->ReadLine().starts_with("format "));
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(client->ReadLine().starts_with("packet "));
}
