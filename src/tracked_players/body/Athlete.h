#pragma once

#include "engine/maths/Color.h"
#include "engine/scene/Template.h"

namespace orlax {

class SkeletonPlayerController;

enum class AthleteBuild { Man, Woman };
enum class AthleteHeadwear { None, Cap, Headband };

/// How an athlete looks before a lineup entry dresses it. Skin and clothes can be tinted later through the materials of
/// the avatar's parts.
struct AthleteLook {
  AthleteBuild build = AthleteBuild::Man;
  AthleteHeadwear headwear = AthleteHeadwear::Headband;
  Color skin = Color::Hex(0xd9a07a);
  Color hair = Color::Hex(0x3b2a1e);
  Color headwearColor = Color::White();
  Color shirt = Color::White();
  Color shorts = Color::Hex(0x1d2b4a);  // or the skirt
  Color shoes = Color::White();
  Color racket = Color::Hex(0x20242c);
};

/// The avatar of a tracked player: the pose solver on its root with all the bones that it turns, ten fingers, a racket
/// under its own holder, and the skinned parts as direct children: head (eyes and hair move with it), body, hat,
/// outfit_top, bottom, shoes, lefteye, righteye.
///
/// The body is grown in code, once for each build. `PrepareAthletes` does that on workers; without it the first copy
/// waits for it.
Template<SkeletonPlayerController> AthleteTemplate(const AthleteLook& p_look);
void PrepareAthletes();

}  // namespace orlax
