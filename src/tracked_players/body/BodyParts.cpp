#include "tracked_players/body/BodyParts.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <tuple>

#include "engine/loop/Ahead.h"
#include "tracked_players/body/AthleteBones.h"
#include "tracked_players/body/Clothes.h"
#include "tracked_players/body/Coarsen.h"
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

/// Edge of the cells in which corners are joined for the coarser forms, in metres: four to seven pixels, less where
/// there is more to see.
struct Cells {
  float far, farther, distant;
  float shadow = 0.08f, distantShadow = 0.12f;  // whose edges are soft
};
constexpr Cells s_hands{0.018f, 0.028f, 0.065f}, s_trim{0.020f, 0.030f, 0.08f};

Cells CellsOf(BodyPart p_part) {
  switch (p_part) {
    case BodyPart::Top:  // with larger ones trousers would come through when somebody bends
      return {0.033f, 0.050f, 0.08f};
    case BodyPart::Bottom:  // stockings have stripes
      return {0.033f, 0.042f, 0.067f};
    case BodyPart::Limbs:
      return {0.030f, 0.042f, 0.05f};  // or arms would get thin
    case BodyPart::Shoes:
      return {0.022f, 0.030f, 0.049f};
    case BodyPart::Hair:
      return {0.014f, 0.022f, 0.049f};
    case BodyPart::Headwear:
      return {0.019f, 0.024f, 0.049f};
    default:
      return {0.019f, 0.026f, 0.049f};
  }
}

/// A place in the grid of cells. Those of arms and legs are longer along them; fingers, collars and hems
/// have finer ones.
Vector3 InCells(Vector3 p, const AthleteLook& p_look, BodyPart p_part, float Cells::*p_fineness) {
  const float cell = CellsOf(p_part).*p_fineness, aside = std::abs(p.x);
  const Vector3 apart{std::copysign(1000.0f, p.x), 0, 0};  // from the other grids
  // The blades of skates, which alone lie below the ground, are thin: nothing would be left of them in larger cells.
  const bool isBlade = p_part == BodyPart::Shoes && p.y < -0.005f;
  if (isBlade && p_fineness == &Cells::distant) return p / 0.034f;
  if (p_part != BodyPart::Limbs && p_part != BodyPart::Top) return p / cell;
  const Figure& figure = Figure::Of(p_look.build);
  if (p.y < figure.wrist.y && aside > 0.26f) return p / (s_hands.*p_fineness) + apart;
  if (p_part == BodyPart::Top) {
    const bool isOnIce = p_look.outfit == AthleteOutfit::IceHockey || p_look.outfit == AthleteOutfit::IceGoalkeeper;
    // Larger cells would give the stripes of sleeves and hems other colours.
    const float trim = isOnIce && p_fineness == &Cells::distant ? 0.055f : s_trim.*p_fineness;
    if (isOnIce && aside > 0.30f) {
      // Along the sleeve all round it alike, and finer where the stripes are.
      const Vector3 arm = (figure.elbow - figure.shoulder).Normalised();
      const Vector3 q = Vector3{aside, p.y, p.z} - figure.shoulder;
      constexpr float stripes = 0.357f, longer = 2;
      const float along = Dot(q, arm) - stripes, step = std::max(0.027f, 0.7f * trim);
      return Vector3{(q.x * arm.y - q.y * arm.x) / cell, along / (along > 0 ? step : longer * cell), p.z / cell} +
             apart * 3;
    }
    if (p.y > figure.neck.y - 0.12f) return p / trim + Vector3{0, 1000, 0};
    const bool isHem = p.y < figure.hip.y - 0.04f;  // with thin stripes along it
    return isHem ? Vector3{p.x / cell, p.y / (0.7f * trim) - 1000, p.z / cell} : p / cell;
  }
  constexpr float longer = 2;
  if (p.y < figure.wrist.y) return Vector3{p.x, p.y / longer, p.z} / cell;
  // Arms hang down at 45 degrees.
  const float across = (aside + p.y) / std::numbers::sqrt2_v<float>,
              down = (aside - p.y) / std::numbers::sqrt2_v<float>;
  return Vector3{across, down / longer, p.z} / cell + apart * 2;
}

/// Thin bars would fall apart in cells.
void AddFaceGuard(GrownPart& p_helmet, const AthleteLook& p_look) {
  const auto add = [&](Fineness p_fineness, const Surface& p_bars) {
    SkinnedSurface& helmet = p_helmet.surfaces[static_cast<std::size_t>(p_fineness)];
    const auto skull = std::ranges::find(helmet.bones, BoneIndex::Skull) - helmet.bones.begin();
    helmet.surface.Append(p_bars);
    helmet.weights.resize(helmet.surface.positions.size(), {.bones = {static_cast<std::uint8_t>(skull)}});
  };
  add(Fineness::Near, GrowFaceGuard(p_look));
  add(Fineness::Far, GrowFaceGuardFromAfar(p_look, 0.012f));
  add(Fineness::Farther, GrowFaceGuardFromAfar(p_look, 0.016f));
  add(Fineness::Distant, GrowFaceGuardFromAfar(p_look, 0.028f));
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
    GrownPart part{{Grow(p_look, p_part)}};
    SkinnedSurface* last = part.surfaces.data();
    const bool isEye = p_part == BodyPart::RightEye || p_part == BodyPart::LeftEye;
    for (float Cells::*const fineness :
         {&Cells::far, &Cells::farther, &Cells::distant, &Cells::shadow, &Cells::distantShadow}) {
      if (isEye && fineness == &Cells::distant) break;  // nobody sees it
      const SkinnedSurface& finer = *last++;
      *last = Coarsen(finer, [&](Vector3 p) { return InCells(p, p_look, p_part, fineness); });
      // Corners that were joined lie deeper, and what is below would come through.
      const bool isBand = p_look.headwear == AthleteHeadwear::Headband || p_look.headwear == AthleteHeadwear::Visor;
      const float headwear = isBand ? 0.25f : 0.12f;  // a band lies close to the hair
      const float deeper = p_part == BodyPart::Headwear ? headwear : p_part == BodyPart::Top ? 0.06f : 0;
      Surface& surface = last->surface;
      const bool hasVents = p_part == BodyPart::Headwear && p_look.headwear == AthleteHeadwear::IceHelmet;
      if (hasVents) Paint(surface, Patch::Fabric);  // only specks would be left of them
      for (std::size_t i = 0; i < surface.positions.size(); ++i) {
        surface.positions[i] += surface.normals[i] * (deeper * CellsOf(p_part).*fineness);
      }
    }
    if (p_part == BodyPart::Headwear) AddFaceGuard(part, p_look);
    return part;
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
