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
float SleeveLength(AthleteBuild p_build);
float HemHeight(AthleteBuild p_build);
inline constexpr float SockHeight = 0.13f;
inline constexpr float WristbandMiddle = 0.060f;  // from the wrist toward the elbow

/// Shirt and wrist bands.
Surface GrowTop(AthleteBuild p_build);
/// Shorts, or a skirt with short tights below.
Surface GrowBottom(AthleteBuild p_build);
/// Both shoes, with socks.
Surface GrowShoes(AthleteBuild p_build);

}  // namespace orlax::athlete
