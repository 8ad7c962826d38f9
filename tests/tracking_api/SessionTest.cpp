#include <gmock/gmock.h>

#include "TestStream.h"
#include "support/TestWorld.h"
#include "tracking_api/ChunkLog.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SessionTest : public TestWorld {
 public:
  SessionTest() : api(SceneObject::Create("Tracking").AddComponent<TrackingApiManager>()) {
    infos.SetPath(TestStream::ManifestUrl);
    Build("3D");
  }
  void Build(const std::string& p_id) {
    api.Build({TrackingType::Chunk, p_id});
    api.Register(p_id, TrackingEventType::ApiReady,
                 Callback<bool>([this](bool p_ready) { events.push_back(p_ready ? "ready" : "not ready"); }));
    api.Register(p_id, TrackingEventType::ConnectionFailed,
                 Callback<const ConnectionError&>([this](const ConnectionError&) { events.push_back("failed"); }));
    for (const auto event : {TrackingEventType::ConnectionSuccess, TrackingEventType::FirstDataReceived}) {
      api.Register(p_id, event, Callback<>([this, event] { events.push_back(NameOf(event)); }));
    }
    api.Register(p_id, TrackingEventType::PacketReceived,
                 Callback<const TrackingFramePtr&>([this](const TrackingFramePtr&) { ++frames; }));
  }

  TestStream stream;
  TrackingApiManager& api;
  ConnectionInfos infos;
  std::vector<std::string> events;
  int frames = 0;
};

TEST_F(SessionTest, TellsItsFirstData) {
  api.Initialize("3D", infos);
  api.Initialize("3D", infos);  // prepared already
  Advance(0.1);
  EXPECT_THAT(events, ElementsAre("ready"));
  EXPECT_EQ(stream.requests[TestStream::ManifestUrl], 1);

  for (int i = 0; i < 2; ++i) {
    events.clear();
    api.StartTracking("3D", TestStream::Start);
    Advance(0.5);
    api.StopTracking("3D");
    if (i == 0) {
      EXPECT_THAT(events, ElementsAre("ConnectionSuccess", "FirstDataReceived"));
    } else {
      EXPECT_THAT(events, ElementsAre("FirstDataReceived")) << "it was connected all the time";
    }
  }
}

TEST_F(SessionTest, PlaysOnlyWhenItIsReady) {
  try {
    api.GetCurrentTimestamp("3D");
    FAIL() << "it had no manifest yet";
  } catch (const InvalidOperation& error) {
    EXPECT_STREQ(error.what(), "Error in Orlax Tracking Api : not ready when calling method : GetCurrntTimestamp");
  }

  EXPECT_EQ(api.GetSpeed("Rally"), 1);
  EXPECT_EQ(api.GetTimeRange("Rally"), std::nullopt);
  EXPECT_EQ(CountLog("thas was not build"), 0);
  api.SetLogLevel(TrackingLogLevel::Graphic);
  api.StopTracking("Rally");
  EXPECT_EQ(CountLog("thas was not build Rally"), 1);
}

TEST_F(SessionTest, AManifestThatCantBeUsedMeansNotReady) {
  const std::string good = stream.manifest;
  for (const std::string& manifest : {std::string(), std::string("version: 9"), good + "format: odd\n"}) {
    events.clear();
    stream.manifest = manifest;
    api.UpdateBuildOptions("3D", infos);
    Advance(0.2);
    EXPECT_THAT(events, ElementsAre("not ready"));
  }
  stream.manifest = good;
  events.clear();
  api.UpdateBuildOptions("3D", infos);
  Advance(0.1);
  EXPECT_THAT(events, ElementsAre("ready"));
}

