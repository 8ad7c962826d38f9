/*
 * Checks that the posture of a seated person is read correctly from tracked joints. The joints
 * form a simple figure with upright trunk, hanging upper arms and level forearms and thighs, so
 * every expected direction lies along an axis. First half of the body is given, which must yield
 * no posture, then the whole of it.
 */
#include <gtest/gtest.h>

#include <map>

#include "tracked_players/body/Sitter.h"
#include "tracked_players/skeleton/Joints.h"

namespace orlax::athlete {
namespace {

TEST(SitterTest, SitsAsATrackedPersonDoes) {
  std::map<int, Vector3> joints{{Joint::Hips, {0, 0.55f, 0}},
                                {Joint::Neck, {0, 1.1f, 0}},
                                {Joint::Nose, {0.1f, 1.25f, 0.1f}},  // looks to the right
                                {Joint::RightShoulder, {0.2f, 1.05f, 0}},
                                {Joint::RightElbow, {0.2f, 0.75f, 0}},
                                {Joint::RightWrist, {0.2f, 0.75f, 0.25f}},
                                {Joint::RightPinky, {0.2f, 0.75f, 0.35f}},
                                {Joint::RightHip, {0.1f, 0.55f, 0}},
                                {Joint::RightKnee, {0.1f, 0.55f, 0.45f}},
                                {Joint::RightAnkle, {0.1f, 0.1f, 0.45f}},
                                {Joint::RightBigToe, {0.1f, 0.02f, 0.6f}}};
  // Answers with nothing for a joint that is not in the map. It refers to the map itself, so it
  // also finds the joints added later.
  const auto at = [&](int p_joint) {
    const auto found = joints.find(p_joint);
    return found == joints.end() ? std::nullopt : std::optional(found->second);
  };
  EXPECT_FALSE(Posture::Of(at)) << "half of the body is missing";

  const std::pair<int, int> sides[] = {
      {Joint::RightShoulder, Joint::LeftShoulder}, {Joint::RightElbow, Joint::LeftElbow},
      {Joint::RightWrist, Joint::LeftWrist},       {Joint::RightPinky, Joint::LeftPinky},
      {Joint::RightHip, Joint::LeftHip},           {Joint::RightKnee, Joint::LeftKnee},
      {Joint::RightAnkle, Joint::LeftAnkle},       {Joint::RightBigToe, Joint::LeftBigToe}};
  // Mirrors the right side by turning x round. Only paired joints are listed, so the nose keeps
  // its place to the right.
  for (const auto& [right, left] : sides) joints[left] = {-joints[right].x, joints[right].y, joints[right].z};
  const auto posture = Posture::Of(at);
  ASSERT_TRUE(posture);
  // The nose is 0.1 to the right of the neck and 0.1 in front of it, which is 45 degrees.
  EXPECT_NEAR(posture->gaze, 45, 0.1f);
  EXPECT_NEAR(Angle(posture->trunk, Vector3::Up()), 0, 0.1f);
  for (const Posture::Side& side : {posture->right, posture->left}) {
    // The elbow is 0.3 straight below the shoulder and the wrist 0.25 straight in front of the
    // elbow.
    EXPECT_NEAR(Angle(side.upperArm, -Vector3::Up()), 0, 0.1f);
    EXPECT_NEAR(Angle(side.forearm, Vector3::Forward()), 0, 0.1f);
    EXPECT_NEAR(Angle(side.thigh, Vector3::Forward()), 0, 0.1f);
  }
}

}  // namespace
}  // namespace orlax::athlete
