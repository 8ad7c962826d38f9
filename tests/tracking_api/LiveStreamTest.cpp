/*
 * Runs TrackingApiManager against a Socket.IO server in the same process and records the events
 * and frame times it reports. Open builds a session, registers the callbacks and then initializes
 * it; the server answers a new connection with the format, which decides whether the session
 * becomes ready. Send plays the part of the live source. The mixed sessions add a recording from
 * TestStream and check which of the two sources supplies the frames after a start, a seek or a
 * pause.
 */
#include <gmock/gmock.h>

#include "TestStream.h"
#include "engine/network/socket_io/SocketIoServer.h"
#include "support/TestWorld.h"
#include "tracking_api/TrackingApiManager.h"
#include "tracking_api/TrackingMixedLog.h"

namespace orlax {
namespace {

using testing::ElementsAre;

/// A live stream from a server of this machine.
class LiveStreamTest : public TestWorld {
 public:
  // The format is read when a client connects, not when the server is made, so a test can still
  // change it before Open.
  LiveStreamTest()
      : server({.connected = [this](const SocketIoPeer& p_peer) { p_peer.Emit("format", format); }}),
        api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    infos.socketPath = server.Url();
    infos.packetName = "packet";
    infos.trackingFormatName = "format";
    infos.timeout = 10;
  }
  // Registers before Initialize so that no event of the connection is missed. What comes in is
  // kept as plain names, which lets a test compare the whole order at once.
  void Open(TrackingType p_type) {
    api.Build({p_type, "Live"});
    api.Register("Live", TrackingEventType::ApiReady,
                 Callback<bool>([this](bool p_ready) { events.push_back(p_ready ? "ready" : "not ready"); }));
    api.Register("Live", TrackingEventType::ConnectionFailed, Callback<const ConnectionError&>([this](auto& p_error) {
                   events.push_back(NameOf(p_error.errorType));
                 }));
    // These events carry no data and can share one callback. It has to copy the loop variable,
    // which is gone by the time the event arrives.
    for (const auto event : {TrackingEventType::ConnectionSuccess, TrackingEventType::Started,
                             TrackingEventType::FirstDataReceived, TrackingEventType::Stopped}) {
      api.Register("Live", event, Callback<>([this, event] { events.push_back(NameOf(event)); }));
    }
    // Times are kept relative to the start of the stream, the same scale that Send takes.
    api.Register("Live", TrackingEventType::PacketReceived, Callback<const TrackingFramePtr&>([this](auto& p_frame) {
                   frames.push_back(p_frame->time - TestStream::Start);
                 }));
    api.Initialize("Live", infos);
  }
  // Looks at everything recorded so far, so an old event of the same name satisfies it at once.
  // Clear the events first when a new one is meant.
  bool WaitFor(std::string_view p_event) {
    return AdvanceUntil([&] { return std::ranges::count(events, p_event) > 0; });
  }
  // Needs a connected client, since at(0) throws without one. Wait for "ready" before sending.
  void Send(std::int64_t p_time) {
    const std::string frame = TestStream::EncodedFrame(TestStream::Start + p_time);
    server.Peers().at(0).Emit("packet", Value::ByteList(frame.begin(), frame.end()));
  }

