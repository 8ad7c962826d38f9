/*
 * Checks the life of tracking sessions, from build and manifest through play to deletion, and the
 * display of their buffer, all against a stream in memory. The fixture builds one session, "3D",
 * and writes most of what it reports into one list of events, while packets are only counted.
 * Tests change the stream's manifest, let the test clock run with Advance, and compare the events.
 * A session needs Build before Initialize, and has to be ready before StartTracking.
 */
#include <gmock/gmock.h>

#include "TestStream.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "support/TestWorld.h"
#include "tracking_api/ChunkLog.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SessionTest : public TestWorld {
 public:
  // The body runs after all members exist, which the listeners need, as they write to events and
  // frames. The stream is declared before api, so it has taken the place of the stream files
  // before the manager is created.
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
      // The name of the session isn't noted, so two sessions that were built this way write into
      // the same list.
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
      // The connection belongs to the session and outlives a stop, so only the first of the two
      // starts tells of it. First data is told at each start.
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

  // An id that was never built gives defaults instead of an exception. These two calls leave no
  // line in the log; after the level is raised, StopTracking leaves exactly one.
  EXPECT_EQ(api.GetSpeed("Rally"), 1);
  EXPECT_EQ(api.GetTimeRange("Rally"), std::nullopt);
  EXPECT_EQ(CountLog("thas was not build"), 0);
  api.SetLogLevel(TrackingLogLevel::Graphic);
  api.StopTracking("Rally");
  EXPECT_EQ(CountLog("thas was not build Rally"), 1);
}

TEST_F(SessionTest, AManifestThatCantBeUsedMeansNotReadyYet) {
  const std::string good = stream.manifest;
  // One manifest that can't be had, as the stream returns nothing for an empty one, one with
  // another version and one with another format. Each failure has to leave the session open for a
  // new Initialize, unlike success, after which a second call does nothing.
  for (const std::string& manifest : {std::string(), std::string("version: 9"), good + "format: odd\n"}) {
    events.clear();
    stream.manifest = manifest;
    api.Initialize("3D", infos);
    Advance(0.2);
    EXPECT_THAT(events, ElementsAre("not ready"));
  }
  stream.manifest = good;
  events.clear();
  api.Initialize("3D", infos);
  Advance(0.1);
  EXPECT_THAT(events, ElementsAre("ready"));
}

