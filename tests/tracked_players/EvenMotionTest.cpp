/*
 * Plays a made-up recording through the real stream reader and compares where the runner, his
 * joints and the ball are shown with where they were at that moment. Recording writes its manifest
 * and chunks on demand from a few replaceable functions, so a test shapes the motion first and
 * then calls Open. The tests cover steady steps at several rates, gaps and jumps that must not be
 * smoothed over, short absences that must be, and the ball's streak after a seek.
 */
#include "engine/render/LineRenderer.h"
#include "sample_match/FrameEncoder.h"
#include "tracked_players/PlayersOnCourt.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {
namespace {

/// A recording of somebody who runs along the court while a ball flies across it. Times count from its start.
class Recording final : public IStreamFiles {
 public:
  // ChunkMs has to agree with the "chunk" entry in the manifest, since ReadChunk derives the times
  // of a file from it.
  static constexpr std::int64_t Start = 1'700'000'000'000, Length = 60'000, ChunkMs = 6000;
  static constexpr float Speed = 7, BallSpeed = 30;  // metres a second

  // Registers this very object as the source of files, so it has to outlive the stream that reads
  // from it.
  Recording() : _figure(SampleMatch().FrameAt(SampleMatch::DefaultStart + 20'000)) { UseStreamFiles(*this); }

  SampleFrame At(std::int64_t p_time) const {
    SampleFrame frame = _figure;
    frame.time = Start + p_time;
    frame.people.resize(1);
    SampleFrame::Person& runner = frame.people.front();
    const Vector3 way{place(p_time), 0, 0};
    // Centroid and joints are moved by the same way, so the pose stays rigid and each joint runs
    // as fast as the whole body.
    runner.centroid += way;
    for (auto& joint : runner.joints) joint.position += way;
    frame.hasBall = true;
    frame.ball = {0, 1, ballPlace(p_time)};
    return frame;
  }

  std::int64_t frameMs = SampleMatch::FrameMilliseconds;
  std::function<bool(std::int64_t p_time)> isRecorded = [](std::int64_t) { return true; };
  std::function<bool(std::int64_t p_time)> isRunnerSeen = [](std::int64_t) { return true; };
  std::function<float(std::int64_t p_time)> place = [](std::int64_t p_time) {
    return static_cast<float>(p_time) * 0.001f * Speed;
  };
  std::function<float(std::int64_t p_time)> ballPlace = [](std::int64_t p_time) {
    return static_cast<float>(p_time) * 0.001f * BallSpeed;
  };

 private:
  Task<std::optional<std::string>> ReadManifest(std::string) override {
    co_return "version: 3\nlive: false\nchunk: 6000\nformat: generic\nformat_version: 3\nsegment_path: $Index$\n"
              "metadata:\n  skeleton_type: None\nstart: " +
        std::to_string(Start) + "\nend: " + std::to_string(Start + Length) + "\n";
  }
  Task<ChunkFile> ReadChunk(std::string p_url, int, bool) override {
    // The last part of the address is the index of the chunk: index 2 covers 12,000 up to but not
    // including 18,000, so no frame is in two files.
    const std::int64_t from = std::stoll(p_url.substr(p_url.rfind('/') + 1)) * ChunkMs;
    std::string chunk;
    for (std::int64_t time = from; time < from + ChunkMs; time += frameMs) {
      // A time that isn't recorded gives no frame at all, whereas an unseen runner leaves a frame
      // that still has the ball.
      if (!isRecorded(time)) continue;
      SampleFrame recorded = At(time);
      if (!isRunnerSeen(time)) recorded.people.clear();
      const std::string frame = sample::EncodeFrame(recorded, {});
      // Each frame is preceded by its size in four bytes, the lowest first: 300 becomes 44, 1, 0,
      // 0.
      for (int shift = 0; shift < 32; shift += 8) chunk.push_back(static_cast<char>(frame.size() >> shift));
      chunk += frame;
    }
    co_return ChunkFile{std::make_shared<const std::string>(std::move(chunk))};
  }
  void ForgetChunk(const std::string&) override {}
  Task<bool> Exists(std::string) override { co_return true; }

  SampleFrame _figure;
};

class EvenMotionTest : public PlayersOnCourt {
 public:
  EvenMotionTest() { hasStream = true; }
  // Returns once somebody stands on the pitch. Changes to the recording belong before it, as
  // chunks that are already read don't change.
  void Open(std::int64_t p_from) {
    ConnectionInfos infos;
    infos.SetPath("http://test/run/manifest.yaml");
    tracking->Initialize("3D", infos);
    while (!tracking->TrackingIdExistsAndIsReady("3D")) Frame();
    tracking->StartTracking("3D", Recording::Start + p_from, 0, {}, PlaybackMode::Main);
    while (controller->GetPlayersOnPitchCount() == 0) Frame();
  }
  const TrackingPlayerSkeleton& Runner() const { return *controller->GetPlayers().at(0).As<TrackingPlayerSkeleton>(); }
  // Taking away the centroid at time 0 leaves the way he has run, which can be compared with
  // run.place as long as that starts at 0.
  float RunnersPlace() const { return Runner().Object().LocalPosition().x - run.At(0).people[0].centroid.x; }
  float BallsPlace() const { return controller->TryGetCurrentBall()->Object().LocalPosition().z; }

  Recording run;
};

struct Pace {
  std::int64_t frameMs;
  int pictures;  // a second
  float speed;
};
void PrintTo(const Pace& p_pace, std::ostream* p_stream) {
  *p_stream << "a frame in " << p_pace.frameMs << " ms, " << p_pace.pictures << " pictures, speed " << p_pace.speed;
}

class EvenPaceTest : public EvenMotionTest, public testing::WithParamInterface<Pace> {};

TEST_P(EvenPaceTest, EachPictureMovesEverybodyOnByTheSameWay) {
  const auto& [frameMs, pictures, speed] = GetParam();
  run.frameMs = frameMs;
  // Played backwards, the recording needs room before the starting point, so that run begins at 50
  // seconds.
  Open(speed > 0 ? 0 : 50'000);
  Advance(4);  // until his size is known
  tracking->SetSpeed("3D", speed);
  const auto places = [&] {
    const ISkeletonPlayerController& avatar = *Runner().SkeletonController();
    return std::array{RunnersPlace(), avatar.GetAvatarBonePositionTransform(Joint::Head)->Position().x,
                      avatar.GetAvatarBonePositionTransform(Joint::RightAnkle)->Position().x,
                      avatar.GetAvatarBonePositionTransform(Joint::HeldObject)->Position().x, BallsPlace()};
  };
  // One picture at the new speed and rate passes before the first comparison, so that no step
  // mixes the old pace with the new.
  Frame(1.0 / pictures);
  auto before = places();
  for (int i = 0; i < 8 * pictures; ++i) {  // across two changes of chunk
    Frame(1.0 / pictures);
    const auto now = places();
    for (std::size_t part = 0; part < now.size(); ++part) {
      // The ball is the last of the parts and has its own speed. At speed 1 and 60 pictures the
      // runner's step is 7 / 60, about 0.117 metres, and may be off by 5 percent. Backwards the
      // step is negative, hence the absolute value in the tolerance.
      const float step =
          (part + 1 < now.size() ? Recording::Speed : Recording::BallSpeed) * speed / static_cast<float>(pictures);
      ASSERT_NEAR(now[part] - before[part], step, std::abs(step) * 0.05f) << "part " << part << ", picture " << i;
    }
    before = now;
  }
}

INSTANTIATE_TEST_SUITE_P(Paces, EvenPaceTest,
                         testing::Values(Pace{20, 60, 1}, Pace{20, 120, 1}, Pace{40, 60, 1}, Pace{40, 120, 1},
                                         Pace{20, 60, 0.25f}, Pace{20, 60, 2}, Pace{40, 60, -1}));

TEST_F(EvenMotionTest, NobodyGoesAWayThatWasNotRecorded) {
  // The ball turns within a frame, the runner isn't seen for a while, and then he stands elsewhere at once.
  run.ballPlace = [](std::int64_t p_time) { return std::abs(static_cast<float>(p_time - 4000)) * 0.001f * 40; };
  run.isRecorded = [](std::int64_t p_time) { return p_time < 5000 || p_time >= 5200; };
  run.place = [](std::int64_t p_time) {
    return static_cast<float>(p_time) * 0.001f * Recording::Speed - (p_time < 6500 ? 0 : 10);
  };
  Open(3000);
  const auto playedAt = [&] { return tracking->GetCurrentTimestamp("3D") - Recording::Start; };
  // Whole-number division gives the last recorded frame at or before the time played: with 20 ms
  // frames, 5013 becomes 5000.
  const auto recorded = [&] { return playedAt() / run.frameMs * run.frameMs; };
  // Time 5100 is shown as 4980, the last frame before the gap. Time 6490 is shown as 6480, because
  // sliding towards 6500 would take him through the ten metres that he never ran.
  const auto shownAt = [](std::int64_t p_time) {  // in the gap all stand, and nobody jumps little by little
    return p_time >= 4980 && p_time < 5200 ? 4980 : p_time >= 6480 && p_time < 6500 ? 6480 : p_time;
  };
  float nearest = 1;
  for (std::int64_t time = playedAt(); time < 7000; time = playedAt()) {
    SCOPED_TRACE(time);
    ASSERT_NEAR(RunnersPlace(), run.place(shownAt(time)), 0.01f);
    // Only the runner jumps at 6500, so from 6000 on the ball is expected to move without a stop.
    ASSERT_NEAR(BallsPlace(), run.ballPlace(time < 6000 ? shownAt(time) : time), 0.05f);
    nearest = std::min(nearest, BallsPlace());
    Frame(1.0 / 120);
  }
  // At 40 metres a second and 120 pictures the ball moves a third of a metre per picture, so one
  // picture has to come within about 0.17 of the turn.
  EXPECT_LT(nearest, 0.2f);  // it gets to where it turns

  tracking->PauseTracking("3D");
  Frame();
  // Paused, the runner stands exactly where a frame was recorded and no longer between two.
  EXPECT_NEAR(RunnersPlace(), run.place(recorded()), 0.001f);
  const std::int64_t paused = recorded();
  tracking->NextFrame("3D");
  Frame();
  EXPECT_NEAR(RunnersPlace(), run.place(paused + run.frameMs), 0.001f);
  tracking->SeekTracking("3D", Recording::Start + 10'010);
  Frame();
  EXPECT_NEAR(RunnersPlace(), run.place(10'000), 0.001f);
}

TEST_F(EvenMotionTest, WhoIsMissingInASingleFrameRunsOn) {
  // The frame at 4000 exists but lacks the runner, so he has to be carried on from the one before
  // it to the one after.
  run.isRunnerSeen = [](std::int64_t p_time) { return p_time != 4000; };
  Open(3900);
  const auto playedAt = [&] { return tracking->GetCurrentTimestamp("3D") - Recording::Start; };
  for (std::int64_t time = playedAt(); time < 4100; time = playedAt()) {
    ASSERT_NEAR(RunnersPlace(), run.place(time), 0.01f) << time;
    Frame(1.0 / 120);
  }
}

TEST_F(EvenMotionTest, WhoIsSeenLessOftenThanTheBallRunsOnAcrossFiles) {
  // He is seen at 60, 160 and so on, every 100 ms. Between 5960 and 6060 lies the change of file
  // at 6000, so his next place has to come from the following chunk.
  run.isRunnerSeen = [](std::int64_t p_time) { return (p_time + 40) % 100 == 0; };
  Open(5000);
  const auto playedAt = [&] { return tracking->GetCurrentTimestamp("3D") - Recording::Start; };
  for (std::int64_t time = playedAt(); time < 7000; time = playedAt()) {
    ASSERT_NEAR(RunnersPlace(), run.place(time), 0.01f) << time;
    Frame(1.0 / 120);
  }
}

TEST_F(EvenMotionTest, NoStreakLeadsToTheBallOfAnotherPoint) {
  Open(0);
  auto& trail = SceneObject::Create("Trail", &controller->TryGetCurrentBall()->Object()).AddComponent<TrailRenderer>();
  const auto length = [&] { return trail.WorldBounds().Size().z; };
  Advance(0.5);
  // In half a second the ball flies 15 metres, of which the streak has to cover more than 12.
  EXPECT_GT(length(), 0.4f * Recording::BallSpeed);
  tracking->SeekTracking("3D", Recording::Start + 4000);  // which is loaded already
  Advance(0.1);
  // The ball flies 3 metres in the 0.1 seconds after the seek, within the 6 allowed. A streak
  // joined across the jump, from about 15 to 120, would be some hundred metres long.
  EXPECT_LT(length(), 0.2f * Recording::BallSpeed);
}

}  // namespace
}  // namespace orlax
