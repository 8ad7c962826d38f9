#pragma once

#include <array>

#include "tracked_players/body/Athlete.h"
#include "tracked_players/body/Detail.h"
#include "tracked_players/body/Skinning.h"

namespace orlax::athlete {

enum class BodyPart { Head, Hair, RightEye, LeftEye, Headwear, Limbs, Top, Bottom, Shoes };

/// Begins to grow a part of a look on a worker, unless somebody did before. Main thread only, as all here.
void StartToGrow(const AthleteLook& p_look, BodyPart p_part);
bool IsGrown(const AthleteLook& p_look, BodyPart p_part);
/// A part in all finenesses, on the same bones.
struct GrownPart {
  std::array<SkinnedSurface, 6> surfaces;

  const SkinnedSurface& At(Fineness p_fineness) const { return surfaces[static_cast<std::size_t>(p_fineness)]; }
};
/// Lives as long as the process. Waits for it when need be.
const GrownPart& Grown(const AthleteLook& p_look, BodyPart p_part);

}  // namespace orlax::athlete
