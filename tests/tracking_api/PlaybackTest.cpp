/*
 * Runs a tracking session on a simulated recording, clock and network, and checks which frames and
 * events come out, and when. A test sets up the stream (delay, failures, lost files, bandwidth,
 * wall clock), opens the session, gives it orders and lets simulated time pass with Advance or
 * Frame. Listeners write what the API tells into two lists, events and frames, which tests clear
 * just before the part they measure. What the manifest says has to be set before the session is
 * opened. For a live match it must also grow with the clock, which WatchLive sees to on each
 * frame.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <random>

#include "TestStream.h"
#include "support/TestWorld.h"
#include "tracking_api/ManifestDatabase.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

using Times = std::vector<std::int64_t>;

/// A session on a recorded stream, with notes of all that it tells. Times count from the start of the stream.
class PlaybackTest : public TestWorld {
 public:
  // The listeners are registered once, before the first Initialize. Tests that open the session or
  // start playback several times count on them to last.
  PlaybackTest() : api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    api.Build({TrackingType::Chunk, "3D"});
    Note<bool>(TrackingEventType::ApiReady, [](bool p_ready) { return p_ready ? "ready" : "not ready"; });
    Note<const ConnectionError&>(TrackingEventType::ConnectionFailed, [](auto&) { return "failed"; });
    Note<float>(TrackingEventType::SpeedChanged, [](float p_speed) { return "speed " + Short(p_speed); });
    // Noted relative to the start of the stream, so that a seek to 12 s reads "sought 12000".
    Note<std::int64_t>(TrackingEventType::FinishedSeeking,
                       [](std::int64_t p_time) { return "sought " + std::to_string(p_time - TestStream::Start); });
    for (const TrackingEventType event :
         {TrackingEventType::Started, TrackingEventType::Stopped, TrackingEventType::LastDataReceived,
          TrackingEventType::BufferReady, TrackingEventType::Paused, TrackingEventType::Resumed,
          TrackingEventType::Seeked, TrackingEventType::Jumped, TrackingEventType::DelayTooShort}) {
      // The event is captured by value, since the callback is called long after the loop variable
      // is gone.
      api.Register("3D", event, Callback<>([this, event] { events.push_back(NameOf(event)); }));
    }
    api.Register("3D", TrackingEventType::PacketReceived, *this, &PlaybackTest::OnFrame);
  }

  // The opening gets a tenth of a second, and what it told is dropped, so that the list begins
  // with the test's own orders. The frames are kept: a test that opens again clears them itself.
  void Open(PlaybackMode p_defaultMode = PlaybackMode::Unknown) {
    ConnectionInfos infos;
    infos.SetPath(TestStream::ManifestUrl);
    infos.defaultMode = p_defaultMode;
    api.Initialize("3D", infos);
    Advance(0.1);
    events.clear();
  }
  /// The match is on, and so much of it is recorded.
  void OpenLive(std::int64_t p_recorded) {
    // The wall clock comes first, because the manifest is written for the time it shows.
    clock.SetWall(TestStream::Start + p_recorded);
    stream.isLive = true;
    WriteLiveManifest();
    Open();
  }
  /// As of now; the newest seconds come in parts.
  void WriteLiveManifest() {
    // Only whole chunks are listed, so the length is rounded down: with chunks of 6,000 ms, 64,500
    // recorded gives 60,000. The rest is left to the parts named below.
    const std::int64_t recorded = Time::UtcNow() - TestStream::Start;
    stream.manifest = TestStream::Manifest(recorded / TestStream::ChunkMs * TestStream::ChunkMs) +
                      "chunk_part: 1000\nsegment_part_path: parts/$Index$_$PartIndex$.bin\n";
    // Makes it live by changing the first "false" in the text. There has to be one: without it,
    // find returns npos and replace throws.
    stream.manifest.replace(stream.manifest.find("false"), 5, "true");
  }
  /// The longest time without a frame, while the match is recorded on.
  double WatchLive(double p_seconds) {
    // Quiet grows by a sixtieth of a second with each step that shows nothing and falls back to 0
    // with the first that does, so three empty steps in a row count as 0.05 s. Afterwards the
    // frames list holds only what the last step brought.
    double longest = 0, quiet = 0;
    for (double time = 0; time < p_seconds; time += 1.0 / 60) {
      WriteLiveManifest();
      frames.clear();
      Frame();
      quiet = frames.empty() ? quiet + 1.0 / 60 : 0;
      longest = std::max(longest, quiet);
    }
    return longest;
  }
  // A duration of 0 sets no end. With the mode Unknown, the default mode given to Open decides.
  void Start(std::int64_t p_time, PlaybackMode p_mode = PlaybackMode::Unknown) {
    api.StartTracking("3D", TestStream::Start + p_time, 0, {}, p_mode);
  }
  /// Plays from there, with its first frame just shown.
  void PlayFrom(std::int64_t p_time) {
    // Main holds the clock until the data are there, so playback begins exactly at the time asked
    // for. The loop has no limit and ends only with "Started". The frames are kept, so the first
    // one is still in the list for tests that compare from there.
    Start(p_time, PlaybackMode::Main);
    while (Count("Started") == 0) Frame();
    events.clear();
  }
  void Seek(std::int64_t p_time, PlaybackMode p_mode = PlaybackMode::Unknown) {
    api.SeekTracking("3D", TestStream::Start + p_time, p_mode);
  }
  std::int64_t Position() { return api.GetCurrentTimestamp("3D") - TestStream::Start; }
  // Compares only the beginning, because some notes carry a value: "sought" counts seeks to
  // whatever time.
  int Count(std::string_view p_start) const {
    return static_cast<int>(std::ranges::count_if(events, [&](auto& p_event) { return p_event.starts_with(p_start); }));
  }

  static std::string Short(float p_number) {
    // std::to_string writes six decimals: 0.25 becomes "0.250000" and then "0.25", while 2 becomes
    // "2.000000", then "2." and at last "2".
    std::string text = std::to_string(p_number);
    text.erase(text.find_last_not_of('0') + 1);
    return text.ends_with('.') ? text.substr(0, text.size() - 1) : text;
  }
  /// All frames from one time to another, both included.
  static Times Frames(std::int64_t p_from, std::int64_t p_to) {
    Times times;
    // The step takes its sign from the order of the two times, so a falling run can be written
    // too. Equal times give one entry, and an end between two frames is not reached: 0 to 50 gives
    // 0, 20 and 40.
    const std::int64_t step = p_from <= p_to ? TestStream::FrameMs : -TestStream::FrameMs;
    for (std::int64_t time = p_from; step > 0 ? time <= p_to : time >= p_to; time += step) times.push_back(time);
    return times;
  }

  TestStream stream;
  TrackingApiManager& api;
  // In the order they came, with a run of frames noted as a single "frame".
  std::vector<std::string> events;
  // The time of each frame shown, repeats included, in milliseconds from the start of the stream.
  Times frames;

 private:
  // P stands only in the callback's type and can't be deduced from the function, so the caller
  // names it. That also allows a generic lambda as the text.
  template <class P, class F>
  void Note(TrackingEventType p_event, F p_text) {
    api.Register("3D", p_event, Callback<P>([this, p_text](P p_value) { events.push_back(p_text(p_value)); }));
  }
  void OnFrame(const TrackingFramePtr& p_frame) {
    frames.push_back(p_frame->time - TestStream::Start);
    // How many frames come in a row depends on timing. Merged into one note, they let a test list
    // the exact order of events, while the list of frames still has each of them.
    if (events.empty() || events.back() != "frame") events.push_back("frame");
  }
};

using testing::ElementsAre;

// The same load of half a second is met in three ways. Without a mode the clock runs on, and the
// first frame lies near 60,500. With Main given to the start, the speed goes to 0 and back to 1,
// and the first frame is exactly 12,000. With Main only as the default, the clock runs on as well.
TEST_F(PlaybackTest, StartsWithTheClockOrWithTheData) {
  stream.delaySeconds = 0.5;
  Open();
  Start(60'000);
  Advance(0.7);
  // The clock ran during the load; the frame after the jump is the one before it.
  EXPECT_THAT(events, ElementsAre("Seeked", "frame", "BufferReady", "Jumped", "frame", testing::StartsWith("sought"),
                                  "Started", "frame"));
  EXPECT_NEAR(frames.front(), 60'500, 60);
  EXPECT_EQ(frames[0], frames[1]);

  api.StopTracking("3D");
  events.clear();
  frames.clear();
  // This is chunk 2, far from those around 60 s, so it has to be loaded first.
  Start(12'000, PlaybackMode::Main);
  Advance(0.6);
  EXPECT_THAT(events, ElementsAre("Seeked", "speed 0", "BufferReady", "Jumped", "frame", "speed 1", "sought 12000",
                                  "Started", "frame"));
  EXPECT_EQ(frames.front(), 12'000);

  // Data that lead by default don't hold the clock, but nothing is shown without them.
  api.StopTracking("3D");
  Open(PlaybackMode::Main);
  frames.clear();
  Start(24'000);
  Advance(0.7);
  EXPECT_THAT(events, ElementsAre("Seeked", "BufferReady", "Jumped", "frame", testing::StartsWith("sought"), "Started",
                                  "frame"));
  EXPECT_NEAR(frames.front(), 24'500, 60);
}

TEST_F(PlaybackTest, ASeekIntoLoadedDataIsDoneAtOnce) {
  Open();
  Start(0, PlaybackMode::Main);
  Advance(1);
  for (const std::int64_t target : {3'000, 20'010, 6'000}) {  // the chunk that plays, another one, a border
    events.clear();
    frames.clear();
    // No time passes between the seek and the checks: the frame and the end of the seek must come
    // within the call itself.
    Seek(target);
    EXPECT_THAT(events, ElementsAre("Seeked", "frame", "sought " + std::to_string(target)));
    // The frame shown is the last one at or before the target, so 20,010 shows 20,000, though the
    // seek reports the exact 20,010.
    EXPECT_THAT(frames, ElementsAre(target / 20 * 20));
  }
  Advance(0.1);
  // Playback goes on from the last target, whose own frame came with the seek and isn't shown a
  // second time.
  EXPECT_EQ(frames, Frames(6'000, 6'100));
}

TEST_F(PlaybackTest, PlaysEveryFrameAtAnySpeed) {
  Open();
  Start(40'000, PlaybackMode::Main);
  Advance(0.1);
  // Each speed runs for 2.5 s and goes on where the last one ended: from about 40.1 s up to 70.7
  // s, then back to 49.5 s, all within the recording.
  for (const float speed : {0.25f, 1.0f, 3.0f, 8.0f, -0.5f, -8.0f}) {
    api.SetSpeed("3D", speed);
    // The first frame at a new speed must be the neighbour of the last one shown, also where the
    // direction turns.
    const std::int64_t first = frames.back();
    const std::int64_t start = Position();
    frames.clear();
    Advance(2.5);
    EXPECT_NEAR(Position(), start + speed * 2500, 1) << speed;
    const std::int64_t step = speed > 0 ? 20 : -20;
    // Forward, the newest frame is the last one at or before the position; backward, it is the
    // first one at or after it, hence the rounding up: 38,755 gives 38,760.
    const std::int64_t last = speed > 0 ? Position() / 20 * 20 : (Position() + 19) / 20 * 20;
    EXPECT_EQ(frames, Frames(first + step, last)) << speed;
  }
}

/// What was shown last lies far ahead then, and what comes next isn't there at once.
TEST_F(PlaybackTest, GoesOnForwardAfterPlayingBackIntoWhatIsMissing) {
  Open();
  PlayFrom(60'000);
  Advance(2);
  // From here on nothing new is loaded, so the way back shows only what was there already.
  stream.fails = [](const std::string&) { return true; };
  api.SetSpeed("3D", -8);
  while (Position() > 20'000) Frame();
  stream.fails = [](const std::string& p_url) { return p_url.ends_with("/3.bin"); };  // from 18 to 24 s
  api.SetSpeed("3D", 1);
  frames.clear();
  // From 20 s this leads to 26 s, past the chunk that is missing and into the next one.
  Advance(6);
  ASSERT_FALSE(frames.empty());
  EXPECT_NEAR(frames.back(), Position(), 20);
}

TEST_F(PlaybackTest, AStallLosesNothing) {
  Open();
  PlayFrom(5'000);
  Advance(0.5);
  // One single step of 0.9 s leads from 5,500 to 6,400. All the frames it passes must be handed
  // out, not just the newest.
  Frame(0.9);  // across the border of two chunks
  EXPECT_EQ(frames, Frames(5'000, 6'400));
  Advance(0.1);
  EXPECT_EQ(frames, Frames(5'000, 6'500));
}

TEST_F(PlaybackTest, AListenerThatFailsHoldsUpNothing) {
  // Throws std::out_of_range where there is no item 100. The listener of the fixture must still
  // get each frame.
  api.Register("3D", TrackingEventType::PacketReceived,
               Callback<const TrackingFramePtr&>([](auto& p_frame) { p_frame->items.at(100); }));
  Open();
  PlayFrom(5'900);
  Advance(0.2);
  EXPECT_EQ(frames, Frames(5'900, 6'100));
}

TEST_F(PlaybackTest, APauseHoldsTheClockAndAResumeGoesOn) {
  Open();
  PlayFrom(1'000);
  Advance(0.11);
  api.PauseTracking("3D");
  EXPECT_EQ(api.GetSpeed("3D"), 0);
  frames.clear();
  Advance(2);
  EXPECT_EQ(Position(), 1'110);
  EXPECT_TRUE(frames.empty());

  // A speed set during a pause doesn't move the clock but is kept for the resume: 0.02 s at double
  // speed lead from 1,110 to 1,150, which passes the frames 1,120 and 1,140.
  api.SetSpeed("3D", 2);
  EXPECT_EQ(Position(), 1'110);
  api.ResumeTracking("3D");
  Advance(0.02);
  EXPECT_EQ(frames, Frames(1'120, 1'140));

  // A speed of 0 is a pause as well. The resume brings back the last speed that wasn't 0, and
  // tells of it before "Resumed".
  api.SetSpeed("3D", 0);
  events.clear();
  api.ResumeTracking("3D");
  EXPECT_THAT(events, ElementsAre("speed 2", "Resumed"));
}

TEST_F(PlaybackTest, StepsGoFrameByFrameInBothDirections) {
  Open();
  PlayFrom(5'000);
  Advance(0.2);
  Seek(5'960);
  frames.clear();
  for (int i = 0; i < 4; ++i) api.NextFrame("3D");  // one of them only crosses the border
  EXPECT_EQ(frames, Frames(5'980, 6'020));
  EXPECT_EQ(Position(), 6'020);
  // The list isn't cleared, so it holds the way there and back. Here too one step goes to the
  // border: five steps show four frames.
  for (int i = 0; i < 5; ++i) api.PreviousFrame("3D");
  EXPECT_EQ(frames, (Times{5'980, 6'000, 6'020, 6'000, 5'980, 5'960, 5'940}));

  // Further back than the buffer goes.
  frames.clear();
  Seek(30'000);
  Advance(0.2);
  // A thousand steps of 20 ms lead back to 10,000 at best. The limit of 10,500 below leaves 24
  // steps that may go to borders or to loading, and the frame after each step gives the loading
  // its time.
  for (int i = 0; i < 1'000; ++i) {
    api.PreviousFrame("3D");
    Frame();
  }
  EXPECT_EQ(frames.front(), 30'000);
  // The target may have been shown more than once. After these repeats the list must fall without
  // a gap.
  frames.erase(frames.begin(), frames.begin() + std::ranges::count(frames, 30'000));
  EXPECT_EQ(frames, Frames(29'980, frames.back()));
  EXPECT_LT(frames.back(), 10'500);
}

TEST_F(PlaybackTest, PlaysAMatchWhileItIsRecorded) {
  // The recording is then 60.5, 63.5 and 65.5 s long, so the newest chunk is just begun, half done
  // or nearly complete.
  for (const int secondsIntoChunk : {0, 3, 5}) {
    OpenLive(60'500 + secondsIntoChunk * 1000);
    // The newest point that the session itself offers. It needn't lie on a frame, hence the
    // rounding below.
    const std::int64_t start = api.GetTimeRange("3D")->endTimestamp - TestStream::Start;
    frames.clear();
    PlayFrom(start);
    // No step here writes a new manifest, yet 30 s of later recording must be played without a
    // gap.
    Advance(30);
    EXPECT_EQ(frames, Frames(start / 20 * 20, (start + 30'000) / 20 * 20)) << secondsIntoChunk;
    EXPECT_EQ(Count("DelayTooShort") + Count("failed"), 0);
    api.StopTracking("3D");
  }
}

TEST_F(PlaybackTest, PlaysOnWhileTheNetworkFails) {
  // Seeded by default, so each run meets the same failures.
  std::minstd_rand random;
  bool isAway = false, isSilent = false;
  // While the network is away, requests get no answer at all or fail at once, as isSilent says.
  // Otherwise about one in 25 hangs and one in five fails.
  stream.hangs = [&](const std::string&) { return isAway ? isSilent : random() % 25 == 0; };
  stream.fails = [&](const std::string&) { return isAway || random() % 5 == 0; };
  OpenLive(60'500);
  // This is 12.5 s behind the recording: what can be loaded ahead covers an outage of 8 s, but not
  // one of 14 s. That is why the long one below isn't measured, nor the 2 s after it.
  PlayFrom(48'000);
  constexpr double onePart = 1.1;  // at worst, one part of a second comes too late
  EXPECT_LT(WatchLive(60), onePart);
  for (int round = 0; round < 10; ++round) {
    isSilent = round % 2 == 1;
    isAway = true;
    EXPECT_LT(WatchLive(8), onePart) << "away in round " << round;
    isAway = false;
    EXPECT_LT(WatchLive(30), onePart) << "back in round " << round;
    isAway = true;
    WatchLive(14);
    isAway = false;
    WatchLive(2);
    EXPECT_LT(WatchLive(30), onePart) << "back after a long time in round " << round;
  }
}

TEST_F(PlaybackTest, ASlowServerDoesntCostTheMatch) {
  stream.delaySeconds = 6;
  OpenLive(60'500);
  PlayFrom(30'000);
  // Time to settle, so its gaps aren't checked. After it, with each answer 6 s late, no gap may
  // reach a tenth of a second.
  WatchLive(30);
  EXPECT_LT(WatchLive(60), 0.1);
}

TEST_F(PlaybackTest, LeavesAServerInTroubleInPeace) {
  // Empties the list as it counts, so each result covers only the time since the last call. Calls
  // that ignore the result just start a new count.
  const auto countRequests = [&] {
    int count = 0;
    for (const auto& [url, times] : stream.requests) count += times;
    stream.requests.clear();
    return count;
  };
  Open();
  PlayFrom(30'000);
  Advance(2);
  stream.fails = [](const std::string&) { return true; };
  Seek(90'000);
  countRequests();
  Advance(10);
  EXPECT_LE(countRequests(), 25);

  // A chunk that doesn't exist is no reason to ask again at once, nor to hold up the others.
  stream.fails = nullptr;
  stream.isLive = true;  // nothing is there that lies ahead of the clock
  // Playback is near 100 s by now, so the chunks it wants don't exist yet.
  clock.SetWall(TestStream::Start + 60'000);
  Advance(10);
  EXPECT_LE(countRequests(), 60);

  // Nor is the server asked more often when it fails while it sends what somebody waits for.
  stream.isLive = false;
  stream.bytesPerSecond = 1000;
  api.StartTracking("3D", TestStream::Start + 64'000, 15, {}, PlaybackMode::Main);
  Advance(2);
  stream.fails = [](const std::string&) { return true; };
  // In 10 s this carries a hundredth of a byte, so an answer that is under way doesn't get on.
  stream.bytesPerSecond = 0.001;
  countRequests();
  Advance(10);
  EXPECT_LE(countRequests(), 25);
}

TEST_F(PlaybackTest, NoticesThatALiveRecordingHasEnded) {
  clock.SetWall(TestStream::Start + 60'500);
  stream.isLive = true;
  stream.manifest = TestStream::Manifest(60'000);
  stream.manifest.replace(stream.manifest.find("false"), 5, "true");
  Open();
  PlayFrom(45'000);
  stream.manifest = TestStream::Manifest(72'000);
  // Reads the number that the file name begins with, so "12.bin" gives 12. The recording ends with
  // chunk 11, at 72 s, and what would come after it fails.
  stream.fails = [](const std::string& p_url) { return std::stoi(p_url.substr(p_url.rfind('/') + 1)) >= 12; };
  Advance(40);
  // Playback could have reached 85 s in this time, but the last frame before the end at 72,000 is
  // 71,980.
  EXPECT_EQ(frames, Frames(45'000, 71'980));
  EXPECT_GE(Count("LastDataReceived"), 1);
}

/// Knows of a match only whether it is over.
struct Match final : IManifestDatabase {
  // No manifest and no segments come from here, so what is played has to come from the stream.
  Task<std::optional<Value>> GetManifest(std::string) override { co_return std::nullopt; }
  void ListenToManifest(const std::string&, const std::string&, ManifestCallback) override {}
  void StopListeningToManifest(const std::string&, const std::string&) override {}
  Task<std::vector<Value>> GetSegments(std::string, std::int64_t, std::int64_t) override { co_return {}; }
  bool IsMatchOver() const override { return isOver; }

  // Set by the test while the session runs, so a change must be noticed without a new Open.
  bool isOver = false;
};

TEST_F(PlaybackTest, ARecordingThatRestsGoesOnUntilTheMatchIsOver) {
  Match match;
  UseManifestDatabase(match);
  clock.SetWall(TestStream::Start + 60'000);
  stream.isLive = true;
  stream.manifest = TestStream::Manifest(60'000);
  Open();
  PlayFrom(45'000);
  // The manifest isn't live and playback has long passed its end, but the match isn't over. So the
  // session must go on asking for the manifest, to find within 6 s that the recording runs again.
  Advance(60);
  WriteLiveManifest();
  Advance(6);
  EXPECT_LT(WatchLive(10), 1);

  stream.manifest = TestStream::Manifest(Time::UtcNow() - TestStream::Start);
  match.isOver = true;
  // Time to notice that the match is over. In the minute after that the manifest mustn't be asked
  // for at all.
  Advance(30);
  stream.requests.clear();
  Advance(60);
  // Reading a URL that nobody asked for gives 0, so this also holds when the list is empty.
  EXPECT_EQ(stream.requests[TestStream::ManifestUrl], 0);
}

TEST_F(PlaybackTest, AfterTheMatchItSeldomLooksForNewsOfARecordingThatStaysLive) {
  Match match;
  UseManifestDatabase(match);
  // Says "live" for the whole test, though it lists ten chunks and no more are added.
  stream.manifest =
      "version: 2\nlive: true\nchunk: 6000\navailable: true\nformat: generic\nformat_version: 3\nsegments:\n";
  for (int i = 0; i < 10; ++i) {
    const std::int64_t start = TestStream::Start + i * TestStream::ChunkMs;
    stream.manifest += "- { start: " + std::to_string(start) + ", end: " + std::to_string(start + TestStream::ChunkMs) +
                       ", available: true, url: " + std::to_string(i) + ".bin }\n";
  }
  Open();
  PlayFrom(30'000);
  match.isOver = true;
  Advance(60);
  stream.requests.clear();
  Advance(300);
  // That is about once in 30 s on average.
  EXPECT_LE(stream.requests[TestStream::ManifestUrl], 10);

  match.isOver = false;  // it is taken up again, or was never over
  stream.requests.clear();
  Advance(6);
  EXPECT_GE(stream.requests[TestStream::ManifestUrl], 1);
}

TEST_F(PlaybackTest, ASeekEndsOnceUnlessANewerOneReplacesIt) {
  stream.delaySeconds = 0.3;
  Open();
  Start(0);
  Advance(0.5);
  events.clear();
  // Main holds the clock until the data come, which takes 0.3 s. The next seek comes after 0.1 s,
  // while the clock is still held.
  Seek(70'000, PlaybackMode::Main);
  Advance(0.1);
  Seek(100'000);          // loads too
  api.SetSpeed("3D", 2);  // and is still the newest
  Advance(1);
  EXPECT_EQ(Count("Seeked"), 2);
  EXPECT_EQ(Count("sought"), 1);
  EXPECT_EQ(api.GetSpeed("3D"), 2) << "the replaced seek held playback, and nobody let it go";
  EXPECT_GT(Position(), 100'000);
}

TEST_F(PlaybackTest, APauseDuringASeekLasts) {
  stream.delaySeconds = 0.3;
  Open();
  Start(0);
  Advance(0.5);
  // The first round stops playback with a speed of 0, the second with a pause.
  for (const std::int64_t target : {70'000, 110'000}) {
    // Ends the stop that the last round left behind.
    api.ResumeTracking("3D");
    Seek(target, PlaybackMode::Main);
    Advance(0.1);
    target == 70'000 ? api.SetSpeed("3D", 0) : api.PauseTracking("3D");
    Advance(1);
    // The data came long ago and would have let the clock go, but the stop given meanwhile must
    // last. The frame at the target is shown all the same.
    EXPECT_EQ(Position(), target);
    EXPECT_EQ(frames.back(), target);
  }
}

TEST_F(PlaybackTest, AnOvertakenPauseOrResumeStaysSilent) {
  stream.delaySeconds = 0.3;
  Open();
  PlayFrom(0);
  // A pause with a time of its own goes there first and has to load. The resume comes before that
  // is done, so the pause never takes effect and isn't told.
  api.PauseTracking("3D", TestStream::Start + 70'000);
  api.ResumeTracking("3D");
  Advance(1);
  EXPECT_EQ(Count("Paused"), 0);
  EXPECT_EQ(Count("Resumed"), 1);
  events.clear();
  api.ResumeTracking("3D", TestStream::Start + 110'000);
  api.PauseTracking("3D");
  Advance(1);
  EXPECT_EQ(Count("Resumed"), 0);
  EXPECT_EQ(Count("Paused"), 1);
}

TEST_F(PlaybackTest, NothingComesAfterStop) {
  Open();
  // Once a load is under way when the stop comes, and once a start whose requests fail is stopped
  // before any time passes.
  for (const bool isBroken : {false, true}) {
    stream.fails = [isBroken](const std::string&) { return isBroken; };
    stream.delaySeconds = isBroken ? 0 : 0.3;
    Start(isBroken ? 90'000 : 0, PlaybackMode::Main);
    if (!isBroken) Advance(0.1);
    api.StopTracking("3D");
    EXPECT_EQ(events.back(), "Stopped");
    events.clear();
    Advance(2);
    EXPECT_THAT(events, testing::IsEmpty());
  }
}

TEST_F(PlaybackTest, NoMixOfOrdersLosesASeekOrStopsTheClock) {
  std::minstd_rand random;
  const auto roll = [&](int p_sides) { return static_cast<int>(random() % static_cast<unsigned>(p_sides)); };
  Open();
  // Each round gives 15 random orders while a third of the requests fail, then one start under
  // good conditions. That start must end properly, whatever came before.
  for (int round = 0; round < 100; ++round) {
    events.clear();
    stream.fails = [&](const std::string&) { return roll(3) == 0; };
    for (int i = 0; i < 15; ++i) {
      stream.delaySeconds = roll(4) * 0.1;
      const std::int64_t time = roll(120'000);
      // -1 stands for no time: the pause or resume then happens where playback is.
      const std::int64_t here = roll(2) == 0 ? -1 : TestStream::Start + time;
      const auto mode = static_cast<PlaybackMode>(roll(3));
      const std::function<void()> orders[] = {[&] { Start(time, mode); },
                                              [&] { Seek(time, mode); },
                                              [&] { api.PauseTracking("3D", here); },
                                              [&] { api.ResumeTracking("3D", here, mode); },
                                              [&] { api.SetSpeed("3D", static_cast<float>(roll(9) - 4)); },
                                              [&] { api.NextFrame("3D"); },
                                              [&] { api.PreviousFrame("3D"); },
                                              [&] { api.StopTracking("3D"); }};
      orders[roll(std::size(orders))]();
      Advance(roll(30) / 60.0);
    }
    stream.fails = nullptr;
    // The last delay that was rolled, up to 0.3 s, still holds, so this start may have to load.
    Start(50'000);
    Advance(3);
    bool isSeeking = false;
    // "Seeked" opens a seek and may replace one that is still open, "Stopped" drops it, and
    // "sought" must find one open. So two "Seeked" and one "sought" are right, but one "Seeked"
    // and two "sought" are not.
    for (std::size_t i = 0; i < events.size(); ++i) {
      if (events[i] == "Seeked") isSeeking = true;
      if (events[i] == "Stopped") isSeeking = false;
      if (!events[i].starts_with("sought")) continue;
      ASSERT_TRUE(isSeeking) << "round " << round << ": a seek ended twice, or after it was replaced";
      isSeeking = false;
    }
    ASSERT_FALSE(isSeeking) << "round " << round << ": the last seek never ended";

    // The orders may have left any speed from -4 to 4, or a pause.
    api.SetSpeed("3D", 1);
    api.ResumeTracking("3D");
    Advance(4);  // what was lost before is here again
    frames.clear();
    const std::int64_t before = Position();
    Advance(1);
    ASSERT_NEAR(Position(), before + 1000, 1);
    // A second has 50 frames, and one may fall just outside of it.
    ASSERT_GE(frames.size(), 49u) << "round " << round;
  }
}

TEST_F(PlaybackTest, ABadChunkIsSkippedAndAskedForAgain) {
  const std::string bad = "http://test/match/chunks/1.bin";
  stream.replaced[bad] = "this is not a chunk";
  Open();
  Start(0);
  Advance(7);
  // Chunk 1 begins at 6,000, so the last frame of chunk 0 stays the newest.
  EXPECT_EQ(frames.back(), 5'980);
  EXPECT_THAT(stream.forgotten, testing::Contains(bad)) << "it mustn't come from the cache the next time";
  events.clear();
  Seek(7'000);
  Advance(0.1);
  EXPECT_EQ(Count("sought"), 1) << "a seek ends, with or without data";
  stream.replaced.clear();
  Advance(5);
  frames.clear();
  Seek(7'000, PlaybackMode::Main);
  Advance(1);
  ASSERT_FALSE(frames.empty());
  // How far it got depends on the loading, so the end is taken from the list. What counts is the
  // beginning and that there is no gap.
  EXPECT_EQ(frames, Frames(7'000, frames.back()));
}

TEST_F(PlaybackTest, AFrameWithAWrongTimeHoldsUpNoOther) {
  constexpr std::int64_t start = TestStream::Start + 6000, end = start + 6000;
  // Long before the chunk, shortly before it, within it, and an hour after it. 1,010 lies between
  // two frames, so it would stand out if it were shown.
  for (const std::int64_t wrong : {std::int64_t{0}, start - 2500, start + 1010, end + 3'600'000}) {
    // The odd frame goes in before the first frame, in the middle, or after the last one.
    for (const std::int64_t place : {start, start + 3000, end}) {
      if (wrong == start + 1010 && place == start) continue;  // it is early there, but in order
      stream.replaced["http://test/match/chunks/1.bin"] = TestStream::Chunk(start, place) +
                                                          TestStream::Record(TestStream::EncodedFrame(wrong)) +
                                                          TestStream::Chunk(place, end);
      Open();
      PlayFrom(4'000);
      frames.clear();
      Advance(10);
      EXPECT_EQ(frames, Frames(4'020, 14'000)) << wrong - start << " at " << place - start;
      api.StopTracking("3D");
    }
  }
}

TEST_F(PlaybackTest, AChunkOfOneEmptyRecordLeavesAGapAndNoMore) {
  // Built from a count, since a literal would end at its first zero byte.
  stream.replaced["http://test/match/chunks/1.bin"] = std::string(4, '\0');
  Open();
  PlayFrom(4'000);
  Advance(10);
  EXPECT_EQ(frames.back(), 14'000);
  api.StopTracking("3D");
  // Now playback begins inside the gap, and 6 s later it must have reached the chunk after it.
  Start(7'000);
  Advance(6);
  EXPECT_EQ(frames.back(), 13'000);
}

TEST_F(PlaybackTest, ALostFileOfALiveStreamIsNotWaitedFor) {
  OpenLive(66'000);
  stream.lost = {"http://test/match/chunks/12.bin"};  // from 72 to 78 s
  // The six parts of that chunk, of one second each, are lost as well, so there is no second way
  // to its data.
  for (int part = 0; part < 6; ++part)
    stream.lost.insert("http://test/match/parts/12_" + std::to_string(part) + ".bin");
  PlayFrom(api.GetTimeRange("3D")->endTimestamp - TestStream::Start - 4000);
  // How far playback is behind the recording. After 30 s, when 96,000 are recorded, it must be the
  // same: waiting for the lost file would have made it longer.
  const std::int64_t behind = 66'000 - Position();
  for (int second = 0; second < 30; ++second) {
    Advance(1);
    WriteLiveManifest();
  }
  EXPECT_LE(Count("DelayTooShort"), 2);
  EXPECT_NEAR(static_cast<double>(frames.back()), static_cast<double>(96'000 - behind), 20);
}

/// The recorder leaves out half a minute, and its manifest counts on.
TEST_F(PlaybackTest, APauseOfTheRecorderIsNoDelay) {
  OpenLive(60'500);
  for (int chunk = 12; chunk < 17; ++chunk) {  // from 72 to 102 s
    stream.lost.insert("http://test/match/chunks/" + std::to_string(chunk) + ".bin");
    for (int part = 0; part < 6; ++part) {
      stream.lost.insert("http://test/match/parts/" + std::to_string(chunk) + "_" + std::to_string(part) + ".bin");
    }
  }
  PlayFrom(40'500);
  // Playback crosses the gap about 31.5 to 61.5 s after it starts, so this long silence isn't
  // checked, only what follows.
  WatchLive(80);
  EXPECT_LT(WatchLive(10), 0.1) << "the players are back";
  EXPECT_EQ(Count("DelayTooShort"), 0);
}

/// A finished match and a replay have nowhere to go on to.
TEST_F(PlaybackTest, APauseOfPlayIsPlayedThrough) {
  // Lists each chunk by its own entry and leaves out the lost ones. The stream's own manifest
  // counts through the gap instead, and both must play alike.
  std::string listed =
      "version: 2\nlive: false\nchunk: 6000\navailable: true\nformat: generic\nformat_version: 3\nsegments:\n";
  for (int chunk = 0; chunk < 20; ++chunk) {
    const std::string url = "chunks/" + std::to_string(chunk) + ".bin";
    const std::int64_t start = TestStream::Start + chunk * TestStream::ChunkMs;
    if (chunk >= 5 && chunk < 15) {  // from 30 to 90 s
      stream.lost.insert("http://test/match/" + url);
    } else {
      listed += "- { start: " + std::to_string(start) + ", end: " + std::to_string(start + TestStream::ChunkMs) +
                ", available: true, url: " + url + " }\n";
    }
  }
  // Ten seconds before the gap, the gap of 60 s and ten seconds after it make up the 80 s that are
  // played.
  Times all = Frames(20'000, 29'980);
  std::ranges::copy(Frames(90'000, 100'000), std::back_inserter(all));
  // The list holds copies, so the loop can change the stream's manifest without touching the texts
  // it starts from.
  for (const std::string& manifest : {stream.manifest, listed}) {
    for (const char* live : {"false", "true"}) {
      stream.manifest = manifest;
      stream.manifest.replace(manifest.find("false"), 5, live);
      Open();
      frames.clear();
      PlayFrom(20'000);
      Advance(80);
      EXPECT_EQ(frames, all) << stream.manifest;
      // Only a live recording has a newer point to go on to, so only there is the delay called too
      // short.
      EXPECT_EQ(Count("DelayTooShort") > 0, live == std::string("true"));
      api.StopTracking("3D");
    }
  }
}

/// Whoever is far behind would be sent on to now.
TEST_F(PlaybackTest, ALostFileIsNoPauseOfPlay) {
  stream.lost = {"http://test/match/chunks/5.bin"};  // from 30 to 36 s
  stream.delaySeconds = 2;
  OpenLive(100'500);
  // In the midst of the lost chunk, with almost 70 s recorded after it. Nothing can be shown
  // before 36 s.
  Start(31'000);
  WatchLive(10);
  EXPECT_EQ(Count("DelayTooShort"), 0);
}

TEST_F(PlaybackTest, LoadsEachMomentOfALiveMatchOnceAndNothingThatNobodySees) {
  /// Seconds of recording that were asked for.
  const auto countLoaded = [&] {
    // A part counts as one second and a chunk as six, while requests for the manifest count as
    // none.
    int seconds = 0;
    for (const auto& [url, times] : stream.requests) {
      const bool isPart = url.find("parts/") != std::string::npos, isChunk = url.find("chunks/") != std::string::npos;
      seconds += times * (isPart ? 1 : isChunk ? 6 : 0);
    }
    stream.requests.clear();
    return seconds;
  };
  OpenLive(60'500);
  PlayFrom(40'500);
  WatchLive(20);
  countLoaded();
  WatchLive(120);
  // 120 s are played, so 120 is the least that has to be loaded.
  EXPECT_LT(countLoaded(), 150);  // some parts are asked for a little early

  api.SetWatched("3D", false);
  // What was asked for before may still run out. After that nothing may be loaded.
  WatchLive(11);
  countLoaded();
  WatchLive(120);
  EXPECT_EQ(countLoaded(), 0);
  api.SetWatched("3D", true);
  frames.clear();
  Advance(0.1);
  EXPECT_FALSE(frames.empty());
}

TEST_F(PlaybackTest, TakesTheFirstAnswerOfASlowServer) {
  Open();
  for (const double delay : {14.0, 3.0}) {
    frames.clear();
    stream.delaySeconds = delay;
    // The two places, 84 s and 18 s, lie far apart, so the second finds nothing loaded by the
    // first.
    api.StartTracking("3D", TestStream::Start + static_cast<std::int64_t>(delay * 6000), 15, {}, PlaybackMode::Main);
    // Only 0.2 s remain after the first answer. A request sent a second later would be answered
    // too late, so the first one mustn't be given up.
    Advance(delay + 0.2);
    EXPECT_FALSE(frames.empty()) << "after " << delay << " s";
  }
}

TEST_F(PlaybackTest, ASlowNetworkBringsFirstWhatIsPlayedFirstAndNothingTwice) {
  // The size of one second of recording. Bandwidth is given as a multiple of it: below 1, the line
  // can't keep up with playback.
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 1.5 * static_cast<double>(second.size());
  Open();
  Start(31'000);
  Advance(5);
  EXPECT_FALSE(frames.empty());
  for (const auto& [url, times] : stream.requests) EXPECT_EQ(times, 1) << url;
}

/// Each chunk is asked for again when no answer comes for long; then both requests are answered.
TEST_F(PlaybackTest, ASlowNetworkBringsNothingTwiceThoughItIsAskedTwice) {
  const std::string chunk = TestStream::Chunk(TestStream::Start, TestStream::Start + TestStream::ChunkMs);
  stream.bytesPerSecond = 0.5 * static_cast<double>(chunk.size());
  stream.delaySeconds = 1.5;
  Open();
  // Five seconds from 30,000 lie within chunk 5, so one chunk is all that is needed.
  api.StartTracking("3D", TestStream::Start + 30'000, 5, {}, PlaybackMode::Main);
  Advance(12);
  EXPECT_GT(stream.requests["http://test/match/chunks/5.bin"], 1);
  // Two whole answers would make twice the size of the chunk, so what has come already mustn't be
  // sent again.
  EXPECT_LT(stream.sentBytes, 1.1 * static_cast<double>(chunk.size()));
}

/// Wherever in a chunk one begins, there is something to see soon, and from then on.
TEST_F(PlaybackTest, ASlowNetworkShowsAChunkWhileItComes) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  constexpr std::pair<double, double> lines[] = {{1.7, 4.2}, {1.3, 5.6}};  // how much it carries, and the longest wait
  for (const auto& [rate, longestWait] : lines) {
    for (const bool isLive : {true, false}) {
      // Milliseconds into a chunk, as 42,000 is the beginning of chunk 7.
      for (const std::int64_t place : {0, 1400, 2800, 4600, 5700}) {
        SCOPED_TRACE((isLive ? "live, " : "a point, ") + std::to_string(rate) + " times, from " +
                     std::to_string(place));
        stream.isLive = false;
        // The rounds before leave a live manifest behind, so each begins anew with a finished
        // recording.
        stream.manifest = TestStream::Manifest(120'000);
        stream.delaySeconds = 0.2;
        stream.bytesPerSecond = rate * static_cast<double>(second.size());
        if (isLive) OpenLive(60'500 + place);
        if (!isLive) Open();
        frames.clear();
        api.StartTracking("3D", TestStream::Start + 42'000 + place, isLive ? 0 : 15, {},
                          isLive ? PlaybackMode::Unknown : PlaybackMode::Main);
        double wait = 0;
        // The limit of 20 s ends the loop if nothing ever comes.
        for (; frames.empty() && wait < 20; wait += 1.0 / 60) Frame();
        EXPECT_LT(wait, longestWait);
        // The point lasts 15 s. It is watched for 14 at most, so that its end isn't taken for a
        // gap.
        EXPECT_LT(isLive ? WatchLive(30) : WatchLive(14), 0.5);
        api.StopTracking("3D");
      }
    }
  }
}

/// Whoever follows a match closely gets its newest seconds in parts.
TEST_F(PlaybackTest, ASlowNetworkShowsAMatchAFewSecondsBehindItsRecording) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  constexpr std::pair<double, double> lines[] = {{1.3, 0.5}, {0.9, 1.2}};  // how much it carries, and the longest gap
  for (const auto& [rate, longestGap] : lines) {
    for (const std::int64_t place : {0, 1500, 3000, 5000}) {
      SCOPED_TRACE(std::to_string(rate) + " times, from " + std::to_string(place));
      stream.bytesPerSecond = rate * static_cast<double>(second.size());
      OpenLive(60'500 + place);
      Start(55'500 + place);
      // Playback starts 5 s behind the recording with nothing loaded, so a longer silence is
      // allowed at first.
      EXPECT_LT(WatchLive(8), 5);
      // At 0.9 the line can't carry all of this minute, so there a gap of about one part is
      // allowed.
      EXPECT_LT(WatchLive(60), longestGap);
      api.StopTracking("3D");
    }
  }
}

/// Whenever somebody comes.
TEST_F(PlaybackTest, ASlowServerShowsAMatchAFewSecondsBehindItsRecording) {
  stream.delaySeconds = 3;
  for (const std::int64_t place : {0, 2000, 4000}) {
    SCOPED_TRACE(place);
    OpenLive(60'500 + place);
    // Only 5 s behind, of which the server takes 3 to answer.
    Start(55'500 + place);
    // Finding a pace that the server can keep may take this long, so these gaps aren't checked.
    WatchLive(20);
    EXPECT_LT(WatchLive(20), 1);
    api.StopTracking("3D");
  }
}

/// What comes is always a little late then: something has to be left out, for the rest to be seen.
TEST_F(PlaybackTest, ANetworkThatCantBringAllOfAMatchShowsMostOfIt) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  for (const double rate : {0.95, 0.85}) {
    stream.bytesPerSecond = rate * static_cast<double>(second.size());
    Open();
    frames.clear();
    Start(42'000);
    Advance(70);
    // 70 s have 3,500 frames, and at 0.85 the line could bring 2,975 of them at best.
    EXPECT_GT(frames.size(), 2000u) << rate << " times what it needs, of 3500 frames";
    api.StopTracking("3D");
  }
}

TEST_F(PlaybackTest, APauseLetsASlowNetworkBringWhatIsMissing) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 0.6 * static_cast<double>(second.size());
  Open();
  api.StartTracking("3D", TestStream::Start + 42'000, 30, {}, PlaybackMode::Main);
  // Plays until the last frame shown is 3 s behind the clock, so that data are surely missing when
  // the pause comes, but for 25 s at most.
  for (double time = 0; time < 25 && (frames.empty() || frames.back() + 3000 > Position()); time += 1.0 / 60) Frame();
  api.PauseTracking("3D", -1);
  frames.clear();
  // At 0.6 this brings about 15 s of recording, while the clock stands still.
  Advance(25);
  EXPECT_FALSE(frames.empty());
}

/// The network brings something for later just then.
TEST_F(PlaybackTest, WhoGoesBackOnASlowNetworkDoesntWaitForWhatLiesAhead) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 1.2 * static_cast<double>(second.size());
  Open();
  Start(30'000);
  Advance(32);
  stream.requests.clear();
  Seek(37'000);
  Advance(0.1);
  // Playback has come to about 62 s, and chunk 6, from 36 to 42 s, has to be loaded again. It must
  // be asked for within a tenth of a second, whatever else is on its way.
  EXPECT_EQ(stream.requests["http://test/match/chunks/6.bin"], 1);
}

/// Answers from far away begin slowly, and double their pace with each round trip.
TEST_F(PlaybackTest, AFarNetworkIsNotTakenForASlowOne) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  Open();
  Advance(5);
  // Almost nothing, until the loop below sets the pace.
  stream.bytesPerSecond = 1;
  Start(42'000);
  double wait = 0;
  for (; frames.empty() && wait < 10; wait += 1.0 / 60) {
    // Begins at a twentieth of what playback needs and doubles every 0.3 s. It reaches that need
    // after about 1.3 s and its limit, 20 times as much, after about 2.6 s.
    stream.bytesPerSecond = std::min(20.0, 0.05 * std::exp2(wait / 0.3)) * static_cast<double>(second.size());
    Frame();
  }
  EXPECT_LT(wait, 4);
}

/// One chunk is lost on its way, and those after it come at once.
TEST_F(PlaybackTest, WhileSomebodyWaitsNothingIsBegunOverAndOver) {
  constexpr std::int64_t length = 2000;
  // Chunks of 2 s instead of 6. The files have to be made to match, so all 60 of them, for 120 s,
  // are replaced below.
  stream.manifest.replace(stream.manifest.find("6000"), 4, std::to_string(length));
  for (std::int64_t i = 0; i < 60; ++i) {
    const std::int64_t start = TestStream::Start + i * length;
    stream.replaced["http://test/match/chunks/" + std::to_string(i) + ".bin"] =
        TestStream::Chunk(start, start + length);
  }
  // Only the request that brings the count to 1 gets no answer; a later one does. Chunk 10 runs
  // from 20 to 22 s, just where playback begins.
  stream.hangs = [this](const std::string& p_url) { return p_url.ends_with("/10.bin") && stream.requests[p_url] == 1; };
  Open();
  Start(21'000, PlaybackMode::Main);
  Advance(3);
  EXPECT_FALSE(frames.empty());
  // Twice is enough for the lost one. While it is missing, the others mustn't be asked for again
  // and again.
  for (const auto& [url, times] : stream.requests) EXPECT_LE(times, 2) << url;
}

TEST_F(PlaybackTest, ASlowNetworkIsSoonAskedAgainForWhatItHasLost) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 1.7 * static_cast<double>(second.size());
  // Chunk 9 runs from 54 to 60 s, so it is needed 12 s after the start.
  stream.hangs = [this](const std::string& p_url) { return p_url.ends_with("/9.bin") && stream.requests[p_url] == 1; };
  Open();
  Start(42'000);
  Advance(30);
  // At most two seconds of frames may be lost, far less than the whole chunk.
  EXPECT_GT(frames.size(), 1400u) << "of 1500";
}

/// Much was asked for while nothing came. All of it together would hold up what somebody waits for.
TEST_F(PlaybackTest, AfterAnOutageAPointComesBeforeTheRest) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  const double rate = 1.3 * static_cast<double>(second.size());
  Open();
  stream.bytesPerSecond = 0.001;
  // The point begins 2.8 s into chunk 7 and asks for a whole minute of recording.
  api.StartTracking("3D", TestStream::Start + 44'800, 60, {}, PlaybackMode::Main);
  Advance(9);
  stream.bytesPerSecond = rate;
  // In this time the line carries 7.8 s of recording. Shared among all 60 s, that wouldn't be
  // enough to show the beginning.
  Advance(6);
  EXPECT_FALSE(frames.empty());
}

TEST_F(PlaybackTest, LeavesASlowNetworkToOthersOnceNobodyWatches) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 0.5 * static_cast<double>(second.size());
  Open();
  Start(31'000);
  api.SetWatched("3D", false);
  Advance(30);  // what had begun may come
  stream.requests.clear();
  Advance(60);
  EXPECT_TRUE(stream.requests.empty());
}

TEST_F(PlaybackTest, LeavesASlowNetworkToWhoeverComesBackFromAReplay) {
  const std::string second = TestStream::Chunk(TestStream::Start, TestStream::Start + 1000);
  stream.bytesPerSecond = 1.3 * static_cast<double>(second.size());
  Open();
  // A second session on the same recording, which has to share the slow line with the first.
  api.Build({TrackingType::Chunk, "Rally"});
  ConnectionInfos infos;
  infos.SetPath(TestStream::ManifestUrl);
  api.Initialize("Rally", infos);
  Advance(0.1);
  Start(80'000);
  api.SetWatched("3D", false);
  // From 12 to 60 s, which are the chunks 2 to 9.
  api.StartTracking("Rally", TestStream::Start + 12'000, 48, {}, PlaybackMode::Main);
  Advance(6);

  api.StopTracking("Rally");
  api.SetWatched("Rally", false);
  api.SetWatched("3D", true);
  stream.requests.clear();
  Advance(20);
  EXPECT_FALSE(stream.requests.empty());
  // "3D" plays beyond 80 s, so requests for these chunks could only be left over from the replay.
  for (int chunk = 2; chunk < 10; ++chunk) {
    EXPECT_FALSE(stream.requests.contains("http://test/match/chunks/" + std::to_string(chunk) + ".bin")) << chunk;
  }
}

TEST_F(PlaybackTest, LoadsAPointAndTheBeginningOfTheNextOne) {
  Open();
  api.StartTracking("3D", TestStream::Start + 31'000, 12, {}, PlaybackMode::Main);
  Advance(1);
  // Announces the next point without leaving the one that plays.
  api.ExpectSeek("3D", TestStream::Start + 80'000);
  Advance(20);
  std::vector<std::string> chunks;
  for (const auto& [url, times] : stream.requests) {
    if (url.find("chunks/") != std::string::npos) chunks.push_back(url.substr(url.rfind('/') + 1));
  }
  // The point from 31 to 43 s needs the chunks 5 to 7. Of the next one only chunk 13, from 78 to
  // 84 s, is loaded ahead, and nothing between or after them.
  EXPECT_THAT(chunks, testing::UnorderedElementsAre("5.bin", "6.bin", "7.bin", "13.bin"));
  frames.clear();
  Start(80'000, PlaybackMode::Main);
  EXPECT_THAT(frames, ElementsAre(80'000)) << "it was ready";
}

TEST_F(PlaybackTest, APointGoesOnWhereOnlyItsBeginningWasReady) {
  stream.delaySeconds = 0.3;
  Open();
  api.StartTracking("3D", TestStream::Start + 31'000, 12, {}, PlaybackMode::Main);
  Advance(1);
  api.ExpectSeek("3D", TestStream::Start + 82'000);  // two seconds before its chunk ends
  Advance(6);
  api.StopTracking("3D");
  frames.clear();
  Start(82'000, PlaybackMode::Main);
  Advance(5);
  // No frame may be missing at 84,000, where the chunk that was ready ends and the next one has to
  // be loaded in time.
  EXPECT_EQ(frames, Frames(82'000, 87'000));
}

TEST_F(PlaybackTest, APointWaitsForItsBeginningUnlessOnlyThatIsLost) {
  Open();
  const auto play = [&](std::int64_t p_from) {
    frames.clear();
    api.StartTracking("3D", TestStream::Start + p_from, 15, {}, PlaybackMode::Main);
  };
  play(7'000);
  Advance(1);
  stream.fails = [](const std::string&) { return true; };
  play(61'000);
  // As long as nothing at all comes, a point waits, however long that takes.
  Advance(40);
  EXPECT_TRUE(frames.empty());
  stream.fails = [](const std::string& p_url) { return p_url.ends_with("/10.bin"); };
  Advance(1);  // what follows comes first
  stream.fails = nullptr;
  Advance(1);
  ASSERT_FALSE(frames.empty());
  // The chunks after the beginning were there earlier, but the point must still start with its own
  // first frame.
  EXPECT_EQ(frames.front(), 61'000);

  stream.fails = [](const std::string& p_url) { return p_url.ends_with("/5.bin"); };
  play(31'000);
  Advance(12);
  EXPECT_FALSE(frames.empty()) << "one file that the server can't read holds up the others";
}

TEST_F(PlaybackTest, TellsThatNoDataComes) {
  Open();
  stream.fails = [](const std::string&) { return true; };
  Start(0);
  Advance(10);
  // Told once for the whole outage, not for each request that fails.
  EXPECT_EQ(Count("failed"), 1);
  EXPECT_EQ(Count("BufferReady"), 0);
  // The clock runs on without data, since this start didn't ask it to wait.
  EXPECT_GT(Position(), 9'000);
  stream.fails = nullptr;
  Advance(4);
  EXPECT_GT(frames.size(), 50u);
  stream.fails = [](const std::string&) { return true; };
  Seek(100'000);
  Advance(1);
  // A new seek is a new attempt, so its failure is told again.
  EXPECT_EQ(Count("failed"), 2);
}

TEST_F(PlaybackTest, TheBufferIsReadyOnceWhatWasMissingHasCome) {
  Open();
  PlayFrom(30'000);
  Advance(1);
  stream.hangs = [](const std::string&) { return true; };
  // Emptied so that the loop below ends with the first request that gets no answer.
  stream.requests.clear();
  events.clear();
  while (stream.requests.empty()) Frame();
  Advance(1);
  EXPECT_EQ(Count("BufferReady"), 0);
  stream.hangs = nullptr;
  Advance(1);
  EXPECT_GT(Count("BufferReady"), 0);
}

TEST_F(PlaybackTest, ASilentNetworkDoesntHoldUpTheClock) {
  Open();
  stream.hangs = [](const std::string&) { return true; };
  Start(0, PlaybackMode::Main);
  Advance(3);
  EXPECT_EQ(Count("sought"), 0);
  // After 12 s of silence in all, the seek must have been given up and the clock let go, more than
  // a second before.
  Advance(9);
  EXPECT_EQ(Count("sought"), 1);
  EXPECT_EQ(Count("failed"), 1);
  EXPECT_GT(Position(), 1'000);

  stream.hangs = nullptr;
  Advance(2);
  ASSERT_FALSE(frames.empty());
  EXPECT_NEAR(frames.back(), Position(), 20);
}

TEST_F(PlaybackTest, CountsTheDurationInPlaybackTime) {
  Open();
  int ended = 0;
  const Callback<> end([&] {
    ++ended;
    // An error in the callback mustn't keep the session from stopping.
    throw Error("it stops all the same");
  });
  api.StartTracking("3D", TestStream::Start, 10, end);
  api.SetSpeed("3D", 2);
  // At double speed the 10 s are over after 5 s, so this is just before the end.
  Advance(4.9);
  EXPECT_EQ(ended, 0);
  // A new one takes over, also while its data still loads.
  stream.delaySeconds = 1;
  api.StartTracking("3D", TestStream::Start + 100'000, 10, end);
  // One second of loading and 5 s of playback put the new end at about 6 s, between this check and
  // the next. The old end would have come 0.1 s after the new start.
  Advance(5.8);
  EXPECT_EQ(ended, 0);
  Advance(0.3);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(events.back(), "Stopped");
}

TEST_F(PlaybackTest, TellsTheEndOfARecordingAndGoesOnAfterASeek) {
  Open();
  Start(118'000);
  Advance(6);
  EXPECT_GE(Count("LastDataReceived"), 1);
  api.PauseTracking("3D");
  // Once the end was reached, a seek plays on from its target, even after this pause. A pause that
  // brings its own time, as below, stays there.
  Seek(110'000);
  frames.clear();
  Advance(1);
  EXPECT_EQ(frames, Frames(110'020, 111'000));

  Seek(118'000);
  Advance(6);
  api.PauseTracking("3D", TestStream::Start + 110'000);
  Advance(1);
  EXPECT_EQ(Position(), 110'000) << "who asks for a pause gets one";
}

TEST_F(PlaybackTest, ChunksThatEndTogetherDontHoldUpTheFrame) {
  const auto segment = [](std::int64_t p_start, const char* p_url) {
    // All segments end at 6,000, whatever their start, so the second lies wholly within the first.
    return "- { start: " + std::to_string(TestStream::Start + p_start) +
           ", end: " + std::to_string(TestStream::Start + 6000) + ", available: true, url: " + p_url + " }\n";
  };
  stream.manifest = "version: 2\nchunk: 6000\navailable: true\nformat: generic\nformat_version: 3\nsegments:\n" +
                    segment(0, "chunks/0.bin") + segment(3000, "half.bin");
  stream.replaced["http://test/match/half.bin"] = TestStream::Chunk(TestStream::Start + 3000, TestStream::Start + 6000);
  Open();
  PlayFrom(5'000);
  Advance(2);
  // Both files hold the frames from 5,000 on, but each is shown once, up to the last one.
  EXPECT_EQ(frames, Frames(5'000, 5'980));
}

}  // namespace
}  // namespace orlax
