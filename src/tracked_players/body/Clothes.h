#pragma once

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Surface.h"

namespace orlax::athlete {

/// Each piece of clothing takes its colours from a row of patches in its texture. With a plain texture it has one
/// colour.
enum class Patch { Fabric, Trim, White, Dark };
inline constexpr int PatchCount = 4;
Vector2 UvOf(Patch p_patch);
void Paint(Surface& p_surface, Patch p_patch);
void PaintInside(Surface& p_surface, const Field& p_field, Patch p_patch);

// Where clothes end, in metres: along the arm from the shoulder, above the ground, and above the ankle.
float SleeveLength(AthleteBuild p_build, AthleteOutfit p_outfit = AthleteOutfit::Tennis);
float HemHeight(AthleteBuild p_build, AthleteOutfit p_outfit = AthleteOutfit::Tennis);
float SockHeight(AthleteBuild p_build, AthleteOutfit p_outfit);
inline constexpr float WristbandMiddle = 0.060f;  // from the wrist toward the elbow
/// Above zero where the arm comes out of a vest; on the right side.
float ArmHole(AthleteBuild p_build, Vector3 p);
/// Women's, in tennis. Elsewhere they wear shorts.
inline bool HasSkirt(AthleteBuild p_build, AthleteOutfit p_outfit) {
  return p_build == AthleteBuild::Woman && p_outfit == AthleteOutfit::Tennis;
}
/// Whether clothes leave nothing bare but the face.
inline bool IsCovered(AthleteOutfit p_outfit) {
  return p_outfit >= AthleteOutfit::IceHockey;
}

/// Shirt and wrist bands, or jersey and gloves.
Surface GrowTop(const AthleteLook& p_look);
/// Shorts, a skirt with short tights below, or trousers with what protects the legs.
Surface GrowBottom(const AthleteLook& p_look);
/// Both shoes, with socks.
Surface GrowShoes(const AthleteLook& p_look);

// --- Of single sports (Armour.cpp)

Surface GrowJersey(const AthleteLook& p_look);
Surface GrowTrousers(const AthleteLook& p_look);
Surface GrowSkates(AthleteBuild p_build);

}  // namespace orlax::athlete