  // Declared ahead of the server because the server's callback reads it: members are destroyed in
  // reverse order, so the text outlives the server.
  std::string format =
      R"({"tracking_format": "generic", "tracking_format_version": "3", "pitch_size": {"width": 23.77, "height": 10.97}})";
  SocketIoServer server;
  TrackingApiManager& api;
  ConnectionInfos infos;
  std::vector<std::string> events;
  std::vector<std::int64_t> frames;
};

TEST_F(LiveStreamTest, ShowsFramesAsTheyCome) {
  Open(TrackingType::Socket);
  ASSERT_TRUE(WaitFor("ready"));
  EXPECT_THAT(events, ElementsAre("ConnectionSuccess", "ready"));
  EXPECT_EQ(api.GetPitchSize("Live"), (Vector2{23.77f, 10.97f}));

  events.clear();
  api.PauseTracking("Live");  // there is nothing to pause yet
  api.StartTracking("Live", 0);
  std::vector<std::int64_t> sent;
  // Fifty frames 20 ms apart are sent in one go. All of them have to arrive, in order, though they
  // cover almost a second.
  for (int i = 0; i < 50; ++i) {
    sent.push_back(i * 20);
    Send(i * 20);
  }
  ASSERT_TRUE(AdvanceUntil([&] { return frames.size() == sent.size(); }));
  EXPECT_EQ(frames, sent);
  // The early pause left no event behind, and ConnectionSuccess is reported a second time once
  // data flows.
  EXPECT_THAT(events, ElementsAre("Started", "FirstDataReceived", "ConnectionSuccess"));

  events.clear();
  // Losing the connection is reported but doesn't end the session. Stopped comes from
  // StopTracking.
  server.Peers().at(0).Drop();
  ASSERT_TRUE(WaitFor("Disconnected"));
  api.StopTracking("Live");
  EXPECT_THAT(events, ElementsAre("Disconnected", "Stopped"));
}

TEST_F(LiveStreamTest, AnAddressThatCantBeReadFailsLikeAServerThatIsAway) {
  // Puts the unreadable address in place and keeps the good one for the second attempt.
  const std::string url = std::exchange(infos.socketPath, "not an address");
  Open(TrackingType::Socket);
  ASSERT_TRUE(WaitFor("Error"));
  infos.socketPath = url;
  // The failed session is initialized again without a new Build or Register, so its callbacks must
  // have survived the failure.
  api.Initialize("Live", infos);
  EXPECT_TRUE(WaitFor("ready"));
}

TEST_F(LiveStreamTest, AFormatThatCantBeReadMeansNotReady) {
  for (const char* unusable : {"no json", "{}", R"({"tracking_format": "odd", "tracking_format_version": 3})",
                               R"({"tracking_format": "generic", "tracking_format_version": 1})"}) {
    format = unusable;
    events.clear();
    Open(TrackingType::Socket);
    ASSERT_TRUE(WaitFor("not ready")) << unusable;
    // The next round builds a session of the same name.
    api.Delete("Live");
  }
  // The last of the four texts gets as far as looking for a parser for version 1, and the message
  // names that pair.
  EXPECT_EQ(CountLog("Cannot create parser with the following infos : Generic 1", LogLevel::Error), 1);
}

TEST_F(LiveStreamTest, AMixedSessionTakesTheSourceThatFits) {
  TestStream stream;  // two minutes of recording
  infos.chunkManifestPath = TestStream::ManifestUrl;
  infos.futurBufferSizeSeconds = infos.pastBufferSizeSeconds = 1;  // of sessions that have only that
  Open(TrackingType::Mixed);
  // With a recording a mixed session reports ready twice. Starting after the first would leave
  // open whether the recording can be used yet.
  ASSERT_TRUE(AdvanceUntil([&] { return std::ranges::count(events, "ready") == 2; }));

  const std::int64_t live = 118'000;
  api.StartTracking("Live", TestStream::Start + live);
  api.SetLogLevel(TrackingLogLevel::Graphic);
  const auto log = Scenes::Current().Find<TrackingMixedLog>();
  // After 0.3 s the position is still about 0.2 s short of this frame, so nothing may be shown.
  // When the frame does appear, the current time has to be close to its own.
  Send(live + 500);  // half a second ahead of the position: shown then
  Advance(0.3);
  EXPECT_TRUE(frames.empty());
  ASSERT_TRUE(AdvanceUntil([&] { return !frames.empty(); }));
  EXPECT_GT(log->LatestPacketInfos.CurrentDelay, 0);
  EXPECT_TRUE(log->CurrentSocketPacketToCompute.empty());
  EXPECT_NEAR(static_cast<double>(api.GetCurrentTimestamp("Live") - TestStream::Start), live + 500, 100);

  frames.clear();
  api.SeekTracking("Live", TestStream::Start + 30'000);
  Advance(10);
  // At 20 ms a frame, ten seconds hold 500. The limit leaves a tenth of that for loading.
  ASSERT_GT(frames.size(), 450u) << "it plays on from chunk to chunk";
  EXPECT_NEAR(static_cast<double>(frames.front()), 30'000, 50);
  EXPECT_EQ(log->CurrentTrackingType, TrackingType::Chunk);

  frames.clear();
  api.SeekTracking("Live", TestStream::Start + live);
  Advance(0.2);
  // Drops what was shown while the session changed its source, so that the one live frame stands
  // alone in the comparison.
  frames.clear();
  Send(live + 200);
  ASSERT_TRUE(AdvanceUntil([&] { return !frames.empty(); }));
  EXPECT_THAT(frames, ElementsAre(live + 200));
}

TEST_F(LiveStreamTest, AMixedSessionStaysLiveUntilItsRecordingIsKnown) {
  TestStream stream;
  // Without a manifest there is no recording to go back to. The seek below is then without effect,
  // and the position stays at the live end.
  stream.manifest.clear();
  infos.chunkManifestPath = TestStream::ManifestUrl;
  Open(TrackingType::Mixed);
  ASSERT_TRUE(WaitFor("ready"));
  api.StartTracking("Live", TestStream::Start + 118'000);
  api.SeekTracking("Live", TestStream::Start + 30'000);
  EXPECT_NEAR(static_cast<double>(api.GetCurrentTimestamp("Live") - TestStream::Start), 118'000, 100);
  Send(118'100);
  EXPECT_TRUE(AdvanceUntil([&] { return !frames.empty(); }));
}

TEST_F(LiveStreamTest, AMixedSessionResumesWhereItsLiveFramesAre) {
  TestStream stream;
  infos.chunkManifestPath = TestStream::ManifestUrl;
  Open(TrackingType::Mixed);
  ASSERT_TRUE(AdvanceUntil([&] { return std::ranges::count(events, "ready") == 2; }));
  api.StartTracking("Live", 0);  // as they come
  Send(118'000);
  ASSERT_TRUE(AdvanceUntil([&] { return !frames.empty(); }));

  api.PauseTracking("Live");
  // The start was given as 0, so the position has to come from the frame that was shown. If it
  // stayed at 0, the resumed session would be far from its live frames.
  EXPECT_NEAR(static_cast<double>(api.GetCurrentTimestamp("Live") - TestStream::Start), 118'000, 100);
  api.ResumeTracking("Live");
  Send(118'100);
  ASSERT_TRUE(AdvanceUntil([&] { return frames.size() == 2; }));
}

}  // namespace
}  // namespace orlax