TEST_F(SessionTest, TellsWhatTheManifestSays) {
  std::vector<std::optional<TimeRange>> ranges;
  api.Register("3D", TrackingEventType::TimeRangeUpdated,
               Callback<const std::optional<TimeRange>&>([&](auto& p_range) { ranges.push_back(p_range); }));
  api.Register("3D", TrackingEventType::TimeRangeUpdated, Callback<>([] { FAIL() << "this event has a parameter"; }));
  api.Initialize("3D", infos);
  Advance(0.1);
  const TimeRange whole{TestStream::Start, TestStream::Start + 120'000};
  EXPECT_THAT(ranges, ElementsAre(std::nullopt, whole));
  EXPECT_EQ(api.GetTimeRange("3D"), whole);
  EXPECT_EQ(api.GetPitchSize("3D"), (Vector2{23.77f, 10.97f}));
  EXPECT_EQ(api.TryGetManifestMetadata<std::string>("3D", "skeleton_type"), "Position");
  EXPECT_EQ(api.TryGetManifestMetadata<int>("3D", "skeleton_type"), std::nullopt);
}

TEST_F(SessionTest, SessionsLiveAndEndApart) {
  Build("Rally");
  api.Initialize("3D", infos);
  api.Initialize("Rally", infos);
  api.Delete("3D");  // while both wait for their manifests
  Advance(0.1);
  EXPECT_THAT(events, ElementsAre("ready"));
  EXPECT_TRUE(api.TrackingIdExistsAndIsReady("Rally"));
  EXPECT_FALSE(api.TrackingIdExists("3D"));

  // A listener may delete the session that calls it.
  api.StartTracking("Rally", TestStream::Start);
  api.Register("Rally", TrackingEventType::PacketReceived,
               Callback<const TrackingFramePtr&>([&](const TrackingFramePtr&) { api.Delete("Rally"); }));
  Advance(1);
  EXPECT_EQ(frames, 1);
}

TEST_F(SessionTest, EndsWithItsManager) {
  api.Initialize("3D", infos);
  Advance(0.1);
  api.StartTracking("3D", TestStream::Start);
  Advance(0.1);
  api.Object().Destroy();
  Advance(0.1);
  frames = 0;
  Advance(1);
  EXPECT_EQ(frames, 0);
}

TEST_F(SessionTest, SlowsDownAtTheLiveEdge) {
  const std::int64_t now = TestStream::Start + 60'000;
  clock.SetWall(now);
  stream.manifest.replace(stream.manifest.find("false"), 5, "true");
  stream.manifest.replace(stream.manifest.find("end: "), std::string::npos, "end: " + std::to_string(now) + "\n");
  int tooShort = 0;
  api.Register("3D", TrackingEventType::DelayTooShort, Callback<>([&] { ++tooShort; }));
  api.Initialize("3D", infos);
  Advance(0.1);
  EXPECT_NEAR(static_cast<double>(api.GetTimeRange("3D")->endTimestamp - now), -12'000, 200);

  api.StartTracking("3D", now - 20'000);
  api.SetSpeed("3D", 4);
  Advance(5);
  EXPECT_EQ(api.GetSpeed("3D"), 1);
  EXPECT_EQ(tooShort, 0);
  const int requests = stream.requests[TestStream::ManifestUrl];
  api.SeekTracking("3D", now + 30'000);
  Advance(4);
  EXPECT_GE(tooShort, 1);
  EXPECT_GT(stream.requests[TestStream::ManifestUrl], requests) << "it looks for news";
}

/// Writes down what is drawn, and clicks on one button.
class TestGui final : public IDebugGui {
 public:
  void Fill(const Rect& p_rect, const Color&) override { fills.push_back(p_rect); }
  void Box(const Rect&) override {}
  void Label(const Rect&, const std::string& p_text) override { texts.push_back(p_text); }
  bool Button(const Rect&, const std::string& p_text) override { return p_text == clicked; }
  float Slider(const Rect&, float p_value, float, float) override { return p_value; }
  std::string TextField(const Rect&, const std::string& p_text) override {
    texts.push_back(p_text);
    return typed.empty() ? p_text : std::exchange(typed, {});
  }

  std::vector<Rect> fills;
  std::vector<std::string> texts;
  std::string clicked;
  std::string typed;
};

TEST_F(SessionTest, DrawsItsBuffer) {
  api.Initialize("3D", infos);
  Advance(0.1);
  api.SetLogLevel(TrackingLogLevel::Graphic, "3D");
  const auto chunkLog = Scenes::Current().FindAll<ChunkLog>();
  ASSERT_EQ(chunkLog.size(), 1u);
  api.StartTracking("3D", TestStream::Start + 30'000);
  Advance(1);

  TestGui gui;
  chunkLog[0]->Draw(gui);
  EXPECT_EQ(gui.fills.front(), (Rect{10, 10, 520, 129}));
  EXPECT_EQ(gui.fills.size(), 1 + chunkLog[0]->PreparedChunks.size() + 1);
  EXPECT_NEAR(gui.fills.back().x + 1, 20 + 250, 0.01) << "the position is in the middle";

  gui.clicked = "Switch to Manual";
  chunkLog[0]->Draw(gui);
  EXPECT_EQ(chunkLog[0]->TimelineStartTimestamp, TestStream::Start);
  gui.clicked = "Show debug infos";
  gui.typed = "5000";
  chunkLog[0]->Draw(gui);
  EXPECT_EQ(chunkLog[0]->TimelineStartTimestamp, 5000);
  EXPECT_THAT(gui.texts, testing::Contains("Speed: 1"));

  api.SetLogLevel(TrackingLogLevel::None, "3D");
  EXPECT_FALSE(chunkLog[0]);
}

}  // namespace
}  // namespace orlax
