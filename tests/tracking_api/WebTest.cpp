/*
 * Plays a synthetic match from a local HTTP server through the tracking API in real time, while a
 * share of the chunk requests is refused. The fixture prepares the manifest and 20 chunks, then
 * notes the match time of each received frame and counts finished seeks. The test starts at three
 * places, waits for the seek, then speeds up and looks for gaps.
 */
#include <atomic>
#include <thread>

#include "TestStream.h"
#include "support/HttpTestServer.h"
#include "support/TestWorld.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

/// A stream on a server of this machine. Time passes as fast as it does outside.
class WebTest : public TestWorld {
 public:
  WebTest() : api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    server.Answer("/match/manifest.yaml", {.body = TestStream::Manifest(120'000)});
    for (int i = 0; i < 20; ++i) {
      const std::int64_t start = TestStream::Start + i * TestStream::ChunkMs;
      server.Answer("/match/chunks/" + std::to_string(i) + ".bin",
                    [this, chunk = TestStream::Chunk(start, start + TestStream::ChunkMs)](const auto&) {
                      // The count runs across all chunks, so requests 0, 5, 10 and so on get a 503
                      // whichever chunk they ask for, and a repeated request usually succeeds.
                      const bool fails = failsOften && requests++ % 5 == 0;
                      return HttpTestServer::Reply{.status = fails ? 503 : 200, .body = fails ? "" : chunk};
                    });
    }
    api.Build({TrackingType::Chunk, "3D"});
    api.Register("3D", TrackingEventType::PacketReceived, Callback<const TrackingFramePtr&>([this](auto& p_frame) {
                   frames.push_back(p_frame->time - TestStream::Start);
                 }));
    api.Register("3D", TrackingEventType::FinishedSeeking, Callback<std::int64_t>([this](auto) { ++sought; }));
    ConnectionInfos infos;
    infos.SetPath(server.Url("/match/manifest.yaml"));
    api.Initialize("3D", infos);
  }
  void RealFrame() {
    constexpr double seconds = 1.0 / 60;
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    Frame(seconds);
  }

  HttpTestServer server;
  TrackingApiManager& api;
  std::atomic<bool> failsOften = true;
  std::atomic<int> requests = 0;
  std::vector<std::int64_t> frames;
  int sought = 0;
};

TEST_F(WebTest, PlaysFromAServerThatFailsOften) {
  ASSERT_TRUE(AdvanceUntil([&] { return api.TrackingIdExistsAndIsReady("3D"); }));
  for (const std::int64_t start : {5'000, 60'000, 17'900}) {
    frames.clear();
    sought = 0;
    api.StartTracking("3D", TestStream::Start + start, 0, {}, PlaybackMode::Main);
    while (sought == 0) RealFrame();
    api.SetSpeed("3D", 8);
    for (int i = 0; i < 60; ++i) RealFrame();
    ASSERT_EQ(frames.front(), start);
    // 60 frames of 1/60 s at speed 8 cover about 8 s of match, which is 400 frames 20 ms apart;
    // 350 leaves room for a slow start.
    EXPECT_GT(frames.size(), 350u);
    // A step of exactly 20 ms proves that a refused chunk led to no lost, repeated or reordered
    // frame.
    for (std::size_t i = 1; i < frames.size(); ++i) ASSERT_EQ(frames[i], frames[i - 1] + 20);
  }
}

}  // namespace
}  // namespace orlax
