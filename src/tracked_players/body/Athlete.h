#pragma once

#include <memory>
#include <string_view>

#include "engine/core/EnumNames.h"
#include "engine/maths/Color.h"
#include "engine/scene/Template.h"

namespace orlax {

class Material;
class SkeletonPlayerController;
class Texture;

enum class AthleteBuild { Man, Woman };
ORLAX_ENUM_NAMES(AthleteBuild, Man, Woman)
enum class AthleteHeadwear { None, Cap, Headband, Visor, IceHelmet, IceMask, FootballHelmet };
ORLAX_ENUM_NAMES(AthleteHeadwear, None, Cap, Headband, Visor, IceHelmet, IceMask, FootballHelmet)
enum class AthleteFace { Broad, Long };
ORLAX_ENUM_NAMES(AthleteFace, Broad, Long)
/// Combed back, a woman's hair ends in a ponytail.
enum class AthleteHair { Combed, Curls, Cropped, Bun };
ORLAX_ENUM_NAMES(AthleteHair, Combed, Curls, Cropped, Bun)

/// What an athlete has in his hands, where the tracking says so.
enum class AthleteHeld { Nothing, Racket, HockeyStick, GoalkeeperStick };
ORLAX_ENUM_NAMES(AthleteHeld, Nothing, Racket, HockeyStick, GoalkeeperStick)

/// The clothes of a sport, from the neck to the shoes.
enum class AthleteOutfit { Tennis, Football, Basketball, IceHockey, IceGoalkeeper, AmericanFootball };
ORLAX_ENUM_NAMES(AthleteOutfit, Tennis, Football, Basketball, IceHockey, IceGoalkeeper, AmericanFootball)

/// How an athlete looks before a lineup entry dresses it. Skin and clothes can be tinted later through the materials of
/// the avatar's parts.
struct AthleteLook {
  AthleteBuild build = AthleteBuild::Man;
  AthleteOutfit outfit = AthleteOutfit::Tennis;
  AthleteHeadwear headwear = AthleteHeadwear::Headband;
  AthleteFace face = AthleteFace::Broad;
  AthleteHair hairstyle = AthleteHair::Combed;
  bool hasBeard = false;
  Color skin = Color::Hex(0xc68a62);
  Color hair = Color::Hex(0x3b2a1e);
  Color headwearColor = Color::White();
  Color shirt = Color::Hex(0xf2f2ee);
  Color shorts = Color::Hex(0x23355c);  // or the skirt
  Color shoes = Color::Hex(0x2a6fb8);
  Color trim = Color::Hex(0x2a6fb8);  // collar, sleeves and stripes
  AthleteHeld held = AthleteHeld::Racket;
  Color racket = Color::Hex(0x1c2026);  // or the stick
};

/// The avatar of a tracked player: the pose solver on its root with all the bones that it turns, ten fingers, what it
/// holds under a holder of its own, and the skinned parts as direct children: head (hair goes with it), body, hat,
/// outfit_top, bottom, shoes, lefteye, righteye.
///
/// The body is grown in code, once for each build. `PrepareAthlete` lets workers begin with the parts of a look;
/// without it the first copy waits for them.
Template<SkeletonPlayerController> AthleteTemplate(const AthleteLook& p_look);
void PrepareAthlete(const AthleteLook& p_look);

/// Gives an avatar another head: face, hair and headwear, and the hair's colour. It changes as soon as the workers have
/// grown them.
void ChangeHead(SceneObject& p_avatar, const AthleteLook& p_look);
/// The same for all that it wears from head to foot, and for what it holds. Colours stay.
void ChangeOutfit(SceneObject& p_avatar, const AthleteLook& p_look);

/// Writes a player's number on the back of his top, in the colour of its trim: "7", "00", the last two digits of "#12".
void ShowNumber(Material& p_top, std::string_view p_number, bool p_isInFrontToo);

/// Main texture for a cap, a top, a bottom or shoes: the fabric's colour, and that of seams and stripes.
std::shared_ptr<Texture> OutfitTexture(const Color& p_fabric, const Color& p_trim);

}  // namespace orlax
