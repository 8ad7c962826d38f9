/*
 * Feeds manifests as text or as database values through ManifestRetriever, BaseManifestHandler and
 * FinishedRecording. Retrieve reads one and collects the failures, Handle passes the retriever on
 * to a handler, and Starts then asks that handler for the segments of a span. Version 3 computes
 * its chunks from a template, while the older versions list them, so the tests go through both
 * ways. DatabaseManifestTest replaces the web server with the fixture itself, which records the
 * questions asked about older segments. Time is simulated throughout, so repeated requests and
 * timeouts can be counted exactly.
 */
#include <gmock/gmock.h>

#include "TestStream.h"
#include "engine/documents/Yaml.h"
#include "support/TestWorld.h"
#include "tracking_api/BaseManifestHandler.h"
#include "tracking_api/FinishedRecording.h"
#include "tracking_api/ManifestDatabase.h"

namespace orlax {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class ManifestTest : public TestWorld {
 public:
  ManifestTest() { options.Url = TestStream::ManifestUrl; }

  /// Reads the manifest that the stream or the database has.
  ManifestRetriever& Retrieve() {
    // The failure event is subscribed to before GetManifest, so that an early failure is seen too.
    // The name of the error and its message are joined without a space, which the expected texts
    // below rely on.
    retriever = ManifestRetriever::Create(options);
    retriever->ReadManifestFailEvent.Add(Callback<const ConnectionError&>(
        [this](const ConnectionError& p_error) { failures.push_back(NameOf(p_error.errorType) + p_error.message); }));
    retriever->GetManifest();
    Advance(0.1);
    return *retriever;
  }
  // The retriever moves into the handler, so the member is null afterwards. Its manifest was read
  // before the handler existed, which is why OnManifestUpdated is called by hand.
  BaseManifestHandler& Handle() {
    Retrieve();
    handler = BaseManifestHandler::Create(options, std::move(retriever));
    handler->OnManifestUpdated();
    return *handler;
  }
  /// The starts of the segments for a span.
  std::vector<std::int64_t> Starts(std::int64_t p_from, std::int64_t p_to) {
    // Needs a handler, so Handle comes first. The frame in between gives the task time to finish
    // before its result is read.
    const Task<std::vector<Segment>> segments = handler->GetSegmentsInRange(p_from, p_to);
    Frame();
    std::vector<std::int64_t> starts;
    for (const Segment& segment : segments.Result()) starts.push_back(segment.start);
    return starts;
  }

