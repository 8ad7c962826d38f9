/*
 * Puts a ceiling on the geometry of a whole athlete in several looks, and checks that long hair is
 * skinned to the head and neck alone. Both tests ask Grown for parts of a look and judge the
 * surface at Fineness::Near.
 */
#include <gtest/gtest.h>

#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/BodyParts.h"
#include "tracked_players/body/Racket.h"

namespace orlax::athlete {
namespace {

constexpr AthleteLook s_woman{.build = AthleteBuild::Woman, .headwear = AthleteHeadwear::Visor};

TEST(BodyPartsTest, StayLightEnoughForPhones) {
  constexpr AthleteLook looks[] = {
      {.headwear = AthleteHeadwear::Cap},
      {.face = AthleteFace::Long, .hairstyle = AthleteHair::Curls, .hasBeard = true},
      s_woman,
      {.outfit = AthleteOutfit::Basketball, .headwear = AthleteHeadwear::None},
      {.outfit = AthleteOutfit::IceGoalkeeper, .headwear = AthleteHeadwear::IceMask},
      {.outfit = AthleteOutfit::AmericanFootball, .headwear = AthleteHeadwear::FootballHelmet}};
  for (const AthleteLook& look : looks) {
    // The sum starts anew with the racket for each look, so the limit holds for one athlete.
    std::size_t triangles = MakeRacket().TriangleCount();
    for (const BodyPart part :
         {BodyPart::Head, BodyPart::Hair, BodyPart::RightEye, BodyPart::LeftEye, BodyPart::Headwear, BodyPart::Limbs,
          BodyPart::Top, BodyPart::Bottom, BodyPart::Shoes}) {
      triangles += Grown(look, part).At(Fineness::Near).surface.TriangleCount();
    }
    EXPECT_LT(triangles, 30'000u) << "with " << NameOf(look.headwear);
  }
}

TEST(BodyPartsTest, APonytailTurnsWithTheHead) {
  const SkinnedSurface& hair = Grown(s_woman, BodyPart::Hair).At(Fineness::Near);
  const float neck = Figure::Of(AthleteBuild::Woman).head.y;
  bool isLong = false;
  for (std::size_t i = 0; i < hair.weights.size(); ++i) {
    // Short hair would pass the bone check without proving much, so some vertex must hang more
    // than 0.05 below the neck.
    isLong |= hair.surface.positions[i].y < neck - 0.05f;
    for (std::size_t k = 0; k < 4; ++k) {
      // Vertices name bones by their place in hair.bones; slots without weight may name any.
      const int bone = hair.bones[hair.weights[i].bones[k]];
      const bool isOfHead = bone == BoneIndex::Skull || bone == BoneIndex::NeckHalf;
      ASSERT_TRUE(isOfHead || hair.weights[i].weights[k] <= 0) << bone;
    }
  }
  EXPECT_TRUE(isLong);
}

}  // namespace
}  // namespace orlax::athlete
