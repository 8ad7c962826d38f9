/*
 * Plays a generated match through the tracking API over HTTP, and checks how stream files are read
 * when a server refuses or delays its answers. The fixture stands between the API and the web
 * reader: it passes requests on and counts manifest and chunk downloads, so that its frame loop
 * can wait for them. Server threads make the chunks and decide which answers fail, while the test
 * collects the frames and finished seeks that the API reports. The long test keeps its own clock,
 * so every action has to leave lastShown and position right for the next step.
 */
#include <atomic>
#include <map>
#include <mutex>
#include <random>
#include <thread>

#include "TestStream.h"
#include "foundation/cache/TextLoader.h"
#include "sample_match/SampleMatch.h"
#include "support/HttpTestServer.h"
#include "support/TestWorld.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

constexpr std::int64_t Duration = 700'000;
constexpr std::int64_t FrameMs = SampleMatch::FrameMilliseconds;
constexpr std::int64_t ChunkMs = TestStream::ChunkMs;
constexpr double StepSeconds = 1.0 / 60;

/// The sample match on a server of this machine that fails one answer in five. The test clock waits for answers that
/// take longer than three frames, so that a busy machine changes nothing.
class SampleMatchTest : public TestWorld, IStreamFiles {
 public:
  // The web reader has to be fetched before UseStreamFiles puts this object in its place;
  // afterwards _web would be this fixture, and its reads would call themselves. The loop at the
  // end waits for the manifest, so a test can start to play at once.
  SampleMatchTest() : _web(StreamFiles()), api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    SceneObject::Create("Loader").AddComponent<TextLoader>();
    UseStreamFiles(*this);
    _server.Answer("/manifest.yaml", {.body = TestStream::Manifest(Duration)});
    for (std::int64_t i = 0; i < Duration / ChunkMs; ++i) {
      _server.Answer("/chunks/" + std::to_string(i) + ".bin", [this, i](const auto&) { return Answer(i); });
    }
    api.Build({TrackingType::Chunk, "3D"});
    api.Register("3D", TrackingEventType::PacketReceived, Callback<const TrackingFramePtr&>([this](auto& p_frame) {
                   EXPECT_GE(p_frame->items.size(), 3u);
                   frames.push_back(p_frame->time - TestStream::Start);
                 }));
    api.Register("3D", TrackingEventType::FinishedSeeking, Callback<std::int64_t>([this](std::int64_t) { ++sought; }));
    ConnectionInfos infos;
    infos.SetPath(_server.Url("/manifest.yaml"));
    infos.futurBufferSizeSeconds = 20;  // most of this test's time goes into what a seek throws away
    api.Initialize("3D", infos);
    while (!api.TrackingIdExistsAndIsReady("3D")) Step();
  }

  /// One frame of the application.
  void Step() {
    Frame(StepSeconds);
    // Counts frames in a row that end with something pending. From the third on, frames that take
    // no time run until nothing is pending. The count isn't reset there, so a request that is open
    // after the next frame is waited for at once.
    _framesOfWaiting = _pending > 0 ? _framesOfWaiting + 1 : 0;
    while (_framesOfWaiting >= 3 && _pending > 0) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      Frame(0);
    }
  }
  std::int64_t Position() { return api.GetCurrentTimestamp("3D") - TestStream::Start; }

 private:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override { return Count(_web.ReadManifest(p_url)); }
  Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence, bool p_isPart) override {
    return Count(_web.ReadChunk(std::move(p_url), p_longestSilence, p_isPart));
  }
  void ForgetChunk(const std::string& p_url) override { _web.ForgetChunk(p_url); }
  Task<bool> Exists(std::string p_url) override { return _web.Exists(p_url); }

  /// As pending until it ends or nobody waits any more.
  template <class T>
  Task<T> Count(Task<T> p_download) {
    // The pointer owns nothing, it is there for its deleter. That runs when the coroutine's locals
    // go: after an answer, after an exception, or when a waiting coroutine is destroyed. Otherwise
    // Step would wait for a download that is gone.
    const std::shared_ptr<void> pending(&++_pending, [this](void*) { --_pending; });
    co_return co_await std::move(p_download);
  }

  /// Runs on threads of the server.
  HttpTestServer::Reply Answer(std::int64_t p_chunk) {
    // Held while the bytes are made too, so a chunk is made once and its random numbers are drawn
    // in the order of its answers.
    const std::scoped_lock lock(_chunksMutex);
    Chunk& chunk = _chunks[p_chunk];
    if (chunk.bytes.empty()) {
      // The engine turns seed 0 into 1, so without the + 1 chunks 0 and 1 would fail alike.
      chunk.random.seed(static_cast<std::uint32_t>(p_chunk) + 1);
      const std::int64_t start = TestStream::Start + p_chunk * ChunkMs;
      chunk.bytes = _match.Chunk(start, start + ChunkMs);
    }
    // In each five answers for a chunk one fails, in one of two ways. Which one doesn't depend on the threads.
    const int place = chunk.answers++ % 5;
    // Drawn anew at the first of each five answers. With failure 2, places 0, 1, 3 and 4 get the
    // whole chunk, and place 2 gets a status 500 or half of the bytes.
    if (place == 0) chunk.failure = static_cast<int>(chunk.random() % 5);
    ++answers;
    if (place != chunk.failure) return {.body = chunk.bytes};
    ++failures;
    if (chunk.random() % 2 == 0) return {.status = 500};
    return {.body = chunk.bytes, .cutAfter = chunk.bytes.size() / 2};
  }

  struct Chunk {
    std::string bytes;
    int answers = 0;
    int failure = 0;
    std::minstd_rand random;
  };
  std::mutex _chunksMutex;
  std::map<std::int64_t, Chunk> _chunks;
  SampleMatch _match{1, TestStream::Start};
  HttpTestServer _server;
  IStreamFiles& _web;
  int _pending = 0;
  int _framesOfWaiting = 0;

 public:
  TrackingApiManager& api;
  std::vector<std::int64_t> frames;
  int sought = 0;
  std::atomic<int> answers = 0;
  std::atomic<int> failures = 0;
};

