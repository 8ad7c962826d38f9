#include <atomic>
#include <map>
#include <mutex>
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
constexpr double StepSeconds = 1.0 / 60;

/// The sample match on a server of this machine that fails one request in five. The test clock waits for answers that
/// take longer than three frames, so that a busy machine changes nothing.
class SampleMatchTest : public TestWorld, IStreamFiles {
 public:
  SampleMatchTest() : _web(StreamFiles()), api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    SceneObject::Create("Loader").AddComponent<TextLoader>();
    UseStreamFiles(*this);
    _server.Answer("/manifest.yaml", {.body = TestStream::Manifest(Duration)});
    for (std::int64_t i = 0; i < Duration / TestStream::ChunkMs; ++i) {
      _server.Answer("/chunks/" + std::to_string(i) + ".bin", [this, i](const auto&) -> HttpTestServer::Reply {
        if (Roll(5) == 0) return {.status = 500};
        return {.body = Chunk(i)};
      });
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

  int Roll(int p_sides) {
    std::uint32_t now = _random;
    while (!_random.compare_exchange_weak(now, now * 1664525 + 1013904223)) {
    }
    return static_cast<int>((now >> 8) % static_cast<std::uint32_t>(p_sides));
  }

  void Step() {
    Frame(StepSeconds);
    _framesOfWaiting = _pending > 0 ? _framesOfWaiting + 1 : 0;
    while (_framesOfWaiting >= 3 && _pending > 0) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      Frame(0);
    }
  }

  std::int64_t Position() { return api.GetCurrentTimestamp("3D") - TestStream::Start; }

  /// The frames that the clock passes on its way, the first position not included.
  static std::vector<std::int64_t> FramesBetween(std::int64_t p_from, std::int64_t p_to) {
    std::vector<std::int64_t> times;
    for (std::int64_t time = p_from / FrameMs * FrameMs + FrameMs; time <= p_to; time += FrameMs) times.push_back(time);
    for (std::int64_t time = (p_from - 1) / FrameMs * FrameMs; time >= p_to; time -= FrameMs) times.push_back(time);
    return times;
  }

 private:
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override { return _web.ReadManifest(p_url); }
  Task<std::optional<std::string>> ReadChunk(std::string p_url) override {
    const std::shared_ptr<void> pending(&++_pending, [this](void*) { --_pending; });
    co_return co_await _web.ReadChunk(p_url);
  }
  Task<bool> Exists(std::string p_url) override { return _web.Exists(p_url); }

  /// Made once, on a thread of the server.
  std::string Chunk(std::int64_t p_index) {
    const std::scoped_lock lock(_chunksMutex);
    std::string& chunk = _chunks[p_index];
    const std::int64_t start = TestStream::Start + p_index * TestStream::ChunkMs;
    if (chunk.empty()) chunk = _match.Chunk(start, start + TestStream::ChunkMs);
    return chunk;
  }

  std::mutex _chunksMutex;
  std::map<std::int64_t, std::string> _chunks;
  std::atomic<std::uint32_t> _random = 1;
  SampleMatch _match{1, TestStream::Start};
  HttpTestServer _server;
  IStreamFiles& _web;
  int _pending = 0;
  int _framesOfWaiting = 0;

 public:
  TrackingApiManager& api;
  std::vector<std::int64_t> frames;
  int sought = 0;
};

/// Somebody plays for ten minutes, and can't leave the controls alone.
TEST_F(SampleMatchTest, ShowsEveryFrameOnceInOrderAndOnTime) {
  constexpr int minutes = 10;
  constexpr int stepsBetweenActions = 200;
  constexpr float speeds[] = {0.25f, 0.5f, 1, 2, 4, 8, -0.25f, -1, -4};
  double position = 0;  // where the clock has to be, by the test's own count
  float speed = 1;
  std::int64_t lastShown = 0;
  std::size_t shown = 0;

  const auto seek = [&](std::int64_t p_target) {
    frames.clear();
    sought = 0;
    if (shown == 0) {
      api.StartTracking("3D", TestStream::Start + p_target, 0, {}, PlaybackMode::Main);
    } else {
      api.SeekTracking("3D", TestStream::Start + p_target, PlaybackMode::Main);
    }
    while (sought == 0) Step();
    ASSERT_EQ(frames, std::vector{p_target});
    position = static_cast<double>(p_target);
  };
  const auto pauseAndStep = [&](bool p_forward) {
    api.PauseTracking("3D");
    frames.clear();
    for (int i = Roll(100); i > 0; --i) Step();
    ASSERT_TRUE(frames.empty()) << "something moved during a pause";
    const int steps = 1 + Roll(5);
    for (int i = 0; i < steps; ++i) p_forward ? api.NextFrame("3D") : api.PreviousFrame("3D");
    ASSERT_GE(static_cast<int>(frames.size()), steps - 1) << "one may only cross the border of a chunk";
    for (std::size_t i = 1; i < frames.size(); ++i) {
      ASSERT_EQ(frames[i] - frames[i - 1], p_forward ? FrameMs : -FrameMs);
    }
    position = static_cast<double>(Position());
    api.ResumeTracking("3D");
  };

  seek(50'000);
  for (int i = 1; i < minutes * 60 / StepSeconds; ++i) {
    if (!frames.empty()) lastShown = frames.back();
    if (i % stepsBetweenActions == 0) {
      const bool isNearAnEnd = position < 50'000 || position > Duration - 50'000;
      const int action = isNearAnEnd ? 0 : Roll(4);
      if (action == 0) seek(100'000 + Roll(500'000) / FrameMs * FrameMs);
      if (action == 1) api.SetSpeed("3D", speed = speeds[Roll(std::size(speeds))]);
      if (action >= 2) pauseAndStep(action == 2);
      if (HasFatalFailure()) return;
      if (!frames.empty()) lastShown = frames.back();
    }

    const std::int64_t before = Position();
    frames.clear();
    Step();
    position += StepSeconds * 1000 * speed;
    ASSERT_NEAR(static_cast<double>(Position()), position, 5);
    std::vector<std::int64_t> due = FramesBetween(before, Position());
    if (!due.empty() && due.front() == lastShown) due.erase(due.begin());  // it turned round with that one in view
    ASSERT_EQ(frames, due) << "step " << i << ", from " << before << " to " << Position() << " at speed " << speed;
    shown += frames.size();
  }
  EXPECT_GT(shown, 20'000u);
}

}  // namespace
}  // namespace orlax
