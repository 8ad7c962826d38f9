/*
 * Checks the two ways to shape a movement: curves through given keys, and the fixed set of eases.
 * Curves are tested at their keys, between them and outside their range, eases at both ends and in
 * small steps between. One parameterised test runs for each named ease, while a plain test
 * compares single eases with worked values.
 */
#include <limits>

#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

TEST(CurveTest, EndsExactlyOnItsLastValue) {
  const Curve curve({{0, 0, 0.3f, 0.3f}, {0.7f, 1, 1.1f, 0.2f}});
  EXPECT_EQ(curve.At(0.7f), 1.0f);
  EXPECT_EQ(curve.At(5), 1.0f);
  EXPECT_EQ(curve.At(-1), 0.0f);
  EXPECT_EQ(curve.At(std::numeric_limits<float>::quiet_NaN()), 0.0f);
  EXPECT_EQ(Curve().At(0.5f), 0.0f);
}

TEST(CurveTest, KeysAreMetWithTheirSlopes) {
  // A key holds time, value, slope before and slope after. The key at 1 is therefore reached with
  // slope 0 and left with slope 4.
  const Curve curve({{1, 2, 0, 4}, {0, 0, 0, 0}, {2, 0, 0, 0}});  // in any order
  EXPECT_EQ(curve.At(1), 2.0f);
  EXPECT_NEAR((curve.At(1.001f) - curve.At(1)) / 0.001f, 4.0f, 0.05f);
  EXPECT_NEAR((curve.At(1) - curve.At(0.999f)) / 0.001f, 0.0f, 0.05f);
}

TEST(CurveTest, SmoothCurvesPassTheirPointsWithoutACorner) {
  const Curve curve = Curve::Smooth({{0, 0}, {1, 1}, {2, 0}, {4, 4}});
  EXPECT_EQ(curve.At(2), 0.0f);
  EXPECT_EQ(curve.Keys()[1].inSlope, 0.0f);
  // The plain mean, (-1 + 2) / 2, although the second stretch lasts twice as long.
  EXPECT_EQ(curve.Keys()[2].inSlope, 0.5f);  // between -1 and 2
  EXPECT_EQ(curve.Keys()[2].outSlope, 0.5f);
  EXPECT_NEAR(Curve::Line().At(0.3f), 0.3f, 1e-6f);
}

TEST(CurveTest, StepsHoldTheirValue) {
  const Curve curve = Curve::Steps({{0, 1}, {0.5f, 3}});
  EXPECT_EQ(curve.At(0.49f), 1.0f);
  EXPECT_EQ(curve.At(0.5f), 3.0f);
}

class EveryEase : public testing::TestWithParam<Ease> {};

TEST_P(EveryEase, GoesFromNothingToAllWithoutAJump) {
  const Ease ease = GetParam();
  EXPECT_EQ(Eased(ease, 0), 0.0f);
  EXPECT_EQ(Eased(ease, 1), 1.0f);
  float before = 0;
  for (int i = 1; i <= 1000; ++i) {
    const float now = Eased(ease, static_cast<float>(i) / 1000.0f);
    // A step of 1/1000 may change the value by less than 0.05, which leaves room for steep eases
    // but not for a jump.
    ASSERT_LT(std::abs(now - before), 0.05f) << "at " << i;
    before = now;
  }
}

std::vector<Ease> AllEases() {
  std::vector<Ease> eases;
  // Taken from the enum's names, so an ease added there is tested too.
  for (const auto& entry : EnumNamesOf(Ease())) eases.push_back(entry.value);
  return eases;
}
INSTANTIATE_TEST_SUITE_P(Eases, EveryEase, testing::ValuesIn(AllEases()),
                         [](const auto& p_info) { return NameOf(p_info.param); });

TEST(EaseTest, DirectionsAndFamiliesAreWhatTheyAreCalled) {
  EXPECT_FLOAT_EQ(Eased(Ease::Linear, 0.3f), 0.3f);
  EXPECT_FLOAT_EQ(Eased(Ease::InQuad, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(Eased(Ease::OutCubic, 0.5f), 0.875f);
  EXPECT_FLOAT_EQ(Eased(Ease::InQuint, 0.5f), 1.0f / 32.0f);
  EXPECT_FLOAT_EQ(Eased(Ease::InOutSine, 0.25f), (1.0f - std::cos(0.25f * Pi)) / 2.0f);
  // Back eases leave the range from 0 to 1, so users of an ease can't rely on it staying inside.
  EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1.0f);
  EXPECT_LT(Eased(Ease::InBack, 0.3f), 0.0f);
}

}  // namespace
}  // namespace orlax