class WebStreamTest : public TestWorld {};

TEST_F(WebStreamTest, OneLostRequestDoesntDecideOverAMatch) {
  HttpTestServer server;
  std::atomic<int> asked = 0;
  server.Answer("/manifest.yaml", [&](const auto&) -> HttpTestServer::Reply {
    constexpr int later[] = {503, 429, 408};
    const int time = asked++;
    if (time < 3) return {.status = later[time]};
    return {.body = "version: 3"};
  });
  const auto manifest = StreamFiles().ReadManifest(server.Url("/manifest.yaml"));
  const auto missing = StreamFiles().ReadManifest(server.Url("/none"));
  ASSERT_TRUE(AdvanceUntil([&] { return !manifest.IsRunning() && !missing.IsRunning(); }));
  EXPECT_EQ(manifest.Result(), "version: 3");
  EXPECT_EQ(missing.Result(), std::nullopt);
  EXPECT_EQ(server.Requests().size(), 5u) << "what doesn't exist is asked for once";
}

TEST_F(WebStreamTest, ASlowServerDoesntCostAMatch) {
  HttpTestServer server;
  std::atomic<int> asked = 0;
  server.Answer("/manifest.yaml", [&](const auto&) -> HttpTestServer::Reply {
    return {.body = "version: 3", .delaySeconds = asked++ == 0 ? 0.2 : HttpTestServer::Never};
  });
  const auto manifest = StreamFiles().ReadManifest(server.Url("/manifest.yaml"));
  ASSERT_TRUE(AdvanceUntil([&] { return asked == 1; }));
  // Only the first request gets an answer. A reader that gave it up within these 13 s to ask again
  // would never have its manifest.
  Advance(13);
  ASSERT_TRUE(AdvanceUntil([&] { return !manifest.IsRunning(); }));
  EXPECT_EQ(manifest.Result(), "version: 3");
}