  TestStream stream;
  InitOptions options;
  std::unique_ptr<ManifestRetriever> retriever;
  std::unique_ptr<BaseManifestHandler> handler;
  std::vector<std::string> failures;
};

// The fields that version 3 needs besides its number and times. The line end at the close matters,
// since the tests append further lines.
const std::string Common = "live: false\nformat: generic\nformat_version: 3\nsegment_path: c/$Index$.bin\n";

// From 1000 to 61,000 in steps of 6000 makes ten chunks, the last of which starts at 55,000.
TEST_F(ManifestTest, MakesTheChunksOfVersion3FromItsTemplate) {
  stream.manifest = Common + "version: 3\nchunk: 6000\nstart: 1000\nend: 61000\n";
  Handle();
  EXPECT_EQ(handler->Range.Value(), (TimeRange{1000, 61000}));
  EXPECT_EQ(handler->GetUpdateRefreshRate(), 3);
  // The chunk from 19,000 to 25,000 isn't among them: it starts within the span but ends after it.
  EXPECT_THAT(Starts(0, 20'000), ElementsAre(1000, 7000, 13'000));
  EXPECT_THAT(Starts(55'000, 70'000), ElementsAre(55'000));
  EXPECT_THAT(Starts(0, 999), IsEmpty());
  EXPECT_THAT(Starts(61'001, 70'000), IsEmpty());
  // The index counts from 0, so the second chunk is c/1.bin.
  EXPECT_EQ(handler->GetSegmentsInRange(0, 20'000).Result().at(1).url, "c/1.bin");
}

TEST_F(ManifestTest, CarriesALiveEndForwardAndFindsItsParts) {
  stream.manifest =
      "version: 3\nlive: true\nchunk: 6000\nformat: generic\nformat_version: 3\nsegment_path: c/$Index$.bin\n"
      "chunk_part: 1000\nsegment_part_path: p/$Index$_$PartIndex$.bin\nstart: 1000\nend: 61000\n";
  stream.isLive = true;
  // Ten whole chunks end at 61,000, so the parts being looked for belong to chunk 10. The first
  // missing one, part 4, ends the search, and part 5 isn't asked for.
  clock.SetWall(TestStream::Start + 64'500);  // parts 0 to 3 are there
  Handle();
  Advance(0.01);
  EXPECT_EQ(stream.requests["http://test/match/p/10_4.bin"], 1);
  EXPECT_EQ(stream.requests["http://test/match/p/10_5.bin"], 0) << "parts appear in order";

  Advance(3);
  // The sum is 65,000: the end moves past the 61,000 that the manifest gives.
  EXPECT_NEAR(static_cast<double>(handler->Range.Value().endTimestamp), 61'000 + 3000 + 3000 - 2000, 100);
  // Whole chunks up to 61,000, then parts of 1000 each.
  EXPECT_THAT(Starts(50'000, 66'500), ElementsAre(49'000, 55'000, 61'000, 62'000, 63'000, 64'000, 65'000, 66'000));
  EXPECT_THAT(Starts(50'000, 58'000), ElementsAre(49'000)) << "no parts where there are whole chunks";
  // A span that begins among the parts gets them from the start of their chunk. Six parts fill a
  // chunk, so the one at 67,000 is the first of chunk 11.
  EXPECT_THAT(Starts(65'000, 100'000), ElementsAre(61'000, 62'000, 63'000, 64'000, 65'000, 66'000, 67'000));
  EXPECT_EQ(handler->GetSegmentsInRange(65'000, 100'000).Result().back().url, "p/11_0.bin");

  const std::int64_t end = handler->Range.Value().endTimestamp;
  // The jump is huge, yet the end moves on by the one second that passed. Between updates it has
  // to follow elapsed time and not the wall clock.
  clock.SetWall(TestStream::Start + 9'000'000);  // somebody corrects the device's clock
  Advance(1);
  EXPECT_NEAR(static_cast<double>(handler->Range.Value().endTimestamp), static_cast<double>(end) + 1000, 20);
}

TEST_F(ManifestTest, ARecordingMayEndWhileItsPartsAreLookedFor) {
  const std::string times = "chunk: 6000\nstart: 1000\nend: 61000\n";
  stream.manifest =
      Common + "version: 3\n" + times + "chunk_part: 1000\nsegment_part_path: p/$Index$_$PartIndex$.bin\n";
  // Turns the recording live for the first read. The second manifest has neither this flag nor any
  // parts.
  stream.manifest.replace(stream.manifest.find("false"), 5, "true");
  stream.isLive = true;
  clock.SetWall(TestStream::Start);  // no part is there
  Handle();
  stream.manifest = Common + "version: 3\n" + times;
  handler->ForceUpdateManifest();
  Advance(5);
  // The search for parts was under way when the manifest changed. Nothing of the live estimate may
  // be left in the range.
  EXPECT_EQ(handler->Range.Value(), (TimeRange{1000, 61'000}));
}

TEST_F(ManifestTest, TakesTheListedChunksOfOlderVersions) {
  stream.manifest =
      "version: 2\nlive: false\nchunk: 6000\navailable: true\nformat: generic\nformat_version: 2\nsegments:\n"
      "- { start: 0, end: 6000, available: true, url: a }\n- { start: 6000, end: 12000, url: b }\n"
      "- { start: 12000, end: 18000, available: true, url: c }\n";
  Handle();
  EXPECT_EQ(handler->Range.Value(), (TimeRange{0, 18'000}));
  // The middle chunk doesn't say that it is available and is left out, though the range still runs
  // across the gap. Unlike in version 3, the chunk from 12,000 to 18,000 counts for a span that
  // ends at 13,000.
  EXPECT_THAT(Starts(5000, 13'000), ElementsAre(0, 12'000));
  // The end of a chunk belongs to it: 6000 is still found in the one from 0 to 6000.
  EXPECT_THAT(Starts(6000, 6000), ElementsAre(0));
  EXPECT_THAT(Starts(20'000, 30'000), IsEmpty());
}

TEST_F(ManifestTest, LeavesOutAListedChunkThatCantBeMeant) {
  // Fields of another version mean nothing, whatever they hold.
  stream.manifest =
      "version: 2\nlive: false\nchunk: 6000\navailable: true\nformat: generic\nformat_version: 2\nchunk_part: 1\n"
      "start: soon\nsport_id: [7]\nsegments:\n- { start: 9000, end: 3000, url: a }\n"
      "- { start: 6000, end: 12000, available: true, url: b }\n- { start: x, end: 18000, available: true, url: c }\n"
      "- { start: 18000, end: 24000, available: true, url: d }\n";
  // The first chunk ends before it starts and the third has no readable start. Both are dropped
  // without failing the manifest, and the range comes from the two that remain.
  Handle();
  EXPECT_THAT(failures, IsEmpty());
  EXPECT_EQ(handler->Range.Value(), (TimeRange{6000, 24'000}));
  EXPECT_THAT(Starts(0, 30'000), ElementsAre(6000, 18'000));
  EXPECT_EQ(CountLog("can't last from 9000 to 3000"), 1);
}

TEST_F(ManifestTest, FetchesAnOlderLiveManifestAgainAndAgain) {
  stream.manifest = "version: 1\nlive: true\nchunk: 6000\navailable: true\ntracking_format: generic\nsegments:\n";
  for (int i = 0; i < 10; ++i) {
    stream.manifest += "- { start: " + std::to_string(i * 6000) + ", end: " + std::to_string(i * 6000 + 6000) +
                       ", available: true, url: a }\n";
  }
  Handle();
  // The last segment ends at 60,000, but the range of a live manifest stops 18,000 earlier, which
  // is three chunks here.
  EXPECT_EQ(handler->Range.Value(), (TimeRange{0, 60'000 - 18'000}));
  handler->SetCurrentSpeed(2);
  // A reference into the stream's own counter, so setting it to 0 below restarts the count.
  int& requests = stream.requests[TestStream::ManifestUrl];
  // Lets a wait that began before the change of speed run out. At double speed, 15 seconds then
  // hold ten requests, one every 1.5 seconds.
  Advance(3.1);
  requests = 0;
  Advance(15);
  EXPECT_EQ(requests, 10);
}

TEST_F(ManifestTest, TellsWhatIsWrongWithAManifest) {
  const struct {
    std::string manifest;
    std::string failure;
  } cases[] = {{"", "Error in request to get manifest"},
               {"live: true", "Le manifest ne contient pas de champ 'version'."},
               {"version: three", "Le champ 'version' n'est pas un entier valide : three"},
               {"version: 4", "Version 4 non support\uFFFDe."},
               {"version: [", "Manifest from json error, see StackTrace => "},
               {",", "there can't be a document"},
               // Each of these would stand for more chunks than fit into memory.
               {"version: 3\nchunk: 6000\nstart: 1700000000000\nend: 1000\n", "can't last from 1700000000000 to 1000"},
               {"version: 3\nchunk: 6000\nstart: 1000\nend: 9223372036854775807\n", "can't last from 1000 to"},
               {"version: 3\nchunk: 1\nstart: 1000\nend: 61000\n", "'chunk' of a manifest has to be"},
               {"version: 3\nchunk: 6000\nchunk_part: 1\nstart: 1000\nend: 61000\n", "'chunk_part' of a manifest"},
               {"version: 3\nchunk: 6000\nsegment_path: " + std::string(8001, 'a'), "more than 8000 letters"}};
  for (const auto& [manifest, failure] : cases) {
    stream.manifest = manifest;
    Retrieve();
    // Exactly one failure for each manifest: a second report for the same text would be a mistake
    // as well.
    ASSERT_EQ(failures.size(), 1u) << manifest;
    EXPECT_THAT(failures.back(), testing::AllOf(testing::StartsWith("Format"), HasSubstr(failure)));
    failures.clear();
  }

  // The same retriever now has a manifest before the request fails. The message is the one from
  // the first case above, but the error type changes from Format to Error.
  stream.manifest = Common + "version: 3\nchunk: 6000\nstart: 1000\nend: 61000\n";
  Retrieve();
  stream.manifest.clear();
  retriever->GetManifest();
  EXPECT_THAT(failures, ElementsAre("ErrorError in request to get manifest")) << "it did have one";
}

TEST_F(ManifestTest, WaitsForAManifestThatIsNotCompleteYet) {
  // A start of 0 or a chunk length of 0 marks a manifest that is still being filled in. It gives
  // no reader and no failure, unlike the impossible values that are refused.
  for (const char* incomplete : {"chunk: 6000\nstart: 0\nend: 61000\n", "chunk: 0\nstart: 1000\nend: 61000\n"}) {
    stream.manifest = Common + "version: 3\n" + incomplete;
    Retrieve();
    EXPECT_EQ(retriever->Reader(), nullptr);
    stream.manifest.clear();  // for a moment it can't be had
    // A little over five seconds, enough for one more attempt. The first finds nothing and must
    // neither report that nor stop the retries; the second finds the complete manifest.
    Advance(5.1);
    stream.manifest = Common + "version: 3\nchunk: 6000\nstart: 1000\nend: 61000\n";
    Advance(5.1);
    EXPECT_NE(retriever->Reader(), nullptr);
  }
  EXPECT_THAT(failures, IsEmpty());
}

TEST_F(ManifestTest, AFinishedOneTellsWhatWasRecorded) {
  const std::string listed =
      "version: 2\nlive: false\nchunk: 6000\nformat: generic\nformat_version: 2\nsegments:\n"
      "- { start: 6000, end: 12000, available: true, url: a }\n- { start: 12000, end: 18000, url: b }\n"
      "- { start: 18000, end: 24000, available: true, url: c }\n";
  const std::string made = Common + "version: 3\nchunk: 6000\nstart: 6000\nend: 24000\n";
  std::string live = made;
  live.replace(live.find("false"), 5, "true");
  const struct {
    std::string manifest;
    std::vector<std::int64_t> held;  // of the seconds 3, 9, 15, 21 and 27
  } cases[] = {{listed, {9, 21}}, {made, {9, 15, 21}}, {live, {3, 9, 15, 21, 27}}, {"", {3, 9, 15, 21, 27}}};
  // SetPath gives the recording a manifest by address, where the database case further down names
  // its document and collection instead.
  ConnectionInfos connection;
  connection.SetPath(TestStream::ManifestUrl);
  // MayHold says no only when a finished manifest rules the span out. The listed one has a gap at
  // 15, the computed one has none, and a live or unobtainable one leaves everything possible.
  for (const auto& [manifest, held] : cases) {
    stream.manifest = manifest;
    const FinishedRecording recording(connection);
    Advance(0.1);
    // A failed request counts as an answer too, so nobody waits for it without end.
    EXPECT_TRUE(recording.HasAnswered());
    std::vector<std::int64_t> seconds;
    for (const std::int64_t second : {3, 9, 15, 21, 27}) {
      if (recording.MayHold(second * 1000, second * 1000 + 2000)) seconds.push_back(second);
    }
    EXPECT_EQ(seconds, held) << manifest;
  }
}

TEST_F(ManifestTest, ReadsMetadataOfEachLayout) {
  const struct {
    int layout;
    std::string manifest;
    int warnings;
  } cases[] = {{1, "pitch_size: { width: 105, height: 68 }", 0},
               {2, "metadata: { pitch_size: { width: 105, height: 68 } }", 1},
               {3, "metadata: { pitch_size: { width: 105, height: 68 } }", 1}};
  // Layout 1 has its metadata at the top level, the others below a key of their own. A missing
  // entry gives nullopt in each of them, and just the layouts with that key warn about it.
  for (const auto& [layout, manifest, warnings] : cases) {
    log.clear();
    const ManifestReader reader(ParseYaml(manifest).front(), layout, Reading::Strict);
    EXPECT_EQ((*reader.TryGetMetadata("pitch_size"))["width"].AsInteger(), 105);
    EXPECT_EQ(reader.TryGetMetadata("skeleton_type"), std::nullopt);
    EXPECT_EQ(CountLog("metadata not found: skeleton_type"), warnings);
  }
}

/// A manifest in the match database, with its older segments.
class DatabaseManifestTest : public ManifestTest, public IManifestDatabase {
 public:
  // The ids of the document and the collection lead the retriever to the database, and the fixture
  // registers itself as that database. The document holds the segments from 60,000 to 78,000;
  // older ones have to be asked for.
  DatabaseManifestTest() {
    options.ManifestDocumentId = "manifest";
    options.SegmentsCollectionId = "segments";
    UseManifestDatabase(*this);
    document =
        Value::Map({{"version", 2}, {"live", true}, {"chunk", 6000}, {"available", true}, {"format", "generic"}});
    document->Set("segments", Value::List({Listed(60'000), Listed(66'000), Listed(72'000)}));
  }
  static Value Listed(std::int64_t p_start) {
    return Value::Map({{"start", p_start}, {"end", p_start + 6000}, {"available", true}, {"url", "a"}});
  }

  Task<std::optional<Value>> GetManifest(std::string) override { co_return document; }
  // Calls back at once with the current document. The callback is kept so that a test can report a
  // change later and see whether somebody still listens.
  void ListenToManifest(const std::string&, const std::string&, ManifestCallback p_callback) override {
    listener = p_callback;
    listener(document);
  }
  void StopListeningToManifest(const std::string&, const std::string&) override { listener = {}; }
  // The text is taken by value because the coroutine may be suspended after its caller has
  // returned, when a reference could be dangling. Of the two results the second has no end and
  // must not turn up among the segments.
  Task<std::vector<Value>> GetSegments(std::string, std::int64_t p_after, std::int64_t p_before) override {
    queries.emplace_back(p_after, p_before);
    co_await Until([this] { return answers; });
    co_return std::vector<Value>{Listed(54'000), Value::Map({{"start", 48'000}})};
  }
  bool IsMatchOver() const override { return true; }

  std::optional<Value> document;
  ManifestCallback listener;
  bool answers = true;
  std::vector<std::pair<std::int64_t, std::int64_t>> queries;
};

TEST_F(DatabaseManifestTest, AsksForOlderSegmentsOnlyWhenItNeedsThem) {
  Handle();
  EXPECT_THAT(Starts(67'000, 80'000), ElementsAre(66'000, 72'000));
  EXPECT_THAT(queries, IsEmpty());
  EXPECT_THAT(Starts(10'000, 90'000), ElementsAre(54'000, 60'000, 66'000, 72'000));
  // The question reaches back one chunk length before the span: a segment that starts just after
  // 4000 lasts 6000 and can still cover 10,000.
  EXPECT_THAT(queries, ElementsAre(std::pair(4000, 84'000)));

  answers = false;
  // The whole span lies before the listed segments, so the handler depends on a reply that doesn't
  // come. Within 11 seconds it has to give up and return nothing.
  const Task<std::vector<Segment>> unanswered = handler->GetSegmentsInRange(10'000, 50'000);
  Advance(11);
  EXPECT_THAT(unanswered.Result(), IsEmpty()) << "a lost question doesn't hold up playback";
}

TEST_F(DatabaseManifestTest, MayHoldMoreThanAFinishedOneLists) {
  document->Set("live", false);
  ConnectionInfos connection;
  connection.manifestDocumentId = "manifest";
  connection.segmentsCollectionId = "segments";
  const FinishedRecording recording(connection);
  Advance(0.1);
  // The list begins at 60,000, but older segments may be in the collection, so an early span can't
  // be ruled out. One after the last segment can.
  EXPECT_TRUE(recording.MayHold(10'000, 12'000));
  EXPECT_FALSE(recording.MayHold(90'000, 92'000));
}

TEST_F(DatabaseManifestTest, FollowsALiveManifest) {
  document->Set("version", 2.0);  // some databases have only one kind of number
  Handle();
  // Both ends are 60,000 at first: the distance kept from the live end uses up all three segments.
  // The fourth one makes room for the first 6000.
  EXPECT_EQ(handler->Range.Value(), (TimeRange{60'000, 78'000 - 18'000}));
  document->Set("segments", Value::List({Listed(60'000), Listed(66'000), Listed(72'000), Listed(78'000)}));
  listener(document);
  Advance(0.1);
  EXPECT_EQ(handler->Range.Value(), (TimeRange{60'000, 84'000 - 18'000}));
  // The handler owns the retriever, so destroying it must also end the subscription. Otherwise the
  // database would go on calling an object that is gone.
  handler.reset();
  EXPECT_FALSE(listener);
}

}  // namespace
}  // namespace orlax
