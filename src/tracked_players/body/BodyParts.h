#pragma once

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Skinning.h"

namespace orlax::athlete {

enum class BodyPart {
  Head,
  Hair,
  HairBelowHeadband,
  HairBelowCap,
  RightEye,
  LeftEye,
  Headband,
  Cap,
  Limbs,
  Top,
  Bottom,
  Shoes
};
inline constexpr int BodyPartCount = 12;

/// Begins to grow a part on a worker, unless somebody did before. Main thread only.
void StartToGrow(AthleteBuild p_build, BodyPart p_part);
/// A part in two finenesses, on the same bones.
struct GrownPart {
  SkinnedSurface near, far;
};
/// Lives as long as the process. Waits for it when need be.
const GrownPart& Grown(AthleteBuild p_build, BodyPart p_part);

}  // namespace orlax::athlete