/// Somebody plays for ten minutes, and can't leave the controls alone.
TEST_F(SampleMatchTest, ShowsEveryFrameOnceInOrderAndOnTime) {
  constexpr int minutes = 10;
  constexpr int stepsBetweenActions = 200;
  constexpr float speeds[] = {0.25f, 0.5f, 1, 2, 4, 8, -0.25f, -1, -4};
  std::minstd_rand random;
  const auto roll = [&](int p_sides) { return static_cast<int>(random() % static_cast<unsigned>(p_sides)); };
  double position = 0;  // where the clock has to be, by the test's own count
  float speed = 1;
  std::int64_t lastShown = 0;
  int seeks = 0;
  std::size_t shown = 0;

  const auto seek = [&](std::int64_t p_target, bool p_isLoaded) {
    if (seeks++ == 0) {
      api.StartTracking("3D", TestStream::Start + p_target, 0, {}, PlaybackMode::Main);
    } else {
      api.SeekTracking("3D", TestStream::Start + p_target, PlaybackMode::Main);
    }
    if (p_isLoaded) {
      ASSERT_EQ(sought, seeks) << "what is there is shown at once";
    }
    while (sought < seeks) Step();
    ASSERT_EQ(frames, std::vector{p_target});
    position = static_cast<double>(p_target);
  };
  const auto step = [&](bool p_forward) {
    const std::int64_t next = lastShown + (p_forward ? FrameMs : -FrameMs);
    const auto stepOnce = [&] { p_forward ? api.NextFrame("3D") : api.PreviousFrame("3D"); };
    frames.clear();
    stepOnce();
    // The first call may show nothing when the step crosses a border of chunks, the second may
    // not. Both sides count: 12'000 is the first frame of chunk 2, 12'000 - FrameMs the last of
    // chunk 1.
    if (frames.empty()) {
      ASSERT_TRUE(next % ChunkMs == 0 || (next + FrameMs) % ChunkMs == 0) << "only a border of chunks takes a step";
      stepOnce();
    }
    ASSERT_EQ(frames, std::vector{next});
    ASSERT_EQ(Position(), next);
    lastShown = next;
    position = static_cast<double>(next);
  };
  const auto pauseAndStep = [&] {
    api.PauseTracking("3D");
    // These steps don't add to position, as the clock has to stand still. If no single step
    // follows, play goes on from where it stopped, even between two frames.
    for (int i = roll(100); i > 0; --i) Step();
    ASSERT_TRUE(frames.empty()) << "something moved during a pause";
    const bool startsForward = roll(2) == 0;
    for (const bool forward : {startsForward, !startsForward}) {
      for (int i = roll(5); i > 0; --i) step(forward);
    }
    frames.clear();
    api.ResumeTracking("3D");
    ASSERT_TRUE(frames.empty());
  };

  seek(50'000, false);
  for (int i = 1; i < minutes * 60 / StepSeconds; ++i) {
    if (!frames.empty()) lastShown = frames.back();
    if (i % stepsBetweenActions == 0) {
      frames.clear();
      // At speed 8 the 200 steps up to the next action cover 26.7 s. Played from just under
      // 650'000 they end near 676'700, before 696'000, where the last of the 116 whole chunks
      // ends.
      const bool isNearAnEnd = position < 50'000 || position > Duration - 50'000;
      switch (isNearAnEnd ? 0 : roll(5)) {
        case 0:
          seek(100'000 + roll(500'000) / FrameMs * FrameMs, false);
          break;
        case 1:
          seek(lastShown + (roll(200) - 100) * FrameMs, true);
          break;
        case 2:
          api.SetSpeed("3D", speed = speeds[roll(std::size(speeds))]);
          ASSERT_TRUE(frames.empty());
          break;
        default:
          pauseAndStep();
      }
      // An ASSERT in a lambda leaves only that lambda, so the test has to end itself here.
      if (HasFatalFailure()) return;
      if (!frames.empty()) lastShown = frames.back();
    }

    frames.clear();
    Step();
    position += StepSeconds * 1000 * speed;
    ASSERT_NEAR(static_cast<double>(Position()), position, 5);
    std::vector<std::int64_t> due;
    const bool isForward = speed > 0;
    // Every frame after the last one shown is due, up to and including the clock. A step at speed
    // 8 covers 133 ms and has to bring all frames in it; a short step may bring none. After a
    // change of direction the count still starts beyond lastShown, so the frame on screen isn't
    // due again.
    for (std::int64_t next = lastShown + (isForward ? FrameMs : -FrameMs);
         isForward ? next <= Position() : next >= Position(); next += isForward ? FrameMs : -FrameMs) {
      due.push_back(next);
    }
    ASSERT_EQ(frames, due) << "step " << i << ", at " << Position() << " after " << lastShown << ", speed " << speed;
    shown += frames.size();
  }
  EXPECT_EQ(sought, seeks);
  EXPECT_GT(shown, 20'000u);
  EXPECT_GT(answers, 200);
  // A chunk's last group of five may be incomplete, so a share from 15 to 25 % will do.
  EXPECT_NEAR(failures, answers / 5.0, answers / 20.0);
}

}  // namespace
}  // namespace orlax
