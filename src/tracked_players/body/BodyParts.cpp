#include "tracked_players/body/BodyParts.h"

#include <map>
#include <tuple>

#include "engine/loop/Ahead.h"
#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Head.h"
#include "tracked_players/body/Limbs.h"

namespace orlax::athlete {

namespace {

SkinnedSurface Grow(const AthleteLook& p_look, BodyPart p_part) {
  const AthleteBuild build = p_look.build;
  switch (p_part) {
    case BodyPart::Head:
      return Skin(GrowHead(p_look), build, Hold::Head);
    case BodyPart::Hair:
      return Skin(GrowHair(p_look), build, Hold::Head);
    case BodyPart::RightEye:
      return Skin(GrowEye(p_look), build, Hold::Head);
    case BodyPart::LeftEye:
      return Skin(Mirror(GrowEye(p_look)), build, Hold::Head);
    case BodyPart::Headwear:
      return Skin(GrowHeadwear(p_look), build, Hold::Head);
    case BodyPart::Limbs:
      return Skin(GrowLimbs(p_look), build, Hold::Body);
    case BodyPart::Top:
      return Skin(GrowTop(p_look), build, Hold::Body);
    case BodyPart::Bottom:
      return Skin(GrowBottom(p_look), build, Hold::Body);
    case BodyPart::Shoes:
      break;
  }
  return Skin(GrowShoes(p_look), build, Hold::Foot);
}

/// Edge of the cells in which corners are joined for the coarse form, in metres.
float CellOf(BodyPart p_part) {
  switch (p_part) {
    case BodyPart::Top:
    case BodyPart::Bottom:
      return 0.038f;
    case BodyPart::Shoes:
      return 0.032f;
    case BodyPart::Limbs:
      return 0.028f;
    default:
      return 0.019f;
  }
}

/// The same for the coarsest form, whose people are as high as a finger is wide.
float DistantCellOf(BodyPart p_part) {
  switch (p_part) {
    case BodyPart::Top:
      return 0.07f;
    case BodyPart::Limbs:
      return 0.055f;
    case BodyPart::Bottom:  // stockings have stripes
      return 0.046f;
    default:
      return 0.034f;
  }
}

/// Parts that look alike are grown once.
Ahead<GrownPart>& PartOf(const AthleteLook& p_look, BodyPart p_part) {
  using Key = std::tuple<AthleteBuild, AthleteOutfit, BodyPart, AthleteFace, AthleteHair, AthleteHeadwear, bool>;
  static std::map<Key, Ahead<GrownPart>> s_parts;
  AthleteLook look{.build = p_look.build, .headwear = AthleteHeadwear::None};
  const bool isHair = p_part == BodyPart::Hair;
  if (isHair || p_part == BodyPart::Head) {
    look.face = p_look.face;
    look.hairstyle = p_look.hairstyle;
    look.hasBeard = p_look.hasBeard;
  }
  if (isHair || p_part == BodyPart::Headwear) look.headwear = p_look.headwear;
  if (p_part >= BodyPart::Limbs) look.outfit = p_look.outfit;
  return s_parts[{look.build, look.outfit, p_part, look.face, look.hairstyle, look.headwear, look.hasBeard}];
}

}  // namespace

void StartToGrow(const AthleteLook& p_look, BodyPart p_part) {
  PartOf(p_look, p_part).Start([p_look, p_part] {
    SkinnedSurface near = Grow(p_look, p_part);
    SkinnedSurface far = Coarsen(near, CellOf(p_part));
    const bool isEye = p_part == BodyPart::RightEye || p_part == BodyPart::LeftEye;
    SkinnedSurface distant = isEye ? SkinnedSurface() : Coarsen(far, DistantCellOf(p_part));
    constexpr float shadowCell = 0.08f;  // its edges are soft
    SkinnedSurface shadow = Coarsen(distant, shadowCell);
    return GrownPart{std::move(near), std::move(far), std::move(distant), std::move(shadow)};
  });
}

bool IsGrown(const AthleteLook& p_look, BodyPart p_part) {
  return PartOf(p_look, p_part).IsReady();
}

const GrownPart& Grown(const AthleteLook& p_look, BodyPart p_part) {
  StartToGrow(p_look, p_part);
  return PartOf(p_look, p_part).Get();
}

}  // namespace orlax::athlete
