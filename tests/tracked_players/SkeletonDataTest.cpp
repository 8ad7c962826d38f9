/*
 * Checks what happens to tracked skeletons on their way to an avatar: which are refused, how
 * joints are smoothed, how the size of a person is found and how single bones are turned. Most
 * tests feed packets made from Body, an upright figure whose size, shoulders and tilt can be
 * varied. The validators, the smoother and the size remember earlier packets, so the order of the
 * calls within a test matters.
 */
#include "tracked_players/SkeletonFixture.h"
#include "tracked_players/TrackingPlayersOptions.h"
#include "tracked_players/skeleton/Joints.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"
#include "tracked_players/skeleton/SkeletonPlayerSize.h"
#include "tracked_players/skeleton/SkeletonUtils.h"

namespace orlax {
namespace {

/// Somebody upright. Shin, thigh and trunk add up to 1.4 times the size.
std::map<int, Vector3> Body(float p_size = 1, float p_shoulders = 0.4f, float p_tilt = 0) {
  // Tilts just the trunk about the hips; the leg stays upright.
  const Quaternion tilt = Quaternion::AngleAxis(p_tilt, Vector3::Forward());
  const auto trunk = [&](float p_side, float p_up) {
    return Vector3{0, 0.9f, 0} * p_size + tilt * (Vector3{p_side, p_up, 0} * p_size);
  };
  // The size scales everything, the width of the shoulders included: Body(0.4f, 1) has shoulders
  // of 0.4 m and a sum of 0.56 m. The right leg is missing on purpose of brevity for all users of
  // this figure.
  return {{Joint::Neck, trunk(0, 0.52f)},
          {Joint::RightShoulder, trunk(p_shoulders / 2, 0.5f)},
          {Joint::LeftShoulder, trunk(-p_shoulders / 2, 0.5f)},
          {Joint::Hips, trunk(0, 0)},
          {Joint::LeftHip, Vector3{-p_shoulders / 2, 0.9f, 0} * p_size},
          {Joint::LeftKnee, Vector3{-p_shoulders / 2, 0.45f, 0} * p_size},
          {Joint::LeftAnkle, Vector3{-p_shoulders / 2, 0, 0} * p_size}};
}

class ValidatorTest : public TestWorld {
 public:
  void SetUp() override {
    validator.Init([this](bool p_visible) { shown.push_back(p_visible); }, SkeletonType::Position, {});
  }
  // The joints stay the same from call to call unless given, so mostly the place along x makes the
  // difference.
  bool Check(float p_x, const std::map<int, Vector3>& p_joints = Body()) {
    return validator.IsDataValid(PacketOf({p_x, 0.9f, 0}, p_joints));
  }
  DefaultSkeletonDataValidator validator;
  // Receives one entry for each call of the visibility callback.
  std::vector<bool> shown;
};

TEST_F(ValidatorTest, RejectsWhatNoBodyDoes) {
  EXPECT_TRUE(Check(0));
  EXPECT_FALSE(Check(0)) << "frozen";
  EXPECT_TRUE(Check(2.0f)) << "the longest step";
  // 2.02 from the last accepted place, just over the step of 2.0 that was allowed.
  EXPECT_FALSE(Check(4.02f)) << "a jump";
  // Small steps do not help right after a jump: five packets are refused, and the next one is
  // taken wherever it is.
  for (int i = 0; i < 5; ++i) EXPECT_FALSE(Check(4.1f + 0.01f * static_cast<float>(i))) << "still suspicious";
  EXPECT_TRUE(Check(9)) << "a new start";
  EXPECT_FALSE(Check(9.1f, Body(1, 0.22f))) << "narrow shoulders";
  EXPECT_FALSE(Check(9.2f, Body(0.4f, 1))) << "a dwarf";
  auto incomplete = Body();
  incomplete.erase(Joint::LeftShoulder);
  EXPECT_FALSE(Check(9.3f, incomplete));
  // A body refused for its shape does not make the following ones suspicious, unlike a jump.
  EXPECT_TRUE(Check(9.4f));
  EXPECT_FALSE(Check(9.5f, Body(1, 0.4f, 50))) << "falls over at once";
}

TEST_F(ValidatorTest, KnownSizeMustStay) {
  // Body(1.1f) measures 1.54 and is near enough to 1.4, Body(0.7f) with 0.98 is not.
  validator.SetAvatarSize(1.4f);
  EXPECT_TRUE(Check(0, Body(1.1f)));
  EXPECT_FALSE(Check(0.1f, Body(0.7f)));
}

TEST_F(ValidatorTest, HidesAfterFiveBadFramesOfSixty) {
  for (int i = 0; i < 4; ++i) validator.UpdateFrameHistory(false);
  EXPECT_TRUE(shown.empty());
  validator.UpdateFrameHistory(false);
  EXPECT_EQ(shown, std::vector{false});
  // Five bad and 55 good frames fill the window of sixty, so all the bad ones still count and
  // nothing is reported.
  for (int i = 0; i < 55; ++i) validator.UpdateFrameHistory(true);
  EXPECT_EQ(shown.size(), 1u);
  validator.UpdateFrameHistory(true);  // the first bad one leaves the window
  EXPECT_EQ(shown, (std::vector{false, true}));
}

TEST_F(ValidatorTest, TennisAsksOnlyForTheLeftSide) {
  AlwaysValidateSkeletonDataValidator tennis;
  auto joints = Body();
  EXPECT_TRUE(tennis.IsDataValid(PacketOf({}, joints)));
  // The default validator would refuse the same packet here.
  EXPECT_TRUE(tennis.IsDataValid(PacketOf({}, joints))) << "also frozen";
  joints.erase(Joint::LeftShoulder);
  EXPECT_FALSE(tennis.IsDataValid(PacketOf({}, joints)));
}

TEST_F(SkeletonFixture, SmootherAveragesFiveOffsetsFromTheBody) {
  DefaultSkeletonSmoother smoother;
  smoother.SetAvatarInfos(SceneObject::Create("Avatar", entity.Get()), {});
  std::optional<Vector3> smoothed;
  for (int i = 1; i <= 6; ++i) {
    const float way = static_cast<float>(i);
    // The body moves along with the wrist, so the offset between them is just (0, way, 0).
    entity->SetLocalPosition({way * 10, 0, 0});
    smoothed = smoother.GetJointPos(Joint::RightWrist, Vector3{way * 10, way, 0});
    if (i == 1) {
      EXPECT_EQ(*smoothed, Vector3(10, 1, 0));
    }
  }
  // Averaging places in place of offsets would give an x of 40, the mean of 20 to 60, and the
  // wrist would trail behind the body.
  EXPECT_EQ(*smoothed, Vector3(60, 4, 0));  // the mean of 2 to 6, where the body is now
  EXPECT_EQ(*smoother.GetJointPos(Joint::RightKnee, Vector3(7, 7, 7)), Vector3(7, 7, 7));
  // A missing joint stays missing, even though earlier offsets are stored.
  EXPECT_FALSE(smoother.GetJointPos(Joint::RightWrist, std::nullopt));
}

// --- Size

struct SizeTest : SkeletonFixture {
  // The callbacks write to this fixture, so it has to outlive the size that is built from them.
  SkeletonPlayerSize::InitInfos Infos() {
    SkeletonPlayerSize::InitInfos infos;
    infos.ReadyEvent = [this] { ++ready; };
    infos.SizeChangedEvent = [this](float p_size) { sizes.push_back(p_size); };
    infos.PitchTransform = pitch->root;
    return infos;
  }
  int ready = 0;
  std::vector<float> sizes;
};

TEST_F(SizeTest, IsKnownAfterSixtyBodiesAndRefinedNowAndThen) {
  SkeletonPlayerSize size(Infos());
  EXPECT_EQ(size.GetSize(), 0);
  EXPECT_EQ(CountLog("Getting skeleton size but size is not ready. Returning 0", LogLevel::Warning), 1);
  const Skeleton body = PacketOf({}, Body()).skeleton;
  // A size of 2.8 is not counted, otherwise the 59 bodies that follow would already complete the
  // sixty.
  size.ComputeSizeOnPacketReceived(PacketOf({}, Body(2)).skeleton);  // no human
  for (int i = 0; i < 59; ++i) size.ComputeSizeOnPacketReceived(body);
  EXPECT_EQ(ready, 0);
  size.ComputeSizeOnPacketReceived(body);
  EXPECT_EQ(ready, 1);
  EXPECT_NEAR(size.GetSize(), 1.4f, 1e-4f);
  // Brings the calls to 250, the refused body included, without a second report.
  for (int i = 61; i < 250; ++i) size.ComputeSizeOnPacketReceived(body);
  EXPECT_EQ(sizes.size(), 1u);
  size.ComputeSizeOnPacketReceived(body);  // the 251st
  EXPECT_EQ(sizes.size(), 2u);
}

TEST_F(SizeTest, StreamsMayBringTheSize) {
  SkeletonPlayerSize size(Infos());
  Skeleton body = PacketOf({}, Body()).skeleton;
  body.size = 1.5f;
  size.ComputeSizeOnPacketReceived(body);
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(size.GetSize(), 1.5f);
  body.size.reset();
  // Enough bodies for several measurements, but a size that came with the stream is not replaced
  // by a measured one.
  for (int i = 0; i < 600; ++i) size.ComputeSizeOnPacketReceived(body);
  EXPECT_EQ(sizes, std::vector{1.5f});
}

TEST_F(SizeTest, LimbsGetTheTrackedLengths) {
  SkeletonPlayerController& avatar = MakeAvatar();
  const auto shin = [&] {
    return Distance(avatar.GetAvatarBonePosition(Joint::LeftKnee), avatar.GetAvatarBonePosition(Joint::LeftAnkle));
  };
  // The foot hangs below the shin, so stretching the shin must not make the foot larger.
  const Vector3 toeBefore = avatar.GetAvatarBonePositionTransform(Joint::LeftAnkle)->WorldScale();
  SkeletonPlayerSize size(Infos());
  const Skeleton body = PacketOf({}, Body(1.1f)).skeleton;
  for (int i = 0; i < 60; ++i) size.ComputeSizeOnPacketReceived(body);
  size.SetSkeletonPlayerController(avatar);  // a model that comes late gets them too
  // The shin of Body is 0.45 long, and 1.1 times that is 0.495.
  EXPECT_NEAR(shin(), 0.495f, 1e-3f);
  EXPECT_EQ(avatar.GetAvatarBonePositionTransform(Joint::LeftAnkle)->WorldScale(), toeBefore);
}

// --- Single bones

struct BoneTest : TestWorld {
  SceneObject& bone = SceneObject::Create("Bone");
  SceneObject& neck = SceneObject::Create("Neck");
};

TEST_F(BoneTest, ClavicleFollowsTheElbowWithinLimits) {
  const SkeletonUtils::ShoulderRest rest{{}, Vector3::Forward(), Vector3::Right()};
  struct Case {
    Vector3 elbow;
    bool isLeft;
    float swing, lift;
  };
  // The same elbow swings the left clavicle the other way. An elbow straight ahead gives 40
  // degrees, one below and behind gives -10.
  for (const Case& c : {Case{{0, 0, 0.5f}, false, 40, 0}, Case{{0, 0, 0.5f}, true, -40, 0},
                        Case{{0, 0.1f, 0.1f}, false, 13, -5}, Case{{0, -1, -1}, false, -10, 15}}) {
    SkeletonUtils::RotateShoulderRoot(bone, c.isLeft, c.elbow, {}, {}, rest);
    EXPECT_EQ(bone.LocalRotation(),
              Quaternion::AngleAxis(c.lift, Vector3::Right()) * Quaternion::AngleAxis(c.swing, Vector3::Forward()));
  }
}

TEST_F(BoneTest, HeadNeverLooksBack) {
  SkeletonUtils::RotateHead(bone, neck, {1, 0.4f, 1});
  // The height of the nose is dropped, so the head turns towards it but does not nod.
  EXPECT_LT(Angle(bone.Forward(), {1, 0, 1}), 0.1f);
  // A nose behind the neck and slightly to the right turns the head just to the right, a quarter
  // turn.
  SkeletonUtils::RotateHead(bone, neck, {0.3f, 0, -1});
  EXPECT_LT(Angle(bone.Forward(), Vector3::Right()), 0.1f);
}

TEST_F(BoneTest, StraightLegsKeepTheirFront) {
  // The bone's own up points down the leg and its forward is the front of the knee.
  const Quaternion standing = Quaternion::LookRotation(Vector3::Forward(), {0, -1, 0});
  bone.SetRotation(standing);
  // The ankle is only 1 cm off the line of the thigh, too little to tell where the front is, so
  // the old rotation stays.
  SkeletonUtils::RotateHip(bone, {0, -0.5f, 0}, {0, -1, 0.01f}, {});
  EXPECT_EQ(bone.Rotation(), standing);
  SkeletonUtils::RotateKnee(bone, {0, -0.5f, 0}, {0, -0.6f, 0.01f}, {});
  EXPECT_EQ(bone.Rotation(), standing);
  // The shin runs to the left from the knee, so the front of the leg is to the right.
  SkeletonUtils::RotateHip(bone, {0, -0.5f, 0}, {-0.5f, -0.5f, 0}, {});  // the knee points to where the shin came from
  EXPECT_LT(Angle(bone.Forward(), Vector3::Right()), 0.1f);
}

}  // namespace
}  // namespace orlax