TEST_F(SessionTest, TellsWhatTheManifestSays) {
  std::vector<std::optional<TimeRange>> ranges;
  api.Register("3D", TrackingEventType::TimeRangeUpdated,
               Callback<const std::optional<TimeRange>&>([&](auto& p_range) { ranges.push_back(p_range); }));
  // A listener whose signature doesn't fit the event has to stay silent; a call would fail the
  // test.
  api.Register("3D", TrackingEventType::TimeRangeUpdated, Callback<>([] { FAIL() << "this event has a parameter"; }));
  api.Initialize("3D", infos);
  Advance(0.1);
  const TimeRange whole{TestStream::Start, TestStream::Start + 120'000};
  // The range is first told as empty, then as the 120 s that the stream lasts by default.
  EXPECT_THAT(ranges, ElementsAre(std::nullopt, whole));
  EXPECT_EQ(api.GetTimeRange("3D"), whole);
  EXPECT_EQ(api.GetPitchSize("3D"), (Vector2{23.77f, 10.97f}));
  EXPECT_EQ(api.TryGetManifestMetadata<std::string>("3D", "skeleton_type"), "Position");
  // The value is text, so asking for a number gives nothing rather than an error.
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
  // Build registered the counting listener before this one, so the first packet is counted and
  // then ends the session. A second of play would otherwise bring about 50 frames, one every 20
  // ms.
  api.Register("Rally", TrackingEventType::PacketReceived,
               Callback<const TrackingFramePtr&>([&](const TrackingFramePtr&) { api.Delete("Rally"); }));
  Advance(1);
  EXPECT_EQ(frames, 1);
}

TEST_F(SessionTest, AListenerMayDeleteItsSessionBeforeItIsReadyOrWhenItStops) {
  api.Register("3D", TrackingEventType::TimeRangeUpdated, Callback<const std::optional<TimeRange>&>([&](auto& p_range) {
                 // The first call has no range yet, so the session is deleted when the manifest's
                 // range comes. After that it may not tell that it is ready.
                 if (p_range) api.Delete("3D");
               }));
  api.Initialize("3D", infos);
  Advance(0.1);
  EXPECT_FALSE(api.TrackingIdExists("3D"));
  EXPECT_THAT(events, IsEmpty());

  Build("Rally");
  // If the Delete below raises Stopped, this listener calls Delete again for the same session
  // while the first call is still at work.
  api.Register("Rally", TrackingEventType::Stopped, Callback<>([&] { api.Delete("Rally"); }));
  api.Initialize("Rally", infos);
  Advance(0.1);
  api.Delete("Rally");
  EXPECT_FALSE(api.TrackingIdExists("Rally"));
}

TEST_F(SessionTest, EndsWithItsManager) {
  api.Initialize("3D", infos);
  Advance(0.1);
  api.StartTracking("3D", TestStream::Start);
  Advance(0.1);
  // From here on api refers to a component of a destroyed object and may not be used. Frames from
  // the next 0.1 s are forgiven; after that none may come.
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
  // Everything from the end on is replaced, which works because it is the manifest's last line.
  // Only the manifest says live: stream.isLive stays false, so chunks later than the wall clock
  // are served too.
  stream.manifest.replace(stream.manifest.find("end: "), std::string::npos, "end: " + std::to_string(now) + "\n");
  int tooShort = 0;
  api.Register("3D", TrackingEventType::DelayTooShort, Callback<>([&] { ++tooShort; }));
  api.Initialize("3D", infos);
  Advance(0.1);
  // The range ends 12 s, or two chunks, behind the wall clock. The tolerance covers the 0.1 s that
  // have passed since now.
  EXPECT_NEAR(static_cast<double>(api.GetTimeRange("3D")->endTimestamp - now), -12'000, 200);

  // This is 8 s before the end of the range. At speed 4 the gap shrinks by 3 s each second if the
  // end moves with the clock, so it is used up after about 2.7 of the 5 s.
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

TEST_F(SessionTest, DrawsItsBuffer) {
  api.Initialize("3D", infos);
  Advance(0.1);
  api.SetLogLevel(TrackingLogLevel::Graphic, "3D");
  const Ref<ChunkLog> chunkLog = Scenes::Current().Find<ChunkLog>();
  ASSERT_TRUE(chunkLog);
  api.StartTracking("3D", TestStream::Start + 30'000);
  Advance(1);

  const auto texts = [] {
    std::vector<std::string> found;
    for (const auto& label : Scenes::Current().FindAll<Label>()) found.push_back(label->Text());
    return found;
  };
  const auto click = [&](const char* p_text) {
    for (const auto& button : Scenes::Current().FindAll<Button>()) {
      // Buttons are found by the text they show, so a click on a text that isn't there does
      // nothing and the expectation after it fails.
      if (button->Object().GetComponentInTree<Label>()->Text() == p_text) button->Clicked.Raise();
    }
    Advance(0.04);
  };
  /// Left edges and widths of what is filled with a colour.
  const auto fills = [](const Color& p_color) {
    std::vector<std::pair<float, float>> found;
    for (const auto& picture : Scenes::Current().FindAll<Picture>()) {
      const Rectangle& place = picture->GetRectangle();
      if (picture->GetColor() == p_color) found.emplace_back(place.AnchoredPosition().x, place.Size().x);
    }
    return found;
  };
  EXPECT_THAT(fills(chunkLog->BackgroundColor), ElementsAre(std::pair(10, 520)));
  EXPECT_THAT(fills({1, 0, 0, 1}), ElementsAre(std::pair(20 + 250 - 1, 2))) << "the position is in the middle";
  // The bar starts at 20 and is 500 wide for 60 s. After 1 s of play the position is near 31'000,
  // so the view starts near 1'000 and the chunk from 30'000 lies 29 s into it: 29 / 60 * 500 =
  // 242, and 6 s are 50 wide.
  EXPECT_THAT(fills({0.2f, 0.6f, 1, 0.6f}), ElementsAre(testing::Pair(testing::FloatNear(20 + 242, 1), 50)))
      << "the chunk that plays lasts 6 of the 60 s in view";
  EXPECT_THAT(texts(), testing::IsSupersetOf({"Switch to Manual", "30000 ms", "Show debug infos"}));

  click("Switch to Manual");
  const std::string start = std::to_string(TestStream::Start);
  EXPECT_THAT(texts(), testing::IsSupersetOf({std::string("Switch to Auto"), start}));
  // With all 120 s on the same width, 30 s become 125 and 6 s become 25.
  EXPECT_THAT(fills({0.2f, 0.6f, 1, 0.6f}), ElementsAre(std::pair(20 + 125, 25))) << "of all 120 s";
  click("Show debug infos");
  EXPECT_THAT(texts(), testing::Contains("Speed: 1"));

  api.SetLogLevel(TrackingLogLevel::None, "3D");
  EXPECT_FALSE(chunkLog);
}

}  // namespace
}  // namespace orlax
