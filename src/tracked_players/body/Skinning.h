#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "tracked_players/body/Surface.h"

namespace orlax {
enum class AthleteBuild;
}

namespace orlax::athlete {

/// What a part of the body hangs on. Skin and the cloth over it move alike, because both ask for the place alone.
enum class Hold { Body, Head, Foot };

/// A part that hangs on bones. `bones` are their numbers in `BonesOf`, and only those that move something.
struct SkinnedSurface {
  Surface surface;
  std::vector<BoneWeights> weights;
  std::vector<int> bones;
};

SkinnedSurface Skin(Surface p_surface, AthleteBuild p_build, Hold p_hold);

}  // namespace orlax::athlete
